using Mox.Scene;

namespace Mox.Engine;

/// <summary>Picture quality, a few assets loaded at the start, and the creation of the player's hero.</summary>
public sealed partial class GameMgr : Singleton<GameMgr>
{
    const int LoadingBackgrounds = 5;
    const uint OwnCamp = 1;

    /// <summary>The loading screen's pictures. An entry is null if the world lacks that picture.</summary>
    public static List<Texture?> LoadingMainTextureList = [];
    public static Texture? DissovleTexture;
    public static SceneObject? ShadowPlane;

    public bool ShowShadow = true;
    /// <summary>The transform of the client's root object.</summary>
    public Transform? entryPoint;
    /// <summary>The light settings of the current scene.</summary>
    public LightSettings? lightSettings;
    /// <summary>The player whose hero was created last.</summary>
    public ulong PlayerId;

    // Scripts of other worlds may use these fields too.
    public int combineDistance = 30, sceneVertexCount, sceneTrianglesCount;
    public float combineMeshTime;
    public FileUtils.LocalInfo? localInfo, remoteInfo;
    public bool playImagePlayer;

    public NpcMgr NpcMgr { get; } = new();

    public GameMgr()
    {
        Singletons.OnReset(() => _graphicQuality = QualityAtStart);
        CoroutineMgr.Instance.StartCoroutine(Init());
    }

    /// <summary>Loads what is needed from the first scene on, and the stored picture quality.</summary>
    static IEnumerator Init()
    {
        var bundled = ResourceMgr.Instance.UseBundle;
        LoadingMainTextureList.Clear();
        for (var i = 1; i <= LoadingBackgrounds; i++)
        {
            var background = $"Res/Textures/UI/Loading/loadingAtlas/LoadingSwitch_Bg{i}{(bundled ? ".tex" : ".png")}";
            yield return LoadIfPacked<Texture>(background, LoadingMainTextureList.Add);
        }
        var dissolve = bundled ? "Res/Textures/EffectTextures/Dissovle.tex" : "Res/Textures/EffectTextures/Dissovle.jpg";
        yield return LoadIfPacked<Texture>(dissolve, texture => DissovleTexture = texture);
        yield return LoadIfPacked<SceneObject>("Res/Prefab/Effect/Common/ShadowPlane.prefab", plane => ShadowPlane = plane);
        TakeStoredQuality();
    }

    /// <summary>Loads an optional asset. A missing one isn't an error.</summary>
    static Coroutine LoadIfPacked<T>(string path, Action<T?> take) where T : EngineObject
    {
        return CoroutineMgr.Instance.StartCoroutine(Steps());

        IEnumerator Steps()
        {
            var load = AssetStore.Has(path) ? ResourceMgr.Instance.Load<T>(path) : null;
            if (load != null) yield return load;
            take(load?.Resource as T);
        }
    }

    /// <summary>
    /// Creates the player's hero at the given place, from the player's profile. If the hero of the last scene still exists, he is used again.
    /// </summary>
    public BaseUnit CreateMyUnit(ulong pid, uint modelId, Vector3 startPoint, float angleY)
    {
        PlayerId = pid;
        var hero = HeroMgr.Instance.GetHero(Data.myProfile?.mainHeroId ?? 0);
        var record = new ClientUnitData(pid, Data.myProfile?.name)
        {
            Level = Data.myPlayerInfo.InfoLogin.Level,
            Type = EntityType.Player,
            ModelId = modelId,
            rotateY = angleY,
            euler = new Vector3(0, angleY, 0),
            direction = BaseUnitUtils.GetVectorByAngleY(angleY),
            position = startPoint,
            Camp = OwnCamp,
            job = Data.MainJob?.Id ?? 0,
            Speed = hero?.GetMoveSpeed() ?? 0,
            MaxHp = hero?.hpMax ?? 0,
            Hp = hero?.hp ?? 0,
        };
        var reused = Data.LivingHero(pid);
        var unit = reused ?? new PlayerUnit(record, hero, new PlayerUnitStateMachine(pid));
        unit.ClientData = record;
        unit.userHeroData = hero;
        unit.MountPid = Data.CurrentRaidId == RaidConfig.World ? 0 : (ulong)(Data.myPlayerSceneInfo?.vehicleRelatedId ?? 0);
        Data.AddPlayerUnit(pid, unit);
        Data.myPlayerUnit = unit;
        if (reused != null) unit.InitReset(true);
        else unit.LoadModel(modelId, true);
        LuaUtils.CallLuaFunctionWithSelf("Init", unit.luaBaseUnit);
        return unit;
    }
}
