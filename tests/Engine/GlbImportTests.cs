/*
 * Builds small models with SharpGLTF, writes them to memory as GLB, imports them with GlbImport
 * and compares the result with the file's own model. Arm makes a skinned and animated triangle and
 * returns both versions; Vertices fills one vertex attribute for it and for the unskinned star.
 * The comparisons rest on one rule: the import mirrors x, which affects positions, bones,
 * animation and the order of a triangle's corners.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Text.Json.Nodes;
using SharpGLTF.Schema2;
using Xunit;

namespace Nerrin.Engine.Tests;

public sealed class GlbImportTests : IDisposable
{
    public void Dispose() => GameLoop.Reset();

    /// <summary>A triangle on an arm with two bones. The clip "wave" turns the lower bone and lifts the upper one.</summary>
    static (ModelRoot File, SceneObject Template) Arm()
    {
        var file = ModelRoot.CreateModel();
        var scene = file.UseScene("scene");
        var body = scene.CreateNode("body");
        var upper = scene.CreateNode("upper");
        // The rest pose is both turned and shifted, so an import that mirrored positions but not
        // rotations would be caught.
        upper.LocalTransform = new(Quaternion.CreateFromYawPitchRoll(0.3f, 0.2f, 0.1f), new Vector3(1, 2, 3));
        var lower = upper.CreateNode("lower");
        lower.LocalTransform = new(Quaternion.Identity, new Vector3(0.5f, 0, 0));
        var mesh = file.CreateMesh("arm");
        var part = mesh.CreatePrimitive();
        Vertices(part, "POSITION", DimensionType.VEC3, 1, 2, 3, 2, 2, 3, 1, 3, 3);
        // Four joint numbers per vertex: the first corner hangs on joint 0, the second on joint 1,
        // and the third on both, with half the weight each.
        Vertices(part, "JOINTS_0", DimensionType.VEC4, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0);
        Vertices(part, "WEIGHTS_0", DimensionType.VEC4, 1, 0, 0, 0, 1, 0, 0, 0, 0.5f, 0.5f, 0, 0);
        body.Mesh = mesh;
        body.Skin = file.CreateSkin("skin");
        // Binding works out the inverse matrices from where the bones stand now, so their
        // transforms must be set before this. The order of the arguments gives the joint numbers,
        // upper 0 and lower 1.
        body.Skin.BindJoints(Matrix4x4.Identity, upper, lower);
        var wave = file.CreateAnimation("wave");
        wave.CreateRotationChannel(lower,
            new Dictionary<float, Quaternion> { [0] = Quaternion.Identity, [1] = Quaternion.CreateFromYawPitchRoll(1, 0.5f, 0) }, true);
        wave.CreateTranslationChannel(upper, new Dictionary<float, Vector3> { [0] = new(1, 2, 3), [1] = new(3, 4, 5) }, true);
        var stream = new MemoryStream();
        file.WriteGLB(stream);
        // Writing leaves the position at the end of the stream, where a reader would find nothing.
        stream.Position = 0;
        return (file, GlbImport.Load(stream, "arm"));
    }

    /// <summary>
    /// Takes the numbers of all vertices in one row. The count of three vertices is fixed below, so
    /// a call needs 9 numbers for VEC3 or 12 for VEC4.
    /// </summary>
    static void Vertices(MeshPrimitive part, string what, DimensionType size, params float[] numbers)
    {
        var file = part.LogicalParent.LogicalParent;
        var bytes = System.Runtime.InteropServices.MemoryMarshal.AsBytes<float>(numbers).ToArray();
        var accessor = file.CreateAccessor();
        var joints = what == "JOINTS_0";
        // glTF wants joint numbers as integers, so they are stored as one byte each, while the
        // other attributes stay floats.
        if (joints) bytes = [.. numbers.Select(n => (byte)n)];
        accessor.SetVertexData(file.UseBufferView(bytes, 0, bytes.Length, 0, BufferMode.ARRAY_BUFFER), 0, 3,
            new SharpGLTF.Memory.AttributeFormat(size, joints ? EncodingType.UNSIGNED_BYTE : EncodingType.FLOAT));
        part.SetVertexAccessor(what, accessor);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.5f)]
    [InlineData(0.999f)]
    public void An_animated_model_is_the_mirror_image_of_its_file(float time)
    {
        var (file, template) = Arm();
        // Posing a clone rather than the template also shows that the clone's renderer and
        // animation use its own bones.
        var copy = template.Clone();
        var player = copy.GetComponent<AnimationPlayer>()!;
        // Sets the time and samples by hand, so the pose doesn't depend on any frame having run.
        // The clip's last key is at 1, and the tested times stay below it.
        player["wave"]!.Time = time;
        player.Sample();
        var renderer = copy.GetComponentInChildren<SkinnedRenderer>()!;

        var skin = file.LogicalSkins[0];
        foreach (var (bone, i) in renderer.Bones.Select((b, i) => (b!, i)))
        {
            Assert.True(copy.Transform == bone.Parent || copy.Transform == bone.Parent!.Parent); // the copy's own bones
            foreach (var point in new[] { new Vector3(1, 2, 3), new Vector3(-4, 0, 2) })
            {
                var (joint, inverse) = skin.GetJoint(i);
                // System.Numerics multiplies row vectors, so the left matrix applies first: into
                // the bone's space at rest, then out to where the bone is now.
                var wanted = Vector3.Transform(point, inverse * joint.GetWorldMatrix(file.LogicalAnimations[0], time));
                // If the import is a mirror image, mirroring a point before skinning gives the
                // mirrored result. The point (1, 2, 3) goes in as (-1, 2, 3), and the wanted x is
                // negated as well.
                var found = Vector3.Transform(point with { X = -point.X }, renderer.BindPoses[i] * bone.WorldMatrix);
                Assert.True(Vector3.Distance(found, wanted with { X = -wanted.X }) < 1e-3f,
                    $"{bone.Name}: {found} instead of the mirror image of {wanted}");
            }
        }
    }

    [Fact]
    public void Triangles_are_clockwise_seen_from_the_side_their_normals_point_to()
    {
        var mesh = Arm().Template.GetComponentInChildren<SkinnedRenderer>(includeInactive: true)!.Mesh!;
        var (a, b, c) = (mesh.Positions[mesh.Indices[0]], mesh.Positions[mesh.Indices[1]], mesh.Positions[mesh.Indices[2]]);
        // The triangle in the file faces +z. Seen from there, right is -x in the game's space.
        Assert.True(mesh.Normals[0].Z > 0.99f);
        // Twice the signed area in x and y, positive for counter-clockwise with x to the right.
        // Left in the file's order, the mirrored corners (-1, 2), (-2, 2), (-1, 3) give -1, so
        // -turn would be 1 and the test would fail: the import has to swap two corners.
        var turn = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
        Assert.True(-turn < 0);
        // Four weights per vertex, still in the order of the file's vertices.
        Assert.Equal([1, 0, 0, 0, 1, 0, 0, 0, 0.5f, 0.5f, 0, 0], mesh.BoneWeights);
    }

    /// <summary>
    /// Both conditions are needed: an unlit surface that casts a shadow is no light, and neither is
    /// a shaded one that casts none.
    /// </summary>
    [Theory]
    [InlineData(true, false, true)]
    [InlineData(true, true, false)]
    [InlineData(false, false, false)]
    public void A_part_that_glows_without_casting_a_shadow_counts_as_light(bool shines, bool castsShadow, bool isLight)
    {
        var file = ModelRoot.CreateModel();
        var star = file.UseScene("scene").CreateNode("star");
        star.Mesh = file.CreateMesh("star");
        // The shadow flag belongs to the node and the unlit setting to the material, so the import
        // must bring the two together to choose the queue.
        star.Extras = new JsonObject { ["castsShadow"] = castsShadow };
        var part = star.Mesh.CreatePrimitive();
        Vertices(part, "POSITION", DimensionType.VEC3, 0, 0, 0, 1, 0, 0, 0, 1, 0);
        part.Material = file.CreateMaterial("surface");
        if (shines) part.Material.InitializeUnlit();
        else part.Material.InitializePBRMetallicRoughness();
        var stream = new MemoryStream();
        file.WriteGLB(stream);
        stream.Position = 0;
        var material = GlbImport.Load(stream, "star").GetComponentInChildren<MeshRenderer>(includeInactive: true)!.SharedMaterials[0];
        Assert.Equal(isLight, material.Queue == Queues.Light);
    }
}
