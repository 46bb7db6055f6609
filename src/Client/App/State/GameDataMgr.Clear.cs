namespace Mox.Engine;

// What ends with a scene, with a log-out, and with the login screen.
partial class GameDataMgr
{
    NamedSteps? clearing;

    internal NamedSteps Clearing => clearing ??= new NamedSteps("clearing game data")
    {
        { "cool-downs", ClearAllSkillCd },
        { "collisions", () => CollisionManager.Instance.Dispose() },
        { "units", () => { playerUnits.Clear(); _createUnitDelay = null; } },
        { "bodies", deathUnit.Clear },
        { "creation effects", () => { } }, // TODO BaseGameDataMgr.creationUnits
        { "occurrences", () => occurManager.Clear() },
        { "NPCs", GameMgr.Instance.NpcMgr.Clear },
        { "drops", () => { if (DropManager != null) LuaUtils.CallLuaFunction("Clear", DropManager); } },
        { "rooms", () => { } }, // TODO RoomMgr.Clear
        { "interface", () => Mox.GUI.GuiMgr.Instance.Clear() },
        { "ranks", () => { } }, // TODO RankManager.Clear
        { "fight effects", () => { } }, // TODO FightManager: all action effects and sound-map effects
        { "timers", () => TimerMgr.Instance.Clear() },
        { "body count", () => (deathBodyVisiableCount, deathBodyVisiableMax) = (0, GameConfig.Deathbody_Visiable_Count) },
        { "effects", () => { } }, // TODO EffectMgr.ClearAllCache
        { "raid flags", () => { autoskillaimid = 0; IsRaidCompleted = isAwesomeSkillReady = isScreenLock = isAskLeaveRaid = false; } },
        { "dead view", () => { OpenDeadViewModel(false, true); CameraTrunGray(false); } },
        { "pause", () => PauseGame(false) },
        { "blur", () => { } }, // TODO CameraEffectController.cameraBlur
        { "fear and mini-game", () => { lastFearFactorId = startFearFactorId = 0; isMiniGamePassed = false; } },
        { "active NPC", () => Mox.GUI.GuiMgr.Instance.ActiveNpc = null },
        { "camera focus", () => dontShowUIAfterCameraFocusEvent = false },
        { "gyroscope", () => { } }, // TODO CameraManager.UnActiveGyro
        { "distance visibility", () => { } }, // TODO LODMgr.Clear
        { "touch cast", () => touchCast = TouchCastType.None },
        { "preloads", LoadingDataMgr.Instance.ClearData },
        { "scripts", () => { if (luaClient != null) LuaUtils.CallLuaFunction("ClearGameData", luaClient, CurrentRaidId); } },
        { "camera reset", () => resetTransformResetCamera = false },
        { "targets and minions", () => { autoGetUnitListB.Clear(); myMinionUnit.Clear(); } },
        { "temporary lock", () => LockEnemyModelTempLock = false },
        { "seen invisibles", () => visibleHiddens = null },
        { "camera distance", () => devProfile.cameraDistance = -1 },
    };

    public void ClearGameData()
    {
        LogUtils.Debug("ClearGameData");
        Clearing.Run();
    }

    public void ClearGameDataLogout()
    {
        teamMenberData = null;
        teamPids.Clear();
        GameMgr.Instance.NpcMgr.QuestMgr.Clear();
        CurrentRaidId = 0;
    }

    public void ClearMyPlayer()
    {
        myId = 0;
        myPlayerUnit = null;
        dontDestroyMy = false;
    }
}
