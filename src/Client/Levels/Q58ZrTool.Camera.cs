/*
 * Carries out what a level's events ask of the camera, mostly by writing to the camera manager's
 * fields or calling it. Timed moves run as tweens on the event's own object, and the event gets
 * the steps and hands them back to the setters here. Moves without a duration are applied at once
 * and end the event's processing directly. A timed move to a point switches look-at mode on, so
 * CameraPointComplete has to follow it.
 */
namespace Mox.ZrTool;

partial class Q58ZrTool
{
    /// <summary>The camera doesn't move if its distance, offset and angles differ from the wanted ones by no more than this.</summary>
    const float SameDistance = 0.5f, SameOffset = 0.1f, SameAngle = 2;
    const float AbovePoint = 0.2f;

    static CameraManager? View => Data.cameraManager;
    static Transform? Eye => Data.MainCamera?.Transform;

    static float Positive(float angle) => CameraOrbit.Positive(angle, 360);

    /// <summary>
    /// A part marked as remaining is left out of the comparison, but the offset has no such flag
    /// and always counts. With a distance of 10 and a wanted one of 10.4, the difference of 0.4 is
    /// within 0.5, so the distance alone asks for no move. Without a camera manager the answer is
    /// false.
    /// </summary>
    public bool NeedTweenCamera(bool RemainDistance, float TargetDistance, Vector3 deltaFixed, float TargetHorizonAngle, float TargetVerticalAngle,
        bool RemainHorizonAngle, bool RemainVerticalAngle) =>
        View is { } view && (!RemainDistance && Math.Abs(view.cameraDistance - TargetDistance) > SameDistance
            || Vector3.Distance(view.targetFixed, deltaFixed) > SameOffset
            || !RemainHorizonAngle && Math.Abs(Positive(view.cameraHorizonAngle) - Positive(TargetHorizonAngle)) > SameAngle
            || !RemainVerticalAngle && Math.Abs(Positive(view.cameraVerticalAngle) - Positive(TargetVerticalAngle)) > SameAngle);

    /// <summary>Moves the camera in steps. The event's script receives each step, and passes it on to <see cref="SetVal"/> and <see cref="SetFixed"/>.</summary>
    public void TweenCamera(IZrToolEvent ce, float TargetHorizonAngle, float TargetVerticalAngle, bool RemainHorizonAngle, bool RemainVerticalAngle,
        bool RemainDistance, float ChangeDuration, Vector3 deltaFixed, int easeType, float TargetDistance)
    {
        if (View is not { } view) return;
        // Distance, horizontal and vertical angle travel as X, Y and Z of one vector, so that a
        // single tween moves them together. SetVal unpacks them in the same order.
        var from = new Vector3(view.cameraDistance, Positive(view.cameraHorizonAngle), Positive(view.cameraVerticalAngle));
        // An angle that should remain gets its own start value as its goal, so the tween leaves it
        // unchanged.
        var to = new Vector3(TargetDistance,
            RemainHorizonAngle ? from.Y : CameraOrbit.Nearest(from.Y, TargetHorizonAngle),
            RemainVerticalAngle ? from.Z : CameraOrbit.Nearest(from.Z, TargetVerticalAngle));
        if (RemainDistance) ce.SetTargetDistance(view.cameraDistance);
        // Without a duration no tween would report the end, so the event's processing is ended
        // here.
        if (ChangeDuration <= 0)
        {
            SetFixed(deltaFixed);
            SetVal(to);
            ce.SetIsInProcessing(false);
            return;
        }
        // The event has to be a Component, since the tweens run on its object; any other
        // implementation would fail at this cast.
        var (host, ease) = (((Component)ce).Object, Ease.Of((EaseKind)easeType));
        Tweens.Value(host, view.targetFixed, deltaFixed, ChangeDuration, ce.SetFixed, ease);
        // Both tweens last equally long, and only this one has the completion callback, so the
        // event is told once that the move is over.
        Tweens.Value(host, from, to, ChangeDuration, ce.SetVal, ease, 0, ce.CameraTweenComplete);
    }

    public void SetVal(Vector3 newVal)
    {
        if (View is { } view) (view.cameraDistance, view.cameraHorizonAngle, view.cameraVerticalAngle) = (newVal.X, newVal.Y, newVal.Z);
    }

    public void SetFixed(Vector3 newVal) => View?.targetFixed = newVal;
    public void CameraTweenComplete(IZrToolEvent ce) => ce.SetIsInProcessing(false);

    /// <summary>Moves the camera to a point of the level. The camera stays there until <see cref="CameraPointComplete"/> is called.</summary>
    public void TweenCameraPoint(Transform position, float changeDuration, EaseKind easeType, IZrToolEvent cpe)
    {
        if (Eye is not { } eye) return;
        if (changeDuration <= 0)
        {
            (eye.Position, eye.EulerAngles) = (position.Position + Vector3.UnitY * AbovePoint, position.EulerAngles);
            cpe.SetIsInProcessing(false);
            return;
        }
        var (host, ease) = (((Component)cpe).Object, Ease.Of(easeType));
        // CameraPointComplete makes the opposite call. This one comes before the tweens, so the
        // mode is already on when the first step arrives.
        View?.SetLookAtMode(true, false);
        Tweens.Value(host, eye.Position, position.Position, changeDuration, cpe.SetCameraPosition, ease);
        var (from, to) = (eye.EulerAngles, position.EulerAngles);
        // The tween only interpolates numbers: from 350 to 10 degrees it would turn back through
        // 340 degrees instead of going on by 20. The goal is therefore chosen per axis in relation
        // to the start.
        for (var axis = 0; axis < 3; axis++) to[axis] = CameraOrbit.Nearest(from[axis], to[axis]);
        Tweens.Value(host, from, to, changeDuration, cpe.SetCameraEulerAngles, ease, 0, cpe.CameraTweenComplete);
    }

