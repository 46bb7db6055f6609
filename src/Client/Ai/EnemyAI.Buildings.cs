/*
 * Lets an enemy choose a building in sight, walk to it and strike it. CheckHasBuildingTarget fills
 * targetBuilding, which the other checks and actions then use. They look up its place anew on each
 * call, so a building without health or without an object stops counting at once.
 */
namespace Mox.AI;

// Some enemies attack the home's walls and furniture.
partial class EnemyAI
{
    /// <summary>
    /// A missing building gives null health, and null &gt; 0 is false, so the result is null then
    /// too.
    /// </summary>
    static Vector3? PlaceOf(BuildingBase? building) => building?.GetHp() > 0 ? building.GetBuildingGO()?.Transform.Position : null;

    bool HasBuildingTarget => PlaceOf(targetBuilding) != null;

    /// <summary>Whether there is a building to attack. The enemy keeps its current target, or takes the nearest in sight.</summary>
    public bool CheckHasBuildingTarget()
    {
        if (!IsSelfAlive || enemyAICfg == null || attackBuildingSkillCfg == null) return false;
        if (!HasBuildingTarget) targetBuilding = NearestBuilding(enemyAICfg.ViewRadius);
        return targetBuilding != null;
    }

    BuildingBase? NearestBuilding(float radius)
    {
        BuildingBase? nearest = null;
        var least = float.MaxValue;
        foreach (var building in FurnitureAndBuildingMgr.Instance._allFurnitureAndBuildings.Values)
        {
            if (PlaceOf(building) is not { } place) continue;
            var distance = DistanceTo(place);
            // A building exactly at the radius still counts, and of two equally near ones the
            // first one found stays.
            if (distance > radius || distance >= least || building.GeneralRow is not { EnemyAttackAble: true }) continue;
            nearest = building;
            least = distance;
        }
        return nearest;
    }

    public bool CheckBuildingTargetAlive()
    {
        if (!HasBuildingTarget) targetBuilding = null;
        return targetBuilding != null;
    }

    public bool CheckInAttackBuildingRange() =>
        IsSelfAlive && PlaceOf(targetBuilding) is { } place && targetBuilding!.GeneralRow is { } row
        && attackBuildingSkillCfg?.Range >= Reach.To(Self.LocalPosition, place, row.CollisionRadius);

    public void AttackBuildingTarget()
    {
        if (PlaceOf(targetBuilding) is { } place) Strike(attackBuildingSkillCfg, (ulong)targetBuilding!.GetGlobalId(), place);
    }

    public void MoveToBuildingTarget()
    {
        // With its own WayRound, this walk doesn't erase the path to the hero.
        if (IsSelfAlive && PlaceOf(targetBuilding) is { } place) MoveTo(place, enemyCfg.RunSpeed, waysToBuildings);
    }
}
