namespace Nerrin.Server;

/// <summary>
/// How far a hero can have got: as far as his speed allows, and some metres more, since a poor connection delivers his steps unevenly.
/// </summary>
sealed class Stride
{
    /// <summary>The client may report so many seconds of running at once. A leap or a push uses them up too.</summary>
    const float InHand = 2;

    /// <summary>After a silence, the steps that the connection has held back arrive within this time.</summary>
    static readonly TimeSpan Burst = TimeSpan.FromSeconds(3);

    float metres, seconds = InHand;
    DateTimeOffset countedAt, burstEnds;

    /// <summary>Whether the hero can have gone so far. If so, he can go that much less far in his next steps, until time has passed.</summary>
    /// <param name="silence">Seconds for which nothing had come from the client before this. What the hero has walked meanwhile arrives all at
    /// once.</param>
    public bool Allows(float distance, float speed, DateTimeOffset now, float silence)
    {
        if (silence > 0) (seconds, burstEnds) = (Math.Max(silence, InHand), now + Burst);
        else if (now > burstEnds) seconds = InHand;
        metres = (float)Math.Min(metres + speed * (now - countedAt).TotalSeconds, speed * seconds);
        countedAt = now;
        if (distance > metres) return false;
        metres -= distance;
        return true;
    }
}
