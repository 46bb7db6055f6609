namespace Mox.Engine;

public enum GraphicQuality { Low = 0, Medium = 1, High = 2 }

// The picture's quality, and effects on the whole picture.
partial class GameMgr
{
    const int NotStored = -1;

    /// <summary>The quality to use until the stored one has been read.</summary>
    const GraphicQuality QualityAtStart = GraphicQuality.Medium;

    /// <summary>The qualities' names, for scripts of other worlds.</summary>
    public string GRAPHIC_LOW = "GRAPHIC_LOW", GRAPHIC_MEDIUM = "GRAPHIC_MEDIUM", GRAPHIC_HIGH = "GRAPHIC_HIGH";

    static GraphicQuality _graphicQuality = QualityAtStart;

    /// <summary>The camera's depth of field before an effect changed it.</summary>
    (float Spread, float Point)? ownFocus;

    /// <summary>The quality that the player chose. It takes effect at once. An unknown number is kept, and looks like the lowest quality.</summary>
    public static GraphicQuality graphicQuality
    {
        get => _graphicQuality;
        set
        {
            _graphicQuality = value;
            Lighting.WithShadows = IsAboveLow;
            ScreenEffects.SmoothEdges = value == GraphicQuality.High;
            // There is no fog before the login; the first change of scene turns it on.
            if (!IsAboveLow || MoxMain.Instance is { HasEnterGame: true }) Lighting.WithFog = IsAboveLow;
            FitHeadCameraToQuality();
            Instance.FitFiguresToQuality();
            Scenes.FindAll<Scene.LightSettings>().ForEach(lights => lights.FitToQuality());
        }
    }

    internal static bool IsAboveLow => _graphicQuality is GraphicQuality.Medium or GraphicQuality.High;

    static DepthOfField? Blur => Camera.Main?.GetComponent<DepthOfField>();

    internal static void FitHeadCameraToQuality() =>
        Data.myPlayerUnit?.headViewCamera.OrNull()?.GetComponent<Bloom>()?.Enabled = _graphicQuality == GraphicQuality.High;

    /// <summary>The lowest quality has no shadows, so dark spots under the figures take their place.</summary>
    void FitFiguresToQuality()
    {
        ShowShadow = IsAboveLow;
        foreach (var unit in Data.playerUnits.GetUnits().Concat(NpcMgr.FindMgr.GetAllNpc()))
            (unit as BaseUnit)?.CloseShadow(!ShowShadow, showShadowPlane: !unit.IsDead);
    }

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
            LogUtils.Error($"the table Effect: 'CameraBulr' needs two numbers, the blur's widest spread and its focal point, not {info.Length}");
            return;
        }
        if (Camera.Main is not { } camera) return;
        var blur = Blur ?? camera.Object.AddComponent<DepthOfField>();
        ownFocus ??= (blur.MaxBlurSpread, blur.FocalPoint);
        blur.Enabled = true;
        blur.MaxBlurSpread = info[0];
        blur.FocalPoint = info[1];
    }

    public void StopCameraDepthOfField() => Blur?.Enabled = false;

    /// <summary>Restores the scene's own depth of field.</summary>
    public void ResetCameraDepthOfField()
    {
        if (Blur is not { } blur) return;
        blur.Enabled = Data.depthOfFieldValue;
        if (ownFocus is { } focus) (blur.MaxBlurSpread, blur.FocalPoint) = focus;
        ownFocus = null;
    }

    public void PlayCameraHurtEffect()
    {
        if (Camera.Main?.GetComponent<Effect.CameraTextrueEffect>() is { } blood) blood.Enabled = blood.hurtEnable = true;
    }

    public void StopCameraHurtEffect() => Camera.Main?.GetComponent<Effect.CameraTextrueEffect>()?.Enabled = false;
    public void PlayCameraTextrueBlend() => Camera.Main?.GetComponent<Effect.CameraTextrueBlend>()?.Enabled = true;
    public void StopCameraTextrueBlend() => Camera.Main?.GetComponent<Effect.CameraTextrueBlend>()?.Enabled = false;
}
