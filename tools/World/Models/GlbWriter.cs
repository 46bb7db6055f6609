/*
 * Assembles a glTF model in memory and writes it to the stream as the last step, so an exception
 * on the way leaves the stream untouched. Write makes the bones and the skin first, because the
 * nodes of the parts refer to the skin and the clips to the bones; then come the parts, split into
 * one mesh for each look, the tiles of the ground and the clips. Positions, normals, bone offsets
 * and moves pass through Mirror, rotations through Turn, and the triangle order is reversed. These
 * belong together: changing one alone would distort the model or turn it inside out.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text.Json.Nodes;
using SharpGLTF.Memory;
using SharpGLTF.Schema2;
using SharpGLTF.Transforms;

namespace Nerrin.World.Models;

/// <summary>Writes a recipe as a .glb file. That format is right-handed: x is mirrored here, and mirrored back by the importer.</summary>
public static class GlbWriter
{
    public static void Write(Recipe recipe, string place, Stream to)
    {
        var root = ModelRoot.CreateModel();
        var scene = root.UseScene(0);
        // Without bones there is no skin either, and the parts become plain nodes.
        var skeleton = recipe.Bones.Count > 0 ? new Skeleton(recipe, place) : null;
        var top = scene.CreateNode("model");
        if (recipe.Scale != 1) top.LocalTransform = new AffineTransform(new Vector3(recipe.Scale), Quaternion.Identity, Vector3.Zero);
        var bones = skeleton == null ? [] : Bones(skeleton, top);
        var skin = skeleton == null ? null : root.CreateSkin("skin");
        // Each matrix takes the model from its own space to that of a bone at rest. Bones rest
        // without rotation, so moving back by the bone's position is enough. The scale of the top
        // node isn't undone here, and so it reaches the skinned meshes through the bones.
        skin?.BindJoints(bones.Select((b, i) => (b, Matrix4x4.CreateTranslation(-Mirror(skeleton!.Bones[i].At)))).ToArray());

        var materials = Enum.GetValues<Look>().ToDictionary(look => look, look => MaterialOf(root, look));
        foreach (var (name, shapes) in recipe.Parts)
        {
            Node? first = null;
            // Groups follow the order of the enum, so the lit forms, if there are any, come first
            // and make the node that the others hang below.
            foreach (var alike in shapes.GroupBy(LookOf).OrderBy(group => group.Key))
            {
                var solid = new Solid();
                foreach (var shape in alike.Concat(alike.Where(s => s.Mirror).Select(s => s.Mirrored())))
                    solid.Add(shape, recipe, skeleton, $"{place}: part '{name}'");
                // Lit forms take the plain name, and so does metal if nothing lit came before it.
                // A part "hat" with lit and glowing forms gives "hat" and "hat Glow". Without a
                // skin, the nodes all lie directly below the top node.
                var made = Part(alike.Key == Look.Lit || alike.Key == Look.Metal && first == null ? name : $"{name} {alike.Key}", solid, alike.Key, skin == null ? null : first);
                first ??= made;
            }
        }
        if (recipe.Ground is { } ground)
            foreach (var (name, solid) in new GroundMesh(ground, color => recipe.Paint(color, place)).Tiles()) Part(name, solid, Look.Lit);
        foreach (var (name, movement) in recipe.Clips)
            Clip(root, name, name == "idle" ? Whole(movement, recipe) : movement, skeleton!, bones, place);
        root.WriteGLB(to);

        // Shiny or glowing forms of a part are a separate mesh below it, so that they are switched on and off with the part. The lamp on a hat is an example.
        Node Part(string name, Solid solid, Look look, Node? within = null)
        {
            // Indices are written as 16-bit numbers. With 65535 corners the highest index is
            // 65534, which leaves out 65535, a value that glTF doesn't allow as an index.
            if (solid.Positions.Count > ushort.MaxValue)
                throw new InvalidDataException($"{place}: part '{name}' has {solid.Positions.Count} corners; the most is {ushort.MaxValue}");
            var node = (within ?? top).CreateNode(name);
            node.Mesh = Mesh(root, name, solid, materials[look]);
            if (skin != null) node.Skin = skin;
            if (!recipe.CastsShadow) node.Extras = new JsonObject { ["castsShadow"] = false };
            return node;
        }
    }

    /// <summary>How a form is drawn. Each look needs its own material, and therefore its own mesh.</summary>
    internal enum Look { Lit, Metal, Glow, Stain }

    /// <summary>
    /// The order of the tests decides: a disc is a stain even if it glows, and a glowing form stays
    /// a glow even if its colour is a metal.
    /// </summary>
    internal static Look LookOf(Shape shape) =>
        shape.Disc != null ? Look.Stain : shape.Glow ? Look.Glow : shape.Color.StartsWith("metal", StringComparison.Ordinal) ? Look.Metal : Look.Lit;

    static Material MaterialOf(ModelRoot root, Look look)
    {
        var material = root.CreateMaterial(look.ToString());
        if (look is Look.Lit or Look.Metal)
        {
            material.InitializePBRMetallicRoughness();
            // The factor is set for lit forms too, because glTF takes a missing one as 1, fully
            // metallic.
            material.FindChannel("MetallicRoughness")!.Value.SetFactor("MetallicFactor", look == Look.Metal ? 1f : 0f);
        }
        else material.InitializeUnlit();
        if (look == Look.Stain) material.Alpha = AlphaMode.BLEND;
        return material;
    }

    static Vector3 Mirror(Vector3 v) => v with { X = -v.X };

    static Node[] Bones(Skeleton skeleton, Node top)
    {
        var nodes = new Node[skeleton.Bones.Count];
        for (var i = 0; i < nodes.Length; i++)
        {
            // A parent must come before its children in the list, since its node is looked up
            // here. Positions are in the space of the model but nodes need offsets: a parent at
            // (0, 1, 0) and a child at (0.3, 1.4, 0) give (0.3, 0.4, 0), mirrored to (-0.3, 0.4,
            // 0).
            var (name, parent, at) = skeleton.Bones[i];
            nodes[i] = (parent < 0 ? top : nodes[parent]).CreateNode(name);
            var offset = parent < 0 ? at : at - skeleton.Bones[parent].At;
            nodes[i].LocalTransform = new AffineTransform(Vector3.One, Quaternion.Identity, Mirror(offset));
        }
        return nodes;
    }

    static Mesh Mesh(ModelRoot root, string name, Solid solid, Material material)
    {
        var mesh = root.CreateMesh(name);
        var primitive = mesh.CreatePrimitive();
        primitive.Material = material;
        Attribute("POSITION", solid.Positions.Select(Mirror).ToArray(), AttributeFormat.Float3);
        Attribute("NORMAL", solid.Normals.Select(Mirror).ToArray(), AttributeFormat.Float3);
        // Normalized bytes are read back as a share of 255, so a channel of 1 is stored as 255.
        Attribute("COLOR_0", Bytes(solid.Colors.Select(color => color * 255)), FourBytes(normalized: true));
        // Joint numbers are positions in the list of bones, which is also the order in which the
        // skin was bound. They are stored as plain bytes, so they can't exceed 255.
        if (solid.Skin.Count > 0)
        {
            Attribute("JOINTS_0", Bytes(solid.Skin.Select(s => s.Bones)), FourBytes(normalized: false));
            Attribute("WEIGHTS_0", solid.Skin.Select(s => s.Weights).ToArray(), AttributeFormat.Float4);
        }
        var indices = root.CreateAccessor("indices");
        // Mirroring has turned every triangle inside out. Reversing the order corrects that.
        var numbers = solid.Indices.Select(i => (ushort)i).Reverse().ToArray();
        // The whole list was reversed, not each triangle: 0 1 2 3 4 5 becomes 5 4 3 2 1 0. That
        // still leaves complete triangles, in the opposite order, because the length is a multiple
        // of three.
        indices.SetIndexData(View(numbers, BufferMode.ELEMENT_ARRAY_BUFFER), 0, numbers.Length, IndexEncodingType.UNSIGNED_SHORT);
        primitive.SetIndexAccessor(indices);
        return mesh;

        BufferView View<T>(T[] values, BufferMode mode) where T : unmanaged =>
            root.UseBufferView(MemoryMarshal.AsBytes<T>(values).ToArray(), 0, null, 0, mode);

        void Attribute<T>(string semantic, T[] values, AttributeFormat format) where T : unmanaged
        {
            var accessor = root.CreateAccessor(semantic);
            // Each attribute is declared with the number of positions, so its array needs one
            // entry per corner.
            accessor.SetVertexData(View(values, BufferMode.ARRAY_BUFFER), 0, solid.Positions.Count, format);
            primitive.SetVertexAccessor(semantic, accessor);
        }
    }

    static AttributeFormat FourBytes(bool normalized) => new(DimensionType.VEC4, EncodingType.UNSIGNED_BYTE, normalized);

    /// <summary>
    /// Packs four numbers into one, with X in the lowest byte, which comes first in memory on a
    /// little-endian machine. Values must lie between 0 and 255; a larger one would spill into its
    /// neighbour's byte.
    /// </summary>
    static uint[] Bytes(IEnumerable<Vector4> values) =>
        [.. values.Select(v => Vector4.Round(v)).Select(v => (uint)v.X | (uint)v.Y << 8 | (uint)v.Z << 16 | (uint)v.W << 24)];

    /// <summary>Gives the idle clip keys for every bone. Bones without keys would keep following the walking clip, which runs on a layer below.</summary>
    static Movement Whole(Movement idle, Recipe recipe)
    {
        // A copy, so that the recipe's own clip isn't changed.
        var keys = new Dictionary<string, float[][]>(idle.Keys);
        // Baked tracks are compared, not the written keys, because baking adds the mirrored ones:
        // a track "arm.r" may come from "arm.l" alone and must not be held still. Tracks missing
        // here but used by another clip get a single key of zeros, which means the rest pose
        // throughout.
        var known = Curves.Bake(idle);
        foreach (var track in recipe.Clips.Values.SelectMany(m => Curves.Bake(m).Keys))
            if (!known.ContainsKey(track)) keys.TryAdd(track, [[0, 0]]);
        return idle with { Keys = keys };
    }

    static void Clip(ModelRoot root, string name, Movement movement, Skeleton skeleton, Node[] bones, string place)
    {
        // The keys go into dictionaries by time, so no two may share one. The movement therefore
        // needs a length above 0; otherwise its first and last key would both be at 0.
        var animation = root.CreateAnimation(name);
        foreach (var (track, keys) in Curves.Bake(movement))
        {
            // Both endings are five characters long, which is what the cut below relies on:
            // "hand.l.move" belongs to the bone "hand.l". A track without either ending is a
            // rotation.
            var moves = track.EndsWith(".move", StringComparison.Ordinal);
            var grows = track.EndsWith(".grow", StringComparison.Ordinal);
            var index = skeleton.Find(moves || grows ? track[..^5] : track, $"{place}: clip '{name}'");
            // Growth is added to a scale of 1: 0 is the normal size and 0.5 is one and a half
            // times that. The lower limit keeps the scale from reaching zero or turning negative.
            // Sizes are the same in a mirror, so x keeps its sign.
            if (grows) animation.CreateScaleChannel(bones[index], keys.ToDictionary(k => k.Time, k => Vector3.Max(Vector3.One + k.Value, new(0.001f))));
            else if (moves)
            {
                // A translation channel replaces the node's offset instead of adding to it, so the
                // rest offset is included in each key. It is already mirrored; only the move still
                // has to be.
                var rest = bones[index].LocalTransform.Translation;
                animation.CreateTranslationChannel(bones[index], keys.ToDictionary(k => k.Time, k => rest + Mirror(k.Value)));
            }
            else animation.CreateRotationChannel(bones[index], keys.ToDictionary(k => k.Time, k => Turn(k.Value)));
        }
    }

    /// <summary>
    /// Mirroring x keeps turns about x and reverses those about y and z, hence the two signs: 90
    /// degrees about y become -90, while 90 about x stay 90.
    /// </summary>
    static Quaternion Turn(Vector3 degrees)
    {
        var q = Quaternion.CreateFromYawPitchRoll(degrees.Y * MathF.PI / 180, degrees.X * MathF.PI / 180, degrees.Z * MathF.PI / 180);
        return new Quaternion(q.X, -q.Y, -q.Z, q.W);
    }
}
