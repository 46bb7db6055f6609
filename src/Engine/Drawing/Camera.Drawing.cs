namespace Nerrin.Engine;

public sealed partial class Camera
{
    static readonly List<Camera> enabled = [];

    /// <summary>The picture into which the camera draws; null for the window.</summary>
    [NotData] public RenderTexture? Target;
    /// <summary>A material with which everything is drawn, in place of its own.</summary>
    [NotData] public Material? Replacement;
    /// <summary>
    /// For a camera whose picture is seen on one object only, such as a mirror: the box around that object. Only what is seen through the box is
    /// drawn.
    /// </summary>
    [NotData] public Bounds? OnlyBehind;

    Matrix4x4? ownView, ownProjection;

    /// <summary>Raised when a camera is about to draw. A listener may let other cameras <see cref="Render"/>.</summary>
    public static event Action<Camera>? BeforeDrawing;

    internal void Announce() => BeforeDrawing?.Invoke(this);

    /// <summary>
    /// Draws into the camera's picture now, whether the camera is enabled or not. Only for listeners of <see cref="BeforeDrawing"/>.
    /// </summary>
    public void Render() => Painter.DrawAside(this);

    public bool Sees(Renderer renderer) => (CullingMask >> renderer.Object.Layer & 1) != 0 && Frustum.Sees(renderer.Bounds);

    /// <summary>Raised in every frame, to ask what this camera is to draw over the finished picture and the interface.</summary>
    public event Action<DrawList>? OnTop;

    /// <summary>Asks the listeners of <see cref="OnTop"/>. False when they draw nothing.</summary>
    internal bool CollectOnTop(DrawList into)
    {
        into.Collect([]);
        OnTop?.Invoke(into);
        return into.Items.Count > 0;
    }

    /// <summary>All enabled cameras, from low to high depth.</summary>
    internal static List<Camera> InOrder
    {
        get
        {
            // This sort keeps the order of equal cameras and allocates nothing, and the list is nearly always sorted already.
            for (var i = 1; i < enabled.Count; i++)
                for (var k = i; k > 0 && enabled[k].Depth < enabled[k - 1].Depth; k--)
                    (enabled[k], enabled[k - 1]) = (enabled[k - 1], enabled[k]);
            return enabled;
        }
    }

    public override void OnEnable() => enabled.Add(this);
    public override void OnDisable() => enabled.Remove(this);

    /// <summary>
    /// The matrix from the world to the camera as drawing needs it: x right, y up, looking along −z. In the game a camera looks along +z; nowhere
    /// else is that turned round.
    /// </summary>
    /// <remarks>A matrix that has been set stays as it is, whatever the camera does. So does <see cref="ProjectionMatrix"/>.</remarks>
    [NotData]
    public Matrix4x4 WorldToCameraMatrix { get => ownView ?? ViewMatrix * Matrix4x4.CreateScale(1, 1, -1); set => ownView = value; }

    [NotData]
    public Matrix4x4 ProjectionMatrix
    {
        get => ownProjection ?? (Orthographic ? Ortho(OrthographicSize * Aspect, OrthographicSize, Near, Far) : Perspective(FieldOfView, Aspect, Near, Far));
        set => ownProjection = value;
    }

    public Frustum Frustum => new(WorldToCameraMatrix * ProjectionMatrix);

    // The methods of System.Numerics don't fit here: they let depth run from 0 to 1, and the graphics card expects -1 to 1.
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
