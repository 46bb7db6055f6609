using Mox.Build;

namespace Mox.Manager.Collision;

// What stands: pieces of the house, furniture, resources.
partial class CollisionManager
{
    /// <summary>Pieces are numbered apart from furniture and resources; this keeps their keys apart.</summary>
    const ulong Piece = 1UL << 32;

    readonly Dictionary<ulong, CollisionStaticElementBase> staticElements = [];

    // TODO GatherRes, Furniture: AddStaticElement and UpdateStaticElement of these; their keys are plain ids

    /// <summary>Floors lie flat and get none.</summary>
    public void AddStaticElement(uint buildingId, Building building)
    {
        var key = Piece | buildingId;
        if (staticElements.ContainsKey(key)) LogUtils.Debug($"StaticElement already Added! globalId = {buildingId}");
        else if (Make(key, building) is { } element) staticElements.Add(key, element);
    }

    /// <summary>The piece was moved or became another one.</summary>
    public void UpdateStaticElement(uint buildingId, Building building)
    {
        var key = Piece | buildingId;
        if (staticElements.ContainsKey(key) && Make(key, building) is { } element) staticElements[key] = element;
    }

    public void RemoveStaticElement(uint globalId) => staticElements.Remove(globalId);
    public void RemoveStaticElementForBuilding(uint buildingId) => staticElements.Remove(Piece | buildingId);

    public void LogCurrentStaticElements()
    {
        LogUtils.Debug("LogCurrentStaticElements begin");
        foreach (var key in staticElements.Keys) LogUtils.Debug(key);
        LogUtils.Debug("LogCurrentStaticElements end");
    }

    static CollisionStaticElementBase? Make(ulong key, Building building)
    {
        var data = building.GetBuildingData;
        var side = (BUILDING_SIDE)data.side;
        if (side == BUILDING_SIDE.BOTTOM) return null;
        if (ItemConfig.GetConfig((uint)data.itemId) is not { } item) LogUtils.Error("ItemConfig not found, ID =", data.itemId);
        else if (BuildingConfig.GetConfig(item.RelatedId) is not { } row) LogUtils.Error("BuildingConfig not found, ID =", item.RelatedId);
        else return Make(key, row, building.GetPosition(data.x, data.z, side), side is BUILDING_SIDE.FRONT or BUILDING_SIDE.BACK ? 0 : 90);
        return null;
    }

    /// <summary>A shape without a size blocks nothing, and there is none.</summary>
    static CollisionStaticElementBase? Make(ulong key, GeneralBuildingConfig row, Vector3 at, int rotation)
    {
        if (row.CollisionType is not (1 or 2))
        {
            var centre = new Vector3(at.X + row.OffsetX, 0, at.Z + row.OffsetZ);
            return row.CollisionRadius > 0 ? new CollisionStaticElementCircle(key) { Radius = row.CollisionRadius, Position = centre } : null;
        }
        if (row.CollisionX <= 0 || row.CollisionZ <= 0) return null;
        if (row.CollisionType == 1)
        {
            var rectangle = new CollisionStaticElementRectangle(key) { Position = at };
            rectangle.SetRect(row.OffsetX, row.OffsetZ, row.CollisionX, row.CollisionZ, rotation);
            return rectangle;
        }
        var edge = new CollisionStaticElementRectangleEdge(key) { Position = at };
        edge.SetRect(row.OffsetX, row.OffsetZ, row.CollisionX, row.CollisionZ, rotation, row.DisLeft, row.DisRight, row.IsDoor);
        return edge;
    }
}
