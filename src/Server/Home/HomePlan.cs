namespace Nerrin.Server;

/// <summary>What may be built where in a player's home. A floor fills a cell; everything else stands on the edge between two cells.</summary>
sealed class HomePlan(GameRules rules, House house)
{
    const int Bottom = 0, Front = 1, Right = 2, Back = 3, Left = 4;
    const float WallThickness = 0.2f;

    /// <summary>The walls, doors and fences, as obstacles for heroes.</summary>
    public Scenery Walls => new([.. house.Pieces.Where(piece => piece.side != Bottom).Select(Obstacle)]);

    /// <param name="moved">The piece that is being moved; null for a new one.</param>
    public bool Fits(Placeable kind, PlayerBuilding? moved, int x, int z, int side)
    {
        var isFloor = kind.Kind == PlaceableKind.Floor;
        if (isFloor ? side != Bottom : side is < Front or > Left) return false;
        var spot = Spot(x, z, side);
        if (moved != null && Spot(moved) == spot) return true;
        if (ItemAt(x, z, side) != 0 || rules.Blocked.Contains((x, z, side))) return false;
        if (isFloor) return IsInside((x, z)) && FurnitureOn((x, z)) == null && (moved == null || CanLeave(moved));
        var beyond = Beyond(x, z, side);
        if (FurnitureOn((x, z)) is { } furniture && furniture == FurnitureOn(beyond)) return false;
        return kind.Kind == PlaceableKind.Fence ? IsInside((x, z)) || IsInside(beyond) : HasFloor((x, z)) || HasFloor(beyond);
    }

    /// <summary>Whether the furniture fits there: each of its cells is free and has a suitable floor, and no wall runs through it.</summary>
    public bool Fits(UserFurniture wish)
    {
        var floors = ItemCount.Entries(Furnishings.Row(wish.itemId)?.PlaceCond, 1).Select(floor => floor[0]).ToList();
        return Cells(wish).All(cell =>
            HasRoom(cell.X, cell.Z, Bottom) && floors.Contains(ItemAt(cell.X, cell.Z, Bottom)) && (FurnitureOn(cell) ?? wish).furnitureId == wish.furnitureId
            && (cell.X == wish.x || ItemAt(cell.X, cell.Z, Left) == 0) && (cell.Z == wish.z || ItemAt(cell.X, cell.Z, Front) == 0));
    }

    /// <summary>Whether there is a piece or furniture of that item there, or an upgraded one.</summary>
    public bool Stands(int item, int x, int z, int side) =>
        Upgrades.Serves(ItemAt(x, z, side), item)
        || side == Bottom && house.Furniture.Exists(thing => (thing.x, thing.z) == (x, z) && Upgrades.Serves(thing.itemId, item));

    static Scenery.Obstacle Obstacle(PlayerBuilding piece)
    {
        var (x, z, side) = Spot(piece);
        var (corner, half) = (new Vector2(x - 1, z - 1) * GameConfig.GridLength, new Vector2(WallThickness, GameConfig.GridLength) / 2);
        var along = side == Left ? Vector2.UnitY : Vector2.UnitX;
        return new(corner + along * half.Y, half.Length(), half, along);
    }

    /// <summary>Whether a body of that radius would be inside furniture.</summary>
    public bool HasFurniture(Vector2 at, float radius)
    {
        var (from, to) = (CellAt(at - new Vector2(radius)), CellAt(at + new Vector2(radius)));
        for (var x = from.X; x <= to.X; x++)
            for (var z = from.Z; z <= to.Z; z++)
                if (FurnitureOn((x, z)) != null) return true;
        return false;
    }

    /// <summary>Whether something may grow at that point: it must not have a floor, or be in front of a door or gate.</summary>
    /// <param name="isInTheWay">Whether heroes can't walk through it. Things that they can walk through, such as the water of the well, don't block doors.</param>
    public bool LetsGrow(Vector2 at, bool isInTheWay)
    {
        var cell = CellAt(at);
        return !HasFloor(cell)
            && !(isInTheWay && house.Pieces.Exists(piece => rules.Placeables.GetValueOrDefault(piece.itemId) is { IsDoor: true } && Borders(piece, cell)));
    }

    static (int X, int Z) CellAt(Vector2 point) => ((int)MathF.Ceiling(point.X / GameConfig.GridLength), (int)MathF.Ceiling(point.Y / GameConfig.GridLength));

    UserFurniture? FurnitureOn((int X, int Z) cell) => house.Furniture.Find(thing => Cells(thing).Contains(cell));

    static IEnumerable<(int X, int Z)> Cells(UserFurniture thing)
    {
        var (width, length) = Furnishings.Row(thing.itemId) is { } row ? (row.Width, row.Length) : (1, 1);
        if (thing.rotation % 180 != 0) (width, length) = (length, width);
        for (var i = 0; i < width * length; i++) yield return (thing.x + i % (int)width, thing.z + i / (int)width);
    }

    /// <summary>The item of the piece there; 0 for none.</summary>
    public int ItemAt(int x, int z, int side) => PieceAt(x, z, side)?.itemId ?? 0;

    public PlayerBuilding? PieceAt(int x, int z, int side) => house.Pieces.Find(piece => Spot(piece) == Spot(x, z, side));

    /// <summary>Whether the cell belongs to the home and has no scenery on it.</summary>
    public bool HasRoom(int x, int z, int side) => IsInside((x, z)) && !rules.Blocked.Contains((x, z, side));

    /// <summary>Whether a piece can be removed. A floor has to stay while there is something on it or on one of its edges.</summary>
    public bool CanLeave(PlayerBuilding piece) =>
        piece.side != Bottom || FurnitureOn((piece.x, piece.z)) == null && !house.Pieces.Exists(other => other.side != Bottom && Borders(other, (piece.x, piece.z)));

    bool IsInside((int X, int Z) cell) => IsInside(cell.X) && IsInside(cell.Z);

    bool IsInside(int row) => row >= rules.FirstCell && row <= rules.LastCell;

    bool HasFloor((int X, int Z) cell) => house.Pieces.Exists(piece => piece.side == Bottom && (piece.x, piece.z) == cell);

    static bool Borders(PlayerBuilding piece, (int X, int Z) cell) =>
        (piece.x, piece.z) == cell || Beyond(piece.x, piece.z, piece.side) == cell;

    /// <summary>The cell on the other side of an edge.</summary>
    static (int X, int Z) Beyond(int x, int z, int side) => side switch
    {
        Front => (x, z - 1),
        Right => (x + 1, z),
        Back => (x, z + 1),
        _ => (x - 1, z),
    };

    static (int X, int Z, int Side) Spot(PlayerBuilding piece) => Spot(piece.x, piece.z, piece.side);

    /// <summary>Gives each edge a single name, though it belongs to two cells.</summary>
    static (int X, int Z, int Side) Spot(int x, int z, int side) => side switch
    {
        Right => (x + 1, z, Left),
        Back => (x, z + 1, Front),
        _ => (x, z, side),
    };
}
