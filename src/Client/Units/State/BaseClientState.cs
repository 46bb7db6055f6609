namespace JqClient.Units;

/// <summary>What a unit is doing at the moment, as far as this client knows, and what it can't do for a while.</summary>
public partial class BaseClientState(Unit u)
{
    const float MoveTweenStep = 0.05f;

    public Unit BaseUnit { get; set; } = u;

    /// <summary>What the unit is currently acting out: one of <see cref="ActionStates"/>.</summary>
    public uint ActionStateId;
    public uint ActionGroupId { get; set; } = ActionGroups.Normal;
    public uint ActionEquipId { get; set; }

    /// <summary>The action that is played while the unit stands idle. An action type that isn't an idle pose is ignored.</summary>
    public uint ActionIdleType
    {
        get;
        set { if (ActionTypes.IsIdle(value)) field = value; }
    } = ActionTypes.Idle;

    /// <summary>How long the last skill or hit paused the unit. The player gets this much more time to continue with the next skill.</summary>
    public float PauseAnimationNormalTime;
    public float PauseAnimationSpeed { get; set; }

    /// <summary>The frame of the last key-frame event; the skill that is to follow; and the frame that this skill waits for.</summary>
    public uint TriggerIndex, CacheActionState, CacheActionStateTriggerIndex;

    /// <summary>Whether a buff has chosen the action group, in which case the model's own group mustn't replace it.</summary>
    public bool LoadCompleteNoSetActionGroup;
    public bool noNavMove;
    public bool TeleportTrigger { get; set; }
    public bool IsInOwnerArea { get; set; }

    /// <summary>The last direction given by the stick or the keys.</summary>
    public Vector3 KeyDownDirection { get; set; }

    /// <summary>How much movement reduces the weight of the idle animation.</summary>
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

    /// <summary>Called when the unit is hit. It can't do anything until its reaction is over.</summary>
    public void EnterBeAttack(BaseBeAttackData beattack)
    {
        BeAttack = beattack;
        ActionStateId = ActionStates.Hurt;
        NoSkillTime = NoRotationTime = NoMoveTime = beattack.NoControlTime;
    }

    /// <summary>Called when the unit starts to walk, by stick or along a path; nothing needs it yet.</summary>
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
