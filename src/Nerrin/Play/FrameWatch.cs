using System;
using System.Runtime;
using System.Runtime.InteropServices;
using Mox.Manager;
using Nerrin.Engine;

namespace Nerrin.Play;

/// <summary>
/// Finds the frames that make the game stutter. It counts the main thread's processor time, which is about the same on a busy machine. It needs Linux.
/// </summary>
sealed partial class FrameWatch
{
    /// <summary>In milliseconds: at 60 frames a second, players can see a frame that takes longer.</summary>
    const double Visible = 12;

    /// <summary>For how many seconds after a loading screen has closed its frames count as part of the closing.</summary>
    const double ClosingSeconds = 1;

    readonly Tally closing = new(), playing = new();
    double? closed;

    /// <summary>Runs a frame, and logs it if players can see how long it takes.</summary>
    public void Measure(Action frame)
    {
        var (before, compiling, collecting) = (Spent(), JitInfo.GetCompilationTime(currentThread: true), GC.GetTotalPauseDuration());
        frame();
        var took = (Spent() - before).TotalMilliseconds;
        if (PanelManager.IsLoadingShown) closed = double.PositiveInfinity;
        else if (closed == double.PositiveInfinity) closed = Clock.UnscaledTime;
        // Nothing moves on the login screen and the loading screens.
        if (closed is not { } since || since > Clock.UnscaledTime) return;
        var tally = Clock.UnscaledTime - since < ClosingSeconds ? closing : playing;
        tally.Add(took);
        if (took <= Visible) return;
        compiling = JitInfo.GetCompilationTime(currentThread: true) - compiling;
        collecting = GC.GetTotalPauseDuration() - collecting;
        Log.Info(FormattableString.Invariant($"frame {Clock.Frame} took {took:F0} ms, {Clock.UnscaledTime - since:F1} s after the loading screen closed")
            + FormattableString.Invariant($" (compiling {compiling.TotalMilliseconds:F0} ms, collecting garbage {collecting.TotalMilliseconds:F0} ms)"));
    }

    /// <summary>The play's result, such as "longest frame: 24 ms, 3 over 12 ms in 39 s; as loading screens closed: 40 ms, 5 over 12 ms in 4 s".</summary>
    public override string ToString() => $"longest frame: {playing}; as loading screens closed: {closing}";

    static TimeSpan Spent() => clock_gettime(ThreadTime, out var time) == 0 ? TimeSpan.FromSeconds(time.Seconds) + TimeSpan.FromMicroseconds(time.Nanoseconds / 1000.0) : default;

    /// <summary>The clock that only runs while the calling thread does.</summary>
    const int ThreadTime = 3;

    [LibraryImport("libc")]
    private static partial int clock_gettime(int clock, out Moment time);

    struct Moment { public nint Seconds, Nanoseconds; }

    sealed class Tally
    {
        double longest, seconds;
        int visible;

        public void Add(double milliseconds)
        {
            longest = Math.Max(longest, milliseconds);
            seconds += Clock.UnscaledDelta;
            if (milliseconds > Visible) visible++;
        }

        public override string ToString() => FormattableString.Invariant($"{longest:F0} ms, {visible} over {Visible} ms in {seconds:F0} s");
    }
}
