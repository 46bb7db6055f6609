namespace Mox.Manager;

// A light shines when a part of a blueprint has been built, and a large one when all have. Lights are reused when their time is over.
partial class BuildingBlueprintMgr
{
    const string GroundLight = "Prb_Effect_GroundLight", WallLight = "Prb_Effect_WallLight";
    /// <summary>How many seconds a part's light shines. A light that had to be loaded first shines for the longer time.</summary>
    const float PartSeconds = 1, FirstSeconds = 5;

    public sealed class BuildEffectObj(SceneObject go, string poolName)
    {
        public readonly SceneObject go = go;
        public readonly string poolName = poolName;
        /// <summary>The second of the server's time until which the light is in use.</summary>
        public long endTime;
    }

    readonly Dictionary<string, List<BuildEffectObj>> EffectPool = [];

    static long Now => (long)(Data.GetServerDateTime() - DateTime.UnixEpoch).TotalSeconds;

    public void ShowEffect(int itemId, int gridX, int gridZ, int side)
    {
        if (ItemConfig.GetConfig((uint)itemId) is not { } item) return;
        AudioManager.Instance.PlayOtherAudio(CommonAudioConstants.SKETCH_MODULE_SUCCESS);
        var type = (BUILDING_TYPE)item.Type;
        if (item.Categry != ItemCategryConstants.ItemCategry_4) LoadBuildingEffect(gridX, gridZ, 0, GroundLight, PartSeconds);
        else if (Enum.IsDefined(type)) LoadBuildingEffect(gridX, gridZ, side, type == BUILDING_TYPE.FLOOR ? GroundLight : WallLight, PartSeconds);
    }

    public void LoadBuildingEffect(int gridX, int gridZ, int side, string name, float delayDestroy)
    {
        if (GetEffectFromPool(name, delayDestroy) is { } light) Show(light, gridX, gridZ, side, delayDestroy);
        else CoroutineMgr.Instance.StartCoroutine(AddBuildingMatch(gridX, gridZ, side, name, FirstSeconds));
    }

    public IEnumerator LoadBuildingEffectDelay(int gridX, int gridZ, string name, float delayPlay, float delayDestroy)
    {
        var home = Data.FurnitureLayer;
        yield return new IdleForSeconds(delayPlay);
        if (home.Alive()) LoadBuildingEffect(gridX, gridZ, 0, name, delayDestroy);
    }

    public IEnumerator AddBuildingMatch(int gridX, int gridZ, int side, string name, float delayDestroy)
    {
        if (name == "") yield break;
        var home = Data.FurnitureLayer;
        var load = ResourceMgr.Instance.Load<SceneObject>(string.Format(BundleConsts.EFFECT_BUNDLE_PATH_FORMATTER, "Common", name));
        yield return load;
        if (!home.Alive() || load.Resource is not SceneObject template) yield break;
        var light = new BuildEffectObj(template.Clone(home.Transform), name) { endTime = Now + (long)MathF.Ceiling(delayDestroy) };
        if (!EffectPool.TryAdd(name, [light])) EffectPool[name].Add(light);
        Show(light, gridX, gridZ, side, delayDestroy);
    }

    BuildEffectObj? GetEffectFromPool(string name, float delayDestroy)
    {
        var free = EffectPool.GetValueOrDefault(name)?.Find(light => light.endTime < Now && light.go.Alive());
        free?.endTime = Now + (long)MathF.Ceiling(delayDestroy);
        return free;
    }

    void Show(BuildEffectObj light, int gridX, int gridZ, int side, float seconds)
    {
        light.go.Transform.Position = GetCenterPosition(gridX, gridZ, side);
        light.go.Transform.LocalEulerAngles = new Vector3(0, GetRotation(side), 0);
        OnLoadBuildingMatch(light, seconds);
    }

    public void OnLoadBuildingMatch(BuildEffectObj obj, float delay)
    {
        PlayEffect(obj.go, true);
        CoroutineMgr.Instance.StartCoroutine(OnDestroyMatch(obj, delay));
    }

    IEnumerator OnDestroyMatch(BuildEffectObj obj, float delayTime)
    {
        yield return new IdleForSeconds(delayTime);
        PlayEffect(obj.go, false);
    }

    /// <summary>Switches an object's particles off, or starts them from their beginning.</summary>
    public void PlayEffect(SceneObject? go, bool show)
    {
        go.OrNull()?.SetActive(false);
        go.OrNull()?.SetActive(show);
    }

    public Vector3 GetCenterPosition(int gridX, int griZ, int side) =>
        new Vector3(gridX - 0.5f + ((BUILDING_SIDE)side).StepX() * 0.5f, 0, griZ - 0.5f + ((BUILDING_SIDE)side).StepZ() * 0.5f) * GameConfig.GridLength;

    public int GetRotation(int side) => ((BUILDING_SIDE)side).RunsAlongX() ? 90 : 0;

    public Vector3 GetPosition(int x, int z, int side) => (BUILDING_SIDE)side switch
    {
        BUILDING_SIDE.FRONT or BUILDING_SIDE.LEFT => new Vector3(x - 0.5f, 0, z - 0.5f),
        BUILDING_SIDE.RIGHT => new Vector3(x, 0, z - 0.5f),
        BUILDING_SIDE.BACK => new Vector3(x - 0.5f, 0, z),
        _ => new Vector3(x, 0, z),
    } * GameConfig.GridLength;

    public Vector3 GetCenterXZ(int gridX, int gridZ, int Width, int Length) => new(gridX + (Width - 1) * 0.5f, 0, gridZ + (Length - 1) * 0.5f);

    /// <summary>Turns a cell about another, clockwise as seen from above.</summary>
    public Vector3 GetRotateXZ(int x, int z, int centerX, int centerZ, int rotation)
    {
        var (sin, cos) = MathF.SinCos(rotation * Angles.ToRadians);
        var (dx, dz) = (x - centerX, z - centerZ);
        return new Vector3(centerX + dx * cos + dz * sin, 0, centerZ + dz * cos - dx * sin);
    }

    public int GetRotateSide(int side, int rotation) => rotation % 360 == 0 ? side : ((side - 1 - rotation / 90) % 4 + 4) % 4 + 1;
}
