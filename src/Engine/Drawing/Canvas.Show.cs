/*
 * Sends the quads that the canvas has collected to the graphics card and draws them batch by
 * batch, in the order they were added. Show first copies all vertices into one buffer through
 * Upload, then has PointAt move the start of the attributes before each draw. The collected quads
 * stay until Wipe.
 */
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Nerrin.Engine;

public static unsafe partial class Canvas
{
    const int QuadsAtOnce = QuadMesh.MostQuads;

    static readonly int stride = Marshal.SizeOf<CanvasVertex>();
    static uint array, buffer;
    static int room;
    static Material? plain;

    static void Show()
    {
        if (batchCount == 0) return;
        plain ??= new Material("Canvas");
        Upload();
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableScissorTest();
        // Comes before any program is put to use, since a change of blend mode leaves no shader
        // active.
        Blending.Set(Blend.Alpha);
        foreach (ref var batch in batches.AsSpan(0, batchCount))
        {
            var corner = Vector2.Round(batch.ClipMin);
            // Rounding both corners, not the size, keeps adjoining clips flush: 10.4 to 20.6
            // becomes 10 to 21, so 11 pixels.
            var size = Vector2.Round(batch.ClipMax) - corner;
            Rlgl.Scissor((int)corner.X, (int)corner.Y, (int)size.X, (int)size.Y);
            var material = batch.Material ?? plain;
            material.Program.Use();
            material.Program.Apply(material, batch.Texture);
            Rlgl.EnableVertexArray(array);
            for (var done = 0; done < batch.Count; done += QuadsAtOnce * 4)
            {
                // The shared indices start at 0 in each draw, so the attributes move on instead.
                PointAt(batch.First + done);
                Rlgl.DrawVertexArrayElements(0, Math.Min(QuadsAtOnce * 4, batch.Count - done) / 4 * 6, null);
            }
        }
        Rlgl.DisableVertexArray();
        Rlgl.DisableScissorTest();
        Rlgl.EnableBackfaceCulling();
        Rlgl.EnableDepthTest();
    }

    static void Upload()
    {
        if (array == 0)
        {
            array = Rlgl.LoadVertexArray();
            Rlgl.EnableVertexArray(array);
            // The vertex array must be bound here, because it remembers the index buffer.
            fixed (ushort* p = QuadMesh.Triangles(QuadsAtOnce)) Rlgl.LoadVertexBufferElement(p, QuadsAtOnce * 6 * 2, false);
        }
        Rlgl.EnableVertexArray(array);
        // Counted in vertices; the buffer is replaced only when the array has outgrown it.
        if (room < vertices.Length)
        {
            if (buffer != 0) Rlgl.UnloadVertexBuffer(buffer);
            buffer = Rlgl.LoadVertexBuffer(null, (room = vertices.Length) * stride, true);
        }
        fixed (CanvasVertex* p = vertices) Rlgl.UpdateVertexBuffer(buffer, p, vertexCount * stride, 0);
    }

    static void PointAt(int first)
    {
        Rlgl.EnableVertexBuffer(buffer);
        Rlgl.SetVertexAttribute(0, 2, Gl.Floats, false, stride, first * stride);
        // Byte offsets follow CanvasVertex: position at 0, texture point at 8, colour at 16.
        Rlgl.SetVertexAttribute(2, 2, Gl.Floats, false, stride, first * stride + 8);
        Rlgl.SetVertexAttribute(4, 4, Gl.Halves, false, stride, first * stride + 16);
        Rlgl.EnableVertexAttribute(0);
        Rlgl.EnableVertexAttribute(2);
        Rlgl.EnableVertexAttribute(4);
    }
}
