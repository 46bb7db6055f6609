using Mox.AutoHide;

namespace Mox;

/// <summary>The game's root component: start-up, frames, changes of scene.</summary>
public sealed partial class MoxMain : Main
{
    public const int DefaultPort = 9933;
    public const string Loopback = "127.0.0.1";
    const int FrameRate = 60;

    public static new MoxMain Instance { get; private set; } = null!;

    [NotData] public string accountIP = Loopback;
    [NotData] public int accountPort = DefaultPort;

    // Scripts of other worlds may read these flags.
    [NotData] public bool GDPRPassed, openingCinematicComplete;
    [NotData] public int isAppUpdateFlag;
    [NotData] public bool isGMMessageFlag = true;

    /// <summary>Whether a login has succeeded since the login screen showed.</summary>
    [NotData] public bool HasEnterGame { get; set; }

    [NotData] public AutoHideOverlap? AutoHide { get; private set; }

    /// <summary>Raised when the start-up has failed.</summary>
    public static event Action<Exception>? StartUpFailed;

    public override void OnAwake()
    {
        Instance = this;
        Singletons.OnReset(() => Instance = null!);
        ZrServerScriptBase.ServerScriptMgr.Init();
        GameMgr.Instance.entryPoint = Transform;
        doSelfAdaption();
        DoAwake();
    }

    void DoAwake()
    {
        LogUtils.Debug("Init Lua");
        try { StartUp().RunOrThrow(); }
        catch (InvalidOperationException e)
        {
            // A client that has only half started can't run a frame.
            Enabled = false;
            FailStart(e);
        }
    }

    internal static void FailStart(Exception e)
    {
        Log.Error(e.Message, e.InnerException);
        StartUpFailed?.Invoke(e);
    }

    /// <summary>The steps of the start-up. Each needs the ones before it, so a failure ends the start.</summary>
    internal NamedSteps StartUp() => new("start-up")
    {
        { "scripts", () => ScriptState.Start() },
        { "Boot.lua", () => LuaUtils.LoadLuaFile("Mox/Boot.lua") },
        { "language", () => _ = LanguageMgr.Instance },
        { "tables", () => ConfigMgr.Instance.Reload() },
        { "script data", () => LoadMain.HandOver(Data.luaDataMgr = LuaUtils.RequireLuaFile("Mox/Manager/LuaDataManager")) },
        { "LuaMain.lua", () => Data.luaClient = LuaUtils.LoadLuaFileWithRet("Mox/LuaMain.lua") },
        { "raid preload lists", FileUtils.LoadRaidPreloadInfo },
        { "services", InitSdk },
        { "actions", GameDataMgr.CreateActionDict },
        { "expressions", GameDataMgr.CreateExpressionDict },
        { "expression frames", GameDataMgr.CreateExpressionFrameDict },
        { "server address", InitIPAndPort },
        { "profiles", LoadProfiles },
        { "login panels", () => LoginOpenPanelsManager.Instance.Initialize() },
        { "listeners", AddMsgListeners },
        { "frame rate", () => Window.FrameRate = FrameRate },
        { "lasting objects", CreateLastingObjects },
        { "login", () => CoroutineMgr.Instance.StartCoroutine(LoadLogin()) },
        { "auto-hide", InitAutoHide },
        { "frame rate report", () => Object.AddComponent<FpsDisplay>() },
    };

    /// <summary>Shrinks the interface if the screen has a different shape from the one it was designed for.</summary>
    static void doSelfAdaption() => GuiMgr.FitToScreen();

    public void InitSdk()
    {
        AudioManager.Instance.PlayOtherAudio("brel_low");
        Facebook.FacebookMgr.Instance.Init();
        GooglePlay.GooglePlayGameMgr.Instance.Init();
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
        Sight.MakingRoom = Road.MakeRoom;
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
        Lasting("ChatController").AddComponent<Chat.ChatController>();
        Lasting("PayController").AddComponent<Pay.PayController>();
        Lasting("Adverts").AddComponent<GUI.GoogleMobileAds.GoogleMobileAdsScript>();
        Data.cameraManager = view.AddComponent<CameraManager>();
    }

    static SceneObject Lasting(string name)
    {
        var lasting = new SceneObject(name);
        lasting.KeepAcrossScenes();
        return lasting;
    }

    public void InitAutoHide()
    {
        if (Camera.Main is not { } camera) return;
        AutoHide = camera.GetComponent<AutoHideOverlap>() ?? camera.Object.AddComponent<AutoHideOverlap>();
        AutoHide.Enabled = false;
    }
}
