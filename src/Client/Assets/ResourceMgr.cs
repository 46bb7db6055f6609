namespace Mox.Engine;

/// <summary>A load in progress. Done without a resource means that it failed; a failed model or panel has a stand-in instead.</summary>
public abstract class WaitForResourceLoad : IWaitable
{
    public string Path { get; init; } = "";
    public EngineObject? Resource { get; set; }
}

/// <summary>The one front for assets and scenes: shares loads, keeps instances for reuse, opens scenes.</summary>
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

    /// <summary>Assets are asked for by their packed names. The client knows no other way; callers choose their paths by it.</summary>
    public bool UseBundle { get; set; } = true;

    public void RegisterLoader(IResourceLoader loader) => resLoaders.Add(loader);

    public WaitForResourceLoad Load<T>(string path, bool needCache = false, uint modelId = 0) =>
        Load(path, typeof(T), needCache, modelId);

    /// <summary>Starts or joins the load of an asset. The path alone tells loads apart.</summary>
    /// <param name="needCache">Keeps the handle until it is released or the cache overflows.</param>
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

    /// <summary>Drops what is parked and lets go of all handles; instances in use stay.</summary>
    public void ClearCache()
    {
        foreach (var parked in deactivedPool.Values.SelectMany(list => list)) parked.DestroyNow();
        deactivedPool.Clear();
        cache.Clear();
        UnloadUnusedResource(true);
    }

    /// <summary>Frees what nothing refers to any more. One run at a time; a forced call starts it anew.</summary>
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

    /// <summary>Pictures of the interface are packed one by one and go with their last user, as everything does.</summary>
    public void UnloadUnusedAtlas() { }

    public void Debug()
    {
        foreach (var path in deactivedPool.Keys) LogUtils.Error("object in deactivedPool:", path);
        foreach (var (_, path) in activedPool) LogUtils.Error(path);
        cache.Debug();
    }
}
