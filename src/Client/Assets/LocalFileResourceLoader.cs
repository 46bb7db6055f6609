namespace Mox.Engine;

/// <summary>Opens scenes by their plain names, for developers who are working on a scene. The game itself doesn't register this loader.</summary>
public sealed class LocalFileResourceLoader : IResourceLoader
{
    /// <summary>Finds nothing, since single assets exist only in packed form.</summary>
    public IEnumerator LoadResource(string path, WaitForResourceLoad ret, Type type)
    {
        yield return null;
    }

    /// <summary>Opens the scene, and gives its objects their own copies of the materials.</summary>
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

    /// <summary>Copies the materials of an object and its children, so that changing them doesn't change the assets.</summary>
    public static void CopyMaterials(SceneObject go)
    {
        foreach (var renderer in go.GetComponentsInChildren<Renderer>(includeInactive: true))
            renderer.SharedMaterials = Array.ConvertAll(renderer.SharedMaterials, material => material?.Clone()!);
    }
}
