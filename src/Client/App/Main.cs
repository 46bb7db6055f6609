namespace Mox;

/// <summary>The root component. It sits on an object of the first scene, starts the whole client, and outlives every scene.</summary>
public abstract class Main : Component
{
    static bool isRunning;

    public static Main? Instance { get; private set; }
    public static bool IsRunning => isRunning;

    /// <summary>Steps before every other component.</summary>
    public override int StepOrder => int.MinValue + 1;

    public override void Awake()
    {
        LoadMain.loaded = true;
        Instance = this;
        isRunning = true;
        Singletons.OnReset(Forget);
        Object.KeepAcrossScenes();
#if DEBUG
        LogUtils.RegisterLogger(new EditorLogger());
        ScriptState.Logger = new DebuggerLogger();
#endif
        Log.Written += ExceptionHandler;
        Camera.Main?.Object.KeepAcrossScenes();
        ResourceMgr.Instance.StartUp();
        OnAwake();
    }

    public override void OnDestroy()
    {
        isRunning = false;
        Log.Written -= ExceptionHandler;
        OnDestroyCalled();
    }

    public override void OnQuit() => LogUtils.Debug("OnApplicationQuit");

    public virtual void OnAwake() { }
    public virtual void OnDestroyCalled() { }

    /// <summary>
    /// Shows errors to developers, and adds the engine's to the game's. The engine has already written them to the console, so they aren't written again.
    /// </summary>
    static void ExceptionHandler(LogLevel type, string condition, Exception? fault)
    {
        // The text of a script's error begins with the place, which is what a developer needs.
        if (type == LogLevel.Error) ErrorNotices.Add(fault is ScriptException ? fault.Message : Log.Line(condition, fault));
        if (type < LogLevel.Warning || LogUtils.IsWriting) return;
        LogUtils.Debug($"ExceptionHandler condition={condition} stackTrace={fault?.StackTrace} type={type}");
        if (type == LogLevel.Error) LogUtils.errorCount++;
    }

    static void Forget()
    {
        Log.Written -= ExceptionHandler;
        ErrorNotices.Clear();
        Instance = null;
        isRunning = LoadMain.loaded = false;
    }
}

/// <summary>Lets a developer open a scene directly: names the raid and the player to start with.</summary>
public sealed class LoadMain : Component
{
    internal static bool loaded;

    public uint raidId;
    public string playerName = "1111";

    /// <summary>The raid and player that a developer's scene asks for, kept until the scripts can take them.</summary>
    static (uint Raid, string Player)? wish;

    public override void Start()
    {
        if (loaded) return;
        wish = (raidId, playerName);
        Boot.OpenFirstScene();
    }

    internal static void HandOver(ScriptTable? luaDataMgr)
    {
        if (wish is not var (raid, player) || luaDataMgr == null) return;
        (luaDataMgr["quickLoginRaid"], luaDataMgr["quickLoginPlayer"]) = (raid, player);
        Data.SetLoginUid(player);
        // This number comes from a scene's file, so it isn't a typing error, and the server may create the account.
        Data.UpdateCacheUid(Data.LoginUid);
        wish = null;
    }
}
