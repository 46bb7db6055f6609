using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>A texture that cameras draw into.</summary>
public sealed class RenderTexture : Texture
{
    readonly GpuTexture color = new();
    readonly bool depthOnly;
    // raylib frees the depth texture together with the framebuffer that it belongs to.
    uint frame, depthId;

    public RenderTexture(int width, int height, string name = "") : this(width, height, false) => Name = name;

    internal RenderTexture(int width, int height, bool depthOnly) => (Width, Height, this.depthOnly) = (width, height, depthOnly);

    ~RenderTexture() => Gpu.FreeLater(Rlgl.UnloadFramebuffer, frame);

    /// <summary>The card's number for the texture. Until something has been drawn into it, it is plain white.</summary>
    internal override uint GpuId => frame == 0 ? White.GpuId : depthOnly ? depthId : color.Id;

    public override void Release()
    {
        Gpu.FreeLater(Rlgl.UnloadFramebuffer, frame);
        frame = 0;
        color.Release();
    }

    /// <summary>Whether the texture is usually shown smaller than it is. If so, its edges are smoothed.</summary>
    public bool Shrinks { get; init; }

    /// <summary>Call this when everything has been drawn into the texture.</summary>
    internal unsafe void Finish()
    {
        if (!Shrinks) return;
        Gpu.SpareSlots();
        var sizes = 1;
        Rlgl.GenTextureMipmaps(color.Id, Width, Height, PixelFormat.UncompressedR8G8B8A8, &sizes);
        Rlgl.TextureParameters(color.Id, Gl.Minify, Gl.LinearOfSmaller);
    }

    /// <summary>A texture with the distance of each pixel from the camera.</summary>
    internal Texture Depth => field ??= new DepthOf(this);

    sealed class DepthOf(RenderTexture picture) : Texture
    {
        internal override uint GpuId => picture.depthId;
    }

    /// <summary>The texture that everything is being drawn into; null for the window.</summary>
    internal static RenderTexture? Current { get; private set; }

    /// <summary>Redirects all drawing into this texture, until <see cref="End"/>.</summary>
    internal void Begin()
    {
        Make();
        Current = this;
        Rlgl.EnableFramebuffer(frame);
        Rlgl.Viewport(0, 0, Width, Height);
    }

    /// <summary>Lets a shader read the picture's depths while it draws into the picture, until <see cref="AttachDepth"/>.</summary>
    internal void DetachDepth() => Attach(0);
    internal void AttachDepth() => Attach(depthId);

    void Attach(uint depths)
    {
        Rlgl.FramebufferAttach(frame, depths, FramebufferAttachType.Depth, FramebufferAttachTextureType.Texture2D, 0);
        Rlgl.EnableFramebuffer(frame);
    }

    internal static void End()
    {
        Current = null;
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, Screen.Width, Screen.Height);
    }

    unsafe void Make()
    {
        if (frame != 0) return;
        Gpu.SpareSlots();
        frame = Rlgl.LoadFramebuffer();
        if (depthOnly) GoWithoutColors();
        else
        {
            color.Id = Rlgl.LoadTexture(null, Width, Height, PixelFormat.UncompressedR8G8B8A8, 1);
            color.Configure(Repeat, Smooth);
            Rlgl.FramebufferAttach(frame, color.Id, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        }
        depthId = Rlgl.LoadTextureDepth(Width, Height, false);
        color.Size = Width * Height * (depthOnly ? 4 : 8);
        Rlgl.FramebufferAttach(frame, depthId, FramebufferAttachType.Depth, FramebufferAttachTextureType.Texture2D, 0);
        if (!Rlgl.FramebufferComplete(frame)) Log.Error($"the card can't draw into a picture of {Width} x {Height}");
    }

    /// <summary>Many cards refuse a framebuffer without a colour texture unless it says that it doesn't need one.</summary>
    unsafe void GoWithoutColors()
    {
        Rlgl.EnableFramebuffer(frame);
        Gl.DrawBuffer(Gl.None);
        Gl.ReadBuffer(Gl.None);
        Rlgl.DisableFramebuffer();
    }
}
