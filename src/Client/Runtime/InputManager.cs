namespace Mox.Manager;

/// <summary>
/// Ends the game when the player presses Escape twice quickly, unless an enemy is after his hero. Both presses must have found nothing else to end: <see
/// cref="Road"/>, which is asked earlier in the frame, takes the others. A press right after one that has ended something doesn't count.
/// </summary>
public sealed class InputManager : Component
{
    const float Window = 0.3f;

    static InputManager? own;

    [NotData] public BaseUnit? unit;
    bool escapeKeyDown;
    double _escapeTime, takenAt = double.NegativeInfinity;

    /// <summary>Seconds left for the second press. Setting it can only make that time longer.</summary>
    [NotData] public float EscapeTime
    {
        get => (float)Math.Max(0, _escapeTime - Clock.Time);
        set => _escapeTime = Math.Max(_escapeTime, Clock.Time + value);
    }

    /// <summary>Whether the next press of Escape would be the second one. It then also passes by the question that the first one has brought.</summary>
    internal static bool AwaitsSecond => own.OrNull() is { escapeKeyDown: true, EscapeTime: > 0 };

    /// <summary>On the map nobody can strike the hero, whose unit counts as dead there.</summary>
    static bool MayLeave => RaidUtils.CheckInWorldRaid(Data.CurrentRaidId) || (Calm.Peace | Calm.Safety).Reigns();

    public override void OnEnable() => own = this;

    public override void FrameStep()
    {
        if (EscapeTime <= 0) escapeKeyDown = false;
        if (Keys.WasTaken(Key.Escape, Clock.Frame)) takenAt = Sight.Now;
        if (!Keys.Pressed(Key.Escape)) return;
        if (escapeKeyDown) GameLoop.Quit();
        escapeKeyDown = !Sight.IsNew(takenAt) && MayLeave;
        EscapeTime = Window;
    }
}
