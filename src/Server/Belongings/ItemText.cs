using System.Globalization;

namespace Nerrin.Server;

public sealed record ItemCount(int Item, int Count)
{
    /// <summary>Reads "1001,4;1002,2".</summary>
    public static IReadOnlyList<ItemCount> Parse(string? text) => [.. Entries(text, 2).Select(entry => new ItemCount(entry[0], entry[1]))];

    /// <summary>The entries of a list such as "1,2;3,4". Entries that are not made of <paramref name="length"/> numbers are left out.</summary>
    internal static IEnumerable<int[]> Entries(string? text, int length)
    {
        foreach (var entry in (text ?? "").Split(';'))
        {
            var parts = entry.Split(',');
            var numbers = parts.Select(Number).OfType<int>().ToArray();
            if (parts.Length == length && numbers.Length == length) yield return numbers;
        }

        static int? Number(string part) => int.TryParse(part, CultureInfo.InvariantCulture, out var number) ? number : null;
    }
}

/// <summary>
/// Works on the items of a bag or chest in the form in which they are saved and sent: "1001,4;1002,2". Entries of any other form stay as they are.
/// </summary>
static class ItemText
{
    public static int Count(string items, int item) => ItemCount.Parse(items).Where(entry => entry.Item == item).Sum(entry => entry.Count);

    /// <summary>Whether all the wanted items are there. An item that is listed twice has to be there twice.</summary>
    public static bool Holds(string items, IEnumerable<ItemCount> wanted) =>
        wanted.GroupBy(want => want.Item).All(same => Count(items, same.Key) >= same.Sum(want => (long)want.Count));

    /// <summary>Adds to an item's count, or subtracts if the count is negative. An entry that reaches 0 is removed.</summary>
    public static string Change(string items, int item, int count)
    {
        var total = Math.Min((long)Count(items, item) + count, int.MaxValue);
        var others = items.Split(';', StringSplitOptions.RemoveEmptyEntries)
            .Where(entry => ItemCount.Parse(entry) is not [var held] || held.Item != item);
        return string.Join(';', total > 0 ? others.Append(FormattableString.Invariant($"{item},{total}")) : others);
    }
}
