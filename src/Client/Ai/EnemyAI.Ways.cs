namespace Mox.AI;

// Where an enemy wanders, and where it runs from the hero.
partial class EnemyAI
{
    const float ESCAPE_DISTANCE = 15;

    /// <summary>The points still to reach.</summary>
    readonly Queue<Vector3> escape = new();

    /// <summary>Looks for a way to run. Asked again on the run, it finds a new one.</summary>
    /// <param name="checkDistance">The hero must be near and noticed. Not so after a blow.</param>
    public bool CheckHaveDanger(bool checkDistance)
    {
        escape.Clear();
        if (!IsSelfAlive || enemyAICfg is not { RunAwayRadius: > 0 } row || Hero is not { IsDead: false } hero) return false;
        if (checkDistance && !Notices(hero, row.RunAwayRadius)) return false;

        var at = Self.LocalPosition;
        var edge = Self.GetFieldEdgeHalf() + row.OutFieldRange;
        if (!Field.Holds(at, edge)) { escape.Enqueue(SomewhereInside()); return true; }
        var away = at - hero.LocalPosition;
        var end = at + (away == Vector3.Zero ? Vector3.UnitZ : Vector3.Normalize(away)) * ESCAPE_DISTANCE;
        escape.Enqueue(Field.Hold(at, end, edge));
        // At the edge it has to turn back.
        if (!Field.Holds(end, edge)) escape.Enqueue(SomewhereInside());
        return true;
    }

    /// <summary>True when it has got away.</summary>
    public bool Escape()
    {
        if (!IsSelfAlive) escape.Clear();
        if (!escape.TryPeek(out var point)) return true;
        MoveTo(point, enemyCfg.RunSpeed);
        if (HasArrivedAt(point)) escape.Dequeue();
        return escape.Count == 0;
    }

    Vector3 SomewhereInside() => AnyCell(Self.GetFieldEdgeHalf());
    static Vector3 AnyCell(int half) => half <= 0 ? default : new Vector3(Random.Shared.Next(-half, half), 0, Random.Shared.Next(-half, half));

    bool IsZombie => enemyCfg.BehaviourTreeName == "Zombie";

    public override bool CheckCanPatrol() => base.CheckCanPatrol() || enemyAICfg != null && IsZombie;

    /// <summary>Zombies have a part of the scene to themselves; others stay near where they are.</summary>
    protected override Vector3? ChoosePoint(EnemyAIConfig row)
    {
        if (RaidConfig.GetConfig(GameDataMgr.Instance.CurrentRaidId) is not { } raid || SceneConfig.GetConfig(raid.SceneId) is not { } scene) return null;
        if (IsZombie)
            return scene is { PatrolPointX: [var left, var right], PatrolPointY: [var near, var far] } ? new Vector3(Any(left, right), 0, Any(near, far)) : null;
        if (row.PatrolRadius < judgeArriveOffset) return null;
        var half = (int)scene.FieldLength / 2;
        return Field.Holds(Self.LocalPosition, half) ? Self.LocalPosition + new Vector3(Step(), 0, Step()) : AnyCell(half);

        float Step() => Any(judgeArriveOffset, row.PatrolRadius) * (Random.Shared.Next(2) == 0 ? 1 : -1);
    }
}

/// <summary>The square around the scene's origin where things happen.</summary>
static class Field
{
    public static bool Holds(Vector3 point, float half) => MathF.Abs(point.X) <= half && MathF.Abs(point.Z) <= half;

    /// <summary>Where the way from a point inside meets the border; its end when it doesn't.</summary>
    public static Vector3 Hold(Vector3 from, Vector3 to, float half)
    {
        var way = to - from;
        var met = from + way * MathF.Min(1, MathF.Min(Share(from.X, way.X), Share(from.Z, way.Z)));
        return new Vector3(Math.Clamp(met.X, -half, half), met.Y, Math.Clamp(met.Z, -half, half));

        float Share(float at, float by) => by == 0 ? 1 : (MathF.CopySign(half, by) - at) / by;
    }
}
