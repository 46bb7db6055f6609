using System.IO;

namespace Nerrin.Engine;

/// <summary>
/// The packaged assets, one file each, found by their path below <see cref="Root"/> (case and a trailing ".bundle" don't matter). Files are read and
/// decoded off the main thread and finished on it. If one fails, the log names it, and its handle has no resource. The store keeps nothing alive: an
/// asset lives as long as something refers to it, and until then loading it again returns the same one.
/// </summary>
public static partial class AssetStore
{
    static readonly Dictionary<string, WeakReference<object>> loaded = [];
    static readonly Dictionary<string, Loading> loading = [];
    static Dictionary<string, string> files = [];
    static string indexed = "", root = "";

    /// <summary>The folder of the packaged assets. By default, this is the storage's own.</summary>
    public static string Root { get => root == "" ? Storage.Packaged : root; set => root = value; }

    /// <summary>How many loaded assets were in use at the last <see cref="Sweep"/>.</summary>
    internal static int Count => loaded.Count;

    /// <summary>Raised before a file is read from the disk, with its path.</summary>
    internal static event Action<string>? Reading;

    public static bool Has(string path) => FileOf(Key(path)) != null;

    public static LoadHandle Load<T>(string path) => Load(path, typeof(T));

    /// <summary>Starts or joins a load. The handle is done at once when the asset is still in use somewhere.</summary>
    /// <param name="type">Picks what is wanted from a file that holds several things, such as the mesh of a model.</param>
    public static LoadHandle Load(string path, Type? type = null)
    {
        var key = Key(path);
        var handle = new LoadHandle(path);
        if (Find(key) is { } asset) Deliver(handle, asset, type);
        else Start(key).Then(whole => Deliver(handle, whole.Resource, type, whole.Error));
        return handle;
    }

    /// <summary>The bytes of a small file, read at once; null if there is none. For things that are needed before the first frame.</summary>
    public static byte[]? Read(string path) => FileOf(Key(path)) is { } file ? File.ReadAllBytes(file) : null;

    /// <summary>Makes the next load read the file again. Objects that use the asset now keep the old one.</summary>
    public static void Unload(string path) => loaded.Remove(Key(path));

    /// <summary>
    /// Frees assets that nothing refers to any more. The game goes on while they are searched for, since players can see a pause. The store drops their names at
    /// the next call.
    /// </summary>
    public static void Sweep()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        foreach (var (key, reference) in loaded) if (!reference.TryGetTarget(out _)) loaded.Remove(key);
    }

    static void Deliver(LoadHandle handle, object? asset, Type? type, string? error = null)
    {
        if (asset == null) { handle.Finish(null, error ?? "missing"); return; }
        var wanted = AssetKinds.As(asset, type);
        if (wanted == null) Log.Error($"the asset '{handle.Path}' holds no {type!.Name}");
        handle.Finish(wanted, wanted == null ? "of another type" : null);
    }

    static object? Find(string key) =>
        loaded.TryGetValue(key, out var reference) && reference.TryGetTarget(out var asset)
        && asset is not EngineObject { IsDestroyed: true } ? asset : null;

    static LoadHandle Start(string key)
    {
        if (loading.TryGetValue(key, out var running)) return running.Handle;
        var load = new Loading(key);
        if (FileOf(key) is not { } file)
        {
            Log.Error($"there is no asset '{key}'");
            load.Handle.Finish(null, "missing");
            return load.Handle;
        }
        loading[key] = load;
        Reading?.Invoke(key);
        if (WaitsForLoads) load.Read(file);
        else Readers.Run(() => load.Read(file));
        return load.Handle;
    }

    static string Key(string path)
    {
        var key = path.Replace('\\', '/').TrimStart('/').ToLowerInvariant();
        return key.EndsWith(".bundle", StringComparison.Ordinal) ? key[..^7] : key;
    }

    // Requests name an asset by its kind, but the file's extension may be that of its format.
    static readonly Dictionary<string, string[]> formats = new()
    {
        [".prefab"] = [".glb"], [".anim"] = [".glb"], [".mesh"] = [".glb"], [".tex"] = [".png", ".jpg"],
    };

    static string? FileOf(string key)
    {
        if (indexed != Root) files = Index(indexed = Root);
        if (files.TryGetValue(key, out var file)) return file;
        foreach (var ending in formats.GetValueOrDefault(Path.GetExtension(key), []))
            if (files.TryGetValue(Path.ChangeExtension(key, ending), out file)) return file;
        return null;
    }

    static Dictionary<string, string> Index(string folder)
    {
        var found = new Dictionary<string, string>();
        if (!Directory.Exists(folder)) return found;
        foreach (var file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
            found[Key(Path.GetRelativePath(folder, file))] = file;
        return found;
    }
}
