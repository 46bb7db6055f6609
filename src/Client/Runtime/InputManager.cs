namespace Mox.Manager;

/// <summary>
/// Ends the game when the player presses Escape twice quickly, unless an enemy is after his hero. <see cref="Road"/> reports both presses.
/// </summary>
public sealed class InputManager : Component
{
    const float Window = 0.3f;

    static InputManager? own;

    [NotData] public BaseUnit? unit;
    bool escapeKeyDown;
    double _escapeTime;

    /// <summary>Seconds left for the second press. Setting it can only prolong that time.</summary>
    [NotData] public float EscapeTime
    {
        get => (float)Math.Max(0, _escapeTime - Clock.Time);
        set => _escapeTime = Math.Max(_escapeTime, Clock.Time + value);
    }

    /// <summary>On the map nothing can attack the hero, though his unit counts as dead there.</summary>
    static bool MayLeave => RaidUtils.CheckInWorldRaid(Data.CurrentRaidId) || (Calm.Peace | Calm.Safety).Reigns();

    public override void OnEnable() => own = this;

    /// <summary>Call this when Escape was pressed and there was nothing to close or end.</summary>
    internal static void PressOnce()
    {
        if (own.OrNull() is not { } manager) return;
        manager.escapeKeyDown = MayLeave;
        manager.EscapeTime = Window;
    }

    /// <summary>Call this when Escape is pressed again before the player can have seen what the first press did.</summary>
    internal static void PressAgain()
    {
        if (own.OrNull() is { escapeKeyDown: true }) GameLoop.Quit();
    }

    /// <summary>Presses are noticed up to a frame late, so the second one is accepted for one more frame after the time is up.</summary>
    public override void FrameStep()
    {
        if (EscapeTime <= 0) escapeKeyDown = false;
    }
}
