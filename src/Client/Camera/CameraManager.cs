namespace Mox.Manager;

/// <summary>How the camera is tied to its targets.</summary>
public enum CameraLockMode
{
    /// <summary>Follows one target.</summary>
    None = 0,
    /// <summary>Frames two targets; the distance follows their separation.</summary>
    Dynamic = 1,
    /// <summary>A focus move carries the camera.</summary>
    Focus = 2,
    /// <summary>Placed once; afterwards it only pans.</summary>
    Once = 3,
}

/// <summary>How the camera returns when a camera animation ends.</summary>
public enum CameraResetType { Tween = 0, Instant = 1, Clamp = 2 }

/// <summary>
/// Owns the place of the main camera: a third-person view around the followed target. It survives scene loads.
/// Others write its public fields directly; that takes effect in the next frame.
/// </summary>
public partial class CameraManager : Component
{
    const float FollowSmoothing = 5;

    [NotData] public Transform? viewTarget, anotherTarget, onceViewTarget;
    /// <summary>Added to the target; in its own space unless <see cref="IsTargetFixedWorldSpace"/> is set.</summary>
    [NotData] public Vector3 targetFixed;
    public float inBattleFocusFactor = 0.3f;
    public bool changeTargetFixedInBattle;
    /// <summary>A target farther away than this is reached at once: it was teleported.</summary>
    public float maxPositionDelta = 70;
    [NotData] public float cameraSmoothingSpeed, cameraTargetSmoothingSpeed;
    public float cameraDistance = 12, cameraVerticalAngle = 45, cameraHorizonAngle = -90;

    // Framing two targets: the weight of the second, and the distance as a function of their separation.
    public float cameraTargetPositionRatio = 1, fixedCameraDistance, dynamicCameraLockIndex = 0.7f, dynamicCameraLockConstant = 10;
    public float maxOnScreenDistance = 30, minOnScreenDistance = 5;

    [NotData] public bool ignoreTargetFixedMode;
    [NotData] public Camera? mainCamera;
    [NotData] public Vector3 moveOffPosition;
    [NotData] public bool isOnceModeCameraMoving;

    Transform? eye;
    bool ignoreTargetFixed, targetFixedInWorld, ready;
    float lastDistance, lastVerticalAngle, lastHorizonAngle, lastSmoothing;
    float? pendingSmoothing;
    Vector3 offsetToTarget;

    /// <summary>After the units and the shake have moved, before the camera is drawn.</summary>
    public override int StepOrder => 910;

    [NotData] public CameraLockMode LockMode { get; set; }
    [NotData] public bool IsTargetFixedWorldSpace { set => targetFixedInWorld = value; }
    public float DelayResetSmoothingSpeed => pendingSmoothing ?? 0;
    public float DelayResetSmoothingTime => 0;

    /// <summary>World to camera before any shake of this frame, so that widgets over units keep still.</summary>
    [NotData] public Matrix4x4 HudWorld2Camera { get; set; }

    public override void Awake()
    {
        MakeShaker();
        Init(null);
        if (mainCamera != null) mainCamera.Background = default;
        EventConstants.SYNC_ENTER_SCENE.Listen(Init);
    }

    public override void OnDestroy() => MessageManager.RemoveMessageListener(EventConstants.SYNC_ENTER_SCENE, Init);

    /// <summary>Binds the main camera; runs again at every entry of a scene.</summary>
    public void Init(Message? msg)
    {
        mainCamera = Camera.Main;
        eye = mainCamera?.Transform;
        changeTargetFixedInBattle = GameDataMgr.Instance.devProfile.changeTargetFixedInBattle;
        inBattleFocusFactor = GameDataMgr.Instance.devProfile.inBattleFocusFactor;
        // TODO CameraManager.ShowColliderView, CameraManager.StopAllCameraAnimation
        ready = eye != null;
    }

    /// <summary>Follows a target. An absent one clears the old and leaves the mode.</summary>
    public void InitViewTarget(Transform? target, bool setcamera)
    {
        viewTarget = target.OrNull();
        if (viewTarget == null) return;
        FollowOne(FollowSmoothing);
        if (setcamera) SetCamera(false);
    }

    public void InitAnotherTarget(Transform? target)
    {
        anotherTarget = target.OrNull();
        LockMode = anotherTarget != null ? CameraLockMode.Dynamic : CameraLockMode.None;
        if (anotherTarget != null) SetCamera(true);
        else pendingSmoothing = 0.1f;
    }

    /// <summary>Looks at a place once, without following it.</summary>
    public void InitOnceTarget(Transform? target)
    {
        moveOffPosition = Vector3.Zero;
        onceViewTarget = target.OrNull() ?? viewTarget.OrNull();
        pendingSmoothing = onceViewTarget != null ? 0 : 0.1f;
        LockMode = onceViewTarget != null ? CameraLockMode.Once : CameraLockMode.None;
        if (onceViewTarget == null) return;
        SetCamera(true);
        PlaceToward(Anchor(onceViewTarget) + offsetToTarget);
    }

    public void ExitOnceTargetMode() { if (LockMode == CameraLockMode.Once) FollowOne(FollowSmoothing); }

    void FollowOne(float smoothing)
    {
        LockMode = CameraLockMode.None;
        onceViewTarget = null;
        moveOffPosition = Vector3.Zero;
        pendingSmoothing = smoothing;
    }

    public void SwitchIgnoreTargetMode(bool on, float smoothingSpeed)
    {
        ignoreTargetFixedMode = ignoreTargetFixed = on;
        if (on) { cameraTargetSmoothingSpeed = smoothingSpeed; return; }
        targetFixed = Vector3.Zero;
        pendingSmoothing = smoothingSpeed;
    }

    /// <summary>Uses the look offset, or leaves it out.</summary>
    public void SwitchTargetOffset(bool on)
    {
        if (on != ignoreTargetFixed) return;
        ignoreTargetFixed = !on;
        if (on) cameraSmoothingSpeed = cameraTargetSmoothingSpeed;
        else pendingSmoothing = 10;
    }

    /// <summary>The new smoothing begins once the camera has arrived.</summary>
    public void DelaySetSmoothing(float smoothingSpeed) => pendingSmoothing = smoothingSpeed;

    public void SetSmoothData(float smoothingSpeed) => (lastSmoothing, cameraSmoothingSpeed) = (cameraSmoothingSpeed, smoothingSpeed);
    public void ResetSmoothData() => cameraSmoothingSpeed = lastSmoothing;

    public void ResetCameraParas(float distance, float vAngle, float hAngle, Vector3 fixedPos, bool set)
    {
        (cameraDistance, cameraVerticalAngle, cameraHorizonAngle, targetFixed) = (distance, vAngle, hAngle, fixedPos);
        if (!set) return;
        Enabled = true;
        SetCamera(false);
    }
}
