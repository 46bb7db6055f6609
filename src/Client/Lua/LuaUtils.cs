namespace Mox.Utils;

/// <summary>Lets the client run scripts and call their functions by name. Errors in the scripts reach the caller.</summary>
public static partial class LuaUtils
{
    static ScriptState State => ScriptState.Current ?? throw new InvalidOperationException("no script can run yet");

    public static void LoadLuaFile(string path) => State.RunFile(path);

    /// <summary>Runs a script file and returns its table; null when it returns something else.</summary>
    public static ScriptTable? LoadLuaFileWithRet(string path) => State.RunFile(path)?[0] as ScriptTable;

    public static void LoadLuaFiles(string[] paths)
    {
        foreach (var path in paths) LoadLuaFile(path);
    }

    /// <summary>Loads a module and returns its table; null when the module's value is something else.</summary>
    public static ScriptTable? RequireLuaFile(string path) => State.Require(path) as ScriptTable;

    /// <summary>Calls a function of a script table, without passing the table. Does nothing when the table has no such function.</summary>
    public static object?[]? CallLuaFunction(string funcName, ScriptTable? luaModule, params ReadOnlySpan<object?> args)
    {
        if (luaModule.Alive()) return Call(luaModule, funcName, null, args);
        LogUtils.Warn($"'{funcName}' can't be called, because its script hasn't been loaded or has ended");
        return null;
    }

    /// <summary>Calls a function of the script that belongs to an open panel.</summary>
    public static object?[]? CallLuaFunction(string funcName, int panelId, params ReadOnlySpan<object?> args) =>
        CallLuaFunction(funcName, GUI.GuiMgr.panelCache[panelId], args);

    /// <summary>Calls a function of the script that belongs to a scene object.</summary>
    public static object?[]? CallLuaFunction(string funcName, SceneObject? go, params ReadOnlySpan<object?> args) =>
        go.Alive() ? CallLuaFunction(funcName, LuaComponent.GetLuaComponent(go), args) : null;

    /// <summary>Calls a function of the client's main script. Does nothing until that script has run.</summary>
    public static object?[]? CallLuaClient(string funcName, params ReadOnlySpan<object?> args) =>
        Data.luaClient is { } client && client.Alive() ? Call(client, funcName, null, args) : null;

    /// <summary>Calls a function of a script table, which gets the table as its first argument.</summary>
    public static object?[]? CallLuaFunctionWithSelf(string funcName, ScriptTable? luaModule, params ReadOnlySpan<object?> args) =>
        luaModule.Alive() ? Call(luaModule, funcName, luaModule, args) : null;

    static object?[]? Call(ScriptTable table, string name, ScriptTable? self, ReadOnlySpan<object?> args) => table.State.Call(table, name, self, args);

    static ScriptFunction? createLuaBaseUnit;

    /// <summary>Creates the table through which scripts use a unit.</summary>
    public static ScriptTable? CreateLuaBaseUnit(ulong pid)
    {
        if (!createLuaBaseUnit.Alive()) createLuaBaseUnit = RequireLuaFile("Mox/LuaBaseUnit")?.Function("New");
        return createLuaBaseUnit?.Call(pid)?[0] as ScriptTable;
    }
}
