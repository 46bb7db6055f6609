namespace Mox.Engine;

public enum GraphicQuality { Low = 0, Medium = 1, High = 2 }

// The quality of the picture, and effects on all of it.
partial class GameMgr
{
    const int NotStored = -1;

    /// <summary>The qualities' names, for the scripts.</summary>
    public string GRAPHIC_LOW = "GRAPHIC_LOW", GRAPHIC_MEDIUM = "GRAPHIC_MEDIUM", GRAPHIC_HIGH = "GRAPHIC_HIGH";

    static GraphicQuality _graphicQuality = GraphicQuality.Medium;

    /// <summary>Holds at once. A number without a name is kept, and looks like the lowest.</summary>
    public static GraphicQuality graphicQuality
    {
        get => _graphicQuality;
        set
        {
            _graphicQuality = value;
            Lighting.WithShadows = IsAboveLow;
            ScreenEffects.SmoothEdges = value == GraphicQuality.High;
            // Before the login the first scene switch brings the fog.
            if (!IsAboveLow || MoxMain.Instance is { HasEnterGame: true }) Lighting.WithFog = IsAboveLow;
            // TODO CameraEffectController: edge detection from Medium on; bloom on the hero's head camera in High
        }
    }

    internal static bool IsAboveLow => _graphicQuality is GraphicQuality.Medium or GraphicQuality.High;

    static void TakeStoredQuality()
    {
        var stored = Prefs.GetInt(PlayerPrefsKeyConstants.GRAPHIC_QUALITY_SETTING, NotStored);
        graphicQuality = stored == NotStored ? GraphicQuality.Low : (GraphicQuality)stored;
        if (stored == NotStored) Prefs.SetInt(PlayerPrefsKeyConstants.GRAPHIC_QUALITY_SETTING, (int)graphicQuality);
    }

    /// <param name="info">The blur's widest spread and its focal point.</param>
    public void PlayCameraBulrEffect(float[] info)
    {
        if (info.Length < 2)
        {
            LogUtils.Error($"摄像机屏幕特效参数只有{info.Length},请修正！");
            return;
        }
        // TODO CameraEffectController.depthOfFieldDeprecated: on, with maxBlurSpread info[0] and focalPoint info[1]
    }

    public void StopCameraDepthOfField() { } // TODO CameraEffectController.depthOfFieldDeprecated: off
    public void ResetCameraDepthOfField() { } // TODO CameraEffectController.depthOfFieldDeprecated: as GameDataMgr.depthOfFieldValue says

    public void PlayCameraHurtEffect() { } // TODO CameraTextrueEffect: on, with hurtEnable
    public void StopCameraHurtEffect() { } // TODO CameraTextrueEffect: off

    public void PlayCameraTextrueBlend() { } // TODO CameraTextrueBlend: on
    public void StopCameraTextrueBlend() { } // TODO CameraTextrueBlend: off
}
