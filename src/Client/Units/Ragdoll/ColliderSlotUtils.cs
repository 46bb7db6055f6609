/*
 * Keeps the physics of bones as plain data while it isn't needed. Record moves the components'
 * values into slots and destroys the components; Enable creates them from the slots or destroys
 * them, and leaves the slots in place, so it can be repeated. For a whole model,
 * ColliderSlotInitRootForResProject finds the bones and lists them in the ModelSlot's
 * colliderInfo, which OpenColliderSlotForDestroyable reads. Copy carries the values in both
 * directions.
 */
using JqClient.Weapon;

namespace Mox.Utils;

/// <summary>Converts a bone's physics (joint, body, collider) into slots, and back again. Components that a bone lacks are skipped.</summary>
public static class ColliderSlotUtils
{
    /// <summary>
    /// A bone needs both a body and a collider to count. Mesh colliders have no slot here, and
    /// nodes with an ItemSlot are left out too, so Record doesn't get them from the search below.
    /// </summary>
    public static bool IsPhysicsBone(Transform node) =>
        node.GetComponent<RigidBody>() != null && node.GetComponent<Collider>() != null && node.GetComponent<MeshCollider>() == null
        && node.GetComponent<ItemSlot>() == null;

    static T? GetComponent<T>(this Transform node) where T : class => node.Object.GetComponent<T>();
    internal static T Need<T>(Transform node) where T : Component, new() => node.Object.GetComponent<T>() ?? node.Object.AddComponent<T>();

    /// <summary>Copies the values of the bone's TFrom component to its TTo component, which is added if necessary. False if it has no TFrom.</summary>
    static bool Copy<TFrom, TTo>(Transform node) where TFrom : Component where TTo : Component, new()
    {
        if (node.GetComponent<TFrom>() is not { } from) return false;
        DataMembers.Copy(from, Need<TTo>(node));
        return true;
    }

    /// <summary>
    /// The component is destroyed only after its values are in the slot; a bone without it gets no
    /// slot.
    /// </summary>
    static void Replace<TPiece, TSlot>(Transform node) where TPiece : Component where TSlot : Component, new()
    {
        if (Copy<TPiece, TSlot>(node)) node.GetComponent<TPiece>()!.DestroyNow();
    }

    public static void ColliderSlotInit(Transform node)
    {
        Replace<CapsuleCollider, CapsuleColliderSlot>(node);
        Replace<BoxCollider, BoxColliderSlot>(node);
        Replace<SphereCollider, SphereColliderSlot>(node);
    }

    public static void RigidBodySlotInit(Transform node) => Replace<RigidBody, RigidBodySlot>(node);

    public static void JoinSlotInit(Transform node)
    {
        if (node.GetComponent<CharacterJoint>() is not { } joint) return;
        // The slot refers to the object and not to its body, because Record destroys the bodies
        // next and Enable creates new ones on the same objects.
        Need<CharacterJointSlot>(node).ConnectedBody = joint.ConnectedBody?.Object;
        Replace<CharacterJoint, CharacterJointSlot>(node);
    }

    /// <summary>Replaces the physics of all these bones with slots. Joints go first, since they refer to bodies.</summary>
    public static void Record(List<Transform> bones)
    {
        foreach (var bone in bones) JoinSlotInit(bone);
        foreach (var bone in bones) RigidBodySlotInit(bone);
        foreach (var bone in bones) ColliderSlotInit(bone);
    }

    /// <summary>Creates the physics of the bones from their slots, or removes it. Bodies are created before the joints that connect them.</summary>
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
        // A second call finds no physics on the recorded bones, so it ends here and colliderInfo
        // keeps its list.
        if (bones.Count == 0) return;
        model.colliderInfo = bones;
        Record(bones);
    }

    public static void OpenColliderSlotForDestroyable(Transform root)
    {
        if (root.GetComponent<ModelSlot>()?.colliderInfo is { } bones) Enable(bones, true, LayerConstants.Destroyable);
    }

    /// <summary>
    /// The first slot found wins: a bone with a capsule slot and a box slot gets only the capsule.
    /// If it has none of the three, its layer stays as it was.
    /// </summary>
    public static void EnableForColliderSlot(Transform node, bool enable, int layer)
    {
        if (!enable) node.GetComponent<Collider>()?.DestroyNow();
        else if (Copy<CapsuleColliderSlot, CapsuleCollider>(node) || Copy<BoxColliderSlot, BoxCollider>(node)
            || Copy<SphereColliderSlot, SphereCollider>(node)) node.Object.Layer = layer;
    }

    public static void EnableForRigidBodySlot(Transform node, bool enable)
    {
        if (!enable) node.GetComponent<RigidBody>()?.DestroyNow();
        else if (Copy<RigidBodySlot, RigidBody>(node))
        {
            var body = node.GetComponent<RigidBody>()!;
            // These two override what the slot recorded, so a bone that was recorded as kinematic
            // falls as well.
            body.UseGravity = true;
            body.IsKinematic = false;
        }
    }

    /// <summary>
    /// The connected object must have its body by now, or the new joint's ConnectedBody ends up
    /// null.
    /// </summary>
    public static void EnableForCharacterJointSlot(Transform node, bool enable)
    {
        if (!enable) node.GetComponent<CharacterJoint>()?.DestroyNow();
        else if (Copy<CharacterJointSlot, CharacterJoint>(node))
            node.GetComponent<CharacterJoint>()!.ConnectedBody = node.GetComponent<CharacterJointSlot>()!.ConnectedBody.OrNull()?.GetComponent<RigidBody>();
    }
}
