using System.IO;
using System.Linq;

namespace Nerrin.Engine;

static class AssetKinds
{
    static readonly HashSet<string> endings =
        [".prefab", ".scene", ".panel", ".glb", ".mat", ".tex", ".png", ".jpg", ".bmp", ".sprites", ".anim", ".mesh", ".wav", ".ogg", ".mp3"];

    /// <summary>Whether the path is that of an asset. A dot isn't proof, since names of bones and other objects may contain one too.</summary>
    public static bool IsAsset(string path) => endings.Contains(Path.GetExtension(path));

    /// <summary>The asset as the wanted type: a model can also provide its mesh, its material or its clip. Null if it has none.</summary>
    public static object? As(object asset, Type? type)
    {
        if (type == null || type.IsInstanceOfType(asset)) return asset;
        if (asset is not SceneObject o) return null;
        if (type == typeof(Mesh))
            return o.GetComponentInChildren<MeshRenderer>(true)?.Mesh ?? o.GetComponentInChildren<SkinnedRenderer>(true)?.Mesh;
        if (type == typeof(Material)) return o.GetComponentInChildren<Renderer>(true)?.SharedMaterials.FirstOrDefault();
        if (type == typeof(Clip)) return o.GetComponentInChildren<AnimationPlayer>(true)?.Clips.FirstOrDefault();
        return type.IsSubclassOf(typeof(Component)) ? o.GetComponent(type) : null;
    }

    /// <summary>An asset of that type to show in place of a missing one.</summary>
    public static object? StandIn(Type type) =>
        type == typeof(Texture) ? Pictures.Checker
        : type == typeof(Material) ? new Material("Unlit", "missing") { Color = new Color(1, 0, 1) }
        : type == typeof(Mesh) ? Shapes.Box(Vector3.One)
        : type == typeof(SceneObject) ? AssetStore.MissingModel("missing")
        : null;
}
