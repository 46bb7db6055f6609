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

    /// <summary>Replaces the texture with a taller one, with the same image at its top and transparent white below. The image never leaves the card.</summary>
    public unsafe void Extend(int width, int from, int to)
    {
        Gpu.SpareSlots();
        var taller = Rlgl.LoadTexture(null, width, to, PixelFormat.UncompressedR8G8B8A8, 1);
        var frame = Rlgl.LoadFramebuffer();
        Open(taller);
        Painter.Clear(new Color(1, 1, 1, 0));
        Open(Id);
        Rlgl.EnableTexture(taller);
        Gl.CopyToTexture(Gl.Texture, 0, 0, to - from, 0, 0, width, from);
        Rlgl.UnloadFramebuffer(frame);
        Release();
        (Id, Size) = (taller, width * to * 4);

        void Open(uint texture)
        {
            Rlgl.FramebufferAttach(frame, texture, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
            Rlgl.EnableFramebuffer(frame);
        }
    }

    public void Configure(bool repeat, bool smooth)
    {
        Rlgl.TextureParameters(Id, Gl.WrapS, repeat ? Gl.Repeat : Gl.ClampToEdge);
        Rlgl.TextureParameters(Id, Gl.WrapT, repeat ? Gl.Repeat : Gl.ClampToEdge);
        Rlgl.TextureParameters(Id, Gl.Magnify, smooth ? Gl.Linear : Gl.Nearest);
        Rlgl.TextureParameters(Id, Gl.Minify, smooth ? Gl.Linear : Gl.Nearest);
    }
}
