namespace Mox.Engine;

/// <summary>The loaded assets for one kind of raid, kept so that the next raid of that kind finds them.</summary>
public sealed class PreloadDataEntry
{
    /// <summary>An asset to be kept. Its handle is null until the asset has been loaded.</summary>
    public sealed class ResCacheChunk(WaitForResourceLoad? res)
    {
        public WaitForResourceLoad? res = res;
        /// <summary>Whether the scene that is being loaded uses this asset.</summary>
        public bool isHitted = true;
    }

    const int MAX_MODEL_CACHE_NUM = 6666;

    public readonly Dictionary<uint, ResCacheChunk> raidEffectCache = [], raidModelCache = [];
    public readonly Dictionary<string, ResCacheChunk> dynamicResCache = [];
    readonly HashSet<string> missedPathSet = [];

    public void AddResCache(uint id, string resName, WaitForResourceLoad res)
    {
        if (raidEffectCache.TryGetValue(id, out var effect)) effect.res = res;
        else if (dynamicResCache.TryGetValue(resName, out var known)) known.isHitted = true;
        else dynamicResCache[resName] = new ResCacheChunk(res);
    }

    public void AddRaidModelCache(uint id, WaitForResourceLoad res)
    {
        if (raidModelCache.TryGetValue(id, out var model)) model.res = res;
        else if (raidModelCache.Count < MAX_MODEL_CACHE_NUM) raidModelCache[id] = new ResCacheChunk(res);
    }

    public void ResetResCacheFlags()
    {
        foreach (var chunk in raidEffectCache.Values.Concat(raidModelCache.Values).Concat(dynamicResCache.Values)) chunk.isHitted = false;
    }

    /// <summary>Keeps exactly the assets on the raid's preload list. Those that aren't loaded yet get an entry without a handle.</summary>
    public void TryFreeRaidResCache()
    {
        var list = PreloadRaidDataMgr.Instance.GetRaidData(Data.CurrentRaidId);
        Keep(raidEffectCache, list.effectIdSet);
        Keep(raidModelCache, list.enemyModelIdDict.Values);
    }

    static void Keep(Dictionary<uint, ResCacheChunk> cache, IEnumerable<uint> ids)
    {
        foreach (var id in ids)
            if (cache.TryGetValue(id, out var chunk)) chunk.isHitted = true;
            else cache[id] = new ResCacheChunk(null);
        TryFreeResCache(cache);
    }

    public void TryFreeResCache() => TryFreeResCache(dynamicResCache);

    /// <summary>Releases the assets that the new scene doesn't use.</summary>
    public static void TryFreeResCache<K>(Dictionary<K, ResCacheChunk> cache) where K : notnull
    {
        foreach (var (key, chunk) in cache) if (!chunk.isHitted) cache.Remove(key);
    }

    public bool PrintCacheStatus(uint id, string path)
    {
        var found = raidEffectCache.GetValueOrDefault(id) ?? raidModelCache.GetValueOrDefault(id) ?? dynamicResCache.GetValueOrDefault(path);
        if (found?.res != null) return true;
        LogUtils.Error((found == null ? "cache miss:" : "cache res is destroyed:") + path);
        if (found == null) missedPathSet.Add(path);
        return false;
    }

    public bool isMissed(string path) => missedPathSet.Contains(path);
}
