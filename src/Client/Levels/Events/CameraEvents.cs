namespace Mox.Share;

// The events of a level that move the camera. These classes only hold the data; what an event does is written in its script in world/scripts/Mox/Utils/ZrTool.

public sealed class CameraEvent : ClientEvent
{
    public float TargetDistance = 23, TargetVerticalAngle = 45, TargetHorizonAngle = -45, ChangeDuration = 2, DelayTime;
    public bool RemainDistance, RemainVerticalAngle, RemainHorizonAngle;
    public EaseKind easeType = EaseKind.Linear;
    public Vector3 deltaFixed;
    public bool isInProcessing;
}

public sealed class CameraAnimationEvent : ClientEvent
{
    public string cameraAni = "";
    public bool isHideUI, isResetUI, isResetCamera = true;
    public Transform? position;
    public float delayTime;
}

public sealed class CameraFixTargetEvent : ClientEvent
{
    public SceneObject? target;
    public bool moveBackToMe;
    public float focusInSpeed = 1, delayTime;
}

public sealed class CameraPointEvent : ClientEvent
{
    public Transform? position;
    public float delayTime, changeDuration = 2;
    public bool resetCamera;
    public float resetTime;
    public EaseKind easeType = EaseKind.Linear;
    public bool isInProcessing;
}

public sealed class CameraTargetOffsetEvent : ClientEvent
{
    public float cameraTargetOffset = 1.2f, cameraSmoothingTime = 0.2f, cameraSmoothingSpeed = float.MaxValue, delayTime;
}

public sealed class DynamicCameraLockEvent : ClientEvent
{
    public uint enemyId;
    public Transform? scenePoint;
    public float fixedCameraDistance, delayTime, maxOnScreenDistance = 30, minOnScreenDistence = 5;
    public float dynamicCameraLockIndex = 0.707f, dynamicCameraLockConstant = 10, cameraSmoothingSpeed = 0.2f;
}

public sealed class GyroEvent : ClientEvent
{
    public bool isGyroActive = true;
    public float sensitivityX = 0.15f, sensitivityY = 0.15f, minimumX = -10, maximumX = 10, minimumY = -4, maximumY = 4;
    public Nerrin.Engine.Curve distanceSensitivityCurve = new(new(0, 1, 0, -0.3f), new(1, 0.2f, -2));
    public Nerrin.Engine.Curve distanceSensitivityCurveOpposite = new(new(0, 1), new(1, 1));
    public float DelayTime;
    public bool refresh;
}

public sealed class CameraFocusEvent : ClientEvent
{
    /// <summary>What happens to the interface while the camera is away.</summary>
    public enum UIHideType
    {
        NONE,
        /// <summary>The interface is hidden while the camera moves to the target and back, and visible while the camera stays there.</summary>
        STAY_SHOW,
        HIDE,
        /// <summary>The whole interface is hidden except for the HUD.</summary>
        SPEAK,
    }

    public SceneObject? target;
    public bool moveToTarget = true;
    public UIHideType hideUIType = UIHideType.HIDE;
    public bool moveBack = true;
    public float delayTime = 0.5f, focusInTime = 1, foxusOutTime = 1, focusStayTime = 1.5f;
    public bool finalPath = true;
}
