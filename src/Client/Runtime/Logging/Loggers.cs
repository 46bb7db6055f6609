/*
 * Passes finished log lines on to the engine's log, with the line's type choosing the level.
 */
namespace JqClient.Utils;

public enum LogType { Error, Assert, Warning, Log, Exception }

/// <summary>Writes finished lines of the log, for example to a file.</summary>
public interface ILogger
{
    void Print(string content, LogType type);
}

public class EditorLogger : ILogger
{
    public void Print(string content, LogType type)
    {
        // Lines of type Assert or Exception match no branch, so nothing is printed for them.
        if (type == LogType.Error) Log.Error(content);
        else if (type == LogType.Warning) Log.Warning(content);
        else if (type == LogType.Log) Log.Info(content);
    }
}

public class ErrorLogger : ILogger
{
    public void Print(string content, LogType type)
    {
        if (type == LogType.Error) Log.Error(content);
    }
}
