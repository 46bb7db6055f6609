using System.Diagnostics;

namespace Nerrin.Server;

/// <summary>
/// Limits how often something may happen: so many times at once, and so many more with each second. Seconds pass by the game's clock or by the
/// real one, whichever has gone further, since tests and scripted play turn the game's clock by hours, or let it stand.
/// </summary>
sealed class Budget(TimeProvider clock, int most, double eachSecond)
{
    double left = most;
    DateTimeOffset gameTime = clock.GetUtcNow();
    long realTime = Stopwatch.GetTimestamp();

    /// <summary>Uses up one of the allowed times. If none is left, returns how long it takes until there is one again.</summary>
    public TimeSpan Take()
    {
        var (game, real) = (clock.GetUtcNow(), Stopwatch.GetTimestamp());
        var passed = Math.Max((game - gameTime).TotalSeconds, Stopwatch.GetElapsedTime(realTime, real).TotalSeconds);
        (gameTime, realTime) = (game, real);
        left = Math.Min(most, left + passed * eachSecond);
        if (left < 1) return TimeSpan.FromSeconds((1 - left) / eachSecond);
        left--;
        return TimeSpan.Zero;
    }
}
