namespace Nerrin.Engine;

/// <summary>One thing to draw: a part of a mesh with a material at a place.</summary>
public readonly record struct DrawItem(Mesh Mesh, int Part, Material Material, Matrix4x4 World, int Layer, Bounds Bounds)
{
    /// <summary>Bone matrices of a skinned mesh, valid for this frame.</summary>
    public Matrix4x4[]? Skin { get; init; }
    public bool CastsShadow { get; init; }
    public bool ReceivesShadow { get; init; }
}

/// <summary>All that a frame draws, sorted by queue; the arrays are reused from frame to frame.</summary>
public sealed partial class DrawList
{
    readonly List<DrawItem> items = [];

    public void Add(in DrawItem item) => items.Add(item);
    public IReadOnlyList<DrawItem> Items => items;
}
