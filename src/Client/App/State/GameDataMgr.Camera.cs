using Manager.Camera;
using Mox.Manager;

namespace Mox.Engine;

partial class GameDataMgr
{
    public Camera? mainCam;
    public CameraManager? cameraManager;
    public HardwareCameraManager? hardwareCameraManager;
    public GameViewManager? gameViewManager;
    public CameraEffectController? CameraEffectController, cameraEffect;

    /// <summary>The current scene's settings.</summary>
    public Color backGroundColor;
    public int cullingMask;
    public bool depthOfFieldValue;

    public bool resetTransformResetCamera, dontShowUIAfterCameraFocusEvent;

    public Camera? MainCamera => mainCam.Alive() ? mainCam : mainCam = Camera.Main;

    public CameraEffectController? CameraEffect
    {
        get => cameraEffect.Alive() ? cameraEffect : cameraEffect = MainCamera?.GetComponent<CameraEffectController>();
        set => cameraEffect = value;
    }
}
