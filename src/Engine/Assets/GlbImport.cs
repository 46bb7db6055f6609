using System.IO;
using System.Linq;
using System.Text.Json;
using System.Text.Json.Nodes;
using SharpGLTF.Schema2;

namespace Nerrin.Engine;

/// <summary>
/// Turns a .glb file into an object template: nodes become scene objects, with meshes, materials and one <see cref="AnimationPlayer"/> for all clips.
/// The game's space is the mirror image of the file's: x changes its sign here, and nowhere else.
/// </summary>
public static partial class GlbImport
{
    /// <summary>The shader for the materials of such files. The game may choose another.</summary>
    public static string Shader { get; set; } = "Lit";

    /// <summary>Reads a file. May run on any thread. Throws when the file is damaged.</summary>
    /// <param name="name">The name for the template, which messages use too.</param>
    public static SceneObject Load(Stream stream, string name) =>
        new Builder(ModelRoot.ReadGLB(stream, new ReadSettings { Validation = SharpGLTF.Validation.ValidationMode.TryFix }), name).Build();

    static Vector3 Mirrored(Vector3 v) => v with { X = -v.X };
    static Quaternion Mirrored(Quaternion q) => new(q.X, -q.Y, -q.Z, q.W);

    /// <summary>The matrix S·M·S, where S changes the sign of x.</summary>
    static Matrix4x4 Mirrored(Matrix4x4 m)
    {
        (m.M12, m.M13, m.M14, m.M21, m.M31, m.M41) = (-m.M12, -m.M13, -m.M14, -m.M21, -m.M31, -m.M41);
        return m;
    }

    sealed partial class Builder(ModelRoot file, string name)
    {
        readonly Dictionary<Node, SceneObject> objects = [];

        public SceneObject Build()
        {
            var root = new SceneObject(name, asset: true);
            foreach (var node in (file.DefaultScene ?? file.LogicalScenes[0]).VisualChildren) Add(node, root);
            foreach (var (node, o) in objects) if (node.Mesh != null) AddRenderer(o, node);
            AddClips(root);
            return root;
        }

        void Add(Node node, SceneObject parent)
        {
            var o = new SceneObject(node.Name ?? "node" + node.LogicalIndex, asset: true);
            objects[node] = o;
            o.Transform.SetParent(parent.Transform, keepWorld: false);
            if (node.LocalTransform.TryDecompose(out var scale, out var rotation, out var position))
                o.Transform.SetLocal(Mirrored(position), Mirrored(rotation), scale);
            else Log.Warning($"{name}: '{o.Path}' is skewed: ignoring the skew");
            foreach (var child in node.VisualChildren) Add(child, o);
        }

        void AddRenderer(SceneObject o, Node node)
        {
            if (MeshOf(node.Mesh) is not { } made) return;
            var renderer = node.Skin is { } skin ? Bent(o, made.Mesh, skin) : Plain(o, made.Mesh);
            renderer.SharedMaterials = made.Materials;
            // The file format can't say that an object casts no shadow, so the node's extra data does.
            renderer.CastsShadow = (node.Extras as JsonObject)?["castsShadow"]?.GetValueKind() != JsonValueKind.False;
            if (renderer.CastsShadow) return;
            // What shines by itself and casts no shadow isn't a thing but light: a flame, a star, a glint on water.
            foreach (var material in made.Materials) if (material.Shader == "Unlit") material.Queue = Queues.Light;
        }

        static Renderer Plain(SceneObject o, Mesh mesh)
        {
            var plain = o.AddComponent<MeshRenderer>();
            plain.Mesh = mesh;
            return plain;
        }

        Renderer Bent(SceneObject o, Mesh mesh, Skin skin)
        {
            var bent = o.AddComponent<SkinnedRenderer>();
            bent.Mesh = mesh;
            bent.Bones = [.. skin.Joints.Select(j => objects.GetValueOrDefault(j)?.Transform)];
            bent.BindPoses = [.. skin.InverseBindMatrices.Select(Mirrored)];
            return bent;
        }
    }
}
