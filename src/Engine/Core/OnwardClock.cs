using System.Threading;

namespace Nerrin.Engine;

/// <summary>
/// A computer's clock that is never set back while the game runs. Otherwise everything that a player is waiting for would take that much longer. The
/// game keeps to the old time until it ends, and the server corrects what it has saved when it next starts.
/// </summary>
public sealed class OnwardClock(TimeProvider clock) : TimeProvider
{
    readonly Lock reading = new();
    DateTimeOffset last;
    TimeSpan ahead;

    public override TimeZoneInfo LocalTimeZone => clock.LocalTimeZone;

    public override DateTimeOffset GetUtcNow()
    {
        lock (reading)
        {
            var now = clock.GetUtcNow() + ahead;
            if (now >= last) return last = now;
            ahead += last - now;
            return last;
        }
    }
}
