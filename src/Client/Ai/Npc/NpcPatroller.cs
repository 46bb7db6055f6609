namespace Mox.Units.Npc;

/// <summary>The shapes of routes: there and back, round and round, or anywhere between two circles.</summary>
public enum PatrolType : uint { Return, Loop, Ring }

/// <summary>Makes an NPC walk his route, with a rest here and there. He stops while the player is talking to him.</summary>
public sealed class NpcPatroller : Component
{
    const float BlendInTime = 0.1f, BlendOutTime = 0.3f;
    /// <summary>How many seconds a rest takes at least and at most, if the route doesn't say.</summary>
    const int ShortestRest = 3, LongestRest = 5;
    /// <summary>How much faster the NPC walks to get back to his route.</summary>
    const float Hurry = 2;
    /// <summary>The NPC has reached a point when he is this many metres from it.</summary>
    const float Near = 0.3f;

    BaseNpc npc = null!;
    WayPointsConfig cfg = null!;
    WayRound ways = null!;
    BasePatrol? patrol;
    Vector3 center;
    bool isReversed;
    bool isActive;
    float pauseTime, currentWayPointDirection;
    uint idleAction;

    PatrolType Shape => (PatrolType)cfg.Type;

    public void Init(BaseNpc npc, WayPointsConfig cfg)
    {
        this.npc = npc;
        this.cfg = cfg;
        ways = CollisionManager.Instance.WaysOf(npc);
        npc.ClientData.Speed = cfg.Speed;
        EventConstants.DIALOG_SHOW.Listen(OnDialogPanelShow);
        EventConstants.DIALOG_HIDE.Listen(OnDialogPanelClose);
    }

    /// <summary>Starts the route. If it leads there and back, each further call turns the NPC round.</summary>
    public void StartPatrol()
    {
        isReversed = Shape == PatrolType.Return && patrol != null && !isReversed;
        center = Shape == PatrolType.Ring ? npc.LocalPosition : Vector3.Zero;
        patrol = Shape switch
        {
            PatrolType.Return or PatrolType.Loop => new PathPatrol(ParseWaypoints(), cfg.Speed),
            PatrolType.Ring => new RingPatrol(new Vector3(cfg.PatrolMinRadius, 0, 0), cfg.PatrolMinRadius, cfg.PatrolMaxRadius, cfg.Speed),
            _ => null,
        };
        patrol?.onWaypoint = OnArriveWaypoint;
    }

    Vector3[] ParseWaypoints()
    {
        var path = Array.ConvertAll(cfg.Points, point => (Vector3)point);
        if (isReversed) Array.Reverse(path);
        return path;
    }

    public void OnUpdate(float deltaTime)
    {
        if (isActive || patrol == null) return;
        if (pauseTime > 0)
        {
            pauseTime -= deltaTime;
            if (pauseTime > 0) return;
            StopIdleAction();
        }
        // Each client moves its own copy of the NPC. So where players meet, he stays at the start of his route, where everyone sees him in the same
        // place.
        if (Data.IsAmongPlayers && Shape == PatrolType.Return && cfg.Points is [var start, ..] && Vector3.Distance(npc.LocalPosition, start) < Near)
        {
            if (NormalNpcConfig.GetConfig(npc.NpcId) is { } row) RotateToTarget(row.Angle);
            return;
        }
        patrol.MoveStep(deltaTime);
        if (patrol.IsDone()) StartPatrol();
        else WalkTo(center + patrol.GetPosition(), Hurry * cfg.Speed * deltaTime);
    }

    /// <summary>Makes the NPC walk to a place, usually just one step ahead. He walks round obstacles, and faces the way he is going.</summary>
    void WalkTo(Vector3 place, float reach)
    {
        var from = npc.LocalPosition;
        if (CollisionManager.Instance.Next(ways, from, place) is not { } next || next == from) return;
        (place, var way) = (next, next - from);
        npc.LocalPosition = way.Length() <= reach ? place : from + Vector3.Normalize(way) * reach;
        CollisionManager.Instance.CheckPlayerCollision(npc, from);
        npc.ServerSyncPosition = npc.LocalPosition;
        RotateToTarget(BaseUnitUtils.GetAngleYByDirection(way));
    }

    void OnArriveWaypoint(int index)
    {
        // The table counts the points from 1 in the route's own order, even when the NPC walks it backwards.
        var point = (uint)(isReversed ? cfg.Points.Length - index : index + 1);
        if (Shape == PatrolType.Ring || Array.IndexOf(cfg.Sequence, point) >= 0) TakeRest();
    }

    /// <summary>Makes the NPC rest. If his route has actions for resting, he plays one of them, and the route may say how long for.</summary>
    void TakeRest()
    {
        pauseTime = Dice.Shared.Next(ShortestRest, LongestRest + 1);
        if (cfg.IdleAction.Length == 0) return;
        var at = Dice.Shared.Next(cfg.IdleAction.Length);
        idleAction = cfg.IdleAction[at];
        npc.AnimationControl.Play(idleAction, false, BlendInTime, false, false);
        if (cfg.IdleActionIntervalMin.Length > at && cfg.IdleActionIntervalMax.Length > at)
            pauseTime = Chance.Between(cfg.IdleActionIntervalMin[at], cfg.IdleActionIntervalMax[at]);
    }

    void StopIdleAction()
    {
        if (idleAction != 0) npc.AnimationControl.FadeOrStopAction(idleAction, BlendOutTime, false);
        idleAction = 0;
    }

    void RotateToTarget(float yaw) => npc.Motor.FacingDirection = Angles.Direction(yaw);

    void OnDialogPanelShow(Message message)
    {
        if (!isActive && GuiMgr.Instance.ActiveNpc == npc) ChangeNpcActive(true);
    }

    /// <summary>When a dialogue ends, the NPC who had stopped for it walks on. There is only one dialogue at a time, so it must have been his.</summary>
    void OnDialogPanelClose(Message message)
    {
        var goesOn = message.Body is IConvertible id && DialogConfig.GetConfig(Convert.ToUInt32(id, null)) is { NextDialog: not 0 };
        if (isActive && !goesOn) ChangeNpcActive(false);
    }

    /// <summary>Turns the NPC to the player when a dialogue begins, and back when it ends. If he was resting, he continues his rest.</summary>
    void ChangeNpcActive(bool active)
    {
        isActive = active;
        if (active)
        {
            currentWayPointDirection = npc.LocalEulerAngles.Y;
            NpcHelper.LookAtMe(npc);
            return;
        }
        StopIdleAction();
        RotateToTarget(currentWayPointDirection);
    }
}
