namespace Mox.Utils;

/// <summary>
/// The square of equal cells that the home stands on. Cell (x, z) covers the ground up to and including x and z times
/// the cell's length; the world's origin is the corner that the cells (0, 0) and (1, 1) share.
/// </summary>
public static class BuildingUtils
{
    static float Grid => GameConfig.GridLength;
    static int CellsPerSide => (int)(GameConfig.HomeLength / GameConfig.GridLength);

    public static int GetMinGrid() => -(CellsPerSide / 2) + 1;
    public static int GetMaxGrid() => CellsPerSide / 2;

    public static bool IsGridInMap(int gridX, int gridZ) => IsInRange(gridX) && IsInRange(gridZ);
    static bool IsInRange(int grid) => grid >= GetMinGrid() && grid <= GetMaxGrid();

    /// <summary>Whether the edge belongs to the home. One on the border does, whichever of its two cells names it.</summary>
    public static bool IsGridSideInMap(int gridX, int gridZ, BUILDING_SIDE side) =>
        IsGridInMap(gridX, gridZ) || IsGridInMap(gridX + side.StepX(), gridZ + side.StepZ());

    /// <summary>The cell on the other side of an edge; the cell itself where the home ends.</summary>
    public static (int X, int Z) GetOppositeGrid(int x, int z, BUILDING_SIDE side)
    {
        var beyond = (X: x + side.StepX(), Z: z + side.StepZ());
        return IsGridInMap(beyond.X, beyond.Z) ? beyond : (x, z);
    }

    public static int GetPointId(int gridX, int gridZ) => gridX * 1000 + gridZ;
    public static int GetPointId(Vector3 gridPt) => GetPointId((int)gridPt.X, (int)gridPt.Z);

    public static Vector3 GetGridPtFromHitPt(Vector3 hitPt) => new(MathF.Ceiling(hitPt.X / Grid), 0, MathF.Ceiling(hitPt.Z / Grid));

    /// <summary>The edge nearest to a point inside the cell, whose diagonals divide it into a triangle for each edge.</summary>
    public static BUILDING_SIDE GetGridSideFromHitPoint(Vector3 hitPt, int gridX, int gridZ)
    {
        // How far the point lies toward the left and the front edge, from 0 to 1.
        var left = gridX - hitPt.X / Grid;
        var front = gridZ - hitPt.Z / Grid;
        if (left is < 0 or > 1 || front is < 0 or > 1) LogUtils.Error($"the point {hitPt} isn't in the cell {gridX}, {gridZ}");
        if (left + front >= 1) return left <= front ? BUILDING_SIDE.FRONT : BUILDING_SIDE.LEFT;
        return left <= front ? BUILDING_SIDE.RIGHT : BUILDING_SIDE.BACK;
    }

    /// <summary>The middle of a thing that covers cells from the given one towards +x and +z.</summary>
    public static Vector3 GetWorldPointByGridPt(int gridX, int gridZ, int rotation, int width, int length)
    {
        if (rotation % 180 != 0) (width, length) = (length, width);
        return new Vector3((gridX - 0.5f + (width - 1) * 0.5f) * Grid, 0, (gridZ - 0.5f + (length - 1) * 0.5f) * Grid);
    }

    /// <summary>The middle of an item that begins at the given cell. Furniture has a width and a length, anything else covers one cell.</summary>
    public static Vector3 GetWorldPointByGridPt(int gridX, int gridZ, int itemId, int rotation)
    {
        var row = itemId < 1 ? null : ItemConfig.GetConfig((uint)itemId);
        var furniture = row == null ? null : FurnitureConfig.GetConfig(row.RelatedId);
        return GetWorldPointByGridPt(gridX, gridZ, rotation, (int)(furniture?.Width ?? 1), (int)(furniture?.Length ?? 1));
    }
}
