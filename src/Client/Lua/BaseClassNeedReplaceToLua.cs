namespace Mox.Lua;

/// <summary>
/// A component of a level whose behaviour is written in a script. Each component has its own script table. The values that the level's designer set
/// on the component reach the script as one text, <see cref="luaData"/>.
/// </summary>
public abstract class BaseClassNeedReplaceToLua : Component
{
    /// <summary>The type of component that replaces this one in a finished level.</summary>
    protected Type? exportType;
    public string luaFile = "", luaData = "";
    ScriptTable? luaProxy;

    public Type? GetExportType() => exportType;

    /// <summary>Loads the script's table, unless it is already loaded. False if there is no table and no file to load it from.</summary>
    public bool LoadLuaProxy()
    {
        if (luaProxy.Alive()) return true;
        if (luaFile == "") return false;
        luaProxy = LuaUtils.LoadLuaFileWithRet(luaFile);
        return true;
    }

    /// <summary>Calls a function of the component's script. By convention, callers pass the component itself as the first argument.</summary>
    public object?[]? CallLuaFunction(string funcName, params object?[] args)
    {
        LoadLuaProxy();
        return LuaUtils.CallLuaFunction(funcName, luaProxy, args);
    }
}
