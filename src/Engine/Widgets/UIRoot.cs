namespace Nerrin.Engine;

/// <summary>
/// The top of an interface. Its design height always fills the screen's height; the width follows the window. One UI unit is one unit of the world
/// seen by its camera, an orthographic one below it.
/// </summary>
public sealed class UIRoot : Component
{
    static readonly List<UIRoot> all = [];
    Camera? camera;

    public int DesignWidth = 1334, DesignHeight = 750;

    /// <summary>Called after all roots have adapted to a new window size.</summary>
    public static event Action? ScreenResized;

    static UIRoot()
    {
        Screen.Resized += () =>
        {
            foreach (var root in all.ToArray()) root.Rescale();
            GameLoop.Serve(ScreenResized);
        };
        GameLoop.Resetting += () => ScreenResized = null;
    }

    public static IReadOnlyList<UIRoot> All => all;

    /// <summary>Cameras of a higher depth draw over the interface.</summary>
    internal static float CameraDepth => all.Count > 0 && all[^1].Camera is { } own ? own.Depth : float.MaxValue;

    internal static bool Measures(Camera camera)
    {
        foreach (var root in all) if (root.Camera == camera) return true;
        return false;
    }

    /// <summary>The height and the width of the screen in UI units.</summary>
    public float ActiveHeight => DesignHeight;
    public float ActiveWidth => (float)DesignHeight * Screen.Width / Screen.Height;
    public float PixelsPerUnit => (float)Screen.Height / DesignHeight;

    public Camera? Camera => camera.OrNull() ?? (camera = Object.GetComponentInChildren<Camera>(includeInactive: true));

    public override void OnEnable()
    {
        all.Add(this);
        Rescale();
    }

    public override void OnDisable() => all.Remove(this);

    public void Rescale(bool updateAnchors = true)
    {
        if (Camera is { } c)
        {
            c.Orthographic = true;
            c.OrthographicSize = ActiveHeight / 2;
        }
        if (!updateAnchors) return;
        foreach (var anchor in Object.GetComponentsInChildren<Anchor>(includeInactive: true)) anchor.UpdateNow();
    }

    public Vector2 Center => Camera?.Transform.Position.AsVector2() ?? default;

    /// <summary>Converts a point in the interface's world to pixels from the lower left, and back.</summary>
    public Vector2 ToPixels(Vector3 world) => (world.AsVector2() - Center) * PixelsPerUnit + ScreenMiddle;
    public Vector3 FromPixels(Vector2 pixels) => new((pixels - ScreenMiddle) / PixelsPerUnit + Center, 0);

    static Vector2 ScreenMiddle => new Vector2(Screen.Width, Screen.Height) / 2;

    /// <summary>The root above an object. If there is none, the first root.</summary>
    internal static UIRoot? Of(Component c) => Of(c.Object);
    internal static UIRoot? Of(SceneObject o) => o.GetComponentInParent<UIRoot>() ?? (all.Count > 0 ? all[0] : null);
}
