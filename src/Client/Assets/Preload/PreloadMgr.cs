namespace Mox.Engine;

/// <summary>
/// Keeps the assets that were loaded during a change of scene, so that the next scene of the same kind finds them. A change begins with
/// <see cref="ResetResCacheFlag"/> and ends with <see cref="TryFreeResCache"/>, which drops the unused assets.
/// </summary>
public sealed class PreloadMgr : Component
{
    const int MAX_TEX_CACHE_NUM = 128;

    /// <summary>Pictures that are wider or higher than this aren't kept. The callers have to check it.</summary>
    public const int MAX_CACHE_TEX_SIZE = 512;

    static PreloadMgr? instance;

    readonly PreloadDataEntry publicEntry = new(), raidEntry = new();
    readonly Dictionary<string, PreloadDataEntry.ResCacheChunk> texCache = new(MAX_TEX_CACHE_NUM);
    bool isSwitchingScene;

    public static PreloadMgr Instance
    {
        get
        {
            if (instance.Alive()) return instance;
            var home = Scenes.Find("PreloadMgr") ?? new SceneObject("PreloadMgr");
            home.KeepAcrossScenes();
            return instance = home.AddComponent<PreloadMgr>();
        }
    }

    /// <summary>The assets kept for raids of the same kind; null if that kind's assets aren't kept.</summary>
    public PreloadDataEntry? GetEntryByRaid(uint raidID) => RaidConfig.GetConfig(raidID)?.Type switch
    {
        RaidTypes.Town => publicEntry,
        RaidTypes.Pve => raidEntry,
        _ => null,
    };

    PreloadDataEntry? Current => GetEntryByRaid(Data.CurrentRaidId);

    public void AddCache(uint id, string resName, WaitForResourceLoad? resObj, bool isModel)
    {
        if (resObj == null || !isSwitchingScene || Current is not { } entry) return;
        if (isModel) entry.AddRaidModelCache(id, resObj);
        else entry.AddResCache(id, resName, resObj);
    }

    public void AddTexCache(string resName, WaitForResourceLoad? texObj)
    {
        if (texObj == null || !isSwitchingScene) return;
        if (texCache.TryGetValue(resName, out var known)) known.isHitted = true;
        else if (texCache.Count < MAX_TEX_CACHE_NUM) texCache[resName] = new PreloadDataEntry.ResCacheChunk(texObj);
    }

    public void ResetResCacheFlag()
    {
        Current?.ResetResCacheFlags();
        foreach (var chunk in texCache.Values) chunk.isHitted = false;
        isSwitchingScene = true;
    }

    public void TryFreeRaidResCache() => Current?.TryFreeRaidResCache();

    public void TryFreeResCache()
    {
        Current?.TryFreeResCache();
        PreloadDataEntry.TryFreeResCache(texCache);
        isSwitchingScene = false;
    }

    /// <summary>Logs an asset that should have been preloaded but wasn't.</summary>
    public bool PrintPrefabCacheStatus(uint id, string path) => !isSwitchingScene || Current?.PrintCacheStatus(id, path) != false;

    public bool isMissed(string path) => Current?.isMissed(path) == true;
}
