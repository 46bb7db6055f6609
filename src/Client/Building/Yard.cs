namespace Mox.Build;

/// <summary>Where scenery leaves no room to build; and the small growth that gives way to floors.</summary>
public sealed class Yard : Component
{
    /// <summary>Cell and side; an edge is named from both its cells. The packer works them out, and the server reads the same.</summary>
    public Vector3[] Blocked = [];
    /// <summary>Its children are hidden where a floor lies.</summary>
    public Transform? Growth;

    static Yard? ofScene;

    HashSet<Vector3> blocked = [];
    bool floorsChanged;

    public static bool IsFree(int x, int z, BUILDING_SIDE side) => ofScene.OrNull()?.blocked.Contains(new Vector3(x, z, (int)side)) != true;

    public override void Awake()
    {
        (ofScene, blocked) = (this, [.. Blocked]);
        EventConstants.ADD_FURNITURE.Listen(Changed);
        EventConstants.REMOVE_FURNITURE.Listen(Changed);
    }

    public override void OnDestroy()
    {
        if (ofScene == this) ofScene = null;
        MessageManager.RemoveMessageListener(EventConstants.ADD_FURNITURE, Changed);
        MessageManager.RemoveMessageListener(EventConstants.REMOVE_FURNITURE, Changed);
    }

    void Changed(Message message) => floorsChanged = true;

    public override void LateStep()
    {
        if (!floorsChanged || Growth == null) return;
        floorsChanged = false;
        foreach (var plant in Growth.Children)
        {
            var cell = BuildingUtils.GetGridPtFromHitPt(plant.Position);
            plant.Object.SetActive(BuildingManager.Instance.IsPointSideEmpty((int)cell.X, (int)cell.Z, BUILDING_SIDE.BOTTOM));
        }
    }
}
