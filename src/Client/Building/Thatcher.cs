using System.Linq;

namespace Mox.Build;

/// <summary>Gives a roof of straw to every rectangular room that the first house's roof does not cover.</summary>
public sealed class Thatcher : HouseWatcher
{
    /// <summary>Cells along each side of the pattern, and the most by which it grows in height.</summary>
    const float PatternCells = 2, Highest = 1.4f;

    public Roof? House;
    /// <summary>Inactive. The first child of its model is stretched; its ridge runs along x.</summary>
    public Roof? Pattern;

    readonly List<Roof> roofs = [];

    public override void FrameStep()
    {
        if (Pattern == null || !TakeChange()) return;
        var rooms = Rooms();
        foreach (var roof in roofs.FindAll(roof => !rooms.Remove(roof.Block)))
        {
            roofs.Remove(roof);
            roof.Object.Destroy();
        }
        roofs.AddRange(rooms.Select(Cover));
    }

    List<Block> Rooms()
    {
        List<Block> rooms = [];
        var (least, most) = (BuildingUtils.GetMinGrid(), BuildingUtils.GetMaxGrid());
        for (var x = least; x <= most; x++)
            for (var z = least; z <= most; z++)
                if (Block.RoomFrom(x, z) is { } room && !IsUnderTiles(room) && !rooms.Exists(room.Overlaps)) rooms.Add(room);
        return rooms;
    }

    bool IsUnderTiles(Block room) => House?.Block is { } house && house.Overlaps(room) && house.IsClosedIn();

    Roof Cover(Block room)
    {
        var roof = Pattern!.Object.Clone(Transform).GetComponent<Roof>()!;
        (roof.LeastX, roof.LeastZ, roof.MostX, roof.MostZ) = room;
        roof.Transform.Position = BuildingUtils.GetWorldPointByGridPt(room.LeastX, room.LeastZ, 0, room.Width, room.Depth);
        var (along, across) = (Math.Max(room.Width, room.Depth) / PatternCells, Math.Min(room.Width, room.Depth) / PatternCells);
        var straw = roof.Model!.Transform.GetChild(0);
        straw.LocalScale = new Vector3(along, Math.Min(across, Highest), across);
        straw.LocalEulerAngles = new Vector3(0, room.Depth > room.Width ? 90 : 0, 0);
        roof.Object.SetActive(true);
        return roof;
    }
}
