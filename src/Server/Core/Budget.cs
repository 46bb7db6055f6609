using System.Diagnostics;

namespace Nerrin.Server;

/// <summary>
/// Limits how often something may happen: a number of times at once, and then a number of times per second. Seconds are counted by the game's clock
/// or the real one, whichever is further ahead, since tests and scripted play advance the game's clock by hours or stop it.
/// </summary>
sealed class Budget(TimeProvider clock, int most, double eachSecond)
{
    double left = most;
    DateTimeOffset gameTime = clock.GetUtcNow();
    long realTime = Stopwatch.GetTimestamp();

    /// <summary>Uses up one of the allowed times. If none is left, returns how long until the next one.</summary>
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
