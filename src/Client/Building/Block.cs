using Mox.Manager;

namespace Mox.Build;

/// <summary>A rectangle of cells, by those at two opposite corners.</summary>
readonly record struct Block(int LeastX, int LeastZ, int MostX, int MostZ)
{
    public int Width => MostX - LeastX + 1;
    public int Depth => MostZ - LeastZ + 1;

    public bool Overlaps(Block other) => LeastX <= other.MostX && other.LeastX <= MostX && LeastZ <= other.MostZ && other.LeastZ <= MostZ;

    /// <summary>The room that has this cell in its front left corner, if walls close one in.</summary>
    public static Block? RoomFrom(int x, int z)
    {
        var room = new Block(x, z, x, z);
        while (Bears(room.MostX, z, BUILDING_SIDE.FRONT) && !Bears(room.MostX, z, BUILDING_SIDE.RIGHT)) room = room with { MostX = room.MostX + 1 };
        while (Bears(x, room.MostZ, BUILDING_SIDE.LEFT) && !Bears(x, room.MostZ, BUILDING_SIDE.BACK)) room = room with { MostZ = room.MostZ + 1 };
        return room.IsClosedIn() ? room : null;
    }

    public bool IsClosedIn()
    {
        for (var x = LeastX; x <= MostX; x++)
            if (!Bears(x, LeastZ, BUILDING_SIDE.FRONT) || !Bears(x, MostZ, BUILDING_SIDE.BACK)) return false;
        for (var z = LeastZ; z <= MostZ; z++)
            if (!Bears(LeastX, z, BUILDING_SIDE.LEFT) || !Bears(MostX, z, BUILDING_SIDE.RIGHT)) return false;
        return true;
    }

    static bool Bears(int x, int z, BUILDING_SIDE side) =>
        BuildingManager.Instance.GetBuildingByGrid(x, z, side) is { } piece && piece.GetBuildingData.hp != 0
        && piece.GetBuildingType() is BUILDING_TYPE.WALL or BUILDING_TYPE.DOOR;
}
