namespace Mox;

// The change from one scene to the next: clearing the old one, loading the new one, and the two messages to the server.
partial class MoxMain
{
    /// <summary>How much the loading bar grows once everything of one kind, such as furniture, is in the scene.</summary>
    internal const double ShareOfAKind = 0.1;
    /// <summary>The pause, in seconds, between two loading steps. It gives the loading screen time to show its new text.</summary>
    const float PauseBetweenSteps = 0.1f;
    const string FindingPaths = "1009002", WakingLocals = "1009003";

    /// <summary>Whether the last change of scene was the first one after a login.</summary>
    [NotData] public bool IsLogin = true;
    /// <summary>Whether the client may ask the server for what is in the scene. The scripts set it.</summary>
    [NotData] public bool canEnterGame;
    [NotData] public bool isSceneLoaded, isRoleLoaded;

    /// <summary>
    /// Whether everything of one kind that the server has sent is in the scene. The manager of each kind sets its own flag; when all five are set, the loading
    /// ends.
    /// </summary>
    [NotData] public bool gatherResLoadCompleted, grassResLoadCompleted;
    [NotData] public bool furnitureResLoadCompleted, buildingResLoadCompleted, drawingResLoadCompleted;

    Coroutine? switchSceneCo;
    NamedSteps? tearDown;
    /// <summary>Whether the last change of scene only brought the hero back after a lost connection.</summary>
    internal bool FollowsReconnect { get; private set; }
    /// <summary>
    /// Whether the hero hasn't moved since before the last change of scene, because the player is looking at the map, has closed it, or has turned
    /// back on his way.
    /// </summary>
    internal static bool HasStayed => Data.myPlayerSceneInfo is { hasStayed: true };
    /// <summary>Whether the loading screen has closed, so that the player can see the place.</summary>
    bool isShown;
    double changeBegan;
    float longestFrame;

    static bool InOwnHome => Data.CurrentRaidId == RaidConfig.Home;
    static bool OnWorldMap => Data.CurrentRaidId == RaidConfig.World;

    bool ResourcesAreLoaded =>
        gatherResLoadCompleted && grassResLoadCompleted && furnitureResLoadCompleted && buildingResLoadCompleted && drawingResLoadCompleted;

    internal NamedSteps TearDown => tearDown ??= new NamedSteps("scene switch")
    {
        { "resource flags", ClearResourceFlags },
        { "scripts", Logged("start switch scene", () => LuaUtils.CallLuaFunction("BeforeSwitchScene", Data.luaDataMgr)) },
        { "own hero", DetachHero },
        { "sounds", Logged("stop all audio", AudioManager.Instance.StopAllAudio) },
        { "camera cover", Logged("remove camera cover", () => Data.CameraEffectController?.RemoveCameraCover()) },
        { "projectors", Logged("clear projectors", FightManager.ClearProjectors) },
        { "preload flags", Logged("clear ResetResCacheFlag", () => PreloadMgr.Instance.ResetResCacheFlag()) },
        { "resource cache", Logged("clear ClearCache", ResourceMgr.Instance.ClearCache) },
        { "build mode", Logged("clear ClearGameData", () => Build.BuildModeMgr.Instance.SwitchScene()) },
        { "world map", () => WorldMapMgr.Instance.OnSwitchScene() },
        { "arrival", WorldMapMgr.ForgetArrival },
        { "game data", Data.ClearGameData },
        { "furniture and buildings", () => FurnitureAndBuildingMgr.Instance.RemoveFromMap() },
        { "gathers", () => GatherMgr.Instance.SwitchScene() },
        { "grass", () => CutGrassMgr.Instance.RemoveFromMap() },
        { "heroes", HeroMgr.Instance.SwitchScene },
        { "pets", PetMgr.Instance.SwitchScene },
    };

    static Action Logged(string line, Action step) => () =>
    {
        LogUtils.Debug(line);
        step();
    };

    /// <summary>Leaves the scene, and starts to load the one that the server has named. A scene that is still loading is abandoned.</summary>
    public void SwitchScene(bool isLogin)
    {
        IsLogin = isLogin;
        isShown = false;
        FollowsReconnect = Data.TakeReconnected();
        changeBegan = Clock.RealNow;
        longestFrame = 0;
        if (isLogin && GameMgr.IsAboveLow) Lighting.WithFog = true;
        TearDown.Run();
        GiveUpLoading();
        Data.IsLeaveScene = true;
        LogUtils.Debug("start scene");
        switchSceneCo = CoroutineMgr.Instance.StartCoroutine(StartupScene(isLogin));
    }

