namespace Nerrin.Engine;

public sealed partial class Material
{
    readonly Dictionary<int, object> values = [];
    readonly HashSet<string> keywords = [];
    static readonly Dictionary<string, int> ids = [];

    /// <summary>The number of a property name, to spare the look-up where a value is set often.</summary>
    public static int Property(string name)
    {
        lock (ids) return ids.TryGetValue(name, out var id) ? id : ids[name] = ids.Count;
    }

    public bool Has(string property) => values.ContainsKey(Property(property));
    public void Set(string property, float value) => values[Property(property)] = value;
    public void Set(string property, Color value) => values[Property(property)] = value;
    public void Set(string property, Vector4 value) => values[Property(property)] = value;
    public void Set(string property, Texture? value) { if (value == null) values.Remove(Property(property)); else values[Property(property)] = value; }

    public float GetFloat(string property, float otherwise = 0) => values.GetValueOrDefault(Property(property)) as float? ?? otherwise;
    public Color GetColor(string property) => values.GetValueOrDefault(Property(property)) as Color? ?? Color.White;
    public Vector4 GetVector(string property) => values.GetValueOrDefault(Property(property)) as Vector4? ?? default;
    public Texture? GetTexture(string property) => values.GetValueOrDefault(Property(property)) as Texture;

    /// <summary>Tint of the whole surface.</summary>
    public Color Color { get => GetColor("_Color"); set => Set("_Color", value); }
    public Texture? MainTexture { get => GetTexture("_MainTex"); set => Set("_MainTex", value); }
    public Vector2 TextureOffset { get; set; }
    public Vector2 TextureScale { get; set; } = Vector2.One;

    public IReadOnlyCollection<string> Keywords => keywords;
    public void EnableKeyword(string keyword) => keywords.Add(keyword);
    public void DisableKeyword(string keyword) => keywords.Remove(keyword);

    public Material Clone(string? name = null)
    {
        var copy = new Material(Shader, name ?? Name) { Queue = Queue, TextureOffset = TextureOffset, TextureScale = TextureScale };
        foreach (var (id, value) in values) copy.values[id] = value;
        copy.keywords.UnionWith(keywords);
        return copy;
    }
}
