namespace Nerrin.Engine;

/// <summary>
/// Makes its object fall, tumble and come to rest, in the shape of the object's first collider. This is only for show: the rules of the game don't
/// use it. The physics moves in steps of 0.02 s of game time. The bones of a ragdoll follow after the animation has posed them.
/// </summary>
public sealed class RigidBody : Component
{
    public float Mass = 1;
    /// <summary>The part of the speed that is lost each second.</summary>
    public float Drag, AngularDrag = 0.05f;
    public bool UseGravity = true;
    /// <summary>Whether the body is moved only by its object's transform. Other bodies still collide with it.</summary>
    public bool IsKinematic;
    public bool FreezePosition, FreezeRotation;

    internal Jitter2.Dynamics.RigidBody? Body;
    /// <summary>Bodies joined to each other share a group and don't collide.</summary>
    internal int Group = ++lastGroup;
    /// <summary>The vector from the object's origin to the collider's centre, at world scale but before the object's rotation.</summary>
    internal Vector3 Offset;
    static int lastGroup;

    [NotData] public Vector3 Velocity { get => Real.Velocity; set => Real.Velocity = value; }
    [NotData] public Vector3 AngularVelocity { get => Real.AngularVelocity; set => Real.AngularVelocity = value; }

    // The game often changes a body's settings and pushes it in the same step, so the settings are handed over first.
    Jitter2.Dynamics.RigidBody Real => Bodies.Configured(this);

    /// <summary>Pushes the body at its centre. An impulse is mass times speed.</summary>
    public void AddImpulse(Vector3 impulse) => Real.ApplyImpulse(impulse);
    public void AddImpulse(Vector3 impulse, Vector3 at) => Real.ApplyImpulse(impulse, at);

    public void AddTorqueImpulse(Vector3 torque)
    {
        Quaternion turn = Real.Orientation;
        Vector3 spin = Jitter2.LinearMath.JVector.Transform(Vector3.Transform(torque, Quaternion.Conjugate(turn)), Real.InverseInertia);
        Real.AngularVelocity += Vector3.Transform(spin, turn);
    }

    /// <summary>Pushes the body away from a point. The push is weaker with distance, and there is none beyond the radius.</summary>
    public void AddExplosion(float power, Vector3 center, float radius)
    {
        var way = (Vector3)Real.Position - center;
        var distance = way.Length();
        if (distance < radius) AddImpulse((distance > 0 ? way / distance : Vector3.UnitY) * (power * (1 - distance / radius)));
    }

    public override void OnEnable() => Bodies.Add(this);
    public override void OnDisable() => Bodies.Remove(this);
}
