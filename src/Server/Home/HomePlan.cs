using System.Collections.Generic;
using System.Linq;

namespace Nerrin.Server;

/// <summary>What may stand where in a player's home. Each edge of a cell belongs to the cell beyond it as well.</summary>
sealed class HomePlan(GameRules rules, Account owner)
{
    const int Front = 1, Right = 2, Back = 3, Left = 4;

    /// <param name="id">The piece that is moved, 0 for a new one.</param>
    public bool Fits(Placeable piece, int id, int x, int z, int side)
    {
        if (side is < 0 or > Left || piece.Kind == PlaceableKind.Floor != (side == 0)) return false;
        var place = Edge(x, z, side);
        if (owner.Buildings.Exists(b => b.buildingId != id && Edge(b.x, b.z, b.side) == place)) return false;
        if (side == 0)
        {
            if (!IsInside(x, z)) return false;
            // On its own cell it stays where it is; from another one nothing may be left behind.
            return owner.Buildings.Find(b => b.buildingId == id) is not { } old || (old.x, old.z) == (x, z) || IsBare(old.x, old.z) && FurnitureAt(x, z) == 0;
        }
        var cells = new[] { (X: x, Z: z), Beyond(x, z, side) };
        if (FurnitureAt(cells[0].X, cells[0].Z) is not 0 and var across && across == FurnitureAt(cells[1].X, cells[1].Z)) return false;
        return cells.Any(cell => piece.Kind == PlaceableKind.Fence ? IsInside(cell.X, cell.Z) : FloorAt(cell.X, cell.Z) != 0);
    }

    /// <summary>A floor carries what stands on it.</summary>
    public bool CanLeave(response.PlayerBuilding piece) => piece.side != 0 || IsBare(piece.x, piece.z);

    public bool FurnitureFits(Placeable furniture, int id, int x, int z, int rotation)
    {
        var cells = Footprint(furniture, x, z, rotation).ToHashSet();
        return cells.All(cell => IsInside(cell.X, cell.Z) && FurnitureAt(cell.X, cell.Z) is var there && (there == 0 || there == id) && furniture.Grounds.Contains(FloorAt(cell.X, cell.Z)))
            && !owner.Buildings.Exists(b => b.side != 0 && cells.Contains((b.x, b.z)) && cells.Contains(Beyond(b.x, b.z, b.side)));
    }

    bool IsInside(int x, int z) => x >= rules.FirstCell && x <= rules.LastCell && z >= rules.FirstCell && z <= rules.LastCell;
    bool IsBare(int x, int z) => FurnitureAt(x, z) == 0 && !owner.Buildings.Exists(b => b.side != 0 && ((b.x, b.z) == (x, z) || Beyond(b.x, b.z, b.side) == (x, z)));
    int FloorAt(int x, int z) => owner.Buildings.Find(b => b.side == 0 && (b.x, b.z) == (x, z))?.itemId ?? 0;

    int FurnitureAt(int x, int z) => owner.Furniture
        .Find(f => rules.Placeables.TryGetValue(f.itemId, out var kind) && Footprint(kind, f.x, f.z, f.rotation).Contains((x, z)))?.furnitureId ?? 0;

    static IEnumerable<(int X, int Z)> Footprint(Placeable furniture, int x, int z, int rotation)
    {
        var (width, length) = rotation % 180 == 0 ? (furniture.Width, furniture.Length) : (furniture.Length, furniture.Width);
        return from dx in Enumerable.Range(0, width) from dz in Enumerable.Range(0, length) select (x + dx, z + dz);
    }

    static (int X, int Z) Beyond(int x, int z, int side) =>
        side switch { Front => (x, z - 1), Right => (x + 1, z), Back => (x, z + 1), Left => (x - 1, z), _ => (x, z) };

    /// <summary>One name for each edge.</summary>
    static (int, int, int) Edge(int x, int z, int side) =>
        side switch { Right => (x + 1, z, Left), Back => (x, z + 1, Front), _ => (x, z, side) };
}
