namespace Jq.ConfigGen;

/// <summary>What pieces of the house and furniture become, for client and server alike.</summary>
static class Upgrades
{
    /// <summary>A plan that asks for a wooden wall is content with the stone one that it has become.</summary>
    public static bool Serves(int item, int wanted)
    {
        while (wanted != item && Next(wanted) is > 0 and var next) wanted = next;
        return wanted == item;
    }

    static int Next(int item) => (int)(GeneralBuildingConfig.GetConfig(ItemConfig.GetConfig((uint)item)?.RelatedId ?? 0)?.NextLevelId ?? 0);
}
