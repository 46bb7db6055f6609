namespace Mox.Share;

public enum RoomType
{
    /// <summary>The hero can enter the room through any of its four sides.</summary>
    Cube = 0,
    /// <summary>The room is a gate. It only notices a hero who walks through it from the front.</summary>
    SingleSidePlane = 1,
    BothSidePlane = 2,
}

public enum HitRoomType { None = 0, Enter = 1, Leave = 2, Stay = 3 }
public enum SceneEventType { ENEMY = 0, CAMERA = 1, TELEPORT = 2, DOOR = 3 }

/// <summary>A part of a level, as large as its box collider. When the hero walks in, the room starts the events on its object and below it.</summary>
public sealed class SceneRoom : Component
{
    public int roomId, groupId;
    /// <summary>Whether the room is on. While it's off, its events don't start, but each entry still counts.</summary>
    public bool enable = true;
    /// <summary>How many more times the room starts its events, unless <see cref="isInfinite"/> is set.</summary>
    public int triggerCount = 1;
    public bool isInfinite, infiniteRange;
    public Transform? IconRoot;
    public RoomType type;
    [NotData] public SceneEvent[] events = [];

    public override void Awake()
    {
        IconRoot.OrNull()?.Object.SetActive(false);
        events = [.. Object.GetComponentsInChildren<LuaSceneEvent>()];
    }

    /// <summary>Whether the room is a plate that carries away anyone who steps on it.</summary>
    internal bool CarriesAway => type == RoomType.Cube
        && Array.Exists(events, static happening => happening.OrNull()?.eventName is nameof(TeleportEvent) or nameof(CommonTeleportEvent) or nameof(EscalatorEvent)
            or nameof(LeiFengTaNextTowerEvent));

    /// <summary>Whether the plate's events have already started since the hero stepped on it.</summary>
    internal bool HasNoticedHero { get; set; }

    public void EnableRoom(bool state) => enable = state;
    public void OnEnableRoom() { }
    public void OnDisableRoom() { }

    /// <summary>Starts the room's events, even if <see cref="triggerCount"/> is used up.</summary>
    public void EnterRoom()
    {
        // The hero is about to be somewhere else, so he no longer walks to his destination here.
        if (CarriesAway && Doing.Now is Errand) Doing.Stop();
        HasNoticedHero = enable;
        RoomMgr.Instance.uxtool.EnterRoom(roomId);
        if (!isInfinite) triggerCount--;
        foreach (var happening in events) happening.OrNull()?.OnEnter();
    }

    public void LeaveRoom()
    {
        LogUtils.Debug("LeaveRoom", roomId);
        foreach (var happening in events) happening.OrNull()?.OnExit();
    }
}

/// <summary>Shows level designers what a room is for.</summary>
public sealed class SceneRoomIcon : Component
{
    public SceneEventType eventType;
}

/// <summary>Marks a region of a level for the scripts, by two of its corners.</summary>
public sealed class RegionBound : Component
{
    public int ID;
    public Transform? vertex1, vertex2;
}
