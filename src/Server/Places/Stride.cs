namespace Nerrin.Server;

/// <summary>
/// How far a hero can have got. A poor line brings his steps unevenly, so he has some metres in hand, which come back at his speed;
/// after a silence it brings all that he has walked meanwhile at once.
/// </summary>
sealed class Stride
{
    /// <summary>Seconds of running that he has in hand; a leap or a push takes of them too.</summary>
    const float InHand = 2;

    static readonly TimeSpan Burst = TimeSpan.FromSeconds(3);

    float metres, heldBack;
    DateTimeOffset countedAt, burstEnds;

    /// <summary>Takes the distance off, unless it is too far.</summary>
    /// <param name="silence">Seconds for which nothing had come from him before this.</param>
    public bool Allows(float distance, float speed, DateTimeOffset now, float silence)
    {
        metres = (float)Math.Min(metres + speed * (now - countedAt).TotalSeconds, speed * InHand);
        countedAt = now;
        if (silence > 0) (heldBack, burstEnds) = (heldBack + speed * silence, now + Burst);
        else if (now > burstEnds) heldBack = 0;
        if (distance > metres + heldBack) return false;
        heldBack -= Math.Max(0, distance - metres);
        metres = Math.Max(0, metres - distance);
        return true;
    }
}
