namespace Nerrin.Engine;

public sealed partial class MeshRenderer
{
    internal override void Collect(DrawList into)
    {
        if (Mesh == null) return;
        var world = Transform.WorldMatrix;
        var bounds = Mesh.Bounds.Transformed(world);
        var parts = Math.Max(1, Mesh.Parts.Length);
        for (var i = 0; i < Math.Max(DrawnMaterials.Length, 0); i++)
            into.Add(new DrawItem(Mesh, i < parts ? i : -1, DrawnMaterials[i], world, Object.Layer, bounds) { CastsShadow = CastsShadow, ReceivesShadow = ReceivesShadow });
    }
}

public sealed partial class SkinnedRenderer
{
    // TODO SkinnedRenderer.Bounds: follow the pose
    public override Bounds Bounds => Mesh?.Bounds.Transformed(Transform.WorldMatrix) ?? default;
    internal override void Collect(DrawList into) { /* TODO SkinnedRenderer.Collect */ }
}
