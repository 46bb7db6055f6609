namespace Nerrin.Engine;

/// <summary>The order in which materials are drawn: lower numbers first.</summary>
public static class Queues
{
    public const int Opaque = 2000, CutOut = 2450, Light = FirstSorted, Transparent = 3000;

    /// <summary>From this number on, things are drawn after the sky and the outlines, from far to near, and cast no shadow.</summary>
    internal const int FirstSorted = 2500;
}

/// <summary>The name of a shader, with values for its properties ("_Color", "_MainTex" …). Names are turned into numbers once.</summary>
public sealed partial class Material : EngineObject
{
    /// <summary>The values of "_DstBlend", which say how much of the picture behind the surface stays.</summary>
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

    /// <summary>When the material is drawn, see <see cref="Queues"/>. The shader decides unless this is set.</summary>
    public int Queue { get => queue ?? Surface.Queue; set => queue = value; }

    /// <summary>Makes the surface as transparent as its colour's alpha says, whatever its shader is.</summary>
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

    /// <summary>How the surface is drawn: as its shader says, except where the material has a value of its own.</summary>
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

    /// <summary>
    /// Whether the material makes a solid thing transparent, as when a body fades. Only the surface nearest to the camera is then drawn. Otherwise
    /// its far side would show through, and cover the near side if it came later in the mesh.
    /// </summary>
    internal bool ClearsSolid => Surface.WritesDepth && !State.WritesDepth;
}
