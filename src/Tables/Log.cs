using System;

namespace JqConfig;

/// <summary>A config value that cannot be used.</summary>
public sealed class Error(string message) : Exception(message);

/// <summary>Where the table library's messages go; the host installs one.</summary>
/// <param name="level">A mask of the levels that this output prints.</param>
public abstract class LogOutput(int level)
{
    private readonly int level = level;

    public virtual void Print(int level, string message)
    {
        if ((level & this.level) != 0) DoPrint(level, message);
    }

    public abstract void DoPrint(int level, string message);
}

public static class Logger
{
    private const int Warning = 4;

    public static LogOutput? output;

    public static void Warn(object? message) => output?.Print(Warning, LogBuilder.Build(message));
}

public static class LogBuilder
{
    public static string Build(object? message) => message?.ToString() ?? "";
}
