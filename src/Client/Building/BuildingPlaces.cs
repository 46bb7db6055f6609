namespace Mox.Build;

/// <summary>Which piece stands on the floor and on each edge of every cell. A wall is found from both cells that share its edge.</summary>
sealed class BuildingPlaces
{
    readonly Dictionary<(int X, int Z, BUILDING_SIDE Side), int> ids = [];

    public int this[int x, int z, BUILDING_SIDE side] => ids.GetValueOrDefault((x, z, side));

    public void Add(int id, int x, int z, BUILDING_SIDE side)
    {
        ids[(x, z, side)] = id;
        var beyond = BuildingUtils.GetOppositeGrid(x, z, side);
        if (beyond != (x, z)) ids[(beyond.X, beyond.Z, side.Opposite())] = id;
    }

    public void Remove(int id)
    {
        foreach (var (place, there) in ids) if (there == id) ids.Remove(place);
    }

    public void Clear() => ids.Clear();
}
