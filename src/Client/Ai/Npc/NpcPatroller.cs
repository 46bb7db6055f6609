using Mox.AI;
using Mox.GUI;
using Mox.Manager.Collision;

namespace Mox.Units.Npc;

/// <summary>The shapes of routes: there and back, round and round, anywhere between two circles.</summary>
public enum PatrolType : uint { Return, Loop, Ring }

/// <summary>Leads an NPC along his route, with a rest here and there. Who talks to him holds him up.</summary>
public sealed class NpcPatroller : Component
{
    const float BlendInTime = 0.1f, BlendOutTime = 0.3f;
    /// <summary>Whole seconds of a rest for which the route gives no time.</summary>
    const int ShortestRest = 3, LongestRest = 5;
    /// <summary>How much faster he walks to get back onto his route.</summary>
    const float Hurry = 2;

    BaseNpc npc = null!;
    WayPointsConfig cfg = null!;
    WayRound ways = null!;
    BasePatrol? patrol;
    Vector3 center;
    bool isReversed;
    /// <summary>The player talks to him.</summary>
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

    public override void OnDestroy()
    {
        MessageManager.RemoveMessageListener(EventConstants.DIALOG_SHOW, OnDialogPanelShow);
        MessageManager.RemoveMessageListener(EventConstants.DIALOG_HIDE, OnDialogPanelClose);
    }

    /// <summary>From the beginning; or back again, when the route leads there and back.</summary>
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

    /// <summary>In the order in which he walks them.</summary>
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
        patrol.MoveStep(deltaTime);
        if (patrol.IsDone()) StartPatrol();
        else WalkTo(center + patrol.GetPosition(), Hurry * cfg.Speed * deltaTime);
    }

    /// <summary>Usually the place is just one step ahead. He walks round what has been set in his way, and looks where he goes.</summary>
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
        // The table counts the points from 1, whichever way he walks.
        var point = (uint)(isReversed ? cfg.Points.Length - index : index + 1);
        if (Shape == PatrolType.Ring || Array.IndexOf(cfg.Sequence, point) >= 0) TakeRest();
    }

    /// <summary>Each of the things he may do meanwhile has its own span of time.</summary>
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

    /// <summary>Somebody else may have been chosen meanwhile, but there is one dialogue at a time.</summary>
    void OnDialogPanelClose(Message message)
    {
        var goesOn = message.Body is IConvertible id && DialogConfig.GetConfig(Convert.ToUInt32(id, null)) is { NextDialog: not 0 };
        if (isActive && !goesOn) ChangeNpcActive(false);
    }

    /// <summary>He turns to who talks to him, and back when it is over. A rest goes on where it was.</summary>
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
