namespace Mox.Utils;

/// <summary>Lists of items in the tables: "1001,4;1002,2" is four of item 1001 and two of 1002.</summary>
public static class ItemCounts
{
    static readonly Dictionary<string, KeyValuePair<int, int>[]> known = [];

    /// <summary>The items in the order of the text, each with its count. Anything that isn't a pair of numbers is left out.</summary>
    public static IReadOnlyList<KeyValuePair<int, int>> Parse(string? text)
    {
        if (string.IsNullOrEmpty(text)) return [];
        if (known.TryGetValue(text, out var items)) return items;
        var found = new List<KeyValuePair<int, int>>();
        foreach (var part in text.Split(';'))
            if (part.Split(',') is [var item, var count] && Number(item) is { } id && Number(count) is { } n) found.Add(new(id, n));
        return known[text] = [.. found];
    }

    public static Dictionary<int, int> Sum(IEnumerable<KeyValuePair<int, int>> items) =>
        items.AggregateBy(item => item.Key, 0, (sum, item) => sum + item.Value).ToDictionary();

    static int? Number(string text) => int.TryParse(text.Trim(), NumberStyles.None, CultureInfo.InvariantCulture, out var n) ? n : null;
}
