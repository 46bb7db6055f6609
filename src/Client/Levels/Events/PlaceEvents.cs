namespace Mox.Share;

public sealed class DoorEvent : EditorSceneEvent
{
    public SceneDoorController? door;
    public DoorState doorType = DoorState.Open;
    public float delayTime;
}

public sealed class EnableRoomEvent : EditorSceneEvent
{
    public SceneRoom? targetRoom;
    public bool isEnableTarget = true;
    public float delayTime;
}

public sealed class ReferenceEvent : EditorSceneEvent
{
    public int group;
    public float weight;
    public SceneRoom? targetRoom;
    public float TargetRoomDelay;
}

public sealed class GameObjectActiveEvent : EditorSceneEvent
{
    [DoNotExportUX] public SceneObject? target;
    [DoNotExportUX] public float delayTime;
    public float eventDelayTime;
    [DoNotExportUX] public bool isEnable;
}

public sealed class EnvEffectEvent : ClientEvent
{
    public EnvEffect? effect;
    public float delayTime;
    public bool stopAnimation;
    public string aniClip = "";
}

public sealed class FadeAwayEvent : ClientEvent
{
    public FadeAwayTarget? target;
    public float duration;
}

public sealed class EscalatorEvent : ClientEvent
{
    public bool start;
    public Vector3 v;
}

[ForceExport]
public sealed class TeleportEvent : ClientEvent
{
    public Transform? Position;
    public Vector3 facing;
    public int PlayerSkillState;
    [DoNotExportUX] public float startFacing, cameraMoveTime = 2, playerDelayTime = 1;
    [DoNotExportUX] public bool isHideUI, isResetUI, setPositionFrist;
    [DoNotExportUX] public string cameraAni = "";
    [DoNotExportUX] public float resetCameraTweenTime = -1;
    [DoNotExportUX] public bool isHideUIOnEnter;
}

public sealed class CommonTeleportEvent : ClientEvent
{
    public uint[] startEffectId = [53100940, 53100947];
    public float time = 1;
    public uint endEffectId = 53100948;
    public Transform? position;
}

public sealed class SkillstateTeleportEvent : ClientEvent
{
    public Transform? target;
    public int skillState;
}

public sealed class AddNpcEvent : EditorSceneEvent
{
    public uint NpcId;
    public Transform? Position;
    public float DelayTime;
}

public sealed class RuneLootEvent : EditorSceneEvent
{
    public uint ConsumableId;
    public Transform? position;
    public float LootRadius, DelayTime;
}

public sealed class GameEndEvent : EditorSceneEvent
{
    public bool RaidFail;
    public float DelayTime;
}

public sealed class FearFactorEndEvent : EditorSceneEvent
{
    public int currentGame, nextGame;
}

public sealed class HuzhongwuMiniGameEvent : EditorSceneEvent
{
    public Transform[] PlayerPositions = [];
}

public sealed class LeiFengTaNextTowerEvent : EditorSceneEvent;
