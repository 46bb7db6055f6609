namespace Mox.Build;

/// <summary>
/// An edge where a missing wall keeps a house from having a roof: the wall is in ruins, or it is the only one missing. A house that lacks more walls is still being
/// built. Where scenery rules out a wall, a house has no roof whatever the player does.
/// </summary>
readonly record struct Gap(int X, int Z, BUILDING_SIDE Side)
{
    const int MostMissing = 1;

    public Vector3 Middle => BuildingBlueprintMgr.Instance.GetCenterPosition(X, Z, (int)Side);

    /// <summary>The gap of each house that has one; of several, the one nearest to the camera.</summary>
    public static List<Gap> All()
    {
        var (least, most) = (BuildingUtils.GetMinGrid(), BuildingUtils.GetMaxGrid());
        var rooms = Room.All();
        HashSet<(int X, int Z)> seen = [];
        List<Gap> gaps = [];
        foreach (var cell in new Block(least, least, most, most).Cells())
        {
            if (!HasFloor(cell) || seen.Contains(cell) || rooms.Exists(room => room.Has(cell))) continue;
            gaps.AddRange(Around(cell, seen).OrderBy(gap => gap.Middle.Z).Take(1));
        }
        return gaps;
    }

    /// <summary>Walks over the floors of a house as if its ruined walls stood, and collects the gaps at its edges.</summary>
    static List<Gap> Around((int X, int Z) start, HashSet<(int X, int Z)> seen)
    {
        List<Gap> broken = [], missing = [];
        var ahead = new Stack<(int X, int Z)>([start]);
        seen.Add(start);
        while (ahead.TryPop(out var cell))
            foreach (var side in BuildingSides.Edges)
            {
                var beyond = (X: cell.X + side.StepX(), Z: cell.Z + side.StepZ());
                if (WallAt(cell, side) is { } wall)
                {
                    if (wall.GetHp() == 0) broken.Add(new(cell.X, cell.Z, side));
                }
                else if (!HasFloor(beyond)) missing.Add(new(cell.X, cell.Z, side));
                else if (seen.Add(beyond)) ahead.Push(beyond);
            }
        return missing.Count > MostMissing || missing.Exists(gap => !Yard.IsFree(gap.X, gap.Z, gap.Side)) ? [] : [.. broken, .. missing];
    }

    static Building? WallAt((int X, int Z) cell, BUILDING_SIDE side) =>
        BuildingManager.Instance.GetBuildingByGrid(cell.X, cell.Z, side) is { } piece && piece.GetBuildingType() is BUILDING_TYPE.WALL or BUILDING_TYPE.DOOR ? piece : null;

    static bool HasFloor((int X, int Z) cell) => !BuildingManager.Instance.IsPointSideEmpty(cell.X, cell.Z, BUILDING_SIDE.BOTTOM);
}
