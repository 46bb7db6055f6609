namespace Mox.ZrTool;

public enum AreaType { Peace = 0, Stall = 1, OffVehicleArea = 2, BattleOwnerArea = 3, None = 4 }

public sealed class CutsceneEvent : ClientEvent
{
    public string cutsceneName = "cutscene01";
    public bool isHide;
    /// <summary>Whether a player sees the cutscene only once. From then on, everything is put where it is at the cutscene's end.</summary>
    public bool isOnce;
}

public sealed class BattleOwnerAreaEvent : EditorSceneEvent
{
    [DoNotExportUX] public AreaType Type = AreaType.BattleOwnerArea;
    [DoNotExportUX] public int sceneRoomId;
    [DoNotExportUX] public EffectData? effect;
    public Vector3 effectPosition;
}

public sealed class BreakableObjectsEvent : EditorSceneEvent
{
    [DoNotExportUX] public BreakableObjects? breakableObjects;
    [DoNotExportUX] public float delayTime;
    public int BreakableObjectsId;
    public uint[] LootConsumableId = [];
    public int[] LootCount = [];
    public float LootRadius;
    public Transform? PositionTransform;
    public bool Broken;
}
