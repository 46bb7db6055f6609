using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>A texture that contains all bone matrices of a frame. This reduces a pose to a number, and lets meshes with bones be drawn like others.</summary>
static class PoseTexture
{
    /// <summary>The shader mesh.vert relies on this width.</summary>
    const int Width = 1024;
    const PixelFormat Format = PixelFormat.UncompressedR32G32B32A32;

    static readonly Raw picture = new();
    static int rows;

    sealed class Raw : Texture
    {
        public uint Number;
        internal override uint GpuId => Number;
    }

    public static unsafe void Upload(ReadOnlySpan<Vector4> poses)
    {
        var (whole, rest) = Math.DivRem(poses.Length, Width);
        Gpu.SpareSlots();
        if (whole >= rows)
        {
            if (picture.Number != 0) Rlgl.UnloadTexture(picture.Number);
            rows = whole + 32;
            picture.Number = Rlgl.LoadTexture(null, Width, rows, Format, 1);
        }
        ShaderValues.Set("uSkins", picture);
        fixed (Vector4* p = poses)
        {
            if (whole > 0) Rlgl.UpdateTexture(picture.Number, 0, 0, Width, whole, Format, p);
            if (rest > 0) Rlgl.UpdateTexture(picture.Number, 0, whole, rest, 1, Format, p + whole * Width);
        }
    }
}
