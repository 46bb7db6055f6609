namespace Manager.Camera;

/// <summary>Gives access to the effects on the main camera. An effect that the scene hasn't put on the camera is null.</summary>
public sealed class CameraEffectController : Component
{
    // For scripts of other worlds.
    public bool LowHPEffectEnable, MechLowHpEffectType;
    public float OnDamageEffectAgonyTint = 0.4f;
    public Clip? cameraWakeAnimation, cameraLineBlurAnimation;

    [NotData] public CameraTextrueEffect? cameraTextrueEffect;
    [NotData] public CameraCoverEffect? cameraCoverEffect;
    [NotData] public RadialBlur? radiaBlue;
    [NotData] public DepthOfField? depthOfFieldDeprecated;
    [NotData] public Grayscale? grayScale;
    [NotData] public Blur? cameraBlur;
    [NotData] public SceneObject? blueCover;

    public override void Awake()
    {
        Data.CameraEffectController = this;
        cameraTextrueEffect = GetComponent<CameraTextrueEffect>();
        cameraCoverEffect = GetComponent<CameraCoverEffect>();
        radiaBlue = GetComponent<RadialBlur>();
        depthOfFieldDeprecated = GetComponent<DepthOfField>();
        grayScale = GetComponent<Grayscale>();
        cameraBlur = GetComponent<Blur>();
        blueCover = Transform.FindChild("Prb_ScreenBlue")?.Object;
    }

    /// <summary>Shows the cover over the screen everywhere except on the world map.</summary>
    public void UpdateCameraCover() => blueCover.OrNull()?.SetActive(Data.CurrentRaidId is not 0 and var raid && raid != RaidConfig.World);

    public void RemoveCameraCover() => blueCover.OrNull()?.SetActive(false);

    // These methods do nothing, since the game has no outlines and no fog of this kind.
    public void AddOutLineTarget(SceneObject target, Color color, string layerName) { }
    public void RemoveOutLineTarget(SceneObject target) { }
    public void UpdateFogEffect() { }
}
