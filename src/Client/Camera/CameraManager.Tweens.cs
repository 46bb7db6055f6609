namespace Mox.Manager;

public partial class CameraManager
{
    /// <summary>The name to pass as an end callback if nothing has to be done at the end of a move.</summary>
    const string NoEndCallback = " ";

    /// <summary>
    /// Whether the camera is being moved by something other than the usual following, and whether it keeps looking at its target during that time.
    /// </summary>
    bool lookAtMode, isLookAt = true;
    float isLookAtDelateTime;
    /// <summary>Whether the camera is flying back to its target. When it arrives, <see cref="lookAtMode"/> ends.</summary>
    bool isReturning;

    float Fov => mainCamera.OrNull()?.FieldOfView ?? 0;

    /// <summary>Changes the view settings gradually. The camera turns whichever way is shorter.</summary>
    /// <param name="viewTargetPos">The new look offset, from the target to the centre of the camera's orbit.</param>
    /// <param name="isResetTargetToPlayer">Whether the camera follows the player's hero again, without a look offset, once the offset has changed.</param>
    public void TweenCamera(float targetDistance, float targetHorizonAngle, float targetVerticalAngle, float targetFov, float changeDuration,
        Vector3 viewTargetPos, bool isResetTargetToPlayer)
    {
        var angles = new Vector2(PositiveMode(cameraHorizonAngle, 360), PositiveMode(cameraVerticalAngle, 360));
        var targetAngles = new Vector2(CameraOrbit.Nearest(angles.X, targetHorizonAngle), CameraOrbit.Nearest(angles.Y, targetVerticalAngle));
        StopTweens();
        ComeBackTo(targetDistance, targetAngles, angles);
        if (changeDuration <= 0)
        {
            SetCameraFov(targetFov);
            targetFixed = viewTargetPos;
            SetCameraDistanceAndvAngle(new(targetDistance, targetAngles.Y, targetAngles.X));
            return;
        }
        // All values follow the same curve, so that they change as one movement.
        var ease = Ease.Of(EaseKind.OutCubic);
        var onFixed = isResetTargetToPlayer ? OnSetFixedComplete : (Action?)null;
        if (targetFixed != viewTargetPos) Tweens.Value(Object, targetFixed, viewTargetPos, changeDuration, SetFixed, ease, 0, onFixed);
        if (angles != targetAngles) Tweens.Run(Object, changeDuration, t => SetCameraAngle(Vector2.Lerp(angles, targetAngles, t)), ease);
        if (cameraDistance != targetDistance) Tweens.Value(Object, cameraDistance, targetDistance, changeDuration, SetCameraDistance, ease);
        if (Fov != targetFov) Tweens.Value(Object, Fov, targetFov, changeDuration, SetCameraFov, ease);
    }

    /// <summary>Moves the camera like <see cref="TweenCamera"/>, but a target of 0 keeps the current value.</summary>
    public void TweenCameraWithDefaultParameter(Vector3 viewTargetPos, float changeDuration, float targetDistance, float targetHorizonAngle,
        float targetVerticalAngle, float targetFov) =>
        TweenCamera(GivenOr(targetDistance, cameraDistance), GivenOr(targetHorizonAngle, cameraHorizonAngle),
            GivenOr(targetVerticalAngle, cameraVerticalAngle), GivenOr(targetFov, Fov), changeDuration, viewTargetPos, true);

    static float GivenOr(float value, float otherwise) => value == 0 ? otherwise : value;

    public float PositiveMode(float ori, float mod) => CameraOrbit.Positive(ori, mod);

    /// <param name="endcallback">The name of the method of this class to call at the end.</param>
    public void CameraPositionMove(Vector3 from, Vector3 to, float delay, float duration, EaseKind easetype, string endcallback) =>
        Tweens.Value(Object, from, to, duration, SetCameraPos, Ease.Of(easetype), delay, () => Object.SendMessage(endcallback));

    /// <inheritdoc cref="CameraPositionMove"/>
    public void CameraDistanceMove(float from, float to, float delay, float duration, EaseKind easetype, string endcallback) =>
        Tweens.Value(Object, from, to, duration, SetCameraDistance, Ease.Of(easetype), delay, () => Object.SendMessage(endcallback));

