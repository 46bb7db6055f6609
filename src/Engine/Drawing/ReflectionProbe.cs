namespace Nerrin.Engine;

/// <summary>
/// The surroundings that shiny surfaces reflect in this scene. Without a probe they reflect the sky. A scene needs only one; if there are several,
/// the last one to be enabled is used.
/// </summary>
public sealed class ReflectionProbe : Component
{
    /// <summary>A panorama from one point: left to right all the way round, with forward in the middle, and from straight down to straight up.</summary>
    public Texture? Baked { get; set { field = value; Publish(); } }

    static ReflectionProbe? last;

    public override void OnEnable()
    {
        last = this;
        Publish();
    }

    void Publish()
    {
        if (last != this) return;
        ShaderValues.Set("uReflection", Baked);
        ShaderValues.Set("uReflected", Baked == null ? 0 : 1);
    }

    public override void OnDisable()
    {
        if (last != this) return;
        last = null;
        ShaderValues.Set("uReflected", 0);
    }
}
