using JqClient.Config;

namespace JqClient.Actions;

/// <summary>A skill being cast: its row, the steps of its action with their durations, and the options of this one cast.</summary>
public class BaseCastActionStateData(ulong pid)
{
    public BaseSkillStateConfigData StateData;
    protected Queue<uint>? actionIds;
    public ulong CasterId = pid;
    public float ActionTime;
    /// <summary>Seconds that are added to every lock that the cast sets.</summary>
    public float actionDelayTime;
    public uint NowActionId;
    public float NowActionTime;
    public Vector3? UserEulerAngles, afterUserEulerAngles;
    public float ActionEffectTime, NoSkillTime;
    /// <summary>How long the caster may not walk; 0 uses the time in the skill's row.</summary>
    public float NoMoveTime;
    public uint HotKey;
    /// <summary>The unit that the caster is attacking; 0 if none.</summary>
    internal ulong TargetId;
    public bool serverPushSkill;
    public Vector3 position;
    public bool stopSkillMove = true, UseClientPlay;
    /// <summary>Where the player's hero is moved when the action ends; zero if he stays where he is.</summary>
    public Vector3 parkourPosition, parkourResetPosition;
    public bool needStartAI, vehicleOnAfterActionOver;
    /// <summary>The speed at which the action is played; 0 for its normal speed.</summary>
    public float attackSpeed;

    /// <summary>How long each of the action's remaining steps takes, in seconds.</summary>
    public Queue<float>? ActionListTimes { get; set; }
    public bool stopNav => true;

    public void SetActionIds(uint[] _actionids, float[] times, float allTime)
    {
        if (_actionids.Length == 0) return;
        actionIds = new Queue<uint>(_actionids);
        NowActionId = actionIds.Dequeue();
        ActionListTimes = new Queue<float>(times);
        NowActionTime = ActionListTimes.Dequeue();
        ActionTime = NoSkillTime = allTime;
    }

    public void SetActionIds(uint _actionids, float times)
    {
        actionIds = [];
        ActionListTimes = [];
        NowActionId = _actionids;
        NowActionTime = ActionEffectTime = ActionTime = NoSkillTime = times;
    }

    internal bool HasNextStep => actionIds is { Count: > 0 } && ActionListTimes is { Count: > 0 };

    internal void BeginNextStep() => (NowActionId, NowActionTime) = (actionIds!.Dequeue(), ActionListTimes!.Dequeue());

    public override string ToString() => string.Create(CultureInfo.InvariantCulture,
        $" CasterId {CasterId} actionDelayTime {actionDelayTime} ActionTime {ActionTime} NowActionTime {NowActionTime}"
        + $" NowActionId {NowActionId} UserEulerAngles {UserEulerAngles} ActionEffectTime {ActionEffectTime} NoSkillTime={NoSkillTime}"
        + $" time {Clock.Time}");
}

/// <summary>A hit that a unit is reacting to: the hurt actions still to be played, and how long the unit can do nothing else.</summary>
public class BaseBeAttackData
{
    public Queue<uint>? ActionIds { get; set; }
    public Queue<float>? ActionListTimes { get; set; }
    public uint NowActionId;
    public float NowActionTime;
    public float ActionTime = -1, NoControlTime = -1;
    public bool IsVirtualMonster;
    public int Damage;
    public ulong CasterId, HurterId;
    public Vector3 Pos;
    public uint MoveType;

    /// <summary>Moves on to the next hurt action. If none is left, the current one stays.</summary>
    public void GetNowAction()
    {
        if (ActionIds is { Count: > 0 }) NowActionId = ActionIds.Dequeue();
        if (ActionListTimes is { Count: > 0 }) NowActionTime = ActionListTimes.Dequeue();
    }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture,
        $" ActionTime {ActionTime} NoControlTime {NoControlTime} hurterId {HurterId} IsVirtualMonster {IsVirtualMonster}"
        + $" MoveType {MoveType} time {Clock.Time}");
}
