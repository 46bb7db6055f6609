using System.IO;

namespace Mox.Engine;

/// <summary>Makes replacements for missing or broken assets. They are magenta, so that nobody mistakes them for the real thing.</summary>
static class StandIns
{
    const string Characters = "Res/Prefab/Character/", Panels = "Res/Prefab/GUI/";

    /// <summary>The folders of models that stand in the world. The game waits for these to load.</summary>
    static readonly string[] things = ["Res/Prefab/Building/", "Res/Prefab/Gahter/", "Res/Prefab/Loot/", "Res/Prefab/World/"];

    /// <summary>The stand-in for a missing file; null if the game can do without the asset, such as an effect or a picture.</summary>
    public static SceneObject? For(string path)
    {
        var name = Path.GetFileNameWithoutExtension(path);
        if (IsIn(Characters)) return Character(name);
        if (IsIn(Panels)) return AssetStore.MissingPanel($"The panel '{name}' can't be loaded. The console tells more.");
        return Array.Exists(things, IsIn) ? AssetStore.MissingModel(name) : null;

        bool IsIn(string folder) => path.StartsWith(folder, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>An empty scene to replace a missing one. It gives the hero ground to stand on, and he can leave it.</summary>
    public static SceneObject Scene(string name)
    {
        LogUtils.Error($"there is no scene '{name}'; an empty one takes its place");
        return AssetStore.MissingScene(name);
    }

    /// <summary>Shows a message on a panel whose script has failed. Otherwise the panel would look fine and do nothing.</summary>
    public static void MarkBrokenScript(SceneObject owner, string script)
    {
        if (owner.Layer != Layers.Number("UI")) return;
        AssetStore.MissingPanel($"The script '{script}' has failed. The console tells more.").Clone(owner.Transform);
    }

    static SceneObject Character(string name)
    {
        var model = AssetStore.MissingModel(name);
        var slot = model.AddComponent<ModelSlot>();
        slot.rendererList = [.. model.GetComponents<Renderer>()];
        slot.body = slot.headSlot = model.Transform;
        return model;
    }
}
