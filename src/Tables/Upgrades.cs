namespace Jq.ConfigGen;

/// <summary>What building pieces and furniture become by upgrades. Client and server go by the same rule.</summary>
static class Upgrades
{
    /// <summary>
    /// Whether an item serves where another is wanted, because that other becomes it by upgrades. So a blueprint that asks for a wooden wall
    /// accepts a stone one.
    /// </summary>
    public static bool Serves(int item, int wanted)
    {
        while (wanted != item && Next(wanted) is > 0 and var next) wanted = next;
        return wanted == item;
    }

    static int Next(int item) => (int)(GeneralBuildingConfig.GetConfig(ItemConfig.GetConfig((uint)item)?.RelatedId ?? 0)?.NextLevelId ?? 0);
}
