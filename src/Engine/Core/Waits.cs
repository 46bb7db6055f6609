namespace Nerrin.Engine;

/// <summary>Something a routine can wait for.</summary>
public interface IWait { bool IsDone { get; } }

/// <summary>Waits for some seconds of game time, at least until the next frame.</summary>
public sealed class WaitSeconds(float seconds) : IWait
{
    readonly double until = Clock.Time + seconds;
    readonly long frame = Clock.Frame;
    public bool IsDone => Clock.Time >= until && Clock.Frame > frame;
}

/// <summary>Waits until this frame has been drawn.</summary>
public sealed class WaitEndOfFrame : IWait
{
    public bool IsDone => Routine.AtFrameEnd;
}
