namespace Mox.Utils;

/// <summary>Loads the login screen and the scenes. The loading scripts call the other methods to fill a scene.</summary>
public static partial class LoadingUtils
{
    const string Script = "Mox/Utils/LoadingUtils.lua";
    const string HeadCameraTemplate = "Res/Prefab/Character/UiHeadCamera.prefab";

    /// <summary>Runs a function of the loading script, until the table that it has returned says "isDone".</summary>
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

    /// <summary>Loads the login screen, at the start and after a log-out.</summary>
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

    /// <summary>Puts the own hero where the server says. The hero of the last scene is used again if there is one.</summary>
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

    /// <summary>Brings the last scene's hero to his new place, alive and standing.</summary>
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

    /// <summary>Gives the player control of the hero, points the camera at him, and tells everybody that he is there.</summary>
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
        // In places where players meet, the server sends this state. In all others it is set here, since the hero's idle voice depends on it.
        me.StateMachine.AddState((uint)UnitStateConfig.TwoDimRow.NormalS);
    }

    /// <summary>Whether the people of the place have their bodies. Before that, a click on one goes through him.</summary>
    public static bool PeopleStand => GameMgr.Instance.NpcMgr.FindMgr.All(static npc => npc.CanUseRes || npc.ClientData.ModelId == 0);

    /// <summary>Makes the camera that shows the own hero's face in the interface.</summary>
    public static IEnumerator CreateHeroHeadCamera() => CreateHeadCamera(Data.myPlayerUnit);

    /// <summary>Makes the camera that shows a hero's face in the interface, once for each hero. It is switched off at first.</summary>
    internal static IEnumerator CreateHeadCamera(PlayerUnit? hero)
    {
        if (hero == null || HasHeadCamera(hero) || !AssetStore.Has(HeadCameraTemplate)) yield break;
        var load = ResourceMgr.Instance.Load<SceneObject>(HeadCameraTemplate);
        yield return load;
        // Another call may have made the camera while this call was loading it.
        if (hero.IsDestroy || HasHeadCamera(hero) || ResourceMgr.Instance.Instantiate(load) is not { } eye) yield break;
        hero.headViewCamera.OrNull()?.Object.Destroy();
        hero.headViewCamera = eye.GetComponent<Camera>();
        eye.Transform.SetParent(hero.ModelSlot?.headUICamera, keepWorld: false);
        GameMgr.FitHeadCameraToQuality();
        eye.SetActive(false);
        if (hero == Data.myPlayerUnit) EventConstants.PLAYER_HEAD_VIEW_UPDATE.Send();
    }

    /// <summary>
    /// Whether the hero's present model has a face camera. When he changes his shape, the old model's camera lives on until the frame ends, and
    /// does not count.
    /// </summary>
    static bool HasHeadCamera(PlayerUnit hero) => hero.headViewCamera.Alive() && hero.headViewCamera.Transform.Parent == hero.ModelSlot?.headUICamera;
}
