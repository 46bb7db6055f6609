namespace Mox.Share;

// TODO CameraFocusEvent.OnEnter: the event of a level that calls CameraManager.SetCameraMove
public partial class CameraFocusEvent
{
    /// <summary>What becomes of the interface while the camera is away.</summary>
    public enum UIHideType
    {
        /// <summary>It stays as it is.</summary>
        NONE,
        /// <summary>Hidden on both ways, shown during the stay.</summary>
        STAY_SHOW,
        HIDE,
        /// <summary>Hidden but for the HUD.</summary>
        SPEAK,
    }
}
