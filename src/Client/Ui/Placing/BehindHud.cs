namespace Mox.GUI.HUD;

/// <summary>A name over the world goes where it would shine through the interface. It comes below the component that places it.</summary>
public sealed class BehindHud : Component
{
    const float LeastWidth = 66, Height = 30;
    static readonly Vector3 away = new(0, 0, -10000);
    static readonly HudAreas over = new(PanelId.HUD);

    /// <summary>What is written there, as long as it shows.</summary>
    public Widget? label;

    public override void LateStep()
    {
        var half = Math.Max(LeastWidth, label is { Object.ActiveSelf: true } ? label.Width : 0) / 2;
        var own = ScreenArea.Of(Transform, new Vector2(-half, 0), new Vector2(half, Height));
        foreach (var area in over.Now)
        {
            if (!own.Meets(area)) continue;
            Transform.LocalPosition = away;
            return;
        }
    }
}
