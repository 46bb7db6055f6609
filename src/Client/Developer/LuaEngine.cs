using Mox.Lua;

namespace Mox.GUI;

/// <summary>Runs a developer's script like one of the game's own. The output is what the script returns, or its error.</summary>
sealed class LuaEngine : IScriptEngine
{
    public string Output { get; private set; } = "";

    public void Execute(string script)
    {
        try
        {
            var results = ScriptState.Current?.RunText(script, GmPanel.gmFilePath) ?? [];
            Output = results.Length > 0 ? string.Join(", ", results.Select(static value => value ?? "nil")) : "Done";
        }
        catch (ScriptException fault)
        {
            Output = fault.Message;
        }
    }
}
