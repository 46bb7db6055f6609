using System.Linq;
using System.Text.Json;

namespace Nerrin.Engine;

/// <summary>
/// Materials as text:
/// <code>
/// { "shader": "LitAlpha", "queue": 3000, "keywords": ["_ALPHABLEND_ON"],
///   "_Color": "ffaa00", "_MainTex": "Res/Textures/A.tex", "_RimPower": 2 }
/// </code>
/// Text is a colour or a picture's path, a number is a number, a list of up to four numbers is a vector.
/// </summary>
static class MaterialText
{
    public static Material Build(string json, string source, Func<string, Type, object?> asset)
    {
        using var document = JsonDocument.Parse(json, SceneText.Relaxed);
        var material = new Material("Lit", System.IO.Path.GetFileNameWithoutExtension(source));
        foreach (var p in document.RootElement.EnumerateObject())
            try { Set(material, p.Name, p.Value, asset); }
            catch (Exception e) when (e is FormatException or InvalidOperationException)
            {
                Log.Error($"{source}: '{p.Name}': {e.Message}");
            }
        return material;
    }

    static void Set(Material material, string name, JsonElement value, Func<string, Type, object?> asset)
    {
        switch (name)
        {
            case "shader": material.Shader = value.GetString()!; return;
            case "queue": material.Queue = value.GetInt32(); return;
            case "keywords": foreach (var k in value.EnumerateArray()) material.EnableKeyword(k.GetString()!); return;
        }
        switch (value.ValueKind)
        {
            case JsonValueKind.Number: material.Set(name, value.GetSingle()); break;
            case JsonValueKind.String when value.GetString()!.Contains('/'):
                material.Set(name, (Texture?)asset(value.GetString()!, typeof(Texture)));
                break;
            case JsonValueKind.String: material.Set(name, Color.Parse(value.GetString()!)); break;
            default:
                var n = value.EnumerateArray().Select(v => v.GetSingle()).Concat([0, 0, 0, 0]).ToArray();
                material.Set(name, new Vector4(n[0], n[1], n[2], n[3]));
                break;
        }
    }
}
