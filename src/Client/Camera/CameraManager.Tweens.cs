namespace Mox.Manager;

// Changes of the view that take time.
public partial class CameraManager
{
    bool lookAtMode, isLookAt = true;
    float lookAtShare;

    /// <summary>Goes to a set of view settings, the short way round.</summary>
    public void TweenCamera(float targetDistance, float targetHorizonAngle, float targetVerticalAngle, float targetFov, float changeDuration, Vector3 viewTargetPos, bool isResetTargetToPlayer)
    {
        var from = new Vector2(PositiveMode(cameraHorizonAngle, 360), PositiveMode(cameraVerticalAngle, 360));
        var to = new Vector2(CameraOrbit.Nearest(from.X, PositiveMode(targetHorizonAngle, 360)), CameraOrbit.Nearest(from.Y, PositiveMode(targetVerticalAngle, 360)));
        StopTweens();
        if (changeDuration <= 0)
        {
            SetCameraFov(targetFov);
            SetFixed(viewTargetPos);
            cameraDistance = targetDistance;
            (cameraHorizonAngle, cameraVerticalAngle) = (to.X, to.Y);
            return;
        }
        if (targetFixed != viewTargetPos)
        {
            var old = targetFixed;
            Change(changeDuration, t => SetFixed(Vector3.Lerp(old, viewTargetPos, t)), onComplete: isResetTargetToPlayer ? OnSetFixedComplete : null);
        }
        if (from != to) Change(changeDuration, t => SetCameraAngle(Vector2.Lerp(from, to, t)));
        if (cameraDistance != targetDistance)
        {
            var old = cameraDistance;
            Change(changeDuration, t => SetCameraDistance(float.Lerp(old, targetDistance, t)));
        }
        if (mainCamera.Alive() && mainCamera.FieldOfView != targetFov)
        {
            var old = mainCamera.FieldOfView;
            Change(changeDuration, t => SetCameraFov(float.Lerp(old, targetFov, t)));
        }
    }

    /// <summary>As <see cref="TweenCamera"/>; a target of 0 keeps what is. At its end the own hero is followed again.</summary>
    public void TweenCameraWithDefaultParameter(Vector3 viewTargetPos, float changeDuration, float targetDistance, float targetHorizonAngle, float targetVerticalAngle, float targetFov) =>
        TweenCamera(Or(targetDistance, cameraDistance), Or(targetHorizonAngle, cameraHorizonAngle), Or(targetVerticalAngle, cameraVerticalAngle),
            Or(targetFov, mainCamera.OrNull()?.FieldOfView ?? 60), changeDuration, viewTargetPos, true);

    static float Or(float value, float current) => value == 0 ? current : value;

    public float PositiveMode(float ori, float mod) => CameraOrbit.Positive(ori, mod);

    public void CameraPositionMove(Vector3 from, Vector3 to, float delay, float duration, Func<float, float> easetype, Action? endcallback = null) =>
        Change(duration, t => SetCameraPos(Vector3.Lerp(from, to, t)), easetype, delay, endcallback);

    public void CameraDistanceMove(float from, float to, float delay, float duration, Func<float, float> easetype, Action? endcallback = null) =>
        Change(duration, t => SetCameraDistance(float.Lerp(from, to, t)), easetype, delay, endcallback);

    /// <summary>Pans the free view toward a point. A second pan while one runs is refused.</summary>
    public void OnceModeCameraMove(Vector3 toWorldPt, float delay, float duration)
    {
        if (!onceViewTarget.Alive()) return;
        if (isOnceModeCameraMoving) { LogUtils.Warn("isOnceModeCameraMoving is true"); return; }
        isOnceModeCameraMoving = true;
        var (from, to) = (moveOffPosition, toWorldPt - onceViewTarget.Position);
        Change(duration, t => SetMoveOffPosition(Vector3.Lerp(from, to, t)), Ease.Linear, delay, OnOnceModeCameraMoveComplete);
    }

    public void SetLookAtMode(bool enable, bool lookAt)
    {
        (lookAtMode, isLookAt) = (enable, lookAt);
        if (lookAt) lookAtShare = 0;
        if (!enable) SetCamera(false);
    }

    /// <summary>Flies back to the followed target while looking at it.</summary>
    public void LookAtModeTweenReset(float resetTime)
    {
        if (!viewTarget.Alive() || eye == null) return;
        SetLookAtMode(true, true);
        var (from, to) = (eye.Position, viewTarget.Position + getTargetOffsetByDistance(cameraDistance));
        Change(resetTime, t => SetCameraPosition(Vector3.Lerp(from, to, t)), onComplete: CameraResetComplete);
    }

    /// <summary>The hero is elsewhere now; the camera keeps its place relative to him.</summary>
    public void CameraTeleportMove(float cameraMoveTime, Vector3 position)
    {
        if (GameDataMgr.Instance.myPlayerUnit is not { } hero || eye == null) return;
        CameraPositionMove(eye.Position, position + eye.Position - hero.LocalPosition, 0, cameraMoveTime, Ease.OutCubic);
    }

    public void SetCameraPosition(Vector3 value) { if (eye.Alive()) eye.Position = value; }
    public void SetCameraPos(Vector3 value) { SetCameraPosition(value); CaptureHudMatrix(); }
    public void SetCameraDistance(float value) => cameraDistance = value;
    public void SetCameraAngle(Vector2 value) { (cameraHorizonAngle, cameraVerticalAngle) = (value.X, value.Y); SetCamera(true); }
    public void SetFixed(Vector3 value) => targetFixed = value;
    public void SetCameraFov(float value) { if (mainCamera.Alive()) mainCamera.FieldOfView = value; }
    public void SetMoveOffPosition(Vector3 value) => moveOffPosition = value;
    public void OnOnceModeCameraMoveComplete() => isOnceModeCameraMoving = false;
    public void CameraResetComplete() => SetLookAtMode(false, false);

    public void OnSetFixedComplete()
    {
        targetFixedInWorld = false;
        targetFixed = Vector3.Zero;
        InitViewTarget(GameDataMgr.Instance.myPlayerUnit?.PlayerObj, true);
    }

    void Change(float seconds, Action<float> onUpdate, Func<float, float>? ease = null, float delay = 0, Action? onComplete = null) =>
        Tweens.Run(Object, seconds, onUpdate, ease ?? Ease.OutCubic, delay, onComplete);

    void StopTweens()
    {
        Tweens.Stop(Object);
        // What is cut short has ended all the same; else nothing of its kind could ever start again.
        isOnceModeCameraMoving = false;
        EndVisit();
    }
}
