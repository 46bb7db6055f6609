using static CV_Camera.Flags;

namespace Mox.Manager;

public enum CameraLockMode
{
    /// <summary>The camera follows one target.</summary>
    None = 0,
    /// <summary>The camera keeps two targets in the picture, and moves back when they move apart.</summary>
    Dynamic = 1,
    /// <summary>The camera is moving to a place to show it.</summary>
    Focus = 2,
    /// <summary>The camera is placed once, and then only pans.</summary>
    Once = 3,
}

/// <summary>How the camera returns when a camera animation ends.</summary>
public enum CameraResetType { Tween = 0, Instant = 1, Clamp = 2 }

/// <summary>Places the main camera in every scene. When other classes change the public fields, this takes effect in the next frame.</summary>
public partial class CameraManager : Component
{
    // Smoothing speeds: the share of the remaining distance that the camera covers in a second. Below the slowest, there is no smoothing.
    const float SlowestSmoothing = 0.1f, FollowSmoothing = 5, QuickSmoothing = 10;

    [NotData] public Transform? viewTarget, anotherTarget, onceViewTarget;
    /// <summary>
    /// The look offset, which is added to the target's position. It is in the target's own space unless <see cref="IsTargetFixedWorldSpace"/> is set.
    /// </summary>
    [NotData] public Vector3 targetFixed;
    public float inBattleFocusFactor = 0.3f;
    public bool changeTargetFixedInBattle;
    /// <summary>If the target is farther away than this, it was teleported, so the camera follows without smoothing.</summary>
    public float maxPositionDelta = 70;
    [NotData] public float cameraSmoothingSpeed, cameraTargetSmoothingSpeed;
    public float cameraDistance = 12, cameraVerticalAngle = 45, cameraHorizonAngle = -90;

    // With two targets in the picture: how much the second one counts, and how the camera's distance depends on the distance between them.
    public float cameraTargetPositionRatio = 1, fixedCameraDistance, dynamicCameraLockIndex = 0.7f, dynamicCameraLockConstant = 10;
    public float maxOnScreenDistance = 30, minOnScreenDistance = 5;

    [NotData] public bool ignoreTargetFixedMode;
    [NotData] public Camera? mainCamera;
    /// <summary>How far the view is panned in <see cref="CameraLockMode.Once"/>.</summary>
    [NotData] public Vector3 moveOffPosition;
    [NotData] public bool isOnceModeCameraMoving;
    /// <summary>Where the camera was before the last pan, and until when the player's clicks may still refer to what he saw from there.</summary>
    (Vector3 From, double Until) lastSeen;

    bool ignoreTargetFixed, isTargetFixedWorldSpace;
    bool delayResetSmoothing;
    float lastCameraSmoothingSpeed;

    /// <summary>The camera moves after the units and the shake, and before it is drawn.</summary>
    public override int StepOrder => 910;

    [NotData] public CameraLockMode LockMode { get; set; }
    [NotData] public bool IsTargetFixedWorldSpace { set => isTargetFixedWorldSpace = value; }
    [NotData] public float DelayResetSmoothingSpeed { get; private set; }
    public float DelayResetSmoothingTime => 0;

    /// <summary>The camera's view matrix without this frame's shake. It is used to place names and bars over units, so that they stay still.</summary>
    [NotData] public Matrix4x4 HudWorld2Camera { get; set; }

    CV_Camera? cvCamera;

    [NotData] public Transform? mainCameraTransform => Eye;

    Transform? Eye => mainCamera.OrNull()?.Transform;

    public override void Awake()
    {
        MakeShaker();
        Init(null);
        mainCamera?.Background = Color.Clear;
        EventConstants.SYNC_ENTER_SCENE.Listen(Init);
    }

    /// <summary>Finds the main camera of the scene. Called whenever a scene is entered.</summary>
    public void Init(Message? msg)
    {
        mainCamera = Camera.Main;
        if (Data.devProfile.showViewUnitCollider) ShowColliderView(true);
        changeTargetFixedInBattle = Data.devProfile.changeTargetFixedInBattle;
        inBattleFocusFactor = Data.devProfile.inBattleFocusFactor;
        StopAllCameraAnimation();
        // A move that shows a place has to end here, or it would continue in the new scene.
        MoveEnd();
        // An event of the last level may have fixed the camera to a point there, and can no longer release it.
        lookAtMode = false;
    }

