using Manager.Camera;

namespace Mox.Engine;

partial class GameDataMgr
{
    public Camera? mainCam;
    public CameraManager? cameraManager;
    public GameViewManager? gameViewManager;
    public HardwareCameraManager? hardwareCameraManager;
    public CameraEffectController? CameraEffectController;

    /// <summary>The effects of the main camera, looked up when they are first needed.</summary>
    public CameraEffectController? CameraEffect { get => field.OrNull() ?? (field = MainCamera?.GetComponent<CameraEffectController>()); set; }

    /// <summary>The camera settings of the current scene.</summary>
    public Color backGroundColor;
    public int cullingMask;
    public bool depthOfFieldValue;

    public bool resetTransformResetCamera, dontShowUIAfterCameraFocusEvent;

    public Camera? MainCamera => mainCam.Alive() ? mainCam : mainCam = Camera.Main;
}
