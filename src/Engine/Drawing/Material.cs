namespace Nerrin.Engine;

/// <summary>Lower ones are drawn earlier.</summary>
public static class Queues
{
    public const int Opaque = 2000, CutOut = 2450, Transparent = 3000;

    /// <summary>From here on things are drawn from far to near, after the sky, and cast no shadow.</summary>
    internal const int FirstSorted = 2500;
}

/// <summary>A shader by name with its values by property name ("_Color", "_MainTex" …). Names become numbers once.</summary>
public sealed partial class Material : EngineObject
{
    /// <summary>Values of "_DstBlend": what the picture behind is multiplied by.</summary>
    const float Zero = 0, One = 1, RestOfAlpha = 10;

    string shader;
    int? queue;
    (ShaderProgram Program, Variant Variant)? compiled;
    Surface? surface;

    public Material(string shader, string name = "")
    {
        this.shader = shader;
        Name = name == "" ? shader : name;
    }

    public string Shader
    {
        get => shader;
        set
        {
            shader = value;
            compiled = null;
            surface = null;
        }
    }

    /// <summary>See <see cref="Queues"/>. The shader's own until it is set.</summary>
    public int Queue { get => queue ?? Surface.Queue; set => queue = value; }

    /// <summary>Lets what lies behind shine through by the colour's alpha, whatever the shader.</summary>
    internal void MakeTransparent()
    {
        Queue = Queues.Transparent;
        Set(TargetBlend, RestOfAlpha);
        Set(DepthWrite, 0);
    }

    Surface Surface => surface ??= Shaders.SurfaceOf(shader);

    internal Variant Variant => HasHoles ? Variant.Holes : values.TrueForAll(value => value.Id == Tint) ? Variant.Plain : Variant.Whole;

    internal ShaderProgram Program
    {
        get
        {
            var variant = Variant;
            if (compiled?.Variant != variant) compiled = (Shaders.Program(shader, variant), variant);
            return compiled.Value.Program;
        }
    }

    internal bool HasHoles => Number(Cutoff, out var cutoff) && cutoff.X > 0 || Number(Dissolved, out var amount) && amount.X > 0;

    /// <summary>The shader's rules, unless the material names a blend factor or depth writing of its own.</summary>
    internal (Blend Blend, bool WritesDepth, bool TwoSided, bool WhereHidden) State
    {
        get
        {
            var (blend, writes) = (Surface.Blend, Surface.WritesDepth);
            if (Number(TargetBlend, out var target))
                blend = target.X switch { Zero => Blend.Opaque, One => Blend.Additive, _ => Blend.Alpha };
            if (Number(DepthWrite, out var depth)) writes = depth.X != 0;
            return (blend, writes, Surface.TwoSided, Surface.WhereHidden);
        }
    }
}
