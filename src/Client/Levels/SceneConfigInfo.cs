namespace Mox.Share;

/// <summary>The top of a level's scripted objects. Its child "Stages" holds one stage for each raid that plays in the scene.</summary>
public sealed class SceneConfigInfo : Component
{
    /// <summary>Parents of what all stages share.</summary>
    public Transform? doorList, npcList, batteryList;
    public string sceneId = "";
    public int idBase;

    /// <summary>Rooms know only scripted events, so those that were written by kind are exchanged before anything below wakes.</summary>
    public override void Awake()
    {
        var parts = Transform.Children.Select(child => child.Object).Where(part => part.ActiveSelf).ToList();
        parts.ForEach(part => part.SetActive(false));
        var events = Object.GetComponentsInChildren<EditorSceneEvent>(includeInactive: true);
        Utils.LoadingUtils.LoadTeleportRes([.. events.OfType<TeleportEvent>()]);
        foreach (var typed in events)
            if (typed.Object.GetComponentInParent<SceneRoom>() != null) ComponentToLuaReplacer.ReplaceComponentToLua(typed);
        parts.ForEach(part => part.SetActive(true));
    }

    public override void Start() => npcList.OrNull()?.Object.SetActive(false);
}

/// <summary>What belongs to one raid in a level. Its object bears the raid's id as its name.</summary>
public sealed class SceneStageInfo : Component
{
    internal const string Parent = "Stages";

    public Transform? playerSpawnList, doorList, triggerList, npcList, batteryList, runeList, breakableList;
    /// <summary>The scripts enter the first when the scene has loaded. The events of the second fire when the raid begins.</summary>
    public SceneRoom? initRoom, clientInitRoom;
    public Transform? playerRebirthList, regionRoot;

    internal static SceneStageInfo? Below(Transform config, string name) => config.FindChild($"{Parent}/{name}")?.Object.GetComponent<SceneStageInfo>();

    /// <summary>The objects that mark places are only for whoever lays out the level.</summary>
    public override void Awake()
    {
        foreach (var marks in (Transform?[])[playerSpawnList, npcList, runeList, breakableList, playerRebirthList]) marks.OrNull()?.Object.SetActive(false);
    }
}

/// <summary>A place for a rune. The client only loads beforehand what the rune needs.</summary>
public sealed class RuneSpawnPosition : Component
{
    public uint ConsumableId;
    public Transform? Position;
    public bool CanRespawn;
    public int RespawnTimeInterval;

    public override void Start() => Object.SetActive(false);
}
