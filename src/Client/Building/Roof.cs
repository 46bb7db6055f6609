namespace Mox.Build;

/// <summary>
/// Scenery that covers a block of cells for as long as walls close in the room of which it is a part. When the hero comes in or builds, or it hides him, it lifts and is gone.
/// </summary>
public sealed class Roof : Component
{
    const float LiftSeconds = 0.22f, LiftHeight = 2.5f, Overhang = 0.4f, Slope = 0.8f;

    /// <summary>The cells at two opposite corners.</summary>
    public int LeastX, LeastZ, MostX, MostZ;
    public SceneObject? Model;

    static readonly HashSet<Roof> all = [];

    /// <summary>0 on the walls, 1 gone.</summary>
    float lifted;
    /// <summary>What it takes up on the walls, as two steps.</summary>
    Bounds eaves, ridge;

    internal Block Block => new(LeastX, LeastZ, MostX, MostZ);

    /// <summary>The block itself, unless it is told otherwise.</summary>
    internal Room Room { get => field ??= new Room([.. Block.Cells()]); set; }

    /// <summary>One that is laid while he builds, or over his head, has never been down.</summary>
    public override void Start()
    {
        var middle = BuildingUtils.GetWorldPointByGridPt(LeastX, LeastZ, 0, Block.Width, Block.Depth);
        var half = new Vector3(Block.Width, 0, Block.Depth) * GameConfig.GridLength / 2;
        var steep = Math.Min(half.X, half.Z) * Slope;
        eaves = Lying(half + new Vector3(Overhang), steep / 2);
        ridge = Lying(half / 2, steep);
        lifted = GivesWay ? 1 : 0;

        Bounds Lying(Vector3 half, float height) =>
            new(middle - half with { Y = -ClearView.WallHeight }, middle + half with { Y = ClearView.WallHeight + height });
    }

    public override void OnEnable() => all.Add(this);
    public override void OnDisable() => all.Remove(this);

    /// <summary>It lies in a closed room, and the hero doesn't.</summary>
    internal static bool Shelters(Vector3 place)
    {
        foreach (var roof in all)
            if (roof.Room.Covers(place) && !roof.HeroIsInside() && roof.Room.IsClosedIn()) return true;
        return false;
    }

    bool GivesWay => HeroIsInside() || ClearView.IsHiddenBy(eaves) || ClearView.IsHiddenBy(ridge) || BuildModeMgr.Instance is { InBuildMode: true, EnterShareMode: false };

    public override void LateStep()
    {
        if (!Model.Alive()) return;
        var stands = Room.IsClosedIn();
        lifted = Math.Clamp(lifted + (GivesWay ? Clock.Delta : -Clock.Delta) / LiftSeconds, 0, 1);
        Model.SetActive(stands && lifted < 1);
        Model.Transform.LocalPosition = new Vector3(0, LiftHeight * lifted * lifted, 0);
    }

    bool HeroIsInside() => GameDataMgr.Instance.myPlayerUnit is { IsDestroy: false } hero && Room.Covers(hero.LocalPosition);
}
