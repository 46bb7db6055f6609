namespace Mox.Build;

/// <summary>The cells that walls and doors close in, in whatever shape.</summary>
sealed class Room(HashSet<(int X, int Z)> cells)
{
    public static List<Room> All()
    {
        var (least, most) = (BuildingUtils.GetMinGrid(), BuildingUtils.GetMaxGrid());
        HashSet<(int X, int Z)> seen = [];
        List<Room> rooms = [];
        foreach (var cell in new Block(least, least, most, most).Cells())
        {
            if (seen.Contains(cell)) continue;
            HashSet<(int X, int Z)> cells = [.. Reach(cell, HasWall)];
            seen.UnionWith(cells);
            if (AreClosedIn(cells)) rooms.Add(new Room(cells));
        }
        return rooms;
    }

    /// <summary>Whether walls and doors close in the place.</summary>
    public static bool ClosesIn(Vector3 place) => AreClosedIn(Reach(CellOf(place), HasWall));

    /// <summary>The same, but with fences and gates as well.</summary>
    public static bool FencesIn(Vector3 place) => AreClosedIn(Reach(CellOf(place), HasPiece));

    /// <summary>Whether the only ways out of the place are doors. It may be a house, or a terrace with a fence that has no gate.</summary>
    public static bool IsLeftByDoors(Vector3 place) => AreClosedIn(Reach(CellOf(place), HasWallOrFence));

    /// <summary>Whether walls and doors close in the cells: none of them lies outside the yard.</summary>
    static bool AreClosedIn(IEnumerable<(int X, int Z)> cells) => cells.All(cell => BuildingUtils.IsGridInMap(cell.X, cell.Z));

    /// <summary>Finds all cells that can be reached from the start without crossing an edge that is shut. They include cells just outside the yard.</summary>
    static IEnumerable<(int X, int Z)> Reach((int X, int Z) start, Func<(int X, int Z), BUILDING_SIDE, bool> isShut)
    {
        HashSet<(int X, int Z)> seen = [start];
        var ahead = new Stack<(int X, int Z)>(seen);
        while (ahead.TryPop(out var cell))
        {
            yield return cell;
            if (!BuildingUtils.IsGridInMap(cell.X, cell.Z)) continue;
            foreach (var side in BuildingSides.Edges)
                if (!isShut(cell, side) && seen.Add(Beyond(cell, side))) ahead.Push(Beyond(cell, side));
        }
    }

    public bool IsClosedIn()
    {
        foreach (var cell in cells)
            foreach (var side in BuildingSides.Edges)
                if (!cells.Contains(Beyond(cell, side)) && !HasWall(cell, side)) return false;
        return true;
    }

    /// <summary>Whether the piece stands at an edge of one of the room's cells.</summary>
    public bool Touches(Building piece) =>
        piece.GetBuildingData is { x: var x, z: var z, side: var side } && (Has((x, z)) || Has(Beyond((x, z), (BUILDING_SIDE)side)));

    public bool Has((int X, int Z) cell) => cells.Contains(cell);

    public bool Covers(Vector3 place) => Has(CellOf(place));

    /// <summary>Divides the room into rectangles, the largest first.</summary>
    public List<Block> Blocks()
    {
        var left = cells.Order().ToList();
        List<Block> blocks = [];
        while (left.Count > 0)
        {
            var largest = (from least in left
                           from most in left
                           where most.X >= least.X && most.Z >= least.Z
                           let block = new Block(least.X, least.Z, most.X, most.Z)
                           orderby block.Width * block.Depth descending
                           select block).First(block => block.Cells().All(left.Contains));
            blocks.Add(largest);
            left.RemoveAll(largest.Cells().Contains);
        }
        return blocks;
    }

    /// <summary>
    /// Whether no wall stands between two places, so that the hero can reach from one to the other. He can also reach through a door and over a fence, and can reach a
    /// wall from both sides.
    /// </summary>
    public static bool CanReach(Vector3 from, Vector3 to)
    {
        const float Stride = 0.1f, HalfOfWall = 0.15f;
        var way = (to - from) with { Y = 0 };
        if (way.Length() <= HalfOfWall) return true;
        to = from + way * (1 - HalfOfWall / way.Length());
        var steps = 1 + (int)(way.Length() / Stride);
        var cell = CellOf(from);
        for (var i = 1; i <= steps; i++)
        {
            var next = CellOf(Vector3.Lerp(from, to, (float)i / steps));
            if (next == cell) continue;
            // Where four cells meet at a corner, the line takes a detour through a neighbouring cell, or it would miss the walls that meet there.
            var beside = (next.X, cell.Z);
            if (IsWalledOff(cell, beside) || IsWalledOff(beside, next)) return false;
            cell = next;
        }
        return true;
    }

    static bool IsWalledOff((int X, int Z) cell, (int X, int Z) neighbour)
    {
        foreach (var side in BuildingSides.Edges)
            if (Beyond(cell, side) == neighbour) return HasWall(cell, side) && BuildingManager.Instance.GetBuildingByGrid(cell.X, cell.Z, side) is not BuildingDoor;
        return false;
    }

    static (int X, int Z) CellOf(Vector3 place) => BuildingUtils.GetGridPtFromHitPt(place) is var cell ? ((int)cell.X, (int)cell.Z) : default;

    static (int X, int Z) Beyond((int X, int Z) cell, BUILDING_SIDE side) => (cell.X + side.StepX(), cell.Z + side.StepZ());

    static bool HasPiece((int X, int Z) cell, BUILDING_SIDE side) => !BuildingManager.Instance.IsPointSideEmpty(cell.X, cell.Z, side);

    static bool HasWallOrFence((int X, int Z) cell, BUILDING_SIDE side) =>
        BuildingManager.Instance.GetBuildingByGrid(cell.X, cell.Z, side) is { GetBuildingData.hp: not 0 } and not BuildingFence { IsGate: true };

    static bool HasWall((int X, int Z) cell, BUILDING_SIDE side) =>
        BuildingManager.Instance.GetBuildingByGrid(cell.X, cell.Z, side) is { } piece && piece.GetBuildingData.hp != 0
        && piece.GetBuildingType() is BUILDING_TYPE.WALL or BUILDING_TYPE.DOOR;
}
