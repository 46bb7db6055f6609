namespace Mox.Manager;

// Where the camera belongs.
public partial class CameraManager
{
    public Vector3 getTargetOffsetByDistance(float distance) => CameraOrbit.Offset(distance, cameraVerticalAngle, cameraHorizonAngle);

    Vector3 Anchor(Transform target)
    {
        var look = ignoreTargetFixed ? Vector3.Zero : targetFixed;
        return targetFixedInWorld ? target.Position + look : target.ToWorld(look);
    }

    Vector3 LookPoint(Transform target) => Anchor(target) + new Vector3(0, CameraOrbit.LookHeight(cameraDistance), 0);

    bool AnglesChanged => cameraVerticalAngle != lastVerticalAngle || cameraHorizonAngle != lastHorizonAngle;
    bool ViewChanged => AnglesChanged || cameraDistance != lastDistance;

    /// <summary>Places and aims the camera by its mode and settings, without smoothing. Gives the place it should have.</summary>
    public Vector3 SetCamera(bool resetLookAt)
    {
        if (!viewTarget.Alive() || eye == null) return Vector3.Zero;
        var place = Vector3.Zero;
        switch (LockMode)
        {
            case CameraLockMode.None: place = PlaceAround(viewTarget); break;
            case CameraLockMode.Once: place = PlaceAround(onceViewTarget.OrNull() ?? viewTarget); break;
            case CameraLockMode.Dynamic:
                if (!anotherTarget.Alive()) return Vector3.Zero;
                place = FrameBoth(viewTarget, anotherTarget);
                if (resetLookAt) eye.Forward = -offsetToTarget;
                break;
        }
        (lastDistance, lastVerticalAngle, lastHorizonAngle) = (cameraDistance, cameraVerticalAngle, cameraHorizonAngle);
        return place;
    }

    Vector3 PlaceAround(Transform target)
    {
        offsetToTarget = getTargetOffsetByDistance(cameraDistance);
        eye!.Position = Anchor(target) + offsetToTarget;
        eye.Forward = LookPoint(target) - eye.Position;
        return eye.Position;
    }

    Vector3 FrameBoth(Transform one, Transform other)
    {
        var between = other.Position - one.Position;
        var separation = between.Length();
        var shown = separation > maxOnScreenDistance ? maxOnScreenDistance : Math.Max(separation, minOnScreenDistance);
        cameraDistance = fixedCameraDistance != 0 ? fixedCameraDistance : shown * dynamicCameraLockIndex + dynamicCameraLockConstant;
        offsetToTarget = getTargetOffsetByDistance(cameraDistance);

        var share = cameraTargetPositionRatio / (cameraTargetPositionRatio + 1);
        // Two targets close together may share a place: no direction to normalise then.
        var toCentre = shown == minOnScreenDistance ? between * share : between / separation * shown * share;
        var centre = one.Position + toCentre;
        centre.Y = one.Position.Y + 0.5f * (GameDataMgr.Instance.myPlayerUnit?.modelHeight ?? 0);
        return centre + offsetToTarget;
    }

    /// <summary>How far the scene is seen, and what later effects go back to.</summary>
    public void SetCameraParamsByRaid(uint raidId)
    {
        if (!mainCamera.Alive()) return;
        mainCamera.Far = RaidConfig.GetConfig(raidId) is { CameraFarClip: not 0 } raid ? raid.CameraFarClip : GameConfig.DefaultCameraFarClip;
        var game = GameDataMgr.Instance;
        (game.backGroundColor, game.cullingMask) = (mainCamera.Background, mainCamera.CullingMask);
        // TODO CameraEffectController.depthOfFieldDeprecated: here, and CameraManager.SetDepthOfField
    }

    /// <summary>In a fight the view leans toward the aimed enemy.</summary>
    public void CheckInBattleTargetFixed()
    {
        if (!changeTargetFixedInBattle || !viewTarget.Alive()) return;
        var aimed = GameDataMgr.Instance.GetUnit(GameDataMgr.Instance.autoskillaimid);
        targetFixed = aimed == null ? Vector3.Zero : (aimed.LocalPosition - viewTarget.Position) * inBattleFocusFactor;
    }
}
