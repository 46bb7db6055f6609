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

    internal Block Block => new(LeastX, LeastZ, MostX, MostZ);

    /// <summary>One that is laid while he builds, or over his head, has never been down.</summary>
    public override void Start() => lifted = GivesWay ? 1 : 0;

    bool GivesWay => HeroIsInside() || BuildModeMgr.Instance is { InBuildMode: true, EnterShareMode: false };

    public override void LateStep()
    {
        if (!Model.Alive()) return;
        var stands = Block.IsClosedIn();
        lifted = Math.Clamp(lifted + (GivesWay ? Clock.Delta : -Clock.Delta) / LiftSeconds, 0, 1);
        Model.SetActive(stands && lifted < 1);
        Model.Transform.LocalPosition = new Vector3(0, LiftHeight * lifted * lifted, 0);
    }

    bool HeroIsInside()
    {
        if (GameDataMgr.Instance.myPlayerUnit is not { IsDestroy: false } hero) return false;
        var cell = BuildingUtils.GetGridPtFromHitPt(hero.LocalPosition);
        return cell.X >= LeastX && cell.X <= MostX && cell.Z >= LeastZ && cell.Z <= MostZ;
    }
}
