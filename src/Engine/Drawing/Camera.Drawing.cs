namespace Nerrin.Engine;

public sealed partial class Camera
{
    static readonly List<Camera> enabled = [];

    /// <summary>Draws into this picture instead of the window.</summary>
    [NotData] public RenderTexture? Target;

    /// <summary>Asked in every frame for what this camera is to draw over the finished picture, the interface included.</summary>
    public event Action<DrawList>? OnTop;

    /// <summary>False when there is nothing.</summary>
    internal bool CollectOnTop(DrawList into)
    {
        into.Collect([]);
        OnTop?.Invoke(into);
        return into.Items.Count > 0;
    }

    /// <summary>All that draw, from low to high depth.</summary>
    internal static List<Camera> InOrder
    {
        get
        {
            // An insertion sort: stable, nothing allocated, and nearly always sorted already.
            for (var i = 1; i < enabled.Count; i++)
                for (var k = i; k > 0 && enabled[k].Depth < enabled[k - 1].Depth; k--)
                    (enabled[k], enabled[k - 1]) = (enabled[k - 1], enabled[k]);
            return enabled;
        }
    }

    public override void OnEnable() => enabled.Add(this);
    public override void OnDisable() => enabled.Remove(this);

    /// <summary>World to camera as drawing wants it: x right, y up, looking along −z. The game's one mirror is here.</summary>
    public Matrix4x4 WorldToCameraMatrix => ViewMatrix * Matrix4x4.CreateScale(1, 1, -1);

    public Matrix4x4 ProjectionMatrix => Orthographic
        ? Ortho(OrthographicSize * Aspect, OrthographicSize, Near, Far)
        : Perspective(FieldOfView, Aspect, Near, Far);

    public Frustum Frustum => new(WorldToCameraMatrix * ProjectionMatrix);

    // Depth runs from -1 to 1, unlike in System.Numerics.
    static Matrix4x4 Perspective(float fieldOfView, float aspect, float near, float far)
    {
        var f = 1 / MathF.Tan(fieldOfView * Angles.ToRadians / 2);
        return new Matrix4x4(
            f / aspect, 0, 0, 0,
            0, f, 0, 0,
            0, 0, (far + near) / (near - far), -1,
            0, 0, 2 * far * near / (near - far), 0);
    }

    internal static Matrix4x4 Ortho(float halfWidth, float halfHeight, float near, float far) => new(
        1 / halfWidth, 0, 0, 0,
        0, 1 / halfHeight, 0, 0,
        0, 0, 2 / (near - far), 0,
        0, 0, (far + near) / (near - far), 1);
}
