namespace Mox.Manager;

// Prepared camera animations: a path that carries the camera, a shake that is added to its movement, or a clip on the camera itself.
public partial class CameraManager
{
    /// <summary>The camera looks along the -x axis of the object that a path moves.</summary>
    static readonly Quaternion PathToEye = Angles.FromEuler(0, -90, 0);

    /// <summary>The objects that carry the camera. They are destroyed with the scene. A path moves relativeObject, which is a child of animationObject.</summary>
    [NotData] public SceneObject? animationObject, relativeObject, shakeAnimationObject;
    [NotData] public bool animationPlaying, shakeAnimationPlaying;

    double aniStartTime, shakeAniStartTime;
    float aniTotalTime, shakeAniTotalTime, resetCameraDuration;
    bool isAniLoop, isShakeAniLoop, hideUI, resetUI;
    CameraResetType resetCameraType;

    /// <param name="position">Where the path begins; zero for the position of the player's hero.</param>
    /// <param name="addCamera">Whether the clip plays on the camera itself instead of on the objects that carry it.</param>
    public IEnumerator PlayCameraAnimation(string animationPath, string animationName, Vector3 position, bool shakeAni, CameraResetType resetType,
        float resetCameraTime, float speed, bool isLoop, bool addCamera, bool isHideUI, bool isResetUI, bool usePlayerDirection)
    {
        if ((addCamera ? Eye?.Object : Carrier(shakeAni)) is not { } carrier) yield break;
        var clips = carrier.GetComponent<AnimationPlayer>() ?? carrier.AddComponent<AnimationPlayer>();
        if (clips[animationName] == null)
        {
            var load = ResourceMgr.Instance.Load<Clip>(animationPath);
            yield return load;
            if (!clips.Alive()) yield break;
            if (load.Resource is Clip loaded) clips.AddClip(loaded, animationName);
        }
        var isPath = !addCamera && !shakeAni;
        if (clips[animationName] is not { } clip || isPath && !LayPath(position, usePlayerDirection)) yield break;

        clip.Wrap = isLoop ? WrapMode.Loop : isPath ? WrapMode.HoldLast : WrapMode.Default;
        clips.Play(animationName);
        if (addCamera) yield break;
        clips.Rewind();
        clip.Speed = speed;
        if (shakeAni)
        {
            (shakeAniTotalTime, shakeAniStartTime, isShakeAniLoop, shakeAnimationPlaying) = (clip.Length, Clock.Time, isLoop, true);
            carrier.Transform.SetLocal(Vector3.Zero, Quaternion.Identity, Vector3.One);
            yield break;
        }
        (aniTotalTime, aniStartTime, isAniLoop, animationPlaying) = (clip.Length, Clock.Time, isLoop, true);
        (resetCameraType, resetCameraDuration) = (resetType, resetCameraTime);
        if (!isHideUI) yield break;
        (hideUI, resetUI) = (true, isResetUI);
        ShowInterface(false);
    }

    SceneObject Carrier(bool shakeAni)
    {
        if (shakeAni) return shakeAnimationObject = shakeAnimationObject.OrNull() ?? new SceneObject("CameraShakeAnimation");
        if (animationObject.Alive()) return animationObject;
        animationObject = new SceneObject("CameraAnimation");
        relativeObject = new SceneObject("Camera", animationObject.Transform);
        return animationObject;
    }

    /// <summary>Puts the outer carrier at the start of the path, and the inner one where the camera is. False if the path needs a hero and there is none.</summary>
    bool LayPath(Vector3 position, bool usePlayerDirection)
    {
        var hero = Data.myPlayerUnit is { } me && me.PlayerObj.Alive() ? me : null;
        if (Eye is not { } eye || hero == null && (position == Vector3.Zero || usePlayerDirection)) return false;
        var (carrier, child) = (animationObject!.Transform, relativeObject!.Transform);
        carrier.Position = position == Vector3.Zero ? hero!.LocalPosition : position;
        carrier.Rotation = Angles.FromEuler(0, usePlayerDirection ? hero!.LocalEulerAngles.Y : 0, 0) * Angles.FromEuler(-90, -180, 0);
        child.Position = eye.Position;
        child.Rotation = eye.Rotation * Quaternion.Inverse(PathToEye * Angles.FromEuler(IsGyroActive ? -GyroEuler : Vector3.Zero));
        return true;
    }

    /// <summary>Ends an animation that is over, or whose carrier was destroyed with its scene.</summary>
    public void CheckCameraAnimation()
    {
        if (animationPlaying && !relativeObject.Alive()) EndPath(CameraResetType.Instant);
        else if (animationPlaying && !isAniLoop && Clock.Time - aniStartTime >= aniTotalTime) EndPath(resetCameraType);

        if (!shakeAnimationPlaying) return;
        if (shakeAnimationObject.Alive() && (isShakeAniLoop || Clock.Time - shakeAniStartTime < shakeAniTotalTime)) return;
        shakeAnimationPlaying = false;
        if (!animationPlaying) SetCamera(true);
    }

    void EndPath(CameraResetType how)
    {
        if (how == CameraResetType.Clamp) isAniLoop = true;
        else animationPlaying = false;
        if (how == CameraResetType.Instant) SetCamera(false);
        else if (how == CameraResetType.Tween && viewTarget.Alive())
            FlyBack(Anchor(viewTarget) + (initOffsetToTarget = getTargetOffsetByDistance(cameraDistance)), resetCameraDuration);
        GiveInterfaceBack();
    }

    void GiveInterfaceBack()
    {
        if (hideUI && resetUI) ShowInterface(true);
        hideUI = resetUI = false;
    }

    /// <summary>Stops the animation. The camera returns in the next frame, as it would have done at the end of the clip.</summary>
    public void StopCameraAnimation(string? animationName, bool inCamera, bool stopAll)
    {
        if (inCamera)
        {
            Stop(Eye?.Object);
            return;
        }
        if (Stop(animationObject))
        {
            (aniTotalTime, isAniLoop) = (0, false);
            if (!stopAll) return;
        }
        if (Stop(shakeAnimationObject)) (shakeAniTotalTime, isShakeAniLoop) = (0, false);

        bool Stop(SceneObject? carrier)
        {
            if (carrier.OrNull()?.GetComponent<AnimationPlayer>() is not { } clips) return false;
            if (stopAll) clips.StopAll();
            else if (clips[animationName ?? ""] is { } clip) clips.Stop(clip.Name);
            else return false;
            return true;
        }
    }

    public void StopAllCameraAnimation()
    {
        // The camera is turned back first, or it would keep the path's last direction.
        if (animationPlaying) SetCamera(false);
        (animationPlaying, resetCameraType) = (false, CameraResetType.Instant);
        (aniTotalTime, isAniLoop, shakeAniTotalTime, isShakeAniLoop) = (0, false, 0, false);
        StopCameraAnimation(null, inCamera: true, stopAll: true);
        StopCameraAnimation(null, inCamera: false, stopAll: true);
        GiveInterfaceBack();
    }

    void RidePath(Transform eye, Transform node)
    {
        eye.Position = node.Position;
        eye.Rotation = node.Rotation * PathToEye;
        CaptureHudMatrix();
        TurnByGyro(eye, GyroEuler);
        AddShakeClip(eye, inWorld: true);
    }

    void AddShakeClip(Transform eye, bool inWorld)
    {
        if (!shakeAnimationPlaying || shakeAnimationObject.OrNull()?.Transform is not { } shake) return;
        eye.Position = inWorld ? eye.Position + shake.LocalPosition : eye.ToWorld(shake.LocalPosition);
        eye.Rotation *= shake.Rotation;
    }
}
