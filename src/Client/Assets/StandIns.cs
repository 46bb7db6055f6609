using System.IO;

namespace Mox.Engine;

/// <summary>What is shown in the place of what is missing or broken: magenta, so that nobody takes it for the real thing.</summary>
static class StandIns
{
    const string Characters = "Res/Prefab/Character/", Panels = "Res/Prefab/GUI/";

    /// <summary>Things that stand in the world and that the game waits for.</summary>
    static readonly string[] things = ["Res/Prefab/Building/", "Res/Prefab/Gahter/", "Res/Prefab/Loot/", "Res/Prefab/World/"];

    /// <summary>What to show in place of that file; null for what the game can do without, such as an effect or a picture.</summary>
    public static SceneObject? For(string path)
    {
        var name = Path.GetFileNameWithoutExtension(path);
        if (IsIn(Characters)) return Character(name);
        if (IsIn(Panels)) return AssetStore.MissingPanel($"The panel '{name}' can't be loaded. The console tells more.");
        return Array.Exists(things, IsIn) ? AssetStore.MissingModel(name) : null;

        bool IsIn(string folder) => path.StartsWith(folder, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>The hero has something to stand on, and can leave again.</summary>
    public static SceneObject Scene(string name)
    {
        LogUtils.Error($"there is no scene '{name}'; an empty one takes its place");
        return AssetStore.MissingScene(name);
    }

    /// <summary>A panel whose script has failed looks whole and does nothing; this says why.</summary>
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
