namespace Mox.Manager;

public partial class CameraManager
{
    const float LongestStep = 0.1f, ArrivalSquared = 0.001f;

    public override void FrameStep()
    {
        if (Clock.TimeScale == 0 || Data.IsLeaveScene || Eye is not { } eye) return;
        OnGyroUpdate();
        CheckCameraAnimation();
        CheckInBattleTargetFixed();
        var placed = LockMode switch
        {
            CameraLockMode.None => FollowTarget(eye),
            CameraLockMode.Once => PanView(eye),
            CameraLockMode.Dynamic => FollowBoth(eye),
            _ => true,
        };
        // If the camera isn't placed in this frame, it isn't shaken either, since nothing would put it back in its place later.
        if (placed) CopyShake(eye);
        else
        {
            shaken = false;
            // A tween may have turned or moved the camera, so names and bars over units have to follow.
            CaptureHudMatrix();
        }
    }

    // Each of these three methods moves the camera in one mode, and returns whether it has positioned the camera in this frame.

    bool FollowTarget(Transform eye)
    {
        if (!viewTarget.Alive()) return LookAround(eye);
        if (lookAtMode && !animationPlaying)
        {
            if (isLookAt) TurnToward(eye, LookPoint(viewTarget));
            return false;
        }
        if (View != placedView) SetCamera(false);
        PlaceToward(eye, Anchor(viewTarget) + initOffsetToTarget);
        return true;
    }

    bool PanView(Transform eye)
    {
        if (moveOffPosition == Vector3.Zero && View == placedView) return false;
        if (!onceViewTarget.Alive()) return LookAround(eye);
        if (View != placedView) SetCamera(false);
        var unpanned = Anchor(onceViewTarget) + initOffsetToTarget;
        var wanted = unpanned + moveOffPosition;
        var place = PanBounds.OfScene?.Hold(wanted, initOffsetToTarget) ?? HoldInBounds(wanted);
        // The panned distance stops at the edge as well, so that the view moves immediately when the player drags it back.
        if (place != wanted) moveOffPosition = place - unpanned;
        PlaceToward(eye, place);
        return true;
    }

    bool FollowBoth(Transform eye)
    {
        if (!viewTarget.Alive() || !anotherTarget.Alive())
        {
            LockMode = CameraLockMode.None;
            cameraSmoothingSpeed = FollowSmoothing;
            LeavePair(FollowSmoothing);
            return false;
        }
        var place = SetCamera(false);
        var isNear = Vector3.Distance(eye.Position, place) <= maxPositionDelta;
        MoveEye(eye, place, -initOffsetToTarget);
        if (!isNear) return true;
        AddShakeClip(eye, isTargetFixedWorldSpace);
        return true;
    }

    /// <summary>Without a target, only the gyroscope turns the camera.</summary>
    bool LookAround(Transform eye)
    {
        TurnByGyro(eye, gyroEulerDelta);
        return false;
    }

    /// <summary>Keeps a panned view within the bounds of the world map and of the player's home.</summary>
    static Vector3 HoldInBounds(Vector3 place)
    {
        if (Data.CurrentRaidId == RaidConfig.World) return Within(left: -166, right: 170, near: -294.6f, far: 84);
        if (Data.CurrentRaidId == RaidConfig.Home) return Within(left: -21, right: 9, near: -9, far: 21);
        return place;

        Vector3 Within(float left, float right, float near, float far) =>
            place with { X = Math.Clamp(place.X, left, right), Z = Math.Clamp(place.Z, near, far) };
    }

    /// <summary>Moves the camera a step towards a place. When it arrives, the smoothing set by <see cref="DelaySetSmoothing"/> takes effect.</summary>
    void PlaceToward(Transform eye, Vector3 place)
    {
        if (animationPlaying && relativeObject.Alive())
        {
            RidePath(eye, relativeObject.Transform);
            return;
        }
        if (delayResetSmoothing && Vector3.DistanceSquared(eye.Position, place) < ArrivalSquared)
        {
            cameraSmoothingSpeed = DelayResetSmoothingSpeed;
            delayResetSmoothing = false;
        }
        // The camera isn't smoothed during a shake, since that would carry over part of each frame's shake to the next.
        if (shakeAnimationPlaying) eye.Position = place;
        MoveEye(eye, place, WayToLookPoint);
        AddShakeClip(eye, isTargetFixedWorldSpace);
    }

    /// <summary>Moves the camera a step, and aims it. It has to be aimed in each frame, since a flight or a shake may have turned it away.</summary>
    void MoveEye(Transform eye, Vector3 place, Vector3 forward)
    {
        var glides = cameraSmoothingSpeed >= SlowestSmoothing && Clock.Delta > 0 && Vector3.Distance(eye.Position, place) <= maxPositionDelta;
        eye.Position = glides ? Vector3Smooth(eye.Position, place, cameraSmoothingSpeed, Math.Min(Clock.Delta, LongestStep)) : place;
        eye.Forward = forward;
        CaptureHudMatrix();
        TurnByGyro(eye, GyroEuler);
    }

    public Vector3 Vector3Smooth(Vector3 current, Vector3 target, float smoothSpeed, float deltaTime) =>
        current + (target - current) * MathF.Min(1, smoothSpeed * deltaTime);

    /// <summary>Turns the camera towards a point, slowly at first. After a second, it looks straight at it.</summary>
    void TurnToward(Transform eye, Vector3 point)
    {
        isLookAtDelateTime = Math.Min(isLookAtDelateTime + Clock.Delta, 1);
        eye.Rotation = Quaternion.Lerp(eye.Rotation, Angles.Look(point - eye.Position, Vector3.UnitY), isLookAtDelateTime);
        CaptureHudMatrix();
    }

    void CaptureHudMatrix()
    {
        if (mainCamera.Alive()) HudWorld2Camera = mainCamera.ViewMatrix;
    }
}
