namespace Mox.Units.Npc;

/// <summary>The shapes of routes: there and back; round and round; anywhere between two circles.</summary>
public enum PatrolType : uint { Return, Loop, Ring }

/// <summary>Makes an NPC walk his route, with a rest here and there. While the player talks to him he stands.</summary>
public sealed class NpcPatroller : Component
{
    const float BlendInTime = 0.1f, BlendOutTime = 0.3f;
    /// <summary>The length of a rest in seconds, for routes that don't say it.</summary>
    const int ShortestRest = 3, LongestRest = 5;
    /// <summary>How many times as fast the NPC walks when he has to get back onto his route.</summary>
    const float Hurry = 2;
    /// <summary>How many metres from a point the NPC counts as having come there.</summary>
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

    /// <summary>Starts the route. On one that leads there and back, each further call turns the NPC round.</summary>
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
        // Each client moves its own copy of the NPC. So where players meet, he stays where his route begins, and all see him in the same place.
        if (Data.IsAmongPlayers && Shape == PatrolType.Return && Vector3.Distance(npc.LocalPosition, cfg.Points[0]) < Near)
        {
            if (NormalNpcConfig.GetConfig(npc.NpcId) is { } row) RotateToTarget(row.Angle);
            return;
        }
        patrol.MoveStep(deltaTime);
        if (patrol.IsDone()) StartPatrol();
        else WalkTo(center + patrol.GetPosition(), Hurry * cfg.Speed * deltaTime);
    }

    /// <summary>Makes the NPC walk to a place, which is usually just one step ahead. He goes round obstacles, and looks where he goes.</summary>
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
        // The table counts the points from 1 in their own order, even when the NPC walks them backwards.
        var point = (uint)(isReversed ? cfg.Points.Length - index : index + 1);
        if (Shape == PatrolType.Ring || Array.IndexOf(cfg.Sequence, point) >= 0) TakeRest();
    }

    /// <summary>Makes the NPC rest. If his route has actions for that, he plays one, and the route may say how long he rests with it.</summary>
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

    /// <summary>
    /// When a dialogue is over, the NPC who stood still for it walks on. There is only one dialogue at a time, so it must have been with him.
    /// </summary>
    void OnDialogPanelClose(Message message)
    {
        var goesOn = message.Body is IConvertible id && DialogConfig.GetConfig(Convert.ToUInt32(id, null)) is { NextDialog: not 0 };
        if (isActive && !goesOn) ChangeNpcActive(false);
    }

    /// <summary>Turns the NPC to the player when a talk begins, and back when it is over. A rest that was interrupted goes on.</summary>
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
