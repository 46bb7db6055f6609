namespace Mox.Lua;

/// <summary>
/// Lets a script control a scene object: calls functions of the script's table when the object wakes, is shown, closes and so on. Functions that the
/// table doesn't have are skipped. An error in the script reaches the code that caused the call, which reports it.
/// </summary>
public partial class LuaComponent : JqBehaviour
{
    public string luaScriptPath = "";
    /// <summary>
    /// How the script is written. False: running its file returns a new table for each component, and its functions don't get the table as an
    /// argument. True: the script is a module whose New() creates the table, and its functions get the table as their first argument.
    /// </summary>
    public bool callFuncWithLuaTable;

    ScriptFunction? luaUpdate, luaOnShow, luaOnClose;

    [NotData] public ScriptTable? luaModule { get; private set; }

    /// <summary>The script table of an object. If the script isn't loaded yet, this loads it. Null when the object has no script.</summary>
    public static ScriptTable? GetLuaComponent(SceneObject? go)
    {
        if (!go.Alive() || go.GetComponent<LuaComponent>() is not { } component) return null;
        if (!component.luaModule.Alive()) component.Initilize(component.luaScriptPath);
        return component.luaModule;
    }

    /// <summary>
    /// Gives the object a script. If the object is active, the script's "Awake" isn't called, since the component wakes before it has the script.
    /// </summary>
    public static ScriptTable? AddLuaComponent(SceneObject go, string luaFile)
    {
        var component = go.AddComponent<LuaComponent>();
        component.Initilize(luaFile);
        return component.luaModule;
    }

    /// <summary>Gives the object a table that a script has made already.</summary>
    public static LuaComponent AddLuaComponent(SceneObject go, string luaFile, ScriptTable luaTable)
    {
        var component = go.AddComponent<LuaComponent>();
        component.luaModule = luaTable;
        component.callFuncWithLuaTable = true;
        component.Initilize(luaFile);
        return component;
    }

    /// <summary>Sets the name of the script and loads it, unless the component has a table already.</summary>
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
        if (table == null) LogUtils.Error($"the script '{file}' must end with 'return' and its table");
        return table;
    }

    static ScriptTable? MakeInstance(string module)
    {
        if (LuaUtils.RequireLuaFile(module) is not { } table) LogUtils.Error($"the script '{module}' must end with 'return' and its table");
        else if (table.Function("New") is not { } make) LogUtils.Error($"the script '{module}' needs a function 'New'");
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
            if (luaModule == null && luaScriptPath != "") StandIns.MarkBrokenScript(Object, luaScriptPath);
            CallLuaFunction("Awake", Object, this);
        }
        catch (ScriptException)
        {
            StandIns.MarkBrokenScript(Object, luaScriptPath);
            throw;
        }
    }

    public override void Start() => CallLuaFunction("Start", Object);

    /// <summary>Called in every frame, even while the game is paused.</summary>
    public override void OnUpdate()
    {
        if (Object.ActiveSelf) Call(luaUpdate);
    }

    /// <summary>Called when the panel that holds the object has been placed on the screen.</summary>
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
        // When the game ends, the scripts may be closed before the scene is.
        if (ScriptState.Current == null) return;
        CallLuaFunction("OnDestroy", Object);
        MessageManager.SendMessage(EventConstants.ON_LUACOMPONENT_DESTROY, this);
    }

    /// <summary>Reloads the script after a developer has changed it while the game is running.</summary>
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

    /// <summary>Calls a function of the script's table. The function is looked up at each call, since scripts may replace it.</summary>
    public void CallLuaFunction(string funcName, params object?[] args)
    {
        if (!luaModule.Alive()) return;
        using var function = luaModule.Function(funcName);
        Call(function, args);
    }

    void Call(ScriptFunction? function, params ReadOnlySpan<object?> args)
    {
        // If reloading the script has failed, this component may still hold functions of the old table, which no longer exist.
        if (!function.Alive() || !luaModule.Alive()) return;
        if (callFuncWithLuaTable) function.CallWithSelf(luaModule, args);
        else function.Call(args);
    }
}

/// <summary>Lets scripts store any object of the client on a scene object.</summary>
public class LuaDataBehaviour : Component
{
    [NotData] public object? data;
}
