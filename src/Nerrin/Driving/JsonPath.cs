using System;
using System.Globalization;
using System.Linq;
using System.Text.Json.Nodes;

namespace Nerrin.Driving;

/// <summary>
/// Names a value in JSON: "Hero.level", "Pieces[0].x", "Pieces[itemId=7].x" for the first piece with that itemId, "Pieces.length" for the number of
/// pieces.
/// </summary>
static class JsonPath
{
    public static JsonNode? Find(JsonNode? root, string path) =>
        path.Split(['.', '[', ']'], StringSplitOptions.RemoveEmptyEntries).Aggregate(root, Within);

    /// <summary>An object that contains only that value, under a path of plain names.</summary>
    public static JsonObject Around(string path, JsonNode? value) =>
        Enumerable.Reverse(path.Split('.')).Aggregate(value, (inner, name) => new JsonObject { [name] = inner })!.AsObject();

    static JsonNode? Within(JsonNode? node, string name) => node switch
    {
        JsonObject members => members[name] ?? (name == "length" ? members.Count : null),
        JsonArray list when name == "length" => list.Count,
        JsonArray list when int.TryParse(name, CultureInfo.InvariantCulture, out var index) => list.ElementAtOrDefault(index),
        JsonArray list when name.Split('=') is [var key, var value] => list.FirstOrDefault(entry => Within(entry, key)?.ToString() == value),
        _ => null,
    };
}
