namespace Mox.Share;

/// <summary>The root object of everything that is scripted in a level. Its child "Stages" has a stage for each raid that uses the scene.</summary>
public sealed class SceneConfigInfo : Component
{
    /// <summary>The parents of the doors, NPCs and zones that all stages share.</summary>
    public Transform? doorList, npcList, batteryList;
    public string sceneId = "";
    public int idBase;

    /// <summary>Rooms can only start a <see cref="LuaSceneEvent"/>, so all other events are converted to that class before anything in the level wakes.</summary>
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

/// <summary>The part of a level that belongs to one raid. Its object is named after the raid's id.</summary>
public sealed class SceneStageInfo : Component
{
    internal const string Parent = "Stages";

    public Transform? playerSpawnList, doorList, triggerList, npcList, batteryList, runeList, breakableList;
    /// <summary>The rooms whose events start by themselves: those of initRoom when the scene has loaded, those of clientInitRoom when the raid begins.</summary>
    public SceneRoom? initRoom, clientInitRoom;
    public Transform? playerRebirthList, regionRoot;

    internal static SceneStageInfo? Below(Transform config, string name) => config.FindChild($"{Parent}/{name}")?.Object.GetComponent<SceneStageInfo>();

    /// <summary>Hides the objects that only mark places for the level's designer.</summary>
    public override void Awake()
    {
        foreach (var marks in (Transform?[])[playerSpawnList, npcList, runeList, breakableList, playerRebirthList]) marks.OrNull()?.Object.SetActive(false);
    }
}

/// <summary>Marks the place of a rune, which the server puts there. The client only preloads what the rune needs.</summary>
public sealed class RuneSpawnPosition : Component
{
    public uint ConsumableId;
    public Transform? Position;
    public bool CanRespawn;
    public int RespawnTimeInterval;

    public override void Start() => Object.SetActive(false);
}
