using Manager.Camera;
using Mox.Manager;

namespace Mox.Engine;

partial class GameDataMgr
{
    public Camera? mainCam;
    public CameraManager? cameraManager;
    public GameViewManager? gameViewManager;
    public HardwareCameraManager? hardwareCameraManager;
    public CameraEffectController? CameraEffectController;

    /// <summary>The main camera's, found when first read.</summary>
    public CameraEffectController? CameraEffect { get => field.OrNull() ?? (field = MainCamera?.GetComponent<CameraEffectController>()); set; }

    /// <summary>The current scene's settings.</summary>
    public Color backGroundColor;
    public int cullingMask;
    public bool depthOfFieldValue;

    public bool resetTransformResetCamera, dontShowUIAfterCameraFocusEvent;

    public Camera? MainCamera => mainCam.Alive() ? mainCam : mainCam = Camera.Main;
}
