using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>One camera's view of the world.</summary>
static class CameraPass
{
    internal static readonly int ViewProjection = Material.Property("uViewProjection");
    static readonly int eye = Material.Property("uEye"), forward = Material.Property("uEyeForward");
    static Material? sky;

    public static void Draw(Camera camera, DrawList list)
    {
        // The interface's own camera only measures.
        if (camera is { CullingMask: 0, Clear: ClearMode.Nothing }) return;
        var (frustum, at, way) = LookThrough(camera);
        if (camera.Clear == ClearMode.Color) Painter.Clear(camera.Background);
        else if (camera.Clear != ClearMode.Nothing) Gpu.ClearDepth();
        Pass.World(list, frustum, camera.CullingMask, at, way, transparent: false);
        if (camera.Clear == ClearMode.Sky) Sky(camera);
        Pass.World(list, frustum, camera.CullingMask, at, way, transparent: true);
    }

    /// <summary>Before all that is in the picture, whatever its layer.</summary>
    public static void DrawOnTop(Camera camera, DrawList list)
    {
        var (frustum, at, way) = LookThrough(camera);
        Gpu.ClearDepth();
        Pass.World(list, frustum, mask: -1, at, way, transparent: false);
        Pass.World(list, frustum, mask: -1, at, way, transparent: true);
    }

    static (Frustum, Vector3 At, Vector3 Way) LookThrough(Camera camera)
    {
        var seen = camera.WorldToCameraMatrix * camera.ProjectionMatrix;
        var (at, way) = (camera.Transform.Position, camera.Transform.Forward);
        ShaderValues.Set(ViewProjection, seen);
        ShaderValues.Set(eye, new Vector4(at, 1));
        ShaderValues.Set(forward, new Vector4(way, 0));
        return (new Frustum(seen), at, way);
    }

    /// <summary>Only where nothing stands before it.</summary>
    static void Sky(Camera camera)
    {
        sky ??= new Material("Sky");
        var half = MathF.Tan(camera.FieldOfView * Angles.ToRadians / 2);
        Vector3 x = camera.Transform.Right * half * camera.Aspect, y = camera.Transform.Up * half;
        sky.Set("_Corner", new Vector4(camera.Transform.Forward - x - y, 0));
        sky.Set("_Right", new Vector4(x * 2, 0));
        sky.Set("_Up", new Vector4(y * 2, 0));
        Rlgl.DisableDepthMask();
        ScreenPass.Draw(sky, behind: true);
        Rlgl.EnableDepthMask();
    }
}
