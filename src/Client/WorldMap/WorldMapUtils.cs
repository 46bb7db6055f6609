namespace Mox.Utils;

/// <summary>The grid of cells on the map's ground. Cell (1, 1) begins at the origin.</summary>
public static class WorldMapUtils
{
    public const int worldSceneId = 11200002;

    public static int GetWorldSceneLength()
    {
        if (SceneConfig.GetConfig(worldSceneId) is { } scene) return (int)scene.FieldLength;
        LogUtils.Error($"the table Scene has no row {worldSceneId}, so the map has no size");
        return 0;
    }

    static int CellsAcross => GetWorldSceneLength() / (int)Math.Max(1, GameConfig.WorldGridLength);

    public static int GetMinGrid() => -CellsAcross / 2 + 1;
    public static int GetMaxGrid() => CellsAcross / 2;

    /// <summary>Reads the first cell of a list such as "3,-4;5,6".</summary>
    internal static bool TryReadCell(string? cells, out int gridX, out int gridZ)
    {
        gridX = gridZ = 0;
        return cells?.Split(';')[0].Split(',') is [var x, var z]
            && int.TryParse(x, CultureInfo.InvariantCulture, out gridX)
            && int.TryParse(z, CultureInfo.InvariantCulture, out gridZ);
    }

    public static bool IsGridInMap(int gridX, int gridZ, int length, int width)
    {
        if (length < 1 || width < 1) return false;
        int min = GetMinGrid(), max = GetMaxGrid();
        return gridX >= min && gridZ >= min && gridX - 1L + length <= max && gridZ - 1L + width <= max;
    }

    /// <summary>The centre of a block of cells, at the given height.</summary>
    public static Vector3 GetWorldPosByGrid(int gridX, int gridZ, int length, int width, float y) =>
        new((gridX - 1 + length * 0.5f) * GameConfig.WorldGridLength, y, (gridZ - 1 + width * 0.5f) * GameConfig.WorldGridLength);
}
