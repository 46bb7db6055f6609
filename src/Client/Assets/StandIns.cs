using System.IO;
using Mox.Share;

namespace Mox.Engine;

/// <summary>What is shown in the place of an asset that is missing or damaged: loud and magenta, so that nobody takes it for the real thing.</summary>
static class StandIns
{
    const string Characters = "Res/Prefab/Character/";
    const float GroundSize = 400;

    /// <summary>Things that stand in the world and that the game waits for. It does without all others.</summary>
    static readonly string[] needed = [Characters, "Res/Prefab/Building/", "Res/Prefab/Gahter/", "Res/Prefab/Loot/", "Res/Prefab/World/"];

    /// <summary>A box, or null where none is needed.</summary>
    public static SceneObject? Model(string path)
    {
        if (!Array.Exists(needed, folder => IsIn(folder, path))) return null;
        var model = AssetStore.MissingModel(Path.GetFileNameWithoutExtension(path));
        if (!IsIn(Characters, path)) return model;
        var slot = model.AddComponent<ModelSlot>();
        slot.rendererList = [.. model.GetComponents<Renderer>()];
        slot.root = slot.body = model.Transform;
        return model;
    }

    /// <summary>Bare ground: the hero has something to stand on, and can leave again.</summary>
    public static SceneObject Scene(string name)
    {
        LogUtils.Error($"there is no scene '{name}'; an empty one takes its place");
        var scene = AssetStore.MissingModel(name);
        var ground = scene.Clone(scene.Transform);
        ground.Name = "MissingScene";
        ground.GetComponent<Collider>()!.DestroyNow();
        ground.GetComponent<MeshRenderer>()!.Mesh = Shapes.Plane(GroundSize, GroundSize);
        return scene;
    }

    static bool IsIn(string folder, string path) => path.StartsWith(folder, StringComparison.OrdinalIgnoreCase);
}
