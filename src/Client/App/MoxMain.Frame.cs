using System.Diagnostics;

namespace Mox;

// One frame of the game. The network runs before it, and the camera after it.
partial class MoxMain
{
    const int WorkPerFrame = 50;
    /// <summary>Units never move for more than this many seconds in one frame.</summary>
    public const float LongestStep = 0.1f;
    /// <summary>The ping, in milliseconds, that is reported when no answer has come.</summary>
    internal const int LostPing = 999;

    NamedSteps? frame;
    PingProbe? ping;
    /// <summary>The pointer is taken to point at this height above the hero's feet.</summary>
    [NotData] public float cursorPlaneHeight = 1.4f;

    internal NamedSteps Frame => frame ??= new NamedSteps("frame")
    {
        { "timers", () => TimerMgr.Instance.OnUpdate() },
        { "work budget", () => PerformanceMgr.Instance.Reset(WorkPerFrame) },
        { "tasks", () => CoroutineMgr.Instance.Update() },
        { "gathering", () => GatherMgr.Instance.OnUpdate() },
        { "work queues", () => QueueListManage.Instance.OnFrame() },
        { "scripts", () => LuaUtils.CallLuaClient("OnUpdate") },
        { "calm", () => { FightManager.TellOfFight(); Unasked.Instance.Step(); } },
        { "sounds", () => { AudioManager.Instance.EnableUISnapPause(Data.pauseGame || WindowCover.Shows); if (isShown) FightSounds.Instance.Step(); } },
        { "locked target", FightManager.AutoCheckLockUnit },
        { "auto attack", FightManager.CheckAutoLockAttack },
        { "what he does", () => { Doing.Step(); Interruption.Step(); } },
        { "plates", () => { if (isShown && Data.myPlayerUnit is { IsDead: false, CanUseRes: true } me) RoomMgr.Instance.CarryAway(me); } },
        { "selection distance", FightManager.CheckSelectUnitDistance },
        { "quests", () => QuestJournal.Instance.OnUpdate() },
        { "NPC quests", GameMgr.Instance.NpcMgr.QuestMgr.OnUpdate },
        { "distance visibility", () => LODMgr.Instance.OnUpdate() },
        { "game clock", () => LocalTime.Instance.Add(Data.pauseGame ? 0 : Clock.Delta) },
        { "input", InputUpdate },
        { "facing the target", FightManager.SetMyFaceToLockAim },
        { "reconnect", LookForPlayer },
        { "units", () => StepUnits(static u => u.OnUpdate(Clock.Delta)) },
        { "guests", Data.ShowUnitsToGuests },
        { "local raid", StepLocalRaid },
        { "collisions", () => CollisionManager.Instance.OnUpdate() },
        { "script components", () => GuiMgr.luaComponentsMgr.Update() },
        { "model hiding", FightManager.CheckModelHideForMax },
        { "keys", ReadKeys },
        { "ping", ReportPing },
    };

    /// <summary>How much time, in seconds, things move by in this frame. After a long frame they carry on from where they were, without a jump.</summary>
    static float Step => Math.Min(Clock.Delta, LongestStep);

    public override void FrameStep()
    {
        longestFrame = Math.Max(longestFrame, Clock.UnscaledDelta);
        Frame.Run();
    }

    public override void FixedStep() => StepUnits(static u => u.OnFixedUpdate(Clock.FixedDelta));
    public override void LateStep()
    {
        StepUnits(static u => u.OnLateUpdate(Step));
        Road.Answer();
    }

    /// <summary>Steps the units from the last to the first, since a unit may leave during its step.</summary>
    static void StepUnits(Action<Unit> step)
    {
        if (Data.pauseGame) return;
        StepEach(Data.playerUnits.GetUnits(), step);
        StepEach(GameMgr.Instance.NpcMgr.FindMgr.GetAllNpc(), step);
    }

    static void StepEach<T>(List<T> units, Action<Unit> step) where T : Unit
    {
        for (var i = units.Count - 1; i >= 0; i--)
        {
            // A unit's step may have removed several others.
            if (i >= units.Count) continue;
            var unit = units[i];
            try { step(unit); }
            catch (Exception e) { Log.Error($"unit {unit.baseClientData.Name} failed", e); }
        }
    }

    static void StepLocalRaid()
    {
        if (!Data.pauseGame && LocalServer.Instance.IsRunning) LocalServer.Instance.OneLoop(Step);
    }

    void InputUpdate()
    {
        if (Data.myPlayerUnit is { } me && me.PlayerObj.Alive() && Data.mousePosition != Vector3.Zero && Data.MainCamera is { } camera)
        {
            var playerMovementPlane = new Plane(Vector3.UnitY, -(me.LocalPosition.Y + cursorPlaneHeight));
            Data.mouseWorldPosition = BaseUnitUtils.ScreenPointToWorldPointOnPlane(Data.mousePosition, playerMovementPlane, camera);
            if (Data.touchCast == TouchCastType.Screen) FightManager.CastTouchSkill();
        }
        if (Keys.Pressed(Key.F8)) Data.showServerCreation = !Data.showServerCreation;
    }

    void ReadKeys()
    {
        if (!openingShows) Road.Escape();
        if (Keys.Pressed(Key.Insert) && Debugger.IsAttached) Debugger.Break();
    }

    public void OnPlayerNavStart(Message message)
    {
        Data.myPlayerUnit?.CancelAndBroadCastActionState(false, false);
        Data.myPlayerUnit?.State.OnEnterMove();
    }

    /// <summary>Measures how long the server takes to answer. The result comes as an event.</summary>
    public void SendPing()
    {
        if (IsResting) return;
        // If the server doesn't answer pings, a missing answer says nothing about the connection.
        if (ping != null && Data.ServerKnowsAdditions) EventConstants.MESSAGE_REFRESH_PING.Send(LostPing);
        ping = new PingProbe();
    }

    void ReportPing()
    {
        if (ping?.Milliseconds is not { } time) return;
        EventConstants.MESSAGE_REFRESH_PING.Send(time);
        ping = null;
    }
}
