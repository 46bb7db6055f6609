namespace Mox.Lua;

/// <summary>
/// Binds a scene object to a script table and passes its life on to the table's functions; missing ones are skipped.
/// A script's error reaches whoever called, and is reported there.
/// </summary>
public partial class LuaComponent : JqBehaviour
{
    public string luaScriptPath = "";
    /// <summary>
    /// false: the script file returns the table, one for each component, called without it.
    /// true: the script is a module whose New() makes the table, which comes first in every call.
    /// </summary>
    public bool callFuncWithLuaTable;

    ScriptFunction? luaUpdate, luaOnShow, luaOnClose;

    [NotData] public ScriptTable? luaModule { get; private set; }

    /// <summary>The object's table, loaded now if it wasn't yet; null for an object without one.</summary>
    public static ScriptTable? GetLuaComponent(SceneObject? go)
    {
        if (!go.Alive() || go.GetComponent<LuaComponent>() is not { } component) return null;
        if (!component.luaModule.Alive()) component.Initilize(component.luaScriptPath);
        return component.luaModule;
    }

    /// <summary>On an active object the script's "Awake" isn't called: the component wakes before it knows its script.</summary>
    public static ScriptTable? AddLuaComponent(SceneObject go, string luaFile)
    {
        var component = go.AddComponent<LuaComponent>();
        component.Initilize(luaFile);
        return component.luaModule;
    }

    /// <summary>Binds a table that a script has made.</summary>
    public static LuaComponent AddLuaComponent(SceneObject go, string luaFile, ScriptTable luaTable)
    {
        var component = go.AddComponent<LuaComponent>();
        component.luaModule = luaTable;
        component.callFuncWithLuaTable = true;
        component.Initilize(luaFile);
        return component;
    }

    /// <summary>Names the script and loads it, unless a table is bound already.</summary>
    public void Initilize(string luaFile)
    {
        luaScriptPath = luaFile;
        if (!luaModule.Alive()) luaModule = Load(luaFile);
        if (luaModule == null) return;
        luaUpdate = luaModule.Function("Update");
        luaOnShow = luaModule.Function("OnShow");
        luaOnClose = luaModule.Function("OnClose");
    }

    ScriptTable? Load(string luaFile)
    {
        if (string.IsNullOrEmpty(luaFile)) return null;
        return callFuncWithLuaTable ? MakeInstance(luaFile) : RunFile(luaFile);
    }

    static ScriptTable? RunFile(string file)
    {
        var table = LuaUtils.LoadLuaFileWithRet(file);
        if (table == null) LogUtils.Error("Lua脚本没有返回Table对象：", file);
        return table;
    }

    static ScriptTable? MakeInstance(string module)
    {
        if (LuaUtils.RequireLuaFile(module) is not { } table) LogUtils.Error("Lua脚本没有返回Table对象：", module);
        else if (table.Function("New") is not { } make) LogUtils.Error("Lua脚本没有New方法", module);
        else if (make.Call() is [var made, ..])
            return made as ScriptTable ?? throw new ScriptException($"{module}: New() must return a table");
        return null;
    }

    public override void Awake()
    {
        node = GuiMgr.luaComponentsMgr.Register(this);
        try
        {
            Initilize(luaScriptPath);
            CallLuaFunction("Awake", Object, this);
        }
        catch (ScriptException)
        {
            StandIns.MarkBrokenScript(Object, luaScriptPath);
            throw;
        }
    }

    public override void Start() => CallLuaFunction("Start", Object);

    /// <summary>Every frame, also in a paused game.</summary>
    public override void OnUpdate()
    {
        if (Object.ActiveSelf) Call(luaUpdate);
    }

    /// <summary>The panel that holds the object has been placed.</summary>
    public void Initialize() => CallLuaFunction("Initialize", Object);

    public void OnShow(PanelMessage msg) => Call(luaOnShow, msg);
    public void OnClose(PanelMessage msg) => Call(luaOnClose, msg);

    public void OnPress(bool pressed)
    {
        if (pressed) CallLuaFunction("OnMouseDown", Object);
    }

    public void OnSendMessage(SceneObject go) => CallLuaFunction("OnSendMessage", go);

    public override void OnDestroy()
    {
        if (node != null) GuiMgr.luaComponentsMgr.Unregister(node);
        // At the end of the game the scripts may be closed before the scene is.
        if (ScriptState.Current == null) return;
        CallLuaFunction("OnDestroy", Object);
        MessageManager.SendMessage(EventConstants.ON_LUACOMPONENT_DESTROY, this);
    }

    /// <summary>Takes the script as it is now: for a change while the game runs.</summary>
    public void ReloadLua()
    {
        luaUpdate?.Dispose();
        luaModule?.Dispose();
        luaUpdate = null;
        luaModule = null;
        Initilize(luaScriptPath);
        CallLuaFunction("Awake", Object);
        CallLuaFunction("Start", Object);
    }

    /// <summary>Calls a function of the bound table, looked up now.</summary>
    public void CallLuaFunction(string funcName, params object?[] args)
    {
        if (!luaModule.Alive()) return;
        using var function = luaModule.Function(funcName);
        Call(function, args);
    }

    void Call(ScriptFunction? function, params ReadOnlySpan<object?> args)
    {
        // After a reload that failed, the functions of the old table may still be held here, though they are gone.
        if (!function.Alive() || !luaModule.Alive()) return;
        if (callFuncWithLuaTable) function.CallWithSelf(luaModule, args);
        else function.Call(args);
    }
}

/// <summary>Holds any client object for the scripts.</summary>
public class LuaDataBehaviour : Component
{
    [NotData] public object? data;
}
