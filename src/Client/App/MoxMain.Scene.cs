using System.Collections;
using map;
using Mox.GUI;
using Mox.Manager;
using Mox.Network;

namespace Mox;

// From one scene to the next: tear-down, loading, the two messages to the server, and what follows.
partial class MoxMain
{
    [NotData] public bool IsLogin = true, canEnterGame, isSceneLoaded, isRoleLoaded;

    /// <summary>Set by the managers when what the server sent for the scene stands. All five end the loading.</summary>
    [NotData] public bool gatherResLoadCompleted, grassResLoadCompleted, furnitureResLoadCompleted, buildingResLoadCompleted, drawingResLoadCompleted;

    Coroutine? switchSceneCo;
    NamedSteps? tearDown;
    double changeBegan;
    float longestFrame;

    /// <summary>At anybody's home: there are buildings to wait for.</summary>
    static bool AtHome => Data.CurrentRaidId == RaidConfig.Home || WorldMapMgr.Instance.IsInNeighborHome();
    static bool OnWorldMap => Data.CurrentRaidId == RaidConfig.World;

    internal NamedSteps TearDown => tearDown ??= new NamedSteps("scene switch")
    {
        { "resource flags", ClearResourceFlags },
        { "scripts", () => LuaUtils.CallLuaFunction("BeforeSwitchScene", Data.luaDataMgr) },
        { "own hero", DetachHero },
        { "sounds", () => AudioManager.Instance.StopAllAudio() },
        { "camera cover", () => { } }, // TODO CameraEffectController.RemoveCameraCover
        { "projectors", () => { } }, // TODO FightManager.ClearProjectors
        { "preload flags", () => PreloadMgr.Instance.ResetResCacheFlag() },
        { "resource cache", () => ResourceMgr.Instance.ClearCache() },
        { "build mode", () => { } }, // TODO BuildModeMgr.SwitchScene
        { "world map", () => WorldMapMgr.Instance.OnSwitchScene() },
        { "game data", Data.ClearGameData },
        { "furniture and buildings", () => FurnitureAndBuildingMgr.Instance.RemoveFromMap() },
        { "gathers", () => GatherMgr.Instance.SwitchScene() },
        { "grass", () => { } }, // TODO CutGrassMgr.RemoveFromMap
        { "heroes", HeroMgr.Instance.SwitchScene },
        { "pets", PetMgr.Instance.SwitchScene },
    };

    /// <summary>Leaves the scene and starts to load the one the server has named. One that still loads is given up.</summary>
    public void SwitchScene(bool isLogin)
    {
        (IsLogin, changeBegan, longestFrame) = (isLogin, Clock.RealNow, 0);
        LogUtils.Debug("start switch scene");
        TearDown.Run();
        CoroutineMgr.Instance.CancelCoroutine(switchSceneCo);
        switchSceneCo = CoroutineMgr.Instance.StartCoroutine(StartupScene(isLogin));
    }

    void ClearResourceFlags()
    {
        // What a scene before this one left behind must not end this one's loading.
        isSceneLoaded = isRoleLoaded = false;
        gatherResLoadCompleted = grassResLoadCompleted = false;
        if (AtHome) furnitureResLoadCompleted = buildingResLoadCompleted = false;
        else
        {
            furnitureResLoadCompleted = buildingResLoadCompleted = drawingResLoadCompleted = true;
            AddProgress(0.2);
        }
    }

    /// <summary>The hero's object lives on and appears in the next scene.</summary>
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
        // TODO AutoHideOverlap.ClearAutoHide, and off
        yield return CoroutineMgr.Instance.StartCoroutine(LoadingUtils.CallLuaLoadingCoroutine("LoadRaidSceneRes", isLogin));
        watch.Hit("scene");

        // TODO CameraEffectController.UpdateCameraCover
        var raid = RaidConfig.GetConfig(Data.CurrentRaidId);
        GuiMgr.Instance.SetLoadingContent("初始化场景触发器,寻路网格", false);
        watch.Hit("init path find");
        yield return new IdleForSeconds(0.1f);

        AddProgress(0.08);
        if (raid != null && raid.Type != 5)
        {
            GuiMgr.Instance.SetLoadingContent("预加载特效, 模型", false);
            LoadingUtils.LoadAllRes(raid.Id);
            watch.Hit("preload");
            yield return new IdleForSeconds(0.1f);
        }

        // TODO FightManager.InitProjectors, CheckUpdateSkill
        AddProgress(0.1);
        // TODO AutoHideOverlap: on
        AddProgress(0.02);
        FreeCaches();
        watch.Hit("free cache and GC");
        TouchPickMgr.Instance.InitTouch();
        Data.IsLeaveScene = false;
        EventConstants.LOAD_COMPLETE.Send();

        while (!canEnterGame) yield return null;
        NoticeServerLoadComplete(Data.CurrentRaidId, 0);
        if (!OnWorldMap)
            while (!(gatherResLoadCompleted && grassResLoadCompleted && furnitureResLoadCompleted && buildingResLoadCompleted && drawingResLoadCompleted))
                yield return null;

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

    /// <summary>Tells once when both the scene and the hero stand, whichever was last.</summary>
    public void FinishLoadingRoleAndScene()
    {
        if (!isSceneLoaded || !isRoleLoaded) return;
        EventConstants.PLAYER_AND_SCENE_LOADED.Send();
        isSceneLoaded = isRoleLoaded = false;
    }

    /// <summary>The script table of the loading panel moves its bar; without one nothing happens.</summary>
    internal static void AddProgress(object amount)
    {
        if (GuiMgr.Instance.loadingSwitchPanel is { } panel && panel.Alive()) LuaUtils.CallLuaFunction("AddProgress", panel, amount);
    }
}
