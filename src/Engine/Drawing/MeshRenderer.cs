namespace Nerrin.Engine;

/// <summary>Draws a mesh without bones at its object's place.</summary>
public sealed class MeshRenderer : Renderer
{
    public Mesh? Mesh;
    public override Bounds Bounds => Mesh?.Bounds.Transformed(Transform.WorldMatrix) ?? default;
    private protected override Mesh? Posed => Mesh;

    internal override void Collect(DrawList into)
    {
        if (Mesh == null) return;
        var world = Transform.WorldMatrix;
        Collect(into, Mesh, world, Mesh.Bounds.Transformed(world), pose: 0);
    }
}
