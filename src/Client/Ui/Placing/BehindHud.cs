namespace Mox.GUI.HUD;

/// <summary>A name over the world goes where it would shine through the interface. It comes below the component that places it.</summary>
public sealed class BehindHud : Component
{
    const float HalfWidth = 33, Height = 30;
    static readonly Vector3 away = new(0, 0, -10000);
    static readonly HudAreas over = new(PanelId.HUD);

    public override void LateStep()
    {
        var own = ScreenArea.Of(Transform, new Vector2(-HalfWidth, 0), new Vector2(HalfWidth, Height));
        foreach (var area in over.Now)
        {
            if (!own.Meets(area)) continue;
            Transform.LocalPosition = away;
            return;
        }
    }
}
