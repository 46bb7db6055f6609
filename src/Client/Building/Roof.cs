namespace Mox.Build;

/// <summary>
/// A roof over a block of cells, which shows as long as the room below it is closed. It lifts and vanishes while the hero is in that room, while the player is
/// building, and when the roof or a wall below it hides the hero.
/// </summary>
public sealed class Roof : Component
{
    const float LiftSeconds = 0.22f, LiftHeight = 2.5f, Overhang = 0.4f, Slope = 0.8f;

    public int LeastX, LeastZ, MostX, MostZ;
    public SceneObject? Model;

    static readonly HashSet<Roof> all = [];

    /// <summary>0 while the roof lies on the walls, 1 when it is gone.</summary>
    float lifted;
    /// <summary>The space that the roof takes up when it lies on the walls: a lower, wide box and an upper, narrow one.</summary>
    Bounds eaves, ridge;

    internal Block Block => new(LeastX, LeastZ, MostX, MostZ);

    internal Room Room { get => field ??= new Room([.. Block.Cells()]); set; }

    /// <summary>A roof that is created while the player is building, or over the hero's head, starts out lifted, so that nobody sees it rise.</summary>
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

    /// <summary>Whether the walls of a closed room separate the hero from the place.</summary>
    internal static bool IsBetweenHeroAnd(Vector3 place)
    {
        foreach (var roof in all)
            if (roof.Room.Covers(place) != roof.HeroIsInside() && roof.Room.IsClosedIn()) return true;
        return false;
    }

    bool GivesWay => HeroIsInside() || ClearView.HasLowered(Room) || ClearView.IsHiddenBy(eaves) || ClearView.IsHiddenBy(ridge) || BuildModeMgr.Instance is { InBuildMode: true, EnterShareMode: false };

    public override void LateStep()
    {
        if (!Model.Alive()) return;
        var stands = Room.IsClosedIn();
        lifted = Math.Clamp(lifted + (GivesWay ? Clock.Delta : -Clock.Delta) / LiftSeconds, 0, 1);
        Model.SetActive(stands && lifted < 1);
        Model.Transform.LocalPosition = new Vector3(0, LiftHeight * lifted * lifted, 0);
    }

    bool HeroIsInside() => Data.myPlayerUnit is { IsDestroy: false } hero && Room.Covers(hero.LocalPosition);
}
