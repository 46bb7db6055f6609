namespace Mox.Scene;

/// <summary>The lighting of a scene, as its authors set it. The main light comes over the camera's shoulder, whichever way it looks.</summary>
public sealed class LightSettings : Component
{
    static readonly Color sun = new(250 / 255f, 220 / 255f, 134 / 255f);

    public Color RunTimeAmbientLight = new(1, 1, 1);
    public float AmbientLightIntenisty = 1;
    public bool UseHeroHeadLight;
    public float HeadLightIntensity = 3.8f, HeadLightRange = 9.4f, HeadLightHight = 2.33f;
    public Color HeadLightColor = new(1, 1, 1);
    public bool UseSkybox;
    public bool CustomBloom;
    public float BloomThreshold = 0.8f, BloomIntensity = 2.2f;
    public bool NeedEdgeDetection, NeedDepthOfField, NeedAntialiasing;
    /// <summary>Keeps the light as it is. Scenes of the running game all share one light.</summary>
    public bool CustomMainLight, CustomHeroLight;
    public Vector3 HeroLightAngle = new(32, -34, 85);

    /// <summary>After the camera has moved.</summary>
    public override int StepOrder => 950;

    public override void Awake() => GameMgr.Instance.lightSettings = this;

    public override void Start()
    {
        if (Camera.Main is not { } camera)
        {
            LogUtils.Error("场景中缺少主摄像机, 跳过灯光设置!");
            return;
        }
        if (MoxMain.Instance is { HasEnterGame: true }) CustomMainLight = false;
        Lighting.Ambient = RunTimeAmbientLight * AmbientLightIntenisty;
        if (!CustomMainLight) (Lighting.Color, Lighting.Intensity, Lighting.ShadowStrength) = (sun, 1, 0.3f);
        camera.Clear = UseSkybox ? ClearMode.Sky : ClearMode.Color;
        if (!UseSkybox) camera.Background = Lighting.SkyHorizon;
        // TODO CameraEffectController: depth of field, anti-aliasing, edge detection, bloom
    }

    public override void FrameStep()
    {
        if (CustomMainLight || Camera.Main is not { } camera) return;
        Lighting.Direction = Vector3.Transform(Vector3.UnitZ, camera.Transform.Rotation * Angles.FromEuler(HeroLightAngle));
        // TODO ShaderValues: "_HeroSideLightPos"
    }
}
