using System.IO;

namespace Nerrin.Engine;

public enum Blend { Opaque, Alpha, Additive }

/// <summary>
/// How much of its shader a material needs. Plain has a colour and nothing else, which spares a processor that draws much work;
/// only Holes leaves out pixels, so that with the others the card can skip hidden ones early.
/// </summary>
enum Variant { Plain, Whole, Holes }

/// <summary>How a surface meets what was drawn before it, and in which queue it stands unless its material says otherwise.</summary>
public sealed record Surface(
    Blend Blend = Blend.Opaque, bool WritesDepth = true, bool TwoSided = false, bool WhereHidden = false, int Queue = Queues.Opaque);

/// <summary>
/// Shaders by name. The engine's own: Lit, LitAlpha, Unlit, UnlitAlpha, Particle, Additive, XRay, Marker, Canvas.
/// A game adds its names for them, or its own fragment stages, before it draws.
/// </summary>
public static class Shaders
{
    sealed record Entry(string Vertex, string Fragment, Surface Surface) { public readonly ShaderProgram?[] Programs = new ShaderProgram?[3]; }

    static readonly Dictionary<string, Entry> known = [];

    static Shaders()
    {
        var alpha = new Surface(Blend.Alpha, WritesDepth: false, TwoSided: true, Queue: Queues.Transparent);
        Add("Lit", "mesh", "lit", new Surface());
        Add("LitAlpha", "mesh", "lit", alpha with { TwoSided = false });
        Add("Unlit", "mesh", "unlit", new Surface());
        Add("UnlitAlpha", "mesh", "unlit", alpha);
        Add("Particle", "mesh", "unlit", alpha);
        Add("Additive", "mesh", "unlit", alpha with { Blend = Blend.Additive });
        Add("XRay", "mesh", "xray", new Surface(Blend.Alpha, WritesDepth: false, WhereHidden: true));
        Add("Marker", "mesh", "marker", alpha);
        Add("Canvas", "canvas", "canvas", alpha);
        Add("Sky", "screen", "sky", new Surface(WritesDepth: false));
        Add("Composite", "screen", "composite", new Surface(WritesDepth: false));
        Add("Shadow", "mesh", "shadow", new Surface());

        static void Add(string name, string vertex, string fragment, Surface surface) =>
            known[name] = new Entry(Read(vertex + ".vert"), Read(fragment + ".frag"), surface);
    }

    /// <summary>One more name for a shader, with other surface rules if given.</summary>
    public static void Alias(string name, string existing, Surface? surface = null)
    {
        var entry = known[existing];
        known[name] = new Entry(entry.Vertex, entry.Fragment, surface ?? entry.Surface);
    }

    /// <summary>A fragment stage of the game's own, fed like <paramref name="like"/> ("Canvas" for pictures, "Unlit" for meshes).</summary>
    public static void Add(string name, string like, string fragment) =>
        known[name] = new Entry(known[like].Vertex, fragment, known[like].Surface);

    public static bool Has(string name) => known.ContainsKey(name);

    public static Surface SurfaceOf(string name) => Find(name).Surface;

    internal static ShaderProgram Program(string name, Variant variant)
    {
        var entry = Find(name);
        return entry.Programs[(int)variant] ??= new ShaderProgram(name, entry.Vertex, Switches(variant) + entry.Fragment);
    }

    static string Switches(Variant variant) =>
        $"#define {variant.ToString().ToUpperInvariant()}\n" + (Gpu.DrawsInSoftware ? "" : "#define SOFT_SHADOWS\n");

    static Entry Find(string name)
    {
        if (known.TryGetValue(name, out var entry)) return entry;
        Log.Warning($"there is no shader '{name}': its surfaces are drawn plainly lit");
        return known[name] = known["Lit"];
    }

    internal static string Read(string file)
    {
        using var stream = typeof(Shaders).Assembly.GetManifestResourceStream("shaders/" + file) ?? throw new FileNotFoundException(file);
        using var reader = new StreamReader(stream);
        return reader.ReadToEnd();
    }
}
