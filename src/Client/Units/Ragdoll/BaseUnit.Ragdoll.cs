/*
 * Gives a unit its ragdoll and throws off the items it carries. MakeRagdoll replaces the
 * controller on the current model, and the model's config decides whether there is one.
 * DropAllItems passes each RigidBodySlot of an item to Throw, which creates the physics from the
 * slots and starts a timer that later calls CloseRagdollCollider with the body.
 */
namespace Mox.Units;

public partial class BaseUnit
{
    /// <summary>Lets the dead body fall. Null for models that only play a death action.</summary>
    public RagdollController? Ragdoll;

    void MakeRagdoll()
    {
        if (Ragdoll.Alive()) Ragdoll.DestroyNow();
        Ragdoll = null;
        // With a TimeBeforePhysical of 0.5 there is a ragdoll whatever DeadAction is; with 0, only
        // if DeadAction is 0 too. A missing config gives none.
        if (ModelCfg is not ({ TimeBeforePhysical: > 0 } or { TimeBeforePhysical: 0, DeadAction: 0 })) return;
        Ragdoll = PlayerObj.Object.AddComponent<RagdollController>();
        Ragdoll.UseBreak = PlayerObj.Object.GetComponentInChildren<RagdollSlot>(includeInactive: true)?.useBreak ?? false;
        Ragdoll.ModelSlot = ModelSlot;
        Ragdoll.playDeathAction = ModelCfg.OnDeathActionForPhysics;
        Ragdoll.Init();
    }

    public Transform?[]? GetRagdollBreakBones() => BonesNamed(RagdollBreakBones);

    /// <summary>Finds the unit's own bones by name. A bone that the model lacks is null.</summary>
    internal Transform?[]? BonesNamed(string[]? names) =>
        names is { Length: > 0 } ? Array.ConvertAll(names, name => UnitUtils.NameToBone(name, this)) : null;

    public void DropAllItems(Vector3 force)
    {
        if (IsDestroy) return;
        foreach (var item in ItemSlotList)
        {
            if (!item.Alive()) continue;
            var falls = false;
            foreach (var slot in item.Object.GetComponentsInChildren<RigidBodySlot>(includeInactive: true))
            {
                Throw(slot, force);
                falls = true;
            }
            // An item without a RigidBodySlot stays attached to the unit.
            if (!falls) continue;
            item.Transform.SetParent(Data.DestroyLayer.Transform);
            DestroyList.Add(item.Transform);
        }
    }

    void Throw(RigidBodySlot slot, Vector3 force)
    {
        ColliderSlotUtils.EnableForColliderSlot(slot.Transform, true, LayerConstants.Ragdoll);
        ColliderSlotUtils.EnableForRigidBodySlot(slot.Transform, true);
        // The node carries a RigidBodySlot, so the call above has left it with a body.
        var body = slot.GetComponent<RigidBody>()!;
        if (force != Vector3.Zero)
        {
            body.Velocity = force;
            var spin = float.Lerp(GameConfig.DeadHitUpForceMin, GameConfig.DeadHitUpForceMax, Dice.Shared.NextSingle());
            body.AddTorqueImpulse(new Vector3(spin));
        }
        TimerMgr.Instance.Delay(GameConfig.CloseRagdollTime, CloseRagdollCollider, body);
    }
}
