namespace Mox.Build;

// The things that the blueprint needs, and how many of them stand.
partial class BuildingBlueprint
{
    public readonly List<SketchItem> NeedItems = [];
    public readonly Dictionary<int, SketchItemCondition> NeedConditions = [];

    static BuildingManager House => BuildingManager.Instance;
    static FurnitureMgr Furnishing => FurnitureMgr.Instance;

    void ReadSketch(SketchConfig sketch)
    {
        (Width, Length) = ((int)sketch.Length, (int)sketch.Width);
        NeedItems.AddRange((sketch.List ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries).Select(entry => new SketchItem(entry)));
        foreach (var (item, count) in NeedItems.CountBy(part => part.ItemId)) NeedConditions[item] = new() { ItemId = item, NeedCnt = count };
    }

    /// <summary>The cell and edge for each needed thing, if the blueprint lies at that place.</summary>
    IEnumerable<SketchItem> Parts(int x, int z, int rotation)
    {
        var center = GetCenterXZ(x, z);
        foreach (var part in NeedItems)
        {
            var cell = Nearest(GetRotateXZ(x + part.GridX, z + part.GridZ, (int)center.X, (int)center.Z, rotation % 360));
            yield return part with { GridX = cell.X, GridZ = cell.Z, Side = GetRotateSide(part.Side, rotation % 360) };
        }
    }

    IEnumerable<SketchItem> Parts() => Parts(BuidlingBlueprint.x, BuidlingBlueprint.z, BuidlingBlueprint.rotation);

    /// <summary>Counts again which of the needed things stand in their places, and lights them up.</summary>
    public bool InitConditions(bool showEffect)
    {
        foreach (var condition in NeedConditions.Values) condition.OwnCnt = 0;
        foreach (var part in Parts().Where(Stands))
        {
            NeedConditions[part.ItemId].OwnCnt++;
            Manager.ShowEffect(part.ItemId, part.GridX, part.GridZ, part.Side);
        }
        EventConstants.MESSAGE_BLUE_PRINT_CONDITION_CHANGE.Send();
        return true;
    }

    static bool Stands(SketchItem part) =>
        House.GetBuildingByGrid(part.GridX, part.GridZ, (BUILDING_SIDE)part.Side) is { } piece && Upgrades.Serves(piece.GetItemId(), part.ItemId)
        || Furnishing.GetFurnitureById(Furnishing.GetFurnitureIdByGrid(part.GridX, part.GridZ)) is { } furniture
        && (furniture.LastX, furniture.LastZ, 0) == (part.GridX, part.GridZ, part.Side) && Upgrades.Serves(furniture.LastItemId, part.ItemId);

    public bool IsContainXZ(int gridX, int gridZ)
    {
        var center = GetCenterXZ(LastX, LastZ);
        var (x, z) = Nearest(GetRotateXZ(gridX, gridZ, (int)center.X, (int)center.Z, -LastRotation));
        return x >= LastX - 1 && x <= LastX + Width && z >= LastZ - 1 && z <= LastZ + Length;
    }

    public bool IsMatchDrawingItem(int gridX, int gridZ, int side, int itemId) => PartFor(gridX, gridZ, side, itemId) != null;

    /// <summary>The part that the blueprint needs at that place, if the item will do for it; otherwise null.</summary>
    internal SketchItem? PartFor(int gridX, int gridZ, int side, int itemId)
    {
        var placed = new SketchItem { GridX = gridX, GridZ = gridZ, Side = side };
        var fromBeyond = ConverToSideToNeighbor(placed with { });
        return Parts().FirstOrDefault(part => part with { ItemId = 0 } is var place && (place == placed || place == fromBeyond) && Upgrades.Serves(itemId, part.ItemId));
    }

    /// <summary>Points on the ground where the blueprint still needs that item. For a wall, the point lies in its cell, beside its edge.</summary>
    internal IEnumerable<Vector3> PlacesFor(int itemId) =>
        from part in Parts()
        where Upgrades.Serves(itemId, part.ItemId) && !Stands(part)
        select Vector3.Lerp(GetCenterPosition(part.GridX, part.GridZ), Manager.GetCenterPosition(part.GridX, part.GridZ, part.Side), 0.8f);

    /// <summary>How far from the middle of the nearest cell a guest can still help to build.</summary>
    internal const float Reach = GatherMgr.ArmsLength + 1;

    /// <summary>The item that is to be built next; 0 if all stand.</summary>
    internal int NextItem => Parts().FirstOrDefault(part => !Stands(part))?.ItemId ?? 0;

    /// <summary>The middle of the cell that is nearest to the hero.</summary>
    internal Vector3 PlaceNear(Vector3 hero) =>
        Parts().Select(part => GetCenterPosition(part.GridX, part.GridZ)).MinBy(place => BaseUnitUtils.GetXZDistance(place, hero));

    /// <summary>Names an edge by the cell on its other side. Changes the given object.</summary>
    static SketchItem ConverToSideToNeighbor(SketchItem s)
    {
        var side = (BUILDING_SIDE)s.Side;
        (s.GridX, s.GridZ, s.Side) = (s.GridX + side.StepX(), s.GridZ + side.StepZ(), (int)side.Opposite());
        return s;
    }

    public void ChangeNeedCondition(BUILD_OPTION option, int itemId)
    {
        if (NeedConditions.GetValueOrDefault(itemId) is { } condition)
            condition.OwnCnt = Math.Max(0, condition.OwnCnt + (option is BUILD_OPTION.PLACE or BUILD_OPTION.REPAIR ? 1 : -1));
    }

    public List<SketchItemCondition> GetNeedConditionLst() =>
        [.. NeedConditions.Values.OrderByDescending(condition => ItemConfig.GetConfig((uint)condition.ItemId)?.Order ?? 0)];

    public override void AfterBuildSucess() => AfterPlacedSucess();

    public override void AfterPlacedSucess()
    {
        base.AfterPlacedSucess();
        foreach (var condition in NeedConditions.Values) condition.OwnCnt = 0;
        EventConstants.MESSAGE_BLUE_PRINT_CONDITION_CHANGE.Send();
    }

    public Dictionary<int, int> GetPartsRepairNeedItems() =>
        ItemCounts.Sum(Parts().Where(Stands).SelectMany(part => House.GetBuildingByGrid(part.GridX, part.GridZ, (BUILDING_SIDE)part.Side)?.GetRepairNeedItems() ?? []));

    /// <summary>Whether nothing at all stands on the ground that the blueprint would cover from that cell on.</summary>
    public bool CheckCanPlaceByBL(int sx, int sz, int side) =>
        Enumerable.Range(sx, Width).All(x => Enumerable.Range(sz, Length).All(z => !HasSomeThing(x, z) && IsBare(x, z)));

    public bool HasSomeThing(int x, int z) => !Furnishing.IsOnePointEmpty(x, z) || !House.IsPointSideEmpty(x, z, BUILDING_SIDE.BOTTOM);

    public bool CheckCanRemove() => Furnishing.IsOnePointEmpty(BuidlingBlueprint.x, BuidlingBlueprint.z) && IsBare(BuidlingBlueprint.x, BuidlingBlueprint.z);

    public bool CheckIsEmpty() => true;

    static bool IsBare(int x, int z) => Array.TrueForAll(BuildingSides.Edges, side => House.IsPointSideEmpty(x, z, side));
}
