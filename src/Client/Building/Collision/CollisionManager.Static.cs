using ScopeType = Mox.Manager.Collision.CollisionStaticElementBase.ScopeType;

namespace Mox.Manager.Collision;

// Obstacles that stand still: pieces of the house, furniture, and resources such as trees.
partial class CollisionManager
{
    /// <summary>Added to the numbers of pieces of the house, to keep them apart from those of furniture and resources.</summary>
    const ulong Piece = 1UL << 32;

    readonly Dictionary<ulong, CollisionStaticElementBase> staticElements = [];

    internal IEnumerable<CollisionStaticElementBase> Standing => staticElements.Values;

    /// <summary>Adds a shape; null when that number has one already, or when the shape has no size.</summary>
    /// <param name="collideType">A <see cref="ScopeType"/>; any other number is a circle.</param>
    public CollisionStaticElementBase? AddStaticElement(ulong globalId, int collideType, float positionX, float positionZ,
        float offsetX, float offsetZ, float width, float height, float radius, int rotation, float disL, float disR, bool haveDoor)
    {
        if (staticElements.ContainsKey(globalId))
        {
            LogUtils.Debug($"StaticElement already Added! globalId = {globalId}");
            return null;
        }
        var at = new Vector3(positionX, 0, positionZ);
        switch ((ScopeType)collideType)
        {
            case ScopeType.Rectangle or ScopeType.RectangleEdge when width <= 0 || height <= 0:
                return null;
            case ScopeType.Rectangle:
                var rectangle = new CollisionStaticElementRectangle(globalId) { Position = at };
                rectangle.SetRect(offsetX, offsetZ, width, height, rotation);
                return staticElements[globalId] = rectangle;
            case ScopeType.RectangleEdge:
                var edge = new CollisionStaticElementRectangleEdge(globalId) { Position = at };
                edge.SetRect(offsetX, offsetZ, width, height, rotation, disL, disR, haveDoor);
                return staticElements[globalId] = edge;
            default:
                if (radius <= 0) return null;
                var centre = at + new Vector3(offsetX, 0, offsetZ);
                return staticElements[globalId] = new CollisionStaticElementCircle(globalId) { Position = centre, Radius = radius };
        }
    }

    public CollisionStaticElementBase? AddStaticElement(uint globalId, Furniture furniture)
    {
        var data = furniture.userFurniture;
        var at = BuildingUtils.GetWorldPointByGridPt(data.tmpX, data.tmpZ, data.itemId, data.GetCurrentRotation());
        return AddStaticElement(globalId, furniture, at, data.GetCurrentRotation());
    }

    CollisionStaticElementBase? AddStaticElement(ulong key, BuildingBase placed, Vector3 at, int rotation) =>
        Rows.Found(placed.Item, placed.GetItemId()) is { } item && Rows.Found(placed.GeneralRow, item.RelatedId) is { } row
            ? AddStaticElement(key, placed is BuildingDoor { IsLocked: true } ? (int)ScopeType.Rectangle : row.CollisionType, at.X, at.Z, row.OffsetX, row.OffsetZ,
                row.CollisionX, row.CollisionZ, row.CollisionRadius, rotation, row.DisLeft, row.DisRight, row.IsDoor)
            : null;

    public void UpdateStaticElement(uint globalId, Furniture furniture)
    {
        if (staticElements.Remove(globalId, out var old) && AddStaticElement(globalId, furniture) == null) staticElements[globalId] = old;
    }

    /// <summary>Does nothing, since a blueprint stops nobody.</summary>
    public CollisionStaticElementBase? AddStaticElement(uint globalId, BuildingBlueprint blueprint) => null;

    public CollisionStaticElementBase? AddStaticElement(uint globalId, Gather.GatherRes res)
    {
        var data = res.resource;
        if (Rows.Found(data.Row, data.configId) is not { } row) return null;
        return AddStaticElement(globalId, row.CollisionType, data.x, data.z, row.OffsetX, row.OffsetZ,
            row.CollisionX, row.CollisionZ, row.CollisionRadius, data.rotation, row.DisLeft, row.DisRight, haveDoor: false);
    }

    /// <summary>Adds a piece of the house. Floors get no shape, since units walk on them.</summary>
    public CollisionStaticElementBase? AddStaticElement(uint globalId, Building building)
    {
        var data = building.GetBuildingData;
        var side = (BUILDING_SIDE)data.side;
        return side == BUILDING_SIDE.BOTTOM ? null
            : AddStaticElement(Piece | globalId, building, building.GetPosition(data.x, data.z, side), side.RunsAlongX() ? 0 : 90);
    }

    /// <summary>Call this when a piece was moved or replaced. If the new one has no shape, the old shape stays.</summary>
    public void UpdateStaticElement(uint globalId, Building building)
    {
        if (!staticElements.Remove(Piece | globalId, out var old)) return;
        if (AddStaticElement(globalId, building) == null) staticElements[old.GlobalId] = old;
    }

    public void RemoveStaticElement(ulong globalId) => staticElements.Remove(globalId);
    public void RemoveStaticElementForBuilding(uint globalId) => staticElements.Remove(Piece | globalId);

    public void LogCurrentStaticElements()
    {
        LogUtils.Debug("LogCurrentStaticElements begin");
        foreach (var key in staticElements.Keys) LogUtils.Debug(key);
        LogUtils.Debug("LogCurrentStaticElements end");
    }
}
