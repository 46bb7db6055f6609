using System.Threading;

namespace Nerrin.Engine;

/// <summary>
/// A computer's clock that is never set back while the game runs. Otherwise all that a player waits for would take longer by as much. The game goes on
/// with the old time until it ends, and the server corrects what it has saved when it starts again.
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
