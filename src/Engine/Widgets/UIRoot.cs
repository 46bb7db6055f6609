namespace Nerrin.Engine;

/// <summary>
/// The top of an interface. Its design height always fills the screen's height; the width follows the window.
/// One UI unit is one unit of the world that its camera, an orthographic one below it, looks at.
/// </summary>
public sealed class UIRoot : Component
{
    static readonly List<UIRoot> all = [];
    Camera? camera;

    public int DesignWidth = 1334, DesignHeight = 750;

    /// <summary>After all roots have adapted to a new window size.</summary>
    public static event Action? ScreenResized;

    static UIRoot()
    {
        Screen.Resized += () =>
        {
            foreach (var root in all.ToArray()) root.Rescale();
            ScreenResized?.Invoke();
        };
        GameLoop.Resetting += () => { all.Clear(); ScreenResized = null; };
    }

    public static IReadOnlyList<UIRoot> All => all;

    /// <summary>UI units over the screen's height, and over its width.</summary>
    public float ActiveHeight => DesignHeight;
    public float ActiveWidth => (float)DesignHeight * Screen.Width / Screen.Height;
    public float PixelsPerUnit => (float)Screen.Height / DesignHeight;

    public Camera? Camera => camera.OrNull() ?? (camera = Object.GetComponentInChildren<Camera>(includeInactive: true));

    public override void OnEnable() { all.Add(this); Rescale(); }
    public override void OnDisable() => all.Remove(this);

    public void Rescale(bool updateAnchors = true)
    {
        if (Camera is { } c) { c.Orthographic = true; c.OrthographicSize = ActiveHeight / 2; }
        if (!updateAnchors) return;
        foreach (var anchor in Object.GetComponentsInChildren<Anchor>(includeInactive: true)) anchor.UpdateNow();
    }

    public Vector2 Center => Camera is { } c ? new Vector2(c.Transform.Position.X, c.Transform.Position.Y) : default;

    /// <summary>World point of the interface to pixels from the lower left, and back.</summary>
    public Vector2 ToPixels(Vector3 world) => (new Vector2(world.X, world.Y) - Center) * PixelsPerUnit + new Vector2(Screen.Width, Screen.Height) / 2;
    public Vector3 FromPixels(Vector2 pixels) => new((pixels - new Vector2(Screen.Width, Screen.Height) / 2) / PixelsPerUnit + Center, 0);

    /// <summary>The root above an object, or the first one.</summary>
    internal static UIRoot? Of(Component c) => c.Object.GetComponentInParent<UIRoot>() ?? (all.Count > 0 ? all[0] : null);
}
