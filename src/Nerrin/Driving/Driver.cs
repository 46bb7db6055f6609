using System;
using System.Globalization;
using System.Linq;
using Mox.Engine;
using Mox.Lua;
using Mox.Units;
using Nerrin.Engine;

namespace Nerrin.Driving;

/// <summary>What went wrong in a play or a test, in words for the reader of the console.</summary>
sealed class PlayException(string message) : Exception(message);

/// <summary>
/// Plays the game in place of a player, for plays and tests alike: it runs the frames, has eyes and hands, and may ask the server. All seconds are
/// the game's own. If something it waits for doesn't happen, it throws a <see cref="PlayException"/>.
/// </summary>
abstract partial class Driver
{
    /// <summary>The machine of someone who speaks English and lives in no particular country, so that the game is the same wherever it is tested.</summary>
    sealed class AnyMachine : Platform.IMachine
    {
        public string Model => "";
        public string System => "";
        public string Language => "en";
        public string Country => "";
    }

    protected Driver() => Platform.Machine = new AnyMachine();

    /// <summary>How long a frame takes on the simulated clock. NERRIN_RATE sets how many there are in a second, for plays and tests alike.</summary>
    public static readonly float FrameSeconds = 1f / int.Parse(Environment.GetEnvironmentVariable("NERRIN_RATE") ?? "50", CultureInfo.InvariantCulture);

    /// <summary>How many seconds to wait for something, unless a limit is given.</summary>
    public const double Patience = 20;

    public static GameDataMgr Data => GameDataMgr.Instance;
    public static PlayerUnit Hero => Data.myPlayerUnit ?? throw new PlayException("there is no hero");

    public PoorConnection Line { get; } = new();

    /// <summary>
    /// Whether a line in the log is a fault. If the server refuses something, that is only logged as a warning, but a play that doesn't expect it still has to fail.
    /// </summary>
    protected static bool IsFault(LogLevel level, string text) =>
        level == LogLevel.Error || level == LogLevel.Warning && text.StartsWith("Command Id:", StringComparison.Ordinal);

    public void Frame() => Frame(FrameSeconds);
    public abstract void Frame(float seconds);

    /// <summary>What is added to the message when waiting for something was in vain, since it may explain why.</summary>
    protected virtual string Circumstances => "";

    /// <summary>Plays on until the condition holds.</summary>
    public void Until(string what, Func<bool> condition, double seconds = Patience) => Until(condition, () => $"still waiting for {what}", seconds);

    public virtual void Until(Func<bool> condition, Func<string> otherwise, double seconds = Patience)
    {
        for (var left = seconds; !condition(); left -= Passed)
        {
            if (left <= 0) throw new PlayException(FormattableString.Invariant($"{otherwise()} after {seconds} s{Circumstances}"));
            Frame();
        }
    }

    /// <summary>
    /// How many seconds the last frame counts for. In a long frame a unit walks no farther than in one of LongestStep, so it counts for no more.
    /// Otherwise slow frames would shorten walks, and a busy machine would allow less time for things to happen.
    /// </summary>
    static double Passed => Math.Min(Clock.UnscaledDelta, Mox.MoxMain.LongestStep);

    /// <summary>Plays for that many seconds, frame by frame.</summary>
    public void Play(double seconds)
    {
        for (var left = seconds; left > 1e-4; left -= Passed) Frame();
    }

    /// <summary>Lets minutes or days pass in a few long frames, for anything that goes by the clock. Units hardly move during that.</summary>
    public void Skip(double seconds)
    {
        const int MostLeaps = 30;
        if (!Clock.IsDriven) throw new PlayException("real time can't be skipped");
        for (var leaps = (int)Math.Clamp(seconds, 1, MostLeaps); leaps > 0; leaps--)
        {
            var leap = (float)(seconds / leaps);
            Frame(leap);
            seconds -= leap;
        }
        // One more frame brings the answers to whatever the client asked for in the last long one.
        Frame();
    }

    /// <summary>The player goes away and leaves the game open. Unlike with <see cref="Skip"/>, all these seconds count as time without a key press.</summary>
    public void LeaveAlone(double seconds)
    {
        for (; seconds > 0; seconds -= Sight.LongestFrame) Frame(Sight.LongestFrame);
    }

    /// <summary>Waits until the object with that name or path ("Login/Card") shows, and returns it.</summary>
    public SceneObject Find(string name, double seconds = Patience)
    {
        Until(() => Scenes.Find(name) != null, () => $"'{name}' does not show", seconds);
        return Scenes.Find(name)!;
    }

    /// <summary>What the labels in that object say now, one per line. Null if the object isn't visible.</summary>
    public static string? Text(string name) => Scenes.Find(name)?.GetComponentsInChildren<Label>() is { } labels
        ? string.Join("\n", labels.Where(Shows).Select(label => label.Text))
        : null;

    /// <summary>Plays on until a label shows these words: one within that object, or any label at all.</summary>
    public void UntilText(string words, string? within = null, double seconds = Patience) => Until(
        () => Shown(within).Contains(words, StringComparison.Ordinal),
        () => $"'{words}' is not among '{Shown(within).Replace("\n", " | ")}'", seconds);

    /// <summary>The value of a Lua expression.</summary>
    public static object? Lua(string expression) => ScriptState.Current!.RunText("return " + expression) is [var value, ..] ? value : null;

    static string Shown(string? within) =>
        within == null ? string.Join("\n", Scenes.FindAll<Label>().Where(Shows).Select(label => label.Text)) : Text(within) ?? "";

    static bool Shows(Label label) => label.ActiveAndEnabled && !string.IsNullOrEmpty(label.Text);
}
