namespace Mox.AI;

/// <summary>An NPC who wanders about his zone, and turns to face his target.</summary>
/// <param name="actionZone">The zone's limits: least and greatest x, then least and greatest z.</param>
public sealed class NpcAI(BaseUnit self, NormalNpcConfig row, float[]? actionZone)
    : PatrolAI(self, EnemyAIConfig.GetConfig(row.BehaviourId), row.WalkSpeed)
{
    public void SetTarget(BaseUnit? unit)
    {
        if (unit != null && !CheckHaveTarget()) Target = unit;
    }

    public void ClearTarget() => Target = null;

    public bool CheckHaveTarget()
    {
        if (Target is { IsDead: false }) return true;
        ClearTarget();
        return false;
    }

    public void TurnToTarget()
    {
        if (Target is { CanUseRes: true } && Self.CanUseRes) Self.ForceChangeFaceDirection(Target.LocalPosition);
    }

    protected override Vector3? ChoosePoint(EnemyAIConfig enemyAI)
    {
        var reach = enemyAI.PatrolRadius;
        if (reach < judgeArriveOffset || actionZone is not [var minX, var maxX, var minZ, var maxZ]) return null;
        if (minX > maxX || minZ > maxZ)
        {
            LogUtils.Error($"{Self}: its 'ActionZone' must be the lowest and highest x, then the lowest and highest z, not {minX}, {maxX}, {minZ}, {maxZ}");
            return null;
        }
        return new Vector3(Near(minX, maxX, Self.LocalPosition.X), 0, Near(minZ, maxZ, Self.LocalPosition.Z));

        // If furniture was placed where he stood, it may have pushed him out of his zone. He then returns to its edge.
        float Near(float min, float max, float at) => Chance.Between(Math.Clamp(at - reach, min, max), Math.Clamp(at + reach, min, max));
    }
}
