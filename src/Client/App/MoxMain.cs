using Mox.GUI;
using Mox.Manager;

namespace Mox;

/// <summary>The game's root component: start-up, the frame, scene changes.</summary>
public sealed partial class MoxMain : Main
{
    public static new MoxMain Instance { get; private set; } = null!;

    [NotData] public string accountIP = "127.0.0.1";
    [NotData] public int accountPort = 9933;
    [NotData] public bool GDPRPassed, openingCinematicComplete;
    [NotData] public int isAppUpdateFlag;
    [NotData] public bool isGMMessageFlag = true;

    /// <summary>A login has succeeded since the login screen showed.</summary>
    [NotData] public bool HasEnterGame { get; set; }

    /// <summary>Told when the start-up could not go on.</summary>
    public static event Action<Exception>? StartUpFailed;

    static GameDataMgr Data => GameDataMgr.Instance;

    public override void OnAwake()
    {
        Instance = this;
        Singletons.OnReset(() => Instance = null!);
        GameMgr.Instance.entryPoint = Transform;
        try { StartUp().RunOrThrow(); }
        catch (InvalidOperationException e) { FailStart(e); }
    }

    internal static void FailStart(Exception e)
    {
        Log.Error(e.Message, e.InnerException);
        StartUpFailed?.Invoke(e);
    }

    /// <summary>Each step needs the ones before it; a failing one ends the start.</summary>
    internal NamedSteps StartUp() => new("start-up")
    {
        { "hurt scripts", () => { } }, // TODO ServerScriptMgr.Init
        { "interface scale", doSelfAdaption },
        { "scripts", () => ScriptState.Start() },
        { "Boot.lua", () => LuaUtils.LoadLuaFile("Mox/Boot.lua") },
        { "language", () => _ = LanguageMgr.Instance },
        { "tables", () => ConfigMgr.Instance.Reload() },
        { "script data", () => Data.luaDataMgr = LuaUtils.RequireLuaFile("Mox/Manager/LuaDataManager") },
        { "LuaMain.lua", () => Data.luaClient = LuaUtils.LoadLuaFileWithRet("Mox/LuaMain.lua") },
        { "raid preload lists", FileUtils.LoadRaidPreloadInfo },
        { "services", InitSdk },
        { "actions", GameDataMgr.CreateActionDict },
        { "expressions", () => { GameDataMgr.CreateExpressionDict(); GameDataMgr.CreateExpressionFrameDict(); } },
        { "server address", InitIPAndPort },
        { "profiles", LoadProfiles },
        { "login panels", () => { } }, // TODO LoginOpenPanelsManager.Initialize
        { "listeners", AddMsgListeners },
        { "frame rate", () => Window.FrameRate = 60 },
        { "lasting objects", CreateLastingObjects },
        { "login", () => CoroutineMgr.Instance.StartCoroutine(LoadLogin()) },
        { "auto-hide", InitAutoHide },
        { "frame rate report", () => Object.AddComponent<FpsDisplay>() },
    };

    /// <summary>How much a panel shrinks when the screen's shape isn't the design's.</summary>
    static void doSelfAdaption() => GuiMgr.FitToScreen();

    public void InitSdk()
    {
        AudioManager.Instance.PlayOtherAudio("brel_low");
        // TODO FacebookMgr.Init
        // TODO GooglePlayGameMgr.Init
        AIhelpService.Initialize();
        AIhelpService.Instance?.SetSDKLanguage(Device.Instance.GetLang());
    }

    static void LoadProfiles()
    {
        Data.LoadProperty();
        Data.LoadDevProperty();
        Data.TakeProfileValues();
    }

    public void AddMsgListeners()
    {
        EventConstants.ON_PLAYER_NAV_START.Listen(OnPlayerNavStart);
        EventConstants.BC_GAME_QUIT.Listen(Data.QuitGame);
        EventConstants.MESSAGE_ON_CLOSE_LOADING.Listen(OnDoLogined);
    }

    static void CreateLastingObjects()
    {
        var view = Lasting("GameViewMgr");
        view.AddComponent<GameViewManager>();
        Lasting("NetworkManager").AddComponent<NetworkManager>();
        Lasting("TimeManager").AddComponent<TimeManager>();
        Data.cameraManager = view.AddComponent<CameraManager>();

        static SceneObject Lasting(string name)
        {
            var o = new SceneObject(name);
            o.KeepAcrossScenes();
            return o;
        }
    }

    public void InitAutoHide()
    {
        // TODO AutoHideOverlap: on the main camera, switched off
    }
}
