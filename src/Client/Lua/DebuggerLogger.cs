namespace Mox.Lua;

public enum ScriptLogType { Error, Assert, Warning, Log, Exception }

/// <summary>Receives what the scripts print.</summary>
public interface IScriptLogger
{
    void Log(string msg, string stack, ScriptLogType type);
}

/// <summary>Brings the scripts' output into the game's own log, which counts errors and warnings. For debug builds.</summary>
public sealed class DebuggerLogger : IScriptLogger
{
    public void Log(string msg, string stack, ScriptLogType type)
    {
        switch (type)
        {
            case ScriptLogType.Error: LogUtils.Error(msg); break;
            case ScriptLogType.Warning: LogUtils.Warn(msg); break;
            case ScriptLogType.Log: LogUtils.Debug(msg); break;
        }
    }
}
