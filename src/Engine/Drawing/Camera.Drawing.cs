namespace Nerrin.Engine;

public sealed partial class Camera
{
    static readonly List<Camera> enabled = [];

    /// <summary>The texture that the camera draws into; null for the window.</summary>
    [NotData] public RenderTexture? Target;
    /// <summary>A material that everything is drawn with, in place of its own.</summary>
    [NotData] public Material? Replacement;
    /// <summary>
    /// For a camera whose image is seen on only one object, such as a mirror: the box around that object. Only what can be seen through the box is drawn.
    /// </summary>
    [NotData] public Bounds? OnlyBehind;

    Matrix4x4? ownView, ownProjection;

    /// <summary>Raised when a camera is about to draw. Listeners may make other cameras <see cref="Render"/>.</summary>
    public static event Action<Camera>? BeforeDrawing;

    internal void Announce() => BeforeDrawing?.Invoke(this);

    /// <summary>Draws the camera's image now, whether the camera is enabled or not. Only for listeners of <see cref="BeforeDrawing"/>.</summary>
    public void Render() => Painter.DrawAside(this);

    public bool Sees(Renderer renderer) => (CullingMask >> renderer.Object.Layer & 1) != 0 && Frustum.Sees(renderer.Bounds);

    /// <summary>Raised in every frame, to collect what this camera draws over the finished image and the interface.</summary>
    public event Action<DrawList>? OnTop;

    /// <summary>Asks the listeners of <see cref="OnTop"/>. Returns false if they draw nothing.</summary>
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
            // This sort keeps the order of equal cameras and allocates nothing. The list is nearly always sorted already.
            for (var i = 1; i < enabled.Count; i++)
                for (var k = i; k > 0 && enabled[k].Depth < enabled[k - 1].Depth; k--)
                    (enabled[k], enabled[k - 1]) = (enabled[k - 1], enabled[k]);
            return enabled;
        }
    }

    public override void OnEnable() => enabled.Add(this);
    public override void OnDisable() => enabled.Remove(this);

    /// <summary>
    /// The matrix from the world to the camera in the form that drawing needs: x right, y up, looking along −z. In the game a camera looks along +z;
    /// this is the only place where that is reversed.
    /// </summary>
    /// <remarks>Once set, this matrix stays as it is, whatever the camera does. The same goes for <see cref="ProjectionMatrix"/>.</remarks>
    [NotData]
    public Matrix4x4 WorldToCameraMatrix { get => ownView ?? ViewMatrix * Matrix4x4.CreateScale(1, 1, -1); set => ownView = value; }

    [NotData]
    public Matrix4x4 ProjectionMatrix
    {
        get => ownProjection ?? (Orthographic ? Ortho(OrthographicSize * Aspect, OrthographicSize, Near, Far) : Perspective(FieldOfView, Aspect, Near, Far));
        set => ownProjection = value;
    }

    public Frustum Frustum => new(WorldToCameraMatrix * ProjectionMatrix);

    // The methods of System.Numerics don't fit here: their depth runs from 0 to 1, and the graphics card expects -1 to 1.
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
