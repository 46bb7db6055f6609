namespace Mox.GUI.HUD;

/// <summary>Of what stands at the left or right edge of the screen, the whole text shows. It comes below the component that places it.</summary>
public sealed class StaysInView : Component
{
    public Widget label = null!;
    Vector3? home;

    public override void LateStep()
    {
        var place = label.Transform;
        place.LocalPosition = home ??= place.LocalPosition;
        var pin = PanelSpace.ToScreen(Transform, Vector2.Zero).X;
        if (pin <= 0 || pin >= Screen.Width) return;
        var (min, max) = label.Rectangle;
        var own = ScreenArea.Of(place, min, max);
        place.LocalPosition += PanelSpace.OfScreen(Transform, own.Within(Screen.Width).Low) - PanelSpace.OfScreen(Transform, own.Low);
    }
}
