namespace Mox.Engine;

// Clears the game's state at the end of a scene, at a log-out, and at the end of the login screen.
partial class GameDataMgr
{
    NamedSteps? clearing;

    internal NamedSteps Clearing => clearing ??= new NamedSteps("clearing game data")
    {
        { "collisions", () => CollisionManager.Instance.Dispose() },
        { "units", ClearUnits },
        { "bodies", () => deathUnit.Clear() },
        { "creation effects", creationUnits.Clear },
        { "occurrences", () => occurManager.Clear() },
        { "NPCs", GameMgr.Instance.NpcMgr.Clear },
        { "drops", () => { if (DropManager != null) LuaUtils.CallLuaFunction("Clear", DropManager); } },
        { "rooms", () => Share.RoomMgr.Instance.Clear() },
        { "interface", () => GuiMgr.Instance.Clear() },
        { "ranks", () => RankManager.Instance.Clear() },
        { "fight effects", FightManager.ForgetAllEffects },
        { "timers", () => TimerMgr.Instance.Clear() },
        { "body count", ResetBodyCount },
        { "effects", () => EffectMgr.Instance.ClearAllCache() },
        { "raid flags", ClearRaidFlags },
        { "dead view", () => OpenDeadViewModel(false, isClear: true) },
        { "grey screen", () => CameraTrunGray(false) },
        { "pause", () => PauseGame(false) },
        { "blur", () => LuaUtils.EnableCameraBlur(false) },
        { "fear", () => lastFearFactorId = startFearFactorId = 0 },
        { "mini-game", () => isMiniGamePassed = false },
        { "active NPC", () => GuiMgr.Instance.ActiveNpc = null },
        { "camera focus", () => dontShowUIAfterCameraFocusEvent = false },
        { "gyroscope", () => cameraManager?.UnActiveGyro(false) },
        { "distance visibility", () => LODMgr.Instance.Clear() },
        { "touch cast", () => touchCast = TouchCastType.None },
        { "preloads", LoadingDataMgr.Instance.ClearData },
        { "scripts", () => LuaUtils.CallLuaClient("ClearGameData", CurrentRaidId) },
        { "camera reset", () => resetTransformResetCamera = isVehicleState = false },
        { "cycled targets", () => autoGetUnitListB.Clear() },
        { "minions", () => myMinionUnit.Clear() },
        { "temporary lock", () => LockEnemyModelTempLock = false },
        { "seen invisibles", () => visibleHiddens = null },
        { "all that signed in", PlaceChange.Note },
    };

    public void ClearGameData()
    {
        LogUtils.Debug("ClearGameData");
        Clearing.Run();
    }

    void ClearUnits()
    {
        playerUnits.Clear();
        // Units that hadn't appeared yet belong to the old scene.
        _createUnitDelay = null;
    }

    void ResetBodyCount()
    {
        deathBodyVisiableCount = 0;
        deathBodyVisiableMax = GameConfig.Deathbody_Visiable_Count;
    }

    void ClearRaidFlags()
    {
        Doing.Stop();
        currentWeatherType = WeatherType.Normal;
        IsRaidCompleted = isAwesomeSkillReady = isScreenLock = isAskLeaveRaid = false;
    }

    public void ClearGameDataLogout()
    {
        teamMenberData = null;
        teamPids.Clear();
        QuestJournal.Instance.Forget();
        Controller.GuideController.Instance.Forget();
        Unasked.Instance.Forget();
        LoginOpenPanelsManager.Instance.BreakOff();
        CurrentRaidId = LastRaidId = 0;
    }

    /// <summary>The last scene's hero, if he still belongs to this player and can be used again. Otherwise he is destroyed.</summary>
    internal PlayerUnit? LivingHero(ulong id)
    {
        if (myPlayerUnit is not { } hero) return null;
        if (hero.Pid == id && !hero.IsDestroy && hero.PlayerObj.Alive()) return hero;
        if (!hero.IsDestroy) hero.DestroyUnit(true);
        hero.PlayerObj.OrNull()?.Object.Destroy();
        dontDestroyMy = false;
        return myPlayerUnit = null;
    }

    public void ClearMyPlayer()
    {
        // Between two scenes, the hero's object belongs to neither, so it isn't destroyed with a scene.
        if (dontDestroyMy) myPlayerUnit?.PlayerObj.OrNull()?.Object.Destroy();
        myId = 0;
        myPlayerUnit = null;
        dontDestroyMy = isObserve = false;
    }
}
