namespace JqClient.Units;

/// <summary>A lock that forbids something for some seconds of game time, which may run slower than real time.</summary>
public struct TimedLock
{
    double until;

    public readonly float Left => (float)Math.Max(0, until - Clock.Time);

    public readonly bool Running => until > Clock.Time;

    /// <summary>Sets the lock for this many seconds from now, unless it already lasts longer.</summary>
    public void Extend(float seconds, float margin = 0)
    {
        if (Clock.Time + seconds > until) until = Clock.Time + seconds + margin;
    }

    public void Set(float seconds) => until = Clock.Time + seconds;
    public void Clear() => until = 0;
}
