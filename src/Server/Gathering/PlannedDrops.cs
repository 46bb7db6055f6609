using loot;

namespace Nerrin.Server;

/// <summary>
/// Where a player is alone, every second kill yields the next thing of the raid's "LootList", and its boss the row of Loot that has the
/// raid's id. His client knows the plan and shows them falling without asking; the server counts the same kills, and puts them into the bag.
/// Which kills yield coins is the client's draw: it says what he has picked up, and is believed as far as his kills can account for it.
/// </summary>
sealed class PlannedDrops : Feature
{
    const int KillsApart = 2, EnemiesPerCoin = 3, Coin = 1821;

    /// <summary>In gold. The client makes each a tenth more or less, and rounds down.</summary>
    const float CoinValue = 4, BestCoin = CoinValue * 1.1f;

    sealed class Progress
    {
        /// <summary>By weight; and those of ordinary enemies, which may yield a coin.</summary>
        public int Kills, CoinKills;
        public int Coins, GoldGiven;
        public List<PlannedDrop> Left = [];
        /// <summary>What the first boss to fall will leave.</summary>
        public List<PlannedDrop> OfBoss = [];
        public List<int> Bosses = [];
    }

    public override void Start()
    {
        Listen<EnemyKilled>(Count);
        On<IntInfo>(ClientRequestId.SCENE_PICK_COINS, PayCoins);
    }

    void Count(EnemyKilled kill)
    {
        var progress = kill.Killer.Note<Progress>();
        var isBoss = progress.Bosses.Contains(kill.Kind);
        progress.Kills += isBoss ? (int)GameConfig.BossLootWeight : 1;
        if (isBoss)
        {
            progress.Left.AddRange(progress.OfBoss);
            progress.OfBoss.Clear();
        }
        else progress.CoinKills++;
        Settle(kill.Killer);
    }

    /// <param name="picked">All the gold of this visit so far, so that saying it twice earns nothing.</param>
    void PayCoins(Player player, IntInfo picked)
    {
        var progress = player.Note<Progress>();
        var earned = Math.Min(picked.value, Math.Min(progress.Coins, progress.CoinKills) * (int)BestCoin);
        if (earned <= progress.GoldGiven) return;
        Get<Bags>().Give(player, new Goods { Gold = earned - progress.GoldGiven });
        Gathering.ShowGain(player, Goods.Of(Coin, earned - progress.GoldGiven));
        progress.GoldGiven = earned;
    }

    public override void AfterReady(Player player)
    {
        if (player.Place.Raid.Shared || RaidConfig.GetConfig((uint)player.Place.Raid.Id) is not { LootList: [_, ..] list }) return;
        var plan = new DropPlan();
        plan.normal.AddRange(list.SelectMany((loot, i) =>
            Loots.Yield((int)loot).Select(entry => new PlannedDrop { itemId = entry.Item, layer = (i + 1) * KillsApart - 1 })));
        plan.boss.AddRange(Loots.Yield(player.Place.Raid.Id).Select(entry => new PlannedDrop { itemId = entry.Item }));
        plan.bossIds.AddRange(Bosses(player.Place.Raid.Id));
        plan.enemies = Creatures.In(player.Place).Count(dweller => dweller is Creature { Row.IsBoss: 0 });
        (plan.coins, plan.coinValue, plan.coinItemId) = (plan.enemies / EnemiesPerCoin, CoinValue, Coin);
        var progress = player.Note<Progress>();
        (progress.Left, progress.OfBoss, progress.Bosses, progress.Coins) = ([.. plan.normal], [.. plan.boss], plan.bossIds, plan.coins);
        player.Send(ServerPushId.SYNC_DROP_PLAN, plan);
    }

    public override void Leave(Player player)
    {
        Settle(player);
        player.Forget<Progress>();
    }

    static IEnumerable<int> Bosses(int raid) =>
        Creatures.Of(RaidConfig.GetConfig((uint)raid)!).Where(enemy => enemy.IsBoss > 0).SelectMany(EnemyRanks.WithElites).Select(enemy => (int)enemy.Id);

    /// <summary>What finds no room is tried again later.</summary>
    void Settle(Player player)
    {
        var progress = player.Note<Progress>();
        foreach (var due in progress.Left.FindAll(drop => drop.layer < progress.Kills))
            if (Loots.TryGive(Get<Bags>(), player, Goods.Of(due.itemId))) progress.Left.Remove(due);
    }
}
