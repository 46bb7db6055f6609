using System.Linq;
using System.Text.Json;

namespace Nerrin.Engine;

/// <summary>
/// A clip written as text, for things that have no model, such as the path of a camera:
/// <code>
/// { "Camera": { "position": [[0, 0, 2, -5], [1.5, 3, 2, 0]], "rotation": [[0, 10, 0, 0], [1.5, 10, -90, 0]] } }
/// </code>
/// A name is the path of a node below the player, "" its own object. A key is seconds, then x, y, z; the last key ends the clip.
/// The keys of a "color" are red, green and blue, with which the node's materials are tinted; "offset" shifts their pictures by x and y.
/// </summary>
static class ClipText
{
    /// <summary>Reads a clip; may run on any thread. Throws when the text isn't one.</summary>
    public static Clip Build(string json, string name)
    {
        using var document = JsonDocument.Parse(json, SceneText.Relaxed);
        var clip = new Clip { Name = name };
        clip.Tracks = [.. document.RootElement.EnumerateObject().Select(node => new Track
        {
            Path = node.Name,
            Position = Read(node, "position", v => v),
            Rotation = Read(node, "rotation", Angles.FromEuler),
            Scale = Read(node, "scale", v => v),
            Color = Read(node, "color", v => v),
            Offset = Read(node, "offset", v => v),
        })];
        return clip;

        Keys<T>? Read<T>(JsonProperty node, string what, Func<Vector3, T> convert) where T : struct
        {
            if (!node.Value.TryGetProperty(what, out var list)) return null;
            var keys = list.EnumerateArray().Select(key => key.EnumerateArray().Select(n => n.GetSingle()).ToArray()).ToArray();
            if (keys.Length == 0 || keys.Any(key => key.Length != 4) || keys.Zip(keys.Skip(1)).Any(pair => pair.First[0] >= pair.Second[0]))
                throw new FormatException($"the {what} of '{node.Name}' needs keys of four numbers, at rising times");
            clip.Length = Math.Max(clip.Length, keys[^1][0]);
            return new Keys<T>([.. keys.Select(key => key[0])], [.. keys.Select(key => convert(new Vector3(key.AsSpan(1))))]);
        }
    }
}
