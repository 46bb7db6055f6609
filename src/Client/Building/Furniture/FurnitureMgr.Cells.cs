namespace Mox.Manager;

// Which cells furniture covers, and where more may stand.
partial class FurnitureMgr
{
    const string MustStandOn = "1000362", BareGround = "1000363";

    readonly Dictionary<int, int> _furniturePosIdDic = [];

    /// <summary>The cells that furniture covers: from its own cell towards +x and +z.</summary>
    static IEnumerable<(int X, int Z)> Footprint(int x, int z, int length, int width, int rotation)
    {
        var (alongX, alongZ) = rotation % 180 == 0 ? (width, length) : (length, width);
        for (var i = 0; i < alongX; i++)
            for (var j = 0; j < alongZ; j++) yield return (x + i, z + j);
    }

    public void ResetFurniturePosIdDic()
    {
        _furniturePosIdDic.Clear();
        foreach (var record in All.Select(furniture => furniture.userFurniture))
            foreach (var (x, z) in Footprint(record.x, record.z, (int)(record.Row?.Length ?? 1), (int)(record.Row?.Width ?? 1), record.rotation))
            {
                var point = BuildingUtils.GetPointId(x, z);
                // Until the server has answered, two pieces of furniture may claim the same cell. The server will refuse one of them.
                if (!_furniturePosIdDic.TryAdd(point, record.furnitureId) && asked.Count == 0)
                    LogUtils.Error($"[FurnitureMgr] Repeated furniture pointId:{point}, x:{x}, z:{z}");
            }
    }

    public int GetFurnitureIdByGrid(int x, int z) => _furniturePosIdDic.GetValueOrDefault(BuildingUtils.GetPointId(x, z));

    /// <summary>Whether the cell belongs to the home and has neither furniture nor a resource on it.</summary>
    public bool IsOnePointEmpty(int x, int z) => IsFreeFor(0, x, z);

    bool IsFreeFor(int furnitureId, int x, int z)
    {
        var point = BuildingUtils.GetPointId(x, z);
        var isTaken = _furniturePosIdDic.TryGetValue(point, out var there) && (furnitureId <= 0 || there != furnitureId);
        return BuildingUtils.IsGridInMap(x, z) && !isTaken && GatherMgr.Instance.IsPointEmpty(point);
    }

    /// <param name="placeCond">The floors on which the furniture may stand; 0 is the bare ground.</param>
    /// <param name="isPlaceTip">Whether to tell the player when the furniture needs another floor.</param>
    public bool CheckCanPlace(Vector3 gridPt, int furnitureLength, int furnitureWidth, int rotation, List<int> placeCond, int furnitureId, bool isPlaceTip) =>
        isPlaceTip
            ? CheckCanPlaceExtend(gridPt, furnitureLength, furnitureWidth, rotation, placeCond, furnitureId, out _)
            : Fits(gridPt, furnitureLength, furnitureWidth, rotation, placeCond, furnitureId, out _);

    public bool CheckCanPlaceExtend(Vector3 gridPt, int furnitureLength, int furnitureWidth, int rotation, List<int> placeCond, int furnitureId, out bool isHasTips)
    {
        var fits = Fits(gridPt, furnitureLength, furnitureWidth, rotation, placeCond, furnitureId, out isHasTips);
        if (isHasTips) Held.Tip(MustStandOn, LanguageString.GetLang(ItemConfig.GetConfig((uint)placeCond.FirstOrDefault())?.Name ?? BareGround));
        return fits;
    }

    bool Fits(Vector3 gridPt, int length, int width, int rotation, List<int> floors, int furnitureId, out bool lacksFloor)
    {
        lacksFloor = false;
        foreach (var cell in Footprint((int)gridPt.X, (int)gridPt.Z, length, width, rotation))
            if (!Suits(cell, gridPt, floors, furnitureId, out lacksFloor)) return false;
        return true;
    }

    internal IEnumerable<Spot> Ground(Vector3 gridPt, int length, int width, int rotation, List<int> floors, int furnitureId) =>
        Footprint((int)gridPt.X, (int)gridPt.Z, length, width, rotation).Select(cell => Spot.Cell(cell.X, cell.Z, Suits(cell, gridPt, floors, furnitureId, out _)));

    bool Suits((int X, int Z) cell, Vector3 first, List<int> floors, int furnitureId, out bool lacksFloor)
    {
        var (house, (x, z)) = (BuildingManager.Instance, cell);
        lacksFloor = false;
        if (!IsFreeFor(furnitureId, x, z) || !Yard.IsFree(x, z, BUILDING_SIDE.BOTTOM)) return false;
        lacksFloor = !floors.Contains(house.GetBuildingByGrid(x, z, BUILDING_SIDE.BOTTOM)?.GetItemId() ?? 0);
        var isCrossed = x > first.X && !house.IsPointSideEmpty(x, z, BUILDING_SIDE.LEFT) || z > first.Z && !house.IsPointSideEmpty(x, z, BUILDING_SIDE.FRONT);
        return !lacksFloor && !isCrossed && !Data.GetIsHaveNpc(x, z);
    }
}
