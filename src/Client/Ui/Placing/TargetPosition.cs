namespace Mox.GUI.HUD;

/// <summary>
/// Keeps its object over a point of the world: over a unit or another object, raised by a height.
/// Its parent must lie in the screen's centre.
/// </summary>
public class TargetPosition : Component
{
    /// <summary>How far behind the interface camera's far plane a hidden object waits.</summary>
    const float OutOfSight = 10000;

    public Transform? target;
    public float targetHeight = 3.3f;
    [NotData] public BaseUnit? unit;
    /// <summary>How far ahead of the camera the point may lie, as a negative number.</summary>
    public float range = -30;
    public bool deadHide = true;
    [NotData] public float uiScale = 1;

    public override void Start() => OnUIScreenResize();

    public void OnUIScreenResize()
    {
        if (GuiMgr.Instance.uiRoot.OrNull() is { } root) uiScale = root.ActiveHeight / Screen.Height;
    }

    public void ForceUpdate() => LateStep();

    public override void LateStep()
    {
        var place = unit is { CanUseRes: true } ? unit.LocalPosition : target.OrNull()?.Position;
        if (place is { } at) SetPositon(at + Vector3.UnitY * targetHeight, false);
    }

    public void SetPositon(Vector3 worldPos, bool isUnitDead)
    {
        if (GameDataMgr.Instance.MainCamera is not { } camera || !camera.Alive()) return;
        // As it was before the camera shook: names stand still.
        var view = GameDataMgr.Instance.cameraManager is { HudWorld2Camera: { M44: not 0 } steady } ? steady : camera.ViewMatrix;
        var ahead = Vector3.Transform(worldPos, view);
        if (ahead.Z < 0 || ahead.Z > -range || (deadHide && isUnitDead))
        {
            var far = GuiMgr.Instance.uiRoot.OrNull()?.Camera?.Far ?? 0;
            Transform.LocalPosition = new Vector3(0, 0, uiScale * far * Screen.Height / 2 + OutOfSight);
            return;
        }
        // Half the height of what the camera sees at that distance.
        var half = Math.Max(ahead.Z, 0.01f) * MathF.Tan(camera.FieldOfView * Angles.ToRadians / 2);
        Transform.LocalPosition = new Vector3(
            MathF.Round(uiScale * ahead.X / (half * camera.Aspect) * Screen.Width / 2),
            MathF.Round(uiScale * ahead.Y / half * Screen.Height / 2), 0);
    }
}
