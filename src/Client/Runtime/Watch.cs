using System.Diagnostics;

namespace JqClient.Utils;

/// <summary>Marks points in a sequence and prints how long each stretch took.</summary>
public sealed class Watch
{
    readonly List<(long Time, string Message)> hits = [];

    public Watch() => Hit("start");

    public void Hit(string message) => hits.Add((Stopwatch.GetTimestamp(), message));

    public void Print()
    {
        for (var i = 1; i < hits.Count; i++) Write($"{hits[i].Message}:", hits[i - 1].Time, hits[i].Time);
        if (hits.Count >= 3) Write("total cost :", hits[0].Time, hits[^1].Time);
    }

    static void Write(string what, long from, long to) =>
        Log.Info(FormattableString.Invariant($"{what}{Stopwatch.GetElapsedTime(from, to).TotalMilliseconds:F1}"));
}
