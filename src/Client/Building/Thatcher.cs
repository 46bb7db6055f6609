namespace Mox.Build;

/// <summary>Puts straw roofs on every room that the first house's roof doesn't cover, one for each rectangle of the room.</summary>
public sealed class Thatcher : HouseWatcher
{
    /// <summary>The length of the pattern's sides in cells, and how many times as high a roof may be at most.</summary>
    const float PatternCells = 2, Highest = 1.4f;

    public Roof? House;
    /// <summary>The inactive roof that is copied. The first child of its model is stretched to the room's size; its ridge runs along x.</summary>
    public Roof? Pattern;

    readonly List<Roof> roofs = [];

    public override void FrameStep()
    {
        if (Pattern == null || !TakeChange()) return;
        var wanted = Room.All().Where(room => !IsUnderTiles(room)).SelectMany(room => room.Blocks().Select(block => (Room: room, Block: block))).ToList();
        foreach (var roof in roofs.FindAll(roof => !wanted.Exists(part => part.Block == roof.Block)))
        {
            roofs.Remove(roof);
            roof.Object.Destroy();
        }
        foreach (var (room, block) in wanted)
        {
            if (roofs.Find(roof => roof.Block == block) is not { } roof) roofs.Add(roof = Cover(block));
            roof.Room = room;
        }
    }

    bool IsUnderTiles(Room room) => House?.Room is { } house && house.IsClosedIn() && House.Block.Cells().Any(room.Has);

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
