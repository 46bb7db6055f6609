using System.Runtime.InteropServices;

namespace Nerrin.Engine;

/// <summary>Something to draw: part of a mesh, with its material and its place. Part -1 stands for the whole mesh.</summary>
public readonly record struct DrawItem(Mesh Mesh, int Part, Material Material, Matrix4x4 World, int Layer, Bounds Bounds)
{
    /// <summary>The number of the mesh's pose, which <see cref="DrawList.AddPose"/> returns; 0 for a mesh without bones.</summary>
    public int Pose { get; init; }
    /// <summary>See <see cref="Renderer.HidesAll"/>.</summary>
    public bool HidesAll { get; init; }
    public bool CastsShadow { get; init; }
    public bool ReceivesShadow { get; init; }
    /// <summary>The <see cref="Renderer.LightmapScaleOffset"/>; zero if there is no light map on the mesh.</summary>
    public Vector4 Lightmap { get; init; }
}

/// <summary>Everything that is drawn in a frame. The list reuses its arrays, so it creates no garbage.</summary>
public sealed partial class DrawList
{
    readonly List<DrawItem> items = [];
    Vector4[] poses = new Vector4[1024 * 16];
    int poseEnd;

    public void Add(in DrawItem item) => items.Add(item);
    public IReadOnlyList<DrawItem> Items => items;
    internal ReadOnlySpan<DrawItem> Span => CollectionsMarshal.AsSpan(items);

    /// <summary>Adds the bone matrices of a mesh for this frame, and returns the number of this pose.</summary>
    public int AddPose(ReadOnlySpan<Matrix4x4> bones)
    {
        while (poseEnd + bones.Length * 3 > poses.Length) Array.Resize(ref poses, poses.Length * 2);
        var first = poseEnd;
        foreach (ref readonly var m in bones)
        {
            poses[poseEnd++] = new Vector4(m.M11, m.M21, m.M31, m.M41);
            poses[poseEnd++] = new Vector4(m.M12, m.M22, m.M32, m.M42);
            poses[poseEnd++] = new Vector4(m.M13, m.M23, m.M33, m.M43);
        }
        return first + 1;
    }

    internal ReadOnlySpan<Vector4> Poses => poses.AsSpan(0, poseEnd);

    internal bool HasAny(int layers)
    {
        foreach (ref readonly var item in Span)
            if ((layers >> item.Layer & 1) != 0) return true;
        return false;
    }

    internal void Collect(IReadOnlyList<Renderer> renderers)
    {
        items.Clear();
        poseEnd = 0;
        for (var i = 0; i < renderers.Count; i++)
            try { renderers[i].Collect(this); }
            catch (Exception e) { Log.Error($"{renderers[i]} can't be drawn", e); }
    }
}
