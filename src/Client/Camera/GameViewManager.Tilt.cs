namespace Mox.Manager;

// For developers: if a setting in their profile allows it, a finger in the middle of the screen tilts the view.
public partial class GameViewManager
{
    /// <summary>How many degrees the view tilts for each pixel that the finger moves.</summary>
    const float ANGLE_DELTA = 0.5f;
    static readonly Range DEV_TOUCH_H_RANGE = new(200, 900), DEV_TOUCH_V_RANGE = new(200, 800), V_ANGLE_RANGE = new(0, 90);

    readonly record struct Range(float Start, float End)
    {
        public bool IsInRange(float value) => Start <= value && value <= End;
    }

    Vector2 lastTouchPos;

    public void RegisterGestureEvents()
    {
        RemoveGestureEvents();
        Touches.Started += OnTiltStart;
        Touches.Held += OnTilt;
        Touches.Pinched += OnPinch;
    }

    void RemoveGestureEvents()
    {
        Touches.Started -= OnTiltStart;
        Touches.Held -= OnTilt;
        Touches.Pinched -= OnPinch;
    }

    public override void OnDestroy() => RemoveGestureEvents();

    public bool IsChangingCameraAngle(Touch touch) => Data.devProfile.shouldChangeVAngle && IsInDevTouchRagion(touch);

    static bool IsInDevTouchRagion(Touch touch) => DEV_TOUCH_H_RANGE.IsInRange(touch.Start.X) && DEV_TOUCH_V_RANGE.IsInRange(touch.Start.Y);

    void OnTiltStart(Touch touch)
    {
        if (IsChangingCameraAngle(touch)) lastTouchPos = touch.Start;
    }

    void OnTilt(Touch touch)
    {
        if (touch.OverUI || !IsChangingCameraAngle(touch) || Data.cameraManager is not { } camera) return;
        var angle = camera.cameraVerticalAngle + (touch.Position.Y - lastTouchPos.Y) * ANGLE_DELTA;
        lastTouchPos = touch.Position;
        if (V_ANGLE_RANGE.IsInRange(angle)) camera.cameraVerticalAngle = angle;
    }
}
