namespace Mox.Scene;

/// <summary>The lighting of a scene, as set by its designers.</summary>
public sealed class LightSettings : Component
{
    const float StandardShadow = 0.3f, StandardBloomThreshold = 0.8f, StandardBloomIntensity = 2.2f;
    static readonly Color standardColor = new(250 / 255f, 220 / 255f, 134 / 255f);
    static readonly Vector3 overTheShoulder = new(32, -34, 85);

    /// <summary>The light that becomes the standard one, shining over the camera's shoulder. Null in scenes that have their own sun.</summary>
    public Sunlight? MainLight;
    public Color RunTimeAmbientLight = new(1, 1, 1);
    public float AmbientLightIntenisty = 1;
    public bool UseHeroHeadLight;
    public float HeadLightIntensity = 3.8f, HeadLightRange = 9.4f, HeadLightHight = 2.33f;
    public Color HeadLightColor = new(1, 1, 1);
    public bool UseSkybox;
    public bool CustomBloom;
    public float BloomThreshold = StandardBloomThreshold, BloomIntensity = StandardBloomIntensity;
    public bool NeedEdgeDetection, NeedDepthOfField, NeedAntialiasing;
    /// <summary>Whether <see cref="MainLight"/> keeps its own colour and place. This only counts before the player has entered the game.</summary>
    public bool CustomMainLight;
    public bool CustomHeroLight;
    /// <summary>The angles of the side light on characters. Only the pitch (x) is used.</summary>
    public Vector3 HeroLightAngle = overTheShoulder;

    SceneObject? heroLight;

    /// <summary>The lights are updated after the camera, since they are attached to it.</summary>
    public override int StepOrder => 950;

    public override void Awake()
    {
        GameMgr.Instance.lightSettings = this;
        ShaderValues.Set("_GlobalLightIntensity", 1);
    }

    /// <summary>Restores the light of a scene that was hidden, for example during a film.</summary>
    public override void OnEnable()
    {
        if (heroLight.Alive() && Camera.Main is { } camera) Shine(camera);
    }

    public override void Start()
    {
        if (Camera.Main is not { } camera)
        {
            LogUtils.Error($"{this}: the scene needs a main camera for its light");
            return;
        }
        if (MoxMain.Instance is { HasEnterGame: true }) CustomMainLight = false;
        HangLights(camera);
        Shine(camera);
    }

    void Shine(Camera camera)
    {
        GameMgr.Instance.lightSettings = this;
        Lighting.Ambient = RunTimeAmbientLight * AmbientLightIntenisty;
        SetCameraEffect(camera);
    }

    void HangLights(Camera camera)
    {
        if (!CustomMainLight && MainLight.Alive())
        {
            MainLight.Color = standardColor;
            MainLight.Intensity = 1;
            MainLight.ShadowStrength = StandardShadow;
            HangUnder(camera, MainLight.Transform);
        }
        heroLight = new SceneObject("heroLight");
        HangUnder(camera, heroLight.Transform);
    }

    static void HangUnder(Camera camera, Transform light)
    {
        light.SetParent(camera.Transform, keepWorld: false);
        light.LocalPosition = Vector3.Zero;
        light.LocalEulerAngles = overTheShoulder;
    }

    void SetCameraEffect(Camera camera)
    {
        if (camera.GetComponent<Bloom>() is { } bloom)
        {
            bloom.Threshold = CustomBloom ? BloomThreshold : StandardBloomThreshold;
            bloom.Intensity = CustomBloom ? BloomIntensity : StandardBloomIntensity;
        }
        FitToQuality();
        camera.Clear = UseSkybox ? ClearMode.Sky : ClearMode.Color;
        if (!UseSkybox) camera.Background = Lighting.SkyHorizon;
    }

    /// <summary>
    /// Switches the camera's effects according to the graphics quality: the lowest has no outlines, and only the highest has smooth edges, glow and blur.
    /// </summary>
    internal void FitToQuality()
    {
        var isHigh = GameMgr.graphicQuality == GraphicQuality.High;
        Camera.Main?.GetComponent<EdgeDetection>()?.Enabled = NeedEdgeDetection && GameMgr.IsAboveLow && ScreenEffects.HasTime;
        Camera.Main?.GetComponent<Antialiasing>()?.Enabled = NeedAntialiasing && isHigh;
        Camera.Main?.GetComponent<DepthOfField>()?.Enabled = Data.depthOfFieldValue = NeedDepthOfField && isHigh;
        Camera.Main?.GetComponent<Bloom>()?.Enabled = CustomBloom && isHigh;
    }

    public override void FrameStep()
    {
        if (heroLight.OrNull()?.Transform is not { } light) return;
        if (light.EulerAngles.X != HeroLightAngle.X) light.EulerAngles = light.EulerAngles with { X = HeroLightAngle.X };
        ShaderValues.Set("_HeroSideLightPos", new Vector4(-light.Forward, 0));
    }

    /// <summary>
    /// Destroys both lights, since they are attached to the camera, which outlives the scene. If this was a film, the scene before it has already got its
    /// effects back.
    /// </summary>
    public override void OnDestroy()
    {
        MainLight.OrNull()?.Object.Destroy();
        heroLight.OrNull()?.Destroy();
        if (GameMgr.Instance.lightSettings != this) return;
        Camera.Main?.GetComponent<DepthOfField>()?.Enabled = false;
        Camera.Main?.GetComponent<Bloom>()?.Enabled = false;
    }
}
