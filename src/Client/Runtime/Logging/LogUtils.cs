using System.Text;

namespace JqClient.Utils;

/// <summary>
/// The log of the game's own code. It counts warnings and errors, and passes every message on as one readable line.
/// </summary>
public static class LogUtils
{
    public static int errorCount, warnCount;
    static readonly List<ILogger> loggerList = [];

    public static int LoggerCount => loggerList.Count;

    /// <summary>Logs a message for developers. Its text is built only if such messages are being logged. Runs on the main thread.</summary>
    public static void Debug(params object?[] args)
    {
        if (Log.Lowest <= LogLevel.Debug) Log.Debug(Join(args));
    }

    public static void Warn(params object?[] args)
    {
        warnCount++;
        Write(() => Log.Warning(Join(args)));
    }

    public static void Error(params object?[]? args)
    {
        args ??= [];
        errorCount++;
        var fault = Array.Find(args, a => a is Exception) as Exception;
        Write(() => Log.Error(Join(Array.FindAll(args, a => a != fault)), fault));
    }

    /// <summary>True while this class writes to the engine's log. Listeners of that log use it to avoid counting the message twice.</summary>
    [field: ThreadStatic]
    internal static bool IsWriting { get; private set; }

    static void Write(Action line)
    {
        IsWriting = true;
        try { line(); }
        finally { IsWriting = false; }
    }

    public static void RegisterLogger(ILogger logger) => loggerList.Add(logger);

    /// <summary>Time and arguments in one line; empty while no logger is registered.</summary>
    public static string BuildLog(object?[]? args)
    {
        if (args == null || args.Length == 0 || loggerList.Count == 0) return "";
        var (now, line) = (DateTime.UtcNow.ToLocalTime(), Join(args));
        return $"{now.Year}-{now.Month}-{now.Day} {now.Hour}:{now.Minute}:{now.Second}.{now.Millisecond}: {(line == "" ? "" : " ")}{line}";
    }

    static string Join(object?[]? args)
    {
        var line = new StringBuilder();
        foreach (var arg in args ?? [])
        {
            if (arg == null) continue;
            if (line.Length > 0) line.Append(' ');
            Append(line, arg);
        }
        return line.ToString();
    }

    static void Append(StringBuilder line, object arg)
    {
        if (arg is not Array items)
        {
            line.Append(FormattableString.Invariant($"{arg}"));
            return;
        }
        line.Append("[ ");
        foreach (var item in items)
            if (item != null) line.Append(FormattableString.Invariant($"{item} "));
        line.Append(']');
    }
}
