/*
 * Mirrors the game's rigid bodies into a Jitter2 world and copies the outcome back to their
 * transforms. Step brings each simulated body up to date through Configured, which creates it on
 * first use, then ties waiting joints and advances the world. Pose then moves the objects, or, for
 * kinematic bodies, moves the simulated body to the object. Removing the last body closes the
 * world, and the next one made opens another.
 */
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;

namespace Nerrin.Engine;

/// <summary>All rigid bodies, and the solid colliders that they fall on. The simulation exists only while there are bodies.</summary>
static class Bodies
{
    /// <summary>How many parts each physics step is divided into, since the calculation needs short steps.</summary>
    const int Substeps = 2;

    /// <summary>The fastest that a body may turn, in radians a second. A faster limb would tear its joint.</summary>
    const float MostSpin = 7;

    static readonly List<RigidBody> all = [];
    public static readonly List<CharacterJoint> Joints = [];
    /// <summary>
    /// The fixed bodies by their colliders. They carry no Tag, by which Apart tells them from the
    /// game's bodies.
    /// </summary>
    static readonly Dictionary<Collider, Jitter2.Dynamics.RigidBody> scenery = [];
    static World? world;

    /// <summary>Adds a body. The list has parents before their children, since moving a parent moves its children too.</summary>
    public static void Add(RigidBody body)
    {
        var depth = Depth(body.Transform);
        // Searches from the end, so equal depths keep their order of arrival: among depths 0, 1,
        // 1, 2, a new 1 goes to index 3.
        var at = all.Count;
        while (at > 0 && Depth(all[at - 1].Transform) > depth) at--;
        all.Insert(at, body);
    }

    static int Depth(Transform t) => t.Parent == null ? 0 : 1 + Depth(t.Parent);

    public static void Remove(RigidBody body)
    {
        all.Remove(body);
        if (body.Body != null) world?.Remove(body.Body);
        body.Body = null;
        // Jitter drops a body's constraints along with it. Empty Parts mark the joint as untied,
        // so Step can tie it again once both bodies exist.
        foreach (var joint in Joints) if (joint.ConnectedBody == body || joint.Object == body.Object) joint.Parts = [];
        if (all.Count == 0) Close();
    }

    public static void Remove(CharacterJoint joint)
    {
        Joints.Remove(joint);
        // Parts that have already gone with their body are no longer valid, and must not be
        // removed twice.
        foreach (var part in joint.Parts) if (part.IsValid) world?.Remove(part);
        joint.Parts = [];
    }

    static void Close()
    {
        foreach (var body in all) body.Body = null;
        scenery.Clear();
        world?.Dispose();
        world = null;
    }

    static Jitter2.Dynamics.RigidBody Make(RigidBody body)
    {
        world ??= new World
        {
            Gravity = new JVector(0, -9.81f, 0), SubstepCount = Substeps, BroadPhaseFilter = new Apart(), AllowDeactivation = false,
        };
        // Scenery is matched to the colliders only when a body is made, not in each step.
        SetUpScenery(world);
        var made = body.Body = world.CreateRigidBody();
        made.Tag = body;
        var shape = Shape(body.GetComponent<Collider>(), out body.Offset);
        made.AddShape(shape);
        // Comes after AddShape, because the inertia is worked out from the shapes. Jitter refuses
        // a mass of zero.
        made.SetMassInertia(Math.Max(0.01f, body.Mass));
        made.Orientation = body.Transform.Rotation;
        // The simulated body sits at the collider's centre, not at the object's origin. With a
        // centre of (0, 1, 0) and a scale of 2, an unturned object has its body 2 higher.
        made.Position = body.Transform.Position + Vector3.Transform(body.Offset, body.Transform.Rotation);
        return made;
    }

    static RigidBodyShape Shape(Collider? collider, out Vector3 offset)
    {
        var scale = collider == null ? Vector3.One : Vector3.Abs(collider.Transform.Scale);
        // A mesh's box already includes Center, so it isn't added again.
        offset = (collider is MeshCollider { Box: var around } ? around.Center : collider?.Center ?? default) * scale;
        switch (collider)
        {
            case BoxCollider box: return new BoxShape(Vector3.Max(box.Size * scale, new Vector3(0.01f)));
            case MeshCollider { Box: var box }: return new BoxShape(Vector3.Max(box.Size * scale, new Vector3(0.01f)));
            case SphereCollider ball: return new SphereShape(Math.Max(0.01f, ball.Radius * ball.Transform.LargestScale));
            case CapsuleCollider capsule:
                var (radius, height) = capsule.WorldSize;
                radius = Math.Max(0.01f, radius);
                // Jitter wants the length without the caps: height 2 and radius 0.5 give 1. A
                // capsule no taller than its caps becomes nearly a ball.
                var shape = new CapsuleShape(radius, Math.Max(0.01f, height - 2 * radius));
                if (capsule.Direction == 1) return shape;
                // Jitter's capsule stands along y, so a quarter turn lays it along x or z.
                var lying = capsule.Direction == 0 ? Angles.FromEuler(0, 0, 90) : Angles.FromEuler(90, 0, 0);
                return new TransformedShape(shape, JMatrix.CreateFromQuaternion(lying));
            default: return new SphereShape(0.1f);
        }
    }

