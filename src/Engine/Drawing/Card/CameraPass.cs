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
        camera.Announce();
        var (view, projection) = (camera.WorldToCameraMatrix, camera.ProjectionMatrix);
        var seen = view * projection;
        Matrix4x4.Invert(view, out var placed);
        var (at, way) = (placed.Translation, -placed.Z.AsVector3());
        ShaderValues.Set(ViewProjection, seen);
        ShaderValues.Set(eye, new Vector4(at, 1));
        ShaderValues.Set(forward, new Vector4(way, 0));
        if (camera.Clear == ClearMode.Color) Painter.Clear(camera.Background);
        else if (camera.Clear != ClearMode.Nothing) Gpu.ClearDepth();
        var frustum = camera.OnlyBehind is { } box ? Frustum.Through(seen, box) : new Frustum(seen);
        // A view that mirrors the world once more turns fronts into backs.
        Gpu.CullFronts(view.GetDeterminant() > 0);
        Pass.Replacement = camera.Replacement;
        Pass.World(list, frustum, camera.CullingMask, at, way, transparent: false);
        if (camera.Clear == ClearMode.Sky) Sky(placed, projection);
        Pass.World(list, frustum, camera.CullingMask, at, way, transparent: true);
        Pass.Replacement = null;
        Gpu.CullFronts(false);
    }

    /// <summary>Only where nothing stands before it.</summary>
    static void Sky(in Matrix4x4 placed, in Matrix4x4 projection)
    {
        sky ??= new Material("Sky");
        Vector4 x = placed.X / projection.M11, y = placed.Y / projection.M22;
        sky.Set("_Corner", -placed.Z - x - y);
        sky.Set("_Right", x * 2);
        sky.Set("_Up", y * 2);
        Rlgl.DisableDepthMask();
        ScreenPass.Draw(sky, behind: true);
        Rlgl.EnableDepthMask();
    }
}
