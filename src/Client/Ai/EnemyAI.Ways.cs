namespace Mox.AI;

// Where an enemy wanders, and where it flees to.
partial class EnemyAI
{
    const float ESCAPE_DISTANCE = 15;

    readonly Queue<Vector3> escapePoints = new();
    readonly Patience fleePatience = new();

    bool IsZombie => enemyCfg.BehaviourTreeName == "Zombie";

    public void ClearEscapeData()
    {
        escapePoints.Clear();
        fleePatience.Clear();
    }

    /// <summary>Whether the enemy has to flee. If so, this chooses its path, even if it is already fleeing.</summary>
    /// <param name="checkDistance">Whether the enemy flees only if the hero is near and it has noticed him. After being hit, it always flees.</param>
    public bool CheckHaveDanger(bool checkDistance)
    {
        ClearEscapeData();
        if (!IsSelfAlive || enemyAICfg is not { RunAwayRadius: > 0 } row || Hero is not { IsDead: false } hero) return false;
        if (checkDistance && !Notices(hero, row.RunAwayRadius)) return false;

        var at = Self.LocalPosition;
        var away = at == hero.LocalPosition ? Self.Forward : Vector3.Normalize(at - hero.LocalPosition);
        var end = at + away * ESCAPE_DISTANCE;
        if (!IsOutOfEdge(at)) escapePoints.Enqueue(GetEdgePoint(at, end));
        // The path ends at the edge of the field, where the enemy has to turn back.
        if (IsOutOfEdge(at) || IsOutOfEdge(end)) escapePoints.Enqueue(Field.AnyPoint(GetFieldEdgeHalf()));
        return true;
    }

    /// <param name="callBack">Called with false when the enemy has escaped.</param>
    public void Escape(Action<bool> callBack)
    {
        if (!IsSelfAlive) ClearEscapeData();
        if (escapePoints.TryPeek(out var point))
        {
            MoveTo(point, enemyCfg.RunSpeed);
            var isCornered = !fleePatience.IsWorthTrying(Self.LocalPosition, point);
            if (isCornered || HasArrivedAt(point)) escapePoints.Dequeue();
            // The hero is behind the enemy, so it has to break out past him.
            if (isCornered) escapePoints.Enqueue(Field.AnyPoint(GetFieldEdgeHalf()));
        }
        if (escapePoints.Count == 0) callBack(false);
    }

    public override bool CheckCanPatrol() => base.CheckCanPatrol() || (enemyAICfg != null && IsZombie);

    /// <summary>Chooses a point to wander to. Zombies have a part of the scene to roam in; other enemies stay near where they are.</summary>
    protected override Vector3? ChoosePoint(EnemyAIConfig row)
    {
        var raid = RaidConfig.GetConfig(Data.CurrentRaidId);
        if (raid == null || SceneConfig.GetConfig(raid.SceneId) is not { } scene) return null;
        if (IsZombie)
        {
            if (scene is not { PatrolPointX: [var left, var right], PatrolPointY: [var near, var far] }) return null;
            return new Vector3(Chance.Between(left, right), 0, Chance.Between(near, far));
        }
        if (row.PatrolRadius < judgeArriveOffset) return null;
        var half = (int)scene.FieldLength / 2;
        return Field.Holds(Self.LocalPosition, half) ? Self.LocalPosition + new Vector3(Step(), 0, Step()) : Field.AnyPoint(half);

        float Step() => Chance.Between(judgeArriveOffset, row.PatrolRadius) * Chance.Sign();
    }
}
