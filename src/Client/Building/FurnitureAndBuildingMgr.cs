using System.Linq;
using Mox.Build;

namespace Mox.Manager;

/// <summary>Everything placed in the scene, by the number it shares with units.</summary>
public sealed class FurnitureAndBuildingMgr : Singleton<FurnitureAndBuildingMgr>
{
    public readonly Dictionary<long, BuildingBase> _allFurnitureAndBuildings = [];

    /// <summary>What the server has not numbered yet stays out.</summary>
    public void Add(BuildingBase building)
    {
        var id = building.GetGlobalId();
        if (id > 0 && !_allFurnitureAndBuildings.TryAdd(id, building))
            LogUtils.Error("FurnitureAndBuildingMgr _allFurnitureAndBuildings has key : " + id);
    }

    public void Remove(long globalId) => _allFurnitureAndBuildings.Remove(globalId);
    public BuildingBase? GetBuilding(long globalId) => _allFurnitureAndBuildings.GetValueOrDefault(globalId);

    /// <summary>How many of that item stand in the player's own home. What he holds, or is still asking for, does not.</summary>
    public int CountStanding(int itemId) =>
        WorldMapMgr.Instance.IsInNeighborHome() ? 0 : _allFurnitureAndBuildings.Values.Count(placed => placed.GetItemId() == itemId);

    /// <summary>The scene is left, or will be sent anew.</summary>
    public void RemoveFromMap()
    {
        _allFurnitureAndBuildings.Clear();
        FurnitureMgr.Instance.RemoveFromMap();
        BuildingManager.Instance.RemoveFromMap();
        BuildingBlueprintMgr.Instance.RemoveFromMap();
    }
}
