namespace Nerrin.Engine;

/// <summary>Draws something of its object. A further material than the mesh has parts draws the whole mesh once more.</summary>
public abstract partial class Renderer : Component
{
    Material[] shared = [];
    bool own;

    public bool CastsShadow = true, ReceivesShadow = true;

    /// <summary>A copy of the list; materials in it are shared with all who use them. Assign to change the list.</summary>
    public Material[] SharedMaterials { get => (Material[])shared.Clone(); set { shared = (Material[])value.Clone(); own = false; } }

    /// <summary>The same, but this renderer's private copies, made at the first read and named "… (Instance)".</summary>
    [NotData]
    public Material[] Materials
    {
        get
        {
            if (!own)
            {
                for (var i = 0; i < shared.Length; i++) shared[i] = shared[i].Clone(shared[i].Name + " (Instance)");
                own = true;
            }
            return (Material[])shared.Clone();
        }
        set { shared = (Material[])value.Clone(); own = true; }
    }

    internal Material[] DrawnMaterials => shared;

    /// <summary>In the world, as of the last pose.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Adds what is to be drawn in this frame.</summary>
    internal abstract void Collect(DrawList into);
}

public sealed partial class MeshRenderer : Renderer
{
    public Mesh? Mesh;
    public override Bounds Bounds => Mesh?.Bounds.Transformed(Transform.WorldMatrix) ?? default;
}

/// <summary>A mesh bent by bones, which are scene objects anywhere; skinning uses their world places.</summary>
public sealed partial class SkinnedRenderer : Renderer
{
    public Mesh? Mesh;
    public Transform?[] Bones = [];
    /// <summary>Mesh space to bone space in the bind pose, one for each bone.</summary>
    public Matrix4x4[] BindPoses = [];
}
