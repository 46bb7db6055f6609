using JqConfig.TwoDimConfig;

namespace Mox.Manager;

// While the Use button is held, the hero gathers whatever is chosen, one thing after the other.
partial class GatherMgr
{
    public bool IsPressingGatherBtn;

    double gatherCDTime, strokeEnds;
    /// <summary>What the own hero strikes at just now; 0 for nothing.</summary>
    int strokeAt;
    /// <summary>The server has yet to count the last stroke: it may have been the last that there was to take.</summary>
    internal bool AwaitsCount { get; private set; }

    /// <summary>The resource that he is on his way to; 0 for none. Nothing else is chosen meanwhile.</summary>
    public int CurrentLockedGatherId => Doing.Now is Gathering gathering ? gathering.Goal : 0;

    /// <summary>Seconds until the next gather may begin. A stroke takes its time whatever calls it off: the server counts none before.</summary>
    public float GatherCDTime
    {
        get => (float)Math.Max(AwaitsCount || IsOpening ? 0.01 : 0, Math.Max(gatherCDTime, strokeEnds) - Clock.Time);
        set => gatherCDTime = Clock.Time + value;
    }

    public void OnUpdate()
    {
        LookForMovers();
        EndStroke();
        CheckLockGatherTarget();
    }

    public void ClearGatherLock()
    {
        if (Doing.Now is Gathering) Doing.Stop();
        GatherCDTime = 0;
    }

    /// <summary>Who walks or aims has to finish that first.</summary>
    void CheckLockGatherTarget()
    {
        if (!IsPressingGatherBtn || Data.myPlayerUnit is not { CanUseRes: true } me) return;
        Data.IsInAuto = false;
        if (CurrentGatherId == 0 || GatherCDTime > 0 || Doing.Now is Gathering or Walking or SkillUse) return;
        if (!me.StateMachine.IsEventForbidden(UnitState.Gather) && !FightManager.IsInEmptyCastSkill) Doing.Begin(new Gathering(CurrentGatherId, untilEmpty: false));
    }
}
