namespace Mox.Engine;

/// <summary>Loads assets and scenes from one kind of source. A loader only fills in the handle; the manager decides when the load is complete.</summary>
public interface IResourceLoader
{
    /// <summary>Loads the asset and stores it in <paramref name="ret"/>, which stays empty if there is none.</summary>
    IEnumerator LoadResource(string path, WaitForResourceLoad ret, Type type);

    /// <summary>Opens the scene, and raises the progress to <see cref="WaitForSceneLoad.Opened"/>.</summary>
    IEnumerator LoadScene(string sceneName, WaitForSceneLoad ret);
}

/// <summary>Loads assets and scenes from their bundles.</summary>
public sealed class BundleResourceLoader : IResourceLoader
{
    const float ProgressAFrame = 0.01f, BundleIsOpen = 0.3f;

    public IEnumerator LoadResource(string path, WaitForResourceLoad ret, Type type)
    {
        path = path.ToLowerInvariant();
        var load = BundleMgr.Instance.Load(path + BundleConsts.BUNDLE_FILE_EXT);
        yield return load;
        if (load.Bundle != null) ret.Resource = load.Bundle.LoadAsset(type);
        else LogUtils.Error("load bundle failed : " + path);
        BundleMgr.Instance.Release(load);
    }

    public IEnumerator LoadScene(string sceneName, WaitForSceneLoad ret)
    {
        var (path, name) = Locate(sceneName);
        ret.Progress = 0;
        var load = BundleMgr.Instance.Load(path);
        while (!load.isDone)
        {
            ret.Progress = Math.Min(BundleIsOpen, ret.Progress + ProgressAFrame);
            yield return null;
        }
        ret.Progress = BundleIsOpen;
        if (!ret.IsOvertaken)
        {
            var scene = load.Bundle?.LoadAsset(typeof(SceneObject)) as SceneObject;
            yield return Scenes.Open(scene ?? StandIns.Scene(name), name + BundleConsts.SCENE_NAME_SUFFIX);
        }
        ret.Progress = WaitForSceneLoad.Opened;
        BundleMgr.Instance.Release(load);
    }

    /// <summary>Finds a scene's bundle and its name. The request is either just the name or a path.</summary>
    internal static (string Bundle, string Name) Locate(string request)
    {
        var isPath = request.StartsWith("Res/Scenes", StringComparison.Ordinal) || request.StartsWith("res/scenes", StringComparison.Ordinal);
        var bundle = isPath
            ? request + BundleConsts.SCENE_SUFFIX + BundleConsts.BUNDLE_FILE_EXT
            : string.Format(CultureInfo.InvariantCulture, BundleConsts.SCENE_BUNDLE_PATH_FORMATTER, request, BundleConsts.BUNDLE_FILE_EXT);
        return (bundle.ToLowerInvariant(), isPath ? LastElement(request) : request);
    }

    internal static string LastElement(string path) => path[(path.LastIndexOf('/') + 1)..];
}
