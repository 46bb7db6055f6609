using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>Draws the world as one camera sees it.</summary>
static class CameraPass
{
    internal static readonly int ViewProjection = Material.Property("uViewProjection");
    static readonly int eye = Material.Property("uEye"), forward = Material.Property("uEyeForward");
    static Material? plainSky;

    public static void Draw(Camera camera, DrawList list)
    {
        // The interface's own camera usually has nothing to draw, and is only used to work out where things are on the screen.
        if (camera.Clear is ClearMode.Nothing or ClearMode.Depth && !list.HasAny(camera.CullingMask)) return;
        camera.Announce();
        var (frustum, at, way) = LookThrough(camera);
        // If the view mirrors the world once more, the front of each triangle becomes its back.
        Gpu.CullFronts(camera.WorldToCameraMatrix.GetDeterminant() > 0);
        Pass.Replacement = camera.Replacement;
        if (camera.Clear == ClearMode.Color) Painter.Clear(camera.Background);
        else if (camera.Clear != ClearMode.Nothing) Gpu.ClearDepth();
        Pass.World(list, frustum, camera.CullingMask, at, way, transparent: false);
        if (camera.Clear == ClearMode.Sky) Sky(Placed(camera), camera.ProjectionMatrix);
        CameraEffects.Outline(camera);
        Pass.World(list, frustum, camera.CullingMask, at, way, transparent: true);
        Pass.Replacement = null;
        Gpu.CullFronts(false);
    }

    /// <summary>Draws things over everything that is already in the image, whatever their layer is.</summary>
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
        var placed = Placed(camera);
        var (at, way) = (placed.Translation, -placed.Z.AsVector3());
        ShaderValues.Set(ViewProjection, seen);
        ShaderValues.Set(eye, new Vector4(at, 1));
        ShaderValues.Set(forward, new Vector4(way, 0));
        return (camera.OnlyBehind is { } box ? Frustum.Through(seen, box) : new Frustum(seen), at, way);
    }

    /// <summary>Where the camera is, according to its view. The view may differ from that of the camera's object.</summary>
    static Matrix4x4 Placed(Camera camera) => Matrix4x4.Invert(camera.WorldToCameraMatrix, out var placed) ? placed : Matrix4x4.Identity;

    /// <summary>Draws the sky, which shows only where nothing is in front of it.</summary>
    static void Sky(in Matrix4x4 placed, in Matrix4x4 projection)
    {
        var sky = Lighting.Skybox is { Shader: "Sky" } own ? own : plainSky ??= new Material("Sky");
        Vector4 x = placed.X / projection.M11, y = placed.Y / projection.M22;
        sky.Set("_Corner", -placed.Z - x - y);
        sky.Set("_Right", x * 2);
        sky.Set("_Up", y * 2);
        Rlgl.DisableDepthMask();
        ScreenPass.Draw(sky, behind: true);
        Rlgl.EnableDepthMask();
    }
}
