namespace Mox.AI;

/// <summary>A unit that wanders from point to point when there is nothing else to do, and stands at each for a while.</summary>
/// <param name="enemyAICfg">Says how far it wanders and how long it stands; with null the unit stays where it is.</param>
public abstract class PatrolAI(BaseUnit self, EnemyAIConfig? enemyAICfg, float walkSpeed) : BaseMoveAI(self)
{
    protected readonly EnemyAIConfig? enemyAICfg = enemyAICfg;
    readonly Patience patience = new();
    Vector3 patrolPoint;
    Coroutine? standTimeCoroutine;

    public virtual bool CheckCanPatrol() => enemyAICfg is { PatrolRadius: > 0 };

    protected abstract Vector3? ChoosePoint(EnemyAIConfig row);

    public bool RandomPatrolPoint()
    {
        if (!IsSelfAlive || enemyAICfg == null || ChoosePoint(enemyAICfg) is not { } point) return false;
        patrolPoint = point;
        patience.Clear();
        return true;
    }

    /// <summary>
    /// Walks on. True when the unit has arrived, and also when it can't get any nearer: the point may lie in a rock, or somebody may stand there.
    /// </summary>
    public bool MoveToPatrolPoint()
    {
        if (!IsSelfAlive) return false;
        MoveTo(patrolPoint, walkSpeed);
        return HasArrivedAt(patrolPoint) || !patience.IsWorthTrying(Self.LocalPosition, patrolPoint);
    }

    public void StartCountStandTime(Action<bool> callBack)
    {
        ClearPatrolPoint();
        if (enemyAICfg != null) standTimeCoroutine = CoroutineMgr.Instance.StartCoroutine(CountDownStandTime(enemyAICfg.PatrolTime, callBack));
    }

    static IEnumerator CountDownStandTime(float delayTime, Action<bool> callBack)
    {
        yield return new IdleForSeconds(delayTime);
        callBack(true);
    }

    public void ClearPatrolPoint() => CoroutineMgr.Instance.CancelCoroutine(standTimeCoroutine);
}
