namespace Nerrin.Engine;

public static partial class AssetStore
{
    /// <summary>The asset as the wanted type: a model also gives its mesh, its material or its movement. Null when it has none.</summary>
    public static object? As(object asset, Type? type) => AssetKinds.As(asset, type);

    /// <summary>A template in the place of a missing model: a magenta box, one metre wide and two high, that can be hit and picked.</summary>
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
}
