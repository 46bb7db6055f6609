namespace JqClient.Units;

/// <summary>What a unit is doing at this moment as far as this client knows, and what it may not do for a while.</summary>
public partial class BaseClientState(Unit u)
{
    const float MoveTweenStep = 0.05f;

    public Unit BaseUnit { get; set; } = u;

    /// <summary>What the unit acts out now: one of <see cref="ActionStates"/>.</summary>
    public uint ActionStateId;
    public uint ActionGroupId { get; set; } = ActionGroups.Normal;
    public uint ActionEquipId { get; set; }

    /// <summary>The action that is played while the unit stands idle. Assigning an action type that is no idle is ignored.</summary>
    public uint ActionIdleType
    {
        get;
        set { if (ActionTypes.IsIdle(value)) field = value; }
    } = ActionTypes.Idle;

    /// <summary>How long a skill or a hit has last paused the unit. The player gets this much more time to chain the next skill.</summary>
    public float PauseAnimationNormalTime;
    public float PauseAnimationSpeed { get; set; }

    /// <summary>The frame of the last key-frame event; the skill that is to follow, and the frame for which it waits.</summary>
    public uint TriggerIndex, CacheActionState, CacheActionStateTriggerIndex;

    /// <summary>Whether a buff has chosen the action group, so that the model's own group must not replace it.</summary>
    public bool LoadCompleteNoSetActionGroup;
    public bool noNavMove;
    public bool TeleportTrigger { get; set; }
    public bool IsInOwnerArea { get; set; }

    /// <summary>The direction last asked for by stick or keys.</summary>
    public Vector3 KeyDownDirection { get; set; }

    /// <summary>By how much moving lowers the weight of the idle animation.</summary>
    public float MoveTweenRate { get; set; }
    public void decreaseTween() => MoveTweenRate = Math.Max(0, MoveTweenRate - MoveTweenStep);

    public virtual bool IsMe => false;
    public virtual bool IsMove => false;
    public virtual bool CanIdle() => true;
    public virtual bool CanUseSKill() => !noSkill.Running;
    public virtual bool CanMove(bool showMessage) => true;
    public virtual bool CanChangeDirection(bool isNav) => false;
    public virtual void StopAllAction(float time) { }
    public virtual void PlayerEnterIdle() => StopSkillMove();

    public virtual void EnterOwnerArea(int roomid)
    {
        if (!objectLock.Running) IsInOwnerArea = true;
    }

    public virtual void LeaveOwnerArea(int roomid) => IsInOwnerArea = false;

    public bool CanRotation => !noRotation.Running && !noChangeFace.Running;
    public bool InDead() => BaseUnit.IsDead;
    public bool InHurt() => ActionStateId == ActionStates.Hurt;
    public bool InSkill() => ActionStateId == ActionStates.Skill;

    /// <summary>The skill that the unit is casting, and the hit that it is suffering.</summary>
    public BaseCastActionStateData? BaseActionStateData { get; set; }
    public BaseBeAttackData? BeAttack { get; set; }

    /// <summary>Called when the unit is hit. It can do nothing until its reaction is over.</summary>
    public void EnterBeAttack(BaseBeAttackData beattack)
    {
        BeAttack = beattack;
        ActionStateId = ActionStates.Hurt;
        NoSkillTime = NoRotationTime = NoMoveTime = beattack.NoControlTime;
    }

    /// <summary>Called when a walk by stick or route begins; nothing needs it yet.</summary>
    public void OnEnterMove() { }

    public void ClearSkillGroupActionDelay()
    {
        if (BaseUnit.SkillGroupActionDelay != 0) TimerMgr.Instance.Cancel(BaseUnit.SkillGroupActionDelay);
        BaseUnit.SkillGroupActionDelay = 0;
    }

    public void StopSkillMove()
    {
        if (BaseUnit.CanUseRes) BaseUnit.Motor.SetMoveData(null);
    }
}
