namespace Mox.Build;

/// <summary>Knows where scenery leaves no room to build, and hides the grass and bushes that give way to floors.</summary>
public sealed class Yard : HouseWatcher
{
    /// <summary>
    /// The cells and edges that are blocked; z holds the side, and an edge is listed for both its cells. The packer works them out, and the
    /// server reads the same list.
    /// </summary>
    public Vector3[] Blocked = [];
    /// <summary>The children of this object are hidden where a floor lies.</summary>
    public Transform? Growth;

    /// <summary>The middle of the place that the guide recommends for the first blueprint. If the player has built there, the guide recommends another.</summary>
    public Transform? GoodSpot;
    /// <summary>The other places to recommend: the first of these that has room, or else the nearest free ground.</summary>
    public Vector3[] OtherSpots = [];

    static Yard? ofScene;

    HashSet<Vector3> blocked = [];

    public static bool IsFree(int x, int z, BUILDING_SIDE side) => ofScene.OrNull()?.blocked.Contains(new Vector3(x, z, (int)side)) != true;

    /// <summary>The cells that the guide recommends, while it asks the player to lay out a blueprint.</summary>
    internal static IEnumerable<Spot> RecommendedGround => ofScene.OrNull()?.GoodSpot.OrNull() is { } middle ? GroundAt(middle.Position) : [];

    /// <summary>The cells that the guide's blueprint would cover if its middle lay there; none while the guide asks for no blueprint.</summary>
    static IEnumerable<Spot> GroundAt(Vector3 middle) =>
        Controller.GuideController.Instance.GetCurrentGuideData() is { guideType: GoalKind.LayOut, configId: var plan } ? BuildingBlueprint.GroundOf(plan, middle) : [];

    public override void Awake()
    {
        (ofScene, blocked) = (this, [.. Blocked]);
        base.Awake();
    }

    public override void OnDestroy()
    {
        if (ofScene == this) ofScene = null;
        base.OnDestroy();
    }

    public override void LateStep()
    {
        if (GoodSpot != null && !HasRoom(GoodSpot.Position)) GoodSpot.Position = OtherRoom(GoodSpot.Position);
        if (Growth == null || !TakeChange()) return;
        foreach (var plant in Growth.Children)
        {
            var cell = BuildingUtils.GetGridPtFromHitPt(plant.Position);
            plant.Object.SetActive(BuildingManager.Instance.IsPointSideEmpty((int)cell.X, (int)cell.Z, BUILDING_SIDE.BOTTOM));
        }
    }

    static bool HasRoom(Vector3 middle) => GroundAt(middle).All(spot => BuildingUtils.GetGridPtFromHitPt(spot.Middle) is var cell && IsEmpty((int)cell.X, (int)cell.Z));

    static bool IsEmpty(int x, int z) => BuildingUtils.IsGridInMap(x, z) && FurnitureMgr.Instance.IsOnePointEmpty(x, z)
        && Enum.GetValues<BUILDING_SIDE>().All(side => IsFree(x, z, side) && BuildingManager.Instance.IsPointSideEmpty(x, z, side));

    Vector3 OtherRoom(Vector3 spot)
    {
        var (least, most) = (BuildingUtils.GetMinGrid(), BuildingUtils.GetMaxGrid());
        return OtherSpots.Concat(new Block(least, least, most, most).Cells().Select(cell => BuildingUtils.GetWorldPointByGridPt(cell.X, cell.Z, 0, 1, 1))
            .OrderBy(middle => Vector3.DistanceSquared(middle, spot))).FirstOrDefault(HasRoom, spot);
    }
}
