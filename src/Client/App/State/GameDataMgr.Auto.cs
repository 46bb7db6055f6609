namespace Mox.Engine;

// Auto-combat and the timed windows around it.
partial class GameDataMgr
{
    // On the unscaled clock, so that a pause doesn't stretch them.
    double _IsTouchCastTime, checkAutoSkillTime;

    /// <summary>Seconds left; setting one only ever extends it.</summary>
    public float TouchCastTime { get => Left(_IsTouchCastTime); set => Extend(ref _IsTouchCastTime, value); }
    public float CheckAutoSkillTime { get => Left(checkAutoSkillTime); set => Extend(ref checkAutoSkillTime, value); }

    static float Left(double until) => (float)Math.Max(0, until - Clock.UnscaledTime);
    static void Extend(ref double until, float seconds) => until = Math.Max(until, Clock.UnscaledTime + seconds);

    /// <summary>The event comes before the value changes.</summary>
    public bool IsInAuto
    {
        get => Doing.Now is AutoPlay;
        set
        {
            if (value == IsInAuto) return;
            if (value) Doing.Begin(new AutoPlay());
            else Doing.Stop();
        }
    }

    public bool isInAuto { get => IsInAuto; set => IsInAuto = value; }

    /// <summary>Switches auto-combat on or off. Some raids forbid it.</summary>
    public void SendServerToChangeAutoState()
    {
        if (IsInAuto || RaidConfig.GetConfig(CurrentRaidId) is not { Auto: 0 }) IsInAuto = !IsInAuto;
    }
}
