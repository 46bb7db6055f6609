using System.Collections.Generic;
using System.Linq;

namespace Jq.ConfigGen;

/// <summary>
/// How many pieces of furniture of one kind a player may have. Furniture that upgrades turn into the same thing is of one kind. Client and server use the same rule.
/// </summary>
static class FurnitureLimit
{
    const uint Furniture = 3;

    /// <param name="setUp">The items of the furniture that the player has set up.</param>
    /// <param name="carried">How many more of the item he has in his bag.</param>
    public static bool IsReached(int item, IEnumerable<int> setUp, int carried = 0)
    {
        if (ItemConfig.GetConfig((uint)item) is not { Categry: Furniture } row || FurnitureConfig.GetConfig(row.RelatedId) is not { MaxNum: > 0 and var most }) return false;
        var kind = Upgrades.From(item);
        return setUp.Count(other => Upgrades.From(other).Exists(kind.Contains)) + carried >= most;
    }
}
