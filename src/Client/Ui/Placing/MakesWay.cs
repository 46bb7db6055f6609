namespace Mox.GUI.HUD;

/// <summary>A name over the map steps aside from the buttons and panels that lie over both; its line goes meanwhile.</summary>
public sealed class MakesWay : Component
{
    /// <summary>Away from one it may come to lie under the next.</summary>
    const int Tries = 4;

    static readonly HudAreas over = new(PanelId.WorldHUD);

    public SceneObject label = null!, leader = null!;
    Vector3? home;

    public override void LateStep()
    {
        if (label.GetComponent<Widget>() is not { } widget || over.Now is not { Count: > 0 } things) return;
        var place = label.Transform;
        place.LocalPosition = home ??= place.LocalPosition;
        var (min, max) = widget.Rectangle;
        var own = ScreenArea.Of(place, min, max);
        var pin = PanelSpace.ToScreen(Transform, Vector2.Zero);
        // Of a place at the screen's edge the whole name shows.
        var at = pin.X > 0 && pin.X < Screen.Width ? own.Within(Screen.Width) : own;
        for (var i = 0; i < Tries && things.FindIndex(at.Meets) is >= 0 and var met; i++) at = at.Beside(things[met]);
        leader.SetActive(at.Low.Y == own.Low.Y && pin.X > at.Low.X && pin.X < at.High.X);
        if (at != own) place.LocalPosition += PanelSpace.OfScreen(Transform, at.Low) - PanelSpace.OfScreen(Transform, own.Low);
    }
}
