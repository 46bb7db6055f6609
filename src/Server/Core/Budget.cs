using System.Diagnostics;

namespace Nerrin.Server;

/// <summary>
/// So much at once, and so much more with each second: of the game's clock or of the real one, whichever has gone further. Tests and scripted
/// play turn the one by hours, or let it stand.
/// </summary>
sealed class Budget(TimeProvider clock, int most, double eachSecond)
{
    double left = most;
    DateTimeOffset gameTime = clock.GetUtcNow();
    long realTime = Stopwatch.GetTimestamp();

    /// <summary>Takes one. If there is none, it takes nothing and says how long that will be so.</summary>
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
