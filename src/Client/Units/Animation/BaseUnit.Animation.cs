namespace Mox.Units;

// The unit's animation players, and which set of actions they play.
public partial class BaseUnit
{
    public readonly UnitAnimationControl AnimationControl = new();

    /// <summary>The names of the bones that this unit's attacks tear off when they kill.</summary>
    public string[]? RagdollBreakBones;

    public virtual void AddAnimationState()
    {
        if (AnimationControl.MainAnimation == null)
        {
            var turnsLegs = isMountUnit && VehicleConfig.GetConfig(ClientData.vehicleConfigId) is not { FixLowbodyRotation: true };
            if (turnsLegs) AddMainAnimation<PlayerAnimation>();
            else AddMainAnimation<BaseUnitAnimation>();
        }
        AfterAddAnimation();
    }

    protected void AddMainAnimation<T>() where T : BaseUnitAnimation, new() =>
        AnimationControl.AddUnitAnimation(PlayerObj.Object.AddComponent<T>(), true);

    /// <summary>Connects the main animation to the model that has just been loaded.</summary>
    public void AfterAddAnimation()
    {
        var clips = ModelSlot?.action;
        if (clips == null) LogUtils.Warn($"{this} has no animations: the ModelSlot of its model ({GeneralModelId} in the table GeneralModel) names no 'action'");
        else clips.DefaultClip = "";
        if (AnimationControl.MainAnimation is not { } main || ModelCfg == null) return;
        main.animationComponent = clips;
        main.LastIdleWeight = -1;
        main.OnlyUpBodyRotation = ModelCfg.OnlyUpBodyRotation;
        if (main.OnlyUpBodyRotation)
        {
            if (main.lowerBodyForward == Vector3.UnitZ) main.lowerBodyForward = Forward;
            if (main.LowerBodyForwardTarget == Vector3.UnitZ) main.LowerBodyForwardTarget = Forward;
            main.lastVelocity = Forward;
        }
        main.Init(ModelCfg.Model, State);
        main.BaseRunSpeed = ModelCfg.RunSpeed;
    }

    public void SetAnimationState(bool enable)
    {
        AnimationControl.SetEnable(enable);
        if (enable) AnimationControl.ResetAnimationCfg(false);
        else AnimationControl.StopAll();
    }

    public void SetActionGroupId(uint groupId, bool crossfade)
    {
        State.ActionGroupId = groupId == 0 ? ActionGroups.Normal : groupId;
        if (LoadComplete) AnimationControl.ResetAnimationCfg(crossfade);
    }

    public virtual void ResetActionGroupId(bool crossfade)
    {
        if (ModelCfg is { ActionGroup: not 0 and var group }) State.ActionGroupId = group;
        if (State.ActionGroupId == 0) State.ActionGroupId = ActionGroups.Normal;
        if (CanUseRes) AnimationControl.ResetAnimationCfg(crossfade);
    }

    public void SetEnemyActionGroupDelay(float time, uint actiongroup) =>
        serverActionGroupDelay.Start(time, () => SetActionGroupId(actiongroup, false));

    public void ChangeIdleActionAnim(uint idleType)
    {
        if (idleType == State.ActionIdleType) return;
        State.ActionIdleType = idleType;
        AnimationControl.ResetAnimationCfg(true);
    }

    /// <summary>The id of the action that the unit plays for an action type, in its current posture and with its current weapon; 0 if none.</summary>
    public uint GetActionIdByActionType(int actionType)
    {
        for (var i = 0; i < ActionConfig.count; i++)
        {
            var row = ConfigLoader.GetActionConfigByIndex(i);
            if (row.ModelId is not [var model, ..] || model != ModelCfg?.Model || row.Type != actionType) continue;
            if (row.Equip == State.ActionEquipId && (row.Group == State.ActionGroupId || row.Group == 0)) return row.Id;
        }
        return 0;
    }
}
