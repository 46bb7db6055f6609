using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>All bone matrices of a frame in one picture, so that a pose is just a number and skinned meshes draw like others.</summary>
static class PoseTexture
{
    const int Width = 1024;
    static readonly int name = Material.Property("uSkins");
    static uint id;
    static int rows;

    public static unsafe void Upload(ReadOnlySpan<Vector4> poses)
    {
        var wanted = Math.Max(16, (poses.Length + Width - 1) / Width);
        Gpu.SpareSlots();
        if (wanted > rows)
        {
            if (id != 0) Rlgl.UnloadTexture(id);
            id = Rlgl.LoadTexture(null, Width, rows = wanted + 16, PixelFormat.UncompressedR32G32B32A32, 1);
            Holder.Number = id;
            ShaderValues.Set("uSkins", Holder);
        }
        fixed (Vector4* p = poses)
        {
            if (poses.Length >= Width) Rlgl.UpdateTexture(id, 0, 0, Width, poses.Length / Width, PixelFormat.UncompressedR32G32B32A32, p);
            if (poses.Length % Width != 0) Rlgl.UpdateTexture(id, 0, poses.Length / Width, poses.Length % Width, 1, PixelFormat.UncompressedR32G32B32A32, p + poses.Length / Width * Width);
        }
    }

    static readonly Raw Holder = new();
    sealed class Raw : Texture { public uint Number; internal override uint GpuId => Number; }
}