    /// <summary>Gives every solid collider without a rigid body a fixed one, so that others can fall on it, and removes those whose collider has gone.</summary>
    static void SetUpScenery(World world)
    {
        // Removing entries from a Dictionary during its own enumeration is allowed in .NET; adding
        // them would not be.
        foreach (var (collider, body) in scenery)
            if (!collider.ActiveAndEnabled && scenery.Remove(collider)) world.Remove(body);
        foreach (var collider in Queries.Colliders)
        {
            if (collider.IsTrigger || scenery.ContainsKey(collider) || collider.GetComponent<RigidBody>() != null) continue;
            var body = scenery[collider] = world.CreateRigidBody();
            body.AddShape(Shape(collider, out var offset));
            body.MotionType = MotionType.Static;
            body.Orientation = collider.Transform.Rotation;
            body.Position = collider.Transform.Position + Vector3.Transform(offset, collider.Transform.Rotation);
        }
    }

    public static void Step()
    {
        if (all.Count == 0) return;
        foreach (var body in all) Configured(body);
        // Runs after all bodies are configured, since Tie needs both simulated bodies.
        foreach (var joint in Joints) if (joint.Parts.Length == 0) Tie(joint);
        world!.Step(Clock.FixedDelta, false);
    }

    /// <summary>The body in the simulation, with the game's latest settings.</summary>
    public static Jitter2.Dynamics.RigidBody Configured(RigidBody body)
    {
        var real = body.Body ?? Make(body);
        real.AffectedByGravity = body.UseGravity;
        // Drag is per second, damping per step and within 0 to 1: a drag of 5 with steps of 0.02 s
        // gives 0.1.
        real.Damping = (Math.Clamp(body.Drag * Clock.FixedDelta, 0, 1), Math.Clamp(body.AngularDrag * Clock.FixedDelta, 0, 1));
        var still = body.IsKinematic || body.FreezePosition && body.FreezeRotation;
        var motion = still ? MotionType.Kinematic : MotionType.Dynamic;
        if (real.MotionType != motion)
        {
            real.MotionType = motion;
            // A kinematic body goes on moving at its last velocity unless that is cleared.
            if (still) real.Velocity = real.AngularVelocity = default;
        }
        if (still) return real;
        real.AllowedMotion = body.FreezePosition ? MotionAxes.Angular : body.FreezeRotation ? MotionAxes.Linear : MotionAxes.All;
        Vector3 spin = real.AngularVelocity;
        // Keeps the axis and shortens only the speed: (0, 14, 0) becomes (0, 7, 0).
        if (spin.LengthSquared() > MostSpin * MostSpin) real.AngularVelocity = Vector3.Normalize(spin) * MostSpin;
        return real;
    }

    static void Tie(CharacterJoint joint)
    {
        // While either body is missing, Parts stays empty and the next Step tries again.
        if (joint.GetComponent<RigidBody>()?.Body is not { } body || joint.ConnectedBody.OrNull()?.Body is not { } other) return;
        var (own, old) = ((RigidBody)body.Tag!, joint.ConnectedBody!.Group);
        // Merges whole groups, so a limb also passes through bodies joined to it indirectly. The
        // old number is read beforehand because the loop overwrites it.
        foreach (var b in all) if (b.Group == old) b.Group = own.Group;

        var socket = world!.CreateConstraint<BallSocket>(other, body);
        socket.Initialize(joint.Transform.ToWorld(joint.Anchor));
        JVector axis = joint.Transform.ToWorldDirection(joint.Axis);
        var cone = world.CreateConstraint<ConeLimit>(other, body);
        // The cone is round, so the wider swing limit holds in all directions: 20 and 40 give 40.
        // Angles count from the pose at the time of tying.
        cone.Initialize(axis, AngularLimit.FromDegree(0, Math.Max(joint.Swing1Limit, joint.Swing2Limit)));
        var twist = world.CreateConstraint<TwistAngle>(other, body);
        twist.Initialize(axis, axis, AngularLimit.FromDegree(joint.LowTwistLimit, joint.HighTwistLimit));
        joint.Parts = [socket, cone, twist];
    }

    public static void Pose()
    {
        foreach (var body in all)
        {
            if (body.Body is not { } real) continue;
            // A body with both freezes but not IsKinematic doesn't come here: its object is held
            // at the simulated pose.
            if (body.IsKinematic)
            {
                real.Orientation = body.Transform.Rotation;
                real.Position = body.Transform.Position + Vector3.Transform(body.Offset, body.Transform.Rotation);
                continue;
            }
            Quaternion turn = real.Orientation;
            body.Transform.Rotation = turn;
            // Undoes the offset from Make, turned by the new rotation.
            body.Transform.Position = (Vector3)real.Position - Vector3.Transform(body.Offset, turn);
        }
    }

    /// <summary>Keeps joined bodies from colliding, since the limbs of a ragdoll overlap from the start.</summary>
    sealed class Apart : IBroadPhaseFilter
    {
        /// <summary>
        /// True lets the pair collide. Scenery fails the Tag pattern, so it collides with every
        /// group.
        /// </summary>
        public bool Filter(IDynamicTreeProxy a, IDynamicTreeProxy b) =>
            a is not RigidBodyShape { RigidBody.Tag: RigidBody x } || b is not RigidBodyShape { RigidBody.Tag: RigidBody y }
            || x.Group != y.Group;
    }
}
