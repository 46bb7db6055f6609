using JqClient.ColliderSlot;
using JqClient.Constants;
using Mox.Effect;

namespace Mox.Units;

// The unit's body as things that fall.
public partial class BaseUnit
{
    /// <summary>Null for models that only act out their death.</summary>
    public RagdollController? Ragdoll;

    void MakeRagdoll()
    {
        if (Ragdoll.Alive()) Ragdoll.DestroyNow();
        Ragdoll = null;
        if (ModelCfg is not { } cfg || cfg.TimeBeforePhysical <= 0 && (cfg.TimeBeforePhysical < 0 || cfg.DeadAction != 0)) return;
        Ragdoll = PlayerObj.Object.AddComponent<RagdollController>();
        Ragdoll.UseBreak = PlayerObj.Object.GetComponentInChildren<RagdollSlot>(includeInactive: true)?.useBreak ?? false;
        Ragdoll.ModelSlot = ModelSlot;
        Ragdoll.playDeathAction = cfg.OnDeathActionForPhysics;
        Ragdoll.Init();
    }

    public Transform[]? GetRagdollBreakBones()
    {
        var bones = new List<Transform>();
        foreach (var name in RagdollBreakBones) if (UnitUtils.NameToBone(name, this) is { } bone) bones.Add(bone);
        return RagdollBreakBones.Length == 0 ? null : [.. bones];
    }

    /// <summary>Weapon and bag leave the model and fall by themselves.</summary>
    public void DropAllItems(Vector3 force)
    {
        if (IsDestroy) return;
        foreach (var item in ItemSlotList)
        {
            if (!item.Alive()) continue;
            foreach (var slot in item.Object.GetComponentsInChildren<RigidBodySlot>(includeInactive: true))
            {
                ColliderSlotUtils.EnableForColliderSlot(slot.Transform, true, LayerConstants.Ragdoll);
                ColliderSlotUtils.EnableForRigidBodySlot(slot.Transform, true);
                var body = slot.GetComponent<RigidBody>()!;
                if (force != Vector3.Zero)
                {
                    body.Velocity = force;
                    body.AddTorqueImpulse(new Vector3(float.Lerp(GameConfig.DeadHitUpForceMin, GameConfig.DeadHitUpForceMax, Random.Shared.NextSingle())));
                }
                TimerMgr.Instance.Delay(GameConfig.CloseRagdollTime, CloseRagdollCollider, body);
                item.Transform.SetParent(GameDataMgr.Instance.DestroyLayer.Transform);
                DestroyList.Add(item.Transform);
            }
        }
    }
}
