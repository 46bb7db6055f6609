namespace Mox.Manager;

public partial class CameraManager
{
    /// <summary>The camera's offset from the point that it orbits, and the <see cref="View"/>, both from when the camera was last placed.</summary>
    Vector3 initOffsetToTarget, placedView;

    public Vector3 getTargetOffsetByDistance(float distance) => CameraOrbit.Offset(distance, cameraVerticalAngle, cameraHorizonAngle);

    /// <summary>The point that the camera orbits: the target's position plus the look offset.</summary>
    Vector3 Anchor(Transform target)
    {
        var look = ignoreTargetFixed ? Vector3.Zero : targetFixed;
        return isTargetFixedWorldSpace ? target.Position + look : target.ToWorld(look);
    }

    Vector3 LookPoint(Transform target) => Anchor(target) + new Vector3(0, CameraOrbit.LookHeight(cameraDistance), 0);

    /// <summary>The direction in which the camera looks from its place around a target.</summary>
    Vector3 WayToLookPoint => new Vector3(0, CameraOrbit.LookHeight(cameraDistance), 0) - initOffsetToTarget;

    /// <param name="set">Whether to place the camera immediately.</param>
    public void ResetCameraParas(float distance, float vAngle, float hAngle, Vector3 fixedPos, bool set)
    {
        SetCameraDistanceAndvAngle(new(distance, vAngle, hAngle));
        targetFixed = fixedPos;
        if (!set) return;
        Enabled = true;
        animationPlaying = false;
        SetCamera(false);
    }

    /// <summary>Places and aims the camera according to its mode and settings, without smoothing. Returns where the camera belongs.</summary>
    public Vector3 SetCamera(bool resetLookAt)
    {
        if (!viewTarget.Alive() || Eye is not { } eye) return Vector3.Zero;
        var place = Vector3.Zero;
        switch (LockMode)
        {
            case CameraLockMode.None:
                place = PlaceAround(eye, viewTarget);
                break;
            case CameraLockMode.Once:
                place = PlaceAround(eye, onceViewTarget.OrNull() ?? viewTarget);
                break;
            case CameraLockMode.Dynamic:
                if (!anotherTarget.Alive()) return Vector3.Zero;
                place = FrameBoth(viewTarget, anotherTarget);
                if (resetLookAt) eye.Forward = -initOffsetToTarget;
                break;
        }
        placedView = View;
        return place;
    }

    Vector3 PlaceAround(Transform eye, Transform target)
    {
        initOffsetToTarget = getTargetOffsetByDistance(cameraDistance);
        eye.Position = Anchor(target) + initOffsetToTarget;
        eye.Forward = WayToLookPoint;
        return eye.Position;
    }

    Vector3 FrameBoth(Transform one, Transform other)
    {
        var between = other.Position - one.Position;
        var separation = between.Length();
        var shown = separation > maxOnScreenDistance ? maxOnScreenDistance : Math.Max(separation, minOnScreenDistance);
        cameraDistance = fixedCameraDistance != 0 ? fixedCameraDistance : shown * dynamicCameraLockIndex + dynamicCameraLockConstant;
        initOffsetToTarget = getTargetOffsetByDistance(cameraDistance);

        var share = cameraTargetPositionRatio / (cameraTargetPositionRatio + 1);
        // If the two targets are in the same place, there is no direction between them, and dividing by their distance would fail.
        var toCentre = shown == minOnScreenDistance ? between * share : between / separation * shown * share;
        var centre = one.Position + toCentre;
        centre.Y = one.Position.Y + 0.5f * (Data.myPlayerUnit?.modelHeight ?? 0);
        return centre + initOffsetToTarget;
    }

    /// <summary>During a fight, moves the view slightly towards the enemy that the hero is aiming at.</summary>
    public void CheckInBattleTargetFixed()
    {
        if (!changeTargetFixedInBattle || !viewTarget.Alive()) return;
        var aimed = Data.GetPlayerUnit(CurrentTarget.Aim);
        targetFixed = aimed == null ? Vector3.Zero : (aimed.LocalPosition - viewTarget.Position) * inBattleFocusFactor;
    }

    /// <summary>Sets how far the camera sees in the raid, and saves the camera's settings for effects, which restore them when they end.</summary>
    public void SetCameraParamsByRaid(uint raidId)
    {
        if (!mainCamera.Alive()) return;
        mainCamera.Far = RaidConfig.GetConfig(raidId) is { CameraFarClip: not 0 } raid ? raid.CameraFarClip : GameConfig.DefaultCameraFarClip;
        Data.backGroundColor = mainCamera.Background;
        Data.cullingMask = mainCamera.CullingMask;
        if (mainCamera.GetComponent<DepthOfField>() is { } effect) Data.depthOfFieldValue = effect.Enabled;
    }

    public void SetDepthOfField(bool isEnabled, float smoothness, float focalDistance, float focalSize, float blurSpread)
    {
        if (!mainCamera.Alive()) return;
        var effect = mainCamera.GetComponent<DepthOfField>() ?? mainCamera.Object.AddComponent<DepthOfField>();
        effect.Enabled = isEnabled;
        effect.Smoothness = smoothness;
        effect.FocalPoint = focalDistance;
        effect.FocalSize = focalSize;
        effect.MaxBlurSpread = blurSpread;
    }
}
