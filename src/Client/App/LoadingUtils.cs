using System.Collections;

namespace Mox.Utils;

/// <summary>The tasks that load the login screen and the scenes, and what the loading scripts call to fill them.</summary>
public static partial class LoadingUtils
{
    const string Script = "Mox/Utils/LoadingUtils.lua";
    const string HeadCameraTemplate = "Res/Prefab/Character/UiHeadCamera.prefab";

    static GameDataMgr Data => GameDataMgr.Instance;

    /// <summary>Starts a function of the loading script and ends when the table it returned says "isDone".</summary>
    public static IEnumerator CallLuaLoadingCoroutine(string functionName, bool isLogin)
    {
        if (LuaUtils.LoadLuaFileWithRet(Script) is not { } module) yield break;
        if (LuaUtils.CallLuaFunction(functionName, module, isLogin) is not [var first, ..]) yield break;
        var state = first as ScriptTable;
        while (!IsDone(functionName, state)) yield return null;
    }

    static bool IsDone(string functionName, ScriptTable? state)
    {
        if (state?["isDone"] is bool done) return done;
        LogUtils.Error($"{Script}: {functionName} must return a table with a boolean 'isDone'");
        return true;
    }

    /// <summary>The login screen, at the start and after a log-out.</summary>
    public static IEnumerator LoadLogin()
    {
        Data.ClearMyPlayer();
        var watch = new Watch();
        MoxMain.Instance.HasEnterGame = false;
        Data.gameViewManager?.UpdateAutoRotationFlag(ScreenOrientation.LandscapeLeft);
        yield return CoroutineMgr.Instance.StartCoroutine(CallLuaLoadingCoroutine("LoadLoginRes", true));
        LogUtils.Debug("LoadLoginRes");
        watch.Print();
    }

    /// <summary>Puts the own hero where the server says; the one of the last scene when there is one.</summary>
    public static void CreateHero()
    {
        if (Data.myPlayerSceneInfo is not { } place)
        {
            LogUtils.Error("CreateHero: the server has named no scene yet");
            return;
        }
        var start = new Vector3(place.x, 0, place.y);
        if (Data.dontDestroyMy && Data.LivingHero(Data.myId) is { } old) Reuse(old, start, place.angle);
        else GameMgr.Instance.CreateMyUnit(Data.myId, Data.MainJob?.ModelId ?? 0, start, place.angle);
        HandOverToPlayer(Data.myPlayerUnit!);
    }

    /// <summary>He comes back to life here, wherever the last scene left him.</summary>
    static void Reuse(PlayerUnit me, Vector3 start, float angle)
    {
        me.ClientData.position = start;
        me.ClientData.euler = new Vector3(0, angle, 0);
        me.ClientData.direction = BaseUnitUtils.GetVectorByAngleY(angle);
        me.PlayerObj.Object.SetActive(true);
        me.ChangeIdleActionAnim(ActionTypes.Idle);
        me.InitReset(true);
        Data.AddPlayerUnit(me.Pid, me);
        Data.dontDestroyMy = false;
    }

    /// <summary>Input and camera go to the hero, and everybody hears that he is there.</summary>
    static void HandOverToPlayer(PlayerUnit me)
    {
        me.CanBeLocked = true;
        new SceneObject("Manager").AddComponent<InputManager>().unit = me;
        Data.cameraManager?.InitViewTarget(me.PlayerObj, true);
        Data.cameraManager?.SetCameraParamsByRaid(Data.CurrentRaidId);
        Data.gameViewManager?.SetGameViewByRaid(0, false);
        HeroMgr.Instance.UpdateHAndTHUD();
        EventConstants.PLAYER_LOAD.Send(Data.myProfile?.mainHeroId ?? 0);
        MoxMain.Instance.isRoleLoaded = true;
        MoxMain.Instance.FinishLoadingRoleAndScene();
        GatherMgr.Instance.AddMessageListener();
        me.StateMachine.ClearStateMachine();
        // No server sends it where he is alone; his idle voice goes with it.
        me.StateMachine.AddState((uint)UnitStateConfig.TwoDimRow.NormalS);
    }

    /// <summary>The camera that shows the hero's face in the interface; once for each hero.</summary>
    public static IEnumerator CreateHeroHeadCamera()
    {
        if (Data.myPlayerUnit is not { } me || HasHeadCamera(me) || !AssetStore.Has(HeadCameraTemplate)) yield break;
        var load = ResourceMgr.Instance.Load<SceneObject>(HeadCameraTemplate);
        yield return load;
        // Another call may have been quicker.
        if (me.IsDestroy || HasHeadCamera(me) || ResourceMgr.Instance.Instantiate(load) is not { } eye) yield break;
        me.headViewCamera.OrNull()?.Object.Destroy();
        me.headViewCamera = eye.GetComponent<Camera>();
        eye.Transform.SetParent(me.ModelSlot?.headUICamera, keepWorld: false);
        GameMgr.FitHeadCameraToQuality();
        eye.SetActive(false);
        EventConstants.PLAYER_HEAD_VIEW_UPDATE.Send();
    }

    /// <summary>That of his last shape lives to the end of the frame in which he changes, and does not count.</summary>
    static bool HasHeadCamera(PlayerUnit me) => me.headViewCamera.Alive() && me.headViewCamera.Transform.Parent == me.ModelSlot?.headUICamera;
}
