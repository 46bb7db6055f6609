using System.Collections.Generic;
using System.Globalization;
using System.Linq;

namespace Nerrin.Server;

/// <summary>A player's items as the accounts keep them: "1001,4;1002,2". Single numbers name things of their own and stay as they are.</summary>
static class Bag
{
    public static int Count(string items, int item) => ItemCount.Parse(items).Where(entry => entry.Item == item).Sum(entry => entry.Count);

    public static bool Holds(string items, IEnumerable<ItemCount> wanted) => wanted.All(w => Count(items, w.Item) >= w.Count);

    /// <summary>A count below 0 takes away; none is left of what falls to 0.</summary>
    public static string Change(string items, int item, int count)
    {
        var total = Count(items, item) + count;
        var kept = items.Split(';').Where(entry => entry != "" && !entry.StartsWith(item.ToString(CultureInfo.InvariantCulture) + ",", System.StringComparison.Ordinal));
        return string.Join(';', total > 0 ? kept.Append(string.Create(CultureInfo.InvariantCulture, $"{item},{total}")) : kept);
    }
}
