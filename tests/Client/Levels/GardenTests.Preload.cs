using Jq.ConfigGen;
using Mox.Engine;

namespace Nerrin.Client.Tests.Levels;

public sealed partial class GardenTests
{
    /// <summary>Fails if somebody adds an enemy's mark to the level and forgets to list it among the raid's "$enemies".</summary>
    [Fact]
    public void Everything_that_the_levels_marks_lead_to_was_preloaded()
    {
        const uint WellImp = 10705202, Warden = 10705201;
        var list = PreloadRaidDataMgr.Instance.GetRaidData(Garden);
        var enemies = list.enemyModelIdDict.ToHashSet();
        var effects = list.effectIdSet.Union(LoadingDataMgr.cacheSet).ToHashSet();

        PreloadUtils.CollectSceneRes();
        // The list has been collected again: the wardens belong to the server, and have no marks.
        Assert.Equal((true, false), (list.enemyModelIdDict.ContainsKey(WellImp), list.enemyModelIdDict.ContainsKey(Warden)));
        Assert.Contains(EffectConfig.CoinFall, list.effectIdSet);
        Assert.Subset(enemies, list.enemyModelIdDict.ToHashSet());
        Assert.Subset(effects, list.effectIdSet);
    }
}
