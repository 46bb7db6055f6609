namespace Nerrin.Engine;

/// <summary>Draws a mesh that is bent by bones. The bones are scene objects, and can be anywhere in the scene: only their positions in the world matter.</summary>
public sealed class SkinnedRenderer : Renderer
{
    static Matrix4x4[] skin = new Matrix4x4[128];
    Mesh? measured;
    float reach;

    public Mesh? Mesh;
    public Transform?[] Bones = [];
    /// <summary>For each bone, the matrix from the mesh's space to the bone's, in the pose that the mesh was made in.</summary>
    public Matrix4x4[] BindPoses = [];

    public override Bounds Bounds
    {
        get
        {
            if (Mesh == null) return default;
            if (Bones.Length == 0) return Mesh.Bounds.Transformed(Transform.WorldMatrix);
            if (measured != Mesh) reach = Reach(Mesh);
            measured = Mesh;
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
            return min.X > max.X ? default : new Bounds(min, max).Grow(reach * MathF.Sqrt(scale));
        }
    }

    private protected override Mesh? Posed => Bones.Length == 0 ? Mesh : Bake();

    /// <summary>The greatest distance of a vertex from the bone that moves it most.</summary>
    float Reach(Mesh mesh)
    {
        var far = 0f;
        for (var v = 0; v < mesh.Positions.Length && v * 4 + 3 < mesh.BoneIndices.Length; v++)
        {
            var bone = mesh.BoneIndices[v * 4];
            if (bone < BindPoses.Length) far = Math.Max(far, Vector3.Transform(mesh.Positions[v], BindPoses[bone]).LengthSquared());
        }
        return MathF.Sqrt(far);
    }

    internal override void Collect(DrawList into)
    {
        if (Mesh == null) return;
        if (Bones.Length == 0) Collect(into, Mesh, Transform.WorldMatrix, Bounds, pose: 0);
        else Collect(into, Mesh, Matrix4x4.Identity, Bounds, into.AddPose(Pose()));
    }

    /// <summary>For each bone, the matrix from the mesh's space to the world. It is valid until this is called for any other renderer.</summary>
    ReadOnlySpan<Matrix4x4> Pose()
    {
        if (skin.Length < Bones.Length) skin = new Matrix4x4[Bones.Length * 2];
        for (var i = 0; i < Bones.Length; i++)
            skin[i] = (i < BindPoses.Length ? BindPoses[i] : Matrix4x4.Identity) * (Bones[i].Alive() ? Bones[i]! : Transform).WorldMatrix;
        return skin.AsSpan(0, Bones.Length);
    }

    /// <summary>Creates a mesh without bones in the current pose, in this object's space. An existing mesh can be passed in to be reused.</summary>
    public Mesh Bake(Mesh? into = null)
    {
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
                position += Vector3.Transform(Mesh.Positions[v], pose[Mesh.BoneIndices[k]]) * Mesh.BoneWeights[k];
                if (v < Mesh.Normals.Length)
                    normal += Vector3.TransformNormal(Mesh.Normals[v], pose[Mesh.BoneIndices[k]]) * Mesh.BoneWeights[k];
            }
            into.Positions[v] = Vector3.Transform(position, toLocal);
            if (v < into.Normals.Length) into.Normals[v] = Vector3.TransformNormal(normal, toLocal);
        }
        into.Changed();
        return into;
    }
}
