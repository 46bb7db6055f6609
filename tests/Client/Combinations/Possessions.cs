using System.Globalization;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Nerrin.Client.Tests.Combinations;

/// <summary>Everything that an account owns, wherever it is: how many of each item.</summary>
static partial class Possessions
{
    /// <summary>Those of these items that the hero is carrying stay where he dies in the wild.</summary>
    static readonly string[] materials = ["1001", "1702"];

    public static Dictionary<string, int> Of(PlayedGame game) => In(game.Account("Saved")!);

    /// <param name="saved">What the server saves of an account.</param>
    public static Dictionary<string, int> In(JsonNode saved)
    {
        var all = new Dictionary<string, int>();
        foreach (var place in (string[])["Bag", "Stored", "Kennel", "Garage", "House", "Remains"]) Count(saved[place], all);
        return all;
    }

    static void Count(JsonNode? node, Dictionary<string, int> all)
    {
        if (node is JsonArray list) foreach (var entry in list) Count(entry, all);
        if (node is JsonObject members) foreach (var (name, value) in members)
        {
            if (name is "itemId" or "FreeGold" && value is JsonValue number) Add(name == "itemId" ? $"{number}" : "gold", name == "itemId" ? 1 : (int)number);
            else Count(value, all);
        }
        if (node is JsonValue plain && plain.TryGetValue<string>(out var text))
            foreach (Match item in Stack().Matches(text)) Add(item.Groups[1].Value, int.Parse(item.Groups[2].Value, CultureInfo.InvariantCulture));

        void Add(string item, int count) => all[item] = all.GetValueOrDefault(item) + count;
    }

    /// <summary>What the player no longer has, without having received anything for it.</summary>
    public static string Missing(Dictionary<string, int> before, Dictionary<string, int> after, bool hasDied) => after.Any(item => item.Value > before.GetValueOrDefault(item.Key)) ? ""
        : string.Join(" and ", from item in before where after.GetValueOrDefault(item.Key) < item.Value && !(hasDied && materials.Contains(item.Key)) select $"{item.Value - after.GetValueOrDefault(item.Key)} of {item.Key}");

    [GeneratedRegex(@"(?<=^|;)(\d+),(\d+)")]
    private static partial Regex Stack();
}
