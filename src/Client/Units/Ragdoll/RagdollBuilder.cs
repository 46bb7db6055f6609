using static Mox.Utils.ColliderSlotUtils;

namespace Mox.Utils;

/// <summary>Creates a ragdoll's slots from the limbs that a model names. Each limb is measured from its joint to the next.</summary>
static class RagdollBuilder
{
    /// <summary>The bones from the hips outwards; empty if the model lacks any of them.</summary>
    public static List<Transform> Build(RagdollSlot r)
    {
        if (r is not { root: { } hips, middleSpine: { } spine, head: { } head, leftHips: { } thighL, rightHips: { } thighR,
            leftKnee: { } kneeL, rightKnee: { } kneeR, leftFoot: { } footL, rightFoot: { } footR,
            leftArm: { } armL, rightArm: { } armR, leftElbow: { } elbowL, rightElbow: { } elbowR }) return [];
        var wide = Vector3.Distance(armL.Position, armR.Position) / hips.Scale.Y;
        Trunk(hips, spine, wide * 0.7f);
        Trunk(spine, head, wide * 0.75f);
        Tie(spine, hips, 20, 15);
        Need<SphereColliderSlot>(head).Radius = wide * 0.3f;
        Need<SphereColliderSlot>(head).Center = new Vector3(0, wide * 0.3f, 0);
        Tie(head, spine, 35, 30);
        foreach (var (upper, lower, end) in new[] { (thighL, kneeL, footL), (thighR, kneeR, footR) })
        {
            Limb(upper, lower.Position, 0.2f);
            // With loose hips a body would double up over its legs, and sit up once more before it lies down.
            Tie(upper, hips, 10, 15);
            Limb(lower, end.Position, 0.16f);
            Tie(lower, upper, 55, 5);
        }
        foreach (var (upper, lower) in new[] { (armL, elbowL), (armR, elbowR) })
        {
            Limb(upper, lower.Position, 0.2f);
            Tie(upper, spine, 85, 30);
            // The hand is part of the lower arm, which is assumed to be as long as the upper one.
            Limb(lower, lower.Position * 2 - upper.Position, 0.16f);
            Tie(lower, upper, 60, 10);
        }
        List<Transform> bones = [hips, spine, head, thighL, thighR, kneeL, kneeR, armL, armR, elbowL, elbowR];
        foreach (var bone in bones)
        {
            var body = Need<RigidBodySlot>(bone);
            (body.Mass, body.Drag, body.AngularDrag) = (r.totalMass / bones.Count, 0.1f, 1);
        }
        return bones;
    }

    static void Trunk(Transform from, Transform to, float wide)
    {
        var box = Need<BoxColliderSlot>(from);
        var up = from.ToLocal(to.Position);
        box.Center = up / 2;
        box.Size = new Vector3(wide, Math.Max(up.Length(), wide * 0.5f), wide * 0.6f);
    }

    static void Limb(Transform from, Vector3 end, float thick)
    {
        var capsule = Need<CapsuleColliderSlot>(from);
        var way = from.ToLocal(end);
        var size = Vector3.Abs(way);
        capsule.Direction = size.X > size.Y && size.X > size.Z ? 0 : size.Z > size.Y ? 2 : 1;
        (capsule.Center, capsule.Height, capsule.Radius) = (way / 2, way.Length(), way.Length() * thick);
    }

    static void Tie(Transform bone, Transform to, float swing, float twist)
    {
        var joint = Need<CharacterJointSlot>(bone);
        (joint.ConnectedBody, joint.Axis, joint.SwingAxis) = (to.Object, Vector3.UnitY, Vector3.UnitX);
        (joint.LowTwistLimit, joint.HighTwistLimit, joint.Swing1Limit, joint.Swing2Limit) = (-twist, twist, swing, swing);
    }
}
