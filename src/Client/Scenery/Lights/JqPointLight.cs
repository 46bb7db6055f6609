namespace Mox.Effect;

/// <summary>A light that shines all around its object. Four shine at a time: the higher priority first, then the one lit last.</summary>
public sealed class JqPointLight : Component
{
    public enum Jq_LightPriorityType { Low, Median, High, VeryHigh }

    /// <summary>Metres; half of the light is left at a fifth of it.</summary>
    public float Range = 10;
    public float Intensity = 1;
    public Color color = Color.White;
    /// <summary>A change takes effect when the next light is switched on.</summary>
    public Jq_LightPriorityType Priority;
    [NotData] public float createTime;

    public override void OnEnable()
    {
        createTime = (float)Clock.RealNow;
        JqPointLightManager.Instance.AddPointLight(this);
    }

    // The scene may be closing, and its manager gone: no new one is to be made then.
    public override void OnDisable() => JqPointLightManager.Existing?.RemovePointLight(this);
}

/// <summary>Lets the light on its object waver like a fire.</summary>
public sealed class Flicker : Component
{
    /// <summary>How much the light wavers, as a part of its strength.</summary>
    public float Amount = 0.08f;

    JqPointLight? light;
    float steady;

    public override void Start()
    {
        light = GetComponent<JqPointLight>();
        steady = light?.Intensity ?? 0;
    }

    // The sum of two waves whose lengths don't fit together, so that no rhythm is seen.
    public override void FrameStep() => light?.Intensity = steady * (1 + Amount * (float)(Math.Sin(Clock.Time * 7.3) + Math.Sin(Clock.Time * 11.9)) / 2);
}
