using System.Diagnostics;

namespace Nerrin.Engine;

/// <summary>Steps with names, in a fixed order. If one fails, its name is logged, and the others still run.</summary>
public sealed class NamedSteps(string title) : IEnumerable<string>
{
    readonly List<(string Name, Action Run)> steps = [];

    public double SlowMilliseconds { get; init; } = double.MaxValue;

    public void Add(string name, Action run) => steps.Add((name, run));

    public void Run()
    {
        for (var i = 0; i < steps.Count; i++)
        {
            var (name, run) = steps[i];
            var from = Stopwatch.GetTimestamp();
            try { run(); }
            catch (Exception e) { Log.Error($"{title}: {name} failed", e); }
            var took = Stopwatch.GetElapsedTime(from).TotalMilliseconds;
            if (took > SlowMilliseconds) Log.Debug($"{title}: {name} took {took:F0} ms");
        }
    }

    /// <summary>
    /// Runs steps that depend on each other: if one fails, the run ends with an error that names it. Slow steps are logged in one line.
    /// </summary>
    public void RunOrThrow()
    {
        const double WorthNaming = 10;
        var start = Stopwatch.GetTimestamp();
        List<string> slow = [];
        foreach (var (name, run) in steps)
        {
            var from = Stopwatch.GetTimestamp();
            try { run(); }
            catch (Exception e) { throw new InvalidOperationException($"{title}: {name}: {e.Message}", e); }
            var took = Stopwatch.GetElapsedTime(from).TotalMilliseconds;
            if (took >= WorthNaming) slow.Add($"{name} {took:F0} ms");
            Log.Debug($"{title}: {name} took {took:F0} ms");
        }
        Log.Info($"{title}: {string.Join(", ", [.. slow, $"in all {Stopwatch.GetElapsedTime(start).TotalMilliseconds:F0} ms"])}");
    }

    public IEnumerator<string> GetEnumerator() { foreach (var s in steps) yield return s.Name; }
    System.Collections.IEnumerator System.Collections.IEnumerable.GetEnumerator() => GetEnumerator();
}