    // The position is set through the camera's manager, so that names and bars stay over their units.
    public void CameraPointSetPosition(Vector3 newVal) => View?.SetCameraPos(newVal);

    /// <summary>
    /// The position is unchanged, but passing it on lets the manager take note of a camera that has
    /// only turned.
    /// </summary>
    public void CameraPointSetEulerAngles(Vector3 newVal)
    {
        if (Eye is not { } eye) return;
        eye.EulerAngles = newVal;
        CameraPointSetPosition(eye.Position);
    }

    /// <summary>
    /// A positive time hands the way back to the manager as a timed reset; zero or less leaves
    /// look-at mode immediately.
    /// </summary>
    public void CameraPointComplete(float resetTime)
    {
        if (resetTime > 0) View?.LookAtModeTweenReset(resetTime);
        else View?.SetLookAtMode(false, true);
    }

    public void PlayCameraAni(string cameraAni, bool isHideUI, bool isResetUI, bool isResetCamera, Vector3 position) =>
        Stage.PlayCameraAni(cameraAni, isHideUI, isResetUI, isResetCamera, position);

    /// <summary>
    /// Does nothing unless moveToTarget is set, and only then needs a target. The number hideUIType
    /// is cast without a check, so a value outside the enum reaches the manager as it is.
    /// </summary>
    public void CameraFocus(float focusInTime, float focusStayTime, float foxusOutTime, bool moveToTarget, SceneObject target, int hideUIType,
        bool moveBack, bool finalPath)
    {
        if (moveToTarget)
            View?.SetCameraMove(focusInTime, focusStayTime, foxusOutTime, true, target.Transform.Position,
                (CameraFocusEvent.UIHideType)hideUIType, moveBack, finalPath);
    }

    public void CommonTeleportCameraMove(float time, Vector3 position) => View?.CameraTeleportMove(time, position);

    /// <summary>
    /// The offset replaces all of targetFixed, the same field that TweenCamera moves, so X and Y
    /// become 0.
    /// </summary>
    public void CameraTargetOffset(float cameraSmoothingTime, float cameraSmoothingSpeed, float cameraTargetOffset)
    {
        View?.SwitchIgnoreTargetMode(true, cameraSmoothingSpeed);
        SetFixed(new Vector3(0, 0, cameraTargetOffset));
    }

    /// <summary>Keeps the hero in view together with a point of the level or a unit.</summary>
    /// <param name="enemyId">The unit to keep in view. If this is a row of the table Enemy instead, the camera follows the hero alone again.</param>
    public void DynamicCameraLock(float fixedCameraDistance, float maxOnScreenDistance, float minOnScreenDistence, float dynamicCameraLockIndex,
        float dynamicCameraLockConstant, uint enemyId, float cameraSmoothingSpeed, Transform? scenePoint)
    {
        if (View is not { } view) return;
        (view.fixedCameraDistance, view.maxOnScreenDistance, view.minOnScreenDistance) = (fixedCameraDistance, maxOnScreenDistance, minOnScreenDistence);
        (view.dynamicCameraLockIndex, view.dynamicCameraLockConstant) = (dynamicCameraLockIndex, dynamicCameraLockConstant);
        // A living scene point takes precedence: enemyId is then not looked up at all.
        if (scenePoint.Alive())
        {
            var distance = Data.gameViewManager?.GetCurrentCameraDistance(-1) ?? view.cameraDistance;
            if (Hero is { } hero) CameraPointSetPosition(hero.LocalPosition + view.getTargetOffsetByDistance(distance));
        }
        else if (EnemyConfig.GetConfig(enemyId) != null)
        {
            // Returning here leaves the smoothing speed as it was, though the distances and lock
            // values above are already set.
            view.InitAnotherTarget(null);
            return;
        }
        // Without a scene point, enemyId is taken as the id of a player unit. If there is no such
        // unit, the former target stays.
        if ((scenePoint.OrNull() ?? Data.GetPlayerUnit(enemyId)?.PlayerObj) is not { } target) return;
        view.InitAnotherTarget(target);
        view.cameraSmoothingSpeed = cameraSmoothingSpeed;
    }

    public void CameraFixTargetChange(Transform? target, float focusInSpeed, bool isMoveBackToMe)
    {
        if (View is not { } view) return;
        // When moving back, the given target is ignored. The view target changes even if the speed
        // below is zero or less.
        view.viewTarget = isMoveBackToMe ? Hero?.PlayerObj : target;
        if (focusInSpeed <= 0) return;
        // The present speed has to be handed over before the next line overwrites it, or the
        // manager would get the new speed instead.
        view.DelaySetSmoothing(view.cameraSmoothingSpeed);
        view.cameraSmoothingSpeed = focusInSpeed;
    }
}
