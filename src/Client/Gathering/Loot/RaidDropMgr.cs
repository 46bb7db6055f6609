using loot;

namespace Mox.Manager;

/// <summary>What a raid drops according to a plan: not the loot of a certain enemy, but a number of items for a number of kills.</summary>
public sealed class RaidDropMgr : Singleton<RaidDropMgr>
{
    /// <summary>The class of enemies whose death doesn't count.</summary>
    const uint Uncounted = 3;

    public readonly NormalDropControl normalDrop = new();
    public readonly BossDropControl bossDrop = new();
    public readonly MoneyDropControl moneyDrop = new();
    public RaidRewardInfo? raidReward;
    uint raidId;

    public int NowPickMoney => moneyDrop.NowPickMoney;

    public void InitData(uint raidId, RaidRewardInfo? rewardInfo) => (this.raidId, raidReward) = (raidId, rewardInfo);

    /// <summary>Takes over the server's plan for the raid that the hero enters, and starts counting from zero.</summary>
    internal void Receive(DropPlan plan)
    {
        InitData(Data.CurrentRaidId, new RaidRewardInfo());
        normalDrop.Begin(plan.normal.ConvertAll(Info));
        bossDrop.Begin(plan.boss.ConvertAll(Info), plan.bossIds.ConvertAll(id => (uint)id));
        moneyDrop.Begin(plan.coins, plan.enemies, plan.coinValue, (uint)plan.coinItemId);
        // The models are loaded now, or the first item of each kind would drop late.
        foreach (var kind in plan.normal.Concat(plan.boss).Select(drop => drop.itemId).Append(plan.coinItemId).Distinct()) DropMgr.Instance.LoadPreCache((uint)kind, 1);

        static DropInfo Info(PlannedDrop drop) => new((uint)drop.itemId, drop.layer);
    }

    /// <summary>Call this once for each enemy that dies.</summary>
    public void EnmeyDie(BaseUnit enemy)
    {
        var kind = enemy.ClientData.SubType;
        if (Data.CurrentRaidId != raidId || EnemyConfig.GetConfig(kind) is { EnemyClassType: Uncounted }) return;
        if (enemy.ClientData.Camp == Data.myPlayerUnit?.ClientData.Camp) return;
        var isBoss = bossDrop.IsBoss(kind);
        if (isBoss) bossDrop.EnemyDie(enemy);
        moneyDrop.EnemyDie(enemy, isBoss);
        normalDrop.EnemyDie(enemy, isBoss);
    }

    /// <summary>Counts a coin that has reached the hero. The server doesn't know of such coins until it is told their sum.</summary>
    public void GetCoin()
    {
        moneyDrop.GetCoin();
        Data.SendData(new common.IntInfo { value = NowPickMoney }, Network.ClientRequestId.SCENE_PICK_COINS);
    }
}
