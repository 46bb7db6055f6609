namespace Mox.Engine;

public enum GraphicQuality { Low = 0, Medium = 1, High = 2 }

/// <summary>Picture quality, a few things loaded at the start, and the making of the own hero.</summary>
public sealed partial class GameMgr : Singleton<GameMgr>
{
    public const string GRAPHIC_LOW = "GRAPHIC_LOW", GRAPHIC_MEDIUM = "GRAPHIC_MEDIUM", GRAPHIC_HIGH = "GRAPHIC_HIGH";

    public static List<Texture?> LoadingMainTextureList = [];
    public static Texture? DissovleTexture;
    public static SceneObject? ShadowPlane;

    public bool ShowShadow = true, playImagePlayer;
    public int combineDistance = 30, sceneVertexCount, sceneTrianglesCount;
    public float combineMeshTime;
    public Transform? entryPoint;
    public FileUtils.LocalInfo? localInfo, remoteInfo;
    public ulong PlayerId;

    // TODO NpcMgr: the manager of the client's NPCs
    // TODO LightSettings: lightSettings
    // TODO ResourceMgr: loading backgrounds, dissolve texture, shadow plane

    static GraphicQuality _graphicQuality = GraphicQuality.Medium;

    public static GraphicQuality graphicQuality
    {
        get => _graphicQuality;
        set
        {
            _graphicQuality = value;
            // TODO GlobalFog, edge detection, bloom: by quality
        }
    }

    /// <summary>The own hero at a place, as the profile says. A hero from the last scene is used again.</summary>
    public BaseUnit CreateMyUnit(ulong pid, uint modelId, Vector3 startPoint, float angleY)
    {
        PlayerId = pid;
        var data = GameDataMgr.Instance;
        // TODO HeroMgr.GetHero: speed, hit points and equipment of the main hero
        common.UserHero? hero = null;
        var record = new ClientUnitData(pid, data.myProfile?.name)
        {
            Level = data.myPlayerInfo.InfoLogin.Level,
            // TODO ClientUnitData.Type: EntityType.Player
            ModelId = modelId,
            rotateY = angleY,
            direction = BaseUnitUtils.GetVectorByAngleY(angleY),
            Camp = 1,
        };
        var unit = data.myPlayerUnit;
        if (unit == null)
        {
            record.StateMachine = new UnitStateMachine(pid);
            unit = new PlayerUnit(record, hero, record.StateMachine);
        }
        unit.LocalPosition = startPoint;
        data.AddPlayerUnit(pid, unit);
        data.myPlayerUnit ??= unit;
        unit.LoadModel(modelId, true);
        return unit;
    }
}
