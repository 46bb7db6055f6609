namespace Nerrin.Engine;

/// <summary>A flat piece for a picture, one metre square before its object's scale. It faces forward.</summary>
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
