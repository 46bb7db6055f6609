namespace Mox.Engine;

/// <summary>The loader for working on a scene without bundles. The game itself does not register it.</summary>
public sealed class LocalFileResourceLoader : IResourceLoader
{
    /// <summary>Finds nothing: single assets exist in their packed form only.</summary>
    public IEnumerator LoadResource(string path, WaitForResourceLoad ret, Type type)
    {
        yield return null;
    }

    /// <summary>Opens the scene under its plain name, with materials of its own.</summary>
    public IEnumerator LoadScene(string sceneName, WaitForSceneLoad ret)
    {
        var name = BundleResourceLoader.LastElement(sceneName);
        var load = AssetStore.Load<SceneObject>(BundleResourceLoader.Locate(name).Bundle);
        yield return load;
        if (load.Resource is not SceneObject scene) yield break;
        yield return Scenes.Open(scene, name);
        foreach (var root in Scenes.Roots)
            if (root.ActiveSelf) CopyMaterials(root);
        ret.Progress = WaitForSceneLoad.Opened;
    }

    /// <summary>Afterwards a change to a material below the object leaves the asset as it is.</summary>
    public static void CopyMaterials(SceneObject go)
    {
        foreach (var renderer in go.GetComponentsInChildren<Renderer>(includeInactive: true))
            renderer.SharedMaterials = Array.ConvertAll(renderer.SharedMaterials, material => material?.Clone()!);
    }
}
