namespace Nerrin.Engine;

/// <summary>
/// The surroundings that shining surfaces mirror in this scene. Without one they mirror its sky. A scene has one; of several, the last that was enabled
/// counts.
/// </summary>
public sealed class ReflectionProbe : Component
{
    /// <summary>All directions around a point: left to right once round, with forward in the middle, and from straight down to straight up.</summary>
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
