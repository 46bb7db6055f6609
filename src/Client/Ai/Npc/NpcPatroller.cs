using Mox.GUI;

namespace Mox.Units.Npc;

/// <summary>Leads an NPC along his route, with a rest here and there. Who talks to him holds him up.</summary>
public sealed class NpcPatroller : Component
{
    const uint Return = 0, Loop = 1, Ring = 2;

    BaseNpc npc = null!;
    WayPointsConfig cfg = null!;
    BasePatrol? patrol;
    Vector3 center;
    bool isReversed, isActive;
    float pauseTime, currentWayPointDirection;
    uint idleAction;

    public void Init(BaseNpc npc, WayPointsConfig cfg)
    {
        (this.npc, this.cfg) = (npc, cfg);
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
        var path = Array.ConvertAll(cfg.Points, p => (Vector3)p);
        switch (cfg.Type)
        {
            case Return:
                isReversed = patrol != null && !isReversed;
                if (isReversed) Array.Reverse(path);
                patrol = new PathPatrol(path, cfg.Speed);
                break;
            case Loop: patrol = new PathPatrol(path, cfg.Speed); break;
            case Ring:
                center = npc.LocalPosition;
                patrol = new RingPatrol(new Vector3(cfg.PatrolMinRadius, 0, 0), cfg.PatrolMinRadius, cfg.PatrolMaxRadius, cfg.Speed);
                break;
            default: return;
        }
        patrol.onWaypoint = OnArriveWaypoint;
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
        if (patrol.IsDone()) { StartPatrol(); return; }
        WalkTo(center + patrol.GetPosition(), 2 * cfg.Speed * deltaTime);
    }

    /// <summary>Normally that is just the next step. Who stands beside his route hurries to it. He walks round others and looks where he goes.</summary>
    void WalkTo(Vector3 place, float reach)
    {
        var from = npc.LocalPosition;
        var way = place - from;
        if (way == Vector3.Zero) return;
        npc.LocalPosition = way.Length() <= reach ? place : from + Vector3.Normalize(way) * reach;
        CollisionManager.Instance.CheckPlayerCollision(npc, from);
        npc.ServerSyncPosition = npc.LocalPosition;
        RotateToTarget(BaseUnitUtils.GetAngleYByDirection(way));
    }

    void OnArriveWaypoint(int index)
    {
        var count = cfg.Points.Length;
        if (cfg.Type == Ring || Array.IndexOf(cfg.Sequence, (uint)(isReversed ? count - index : index + 1)) >= 0) TakeRest();
    }

    /// <summary>A few seconds, as long as what he does meanwhile wants.</summary>
    void TakeRest()
    {
        pauseTime = Random.Shared.Next(3, 6);
        if (cfg.IdleAction.Length == 0) return;
        var at = Random.Shared.Next(cfg.IdleAction.Length);
        idleAction = cfg.IdleAction[at];
        npc.AnimationControl.Play(idleAction, false, 0.1f, false, false);
        if (cfg.IdleActionIntervalMin.Length > at && cfg.IdleActionIntervalMax.Length > at)
            pauseTime = float.Lerp(cfg.IdleActionIntervalMin[at], cfg.IdleActionIntervalMax[at], Random.Shared.NextSingle());
    }

    void StopIdleAction()
    {
        if (idleAction != 0) npc.AnimationControl.FadeOrStopAction(idleAction, 0.3f, false);
        idleAction = 0;
    }

    void RotateToTarget(float yaw) => npc.Motor.FacingDirection = Angles.Direction(yaw);

    void OnDialogPanelShow(Message message) { if (!isActive && !npc.IsDestroy && GuiMgr.Instance.ActiveNpc == npc) ChangeNpcActive(true); }

    /// <summary>Somebody else may have been chosen meanwhile, but there is one dialogue at a time.</summary>
    void OnDialogPanelClose(Message message)
    {
        var goesOn = message.Body is IConvertible id && DialogConfig.GetConfig(Convert.ToUInt32(id, null)) is { NextDialog: not 0 };
        if (isActive && !npc.IsDestroy && !goesOn) ChangeNpcActive(false);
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
