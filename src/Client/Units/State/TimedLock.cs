namespace JqClient.Units;

/// <summary>Forbids something until a moment of the scaled game clock. Nothing counts down: it is compared when read.</summary>
public struct TimedLock
{
    double until;

    /// <summary>Seconds left, never negative.</summary>
    public readonly float Left => (float)Math.Max(0, until - Clock.Time);

    public readonly bool Running => until > Clock.Time;

    /// <summary>Never shortens.</summary>
    public void Extend(float seconds, float margin = 0)
    {
        if (Clock.Time + seconds > until) until = Clock.Time + seconds + margin;
    }

    public void Set(float seconds) => until = Clock.Time + seconds;
    public void Clear() => until = 0;
}
