namespace Mox.AI;

/// <summary>What the behaviour trees of wandering units remember from one frame to the next.</summary>
public abstract class PatrolAgent<T, TAI> : UnitAgent<T> where T : PatrolAgent<T, TAI> where TAI : PatrolAI
{
    protected TAI ai = null!;

    [NotData] public bool HaveTarget { get; set; }
    [NotData] public bool HavePatrolPoint { get; set; }
    [NotData] public bool HaveArrivedPatrolPoint { get; set; }
    [NotData] public bool HaveArrivedStandTime { get; set; }

    public bool CheckCanPatrol() => ai.CheckCanPatrol();

    public void RandomPatrolPoint()
    {
        if (!ai.RandomPatrolPoint()) return;
        HavePatrolPoint = true;
        HaveArrivedPatrolPoint = HaveArrivedStandTime = false;
    }

    public void MoveToPatrolPoint()
    {
        if (!ai.MoveToPatrolPoint()) return;
        HaveArrivedPatrolPoint = true;
        HaveArrivedStandTime = false;
        ai.StartCountStandTime(value => HaveArrivedStandTime = value);
    }

    public void ClearPatrolPoint()
    {
        HavePatrolPoint = HaveArrivedPatrolPoint = HaveArrivedStandTime = false;
        ai.ClearPatrolPoint();
    }
}
