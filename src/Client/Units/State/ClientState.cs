namespace Mox.Units;

/// <summary>Says what a unit may do now, and records what it does.</summary>
public partial class ClientState(BaseUnit u) : BaseClientState(u)
{
    public BaseUnit Unit { get; } = u;

    /// <summary>The total change that the unit's buffs make to the cost of its skills.</summary>
    public float CostModifiedValue => Unit.Buffs.Keys.Sum(static id => BuffConfig.GetConfig(id)?.CostModify ?? 0);
    public bool isObserve;

    /// <summary>
    /// Whether the unit attacks, and may cast skills. For the player's hero, setting this is the same as pressing or releasing the attack button.
    /// </summary>
    public bool OpenNormalAttack
    {
        get => IsMe ? FightManager.IsAttackHeld || Doing.Now is Striking or SkillUse : field;
        set
        {
            if (IsMe) FightManager.IsAttackHeld = value;
            else field = value;
        }
    }

    public override bool IsMe => Unit.Pid == Data.myId;

    /// <summary>Whether the unit is invisible to the player. Friends and revealed units stay visible.</summary>
    public bool Invisible
    {
        get => field && Array.IndexOf(Data.visibleHiddens ?? [], Unit.Pid) < 0
            && Unit.ClientData.Camp != Data.myPlayerUnit?.ClientData.Camp;
        set;
    }

    public CastActionStateData? ActionStateData { get => (CastActionStateData?)BaseActionStateData; set => BaseActionStateData = value; }

    public override bool CanIdle() => !Unit.IsDead && !InHurt() && !Unit.IsJump && Unit.Motor.MoveData == null && IgnorePositionTime <= 0;

    public override bool CanMove(bool showMessage) =>
        !Unit.IsDead && !Unit.IsDestroy && Allows(UnitState.Move) && NoMoveTime <= 0 && IgnorePositionTime <= 0;

    public bool CanUseSKillNoCheckTime() => OpenNormalAttack && Allows(UnitState.Skill);
    public override bool CanUseSKill() => CanUseSKillNoCheckTime() && base.CanUseSKill();
    public bool CanUseCard() => Allows(UnitState.UseCard);

    bool Allows(UnitState evt) => !Unit.ClientData.IsEventForbidden((uint)evt);

    /// <summary>True only while the unit casts a skill during which it may turn.</summary>
    public override bool CanChangeDirection(bool isNav) =>
        !isNav && !Unit.IsDead && CanRotation && ActionStateData is { StateData.IsRotating: true };

    /// <summary>Whether walking turns the unit. In a fight, the player's hero keeps facing a target within his reach.</summary>
    public bool CanChangeDirectionInNav() =>
        !IsMe || !FightManager.IsInFight || Aimed is not { } target || !FightManager.IsInReach(target);

    static BaseUnit? Aimed => Data.GetPlayerUnit(CurrentTarget.Aim);

    /// <summary>Called when a cast begins. The skill's row says how long the unit can't walk, turn or cast again.</summary>
    public void EnterSkill(CastActionStateData skill)
    {
        ActionStateData = skill;
        ActionStateId = ActionStates.Skill;
        var (row, delay) = (skill.StateData, skill.actionDelayTime);
        NoSkillTime = skill.NoSkillTime + delay;
        NoMoveTime = (skill.NoMoveTime > 0 ? skill.NoMoveTime : row.NoMoveTime) + delay;
        if (row.NoRotation) NoRotationTime = skill.ActionTime + delay;
        NoBreakTime = row.NoBreakTime + delay;
    }

    public override void StopAllAction(float time) => NoChangeFaceTime = NoMoveTime = NoSkillTime = time;

    public void ForceMoveAllRoute() => StopSkillMove();
    /// <summary>Ends a forced move. This changes neither position nor direction; the next correction does.</summary>
    public void ForceSetPos(Vector3 pos, float facing) => StopSkillMove();

    public override void EnterOwnerArea(int roomid)
    {
        if (ObjectLockTime > 0) return;
        IsInOwnerArea = true;
        if (IsMe && roomid < 1) LogUtils.Error($"EnterOwnerArea needs the number of a room, not {roomid}");
        LogUtils.Debug("EnterOwnerArea");
    }

    public override void LeaveOwnerArea(int eventid)
    {
        IsInOwnerArea = false;
        if (IsMe && eventid < 1) LogUtils.Error($"LeaveOwnerArea needs the number of an event, not {eventid}");
        LogUtils.Debug("LeaveOwnerArea");
    }
}
