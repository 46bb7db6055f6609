namespace Mox.AI;

/// <summary>A unit that wanders from point to point when it has nothing else to do, and stops for a while at each.</summary>
/// <param name="enemyAICfg">How far it wanders and how long it stops; with null it stays where it is.</param>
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
    /// Walks on. True when the unit has arrived, or can't get any nearer: the point may be inside a rock, or someone may be standing there.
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
