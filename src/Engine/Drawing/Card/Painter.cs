using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>Draws a frame: shadows, the cameras by depth, effects on the whole picture, the canvas.</summary>
static class Painter
{
    static readonly DrawList list = new();
    static readonly int time = Material.Property("uTime"), screen = Material.Property("uScreen");
    static readonly int gray = Material.Property("_LuminosityAmount"), blur = Material.Property("_Blur"), vignette = Material.Property("_Vignette"),
        overlay = Material.Property("_Overlay"), blendAmount = Material.Property("_BlendAmount");
    static RenderTexture? picture;
    static Material? composite;

    public static void DrawFrame()
    {
        if (Gpu.Ready)
        {
            Gpu.FreeUnused();
            Raylib.BeginDrawing();
            try { if (!Window.IsMinimized) World(); }
            catch (Exception e)
            {
                Log.Error("drawing the world failed", e);
                RenderTexture.End(); // the interface still belongs into the window
            }
        }
        Canvas.DrawFrame();
        if (Gpu.Ready)
        {
            Window.TakeCaptures();
            Raylib.EndDrawing();
        }
    }

    static void World()
    {
        Pass.BeginFrame();
        Blending.Forget();
        ShaderProgram.Forget();
        ShaderValues.Set(time, new Vector4((float)(Clock.Time % 3600), MathF.Sin((float)(Clock.Time % 3600)), 0, 0));
        ShaderValues.Set(screen, new Vector4(Screen.Width, Screen.Height, 1f / Screen.Width, 1f / Screen.Height));
        Lighting.Publish();
        list.Collect(Renderer.All);
        PoseTexture.Upload(list.Poses);
        Rlgl.EnableDepthTest();
        ShadowMap.Draw(list);

        var (started, effects) = (false, ScreenEffects.Wanted || CameraEffects.Wanted);
        foreach (var camera in Camera.InOrder)
        {
            if (camera.Target == null && !started)
            {
                started = true;
                if (effects) Aside().Begin();
                Clear(Color.Black);
            }
            camera.Target?.Begin();
            CameraPass.Draw(camera, list);
            if (camera.Target != null) RenderTexture.End();
        }
        if (!started) { Clear(Color.Black); return; }
        if (!effects) return;
        RenderTexture.End();
        Composite();
    }

    static RenderTexture Aside() =>
        picture is { } p && p.Width == Screen.Width && p.Height == Screen.Height ? p : picture = new RenderTexture(Screen.Width, Screen.Height);

    internal static void Clear(Color c)
    {
        var rgba = CanvasVertex.Pack(c);
        Rlgl.ClearColor((byte)rgba, (byte)(rgba >> 8), (byte)(rgba >> 16), (byte)(rgba >> 24));
        Rlgl.EnableDepthMask();
        Rlgl.ClearScreenBuffers();
    }

    static void Composite()
    {
        composite ??= new Material("Composite");
        composite.Set(gray, ScreenEffects.Gray);
        composite.Set(blur, ScreenEffects.RadialBlur);
        composite.Set(vignette, ScreenEffects.Vignette);
        composite.Set(overlay, ScreenEffects.Overlay);
        composite.Set(blendAmount, ScreenEffects.BlendTexture == null ? 0 : ScreenEffects.BlendAmount);
        composite.Set("_BlendTexture", ScreenEffects.BlendTexture);
        CameraEffects.Publish(composite, Aside());
        ScreenPass.Draw(composite, picture);
    }
}
