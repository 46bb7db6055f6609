using JqConfig.TwoDimConfig;
using Mox.Gather;
using Mox.Network;

namespace Mox.Manager;

// While the Use button is held, the hero walks up to the chosen resource and gathers it, again and again.
partial class GatherMgr
{
    public bool IsPressingGatherBtn;
    /// <summary>The resource that he is on his way to; 0 for none. Nothing else is chosen meanwhile.</summary>
    public int CurrentLockedGatherId;

    /// <summary>The resource that was clicked. He works on it until there is nothing left, or the player does something else; 0 for none.</summary>
    int clickedGatherId;
    double gatherCDTime, strokeEnds;
    /// <summary>What the own hero strikes at just now; 0 for nothing.</summary>
    int strokeAt;
    /// <summary>The server has yet to count the last stroke: it may have been the last that there was to take.</summary>
    internal bool AwaitsCount { get; private set; }

    /// <summary>Seconds until the next gather may begin. A stroke takes its time whatever calls it off: the server counts none before.</summary>
    public float GatherCDTime
    {
        get => (float)Math.Max(AwaitsCount || IsOpening ? 0.01 : 0, Math.Max(gatherCDTime, strokeEnds) - Clock.Time);
        set => gatherCDTime = Clock.Time + value;
    }

    static BaseUnit? AbleHero => Data.myPlayerUnit is { CanUseRes: true, IsDead: false } me ? me : null;

    public void OnUpdate()
    {
        LookForMovers();
        EndStroke();
        CheckLockGatherTarget();
        CheckMoveOrGather();
    }

    /// <summary>The player has something else in mind.</summary>
    public void ClearGatherLock()
    {
        CurrentLockedGatherId = clickedGatherId = 0;
        GatherCDTime = 0;
    }

    void CheckLockGatherTarget()
    {
        if (IsPressingGatherBtn) clickedGatherId = 0;
        else if (clickedGatherId == 0) return;
        if (AbleHero is not { } me) return;
        if (me.State.InSkill()) clickedGatherId = 0;
        if (IsPressingGatherBtn && Data.IsInAuto) Data.SendServerToChangeAutoState();
        var wanted = IsPressingGatherBtn ? CurrentGatherId : clickedGatherId;
        if (wanted == 0 || CurrentLockedGatherId > 0 || GatherCDTime > 0) return;
        if (me.StateMachine.IsEventForbidden(UnitState.Gather) || FightManager.IsInEmptyCastSkill) return;
        CurrentLockedGatherId = wanted;
        if (Data.AutoFollowingUnitId != 0)
        {
            Data.IsUseSmallCheckRange = false;
            Data.CanCheckLockUnit = true;
        }
        FightManager.StopGoingUp();
    }

    void CheckMoveOrGather()
    {
        if (CurrentLockedGatherId == 0) return;
        var res = GetGatherResByGlobalId(CurrentLockedGatherId);
        if (res?._objTransform.OrNull() is not { } model || AbleHero is not { } me || !res.CanSendGatherData(true, true))
        {
            clickedGatherId = 0;
            Release();
            return;
        }
        var way = model.Position - me.LocalPosition;
        if (way.Length() > res.resource.gatherRange)
        {
            var yaw = BaseUnitUtils.GetAngleYByDirection(way);
            me.State.OnMoving(yaw, BaseUnitUtils.GetVectorByAngleY(yaw));
        }
        else if (GatherCDTime == 0) StopAndGather(me, res);
    }

    void StopAndGather(BaseUnit me, GatherRes res)
    {
        me.State.MoveTweenRate = 0;
        me.ForceStopUnitMove();
        Release();
        me.TellPlace();
        res.Gather();
    }

    /// <summary>No stick is let go at the end of this walk, so his legs have to be told.</summary>
    void Release()
    {
        CurrentLockedGatherId = 0;
        if (Data.myPlayerUnit is { State.IsMove: true } me) me.State.OnMoveEnd();
    }
}
