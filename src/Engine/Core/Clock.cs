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

    /// <summary>The date and the time of day. Nothing in the game asks the machine for them, so that a test can turn them.</summary>
    public static TimeProvider Wall { get; internal set; } = TimeProvider.System;

    /// <summary>Nothing depends on the machine's speed: a frame takes the time it is given, and finishes all loads.</summary>
    internal static bool IsDriven => manual != null;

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
    internal static void DriveByFrames() => manual ??= 0;

    internal static void Reset()
    {
        TimeScale = 1;
        Time = UnscaledTime = 0;
        Delta = UnscaledDelta = 0;
        Frame = 0;
        manual = null;
        Wall = TimeProvider.System;
    }
}
