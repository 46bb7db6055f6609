using System.Collections;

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
    /// <summary>Those of the current scene.</summary>
    public Scene.LightSettings? lightSettings;

    public Units.Npc.NpcMgr NpcMgr { get; } = new();

    public GameMgr() => CoroutineMgr.Instance.StartCoroutine(Init());

    /// <summary>What is needed from the first scene on, and the stored picture quality.</summary>
    static IEnumerator Init()
    {
        LoadingMainTextureList.Clear();
        for (var i = 1; i <= 5; i++)
            yield return Fetch<Texture>($"Res/Textures/UI/Loading/loadingAtlas/LoadingSwitch_Bg{i}.tex", LoadingMainTextureList.Add);
        yield return Fetch<Texture>("Res/Textures/EffectTextures/Dissovle.tex", t => DissovleTexture = t);
        yield return Fetch<SceneObject>("Res/Prefab/Effect/Common/ShadowPlane.prefab", o => ShadowPlane = o);

        var stored = Prefs.GetInt(PlayerPrefsKeyConstants.GRAPHIC_QUALITY_SETTING, -1);
        graphicQuality = stored == -1 ? GraphicQuality.Low : (GraphicQuality)stored;
        if (stored == -1) Prefs.SetInt(PlayerPrefsKeyConstants.GRAPHIC_QUALITY_SETTING, (int)graphicQuality);
    }

    /// <summary>A world without one of these does without.</summary>
    static Coroutine Fetch<T>(string path, Action<T?> take) where T : EngineObject
    {
        return CoroutineMgr.Instance.StartCoroutine(Steps());

        IEnumerator Steps()
        {
            if (!AssetStore.Has(path)) { take(null); yield break; }
            var load = ResourceMgr.Instance.Load<T>(path);
            yield return load;
            take(load.Resource as T);
        }
    }

    static GraphicQuality _graphicQuality = GraphicQuality.Medium;

    public static GraphicQuality graphicQuality
    {
        get => _graphicQuality;
        set
        {
            _graphicQuality = value;
            // A number without a name counts as the lowest.
            Lighting.WithShadows = Lighting.WithFog = value is GraphicQuality.Medium or GraphicQuality.High;
            ScreenEffects.SmoothEdges = value == GraphicQuality.High;
            // TODO edge detection from medium, bloom in high quality
        }
    }

    // TODO CameraEffectController, CameraTextrueEffect, CameraTextrueBlend: the Play… and Stop… of the camera's effects

    /// <summary>The own hero at a place, as the profile says. A hero from the last scene is used again.</summary>
    public BaseUnit CreateMyUnit(ulong pid, uint modelId, Vector3 startPoint, float angleY)
    {
        PlayerId = pid;
        var data = GameDataMgr.Instance;
        var hero = Manager.HeroMgr.Instance.GetHero(data.myProfile?.mainHeroId ?? 0);
        var record = new ClientUnitData(pid, data.myProfile?.name)
        {
            Level = data.myPlayerInfo.InfoLogin.Level,
            Type = EntityType.Player,
            ModelId = modelId,
            rotateY = angleY,
            euler = new Vector3(0, angleY, 0),
            direction = BaseUnitUtils.GetVectorByAngleY(angleY),
            position = startPoint,
            Camp = 1,
            job = JobConfig.GetConfig((uint)(data.myProfile?.mainHeroId ?? 0))?.Id ?? 0,
            Speed = hero?.GetMoveSpeed() ?? 0,
            MaxHp = hero?.hpMax ?? 0,
            Hp = hero?.hp ?? 0,
        };
        var reused = data.myPlayerUnit;
        var unit = reused ?? new PlayerUnit(record, hero, new PlayerUnitStateMachine(pid));
        (unit.ClientData, unit.userHeroData) = (record, hero);
        unit.MountPid = data.CurrentRaidId == RaidConfig.World ? 0 : (ulong)(data.myPlayerSceneInfo?.vehicleRelatedId ?? 0);
        data.AddPlayerUnit(pid, unit);
        data.myPlayerUnit = unit;
        if (reused != null) unit.InitReset(true);
        else unit.LoadModel(modelId, true);
        if (unit.luaBaseUnit is { } table) LuaUtils.CallLuaFunctionWithSelf("Init", table);
        return unit;
    }
}
