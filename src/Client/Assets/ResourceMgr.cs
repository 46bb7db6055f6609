namespace Mox.Engine;

/// <summary>
/// An asset that is being loaded. If the load ends without a resource, it has failed. A model or panel that can't be loaded is replaced by a
/// stand-in.
/// </summary>
public abstract class WaitForResourceLoad : IWaitable
{
    public string Path { get; init; } = "";
    public EngineObject? Resource { get; set; }
}

/// <summary>
/// Loads assets and opens scenes for the whole client. Callers that want the same asset share one load, and unused instances are kept for reuse.
/// </summary>
public sealed partial class ResourceMgr
{
    internal sealed class WaitForResourceLoadInternal : WaitForResourceLoad
    {
        public bool Ready;
        public override bool isDone => Ready;
    }

    const int HandlesKept = 512;

    static ResourceMgr? instance;

    readonly ResourceCache cache = new(HandlesKept);
    readonly List<IResourceLoader> resLoaders = [new BundleResourceLoader()];
    Routine? unloadCoroutine;

    ResourceMgr() => Singletons.OnReset(() => instance = null);

    public static ResourceMgr Instance => instance ??= new ResourceMgr();

    /// <summary>Whether callers have to use the packed names of assets. The client knows no others.</summary>
    public bool UseBundle { get; set; } = true;

    public void RegisterLoader(IResourceLoader loader) => resLoaders.Add(loader);

    public WaitForResourceLoad Load<T>(string path, bool needCache = false, uint modelId = 0) =>
        Load(path, typeof(T), needCache, modelId);

    /// <summary>Loads an asset, or returns an earlier load of the same path, finished or not.</summary>
    /// <param name="needCache">Whether to keep the load in memory until it is released or too many are kept.</param>
    public WaitForResourceLoad Load(string path, Type type, bool needCache = false, uint modelId = 0)
    {
        if (string.IsNullOrEmpty(path)) throw new ArgumentException("request load empty resource");
        if (cache.Fetch(path, needCache) is { } known) return known;
        var handle = new WaitForResourceLoadInternal { Path = path };
        cache.Add(handle, needCache);
        if (needCache) cache.TryFree();
        LoadTasks.Start(LoadTask(handle, type, modelId));
        return handle;
    }

    IEnumerator LoadTask(WaitForResourceLoadInternal handle, Type type, uint modelId)
    {
        handle.Resource = cache.FetchResource(handle.Path);
        if (handle.Resource == null)
        {
            for (var i = 0; i < resLoaders.Count && handle.Resource == null; i++)
                yield return resLoaders[i].LoadResource(handle.Path, handle, type);

            if (handle.Resource != null) cache.AddResource(handle.Path, handle.Resource);
            else
            {
                LogUtils.Error($"Load Resource({handle.Path}) failed !!!");
                handle.Resource = StandIns.For(handle.Path);
            }
        }
        var references = (handle.Resource as SceneObject)?.GetComponentsInChildren<ComponentRef>(includeInactive: true) ?? [];
        foreach (var rebuild in references.ConvertAll(reference => reference.RebuildRef(modelId))) yield return rebuild;
        handle.Ready = true;
    }

    public void Release(WaitForResourceLoad res) => cache.Release(res.Path);

    /// <summary>Destroys unused instances and lets go of all loads. Instances in use stay.</summary>
    public void ClearCache()
    {
        foreach (var parked in deactivedPool.Values.SelectMany(list => list)) parked.DestroyNow();
        deactivedPool.Clear();
        cache.Clear();
        UnloadUnusedResource(true);
    }

    /// <summary>
    /// Frees the assets that nothing refers to any more. Another call in the meantime is ignored, unless it is forced: then the work starts again.
    /// </summary>
    public void UnloadUnusedResource(bool force = false)
    {
        if (unloadCoroutine is { IsDone: false })
        {
            if (!force) return;
            unloadCoroutine.Stop();
        }
        unloadCoroutine = LoadTasks.Start(Unload());
    }

    IEnumerator Unload()
    {
        yield return null;
        AssetStore.Sweep();
        cache.TryFreeWeakCache();
    }

    /// <summary>Does nothing, since the interface's pictures are freed like all other assets.</summary>
    public void UnloadUnusedAtlas() { }

    public void Debug()
    {
        foreach (var path in deactivedPool.Keys) LogUtils.Error("object in deactivedPool:", path);
        foreach (var (_, path) in activedPool) LogUtils.Error(path);
        cache.Debug();
    }
}
