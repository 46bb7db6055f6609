using Mox.ZrTool;

namespace Mox.Share;

/// <summary>Finds the rooms of the level that the player's hero walks into.</summary>
public sealed class RoomMgr : Singleton<RoomMgr>
{
    /// <summary>The shortest distance, in metres, that is checked for rooms. The hero's shorter steps add up until they reach it.</summary>
    const float ShortestStep = 0.2f;
    const float Parallel = 0.01f;

    /// <summary>The tool that events use to control the camera, the hero and the effects.</summary>
    public IZrTool uxtool = new Q58ZrTool();

    readonly List<RoomCollider> roomList = [];
    Vector3 lastFrom;

    /// <summary>
    /// Adds a room. The room is as large as its box, which is then switched off so that it doesn't block anyone. A room without a box can't be entered by
    /// walking: events open it by its name.
    /// </summary>
    public void Add(SceneRoom room)
    {
        var box = room.GetComponent<BoxCollider>();
        box?.Enabled = false;
        roomList.Add(new RoomCollider(room, box));
    }

    /// <summary>Whether somebody who walks from one point to the other would come near a plate that carries him away.</summary>
    internal bool IsPlateNear(Vector2 from, Vector2 to, float clearance) => roomList.Exists(entry =>
        entry.Room.Alive() && entry.Box.Alive() && entry.Room.CarriesAway
        && Reach.Passing(new(entry.Box.Transform.Position.X, entry.Box.Transform.Position.Z), from, to) < new Vector2(entry.Box.Size.X, entry.Box.Size.Z).Length() / 2 + clearance);

    /// <summary>The plates that would carry the hero away now.</summary>
    internal IEnumerable<(Transform Place, Vector3 Middle, float Radius)> Plates =>
        from entry in roomList
        let box = entry.Box.OrNull()
        where box != null && entry.HasEntries && entry.Room is { enable: true, CarriesAway: true }
        select (box.Transform, box.Transform.Position with { Y = 0 }, Math.Min(box.Size.X, box.Size.Z) / 2);

    /// <summary>
    /// Call this in every frame. A plate even carries away a hero who hasn't walked onto it, since it may have appeared under him, or somebody may have pushed
    /// him there.
    /// </summary>
    internal void CarryAway(BaseUnit hero)
    {
        if (Data.IsRaidCompleted || EscalatorMove.Carries(hero)) return;
        SceneRoom? under = null;
        foreach (var entry in roomList)
        {
            var (room, box) = entry;
            if (!entry.HasEntries || !box.Alive() || !room.CarriesAway) continue;
            var isThere = room.enable && box.Bounds.Contains(hero.LocalPosition);
            if (isThere && !room.HasNoticedHero) under = room;
            room.HasNoticedHero &= isThere;
        }
        under?.EnterRoom();
    }

    public void SetStartPosition(Vector3 p) => lastFrom = p;

    /// <summary>Finds the first room that the hero has walked into since the last call.</summary>
    public HitRoomType HitRoom(Vector3 from, Vector3 to, out SceneRoom? room)
    {
        room = null;
        if (Vector3.Distance(to, lastFrom) <= ShortestStep) return HitRoomType.None;
        room = roomList.Find(entry => entry.HasEntries && entry.Raycast(lastFrom, to))?.Room;
        lastFrom = to;
        return room == null ? HitRoomType.None : HitRoomType.Enter;
    }

    /// <summary>Finds the room that the hero is standing in. The box of that room stays enabled.</summary>
    public HitRoomType StayRoom(Vector3 pos, out SceneRoom? room)
    {
        lastFrom = pos;
        foreach (var entry in roomList)
        {
            if (!entry.HasEntries || entry.Box is not { } box) continue;
            box.Enabled = box.Bounds.Contains(pos);
            if (!box.Enabled) continue;
            room = entry.Room;
            return HitRoomType.Stay;
        }
        room = null;
        return HitRoomType.None;
    }

    public SceneRoom? Find(string roomName) => roomList.Find(entry => entry.Room.Alive() && entry.Room.Name == roomName)?.Room;

    public void Clear()
    {
        roomList.Clear();
        lastFrom = Vector3.Zero;
    }

    /// <summary>
    /// Whether a ray hits a plane, and after how many metres (d). The ray starts at L0 in the direction L; the plane contains P0 and has the normal N. Only a
    /// two-sided plane can be hit from behind.
    /// </summary>
    public bool Raycast(Vector3 L0, Vector3 L, Vector3 P0, Vector3 N, RoomType type, out float d)
    {
        var dot = Vector3.Dot(L, N);
        var hits = dot <= -Parallel || type == RoomType.BothSidePlane && dot >= Parallel;
        d = hits ? Vector3.Dot(P0 - L0, N) / dot : 0;
        return hits;
    }
}

/// <summary>The shape of a room. Its middle is at the room's object, even if the box has a different centre.</summary>
sealed record RoomCollider(SceneRoom Room, BoxCollider? Box)
{
    const float NoWay = 0.01f;

    public bool HasEntries => Room.Alive() && (Room.isInfinite || Room.triggerCount >= 1);

    public bool Raycast(Vector3 from, Vector3 to)
    {
        var length = Vector3.Distance(from, to);
        if (!Box.Alive() || length < NoWay) return false;
        var (place, direction) = (Box.Transform, (to - from) / length);
        var size = Box.Size * place.LocalScale;
        if (Room.type != RoomType.Cube) return Crosses(place.Forward, 0, place.Right, size.X);
        return Crosses(place.Forward, size.Z / 2, place.Right, size.X) || Crosses(-place.Forward, size.Z / 2, place.Right, size.X)
            || Crosses(place.Right, size.X / 2, place.Forward, size.Z) || Crosses(-place.Right, size.X / 2, place.Forward, size.Z);

        bool Crosses(Vector3 normal, float outwards, Vector3 across, float width)
        {
            var middle = place.Position + normal * outwards;
            if (!RoomMgr.Instance.Raycast(from, direction, middle, normal, Room.type, out var d) || d < 0 || d >= length) return false;
            var offset = from + direction * d - middle;
            return 2 * Math.Abs(Vector3.Dot(offset, place.Up)) <= size.Y && 2 * Math.Abs(Vector3.Dot(offset, across)) <= width;
        }
    }
}
