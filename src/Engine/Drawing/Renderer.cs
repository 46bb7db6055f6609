namespace Nerrin.Engine;

/// <summary>Draws its object. If it has more materials than the mesh has parts, each extra material draws the whole mesh once more.</summary>
public abstract partial class Renderer : Component
{
    /// <summary>The enabled renderers, each at the index that its <see cref="place"/> holds.</summary>
    internal static readonly List<Renderer> All = [];

    /// <summary>0 if the scene's light map, its <see cref="SoftShade"/>, covers this object; -1 if it doesn't.</summary>
    public int LightmapIndex = -1;
    /// <summary>The object's part of the light map: the mesh's second coordinates are multiplied by X and Y, and then shifted by Z and W.</summary>
    public Vector4 LightmapScaleOffset = new(1, 1, 0, 0);

    int place = -1;
    Material[] shared = [];
    bool own;

    public bool CastsShadow = true, ReceivesShadow = true;

    /// <summary>
    /// Whether the object hides even what shows through walls (see <see cref="Surface.WhereHidden"/>). It should if it moves about, like a bag on somebody's back or a coin
    /// that flies past him.
    /// </summary>
    [NotData] public bool HidesAll;

    /// <summary>Sets <see cref="HidesAll"/> for the object and everything attached to it.</summary>
    public static void HideAllBehind(SceneObject thing)
    {
        foreach (var part in thing.GetComponentsInChildren<Renderer>(includeInactive: true)) part.HidesAll = true;
    }

    /// <summary>A copy of the list of materials. The materials themselves are shared with everything else that uses them. To change the list, assign it.</summary>
    public Material[] SharedMaterials { get => (Material[])shared.Clone(); set { shared = (Material[])value.Clone(); own = false; } }

    /// <summary>Materials that no other renderer uses: copies of the shared ones, created when this is first read, and named "… (Instance)".</summary>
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

    /// <summary>The list of materials itself rather than a copy, for code that sets material values in every frame.</summary>
    public ReadOnlySpan<Material> MaterialsInUse() => shared;

    internal Material[] DrawnMaterials => shared;

    /// <summary>The box around the object in the world, according to its latest pose.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Adds what this renderer draws in the current frame.</summary>
    internal abstract void Collect(DrawList into);

    public override void OnEnable()
    {
        place = All.Count;
        All.Add(this);
    }

    public override void OnDisable()
    {
        if (place < 0) return;
        All[place] = All[^1];
        All[place].place = place;
        All.RemoveAt(All.Count - 1);
        place = -1;
    }

    private protected void Collect(DrawList into, Mesh mesh, in Matrix4x4 world, in Bounds bounds, int pose)
    {
        var parts = Math.Max(1, mesh.Parts.Length);
        for (var i = 0; i < shared.Length; i++)
            if (shared[i] is { } material)
                into.Add(new DrawItem(mesh, i < parts ? i : -1, material, world, Object.Layer, bounds)
                {
                    Pose = pose, HidesAll = HidesAll, CastsShadow = CastsShadow, ReceivesShadow = ReceivesShadow,
                    Lightmap = LightmapIndex == 0 && ReceivesShadow ? LightmapScaleOffset : default,
                });
    }
}
