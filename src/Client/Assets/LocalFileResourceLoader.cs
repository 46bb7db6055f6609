namespace Mox.Engine;

/// <summary>Opens scenes under their plain names, for developers who work on a scene. The game itself does not register this loader.</summary>
public sealed class LocalFileResourceLoader : IResourceLoader
{
    /// <summary>Finds nothing: single assets exist in their packed form only.</summary>
    public IEnumerator LoadResource(string path, WaitForResourceLoad ret, Type type)
    {
        yield return null;
    }

    /// <summary>Opens the scene, and gives its objects materials of their own.</summary>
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

    /// <summary>Copies the materials of an object and its children, so that changes to them leave the assets as they are.</summary>
    public static void CopyMaterials(SceneObject go)
    {
        foreach (var renderer in go.GetComponentsInChildren<Renderer>(includeInactive: true))
            renderer.SharedMaterials = Array.ConvertAll(renderer.SharedMaterials, material => material?.Clone()!);
    }
}
