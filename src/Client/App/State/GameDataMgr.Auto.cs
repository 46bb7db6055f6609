namespace Mox.Engine;

// The "Auto" mode, in which the hero fights by himself, and two short waits.
partial class GameDataMgr
{
    // The times at which the two waits end, by the unscaled clock, so that a pause doesn't prolong them.
    double _IsTouchCastTime, checkAutoSkillTime;

    /// <summary>The seconds that are left of a wait. Setting them can only prolong the wait.</summary>
    public float TouchCastTime { get => Left(_IsTouchCastTime); set => Extend(ref _IsTouchCastTime, value); }
    public float CheckAutoSkillTime { get => Left(checkAutoSkillTime); set => Extend(ref checkAutoSkillTime, value); }

    static float Left(double until) => (float)Math.Max(0, until - Clock.UnscaledTime);
    static void Extend(ref double until, float seconds) => until = Math.Max(until, Clock.UnscaledTime + seconds);

    /// <summary>
    /// Whether "Auto" is playing the hero now. It pauses while the player uses a skill himself: see <see cref="Doing.IsOnAuto"/>. The event for a
    /// change is raised before the value changes.
    /// </summary>
    public bool IsInAuto
    {
        get => Doing.Now is AutoPlay;
        set
        {
            if (value == IsInAuto) return;
            if (value) Doing.Wish(new AutoPlay());
            else Doing.Stop();
        }
    }

    public bool isInAuto { get => IsInAuto; set => IsInAuto = value; }

    /// <summary>Switches "Auto" on or off. Some raids forbid it.</summary>
    public void SendServerToChangeAutoState() => IsInAuto = !IsInAuto;

    /// <summary>Whether "Auto" can't start now. If so, tells the player why.</summary>
    public bool RefusesAuto() => !IsInAuto && Doing.Refuses(new AutoPlay());
}
