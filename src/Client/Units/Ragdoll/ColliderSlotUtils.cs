using JqClient.ColliderSlot;
using JqClient.Constants;
using JqClient.Weapon;
using Mox.Share;

namespace Mox.Utils;

/// <summary>Turns a bone's physics (joint, body, collider) into slots, and slots back into physics. Pieces that a bone lacks are skipped.</summary>
public static class ColliderSlotUtils
{
    /// <summary>Whether the bone can fall by itself.</summary>
    public static bool IsPhysicsBone(Transform node) =>
        node.GetComponent<RigidBody>() != null && node.GetComponent<Collider>() != null && node.GetComponent<ItemSlot>() == null;

    static T? GetComponent<T>(this Transform node) where T : class => node.Object.GetComponent<T>();
    static T Need<T>(Transform node) where T : Component, new() => node.Object.GetComponent<T>() ?? node.Object.AddComponent<T>();

    public static void ColliderSlotInit(Transform node)
    {
        switch (node.GetComponent<Collider>())
        {
            case CapsuleCollider c:
                var capsule = Need<CapsuleColliderSlot>(node);
                capsule.Center = c.Center;
                capsule.Radius = c.Radius;
                capsule.Height = c.Height;
                capsule.Direction = c.Direction;
                c.DestroyNow();
                break;
            case BoxCollider c:
                var box = Need<BoxColliderSlot>(node);
                (box.Center, box.Size) = (c.Center, c.Size);
                c.DestroyNow();
                break;
            case SphereCollider c:
                var ball = Need<SphereColliderSlot>(node);
                (ball.Center, ball.Radius) = (c.Center, c.Radius);
                c.DestroyNow();
                break;
        }
    }

    public static void RigidBodySlotInit(Transform node)
    {
        if (node.GetComponent<RigidBody>() is not { } body) return;
        var slot = Need<RigidBodySlot>(node);
        (slot.Mass, slot.Drag, slot.AngularDrag) = (body.Mass, body.Drag, body.AngularDrag);
        body.DestroyNow();
    }

    public static void JoinSlotInit(Transform node)
    {
        if (node.GetComponent<CharacterJoint>() is not { } joint) return;
        var slot = Need<CharacterJointSlot>(node);
        slot.ConnectedBody = joint.ConnectedBody?.Object;
        slot.ConnectedAnchor = joint.ConnectedAnchor;
        slot.Anchor = joint.Anchor;
        slot.Axis = joint.Axis;
        slot.SwingAxis = joint.SwingAxis;
        slot.LowTwistLimit = joint.LowTwistLimit;
        slot.HighTwistLimit = joint.HighTwistLimit;
        slot.Swing1Limit = joint.Swing1Limit;
        slot.Swing2Limit = joint.Swing2Limit;
        joint.DestroyNow();
    }

    /// <summary>Replaces the physics of all these bones by slots. Joints go first, since they refer to bodies.</summary>
    public static void Record(List<Transform> bones)
    {
        foreach (var bone in bones) JoinSlotInit(bone);
        foreach (var bone in bones) RigidBodySlotInit(bone);
        foreach (var bone in bones) ColliderSlotInit(bone);
    }

    /// <summary>Makes the physics of the bones from their slots, or removes it. Bodies come before the joints that connect them.</summary>
    public static void Enable(List<Transform> bones, bool enable, int layer)
    {
        foreach (var bone in bones) if (bone.Alive()) EnableForColliderSlot(bone, enable, layer);
        foreach (var bone in bones) if (bone.Alive()) EnableForRigidBodySlot(bone, enable);
        foreach (var bone in bones) if (bone.Alive()) EnableForCharacterJointSlot(bone, enable);
    }

    public static void ColliderSlotInitRootForResProject(Transform root)
    {
        if (root.GetComponent<ModelSlot>() is not { } model) return;
        var bones = new List<Transform>();
        BaseUnitUtils.ForEach(root, node => { if (IsPhysicsBone(node)) bones.Add(node); });
        if (bones.Count == 0) return;
        model.colliderInfo = bones;
        Record(bones);
    }

    public static void OpenColliderSlotForDestroyable(Transform root)
    {
        if (root.GetComponent<ModelSlot>()?.colliderInfo is { } bones) Enable(bones, true, LayerConstants.Destroyable);
    }

    public static void EnableForColliderSlot(Transform node, bool enable, int layer)
    {
        if (!enable)
        {
            node.GetComponent<Collider>()?.DestroyNow();
            return;
        }
        if (node.GetComponent<CapsuleColliderSlot>() is { } capsule)
        {
            var c = Need<CapsuleCollider>(node);
            c.Center = capsule.Center;
            c.Height = capsule.Height;
            c.Radius = capsule.Radius;
            c.Direction = capsule.Direction;
        }
        else if (node.GetComponent<BoxColliderSlot>() is { } box)
        {
            var c = Need<BoxCollider>(node);
            (c.Enabled, c.Center, c.Size) = (true, box.Center, box.Size);
        }
        else if (node.GetComponent<SphereColliderSlot>() is { } ball)
        {
            var c = Need<SphereCollider>(node);
            (c.Center, c.Radius) = (ball.Center, ball.Radius);
        }
        else return;
        node.Object.Layer = layer;
    }

    public static void EnableForRigidBodySlot(Transform node, bool enable)
    {
        if (!enable) node.GetComponent<RigidBody>()?.DestroyNow();
        else if (node.GetComponent<RigidBodySlot>() is { } slot)
        {
            var body = Need<RigidBody>(node);
            body.Mass = slot.Mass;
            body.Drag = slot.Drag;
            body.AngularDrag = slot.AngularDrag;
            body.UseGravity = true;
            body.IsKinematic = false;
        }
    }

    public static void EnableForCharacterJointSlot(Transform node, bool enable)
    {
        if (!enable) node.GetComponent<CharacterJoint>()?.DestroyNow();
        else if (node.GetComponent<CharacterJointSlot>() is { } slot)
        {
            var joint = Need<CharacterJoint>(node);
            joint.Anchor = slot.Anchor;
            joint.Axis = slot.Axis;
            joint.SwingAxis = slot.SwingAxis;
            joint.ConnectedAnchor = slot.ConnectedAnchor;
            joint.LowTwistLimit = slot.LowTwistLimit;
            joint.HighTwistLimit = slot.HighTwistLimit;
            joint.Swing1Limit = slot.Swing1Limit;
            joint.Swing2Limit = slot.Swing2Limit;
            joint.ConnectedBody = slot.ConnectedBody.OrNull()?.GetComponent<RigidBody>();
        }
    }
}
