namespace Mox.Effect;

/// <summary>
/// A light that shines in all directions. Only four such lights shine at a time: those with the highest priority, and among equals the latest ones.
/// </summary>
public sealed class JqPointLight : Component
{
    public enum Jq_LightPriorityType { Low, Median, High, VeryHigh }

    /// <summary>In metres. At a fifth of this distance, the light has half of its strength.</summary>
    public float Range = 10;
    public float Intensity = 1;
    public Color color = Color.White;
    /// <summary>If the priority is changed, that has an effect only when the next light is switched on.</summary>
    public Jq_LightPriorityType Priority;
    [NotData] public double createTime;

    public override void OnEnable()
    {
        createTime = Clock.RealNow;
        JqPointLightManager.Instance.AddPointLight(this);
    }

    // The manager may be gone already, because the scene is closing. Then no new one may be made.
    public override void OnDisable() => JqPointLightManager.Existing?.RemovePointLight(this);
}

/// <summary>Makes the light of its object flicker like a fire.</summary>
public sealed class Flicker : Component
{
    /// <summary>How much the light flickers, as a share of its strength.</summary>
    public float Amount = 0.08f;

    JqPointLight? light;
    float steady;

    public override void Start()
    {
        light = GetComponent<JqPointLight>();
        steady = light?.Intensity ?? 0;
    }

    // Two waves whose lengths don't fit together are added, so that the flickering shows no rhythm.
    public override void FrameStep() => light?.Intensity = steady * (1 + Amount * (float)(Math.Sin(Clock.Time * 7.3) + Math.Sin(Clock.Time * 11.9)) / 2);
}
