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

/// <summary>Owns the place of the main camera: a third-person view around the followed target.</summary>
public partial class CameraManager : Component
{
    [NotData] public Transform? viewTarget, anotherTarget, onceViewTarget;
    [NotData] public Vector3 targetFixed;
    public float cameraDistance = 12, cameraVerticalAngle = 45, cameraHorizonAngle = -90;
    [NotData] public Camera? mainCamera;
}
