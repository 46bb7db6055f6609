namespace Nerrin.Engine;

public static partial class AssetStore
{
    /// <summary>The asset as the wanted type: a model can also provide its mesh, its material or its clip. Null if it has none.</summary>
    public static object? As(object asset, Type? type) => AssetKinds.As(asset, type);

    /// <summary>A template that replaces a missing model: a magenta box, one metre wide and two high, that can be hit and picked.</summary>
    public static SceneObject MissingModel(string name)
    {
        var o = new SceneObject(name, asset: true);
        var renderer = o.AddComponent<MeshRenderer>();
        renderer.Mesh = Shapes.Box(new Vector3(1, 2, 1), Vector3.UnitY);
        renderer.SharedMaterials = [new Material("Lit", "missing") { Color = new Color(1, 0, 1) }];
        var box = o.AddComponent<BoxCollider>();
        (box.Center, box.Size) = (Vector3.UnitY, new Vector3(1, 2, 1));
        return o;
    }

    /// <summary>A template that replaces a missing scene: chequered ground and nothing else.</summary>
    public static SceneObject MissingScene(string name)
    {
        var scene = new SceneObject(name, asset: true);
        var ground = Below(scene, "MissingScene").AddComponent<MeshRenderer>();
        ground.Mesh = Shapes.Plane(400, 400);
        ground.SharedMaterials = [new Material("Lit", "missing") { MainTexture = Pictures.Checker, TextureScale = new Vector2(50) }];
        return scene;
    }

    /// <summary>A template that replaces a missing part of the interface: a magenta strip that says what is wrong, and takes no touches.</summary>
    public static SceneObject MissingPanel(string text)
    {
        var strip = new SceneObject("MissingPanel", asset: true) { Layer = Layers.Number("UI") };
        strip.AddComponent<Panel>().Depth = 1900;
        var back = Below(strip, "Back").AddComponent<PlainBox>();
        back.Width = 900;
        back.Height = 44;
        back.Color = new Color(0.7f, 0, 0.7f, 0.9f);
        var label = Below(strip, "Text").AddComponent<Label>();
        label.Text = text;
        label.Markup = false;
        label.Depth = 1;
        return strip;
    }

    static SceneObject Below(SceneObject template, string name)
    {
        var child = new SceneObject(name, asset: true) { Layer = template.Layer };
        child.Transform.SetParent(template.Transform, keepWorld: false);
        return child;
    }
}
