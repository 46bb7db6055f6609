using System.IO;

namespace Nerrin.Engine;

public enum Blend { Opaque, Alpha, Additive }

/// <summary>
/// How much of its shader a material needs. Plain has only a colour, which saves a lot of time without a graphics card. Only Holes can leave points
/// out; with the other two, the card can skip hidden pixels early.
/// </summary>
enum Variant { Plain, Whole, Holes }

/// <summary>How a surface is blended with what was drawn before it, and when it is drawn unless its material says otherwise.</summary>
public sealed record Surface(
    Blend Blend = Blend.Opaque, bool WritesDepth = true, bool TwoSided = false, bool WhereHidden = false, int Queue = Queues.Opaque);

/// <summary>
/// The shaders by name. Those of the engine are Lit, LitAlpha, Unlit, UnlitAlpha, Particle, Additive, XRay, Marker, Canvas. A game can add other
/// names for them, or its own shaders, before it draws anything.
/// </summary>
public static class Shaders
{
    sealed record Entry(string Vertex, string Fragment, Surface Surface) { public readonly ShaderProgram?[] Programs = new ShaderProgram?[3]; }

    static readonly Dictionary<string, Entry> known = [];
    /// <summary>What has been compiled, by its source, which many shaders share.</summary>
    static readonly Dictionary<(string Vertex, string Fragment), ShaderProgram> compiled = [];
    static readonly Queue<(string Name, Variant Variant)> uncompiled = [];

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
        Add("Outline", "screen", "outline", new Surface(Blend.Alpha, WritesDepth: false));
        Add("Composite", "screen", "composite", new Surface(WritesDepth: false));
        Add("Shadow", "mesh", "shadow", new Surface());

        static void Add(string name, string vertex, string fragment, Surface surface) =>
            Keep(name, new Entry(Read(vertex + ".vert"), Read(fragment + ".frag"), surface));
    }

    static void Keep(string name, Entry entry)
    {
        known[name] = entry;
        foreach (var variant in Enum.GetValues<Variant>()) uncompiled.Enqueue((name, variant));
    }

    /// <summary>Gives a shader another name, under which its surface can be drawn differently.</summary>
    public static void Alias(string name, string existing, Surface? surface = null)
    {
        var entry = known[existing];
        Keep(name, new Entry(entry.Vertex, entry.Fragment, surface ?? entry.Surface));
    }

    /// <summary>
    /// Adds a fragment shader of the game's own. It gets the same values as the shader <paramref name="like"/>: "Canvas" for flat images, "Unlit" for meshes.
    /// </summary>
    public static void Add(string name, string like, string fragment) =>
        Keep(name, new Entry(known[like].Vertex, fragment, known[like].Surface));

    public static bool Has(string name) => known.ContainsKey(name);

    public static Surface SurfaceOf(string name) => Find(name).Surface;

    internal static ShaderProgram Program(string name, Variant variant)
    {
        var entry = Find(name);
        return entry.Programs[(int)variant] ??= Compile();

        ShaderProgram Compile()
        {
            var source = (entry.Vertex, Fragment: Switches(variant, entry.Fragment) + entry.Fragment);
            return compiled.TryGetValue(source, out var program) ? program : compiled[source] = new ShaderProgram(name, source.Vertex, source.Fragment);
        }
    }

    /// <summary>
    /// Compiles one more shader, if any are left. At one a frame, all of them are ready within a second of the start. If each waited until it's needed,
    /// the game would stutter whenever something new appears.
    /// </summary>
    internal static void CompileNext()
    {
        for (var before = compiled.Count; compiled.Count == before && uncompiled.TryDequeue(out var next);) Program(next.Name, next.Variant);
    }

    static string Switches(Variant variant, string fragment)
    {
        var name = variant.ToString().ToUpperInvariant();
        return (fragment.Contains(name) ? $"#define {name}\n" : "") + (Gpu.DrawsInSoftware ? "" : "#define SOFT_SHADOWS\n");
    }

    static Entry Find(string name)
    {
        if (known.TryGetValue(name, out var entry)) return entry;
        Log.Warning($"there is no shader '{name}': its surfaces get plain lighting");
        return known[name] = known["Lit"];
    }

    internal static string Read(string file)
    {
        using var stream = typeof(Shaders).Assembly.GetManifestResourceStream("shaders/" + file) ?? throw new FileNotFoundException(file);
        using var reader = new StreamReader(stream);
        return reader.ReadToEnd();
    }
}
