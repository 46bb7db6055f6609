namespace Nerrin.Engine;

/// <summary>A shader by name with its values by property name ("_Color", "_MainTex" …). Names become numbers once.</summary>
public sealed partial class Material : EngineObject
{
    string shader;
    int? queue;

    public Material(string shader, string name = "") { this.shader = shader; Name = name == "" ? shader : name; }

    public string Shader { get => shader; set { shader = value; program = holed = null; surface = null; } }

    /// <summary>2000 opaque, 2450 cut-out, 3000 transparent; lower is drawn earlier. The shader's own until it is set.</summary>
    public int Queue { get => queue ?? Surface.Queue; set => queue = value; }

    ShaderProgram? program, holed;
    Surface? surface;

    Surface Surface => surface ??= Shaders.SurfaceOf(shader);

    internal ShaderProgram Program => HasHoles ? holed ??= Shaders.Program(shader, holes: true) : program ??= Shaders.Program(shader);

    bool HasHoles => Number(Cutoff, out var cutoff) && cutoff.X > 0 || Number(Dissolved, out var amount) && amount.X > 0;

    /// <summary>The shader's rules, unless the material names blend factors (5 source alpha, 10 its rest, 1 one, 0 zero) or depth writing of its own.</summary>
    internal (Blend Blend, bool WritesDepth, bool TwoSided, bool WhereHidden) State
    {
        get
        {
            var (blend, writes) = (Surface.Blend, Surface.WritesDepth);
            if (Number(TargetBlend, out var target)) blend = target.X switch { 0 => Blend.Opaque, 1 => Blend.Additive, _ => Blend.Alpha };
            if (Number(DepthWrite, out var depth)) writes = depth.X != 0;
            return (blend, writes, Surface.TwoSided, Surface.WhereHidden);
        }
    }
}
