namespace Nerrin.Engine;

public enum ClearMode { Sky = 1, Color = 2, Depth = 3, Nothing = 4 }

/// <summary>A camera, which looks along its object's forward axis. Cameras are drawn from low to high depth; the interface has one too.</summary>
public sealed partial class Camera : Component
{
    public float FieldOfView = 60, Near = 0.3f, Far = 1000;
    public bool Orthographic;
    /// <summary>Half the height that an orthographic camera can see.</summary>
    public float OrthographicSize = 5;
    public float Depth;
    /// <summary>The layers that the camera shows. By default, all layers of the world.</summary>
    public int CullingMask = ~(1 << Layers.Interface);
    public ClearMode Clear = ClearMode.Sky;
    public Color Background = new(0.5f, 0.7f, 0.9f);
    /// <summary>
    /// For a camera with its own target: the direction of the main light as seen from the camera, so that the light is the same wherever the camera
    /// looks. There are no shadows then. Zero uses the scene's light.
    /// </summary>
    public Vector3 OwnLight;

    public override int StepOrder => 1000;

    /// <summary>The active camera with the tag "MainCamera".</summary>
    public static Camera? Main
    {
        get
        {
            if (main is { IsDestroyed: false } && main.Object.ActiveInHierarchy) return main;
            return main = Scenes.FindAll<Camera>().Find(c => c.Object.Tag == "MainCamera");
        }
    }

    static Camera? main;

    public float Aspect => Target != null ? (float)Target.Width / Target.Height : (float)Screen.Width / Screen.Height;

    /// <summary>The matrix from the world to the camera: x right, y up and, as everywhere in the game, z forward.</summary>
    public Matrix4x4 ViewMatrix
    {
        get
        {
            var placed = Matrix4x4.CreateFromQuaternion(Transform.Rotation);
            placed.Translation = Transform.Position;
            return Matrix4x4.Invert(placed, out var view) ? view : Matrix4x4.Identity;
        }
    }

    /// <summary>The point at the centre of the image where the view meets the ground, but never one that is far away.</summary>
    public Vector3 Middle
    {
        get
        {
            var (at, way) = (Transform.Position, Transform.Forward);
            var distance = way.Y < -0.05f ? at.Y / -way.Y : 20;
            return at + way * Math.Clamp(distance, 5, 40);
        }
    }

    /// <summary>
    /// The pixel that shows a point in the world, measured from the lower left. z is the distance along the view, and is negative behind the camera.
    /// </summary>
    public Vector3 WorldToScreen(Vector3 world) => WorldToScreen(world, ViewMatrix);

    /// <summary>The pixel that shows the point in another view, for example the one from before the camera shook.</summary>
    public Vector3 WorldToScreen(Vector3 world, Matrix4x4 view)
    {
        var p = Vector3.Transform(world, view);
        var half = Orthographic ? OrthographicSize : MathF.Abs(p.Z) * MathF.Tan(FieldOfView * Angles.ToRadians / 2);
        if (half < 1e-6f) half = 1e-6f;
        return new Vector3((p.X / (half * Aspect) + 1) * Screen.Width / 2, (p.Y / half + 1) * Screen.Height / 2, p.Z);
    }

    public Ray ScreenRay(Vector2 point)
    {
        var x = (point.X / Math.Max(1, Screen.Width) * 2 - 1) * Aspect;
        var y = point.Y / Math.Max(1, Screen.Height) * 2 - 1;
        if (Orthographic)
            return new Ray(Transform.Position + (Transform.Right * x + Transform.Up * y) * OrthographicSize, Transform.Forward);
        var half = MathF.Tan(FieldOfView * Angles.ToRadians / 2);
        return new Ray(Transform.Position, Vector3.Normalize(Transform.ToWorldDirection(new Vector3(x * half, y * half, 1))));
    }
}
