using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>A picture that cameras draw into.</summary>
public sealed class RenderTexture : Texture
{
    readonly GpuTexture color = new();
    readonly bool depthOnly;
    // raylib frees the depth picture together with its frame.
    uint frame, depthId;

    public RenderTexture(int width, int height, string name = "") : this(width, height, false) => Name = name;

    internal RenderTexture(int width, int height, bool depthOnly) => (Width, Height, this.depthOnly) = (width, height, depthOnly);

    ~RenderTexture() => Gpu.FreeLater(Rlgl.UnloadFramebuffer, frame);

    /// <summary>Plain white until something has been drawn into it.</summary>
    internal override uint GpuId => frame == 0 ? White.GpuId : depthOnly ? depthId : color.Id;

    public override void Release()
    {
        Gpu.FreeLater(Rlgl.UnloadFramebuffer, frame);
        frame = 0;
        color.Release();
    }

    /// <summary>How far each pixel is from the camera, as the card has noted it.</summary>
    internal Texture Depth => field ??= new DepthOf(this);

    sealed class DepthOf(RenderTexture picture) : Texture
    {
        internal override uint GpuId => picture.depthId;
    }

    /// <summary>Where drawing goes now; null for the window.</summary>
    internal static RenderTexture? Current { get; private set; }

    /// <summary>From now on everything is drawn into it, until <see cref="End"/>.</summary>
    internal void Begin()
    {
        Make();
        Current = this;
        Rlgl.EnableFramebuffer(frame);
        Rlgl.Viewport(0, 0, Width, Height);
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
        if (!depthOnly)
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
}
