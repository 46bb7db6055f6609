namespace Mox.Controller;

// Starts the tutorials that belong to steps of the guide once the player is ready for them.
partial class GuideData
{
    const int PlacingStep = 12700010, PlacedItem = 10030016, PlacingTutorial = 12800016;

    static readonly uint[] tutorialGuideCfgIdArr = [12700005, 12700006, 12700009, 12700015, 12700017];
    static readonly int[] tutorialCfgIdArr = [12800012, 12800014, 12800015, 12800017, 12800019];
    static readonly uint[] g_tutorialGuideCfgIdArr = [12700084, 12700003, 12700016, 12700018];
    static readonly int[] g_tutorialGatherCfgIdArr = [10900001, 10900259, 10900272, 10900273];
    static readonly int[] g_tutorialCfgIdArr = [12800007, 12800010, 12800018, 12800020];

    bool isInitTutorial = true;

    /// <summary>Whether the hero has reached what this tutorial is about, and is ready for it.</summary>
    public bool Teaches(int tutorial) => DueTutorial() == tutorial;

    int? DueTutorial() => guideType switch
    {
        GoalKind.Place when guideConfigId == PlacingStep && Data.CurrentRaidId == RaidConfig.Home && InBag(PlacedItem) > 0 => PlacingTutorial,
        GoalKind.Make when HasMaterials() && Array.IndexOf(tutorialGuideCfgIdArr, guideConfigId) is >= 0 and var at => tutorialCfgIdArr[at],
        GoalKind.Own or GoalKind.Gather when Array.IndexOf(g_tutorialGuideCfgIdArr, guideConfigId) is >= 0 and var at && CanGather(g_tutorialGatherCfgIdArr[at]) => g_tutorialCfgIdArr[at],
        _ => null,
    };

    /// <summary>Whether the player has the materials for the thing that the step asks him to make. Also lists these materials.</summary>
    bool HasMaterials()
    {
        var item = ItemConfig.GetConfig((uint)configId);
        if (item == null || BlueprintConfig.GetConfig(item.BluePrintId) is not { } recipe)
        {
            LogUtils.Error(item == null ? $"ItemConfig of {configId} is null" : $"ItemConfig {configId} BlueprintConfig of {item.BluePrintId} is null");
            return false;
        }
        var hasAll = true;
        for (var i = 0; i < Math.Min(recipe.Raw.Length, recipe.Num.Length); i++)
        {
            var (material, needed) = ((int)recipe.Raw[i], (int)recipe.Num[i]);
            bluePrintList.AddRange([material, needed, InBag(material)]);
            hasAll &= InBag(material) >= needed;
        }
        return hasAll;
    }

    /// <summary>Whether the hero is standing at a resource of this kind, has the right tool for it, and has room in his bag.</summary>
    static bool CanGather(int kind) =>
        GatherMgr.Instance.GetGatherResByGlobalId(GatherMgr.Instance.CurrentGatherId) is { resource.hp: > 0 } res
        && res.resource.configId == kind && res.CheckWeight(false) && res.CheckGatherCondition(false, false);
}
