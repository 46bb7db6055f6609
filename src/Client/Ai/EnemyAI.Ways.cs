namespace Mox.AI;

// Where an enemy wanders, and where it runs from the hero.
partial class EnemyAI
{
    const float ESCAPE_DISTANCE = 15;

    /// <summary>The points still to reach.</summary>
    readonly Queue<Vector3> escapePoints = new();
    readonly Patience flight = new();

    bool IsZombie => enemyCfg.BehaviourTreeName == "Zombie";

    public void ClearEscapeData()
    {
        escapePoints.Clear();
        flight.Clear();
    }

    /// <summary>Looks for a way to run. Asked again on the run, it finds a new one.</summary>
    /// <param name="checkDistance">The hero must be near and noticed. Not so after a blow.</param>
    public bool CheckHaveDanger(bool checkDistance)
    {
        ClearEscapeData();
        if (!IsSelfAlive || enemyAICfg is not { RunAwayRadius: > 0 } row || Hero is not { IsDead: false } hero) return false;
        if (checkDistance && !Notices(hero, row.RunAwayRadius)) return false;

        var at = Self.LocalPosition;
        var away = at == hero.LocalPosition ? Self.Forward : Vector3.Normalize(at - hero.LocalPosition);
        var end = at + away * ESCAPE_DISTANCE;
        if (!IsOutOfEdge(at)) escapePoints.Enqueue(GetEdgePoint(at, end));
        // At the edge it has to turn back.
        if (IsOutOfEdge(at) || IsOutOfEdge(end)) escapePoints.Enqueue(Field.AnyPoint(GetFieldEdgeHalf()));
        return true;
    }

    /// <param name="callBack">Gets false when it has got away.</param>
    public void Escape(Action<bool> callBack)
    {
        if (!IsSelfAlive) ClearEscapeData();
        if (escapePoints.TryPeek(out var point))
        {
            MoveTo(point, enemyCfg.RunSpeed);
            var isCornered = !flight.IsWorthTrying(Self.LocalPosition, point);
            if (isCornered || HasArrivedAt(point)) escapePoints.Dequeue();
            // With the hero behind it, it has to break out past him.
            if (isCornered) escapePoints.Enqueue(Field.AnyPoint(GetFieldEdgeHalf()));
        }
        if (escapePoints.Count == 0) callBack(false);
    }

    public override bool CheckCanPatrol() => base.CheckCanPatrol() || (enemyAICfg != null && IsZombie);

    /// <summary>Zombies have a part of the scene to themselves; others stay near where they are.</summary>
    protected override Vector3? ChoosePoint(EnemyAIConfig row)
    {
        var raid = RaidConfig.GetConfig(GameDataMgr.Instance.CurrentRaidId);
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
