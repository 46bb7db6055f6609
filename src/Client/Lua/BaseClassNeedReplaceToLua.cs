namespace Mox.Lua;

/// <summary>
/// A component of a level whose behaviour is a script's table, its own for each component. What the level's designer set reaches
/// the script as one text, <see cref="luaData"/>.
/// </summary>
public abstract class BaseClassNeedReplaceToLua : Component
{
    /// <summary>The component type that takes this one's place in a finished level.</summary>
    protected Type? exportType;
    public string luaFile = "", luaData = "";
    ScriptTable? luaProxy;

    public Type? GetExportType() => exportType;

    /// <summary>false only when there is neither a table nor a file to get one from.</summary>
    public bool LoadLuaProxy()
    {
        if (luaProxy.Alive()) return true;
        if (luaFile == "") return false;
        luaProxy = LuaUtils.LoadLuaFileWithRet(luaFile);
        return true;
    }

    /// <summary>The component itself comes first among the arguments, by custom.</summary>
    public object?[]? CallLuaFunction(string funcName, params object?[] args)
    {
        LoadLuaProxy();
        return LuaUtils.CallLuaFunction(funcName, luaProxy, args);
    }
}
