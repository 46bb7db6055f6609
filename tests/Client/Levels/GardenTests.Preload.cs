using Jq.ConfigGen;
using Mox.Engine;

namespace Nerrin.Client.Tests.Levels;

public sealed partial class GardenTests
{
    /// <summary>Fails for who sets an enemy's mark into the level and forgets it among the raid's "$enemies".</summary>
    [Fact]
    public void All_that_the_marks_of_the_level_lead_to_was_loaded_ahead()
    {
        const uint WellImp = 10705202, Warden = 10705201;
        var list = PreloadRaidDataMgr.Instance.GetRaidData(Garden);
        var enemies = list.enemyModelIdDict.ToHashSet();
        var effects = list.effectIdSet.Union(LoadingDataMgr.cacheSet).ToHashSet();

        PreloadUtils.CollectSceneRes();
        // Made anew: the wardens are the server's, and have no marks.
        Assert.Equal((true, false), (list.enemyModelIdDict.ContainsKey(WellImp), list.enemyModelIdDict.ContainsKey(Warden)));
        Assert.Contains(EffectConfig.CoinFall, list.effectIdSet);
        Assert.Subset(enemies, list.enemyModelIdDict.ToHashSet());
        Assert.Subset(effects, list.effectIdSet);
    }
}
