namespace Mox.Manager;

/// <summary>All placed objects of the scene, by the number that each has among units and objects.</summary>
public sealed class FurnitureAndBuildingMgr : Singleton<FurnitureAndBuildingMgr>
{
    public readonly Dictionary<long, BuildingBase> _allFurnitureAndBuildings = [];

    /// <summary>Adds an object, if the server has given it a number.</summary>
    public void Add(BuildingBase building)
    {
        var id = building.GetGlobalId();
        if (id > 0 && !_allFurnitureAndBuildings.TryAdd(id, building))
            LogUtils.Error($"two pieces of this home have the number {id}");
    }

    public void Remove(long globalId) => _allFurnitureAndBuildings.Remove(globalId);
    public BuildingBase? GetBuilding(long globalId) => _allFurnitureAndBuildings.GetValueOrDefault(globalId);

    /// <summary>
    /// How many objects of that item stand in the player's own home, not counting those that he holds or that the server hasn't placed yet.
    /// </summary>
    public int CountStanding(int itemId) =>
        WorldMapMgr.Instance.IsInNeighborHome() ? 0 : _allFurnitureAndBuildings.Values.Count(placed => placed.GetItemId() == itemId);

    IEnumerable<BuildingBase> Harmed => _allFurnitureAndBuildings.Values.Where(placed => placed.GetRepairNeedItems() != null);

    public int HarmedCount => Harmed.Count();

    /// <summary>What it costs to repair everything that is damaged: item ids with counts.</summary>
    public Dictionary<int, int> GetRepairNeedItems() => ItemCounts.Sum(Harmed.SelectMany(placed => placed.GetRepairNeedItems()!));

    public void RepairAll()
    {
        foreach (var placed in Harmed.ToArray()) BuildModeMgr.Instance.Repair(placed.GetGlobalId());
    }

    public void RemoveFromMap()
    {
        _allFurnitureAndBuildings.Clear();
        FurnitureMgr.Instance.RemoveFromMap();
        BuildingManager.Instance.RemoveFromMap();
        BuildingBlueprintMgr.Instance.RemoveFromMap();
    }
}
