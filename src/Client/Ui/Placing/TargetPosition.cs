namespace Mox.GUI.HUD;

/// <summary>Keeps its object above a unit or a point in the world, at the same size as the contents of panels.</summary>
public class TargetPosition : Component
{
    /// <summary>The object is hidden by moving it this far behind everything that the interface's camera can see.</summary>
    const float OutOfSight = 10000;

    public Transform? target;
    public float targetHeight = 3.3f;
    [NotData] public BaseUnit? unit;
    /// <summary>The greatest distance from the camera at which the object is visible, as a negative number.</summary>
    public float range = -30;
    public bool deadHide = true;
    [NotData] public float uiScale = 1;

    public override void Start() => OnUIScreenResize();

    public void OnUIScreenResize()
    {
        if (GuiMgr.Instance.uiRoot.OrNull() is { } root) uiScale = root.ActiveHeight / Screen.Height;
        if (Transform.Parent is { Scale: { X: not 0 } above }) Transform.LocalScale = new Vector3(new Vector2(GuiMgr.baseUISizeRate / above.X), 1);
    }

    public void ForceUpdate() => LateStep();

    public override void LateStep()
    {
        var place = unit is { CanUseRes: true } ? unit.LocalPosition : target.OrNull()?.Position;
        if (place is { } at) SetPositon(at + Vector3.UnitY * targetHeight, false);
    }

    public void SetPositon(Vector3 worldPos, bool isUnitDead)
    {
        if (Data.MainCamera is not { } camera || !camera.Alive()) return;
        // Ignores camera shake, so that names stay still.
        var view = Data.cameraManager is { HudWorld2Camera: { M44: not 0 } steady } ? steady : camera.ViewMatrix;
        var seen = camera.WorldToScreen(worldPos, view);
        if (Transform.Parent is not { } parent || seen.Z < 0 || seen.Z > -range || (deadHide && isUnitDead))
        {
            var far = GuiMgr.Instance.uiRoot.OrNull()?.Camera?.Far ?? 0;
            Transform.LocalPosition = new Vector3(0, 0, uiScale * far * Screen.Height / 2 + OutOfSight);
            return;
        }
        var place = PanelSpace.OfScreen(parent, seen.AsVector2());
        Transform.LocalPosition = new Vector3(MathF.Round(place.X), MathF.Round(place.Y), 0);
    }
}
