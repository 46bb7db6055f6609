namespace Mox.Effect;

/// <summary>A light that shines all around its object. Four shine at a time: the higher priority first, then the one lit last.</summary>
public sealed class JqPointLight : Component
{
    public enum Jq_LightPriorityType { Low, Median, High, VeryHigh }

    /// <summary>Metres; half of the light is left at a fifth of it.</summary>
    public float Range = 10;
    public float Intensity = 1;
    public Color color = Color.White;
    /// <summary>Counts from the next time that any light is lit.</summary>
    public Jq_LightPriorityType Priority;
    [NotData] public float createTime;

    public override void OnEnable()
    {
        createTime = (float)Clock.RealNow;
        JqPointLightManager.Instance.AddPointLight(this);
    }

    // No manager is made for this: it may be the scene that is going.
    public override void OnDisable() => JqPointLightManager.Existing?.RemovePointLight(this);
}

/// <summary>Lets the light on its object waver like a fire.</summary>
public sealed class Flicker : Component
{
    /// <summary>By what part of itself.</summary>
    public float Amount = 0.08f;

    JqPointLight? light;
    float steady;

    public override void Start()
    {
        light = GetComponent<JqPointLight>();
        steady = light?.Intensity ?? 0;
    }

    // Two waves that seldom meet, so that the eye finds no beat.
    public override void FrameStep() => light?.Intensity = steady * (1 + Amount * (float)(Math.Sin(Clock.Time * 7.3) + Math.Sin(Clock.Time * 11.9)) / 2);
}
