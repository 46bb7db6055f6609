namespace Mox.Manager;

/// <summary>
/// Ends the game when a player who was idle presses Escape twice within a moment. Both presses must have found nothing else to end:
/// <see cref="EscapeKey"/>, which is asked earlier in the frame, takes the others.
/// </summary>
public sealed class InputManager : Component
{
    const float Window = 0.3f;

    [NotData] public BaseUnit? unit;
    bool escapeKeyDown;
    double _escapeTime;

    /// <summary>Seconds left for the second press. Setting it can only make that time longer.</summary>
    [NotData] public float EscapeTime
    {
        get => (float)Math.Max(0, _escapeTime - Clock.Time);
        set => _escapeTime = Math.Max(_escapeTime, Clock.Time + value);
    }

    public override void FrameStep()
    {
        // In slow frames the time may be over before the second press is seen.
        if (EscapeTime <= 0) escapeKeyDown = false;
        if (!Keys.Pressed(Key.Escape)) return;
        if (escapeKeyDown) GameLoop.Quit();
        escapeKeyDown = EscapeKey.WasIdle;
        EscapeTime = Window;
    }
}
