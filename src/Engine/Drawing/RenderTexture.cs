using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>A picture that cameras draw into.</summary>
public sealed class RenderTexture : Texture
{
    readonly GpuTexture color = new(), depth = new();
    readonly bool depthOnly;
    uint frame;

    public RenderTexture(int width, int height, string name = "") : this(width, height, false) => Name = name;

    internal RenderTexture(int width, int height, bool depthOnly) => (Width, Height, this.depthOnly) = (width, height, depthOnly);

    ~RenderTexture() => Gpu.FreeLater(Rlgl.UnloadFramebuffer, frame);

    internal override uint GpuId { get { Make(); return depthOnly ? depth.Id : color.Id; } }

    /// <summary>How far each pixel is from the camera, as the card has noted it.</summary>
    internal Texture Depth => field ??= new DepthOf(this);

    sealed class DepthOf(RenderTexture picture) : Texture
    {
        internal override uint GpuId => picture.depth.Id;
    }

    /// <summary>From now on everything is drawn into it, until <see cref="End"/>.</summary>
    internal void Begin()
    {
        Make();
        Rlgl.EnableFramebuffer(frame);
        Rlgl.Viewport(0, 0, Width, Height);
    }

    internal static void End()
    {
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, Screen.Width, Screen.Height);
    }

    unsafe void Make()
    {
        if (frame != 0) return;
        Gpu.SpareSlots();
        frame = Rlgl.LoadFramebuffer();
        if (!depthOnly)
        {
            color.Id = Rlgl.LoadTexture(null, Width, Height, PixelFormat.UncompressedR8G8B8A8, 1);
            color.Size = Width * Height * 4;
            color.Configure(Repeat, Smooth);
            Rlgl.FramebufferAttach(frame, color.Id, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        }
        depth.Id = Rlgl.LoadTextureDepth(Width, Height, false);
        depth.Size = Width * Height * 4;
        Rlgl.FramebufferAttach(frame, depth.Id, FramebufferAttachType.Depth, FramebufferAttachTextureType.Texture2D, 0);
        if (!Rlgl.FramebufferComplete(frame)) Log.Error($"the card can't draw into a picture of {Width} x {Height}");
    }
}
