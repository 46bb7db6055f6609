namespace Mox.AI;

/// <summary>Wanders from point to point when there is nothing else to do.</summary>
/// <param name="enemyAICfg">How far and how long; without it the unit stays where it is.</param>
public abstract class PatrolAI(BaseUnit self, EnemyAIConfig? enemyAICfg, float walkSpeed) : BaseMoveAI(self)
{
    protected readonly EnemyAIConfig? enemyAICfg = enemyAICfg;
    Vector3 patrolPoint;

    public float PatrolTime => enemyAICfg?.PatrolTime ?? 0;
    public virtual bool CheckCanPatrol() => enemyAICfg is { PatrolRadius: > 0 };

    /// <summary>Null when there is none.</summary>
    protected abstract Vector3? ChoosePoint(EnemyAIConfig row);

    public bool RandomPatrolPoint()
    {
        if (!IsSelfAlive || enemyAICfg == null || ChoosePoint(enemyAICfg) is not { } point) return false;
        patrolPoint = point;
        return true;
    }

    /// <summary>True on arrival.</summary>
    public bool MoveToPatrolPoint()
    {
        if (!IsSelfAlive) return false;
        MoveTo(patrolPoint, walkSpeed);
        return HasArrivedAt(patrolPoint);
    }

    protected static float Any(float from, float to) => float.Lerp(from, to, Random.Shared.NextSingle());
}
