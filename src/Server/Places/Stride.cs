namespace Nerrin.Server;

/// <summary>Works out how far a hero can have got: as far as his speed allows, and a few metres more, since a poor connection delivers his steps unevenly.</summary>
sealed class Stride
{
    /// <summary>How many seconds of running the client may report at once. Leaps and pushes use them up too.</summary>
    const float InHand = 2;

    /// <summary>After a silence, the steps that the connection has held back arrive within this time.</summary>
    static readonly TimeSpan Burst = TimeSpan.FromSeconds(3);

    /// <summary>No silence lasts longer than this, so older speeds are forgotten.</summary>
    static readonly TimeSpan LongAgo = TimeSpan.FromMinutes(2);

    /// <summary>The hero's speeds, each with the time when it began.</summary>
    readonly List<(DateTimeOffset Since, float Speed)> speeds = [];
    float metres, seconds = InHand;
    DateTimeOffset countedAt, burstEnds;

    /// <summary>Notes the hero's current speed. It counts only from now on: a hero who has just mounted wasn't riding before.</summary>
    public void Note(float speed, DateTimeOffset now)
    {
        if (speeds.Count > 0 && speeds[^1].Speed == speed) return;
        speeds.Add((now, speed));
        while (speeds.Count > 1 && now - speeds[1].Since > LongAgo) speeds.RemoveAt(0);
    }

    /// <summary>Call this when the hero gets off his motorbike. By then the client has reported the whole ride, so all further steps are on foot.</summary>
    public void GetOff(float onFoot)
    {
        speeds.Clear();
        speeds.Add((DateTimeOffset.MinValue, onFoot));
    }

    /// <summary>
    /// Whether the hero can have gone that far. If so, the distance is used up: he can go that much less in his next steps, until time has passed.
    /// </summary>
    /// <param name="silence">For how many seconds nothing had come from the client. Everything that the hero walked in that time arrives at once.</param>
    public bool Allows(float distance, DateTimeOffset now, float silence)
    {
        if (silence > 0) (seconds, burstEnds) = (Math.Max(silence, InHand), now + Burst);
        else if (now > burstEnds) seconds = InHand;
        metres = Math.Min(metres + Range(countedAt, now), Range(now.AddSeconds(-seconds), now));
        countedAt = now;
        if (distance > metres) return false;
        metres -= distance;
        return true;
    }

    /// <summary>How many metres the hero could run between these times.</summary>
    float Range(DateTimeOffset from, DateTimeOffset to)
    {
        var range = 0.0;
        for (var i = speeds.Count - 1; i >= 0 && to > from; i--)
        {
            var since = i == 0 || speeds[i].Since < from ? from : speeds[i].Since;
            if (since >= to) continue;
            range += speeds[i].Speed * (to - since).TotalSeconds;
            to = since;
        }
        return (float)range;
    }
}
