using System.Diagnostics;

namespace Nerrin.Engine;

/// <summary>The frame's clocks. All of them but <see cref="RealNow"/> stand still within a frame.</summary>
public static class Clock
{
    static readonly Stopwatch watch = Stopwatch.StartNew();

    /// <summary>0 pauses scaled time, 1 is normal, other values are slow or fast motion.</summary>
    public static float TimeScale { get; set; } = 1;

    /// <summary>Seconds of scaled time since the start; the sum of all <see cref="Delta"/>.</summary>
    public static double Time { get; private set; }
    public static float Delta { get; private set; }
    public static double UnscaledTime { get; private set; }
    public static float UnscaledDelta { get; private set; }
    public static float FixedDelta { get; set; } = 0.02f;
    public static long Frame { get; private set; }

    /// <summary>Seconds since the program started, moving also inside a frame and while paused. A test may drive it.</summary>
    public static double RealNow => manual ?? watch.Elapsed.TotalSeconds;

    static double? manual;

    internal static void Advance(float seconds)
    {
        Frame++;
        UnscaledDelta = seconds;
        UnscaledTime += seconds;
        Delta = seconds * TimeScale;
        Time += Delta;
        if (manual != null) manual += seconds;
    }

    /// <summary>From now on real time moves only with the frames, so that a test decides how long things take.</summary>
    internal static void DriveByFrames() => manual ??= watch.Elapsed.TotalSeconds;

    internal static void Reset()
    {
        TimeScale = 1;
        Time = UnscaledTime = 0;
        Delta = UnscaledDelta = 0;
        Frame = 0;
        manual = null;
    }
}
