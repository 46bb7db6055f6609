namespace JqClient.Units;

/// <summary>What a unit is doing at this moment as far as this client knows, and what it may not do for a while.</summary>
public partial class BaseClientState(Unit u)
{
    const float MoveTweenStep = 0.05f;

    uint actionIdleType = ActionTypes.Idle;

    public Unit BaseUnit { get; set; } = u;

    /// <summary>One of <see cref="ActionStates"/>.</summary>
    public uint ActionStateId;
    public uint ActionGroupId { get; set; } = ActionGroups.Normal;
    public uint ActionEquipId { get; set; }

    /// <summary>What is played while idle. An action type that is no idle is ignored.</summary>
    public uint ActionIdleType
    {
        get => actionIdleType;
        set { if (ActionTypes.IsIdle(value)) actionIdleType = value; }
    }

    /// <summary>Length of the last pause by a skill or a hit; the window for a follow-up grows by it.</summary>
    public float PauseAnimationNormalTime;
    public float PauseAnimationSpeed { get; set; }

    /// <summary>The frame of the last key-frame event, and the follow-up that waits for its frame.</summary>
    public uint TriggerIndex, CacheActionState, CacheActionStateTriggerIndex;

    /// <summary>A buff has chosen the action group; the model's own one must not replace it.</summary>
    public bool LoadCompleteNoSetActionGroup;
    public bool noNavMove;
    public bool TeleportTrigger { get; set; }
    public bool IsInOwnerArea { get; set; }

    /// <summary>The direction last asked for by stick or keys.</summary>
    public Vector3 KeyDownDirection { get; set; }

    /// <summary>What moving takes off the idle animation's weight.</summary>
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

    /// <summary>The skill and the hit that the unit acts out.</summary>
    public BaseCastActionStateData? BaseActionStateData { get; set; }
    public BaseBeAttackData? BeAttack { get; set; }

    /// <summary>A hit takes the control away for its time.</summary>
    public void EnterBeAttack(BaseBeAttackData beattack)
    {
        BeAttack = beattack;
        ActionStateId = ActionStates.Hurt;
        NoSkillTime = NoRotationTime = NoMoveTime = beattack.NoControlTime;
    }

    /// <summary>A walk by stick or route begins; nothing needs it yet.</summary>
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
