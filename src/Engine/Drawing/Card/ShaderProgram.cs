using System.Globalization;
using System.Linq;
using System.Text;
using System.Text.RegularExpressions;
using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>
/// A compiled shader. Its source also defines its values: "uniform vec4 _Color = vec4(1);" is a value with that name and that default. Values
/// declared in the common part come from <see cref="ShaderValues"/>, all others from the material.
/// </summary>
sealed unsafe partial class ShaderProgram
{
    sealed class Value
    {
        public required int Id, Location;
        /// <summary>How many numbers the value has (0 for a texture), and for a texture the number of its slot.</summary>
        public required int Size, Slot;
        public required Vector4 Default;
        public Texture? Picture;
        public Vector4 Last = new(float.NaN);
    }

    static readonly string common = Shaders.Read("common.glsl");
    static uint active;

    readonly uint id;
    readonly Value[] shared, own;
    int seen = -1;

    public ShaderProgram(string name, string vertex, string fragment)
    {
        id = Compile(vertex, fragment);
        if (id == 0 || id == Rlgl.GetShaderIdDefault()) Log.Error($"the shader '{name}' does not compile");
        var slot = 0;
        Rlgl.EnableShader(active = id);
        shared = Declared(common, ref slot);
        own = Declared(vertex + fragment, ref slot);
    }

    static uint Compile(string vertex, string fragment)
    {
        const string head = "#version 330\n";
        // raylib passes on the compiler's messages as warnings.
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        try
        {
            fixed (byte* v = Text(head + common + vertex), f = Text(head + common + fragment))
                return Rlgl.LoadShaderCode((sbyte*)v, (sbyte*)f);
        }
        finally { Raylib.SetTraceLogLevel(TraceLogLevel.Error); }
    }

    static byte[] Text(string text) => Encoding.ASCII.GetBytes(text + "\0");

    Value[] Declared(string source, ref int slot)
    {
        var found = new List<Value>();
        foreach (Match m in Uniform().Matches(source))
        {
            int location;
            fixed (byte* name = Text(m.Groups["name"].Value)) location = Rlgl.GetLocationUniform(id, (sbyte*)name);
            var size = m.Groups["type"].Value switch { "float" => 1, "vec2" => 2, "vec3" => 3, "vec4" => 4, "mat4" => 16, _ => 0 };
            // A texture that all shaders use has the same slot in each of them, even where it isn't needed, so that it can stay there.
            var ownSlot = size == 0 ? slot++ : 0;
            if (location < 0) continue;
            var value = new Value
            {
                Id = Material.Property(m.Groups["name"].Value),
                Location = location,
                Size = size,
                Slot = ownSlot,
                Default = Numbers(m.Groups["default"].Value),
            };
            if (size == 0)
            {
                value.Picture = m.Groups["note"].Value == "noise" ? Pictures.Noise : Texture.White;
                var sampler = value.Slot;
                Rlgl.SetUniform(location, &sampler, (int)ShaderUniformDataType.Int, 1);
            }
            found.Add(value);
        }
        return [.. found];
    }

    static Vector4 Numbers(string text)
    {
        var n = text.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
            .Select(t => float.Parse(t, CultureInfo.InvariantCulture)).ToArray();
        return n.Length == 1 ? new Vector4(n[0]) : new Vector4([.. n, 0, 0, 0, 0]);
    }

    [GeneratedRegex(@"uniform\s+(?<type>\w+)\s+(?<name>\w+)(\s*=\s*(vec\d\()?(?<default>[-\d., ]+)\)?)?;(\s*//\s*(?<note>\w+))?")]
    private static partial Regex Uniform();

    /// <summary>Makes this the active shader, and renews its common values.</summary>
    public void Use()
    {
        if (active != id) Rlgl.EnableShader(active = id);
        if (seen == ShaderValues.Version) return;
        seen = ShaderValues.Version;
        foreach (var v in shared)
            if (v.Size == 0) Gpu.Bind(v.Slot, (ShaderValues.GetTexture(v.Id) ?? v.Picture!).GpuId);
            else if (v.Size < 16) Set(v, ShaderValues.TryGet(v.Id, out Vector4 value) ? value : v.Default);
            else if (ShaderValues.TryGet(v.Id, out Matrix4x4 m)) Rlgl.SetUniformMatrix(v.Location, Matrix4x4.Transpose(m));
    }

    /// <summary>Sets the values of the material, and the defaults of those that it doesn't have.</summary>
    public void Apply(Material? material, Texture? main = null)
    {
        foreach (var v in own)
            if (v.Size == 0) Gpu.Bind(v.Slot, ((v.Id == Material.MainTex ? main : null) ?? material?.Picture(v.Id) ?? v.Picture!).GpuId);
            else Set(v, material != null && material.Number(v.Id, out var value) ? value : v.Default);
    }

    static void Set(Value v, Vector4 value)
    {
        if (v.Last == value) return;
        v.Last = value;
        Rlgl.SetUniform(v.Location, &value, (int)ShaderUniformDataType.Float + v.Size - 1, 1);
    }

    /// <summary>Call this when something else has changed the active shader.</summary>
    public static void Forget() => active = 0;
}
