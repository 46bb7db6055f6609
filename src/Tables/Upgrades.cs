using System.Collections.Generic;

namespace Jq.ConfigGen;

/// <summary>What building pieces and furniture become by upgrades. Client and server go by the same rule.</summary>
static class Upgrades
{
    /// <summary>
    /// Whether an item serves where another is wanted, because that other becomes it by upgrades. So a blueprint that asks for a wooden wall
    /// accepts a stone one.
    /// </summary>
    public static bool Serves(int item, int wanted) => item == wanted || From(wanted).Contains(item);

    /// <summary>The item, and all that it becomes by one upgrade after the other. Tables may lead back to where they began: then each comes once.</summary>
    public static List<int> From(int item)
    {
        List<int> all = [];
        for (; item > 0 && !all.Contains(item); item = (int)(GeneralBuildingConfig.Of(item)?.NextLevelId ?? 0)) all.Add(item);
        return all;
    }
}
