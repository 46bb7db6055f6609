using System.Diagnostics;
using System.Globalization;

namespace Nerrin.Engine;

/// <summary>The clocks of the game. During a frame all of them stand still, except <see cref="RealNow"/>.</summary>
public static class Clock
{
    static readonly Stopwatch watch = Stopwatch.StartNew();

    /// <summary>
    /// What the clocks show when the game starts. Setting NERRIN_HOURS=1000, for a window, a play or tests, shows what happens in a game
    /// that has been left open for weeks.
    /// </summary>
    internal static double Age { get; set; } = 3600 * double.Parse(Environment.GetEnvironmentVariable("NERRIN_HOURS") ?? "0", CultureInfo.InvariantCulture);

    /// <summary>The speed of game time: 0 pauses it, 1 is normal, other values are slow or fast motion.</summary>
    public static float TimeScale { get; set; } = 1;

    /// <summary>Seconds of game time since the start; the sum of all <see cref="Delta"/>.</summary>
    public static ClockTime Time { get; private set; } = new(Age);
    public static float Delta { get; private set; }
    public static ClockTime UnscaledTime { get; private set; } = new(Age);
    public static float UnscaledDelta { get; private set; }
    public static float FixedDelta { get; set; } = 0.02f;
    public static long Frame { get; private set; }

    /// <summary>Seconds since the program started. This advances even during a frame and during a pause. A test may set it.</summary>
    public static ClockTime RealNow => new(manual ?? Age + watch.Elapsed.TotalSeconds);

    /// <summary>The date and the time of day. The game gets them only from here, so that a test can set them.</summary>
    public static TimeProvider Wall { get; internal set; } = new OnwardClock(TimeProvider.System);

    /// <summary>
    /// Whether a test controls the time. If so, nothing depends on the machine's speed: each frame takes exactly the time it is given, and finishes all loads.
    /// </summary>
    internal static bool IsDriven => manual != null;

    static double? manual;

    internal static void Advance(float seconds)
    {
        Frame++;
        UnscaledDelta = seconds;
        UnscaledTime = new(UnscaledTime + seconds);
        Delta = seconds * TimeScale;
        Time = new(Time + Delta);
        if (manual != null) manual += seconds;
    }

    /// <summary>Makes real time advance only with the frames, so that a test decides how long things take.</summary>
    internal static void DriveByFrames() => manual ??= Age;

    internal static void Reset()
    {
        TimeScale = 1;
        Time = UnscaledTime = new(Age);
        Delta = UnscaledDelta = 0;
        Frame = 0;
        manual = null;
        Wall = new OnwardClock(TimeProvider.System);
    }
}
