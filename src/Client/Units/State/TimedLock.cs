namespace JqClient.Units;

/// <summary>Forbids something until a moment of the game clock, which may run slower than real time.</summary>
public struct TimedLock
{
    double until;

    public readonly float Left => (float)Math.Max(0, until - Clock.Time);

    public readonly bool Running => until > Clock.Time;

    /// <summary>Forbids it for so many seconds from now, unless it is forbidden for longer already.</summary>
    public void Extend(float seconds, float margin = 0)
    {
        if (Clock.Time + seconds > until) until = Clock.Time + seconds + margin;
    }

    public void Set(float seconds) => until = Clock.Time + seconds;
    public void Clear() => until = 0;
}
