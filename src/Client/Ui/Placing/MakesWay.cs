namespace Mox.GUI.HUD;

/// <summary>A name over the map steps aside from the buttons and panels that lie over both, and from other names; its line goes meanwhile.</summary>
public sealed class MakesWay : Component
{
    static readonly HudAreas over = new(PanelId.WorldHUD);
    /// <summary>What this frame's next name must keep clear of: the interface, and the names before it.</summary>
    static readonly List<ScreenArea> taken = [];
    static long frame;

    public SceneObject label = null!, leader = null!;
    Vector3? home;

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
        leader.SetActive(at.Low.Y == own.Low.Y && pin.X > at.Low.X && pin.X < at.High.X);
        if (at != own) place.LocalPosition += PanelSpace.OfScreen(Transform, at.Low) - PanelSpace.OfScreen(Transform, own.Low);
    }
}
