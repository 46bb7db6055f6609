
namespace Mox.Manager;

// What happens to the camera in every frame.
public partial class CameraManager
{
    const float LongestStep = 0.1f;

    public override void FrameStep()
    {
        if (Clock.TimeScale == 0 || !ready || GameDataMgr.Instance.IsLeaveScene || !eye.Alive()) return;
        // TODO CameraManager.OnGyroUpdate, CameraManager.CheckCameraAnimation
        CheckInBattleTargetFixed();
        var placed = LockMode switch
        {
            CameraLockMode.None => FollowTarget(),
            CameraLockMode.Once => PanView(),
            CameraLockMode.Dynamic => FollowBoth(),
            _ => true,
        };
        if (placed) CopyShake();
        // A still view isn't shaken: nothing would bring it back to its place.
        else shaken = false;
    }

    // Each gives whether the camera was placed in this frame.

    bool FollowTarget()
    {
        if (!viewTarget.Alive()) return false;
        if (lookAtMode) { TurnToTarget(viewTarget); return false; }
        if (ViewChanged) SetCamera(false);
        PlaceToward(Anchor(viewTarget) + offsetToTarget);
        return true;
    }

    bool PanView()
    {
        if (moveOffPosition == Vector3.Zero || !onceViewTarget.Alive()) return false;
        if (ViewChanged) SetCamera(false);
        var fixedPart = Anchor(onceViewTarget) + offsetToTarget;
        var place = CameraBounds.Hold(GameDataMgr.Instance.CurrentRaidId, fixedPart + moveOffPosition);
        // The offset itself stops at the bound, so that dragging back answers at once.
        moveOffPosition = place - fixedPart;
        PlaceToward(place);
        return true;
    }

    bool FollowBoth()
    {
        if (!viewTarget.Alive() || !anotherTarget.Alive())
        {
            LockMode = CameraLockMode.None;
            cameraSmoothingSpeed = FollowSmoothing;
            pendingSmoothing = FollowSmoothing;
            return false;
        }
        var place = SetCamera(AnglesChanged);
        var jumps = Vector3.Distance(eye!.Position, place) > maxPositionDelta;
        eye.Position = jumps || cameraSmoothingSpeed < 0.1f ? place : Smoothed(place);
        CaptureHudMatrix();
        return true;
    }

    /// <summary>Goes to a place with the current smoothing; a far one is reached at once.</summary>
    void PlaceToward(Vector3 place)
    {
        var left = Vector3.DistanceSquared(eye!.Position, place);
        if (left > maxPositionDelta * maxPositionDelta) eye.Position = place;
        else
        {
            if (pendingSmoothing is { } next && left < 0.001f) (cameraSmoothingSpeed, pendingSmoothing) = (next, null);
            eye.Position = cameraSmoothingSpeed >= 0.1f && Clock.Delta > 0.000001f ? Smoothed(place) : place;
        }
        CaptureHudMatrix();
    }

    Vector3 Smoothed(Vector3 place) => Vector3Smooth(eye!.Position, place, cameraSmoothingSpeed, Math.Min(Clock.Delta, LongestStep));

    public Vector3 Vector3Smooth(Vector3 current, Vector3 target, float smoothSpeed, float deltaTime) =>
        CameraOrbit.Approach(current, target, smoothSpeed, deltaTime);

    void TurnToTarget(Transform target)
    {
        if (!isLookAt) return;
        lookAtShare = Math.Min(lookAtShare + Clock.Delta, 1);
        eye!.Rotation = Quaternion.Lerp(eye.Rotation, Angles.Look(LookPoint(target) - eye.Position, Vector3.UnitY), lookAtShare);
        CaptureHudMatrix();
    }

    void CaptureHudMatrix() { if (mainCamera.Alive()) HudWorld2Camera = mainCamera.ViewMatrix; }
}

/// <summary>How far the free view may pan, per scene.</summary>
static class CameraBounds
{
    public static Vector3 Hold(uint raidId, Vector3 place) =>
        raidId == 0 ? place
        : raidId == RaidConfig.World ? new(Math.Clamp(place.X, -166, 170), place.Y, Math.Clamp(place.Z, -294.6f, 84))
        : raidId == RaidConfig.Home ? new(Math.Clamp(place.X, -21, 9), place.Y, Math.Clamp(place.Z, -9, 21))
        : place;
}
