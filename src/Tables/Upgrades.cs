using System.Collections.Generic;

namespace Jq.ConfigGen;

/// <summary>What building pieces and furniture turn into when upgraded. Client and server use the same rule.</summary>
static class Upgrades
{
    /// <summary>
    /// Whether an item will do where another is wanted, because upgrades turn that other one into it. For example, a blueprint that asks for a
    /// wooden wall accepts a stone one.
    /// </summary>
    public static bool Serves(int item, int wanted) => item == wanted || From(wanted).Contains(item);

    /// <summary>The item, and everything that successive upgrades turn it into. If the tables lead back to the start, each is still listed only once.</summary>
    public static List<int> From(int item)
    {
        List<int> all = [];
        for (; item > 0 && !all.Contains(item); item = (int)(GeneralBuildingConfig.Of(item)?.NextLevelId ?? 0)) all.Add(item);
        return all;
    }
}
