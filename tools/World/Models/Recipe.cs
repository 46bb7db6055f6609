using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Text.Json;

namespace Nerrin.World.Models;

/// <summary>A model as its author writes it: named parts of simple shapes, bones, and movements as tables of keys.</summary>
public sealed record Recipe
{
    /// <summary>Another recipe in the same folder that this one is based on. Everything that this one contains is added to it, or replaces part of it.</summary>
    public string? Based { get; init; }
    public Dictionary<string, string> Palette { get; init; } = [];
    /// <summary>The bones by name, each with its parent ("" for the first) and its position in the model's space.</summary>
    public Dictionary<string, BonePlace> Bones { get; init; } = [];
    /// <summary>Each part becomes a separate mesh that can be switched on and off by its name.</summary>
    public Dictionary<string, Shape[]> Parts { get; init; } = [];
    /// <summary>Additional parts by name, each of which repeats another one in different colours.</summary>
    public Dictionary<string, Dye> Dyed { get; init; } = [];
    public Dictionary<string, Movement> Clips { get; init; } = [];
    /// <summary>The land of a scene, which becomes parts named "ground 0 0", "ground 0 1" …</summary>
    public Ground? Ground { get; init; }
    public float Scale { get; init; } = 1;
    /// <summary>Whether the model casts a shadow. Ground and small plants don't, since they would have to be drawn twice for that.</summary>
    public bool CastsShadow { get; init; } = true;
    /// <summary>If set, all parts are joined into one with this name, which is drawn in one call: for figures that appear in crowds.</summary>
    public string? JoinedAs { get; init; }

    /// <summary>How the model is turned for its icon: degrees about y, then toward the viewer, then within the picture.</summary>
    public float[]? IconTurn { get; init; }

    static readonly JsonSerializerOptions relaxed = new()
    {
        PropertyNameCaseInsensitive = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        UnmappedMemberHandling = System.Text.Json.Serialization.JsonUnmappedMemberHandling.Disallow,
    };

    /// <exception cref="InvalidDataException">Names the file and the place in it.</exception>
    public static Recipe Read(string file, Dictionary<string, string> palette)
    {
        Recipe recipe;
        try { recipe = JsonSerializer.Deserialize<Recipe>(File.ReadAllText(file), relaxed)!; }
        catch (JsonException e) { throw new InvalidDataException($"{file}({e.LineNumber + 1}): {e.Message}"); }
        var under = recipe.Based == null
            ? new Recipe { Palette = palette }
            : Read(Path.Combine(Path.GetDirectoryName(file)!, recipe.Based + ".json"), palette);
        var parts = Over(under.Parts, recipe.Parts);
        foreach (var (name, dye) in recipe.Dyed)
            parts[name] = parts.GetValueOrDefault(dye.Part)?.Select(dye.Of).ToArray() ?? throw new InvalidDataException($"{file}: '{name}' is made of '{dye.Part}', which isn't a part");
        var all = recipe with
        {
            CastsShadow = under.CastsShadow && recipe.CastsShadow,
            Palette = Over(under.Palette, recipe.Palette),
            Ground = recipe.Ground ?? under.Ground,
            Bones = Over(under.Bones, recipe.Bones),
            Parts = Joined(parts, recipe.JoinedAs),
            Clips = Over(under.Clips, recipe.Clips.ToDictionary(clip => clip.Key, clip => clip.Value is { Amends: true } few ? Amended(clip.Key, few) : clip.Value)),
        };
        // A misspelt name would have no effect, and leave the colour of the base recipe.
        foreach (var name in recipe.Palette.Keys)
            if (all.Ground == null && !under.Palette.ContainsKey(name) && !all.Colors.Contains(name))
                throw new InvalidDataException($"{file}: nothing uses the colour '{name}' of its palette");
        return all;

        Movement Amended(string name, Movement few) =>
            under.Clips.GetValueOrDefault(name) is { } whole ? whole with { Keys = Over(whole.Keys, few.Keys) } : throw new InvalidDataException($"{file}: there is no clip '{name}' to amend");
    }

    IEnumerable<string?> Colors => Parts.Values.SelectMany(shapes => shapes).SelectMany(shape => new[] { shape.Color, shape.Top });

    /// <summary>The colour for a name in the palette, or for rrggbb.</summary>
    public Vector3 Paint(string name, string place)
    {
        var hex = Palette.GetValueOrDefault(name, name);
        if (hex.Length != 6 || !int.TryParse(hex, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var rgb))
            throw new InvalidDataException($"{place}: '{name}' is neither in the palette nor rrggbb");
        return new Vector3(rgb >> 16 & 255, rgb >> 8 & 255, rgb & 255) / 255f;
    }

    static Dictionary<string, T> Over<T>(Dictionary<string, T> under, Dictionary<string, T> over)
    {
        var all = new Dictionary<string, T>(under);
        foreach (var (name, value) in over)
            if (value == null) all.Remove(name);
            else all[name] = value;
        return all;
    }

    static Dictionary<string, Shape[]> Joined(Dictionary<string, Shape[]> parts, string? name)
    {
        if (name == null) return parts;
        var all = new List<Shape>();
        foreach (var shapes in parts.Values) all.AddRange(shapes);
        return new() { [name] = [.. all] };
    }

    public static Dictionary<string, string> ReadPalette(string file) =>
        JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllText(file), relaxed)!;
}

/// <summary>A part to repeat, and replacements for some of its colours.</summary>
public sealed record Dye(string Part, Dictionary<string, string> Colors)
{
    public Shape Of(Shape shape) => shape with { Color = For(shape.Color), Top = shape.Top == null ? null : For(shape.Top) };

    string For(string color) => Colors.GetValueOrDefault(color, color);
}

public sealed record BonePlace(string Parent, float[] At);

/// <summary>
/// The keys of each bone: time (as a share of the length), then degrees about x, y, z. Keys for "hips.move" move the bone "hips" (metres), and those
/// for "hips.grow" change its size along x, y, z (0 keeps it, 1 doubles it, -1 leaves nothing). The movement follows a smooth curve through the keys;
/// in a loop, the curve closes by itself.
/// </summary>
public sealed record Movement
{
    public float Length { get; init; } = 1;
    public bool Loop { get; init; } = true;
    public Dictionary<string, float[][]> Keys { get; init; } = [];
    /// <summary>If set, the bones ".r" mirror what the bones ".l" do: half a length later, as in walking, or at the same time.</summary>
    public string? Mirror { get; init; }
    /// <summary>Whether these keys replace only those of the same bones in the base recipe's clip of this name, of which everything else stays.</summary>
    public bool Amends { get; init; }
}
