namespace Mox.Engine;

/// <summary>An open bundle. Each bundle's file holds one asset.</summary>
public sealed class AssetBundle(object content)
{
    /// <summary>Returns the asset. If it is a model, the caller can also ask for just its mesh or its animation.</summary>
    public EngineObject? LoadAsset(Type? type) => (AssetStore.As(content, type) ?? content) as EngineObject;
}

/// <summary>A bundle that is being loaded or in use. If it can't be opened, the load ends without a bundle.</summary>
public abstract class WaitForBundleLoad : IWaitable
{
    public string Path { get; init; } = "";
    public AssetBundle? Bundle { get; set; }
}

public interface IBundleLoader
{
    /// <summary>Opens the bundle and stores it in <paramref name="ret"/>, which stays empty if that fails.</summary>
    IEnumerator LoadBundle(string path, WaitForBundleLoad ret);
}

/// <summary>Opens bundles, each only once, and only a limited number at a time.</summary>
public sealed partial class BundleMgr : Singleton<BundleMgr>
{
    const int MAX_BUNDLE_IN_USE_COUNT = 32;

    internal sealed class WaitForBundleLoadInternal : WaitForBundleLoad
    {
        public bool Ready, TookSlot;
        public int RefCount;
        public override bool isDone => Ready;
    }

    readonly List<IBundleLoader> loaders = [new LocalBundleLoader()];
    readonly Dictionary<string, WaitForBundleLoadInternal> cache = [];
    int bundleInUseCount;

    public void RegisterLoader(IBundleLoader loader) => loaders.Add(loader);

    /// <param name="neverRelease">Whether to open the bundle at once, however many are open.</param>
    public WaitForBundleLoad Load(string path, bool neverRelease = false)
    {
        if (cache.TryGetValue(path, out var entry))
        {
            entry.RefCount++;
            return entry;
        }
        cache[path] = entry = new WaitForBundleLoadInternal { Path = path, RefCount = 1 };
        LoadTasks.Start(Open(entry, neverRelease));
        return entry;
    }

    /// <summary>Releases one reference to a finished load. The last one closes the bundle; assets taken from it stay.</summary>
    public void Release(WaitForBundleLoad r)
    {
        if (r is not WaitForBundleLoadInternal entry || --entry.RefCount > 0) return;
        entry.Bundle = null;
        if (cache.GetValueOrDefault(entry.Path) == entry) cache.Remove(entry.Path);
        if (entry.TookSlot) bundleInUseCount--;
        entry.TookSlot = false;
    }

    IEnumerator Open(WaitForBundleLoadInternal entry, bool neverRelease)
    {
        if (!neverRelease)
        {
            while (bundleInUseCount >= MAX_BUNDLE_IN_USE_COUNT) yield return null;
            bundleInUseCount++;
            entry.TookSlot = true;
        }
        for (var i = 0; i < loaders.Count && entry.Bundle == null; i++) yield return loaders[i].LoadBundle(entry.Path, entry);
        if (entry.Bundle == null) LogUtils.Error($"Load Bundle({entry.Path}) failed !!!");
        entry.Ready = true;
    }
}

/// <summary>Opens bundles from the packaged folder.</summary>
public sealed class LocalBundleLoader : IBundleLoader
{
    public IEnumerator LoadBundle(string path, WaitForBundleLoad ret)
    {
        // If no loader finds the path, the manager logs an error.
        if (!AssetStore.Has(path)) yield break;
        var load = AssetStore.Load(path);
        yield return load;
        if (load.Resource != null) ret.Bundle = new AssetBundle(load.Resource);
    }
}
