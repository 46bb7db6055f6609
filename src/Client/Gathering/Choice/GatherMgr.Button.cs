namespace Mox.Manager;

// While the player holds the Use button, the hero gathers one thing after another.
partial class GatherMgr
{
    /// <summary>
    /// Whether the player holds the Use button to gather. It stays false when he presses it for anything else, even though scripts of other worlds set it to
    /// true at every press.
    /// </summary>
    public bool IsPressingGatherBtn
    {
        get;
        set
        {
            var gathers = value && !showsRiding && CurrentOptEntityInfo is not { entityType: not Usable.Resource };
            if (gathers && !field) press = Doing.NewPress();
            field = gathers;
        }
    }

    int press;
    double gatherCDTime, strokeEnds;
    /// <summary>The resource that the player's hero is striking now; 0 for none.</summary>
    int strokeAt;
    /// <summary>Whether the server hasn't counted the last blow yet. It may have used up the resource.</summary>
    internal bool AwaitsCount { get; private set; }

    /// <summary>The resource that the hero is walking to; 0 for none.</summary>
    public int CurrentLockedGatherId => Doing.Now is Errand { Purpose: Gathering { Target: var id } } ? (int)id : 0;

    /// <summary>
    /// The thing that the player has sent the hero to, or has told him to work on until nothing is left. Until then nothing else is chosen, and the Use button
    /// continues this.
    /// </summary>
    SceneEntityTFInfo? Wished => Doing.Now switch
    {
        Errand { Purpose.Target: var id } => _sceneEntityTransform[id],
        Gathering { IsUntilEmpty: true, Target: var id } => _sceneEntityTransform[id],
        _ => null,
    };

    /// <summary>Seconds until the hero may strike again. An interrupted blow still takes its full time, since the server doesn't count the next one earlier.</summary>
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
