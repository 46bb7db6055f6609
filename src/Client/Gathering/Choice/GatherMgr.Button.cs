namespace Mox.Manager;

// While the Use button is held, the hero gathers whatever is chosen, one thing after the other.
partial class GatherMgr
{
    /// <summary>Whether the player holds the Use button, and hasn't used anything else with that press.</summary>
    public bool IsPressingGatherBtn
    {
        get;
        set
        {
            if (value && !field) press = Doing.NewPress();
            field = value;
        }
    }

    int press;
    double gatherCDTime, strokeEnds;
    /// <summary>The resource at which the own hero is striking now; 0 for none.</summary>
    int strokeAt;
    /// <summary>Whether the server has yet to count the last stroke, which may have taken the last thing that the resource had.</summary>
    internal bool AwaitsCount { get; private set; }

    /// <summary>The resource to which the hero is on his way; 0 for none.</summary>
    public int CurrentLockedGatherId => Doing.Now is Errand { Purpose: Gathering { Target: var id } } ? (int)id : 0;

    /// <summary>
    /// The thing to which the player has sent the hero, or on which he has let him work until nothing is left. Meanwhile nothing else is chosen, and the Use
    /// button means this: the hero goes on.
    /// </summary>
    SceneEntityTFInfo? Wished => Doing.Now switch
    {
        Errand { Purpose.Target: var id } => _sceneEntityTransform[id],
        Gathering { IsUntilEmpty: true, Target: var id } => _sceneEntityTransform[id],
        _ => null,
    };

    /// <summary>Seconds until the next gather may begin. A stroke that is broken off takes its full time, since the server counts none before.</summary>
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

    /// <summary>While the Use button is held, begins to gather what is chosen.</summary>
    void CheckLockGatherTarget()
    {
        if (IsPressingGatherBtn && Wished == null && CurrentGatherId != 0 && GatherCDTime <= 0 && FightManager.IsFreeFor(UnitState.Gather))
            Doing.WishOn(new Gathering(CurrentGatherId, untilEmpty: false), press);
    }
}
