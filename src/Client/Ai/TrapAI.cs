using JqClient.AI;

namespace Mox.AI;

/// <summary>A trap casts its skill by a timer of its own, whatever its behaviour tree does, until it is stopped.</summary>
public sealed class TrapAI : BaseAI
{
    public const string TRAP_UNIT_TIMER_KEY = "TRAP_UNIT_TIMER_KEY";

    readonly SkillConfig? normalSkillCfg;
    readonly string key;
    readonly Timer? timer;

    public TrapAI(Unit unit, TrapConfig trapCfg) : base(unit)
    {
        normalSkillCfg = SkillConfig.GetConfig(trapCfg.CommonAttack);
        key = unit.Pid.ToString(CultureInfo.InvariantCulture);
        Timers?.Remove(TRAP_UNIT_TIMER_KEY + key);
        timer = TimeManager.Instance?.RegisterTimer(
            TRAP_UNIT_TIMER_KEY + key, key, trapCfg.TrapActionInterval, 0, true, EventConstants.TRAP_UNIT_CAST_SKILL_TICK, EventConstants.BC_NONE);
        EventConstants.TRAP_UNIT_CAST_SKILL_TICK.Listen(OnTick);
    }

    static Dictionary<string, Timer>? Timers => TimeManager.Instance?.m_TimerList;

    new TrapUnit Self => (TrapUnit)base.Self;

    /// <summary>Whether the timer belongs to this trap. It no longer does after a stop, or once another AI has been created for the same unit.</summary>
    bool OwnsTimer => timer != null && Timers?.GetValueOrDefault(TRAP_UNIT_TIMER_KEY + key) == timer;

    public bool CheckSelfAlive() => Self is { IsDead: false, IsDestroy: false };
    public bool CheckArriveEndTime() => Data.GetClientSeconds() >= Self.TrapEndTime;

    public void OnTick(Message msg)
    {
        if (OwnsTimer && msg.Body as string == key) CastSkill();
    }

    public void CastSkill()
    {
        if (!CheckSelfAlive() || normalSkillCfg == null) return;
        Self.lockTargetId = 0;
        Self.UpdateSkillCd(normalSkillCfg.Id);
        FightManager.ClientCastSkill(Self.Pid, normalSkillCfg.Id, default, default, true, 0, false);
    }

    public void DestroySelf()
    {
        Stop();
        FightManager.UnitDeadEffect(Self);
        CollisionManager.Instance.RemoveMoveUnit(Self.Pid);
    }

    internal void Stop()
    {
        if (OwnsTimer) Timers!.Remove(TRAP_UNIT_TIMER_KEY + key);
        MessageManager.RemoveMessageListener(EventConstants.TRAP_UNIT_CAST_SKILL_TICK, OnTick);
    }
}
