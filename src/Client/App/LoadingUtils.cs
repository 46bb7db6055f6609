using System.Collections;
using Mox.Manager;

namespace Mox.Utils;

/// <summary>The tasks that load the login screen and the scenes, and what the loading scripts call to fill them.</summary>
public static partial class LoadingUtils
{
    const string Script = "Mox/Utils/LoadingUtils.lua";

    static GameDataMgr Data => GameDataMgr.Instance;

    /// <summary>Starts a function of the loading script and ends when the table it returned says "isDone".</summary>
    public static IEnumerator CallLuaLoadingCoroutine(string functionName, bool isLogin)
    {
        if (LuaUtils.LoadLuaFileWithRet(Script) is not { } module || LuaUtils.CallLuaFunction(functionName, module, isLogin) is not [var first, ..]) yield break;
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
        // TODO GameViewManager.UpdateAutoRotationFlag
        yield return CoroutineMgr.Instance.StartCoroutine(CallLuaLoadingCoroutine("LoadLoginRes", true));
        watch.Hit("LoadLoginRes");
        watch.Print();
    }

    /// <summary>Puts the own hero where the server says; the one of the last scene when there is one.</summary>
    public static void CreateHero()
    {
        if (Data.myPlayerSceneInfo is not { } place) { LogUtils.Error("CreateHero: the server has named no scene yet"); return; }
        var start = new Vector3(place.x, 0, place.y);
        if (Data.dontDestroyMy && Data.myPlayerUnit is { } old && old.PlayerObj.Alive()) Reuse(old, start, place.angle);
        else
        {
            var job = JobConfig.GetConfig((uint)(Data.myProfile?.mainHeroId ?? 0));
            Data.myPlayerUnit = (PlayerUnit)GameMgr.Instance.CreateMyUnit(Data.myId, job?.ModelId ?? 0, start, place.angle);
            // TODO BaseUnit.ServerSyncPosition
        }
        Welcome(Data.myPlayerUnit!);
    }

    static void Reuse(PlayerUnit me, Vector3 start, float angle)
    {
        me.PlayerObj.SetParent(Data.UnitLayer.Transform);
        me.LocalPosition = start;
        // TODO BaseUnit.ServerSyncPosition
        me.ClientData.euler = new Vector3(0, angle, 0);
        me.ClientData.direction = BaseUnitUtils.GetVectorByAngleY(angle);
        me.Motor.FacingDirection = me.ClientData.direction;
        me.PlayerObj.Object.SetActive(true);
        // TODO BaseUnit.ChangeIdleActionAnim: 1001; AnimationControl.ResetAnimationCfg, Play
        me.IsDead = false;
        Data.AddPlayerUnit(me.Pid, me);
        Data.dontDestroyMy = false;
    }

    static void Welcome(PlayerUnit me)
    {
        me.CanBeLocked = true;
        new SceneObject("Manager").AddComponent<InputManager>().unit = me;
        // TODO CameraManager.InitViewTarget, SetCameraParamsByRaid; GameViewManager.SetGameViewByRaid
        EventConstants.PLAYER_LOAD.Send(Data.myProfile?.mainHeroId ?? 0);
        MoxMain.Instance.isRoleLoaded = true;
        MoxMain.Instance.FinishLoadingRoleAndScene();
        // TODO GatherMgr.AddMessageListener
        // TODO UnitStateMachine.ClearStateMachine
    }

    // TODO WorldMapMgr: CreateWorld, CreateWorldHud
    // TODO ResourceMgr: CreateHeroHeadCamera
}
