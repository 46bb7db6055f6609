using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>
/// Draws a frame: shadows, the cameras by depth, effects on the whole image, the canvas, and finally the cameras with a higher depth than the interface's own.
/// </summary>
static class Painter
{
    /// <summary>
    /// The shaders' clock starts over after this many seconds, since large numbers would lose the small steps between frames. Waves whose speeds are
    /// whole hundredths of a radian a second continue without a jump, because each has completed whole turns by then.
    /// </summary>
    const double ShaderRound = 200 * Math.PI;

    static readonly DrawList list = new(), onTop = new();
    static readonly int time = Material.Property("uTime"), screen = Material.Property("uScreen");
    static RenderTexture? aside;

    public static void DrawFrame()
    {
        if (!Window.DrawsFrame)
        {
            Canvas.DrawFrame();
            return;
        }
        Gpu.FreeUnused();
        Raylib.BeginDrawing();
        RenderTexture.End(); // raylib doesn't notice when the window has moved to a screen with more pixels
        Prepare();
        if (Window.IsSeen) Guarded(World);
        else Clear(Color.Black);
        GameLoop.Serve(Canvas.DrawFrame);
        if (Window.IsSeen) Guarded(OverTheInterface);
        Window.TakeCaptures();
        Window.ShowFrame();
    }

    static void Guarded(Action draw)
    {
        try { draw(); }
        catch (Exception e)
        {
            Log.Error("drawing the world failed", e);
            RenderTexture.End(); // whatever is drawn next belongs in the window
        }
    }

    static void World()
    {
        Lighting.Publish();
        list.Collect(Renderer.All);
        PoseTexture.Upload(list.Poses);
        Rlgl.EnableDepthTest();
        ShadowMap.Draw(list);
        foreach (var camera in Camera.InOrder)
            DrawAside(camera);

        var effects = ScreenEffects.Wanted || CameraEffects.Wanted;
        if (effects) Aside().Begin();
        Clear(Color.Black);
        foreach (var camera in Camera.InOrder)
            if (camera.Target == null && !IsOverTheInterface(camera)) CameraPass.Draw(camera, list);
        if (!effects) return;
        RenderTexture.End();
        var composite = ScreenEffects.Material;
        CameraEffects.Publish(composite, Aside());
        ScreenPass.Draw(composite, aside);
    }

    /// <summary>Draws what the camera sees into its own texture, if it has one, and then resumes drawing where it was.</summary>
    internal static void DrawAside(Camera camera)
    {
        if (camera.Target == null || !Gpu.Ready) return;
        var before = RenderTexture.Current;
        camera.Target.Begin();
        var (sun, shadow) = (ShaderValues.Get("uSunDirection"), ShaderValues.Get("uShadow"));
        if (camera.OwnLight != Vector3.Zero)
        {
            ShaderValues.Set("uSunDirection", new Vector4(Vector3.Normalize(camera.Transform.ToWorldDirection(camera.OwnLight)), 0));
            ShaderValues.Set("uShadow", Vector4.Zero);
        }
        CameraPass.Draw(camera, list);
        camera.Target.Finish();
        ShaderValues.Set("uSunDirection", sun);
        ShaderValues.Set("uShadow", shadow);
        if (before == null) RenderTexture.End();
        else before.Begin();
    }

    /// <summary>Whether the camera draws over the interface. Cameras that belong to the interface do, and so do those with a higher depth.</summary>
    static bool IsOverTheInterface(Camera camera) => camera.Depth > UIRoot.CameraDepth || UIRoot.Measures(camera);

    static void OverTheInterface()
    {
        foreach (var camera in Camera.InOrder)
            if (camera.Target == null && IsOverTheInterface(camera)) CameraPass.Draw(camera, list);
        foreach (var camera in Camera.InOrder)
            if (camera.Target == null && camera.CollectOnTop(onTop)) CameraPass.DrawOnTop(camera, onTop);
        Canvas.DrawTop();
    }

    /// <summary>Prepares what all parts of the frame need, even if only widgets are drawn.</summary>
    static void Prepare()
    {
        Pass.BeginFrame();
        Blending.Forget();
        Shaders.CompileNext();
        ShaderProgram.Forget();
        var seconds = (float)(Clock.Time % ShaderRound);
        ShaderValues.Set(time, new Vector4(seconds, MathF.Sin(seconds), 0, 0));
        ShaderValues.Set(screen, new Vector4(Screen.Width, Screen.Height, 1f / Screen.Width, 1f / Screen.Height));
    }

    /// <summary>The texture that the world is drawn into when effects have to be added to it.</summary>
    static RenderTexture Aside()
    {
        if (aside != null && aside.Width == Screen.Width && aside.Height == Screen.Height) return aside;
        // The old texture is released at once, since every frame needs a new one while the user drags the window's edge.
        aside?.Release();
        return aside = new RenderTexture(Screen.Width, Screen.Height);
    }

    internal static void Clear(Color c)
    {
        var rgba = CanvasVertex.Pack(c);
        Rlgl.ClearColor((byte)rgba, (byte)(rgba >> 8), (byte)(rgba >> 16), (byte)(rgba >> 24));
        Rlgl.EnableDepthMask();
        Rlgl.ClearScreenBuffers();
    }
}
