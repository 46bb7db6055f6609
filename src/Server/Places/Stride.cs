namespace Nerrin.Server;

/// <summary>How far a hero can have got: as far as his speed allows, and some metres more, since a poor line brings his steps unevenly.</summary>
sealed class Stride
{
    /// <summary>Seconds of running that he has in hand; a leap or a push takes of them too.</summary>
    const float InHand = 2;

    static readonly TimeSpan Burst = TimeSpan.FromSeconds(3);

    float metres, seconds = InHand;
    DateTimeOffset countedAt, burstEnds;

    /// <summary>Takes the distance off, unless it is too far.</summary>
    /// <param name="silence">Seconds for which nothing had come from him before this. The line brings at once all that he has walked meanwhile.</param>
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
