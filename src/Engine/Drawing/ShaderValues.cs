namespace Nerrin.Engine;

/// <summary>
/// Values that all shaders can use by name: lights, the time, and anything that the game sets. If a material has a value of the same name, the one here wins.
/// </summary>
public static class ShaderValues
{
    static readonly Dictionary<int, Vector4> values = [];
    static readonly Dictionary<int, Matrix4x4> matrices = [];
    static readonly Dictionary<int, Texture?> textures = [];

    /// <summary>Grows with each change, so that shaders know when to renew the values.</summary>
    internal static int Version { get; private set; }

    public static void Set(string name, float value) => Set(Material.Property(name), new Vector4(value, 0, 0, 0));
    public static void Set(string name, Color value) => Set(Material.Property(name), value.AsVector);
    public static void Set(string name, Vector4 value) => Set(Material.Property(name), value);
    public static void Set(string name, Texture? value) { textures[Material.Property(name)] = value; Version++; }

    public static Vector4 Get(string name) => values.GetValueOrDefault(Material.Property(name));

    internal static void Set(int id, Vector4 value) { values[id] = value; Version++; }
    internal static void Set(int id, in Matrix4x4 value) { matrices[id] = value; Version++; }

    internal static bool TryGet(int id, out Vector4 value) => values.TryGetValue(id, out value);
    internal static bool TryGet(int id, out Matrix4x4 value) => matrices.TryGetValue(id, out value);
    internal static Texture? GetTexture(int id) => textures.GetValueOrDefault(id);

    internal static void Reset() { values.Clear(); textures.Clear(); Version++; }
}
