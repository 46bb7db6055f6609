namespace Nerrin.Engine;

/// <summary>A flat square that shows an image. It faces forward, and is one metre wide before its object's scale.</summary>
public sealed class Patch : Renderer
{
    static readonly Mesh square = Square();

    public override Bounds Bounds => square.Bounds.Transformed(Transform.WorldMatrix);

    internal override void Collect(DrawList into) => Collect(into, square, Transform.WorldMatrix, Bounds, pose: 0);

    static Mesh Square()
    {
        var b = new MeshBuilder();
        b.Quad(new(0.5f, -0.5f, 0), new(0.5f, 0.5f, 0), new(-0.5f, 0.5f, 0), new(-0.5f, -0.5f, 0));
        return b.Build("patch");
    }
}
