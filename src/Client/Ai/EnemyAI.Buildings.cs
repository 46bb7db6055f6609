using Mox.Build;

namespace Mox.AI;

// Some enemies break down what stands in the home.
partial class EnemyAI
{
    static bool Stands(BuildingBase? building) => building != null && building.GetHp() > 0;
    static GeneralBuildingConfig? RowOf(BuildingBase building) =>
        ItemConfig.GetConfig((uint)building.GetItemId()) is { } item ? GeneralBuildingConfig.GetConfig(item.RelatedId) : null;

    /// <summary>Where the target stands; null when there is none to strike at.</summary>
    Vector3? BuildingPlace => IsSelfAlive && Stands(targetBuilding) ? targetBuilding!.GetBuildingGO()?.Transform.Position : null;

    /// <summary>The nearest that can be attacked.</summary>
    public bool CheckHasBuildingTarget()
    {
        if (!IsSelfAlive || enemyAICfg == null || attackBuildingSkillCfg == null) return false;
        if (Stands(targetBuilding)) return true;
        BuildingBase? nearest = null;
        var best = MathF.BitIncrement(enemyAICfg.ViewRadius);
        foreach (var building in FurnitureAndBuildingMgr.Instance._allFurnitureAndBuildings.Values)
        {
            if (building.GetBuildingGO() is not { } model || Vector3.Distance(Self.LocalPosition, model.Transform.Position) is var distance && distance >= best) continue;
            if (Stands(building) && RowOf(building) is { EnemyAttackAble: true }) (nearest, best) = (building, distance);
        }
        if (nearest == null) return false;
        targetBuilding = nearest;
        return true;
    }

    public bool CheckBuildingTargetAlive()
    {
        if (Stands(targetBuilding)) return true;
        targetBuilding = null;
        return false;
    }

    public bool CheckInAttackBuildingRange() => BuildingPlace is { } place && attackBuildingSkillCfg is { } skill && RowOf(targetBuilding!) is { } row
        && skill.Range >= Vector3.Distance(Self.LocalPosition, place) - row.CollisionRadius;

    public void AttackBuildingTarget() { if (BuildingPlace is { } place) Strike(attackBuildingSkillCfg, (ulong)targetBuilding!.GetGlobalId(), place); }
    public void MoveToBuildingTarget() { if (BuildingPlace is { } place) MoveTo(place, enemyCfg.RunSpeed); }
}
