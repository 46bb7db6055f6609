using System.Collections;
using System.Globalization;
using System.Linq;

namespace Mox.Engine;

public interface IResourceLoader
{
    /// <summary>Sets the resource when it finds the asset; never the handle's readiness.</summary>
    IEnumerator LoadResource(string path, WaitForResourceLoad ret, Type type);
    IEnumerator LoadScene(string sceneName, WaitForSceneLoad ret);
}

/// <summary>Takes assets and scenes from their bundles.</summary>
public sealed class BundleResourceLoader : IResourceLoader
{
    // What the game can't go on without gets a stand-in: a unit without a model would load for ever.
    static readonly string[] needed = ["res/prefab/character/", "res/prefab/building/", "res/prefab/gahter/", "res/prefab/loot/", "res/prefab/world/"];

    public IEnumerator LoadResource(string path, WaitForResourceLoad ret, Type type)
    {
        path = path.ToLowerInvariant();
        var bundle = BundleMgr.Instance.Load(path + BundleConsts.BUNDLE_FILE_EXT);
        if (!bundle.isDone) yield return bundle;
        if (bundle.Bundle != null) ret.Resource = bundle.Bundle.LoadAsset(type);
        else
        {
            LogUtils.Error("load bundle failed : " + path);
            if (needed.Any(path.StartsWith)) ret.Resource = StandIn(path);
        }
        BundleMgr.Instance.Release(bundle);
    }

    static SceneObject StandIn(string path)
    {
        var model = AssetStore.MissingModel(System.IO.Path.GetFileNameWithoutExtension(path));
        if (!path.StartsWith(needed[0], StringComparison.Ordinal)) return model;
        var slot = model.AddComponent<Mox.Share.ModelSlot>();
        slot.rendererList = model.GetComponents<Renderer>().ToList();
        slot.root = slot.body = model.Transform;
        return model;
    }

    public IEnumerator LoadScene(string sceneName, WaitForSceneLoad ret)
    {
        var (path, name) = Locate(sceneName);
        ret.Progress = 0;
        var bundle = BundleMgr.Instance.Load(path);
        while (!bundle.isDone)
        {
            ret.Progress = Math.Min(0.3f, ret.Progress + 0.01f);
            yield return null;
        }
        ret.Progress = 0.3f;
        if (ret.IsOvertaken) yield return null;
        else if (bundle.Bundle?.LoadAsset(typeof(SceneObject)) is SceneObject scene) yield return Scenes.Open(scene, name + BundleConsts.SCENE_NAME_SUFFIX);
        else
        {
            LogUtils.Error($"there is no scene '{name}'");
            yield return null;
        }
        ret.Progress = 0.7f;
        BundleMgr.Instance.Release(bundle);
    }

    /// <summary>A scene is asked for by its bare name or by its path.</summary>
    internal static (string Bundle, string Name) Locate(string request) =>
        request.StartsWith("Res/Scenes", StringComparison.Ordinal) || request.StartsWith("res/scenes", StringComparison.Ordinal)
            ? ((request + BundleConsts.SCENE_SUFFIX + BundleConsts.BUNDLE_FILE_EXT).ToLowerInvariant(), request[(request.LastIndexOf('/') + 1)..])
            : (string.Format(CultureInfo.InvariantCulture, BundleConsts.SCENE_BUNDLE_PATH_FORMATTER, request, BundleConsts.BUNDLE_FILE_EXT).ToLowerInvariant(), request);
}
