using System;
using System.Diagnostics;

namespace Nerrin.Bench;

public static class Best
{
    /// <summary>The shortest run of a second in milliseconds: whatever else the machine does only adds time.</summary>
    public static double Of(Action action)
    {
        var (best, all) = (double.MaxValue, Stopwatch.StartNew());
        while (all.ElapsedMilliseconds < 1000)
        {
            var start = Stopwatch.GetTimestamp();
            action();
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        return best;
    }
}