    /// <summary>For developers: shows the outlines of the units' colliders.</summary>
    public void ShowColliderView(bool enable)
    {
        if (enable && !cvCamera.Alive() && mainCamera.Alive())
        {
            cvCamera = mainCamera.Object.AddComponent<CV_Camera>();
            cvCamera.Toggle(Capsules | Boxes | Spheres | Meshes | NoFaces | NoGUI);
        }
        cvCamera.OrNull()?.Enabled = enable;
    }

    /// <summary>Makes the camera follow a target. With null, it follows nothing, and its mode stays the same.</summary>
    public void InitViewTarget(Transform? target, bool setcamera)
    {
        viewTarget = target.OrNull();
        if (viewTarget == null) return;
        FollowViewTarget();
        if (setcamera) SetCamera(false);
    }

    /// <summary>Keeps a second target in the picture together with the first. With null, the camera only shows the first.</summary>
    public void InitAnotherTarget(Transform? target)
    {
        anotherTarget = target.OrNull();
        LockOn(anotherTarget, CameraLockMode.Dynamic);
    }

    /// <summary>Looks at a target once, without following it. With null, this is the target that the camera was following.</summary>
    public void InitOnceTarget(Transform? target)
    {
        moveOffPosition = Vector3.Zero;
        onceViewTarget = target.OrNull() ?? viewTarget.OrNull();
        if (onceViewTarget != null) DelaySetSmoothing(0);
        LockOn(onceViewTarget, CameraLockMode.Once);
        if (onceViewTarget != null && Eye is { } eye) PlaceToward(eye, Anchor(onceViewTarget) + initOffsetToTarget);
    }

    public void ExitOnceTargetMode()
    {
        var isAway = LockMode == CameraLockMode.Focus;
        if ((isAway ? savedMode : LockMode) != CameraLockMode.Once) return;
        FollowViewTarget();
        // While the camera is showing another place, it mustn't follow the hero until that is over.
        if (isAway) (savedMode, LockMode) = (LockMode, CameraLockMode.Focus);
    }

    void FollowViewTarget()
    {
        LockMode = CameraLockMode.None;
        onceViewTarget = null;
        moveOffPosition = Vector3.Zero;
        DelaySetSmoothing(FollowSmoothing);
    }

    /// <summary>Changes the mode and places the camera. Without a target, the camera follows its usual one again.</summary>
    void LockOn(Transform? target, CameraLockMode mode)
    {
        LockMode = target == null ? CameraLockMode.None : mode;
        if (target != null) SetCamera(true);
        else LeavePair(SlowestSmoothing);
    }

    /// <summary>While the camera showed two targets, their positions set its distance. This restores the player's own.</summary>
    void LeavePair(float smoothingSpeed)
    {
        DelaySetSmoothing(smoothingSpeed);
        if (Data.gameViewManager.Alive()) ChangeDistance(Data.gameViewManager.GetCurrentCameraDistance(-1));
    }

    public void SwitchIgnoreTargetMode(bool on, float smoothingSpeed)
    {
        ignoreTargetFixedMode = ignoreTargetFixed = on;
        if (!on) targetFixed = Vector3.Zero;
        if (on) cameraTargetSmoothingSpeed = smoothingSpeed;
        else DelaySetSmoothing(smoothingSpeed);
    }

    public void SwitchTargetOffset(bool on)
    {
        if (on != ignoreTargetFixed) return;
        ignoreTargetFixed = !on;
        if (on) cameraSmoothingSpeed = cameraTargetSmoothingSpeed;
        else DelaySetSmoothing(QuickSmoothing);
    }

    /// <summary>Changes the smoothing once the camera has arrived at its place.</summary>
    public void DelaySetSmoothing(float smoothingSpeed)
    {
        DelayResetSmoothingSpeed = smoothingSpeed;
        delayResetSmoothing = true;
    }

    /// <summary>Changes the smoothing until <see cref="ResetSmoothData"/> is called.</summary>
    public void SetSmoothData(float smoothingSpeed)
    {
        lastCameraSmoothingSpeed = cameraSmoothingSpeed;
        cameraSmoothingSpeed = smoothingSpeed;
    }

    public void ResetSmoothData() => cameraSmoothingSpeed = lastCameraSmoothingSpeed;
}
