/*
 * Collects named timestamps, then prints the milliseconds between neighbours through
 * LogUtils.Debug. A name belongs to the stretch that ends at its hit: with "start" at 0, "load" at
 * 5 and "build" at 12 ms, load takes 5.0 and build 7.0.
 */
using System.Diagnostics;

namespace JqClient.Utils;

/// <summary>Marks points in a sequence and prints how long each stretch took.</summary>
public sealed class Watch
{
    readonly record struct HitItem(long time, string message);

    readonly List<HitItem> hits = [];

    public Watch() => Hit("start");

    public void Hit(string message) => hits.Add(new(Stopwatch.GetTimestamp(), message));

    public void Print()
    {
        for (var i = 1; i < hits.Count; i++) Write($"{hits[i].message}:", hits[i - 1].time, hits[i].time);
        // With only two hits the total would repeat the single stretch.
        if (hits.Count >= 3) Write("total cost :", hits[0].time, hits[^1].time);
    }

    static void Write(string what, long from, long to) =>
        LogUtils.Debug(FormattableString.Invariant($"{what}{Stopwatch.GetElapsedTime(from, to).TotalMilliseconds:F1}"));
}
