using System;
using System.Diagnostics;

namespace Nerrin.Bench;

public static class Best
{
    /// <summary>
    /// How many times as long an action takes as the reference. Both are run in turns for some seconds, and the shortest run of each counts, since
    /// anything else that the machine does only adds time.
    /// </summary>
    public static double Ratio(Action action, Action reference)
    {
        var (best, bestReference, all) = (double.MaxValue, double.MaxValue, Stopwatch.StartNew());
        while (all.ElapsedMilliseconds < 3000)
        {
            best = Math.Min(best, Time(action));
            bestReference = Math.Min(bestReference, Time(reference));
        }
        return best / bestReference;
    }

    private static double Time(Action action)
    {
        var start = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
