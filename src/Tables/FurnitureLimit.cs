using System.Collections.Generic;
using System.Linq;

namespace Jq.ConfigGen;

/// <summary>
/// How many pieces of furniture of one kind a player may have. What becomes the same thing by upgrades is of one kind. Client and server go by the same
/// rule.
/// </summary>
static class FurnitureLimit
{
    const uint Furniture = 3;

    /// <param name="setUp">The items of the furniture that the player has set up.</param>
    /// <param name="carried">How many more of the item he has in his bag.</param>
    public static bool IsReached(int item, IEnumerable<int> setUp, int carried = 0) =>
        Row(item) is { MaxNum: > 0 and var most } && setUp.Count(other => Last(other) == Last(item)) + carried >= most;

    /// <summary>The item that the furniture becomes by its last upgrade.</summary>
    static int Last(int item) => Row(item) is { NextLevelId: > 0 and var next } ? Last((int)next) : item;

    static FurnitureConfig? Row(int item) => ItemConfig.GetConfig((uint)item) is { Categry: Furniture } row ? FurnitureConfig.GetConfig(row.RelatedId) : null;
}
