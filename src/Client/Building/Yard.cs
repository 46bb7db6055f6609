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

    /// <summary>The middle of the place that the guide recommends for the first blueprint.</summary>
    public Transform? GoodSpot;

    static Yard? ofScene;

    HashSet<Vector3> blocked = [];

    public static bool IsFree(int x, int z, BUILDING_SIDE side) => ofScene.OrNull()?.blocked.Contains(new Vector3(x, z, (int)side)) != true;

    /// <summary>The cells that the guide recommends, while it asks the player to lay out a blueprint.</summary>
    internal static IEnumerable<Spot> RecommendedGround =>
        Controller.GuideController.Instance.GetCurrentGuideData() is { guideType: GoalKind.LayOut, configId: var plan } && ofScene.OrNull()?.GoodSpot.OrNull() is { } middle
            ? BuildingBlueprint.GroundOf(plan, middle.Position) : [];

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
        if (Growth == null || !TakeChange()) return;
        foreach (var plant in Growth.Children)
        {
            var cell = BuildingUtils.GetGridPtFromHitPt(plant.Position);
            plant.Object.SetActive(BuildingManager.Instance.IsPointSideEmpty((int)cell.X, (int)cell.Z, BUILDING_SIDE.BOTTOM));
        }
    }
}
