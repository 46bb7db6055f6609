namespace Nerrin.Engine;

public sealed partial class Material
{
    enum Kind : byte { Number, Color, Vector, Texture }

    record struct Entry(int Id, Kind Kind, Vector4 Value, Texture? Texture);

    // A plain list is faster than a dictionary here, since a material has only a few values, and setting one allocates nothing.
    readonly List<Entry> values = [];
    readonly HashSet<string> keywords = [];
    static readonly Dictionary<string, int> ids = [];

    internal static readonly int Tint = Property("_Color"), MainTex = Property("_MainTex"), MainTexPlace = Property("_MainTex_ST"),
        TargetBlend = Property("_DstBlend"), DepthWrite = Property("_ZWrite"),
        Cutoff = Property("_Cutoff"), Dissolved = Property("_Amount");

    /// <summary>The number for the name of a property. Code that sets a value often can keep it, to avoid looking up the name.</summary>
    public static int Property(string name)
    {
        lock (ids) return ids.TryGetValue(name, out var id) ? id : ids[name] = ids.Count;
    }

    public bool Has(string property) => IndexOf(Property(property)) >= 0;
    public void Set(string property, float value) => Set(Property(property), value);
    public void Set(int property, float value) => Set(new Entry(property, Kind.Number, new Vector4(value, 0, 0, 0), null));
    public void Set(string property, Color value) => Set(Property(property), value);
    public void Set(int property, Color value) => Set(new Entry(property, Kind.Color, value.AsVector, null));
    public void Set(string property, Vector4 value) => Set(new Entry(Property(property), Kind.Vector, value, null));
    public void Set(string property, Texture? value)
    {
        var id = Property(property);
        if (value != null) Set(new Entry(id, Kind.Texture, default, value));
        else if (IndexOf(id) is >= 0 and var at) values.RemoveAt(at);
    }

    public float GetFloat(string property, float otherwise = 0) => Get(property, Kind.Number)?.X ?? otherwise;
    public Color GetColor(string property) => Get(property, Kind.Color) is { } v ? new Color(v.X, v.Y, v.Z, v.W) : Color.White;
    public Vector4 GetVector(string property) => Get(property, Kind.Vector) ?? default;
    public Texture? GetTexture(string property) => Picture(Property(property));

    /// <summary>The tint of the whole surface.</summary>
    public Color Color { get => GetColor("_Color"); set => Set("_Color", value); }
    public Texture? MainTexture { get => GetTexture("_MainTex"); set => Set("_MainTex", value); }
    public Vector2 TextureOffset { get; set; }
    public Vector2 TextureScale { get; set; } = Vector2.One;

    /// <summary>Copies another material's texture, the texture's position on the surface, and the alpha below which points are left out.</summary>
    public void TakePicture(Material other)
    {
        (MainTexture, TextureOffset, TextureScale) = (other.MainTexture, other.TextureOffset, other.TextureScale);
        if (other.Number(Cutoff, out var cutoff)) Set(Cutoff, cutoff.X);
    }

    public IReadOnlyCollection<string> Keywords => keywords;
    public void EnableKeyword(string keyword) => keywords.Add(keyword);
    public void DisableKeyword(string keyword) => keywords.Remove(keyword);

    public Material Clone(string? name = null)
    {
        var copy = new Material(Shader, name ?? Name) { queue = queue, TextureOffset = TextureOffset, TextureScale = TextureScale };
        copy.values.AddRange(values);
        copy.keywords.UnionWith(keywords);
        return copy;
    }

    internal Texture? Picture(int id) => IndexOf(id) is >= 0 and var at ? values[at].Texture : null;

    internal bool Number(int id, out Vector4 value)
    {
        value = new Vector4(TextureScale, TextureOffset.X, TextureOffset.Y);
        if (id == MainTexPlace) return true;
        var at = IndexOf(id);
        value = at < 0 ? default : values[at].Value;
        return at >= 0 && values[at].Texture == null;
    }

    Vector4? Get(string property, Kind kind) =>
        IndexOf(Property(property)) is >= 0 and var at && values[at].Kind == kind ? values[at].Value : null;

    void Set(in Entry entry)
    {
        var at = IndexOf(entry.Id);
        if (at < 0) values.Add(entry);
        else values[at] = entry;
    }

    int IndexOf(int id)
    {
        for (var i = 0; i < values.Count; i++) if (values[i].Id == id) return i;
        return -1;
    }
}
