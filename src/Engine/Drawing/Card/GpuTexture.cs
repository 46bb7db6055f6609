using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>The copy of a texture on the graphics card. It is freed when nothing refers to it any more.</summary>
sealed class GpuTexture
{
    public uint Id;
    int size;

    /// <summary>The texture's size in bytes.</summary>
    public int Size { set => size = Gpu.Resize(size, value); }

    ~GpuTexture() => Release();

    /// <summary>Frees the texture on the card with the next frame. Any thread.</summary>
    public void Release()
    {
        Gpu.FreeLater(Rlgl.UnloadTexture, Id);
        Id = 0;
        Size = 0;
    }

    public void Configure(bool repeat, bool smooth)
    {
        Rlgl.TextureParameters(Id, Gl.WrapS, repeat ? Gl.Repeat : Gl.ClampToEdge);
        Rlgl.TextureParameters(Id, Gl.WrapT, repeat ? Gl.Repeat : Gl.ClampToEdge);
        Rlgl.TextureParameters(Id, Gl.Magnify, smooth ? Gl.Linear : Gl.Nearest);
        Rlgl.TextureParameters(Id, Gl.Minify, smooth ? Gl.Linear : Gl.Nearest);
    }
}