    /// <summary>Pans the free view towards a point. If it is already panning, the call is ignored.</summary>
    public void OnceModeCameraMove(Vector3 toWorldPt, float delay, float duration)
    {
        if (!onceViewTarget.Alive()) return;
        if (isOnceModeCameraMoving)
        {
            LogUtils.Warn("the camera is already panning");
            return;
        }
        isOnceModeCameraMoving = true;
        lastSeen = (mainCamera.OrNull()?.Transform.Position ?? default, Sight.Now + delay + duration);
        var to = toWorldPt - onceViewTarget.Position;
        Tweens.Value(Object, moveOffPosition, to, duration, SetMoveOffPosition, Ease.Linear, delay, OnOnceModeCameraMoveComplete);
    }

    /// <summary>
    /// Corrects the point that the player has clicked. While the free view is panning by itself, and for a moment afterwards, he aims at what he has just seen
    /// there, so this returns where that is now.
    /// </summary>
    internal Vector2 WhereSeen(Vector2 screen)
    {
        if (!Sight.IsNew(lastSeen.Until) || mainCamera.OrNull() is not { } eye) return screen;
        var ray = eye.ScreenRay(screen) with { Origin = lastSeen.From };
        return ray.HitsPlane(Vector3.Zero, Vector3.UnitY, out var ground) ? eye.WorldToScreen(ground).AsVector2() : screen;
    }

    public void SetLookAtMode(bool enable, bool lookAt)
    {
        lookAtMode = enable;
        isLookAt = lookAt;
        if (lookAt) isLookAtDelateTime = 0;
        if (!enable) SetCamera(false);
    }

    /// <summary>Moves the camera back to the followed target, and keeps it looking there on the way.</summary>
    public void LookAtModeTweenReset(float resetTime)
    {
        if (viewTarget.Alive()) FlyBack(viewTarget.Position + getTargetOffsetByDistance(cameraDistance), resetTime);
    }

    void FlyBack(Vector3 to, float resetTime)
    {
        if (Eye is not { } eye) return;
        SetLookAtMode(true, true);
        Tweens.Value(Object, eye.Position, to, resetTime, SetCameraPosition, Ease.OutCubic, 0, CameraResetComplete);
        isReturning = true;
    }

    /// <summary>Called when the hero is teleported: moves the camera so that it is in the same position relative to him.</summary>
    public void CameraTeleportMove(float cameraMoveTime, Vector3 position)
    {
        if (Data.myPlayerUnit is not { } hero || Eye is not { } eye) return;
        CameraPositionMove(eye.Position, position + eye.Position - hero.LocalPosition, 0, cameraMoveTime, EaseKind.OutCubic, NoEndCallback);
    }

    /// <summary>Ends all moves of the camera. Their end callbacks aren't called, so this method does their work.</summary>
    void StopTweens()
    {
        Tweens.Stop(Object);
        OnOnceModeCameraMoveComplete();
        if (isReturning) CameraResetComplete();
        MoveEnd();
    }

    // Tweens call these methods while they run and when they end. Scripts use them by name.

    public void SetCameraPosition(Vector3 value) => Eye?.Position = value;
    public void SetCameraDistance(float value) => cameraDistance = value;
    public void SetFixed(Vector3 value) => targetFixed = value;
    public void SetCameraFov(float value) => mainCamera.OrNull()?.FieldOfView = value;
    public void SetMoveOffPosition(Vector3 value) => moveOffPosition = value;

    /// <summary>Pans the view over the ground, as dragging does. For the walking keys while the hero can't walk, on the map and in build mode.</summary>
    /// <param name="wish">The direction, to the right and away from the camera; zero changes nothing.</param>
    internal void MoveView(Vector2 wish, float metresPerSecond)
    {
        if (wish == Vector2.Zero || isOnceModeCameraMoving || mainCamera.OrNull()?.Transform is not { } eye) return;
        var (way, ahead) = (Vector2.Normalize(wish), Vector3.Normalize(eye.Forward with { Y = 0 }));
        moveOffPosition += (eye.Right * way.X + ahead * way.Y) * (metresPerSecond * Clock.Delta);
    }
    public void OnOnceModeCameraMoveComplete() => isOnceModeCameraMoving = false;

    public void SetCameraPos(Vector3 value)
    {
        SetCameraPosition(value);
        CaptureHudMatrix();
    }

    public void SetCameraAngle(Vector2 value)
    {
        cameraHorizonAngle = value.X;
        cameraVerticalAngle = value.Y;
        SetCamera(true);
    }

    public void CameraResetComplete()
    {
        isReturning = false;
        SetLookAtMode(false, false);
    }

    public void OnSetFixedComplete()
    {
        isTargetFixedWorldSpace = false;
        targetFixed = Vector3.Zero;
        InitViewTarget(Data.myPlayerUnit?.PlayerObj, true);
    }
}
