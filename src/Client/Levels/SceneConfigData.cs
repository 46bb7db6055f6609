/*
 * Keeps lookup tables for the scripted parts of a level, filled from the object tree. Load adds
 * doors and batteries to what is already there, while AddStagesDoorsAndTriggers also replaces the
 * rooms and events with those of one stage. The getters return null for an unknown number.
 */
namespace Mox.Share;

/// <summary>Finds the doors, zones, rooms and events of a <see cref="SceneConfigInfo"/> by number. If two have the same number, the later one counts.</summary>
public sealed class SceneConfigData(SceneConfigInfo config)
{
    public readonly SceneConfigInfo config = config;
    public readonly Dictionary<int, SceneDoorController> doors = [];
    public readonly Dictionary<int, BatteryController> batterys = [];
    public readonly Dictionary<int, SceneRoom> rooms = [];
    public readonly Dictionary<int, SceneEvent> events = [];

    /// <summary>Adds the doors and the batteries (zones that notice the hero) below these objects, and sets their initial states.</summary>
    public void Load(Transform? doorList, Transform? batteryList)
    {
        // Only direct children are looked at, and a missing list counts as empty.
        foreach (var child in doorList.OrNull()?.Children ?? [])
        {
            if (child.Object.GetComponent<SceneDoorController>() is not { } door) continue;
            ChangeDoorStateInstantly(door, door.initState);
            doors[door.doorId] = door;
        }
        foreach (var child in batteryList.OrNull()?.Children ?? [])
        {
            if (child.Object.GetComponent<BatteryController>() is not { } battery)
            {
                LogUtils.Error($"{child.Object.Path} needs a BatteryController");
                continue;
            }
            battery.Initialize();
            batterys[battery.Id] = battery;
        }
    }

    /// <summary>
    /// An unknown stage changes nothing. A stage's door replaces a shared one with the same number
    /// in the table, but the other shared doors stay.
    /// </summary>
    public void AddStagesDoorsAndTriggers(Transform root, string stageName)
    {
        if (SceneStageInfo.Below(root, stageName) is not { } stage) return;
        Load(stage.doorList, stage.batteryList);
        rooms.Clear();
        events.Clear();
        // The tables are cleared before this check, so a stage without triggers ends up with no
        // rooms or events.
        if (stage.triggerList.OrNull()?.Object is not { } triggers) return;
        foreach (var room in triggers.GetComponentsInChildren<SceneRoom>(includeInactive: true)) rooms[room.roomId] = room;
        // Only converted events are found, so this has to run after SceneConfigInfo.Awake has
        // replaced the typed ones.
        foreach (var scripted in triggers.GetComponentsInChildren<LuaSceneEvent>(includeInactive: true)) events[scripted.eventId] = scripted;
    }

    public void ChangeDoorState(SceneDoorController door, DoorState state) => door.SetDoorState(state, isPlayAni: true);
    /// <summary>
    /// No change object is played, so the object for the new state appears at once; the collider
    /// still waits for the door's delayTime.
    /// </summary>
    public void ChangeDoorStateInstantly(SceneDoorController door, DoorState state) => door.SetDoorState(state, isPlayAni: false);

    public SceneDoorController? GetDoor(int id) => doors.GetValueOrDefault(id);
    public BatteryController? GetBattery(int id) => batterys.GetValueOrDefault(id);
    public SceneEvent? GetEvent(int id) => events.GetValueOrDefault(id);
    public SceneRoom? GetRoom(int id) => rooms.GetValueOrDefault(id);
    /// <summary>
    /// Searches all rooms, skipping removed ones before their name is read.
    /// </summary>
    public SceneRoom? GetRoom(string roomName) => rooms.Values.FirstOrDefault(room => room.Alive() && room.Name == roomName);
}
