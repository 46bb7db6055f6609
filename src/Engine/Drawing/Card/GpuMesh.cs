/*
 * Keeps one mesh's vertices and indices in buffers on the card and draws ranges of them, many
 * instances at a time. Draw compares versions and, when they differ, runs Upload, which has Gather
 * interleave the mesh's separate arrays in a shared scratch array and then refills or replaces the
 * buffers. Layout ties a new vertex buffer to the vertex array, while Draw points the instance
 * rows into the caller's buffer. Because of the scratch array and the card, drawing belongs on the
 * main thread.
 */
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>The copy of a mesh on the graphics card. Each instance that is drawn has a record of its place and pose.</summary>
sealed unsafe class GpuMesh
{
    /// <summary>
    /// The order and sizes of the fields must match the offsets in Layout: 12 + 12 + 8 + 8 + 4 + 4
    /// + 16 = 64 bytes.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    struct Vertex
    {
        public Vector3 Position, Normal;
        public Vector2 Uv, Uv2;
        public uint Color, Bones;
        public Vector4 Weights;
    }

    /// <summary>The locations where mesh.vert receives the five rows of an <see cref="Instance"/>.</summary>
    const uint FirstInstanceRow = 7, InstanceRows = 5;

    static readonly int stride = sizeof(Vertex);
    static Vertex[] scratch = new Vertex[1024];

    uint array, vertices, indices;
    /// <summary>
    /// The rooms count what the buffers can hold, not what is in use, and only grow.
    /// </summary>
    int version = -1, vertexRoom, indexRoom, indexCount, size;

    /// <summary>
    /// Finalizers run on their own thread, so the ids are only queued here. Those still 0, because
    /// nothing was uploaded, are skipped by FreeLater.
    /// </summary>
    ~GpuMesh()
    {
        Gpu.FreeLater(Rlgl.UnloadVertexBuffer, vertices);
        Gpu.FreeLater(Rlgl.UnloadVertexBuffer, indices);
        Gpu.FreeLater(Rlgl.UnloadVertexArray, array);
        Gpu.Resize(size, 0);
    }

    public void Draw(Mesh mesh, int part, uint instances, int firstInstance, int count)
    {
        if (version != mesh.Version) { Upload(mesh); version = mesh.Version; }
        // A part outside the array, such as -1, means the whole mesh.
        var (first, length) = part >= 0 && part < mesh.Parts.Length ? mesh.Parts[part] : (0, indexCount);
        if (length == 0) return;
        Rlgl.EnableVertexArray(array);
        Rlgl.EnableVertexBuffer(instances);
        // The batch's start is expressed by moving the attributes: with records of 80 bytes,
        // firstInstance 3 puts the rows at 240, 256, 272, 288 and 304.
        var offset = firstInstance * sizeof(Instance);
        for (uint i = 0; i < InstanceRows; i++, offset += sizeof(Vector4))
            Rlgl.SetVertexAttribute(FirstInstanceRow + i, 4, Gl.Floats, false, sizeof(Instance), offset);
        Rlgl.DrawVertexArrayElementsInstanced(first, length, null, count);
    }

    void Upload(Mesh mesh)
    {
        Gather(mesh);
        if (array == 0) array = Rlgl.LoadVertexArray();
        // The vertex array records the index buffer and the attributes set while it is bound, so
        // this must precede both buffers.
        Rlgl.EnableVertexArray(array);
        fixed (Vertex* p = scratch)
            if (mesh.Positions.Length > vertexRoom)
            {
                if (vertices != 0) Rlgl.UnloadVertexBuffer(vertices);
                vertices = Rlgl.LoadVertexBuffer(p, (vertexRoom = mesh.Positions.Length) * stride, true);
                // Attributes keep pointing to the buffer that was bound when they were set, so a
                // replaced buffer needs them again.
                Layout();
            }
            else if (vertexRoom > 0) Rlgl.UpdateVertexBuffer(vertices, p, mesh.Positions.Length * stride, 0);
        indexCount = mesh.Indices.Length;
        fixed (ushort* p = mesh.Indices)
            if (indexCount > indexRoom)
            {
                if (indices != 0) Rlgl.UnloadVertexBuffer(indices);
                indices = Rlgl.LoadVertexBufferElement(p, (indexRoom = indexCount) * 2, true);
            }
            else if (indexCount > 0) Rlgl.UpdateVertexBufferElements(indices, p, indexCount * 2, 0);
        size = Gpu.Resize(size, vertexRoom * stride + indexRoom * 2);
    }

    static void Layout()
    {
        Attribute(0, 3, Gl.Floats, false, 0);
        Attribute(1, 3, Gl.Floats, false, 12);
        Attribute(2, 2, Gl.Floats, false, 24);
        Attribute(3, 2, Gl.Floats, false, 32);
        Attribute(4, 4, Gl.Bytes, true, 40);
        Attribute(5, 4, Gl.Bytes, false, 44);
        Attribute(6, 4, Gl.Floats, false, 48);
        for (var i = FirstInstanceRow; i < FirstInstanceRow + InstanceRows; i++)
        {
            Rlgl.EnableVertexAttribute(i);
            // Advances the row once per instance instead of once per vertex.
            Rlgl.SetVertexAttributeDivisor(i, 1);
        }

        static void Attribute(uint at, int size, int type, bool normalized, int offset)
        {
            Rlgl.SetVertexAttribute(at, size, type, normalized, stride, offset);
            Rlgl.EnableVertexAttribute(at);
        }
    }

    static void Gather(Mesh mesh)
    {
        var count = mesh.Positions.Length;
        // Old contents may be dropped, since the loop rewrites every element that gets uploaded.
        if (scratch.Length < count) scratch = new Vertex[Math.Max(count, scratch.Length * 2)];
        for (var i = 0; i < count; i++)
        {
            ref var v = ref scratch[i];
            v.Position = mesh.Positions[i];
            v.Normal = i < mesh.Normals.Length ? mesh.Normals[i] : default;
            v.Uv = i < mesh.Uv.Length ? mesh.Uv[i] : default;
            v.Uv2 = i < mesh.Uv2.Length ? mesh.Uv2[i] : default;
            v.Color = i < mesh.Colors.Length ? CanvasVertex.Pack(mesh.Colors[i]) : uint.MaxValue;
            // A vertex needs all four of its bone bytes in the array, otherwise it gets zeros.
            v.Bones = i * 4 + 3 < mesh.BoneIndices.Length ? MemoryMarshal.Read<uint>(mesh.BoneIndices.AsSpan(i * 4)) : 0;
            v.Weights = i * 4 + 3 < mesh.BoneWeights.Length ? new Vector4(mesh.BoneWeights.AsSpan(i * 4)) : default;
        }
    }
}

/// <summary>
/// Where one copy of a mesh is: the columns of its world matrix; then 1 + the position of its pose (or 0), and whether shadows fall on it;
/// then its part of the light map.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
readonly struct Instance(in Matrix4x4 m, int skin, bool isShaded, Vector4 map)
{
    public readonly Vector4 X = new(m.M11, m.M21, m.M31, m.M41), Y = new(m.M12, m.M22, m.M32, m.M42), Z = new(m.M13, m.M23, m.M33, m.M43);
    public readonly Vector4 Skin = new(skin, isShaded ? 1 : 0, 0, 0), Map = map;
}
