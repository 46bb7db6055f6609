namespace Mox.Effect;

/// <summary>
/// A light that shines in all directions. Only four of these lights shine at a time: those with the highest priority, and among equals the most recent.
/// </summary>
public sealed class JqPointLight : Component
{
    public enum Jq_LightPriorityType { Low, Median, High, VeryHigh }

    /// <summary>In metres. At a fifth of this distance, the light has half its strength.</summary>
    public float Range = 10;
    public float Intensity = 1;
    public Color color = Color.White;
    /// <summary>A change only takes effect when the next light is switched on.</summary>
    public Jq_LightPriorityType Priority;
    [NotData] public double createTime;

    public override void OnEnable()
    {
        createTime = Clock.RealNow;
        JqPointLightManager.Instance.AddPointLight(this);
    }

    // If the scene is closing, the manager may already be gone, and mustn't be created again.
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

    // Adds two waves whose lengths don't match, so that the flickering has no rhythm.
    public override void FrameStep() => light?.Intensity = steady * (1 + Amount * (float)(Math.Sin(Clock.Time * 7.3) + Math.Sin(Clock.Time * 11.9)) / 2);
}
