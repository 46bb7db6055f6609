using System;

namespace JqConfig;

/// <summary>Thrown if a text in the tables can't be read as a value.</summary>
public sealed class Error(string message) : Exception(message);

/// <summary>Where the tables' messages are written. Client and server install one.</summary>
/// <param name="level">The levels that this output prints, as a mask.</param>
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
