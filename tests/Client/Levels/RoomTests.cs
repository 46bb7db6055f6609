using Jq.Game;
using Mox.Share;

namespace Nerrin.Client.Tests.Levels;

public sealed class RoomTests : IDisposable
{
    public RoomTests() => GameLoop.Reset();
    public void Dispose() => Mox.Boot.TakeDown();

    static RoomMgr Rooms => RoomMgr.Instance;

    /// <summary>A room 4 wide, 3 high and 6 deep, around the origin.</summary>
    static SceneRoom Room(RoomType type)
    {
        var room = new SceneObject("room").AddComponent<SceneRoom>();
        room.type = type;
        room.Object.AddComponent<BoxCollider>().Size = new Vector3(4, 3, 6);
        Rooms.Add(room);
        return room;
    }

    static bool Walk(Vector3 from, Vector3 to)
    {
        Rooms.SetStartPosition(from);
        if (Rooms.HitRoom(from, to, out var room) == HitRoomType.None) return false;
        room!.EnterRoom();
        return true;
    }

    [Theory]
    [InlineData(RoomType.Cube, 0, 0, 4, 0, 0, 2, true)]
    [InlineData(RoomType.Cube, -3, 0, 1, -1, 0, 1, true)]
    [InlineData(RoomType.Cube, 0, 0, -2, 0, 0, -4, false)] // out
    [InlineData(RoomType.Cube, 0, 3, 0, 0, 0, 0, false)] // from above
    [InlineData(RoomType.Cube, 0, 1.5f, 4, 0, 1.5f, 2, true)] // on the edge
    [InlineData(RoomType.Cube, 2.1f, 0, 4, 2.1f, 0, 2, false)]
    [InlineData(RoomType.Cube, 0, 0, 4, 0, 0, 3, false)] // up to the face
    [InlineData(RoomType.SingleSidePlane, 0, 0, 1, 0, 0, -1, true)]
    [InlineData(RoomType.SingleSidePlane, 0, 0, -1, 0, 0, 1, false)]
    [InlineData(RoomType.BothSidePlane, 0, 0, -1, 0, 0, 1, true)]
    [InlineData(RoomType.BothSidePlane, -1, 0, 0, 1, 0, 0, false)] // along it
    public void A_room_is_entered_according_to_its_type(RoomType type, float x, float y, float z, float toX, float toY, float toZ, bool enters)
    {
        Room(type);
        Assert.Equal(enters, Walk(new(x, y, z), new(toX, toY, toZ)));
    }

    [Fact]
    public void Small_steps_add_up_entries_run_out_and_a_removed_room_is_not_found()
    {
        var room = Room(RoomType.BothSidePlane);
        Rooms.SetStartPosition(new(0, 0, 0.05f));
        Assert.Equal([HitRoomType.None, HitRoomType.None, HitRoomType.Enter], new[] { -0.03f, -0.11f, -0.19f }.Select(z => Rooms.HitRoom(default, new(0, 0, z), out _)));

        room.triggerCount = 2;
        Assert.Equal([true, true, false], Enumerable.Range(0, 3).Select(_ => Walk(Vector3.UnitZ, -Vector3.UnitZ)));
        room.isInfinite = true;
        Assert.True(Walk(Vector3.UnitZ, -Vector3.UnitZ));
        Assert.Same(room, Rooms.Find("room"));

        room.Object.DestroyNow();
        Assert.Null(Rooms.Find("room"));
        Assert.False(Walk(Vector3.UnitZ, -Vector3.UnitZ));
    }

    [Fact]
    public void A_door_shows_its_change_for_as_long_as_it_lasts_and_lets_units_through_after_its_delay()
    {
        var door = new SceneObject("door").AddComponent<SceneDoorController>();
        Transform Piece() => new SceneObject("piece", door.Transform).Transform;
        (door.doorCollider, door.doorLockState, door.doorLockToOpen, door.doorOpenState, door.doorCloseState) = (Piece(), Piece(), Piece(), Piece(), Piece());
        var bar = door.doorCollider.Object.AddComponent<BoxCollider>();
        door.doorLockToOpen.Object.AddComponent<ParticleSystem>().Life = new Vector2(1, 2);
        door.SetDoorState(DoorState.Locked, isPlayAni: false);
        door.delayTime = 0.5f;
        Expect(door.doorLockState, blocks: true);

        door.SetDoorState(DoorState.Open, isPlayAni: true);
        Expect(door.doorLockToOpen, blocks: true, after: 0.4f);
        Expect(door.doorLockToOpen, blocks: false, after: 1.4f);
        Expect(door.doorOpenState, blocks: false, after: 0.4f);
        door.SetDoorState(DoorState.OneWay, isPlayAni: true);
        Expect(door.doorOpenState, blocks: true, after: 0.7f);
        door.SetDoorState(DoorState.Closed, isPlayAni: true);
        Expect(door.doorCloseState, blocks: true);

        void Expect(Transform shown, bool blocks, float after = 0)
        {
            for (var time = 0f; time < after; time += 0.02f) GameLoop.RunFrame(0.02f);
            Assert.Equal([shown], door.Transform.Children.Skip(1).Where(piece => piece.Object.ActiveSelf));
            Assert.Equal(blocks, bar.Enabled);
        }
    }
}
