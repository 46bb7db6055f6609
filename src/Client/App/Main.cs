namespace Mox;

/// <summary>The root component: one object of the first scene brings the whole client up and outlives every scene.</summary>
public abstract class Main : Component
{
    static bool isRunning;

    public static Main? Instance { get; private set; }
    public static bool IsRunning => isRunning;

    /// <summary>Before every other component.</summary>
    public override int StepOrder => int.MinValue + 1;

    public override void Awake()
    {
        LoadMain.loaded = true;
        Instance = this;
        isRunning = true;
        Singletons.OnReset(() => (Instance, isRunning, LoadMain.loaded) = (null, false, false));
        Object.KeepAcrossScenes();
#if DEBUG
        LogUtils.RegisterLogger(new EditorLogger());
        ScriptState.Logger = new DebuggerLogger();
#endif
        Camera.Main?.Object.KeepAcrossScenes();
        ResourceMgr.Instance.StartUp();
        OnAwake();
    }

    public override void OnDestroy()
    {
        isRunning = false;
        OnDestroyCalled();
    }

    public override void OnQuit() => LogUtils.Debug("OnApplicationQuit");

    public virtual void OnAwake() { }
    public virtual void OnDestroyCalled() { }
}

/// <summary>In a scene opened on its own, it names the raid and the player for a quick start.</summary>
public sealed class LoadMain : Component
{
    internal static bool loaded;

    public uint raidId;
    public string playerName = "1111";

    public override void Start()
    {
        if (!loaded) Log.Warning("this scene needs the running game: start with the first scene");
    }
}
