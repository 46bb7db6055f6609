using System.Linq;
using System.Text.Json;

namespace Nerrin.Engine;

/// <summary>
/// Sprites by name, each painted from shapes:
/// <code>
/// { "Window": { "size": [64, 64], "border": 24, "layers": [
///     { "box": [8, 8, 48, 48, 12], "fill": "1c1815e8", "to": "12100ee8" },   // x, y, width, height, corner; "to": colour at the bottom
///     { "box": [8, 8, 48, 48, 12], "stroke": 1.5, "fill": "ffffff30" },
///     { "circle": [32, 32, 6], "cut": true },                                 // takes away what is below
///     { "path": "M10 10 L20 20 Z", "fill": "ffffff", "blur": 4 } ] } }
/// </code>
/// Lengths are UI units, counted from the top left.
/// </summary>
public sealed class SpriteSheet : EngineObject
{
    readonly Dictionary<string, SpriteShape> shapes = [];

    const string CommonSheet = "Res/UI/Common.sprites";

    static SpriteSheet? common;

    /// <summary>The sheet for all sprites that don't name another one. It is read when the first of them is shown.</summary>
    public static SpriteSheet Default
    {
        get
        {
            if (common != null) return common;
            common = new SpriteSheet { Name = "Common" };
            if (AssetStore.Read(CommonSheet) is { } file) common.Add(System.Text.Encoding.UTF8.GetString(file), CommonSheet);
            return common;
        }
    }

    static SpriteSheet() => GameLoop.Resetting += () => common = null;

    public IEnumerable<SpriteShape> Shapes => shapes.Values;

    public SpriteShape? Find(string name) => shapes.GetValueOrDefault(name);

    /// <summary>The sprites whose names start with the prefix, sorted by name.</summary>
    public IEnumerable<SpriteShape> StartingWith(string prefix) =>
        Shapes.Where(s => s.Name.StartsWith(prefix, StringComparison.Ordinal)).OrderBy(s => s.Name, StringComparer.Ordinal);

    /// <summary>Adds the sprites of a file, and replaces those that have the same name. A faulty sprite is reported and left out.</summary>
    public void Add(string json, string source)
    {
        using var document = JsonDocument.Parse(json, SceneText.Relaxed);
        foreach (var sprite in document.RootElement.EnumerateObject())
            try { shapes[sprite.Name] = Read(sprite.Name, sprite.Value); }
            catch (Exception e) when (e is FormatException or InvalidOperationException or KeyNotFoundException or IndexOutOfRangeException)
            {
                Log.Error($"{source}: sprite '{sprite.Name}': {e.Message}");
            }
    }

    /// <summary>Paints a file with the shapes of one sprite as a texture, with one pixel per unit. Any thread may call this.</summary>
    internal static Texture Paint(string json, string name)
    {
        using var document = JsonDocument.Parse(json, SceneText.Relaxed);
        var shape = Read(name, document.RootElement);
        var (width, height) = ((int)shape.Size.X, (int)shape.Size.Y);
        var rgba = new byte[width * height * 4];
        shape.Paint(width, height, rgba);
        return new Texture(width, height, rgba, name);
    }

    static SpriteShape Read(string name, JsonElement e)
    {
        var size = Numbers(e.GetProperty("size"));
        var border = e.TryGetProperty("border", out var b) ? Numbers(b) : [0];
        var shape = new SpriteShape
        {
            Name = name,
            Size = new Vector2(size[0], size[^1]),
            Border = border.Length == 4 ? new Vector4(border[0], border[1], border[2], border[3]) : new Vector4(border[0]),
        };
        foreach (var layer in e.GetProperty("layers").EnumerateArray()) shape.Layers.Add(Layer(layer));
        return shape;
    }

    static ShapeLayer Layer(JsonElement e)
    {
        var top = Color.White;
        Color? bottom = null;
        float stroke = 0, blur = 0;
        var cut = false;
        ShapeOutline? outline = null;
        foreach (var p in e.EnumerateObject())
            switch (p.Name)
            {
                case "fill": top = Color.Parse(p.Value.GetString()!); break;
                case "to": bottom = Color.Parse(p.Value.GetString()!); break;
                case "stroke": stroke = p.Value.GetSingle(); break;
                case "blur": blur = p.Value.GetSingle(); break;
                case "cut": cut = p.Value.GetBoolean(); break;
                case "box": outline = Box(Numbers(p.Value)); break;
                case "circle": outline = Circle(Numbers(p.Value)); break;
                case "path": outline = new ShapeOutline.Path(p.Value.GetString()!, filled: !e.TryGetProperty("stroke", out _)); break;
                default: throw new FormatException($"unknown entry '{p.Name}'");
            }
        if (outline == null) throw new FormatException("a layer needs a box, a circle or a path");
        return new ShapeLayer(outline, top, bottom ?? top, stroke, blur, cut);

        static ShapeOutline Box(float[] n) => new ShapeOutline.Box(n[0], n[1], n[2], n[3], n.ElementAtOrDefault(4));
        static ShapeOutline Circle(float[] n) => new ShapeOutline.Circle(n[0], n[1], n[2]);
    }

    static float[] Numbers(JsonElement e) =>
        e.ValueKind == JsonValueKind.Number ? [e.GetSingle()] : [.. e.EnumerateArray().Select(n => n.GetSingle())];
}
