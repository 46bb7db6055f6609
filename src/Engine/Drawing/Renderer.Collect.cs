/*
 * Keeps the list of enabled renderers and turns their meshes into draw items, one for each
 * material. A mesh without bones is placed by its object's world matrix. A skinned one is placed
 * by the matrices from Pose, which already lead to the world; Bake applies the same matrices to
 * the vertices here and stores the result in a mesh.
 */
namespace Nerrin.Engine;

public abstract partial class Renderer
{
    internal static readonly List<Renderer> All = [];

    /// <summary>
    /// The renderer's index in All, or -1 while it isn't listed. A subclass that overrides OnEnable
    /// or OnDisable must call the base method to keep the two in step.
    /// </summary>
    int place = -1;

    public override void OnEnable() { place = All.Count; All.Add(this); }

    /// <summary>
    /// Removes without shifting the list: the last renderer takes the free place, so the order of
    /// All changes. With five listed, removing index 1 moves index 4 there. The place is cleared
    /// last because this renderer may itself be the last one.
    /// </summary>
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
        // A mesh without parts counts as having one. With 2 parts and 3 materials the items get
        // the parts 0, 1 and -1; a null material is skipped, but still uses up its part.
        var parts = Math.Max(1, mesh.Parts.Length);
        for (var i = 0; i < shared.Length; i++)
            if (shared[i] is { } material)
                into.Add(new DrawItem(mesh, i < parts ? i : -1, material, world, Object.Layer, bounds) { Pose = pose, CastsShadow = CastsShadow, ReceivesShadow = ReceivesShadow });
    }
}

public sealed partial class MeshRenderer
{
    internal override void Collect(DrawList into)
    {
        if (Mesh == null) return;
        var world = Transform.WorldMatrix;
        Collect(into, Mesh, world, Mesh.Bounds.Transformed(world), pose: 0);
    }
}

public sealed partial class SkinnedRenderer
{
    static Matrix4x4[] skin = new Matrix4x4[128];
    /// <summary>
    /// The mesh that reach was measured for. It is measured again only when another mesh is
    /// assigned.
    /// </summary>
    Mesh? measured;
    float reach;

    /// <summary>
    /// Estimates the box without posing each vertex: it encloses the living bones and grows by the
    /// skin's reach times the largest bone scale, taken from each bone's X axis. A reach of 0.3 at
    /// scale 2 adds 0.6.
    /// </summary>
    public override Bounds Bounds
    {
        get
        {
            if (Mesh == null) return default;
            if (Bones.Length == 0) return Mesh.Bounds.Transformed(Transform.WorldMatrix);
            if (measured != Mesh) { measured = Mesh; reach = Reach(Mesh); }
            Vector3 min = new(float.MaxValue), max = new(float.MinValue);
            var scale = 0f;
            foreach (var bone in Bones)
            {
                if (!bone.Alive()) continue;
                var world = bone.WorldMatrix;
                min = Vector3.Min(min, world.Translation);
                max = Vector3.Max(max, world.Translation);
                scale = Math.Max(scale, new Vector3(world.M11, world.M12, world.M13).LengthSquared());
            }
            // If no bone is alive, min and max still have their starting values, and the box is
            // empty.
            return min.X > max.X ? default : new Bounds(min, max).Grow(reach * MathF.Sqrt(scale));
        }
    }

    /// <summary>How far the skin reaches from the bone that holds it most.</summary>
    float Reach(Mesh mesh)
    {
        var far = 0f;
        for (var v = 0; v < mesh.Positions.Length && v * 4 + 3 < mesh.BoneIndices.Length; v++)
        {
            var bone = mesh.BoneIndices[v * 4];
            // The bind pose takes the vertex into its bone's space, where its length is the
            // distance from the bone. Only the first of its four bones counts.
            if (bone < BindPoses.Length) far = Math.Max(far, Vector3.Transform(mesh.Positions[v], BindPoses[bone]).LengthSquared());
        }
        return MathF.Sqrt(far);
    }

    internal override void Collect(DrawList into)
    {
        if (Mesh == null) return;
        if (Bones.Length == 0) { Collect(into, Mesh, Transform.WorldMatrix, Bounds, pose: 0); return; }
        Collect(into, Mesh, Matrix4x4.Identity, Bounds, into.AddPose(Pose()));
    }

    /// <summary>Mesh space to the world, for each bone. Valid until the next call for any renderer.</summary>
    ReadOnlySpan<Matrix4x4> Pose()
    {
        if (skin.Length < Bones.Length) skin = new Matrix4x4[Bones.Length * 2];
        // The bind pose applies first, then the bone's world matrix. A bone that is gone is
        // replaced by this object's transform, so its skin stays with the object.
        for (var i = 0; i < Bones.Length; i++)
            skin[i] = (i < BindPoses.Length ? BindPoses[i] : Matrix4x4.Identity) * (Bones[i].Alive() ? Bones[i]! : Transform).WorldMatrix;
        return skin.AsSpan(0, Bones.Length);
    }

    /// <summary>The present pose as a mesh of its own, in this object's space; into an existing one when given.</summary>
    public Mesh Bake(Mesh? into = null)
    {
        // The given mesh must not be this renderer's own, whose positions would be overwritten.
        // Its position and normal arrays are reused if their lengths fit.
        into ??= new Mesh { Name = Name + " (baked)" };
        if (Mesh == null) return into;
        Matrix4x4.Invert(Transform.WorldMatrix, out var toLocal);
        if (into.Positions.Length != Mesh.Positions.Length) into.Positions = new Vector3[Mesh.Positions.Length];
        if (into.Normals.Length != Mesh.Normals.Length) into.Normals = new Vector3[Mesh.Normals.Length];
        (into.Uv, into.Uv2, into.Colors, into.Indices, into.Parts) = (Mesh.Uv, Mesh.Uv2, Mesh.Colors, Mesh.Indices, Mesh.Parts);
        var pose = Pose();
        for (var v = 0; v < Mesh.Positions.Length; v++)
        {
            Vector3 position = default, normal = default;
            for (var k = v * 4; k < v * 4 + 4 && k < Mesh.BoneIndices.Length; k++)
            {
                if (Mesh.BoneWeights[k] == 0 || Mesh.BoneIndices[k] >= pose.Length) continue;
                // The sum is taken in world space and not divided by the total weight, so the
                // weights should add up to 1. With 0.75 on a bone that puts the vertex at x = 0
                // and 0.25 on one that puts it at 4, x is 1.
                position += Vector3.Transform(Mesh.Positions[v], pose[Mesh.BoneIndices[k]]) * Mesh.BoneWeights[k];
                if (v < Mesh.Normals.Length) normal += Vector3.TransformNormal(Mesh.Normals[v], pose[Mesh.BoneIndices[k]]) * Mesh.BoneWeights[k];
            }
            into.Positions[v] = Vector3.Transform(position, toLocal);
            if (v < into.Normals.Length) into.Normals[v] = Vector3.TransformNormal(normal, toLocal);
        }
        into.Changed();
        return into;
    }
}
