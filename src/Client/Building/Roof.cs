using Mox.Manager;

namespace Mox.Build;

/// <summary>
/// Scenery that covers a block of cells for as long as walls close it in. When the hero comes in or builds, it lifts and is gone.
/// </summary>
public sealed class Roof : Component
{
    const float LiftSeconds = 0.22f, LiftHeight = 2.5f;

    /// <summary>The cells at two opposite corners.</summary>
    public int LeastX, LeastZ, MostX, MostZ;
    public SceneObject? Model;

    /// <summary>0 on the walls, 1 gone.</summary>
    float lifted;

    public override void LateStep()
    {
        if (!Model.Alive()) return;
        var stands = IsClosedIn();
        lifted = Math.Clamp(lifted + (HeroIsInside() || BuildModeMgr.Instance is { InBuildMode: true, EnterShareMode: false } ? Clock.Delta : -Clock.Delta) / LiftSeconds, 0, 1);
        Model.SetActive(stands && lifted < 1);
        Model.Transform.LocalPosition = new Vector3(0, LiftHeight * lifted * lifted, 0);
    }

    bool HeroIsInside()
    {
        if (GameDataMgr.Instance.myPlayerUnit is not { IsDestroy: false } hero) return false;
        var cell = BuildingUtils.GetGridPtFromHitPt(hero.LocalPosition);
        return cell.X >= LeastX && cell.X <= MostX && cell.Z >= LeastZ && cell.Z <= MostZ;
    }

    bool IsClosedIn()
    {
        for (var x = LeastX; x <= MostX; x++)
            if (!Bears(x, LeastZ, BUILDING_SIDE.FRONT) || !Bears(x, MostZ, BUILDING_SIDE.BACK)) return false;
        for (var z = LeastZ; z <= MostZ; z++)
            if (!Bears(LeastX, z, BUILDING_SIDE.LEFT) || !Bears(MostX, z, BUILDING_SIDE.RIGHT)) return false;
        return true;
    }

    static bool Bears(int x, int z, BUILDING_SIDE side) =>
        BuildingManager.Instance.GetBuildingByGrid(x, z, side) is { } piece && piece.GetBuildingData.hp != 0
        && piece.GetBuildingType() is BUILDING_TYPE.WALL or BUILDING_TYPE.DOOR;
}