    internal void GiveUpLoading()
    {
        CoroutineMgr.Instance.CancelCoroutine(switchSceneCo);
        switchSceneCo = null;
        Data.IsLeaveScene = false;
    }

    void ClearResourceFlags()
    {
        // These flags may still be set from an earlier scene, and must not end the loading of this one.
        isSceneLoaded = isRoleLoaded = false;
        gatherResLoadCompleted = grassResLoadCompleted = false;
        // Only homes have buildings to wait for.
        if (InOwnHome || WorldMapMgr.Instance.IsInNeighborHome()) furnitureResLoadCompleted = buildingResLoadCompleted = false;
        else
        {
            furnitureResLoadCompleted = buildingResLoadCompleted = drawingResLoadCompleted = true;
            AddProgress(2 * ShareOfAKind);
        }
    }

    /// <summary>Takes the hero out of the scene. His object is kept, and appears in the next scene.</summary>
    internal static void DetachHero()
    {
        if (Data.myPlayerUnit is not { } me || !me.PlayerObj.Alive()) return;
        me.PlayerObj.SetParent(null);
        me.PlayerObj.Object.SetActive(false);
        if (Data.dontDestroyMy) return;
        Data.dontDestroyMy = true;
        me.PlayerObj.Object.KeepAcrossScenes();
    }

    public IEnumerator StartupScene(bool isLogin)
    {
        var watch = new Watch();
        AutoHide?.ClearAutoHide();
        AutoHide?.Enabled = false;
        yield return CoroutineMgr.Instance.StartCoroutine(LoadingUtils.CallLuaLoadingCoroutine("LoadRaidSceneRes", isLogin));
        watch.Hit("scene");

        Data.CameraEffectController?.UpdateCameraCover();
        var raid = RaidConfig.GetConfig(Data.CurrentRaidId);
        GuiMgr.Instance.SetLoadingContent(LanguageString.GetLang(FindingPaths), false);
        watch.Hit("init path find");
        yield return new IdleForSeconds(PauseBetweenSteps);

        AddProgress(0.08);
        if (raid != null && raid.Type != RaidTypes.Town)
        {
            GuiMgr.Instance.SetLoadingContent(LanguageString.GetLang(WakingLocals), false);
            LoadingUtils.LoadAllRes(raid.Id);
            if (Data.myPlayerUnit is { } hero) LoadingUtils.LoadQteAndParkourRes(hero);
            watch.Hit("preload");
            yield return new IdleForSeconds(PauseBetweenSteps);
        }

        FightManager.InitProjectors();
        FightManager.CheckUpdateSkill();
        AddProgress(0.1);
        AutoHide?.Enabled = true;
        AddProgress(0.02);
        FreeCaches();
        watch.Hit("free cache and GC");
        TouchPickMgr.Instance.InitTouch();
        Data.IsLeaveScene = false;
        EventConstants.LOAD_COMPLETE.Send();

        while (!canEnterGame) yield return null;
        NoticeServerLoadComplete(Data.CurrentRaidId, 0);
        while (!OnWorldMap && !ResourcesAreLoaded) yield return null;

        OnSwitchSceneCompleted();
        watch.Hit("load complete");
        watch.Print();
    }

    public void FreeCaches()
    {
        PreloadMgr.Instance.TryFreeResCache();
        ResourceMgr.Instance.UnloadUnusedResource(true);
        GC.Collect();
        ConfigMgr.Instance.ResetCache();
        ScriptState.Current?.Collect();
    }

    /// <summary>Asks the server for what stands in the scene.</summary>
    public void NoticeServerLoadComplete(uint sceneId, byte switchType)
    {
        EventConstants.MESSAGE_START_LOAD_GATHER_GRASS.Send();
        if (LocalServer.Instance.IsLeaving) LocalServer.Instance.EndStop();
        Data.SendData(new C2S_ready { raidId = (int)sceneId }, ClientRequestId.SCENE_READY);
    }

    /// <summary>Announces once that both the scene and the hero have loaded, whichever came last.</summary>
    public void FinishLoadingRoleAndScene()
    {
        if (!isSceneLoaded || !isRoleLoaded) return;
        EventConstants.PLAYER_AND_SCENE_LOADED.Send();
        isSceneLoaded = isRoleLoaded = false;
    }

    /// <summary>Moves the loading bar on by a share of its length. Does nothing if there is no loading screen.</summary>
    internal static void AddProgress(double amount)
    {
        if (Instance is { isShown: false } && GuiMgr.Instance.loadingSwitchPanel is { } panel && panel.Alive()) LuaUtils.CallLuaFunction("AddProgress", panel, amount);
    }
}
