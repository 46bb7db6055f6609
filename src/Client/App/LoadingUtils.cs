namespace Mox.Utils;

/// <summary>Loads the login screen and the scenes. The loading scripts call the other methods to fill a scene.</summary>
public static partial class LoadingUtils
{
    const string Script = "Mox/Utils/LoadingUtils.lua";
    const string HeadCameraTemplate = "Res/Prefab/Character/UiHeadCamera.prefab";

    /// <summary>Runs a function of the loading script, and waits until the table it returned says "isDone".</summary>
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

    /// <summary>Places the player's hero where the server says. If the hero of the last scene still exists, he is used again.</summary>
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

    /// <summary>Moves the last scene's hero to his new place, alive and on his feet.</summary>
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

    /// <summary>Gives the player control of the hero, points the camera at him, and announces his arrival to the rest of the client.</summary>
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
        // Where players meet, the server sends this state. Elsewhere it is set here, since the hero's idle voice depends on it.
        me.StateMachine.AddState((uint)UnitStateConfig.TwoDimRow.NormalS);
    }

    /// <summary>Whether the models of the NPCs here have loaded. Until then, a click on an NPC goes straight through.</summary>
    public static bool PeopleStand => GameMgr.Instance.NpcMgr.FindMgr.All(static npc => npc.CanUseRes || npc.ClientData.ModelId == 0);

    /// <summary>Creates the camera that shows the face of the player's hero in the interface.</summary>
    public static IEnumerator CreateHeroHeadCamera() => CreateHeadCamera(Data.myPlayerUnit);

    /// <summary>Creates the camera that shows a hero's face in the interface, unless he already has one. It is switched off at first.</summary>
    internal static IEnumerator CreateHeadCamera(PlayerUnit? hero)
    {
        if (hero == null || HasHeadCamera(hero) || !AssetStore.Has(HeadCameraTemplate)) yield break;
        var load = ResourceMgr.Instance.Load<SceneObject>(HeadCameraTemplate);
        yield return load;
        // Another call may have created the camera while this one was loading it.
        if (hero.IsDestroy || HasHeadCamera(hero) || ResourceMgr.Instance.Instantiate(load) is not { } eye) yield break;
        hero.headViewCamera.OrNull()?.Object.Destroy();
        hero.headViewCamera = eye.GetComponent<Camera>();
        eye.Transform.SetParent(hero.ModelSlot?.headUICamera, keepWorld: false);
        GameMgr.FitHeadCameraToQuality();
        eye.SetActive(false);
        if (hero == Data.myPlayerUnit) EventConstants.PLAYER_HEAD_VIEW_UPDATE.Send();
    }

    /// <summary>
    /// Whether the hero's current model has a face camera. After a change of shape, the old model's camera survives until the end of the frame, and
    /// doesn't count.
    /// </summary>
    static bool HasHeadCamera(PlayerUnit hero) => hero.headViewCamera.Alive() && hero.headViewCamera.Transform.Parent == hero.ModelSlot?.headUICamera;
}
