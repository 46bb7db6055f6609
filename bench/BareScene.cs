/*
 * Rebuilds the meshes of a list of renderers as plain raylib meshes, to give DrawBench a reference
 * for the engine's own frame. The constructor uploads each distinct mesh once and records one item
 * per renderer, with its place at that moment, so anything that moves later stays put here. Draw
 * sends all the items through a fixed camera, and DrawWithShadowPass first sends those that cast
 * shadows into a depth texture. A window has to be open before construction, since shaders and
 * meshes go to the card there.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using System.Runtime.InteropServices;
using Nerrin.Engine;
using Raylib_cs;

namespace Nerrin.Bench;

/// <summary>The meshes of a scene in their places, drawn by raylib itself: no steps, no sorting, no light.</summary>
sealed unsafe class BareScene : IDisposable
{
    /// <summary>
    /// Does the full skinning work for each vertex, blending four bones, though the matrices it
    /// gets are identities. The array holds 64 matrices, so bone indices have to stay below that.
    /// </summary>
    const string SkinVertex = """
        #version 330
        in vec3 vertexPosition; in vec4 vertexColor; in vec4 vertexBoneIds; in vec4 vertexBoneWeights;
        uniform mat4 mvp; uniform mat4 boneMatrices[64]; out vec4 fragColor;
        void main() {
            vec4 p = vec4(vertexPosition, 1);
            vec4 s = vec4(0);
            for (int i = 0; i < 4; i++) s += vertexBoneWeights[i] * (boneMatrices[int(vertexBoneIds[i])] * p);
            fragColor = vertexColor; gl_Position = mvp * vec4(s.xyz, 1);
        }
        """;
    /// <summary>
    /// Writes no colour: the depth pass needs only the depth that the card stores by itself.
    /// </summary>
    const string NoFragment = "#version 330\nvoid main() { }";
    const string Fragment = "#version 330\nin vec4 fragColor; out vec4 color; void main() { color = fragColor; }";

    readonly record struct Item(Raylib_cs.Mesh Mesh, Raylib_cs.Material Material, Matrix4x4 Place);

    readonly List<Item> all = [], casters = [];
    readonly List<nint> memory = [];
    readonly Matrix4x4 sunView;
    readonly RenderTexture shadowMap;

    /// <param name="sunView">The engine's own view from the sun. With it, and a shadow map of the same size, both sides fill the same pixels.</param>
    public BareScene(List<Renderer> renderers, Matrix4x4 sunView, int shadowSize)
    {
        this.sunView = sunView;
        shadowMap = new RenderTexture(shadowSize, shadowSize, depthOnly: true);
        Raylib_cs.Material plain = Raylib.LoadMaterialDefault(), skinned = MaterialOf(SkinVertex, Fragment);
        Raylib_cs.Material plainDepth = MaterialOf(null, NoFragment), skinnedDepth = MaterialOf(SkinVertex, NoFragment);
        var lit = new Frustum(sunView);
        // Keyed by the engine's mesh, so that renderers which share a mesh also share its buffers
        // on the card.
        var uploaded = new Dictionary<Engine.Mesh, Raylib_cs.Mesh>();
        foreach (var renderer in renderers)
        {
            var source = renderer is SkinnedRenderer s ? s.Mesh! : ((MeshRenderer)renderer).Mesh!;
            if (!uploaded.TryGetValue(source, out var mesh)) uploaded[source] = mesh = Upload(source);
            if (renderer is SkinnedRenderer bent)
            {
                // Raylib's mesh is a struct, so this changes only the local copy. Figures that
                // share one upload each get their own matrices, and the entry in the dictionary
                // stays as it was uploaded.
                mesh.BoneCount = bent.Bones.Length;
                mesh.BoneMatrices = (Matrix4x4*)Copy(Enumerable.Repeat(Matrix4x4.Identity, bent.Bones.Length).ToArray());
            }
            // System.Numerics keeps the translation in the last row and raylib expects it in the
            // last column, hence the transposition here and for the sun's matrix.
            var place = Matrix4x4.Transpose(renderer.Transform.WorldMatrix);
            all.Add(new Item(mesh, renderer is SkinnedRenderer ? skinned : plain, place));
            // Only casters are tested against a view, that of the sun. The list for the main pass
            // takes every renderer, seen or not.
            if (renderer.CastsShadow && lit.Sees(renderer.Bounds))
                casters.Add(new Item(mesh, renderer is SkinnedRenderer ? skinnedDepth : plainDepth, place));
        }
    }

    public void Draw()
    {
        Raylib.BeginDrawing();
        Raylib.ClearBackground(Raylib_cs.Color.Black);
        Raylib.BeginMode3D(new Camera3D(new Vector3(0, 30, -45), new Vector3(0, 0, -5), Vector3.UnitY, 60, CameraProjection.Perspective));
        Draw(all);
        Raylib.EndMode3D();
        Raylib.EndDrawing();
    }

    /// <summary>The least that shadows can cost: first draws the meshes as the sun sees them, into a depth texture that nobody reads.</summary>
    public void DrawWithShadowPass()
    {
        shadowMap.Begin();
        Rlgl.ClearScreenBuffers();
        Rlgl.SetMatrixProjection(Matrix4x4.Transpose(sunView));
        // Raylib switches the depth test off when a 3D mode ends, so this pass, which runs outside
        // of one, has to switch it on itself.
        Rlgl.EnableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Draw(casters);
        // Culling is global state, so it has to be back on before the main pass, or that would
        // also fill the back faces.
        Rlgl.EnableBackfaceCulling();
        RenderTexture.End();
        Draw();
    }

    static void Draw(List<Item> items)
    {
        foreach (var (mesh, material, place) in items) Raylib.DrawMesh(mesh, material, place);
    }

    /// <summary>
    /// With null as the vertex source, raylib uses its default vertex shader.
    /// </summary>
    static Raylib_cs.Material MaterialOf(string? vertex, string fragment) =>
        Raylib.LoadMaterialDefault() with { Shader = Raylib.LoadShaderFromMemory(vertex, fragment) };

    Raylib_cs.Mesh Upload(Engine.Mesh source)
    {
        // The casts only reinterpret bytes, so the source arrays must already have raylib's
        // layout: three floats per position and normal, 16-bit indices, four bytes per colour. A
        // vertex without a colour of its own gets opaque white.
        var mesh = new Raylib_cs.Mesh
        {
            VertexCount = source.Positions.Length, TriangleCount = source.Indices.Length / 3,
            Vertices = (float*)Copy(source.Positions), Normals = (float*)Copy(source.Normals), Indices = (ushort*)Copy(source.Indices),
            TexCoords = (float*)Copy(new Vector2[source.Positions.Length]),
            Colors = (byte*)Copy(source.Positions
                .Select((_, i) => i < source.Colors.Length ? CanvasVertex.Pack(source.Colors[i]) : uint.MaxValue).ToArray()),
        };
        if (source.BoneIndices.Length > 0)
        {
            mesh.BoneIds = (byte*)Copy(source.BoneIndices);
            mesh.BoneWeights = (float*)Copy(source.BoneWeights);
        }
        // Comes after all the pointers are set, since raylib makes a buffer from each array it
        // finds, and before the return, since it writes the ids of the buffers into the struct.
        Raylib.UploadMesh(ref mesh, false);
        return mesh;
    }

    /// <summary>
    /// Copies an array out of the managed heap, where the collector could move it while raylib
    /// holds the pointer. The memory list owns the copy until Dispose.
    /// </summary>
    nint Copy<T>(T[] values) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes<T>(values);
        var to = Marshal.AllocHGlobal(bytes.Length);
        bytes.CopyTo(new Span<byte>((void*)to, bytes.Length));
        memory.Add(to);
        return to;
    }

    /// <summary>
    /// Nothing may be drawn after this, since the items still point to the freed arrays.
    /// </summary>
    public void Dispose() => memory.ForEach(Marshal.FreeHGlobal);
}
