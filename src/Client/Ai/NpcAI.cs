namespace Mox.AI;

/// <summary>An NPC who wanders in his zone, and turns to his target.</summary>
/// <param name="actionZone">The zone in which he may wander: from and to in x, from and to in z.</param>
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
        var at = Self.LocalPosition;
        if (at.X < minX || at.X > maxX || at.Z < minZ || at.Z > maxZ)
            LogUtils.Error("当前npc位置不在限制范围内，AI巡逻坐标点计算可能有误！");
        minX = MathF.Max(minX, at.X - reach);
        maxX = MathF.Min(maxX, at.X + reach);
        minZ = MathF.Max(minZ, at.Z - reach);
        maxZ = MathF.Min(maxZ, at.Z + reach);
        if (minX >= maxX || maxZ <= minZ) LogUtils.Error("NpcAI计算出的巡逻取点范围有误！");
        return new Vector3(Chance.Between(minX, maxX), 0, Chance.Between(minZ, maxZ));
    }
}
