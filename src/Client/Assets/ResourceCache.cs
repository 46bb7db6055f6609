namespace Mox.Engine;

/// <summary>
/// Finds loads and loaded assets by path. Only a limited number of loads is kept in memory; the others can be found as long as something else refers
/// to them.
/// </summary>
public sealed class ResourceCache(int maxEntryNum)
{
    sealed class CacheEntry(WaitForResourceLoad data)
    {
        public readonly WaitForResourceLoad data = data;
        public double lastAccessTime = Clock.Time;
    }

    Dictionary<string, CacheEntry> mainCache = [];
    readonly Dictionary<string, WeakReference<WaitForResourceLoad>> weakCache = [];
    readonly Dictionary<string, WeakReference<EngineObject>> resourceCache = [];

    /// <summary>The load to share, or null if the path has to be loaded (again). A failed load is repeated unless it is kept.</summary>
    public WaitForResourceLoad? Fetch(string path, bool needCache)
    {
        if (mainCache.TryGetValue(path, out var entry))
        {
            entry.lastAccessTime = Clock.Time;
            return entry.data;
        }
        if (!weakCache.TryGetValue(path, out var weak)) return null;
        var usable = weak.TryGetTarget(out var handle) && !(handle.isDone && !handle.Resource.Alive());
        if (needCache || !usable) weakCache.Remove(path);
        if (!usable) return null;
        if (needCache) Add(handle!, true);
        return handle;
    }

    public void Add(WaitForResourceLoad data, bool needCache)
    {
        if (needCache) mainCache[data.Path] = new CacheEntry(data);
        else weakCache[data.Path] = new WeakReference<WaitForResourceLoad>(data);
    }

    /// <summary>
    /// If too many loads are kept, stops keeping the more recently used half. Other objects are still using those assets, so they stay loaded anyway.
    /// </summary>
    public void TryFree()
    {
        if (mainCache.Count <= maxEntryNum) return;
        var byAge = mainCache.OrderBy(e => e.Value.lastAccessTime).ToList();
        mainCache = byAge.Take(byAge.Count / 2).ToDictionary();
        foreach (var (_, entry) in byAge.Skip(byAge.Count / 2)) Add(entry.data, false);
        TryFreeWeakCache();
    }

    public void AddResource(string path, EngineObject res) => resourceCache[path] = new WeakReference<EngineObject>(res);

    public EngineObject? FetchResource(string path)
    {
        if (resourceCache.TryGetValue(path, out var weak) && weak.TryGetTarget(out var res) && res.Alive()) return res;
        resourceCache.Remove(path);
        return null;
    }

    public void Release(string path)
    {
        if (mainCache.Remove(path, out var entry)) Add(entry.data, false);
    }

    public void Clear()
    {
        foreach (var entry in mainCache.Values) Add(entry.data, false);
        mainCache.Clear();
    }

    public void TryFreeWeakCache()
    {
        foreach (var (path, weak) in weakCache) if (!weak.TryGetTarget(out _)) weakCache.Remove(path);
        foreach (var (path, weak) in resourceCache) if (!weak.TryGetTarget(out var res) || res.IsDestroyed) resourceCache.Remove(path);
    }

    public void Debug()
    {
        foreach (var path in mainCache.Keys) LogUtils.Error("resource in main cache: ", path);
        LogUtils.Error("main cache count: ", mainCache.Count);
        var alive = resourceCache.Where(r => r.Value.TryGetTarget(out _)).Select(r => r.Key).ToList();
        foreach (var path in alive) LogUtils.Error("res in weak reference cache: ", path);
        LogUtils.Error("weak reference count: ", alive.Count);
    }
}
