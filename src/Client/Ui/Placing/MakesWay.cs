namespace Mox.GUI.HUD;

/// <summary>
/// What is to be read over the map or the world steps aside from the buttons and panels that lie over both, and from others of its kind.
/// The line that leads to its place follows it.
/// </summary>
public sealed class MakesWay : Component
{
    static readonly HudAreas over = new(PanelId.WorldHUD, PanelId.HUD, PanelId.JOYSTICK);
    /// <summary>What this frame's next one must keep clear of: the interface, and those before it.</summary>
    static readonly List<ScreenArea> taken = [];
    static long frame;

    public SceneObject label = null!;
    public SceneObject? leader;
    Vector3? home;
    Vector2 foot;

    public override void Awake()
    {
        if (leader?.GetComponent<Widget>() is { } line) foot = leader.Transform.LocalPosition.AsVector2() - new Vector2(0, line.Height / 2);
    }

    public override void LateStep()
    {
        // Out of sight it waits behind the screen's middle, and would push the names there aside.
        if (Transform.LocalPosition.Z != 0 || label.GetComponent<Widget>() is not { } widget || over.Now is not { Count: > 0 } things) return;
        if (frame != Clock.Frame)
        {
            frame = Clock.Frame;
            taken.Clear();
            taken.AddRange(things);
        }
        var place = label.Transform;
        place.LocalPosition = home ??= place.LocalPosition;
        var (min, max) = widget.Rectangle;
        var own = ScreenArea.Of(place, min, max);
        var pin = PanelSpace.ToScreen(Transform, Vector2.Zero);
        // Of a place at the screen's edge the whole name shows.
        var at = (pin.X > 0 && pin.X < Screen.Width ? own.Within(Screen.Width) : own).ClearOf(taken);
        taken.Add(at);
        if (at != own) place.LocalPosition += PanelSpace.OfScreen(Transform, at.Low) - PanelSpace.OfScreen(Transform, own.Low);
        if (leader != null) Lead(leader, min + place.LocalPosition.AsVector2(), max + place.LocalPosition.AsVector2());
    }

    /// <summary>From its foot to the nearest point of the label; a label that lies on the place itself needs no line.</summary>
    void Lead(SceneObject line, Vector2 low, Vector2 high)
    {
        var way = Vector2.Clamp(foot, low, high) - foot;
        line.SetActive(way != Vector2.Zero);
        line.GetComponent<Widget>()!.Height = (int)way.Length();
        line.Transform.LocalPosition = new(foot + way / 2, 0);
        line.Transform.LocalEulerAngles = new(0, 0, -float.RadiansToDegrees(MathF.Atan2(way.X, way.Y)));
    }
}
