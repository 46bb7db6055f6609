using System.Collections.Concurrent;
using System.IO;

namespace Nerrin.Engine;

public enum LogLevel { Debug, Info, Warning, Error }

/// <summary>The log that people read, on the console and wherever else it is listened to. Any thread may write to it.</summary>
public static class Log
{
    const int ShownRepeats = 3;

    /// <summary>How often each message has been written, by its hash: the messages themselves may be long.</summary>
    static readonly ConcurrentDictionary<int, int> repeats = new();

    /// <summary>Raised with the level, the text and, if there was one, the exception.</summary>
    public static event Action<LogLevel, string, Exception?>? Written;

    public static LogLevel Lowest { get; set; } = LogLevel.Info;

    public static void Debug(string text) => Write(LogLevel.Debug, text, null);
    public static void Info(string text) => Write(LogLevel.Info, text, null);
    public static void Warning(string text) => Write(LogLevel.Warning, text, null);
    public static void Error(string text, Exception? e = null) => Write(LogLevel.Error, text, e);

    /// <summary>The message with the reason, unless it already ends with it.</summary>
    public static string Line(string text, Exception? e) => e == null || text.EndsWith(e.Message, StringComparison.Ordinal) ? text : $"{text}: {e.Message}";

    static void Write(LogLevel level, string text, Exception? e)
    {
        if (level >= Lowest) Print(level, text, e);
        Written?.Invoke(level, text, e);
    }

    static void Print(LogLevel level, string text, Exception? e)
    {
        // A message that is written in every frame would hide everything else, so only a few repeats are shown.
        var times = level >= LogLevel.Warning ? CountRepeat(HashCode.Combine(text, e?.Message)) : 1;
        if (times > ShownRepeats && times % 1000 != 0) return;
        var mark = level switch { LogLevel.Error => "ERROR ", LogLevel.Warning => "warning ", _ => "" };
        var last = times == ShownRepeats ? " (further repeats are not shown)" : "";
        try
        {
            (level >= LogLevel.Warning ? Console.Error : Console.Out).WriteLine(Printable($"[{Clock.RealNow,8:F2}] {mark}{Line(text, e)}{last}"));
            if (e != null && times == 1) Console.Error.WriteLine(e.StackTrace);
        }
        catch (IOException) { } // The terminal that the game was started from has been closed.
    }

    /// <summary>Removes control characters, since a text from a server could otherwise send commands to the terminal.</summary>
    static string Printable(string text) => string.Create(text.Length, text, static (line, text) =>
    {
        for (var i = 0; i < line.Length; i++) line[i] = char.IsControl(text[i]) && !char.IsWhiteSpace(text[i]) ? '?' : text[i];
    });

    static int CountRepeat(int message)
    {
        // Messages that contain changing numbers would keep filling the list for hours.
        if (repeats.Count > 10_000) repeats.Clear();
        return repeats.AddOrUpdate(message, 1, static (_, n) => n + 1);
    }
}
