using loot;

namespace Nerrin.Server;

/// <summary>
/// What the player in a place has killed and received so far. It is noted on the place, which outlives a lost connection and a restart of the server.
/// </summary>
sealed class DropProgress
{
    /// <summary>The number of all kills, in which a boss counts as several, and the number of ordinary enemies killed, each of which may yield a coin.</summary>
    public int Kills, CoinKills;
    public int Coins, GoldGiven;
    public bool HasBegun;
    public List<PlannedDrop> Left = [];
    /// <summary>What the first boss to die will leave.</summary>
    public List<PlannedDrop> OfBoss = [];
    public List<int> Bosses = [];
}

/// <summary>
/// Gives the loot of a place where a player is alone. Every second kill yields the next thing in the raid's "LootList", and the raid's boss yields
/// the row of the table Loot that has the raid's id. The client knows this plan, and shows things dropping without asking. The server counts the same
/// kills, and puts the things into the bag, or on the ground if the bag is full. Only the client decides which kills yield coins: it says how much
/// the player has picked up, and is believed as far as his kills can account for it.
/// </summary>
sealed class PlannedDrops : Feature
{
    const int KillsApart = 2, EnemiesPerCoin = 3, Coin = 1821;

    /// <summary>How much gold a coin is worth. The client varies that by up to a tenth for each coin, and rounds down.</summary>
    const float CoinValue = 4, BestCoin = CoinValue * 1.1f;

    public override void Start()
    {
        Listen<EnemyKilled>(Count);
        On<IntInfo>(ClientRequestId.SCENE_PICK_COINS, PayCoins);
    }

    public override void Open(Place place)
    {
        if (place.Memory?.Drops is not { HasBegun: true } progress) return;
        place.Note(progress);
        World.FindAccount(place.Owner)?.Note(progress);
    }

    public override void Remember(Place place, Memory memory) => memory.Drops = place.Note<DropProgress>();

    void Count(EnemyKilled kill)
    {
        var progress = kill.Killer.Place.Note<DropProgress>();
        var isBoss = progress.Bosses.Contains(kill.Kind);
        progress.Kills += isBoss ? (int)GameConfig.BossLootWeight : 1;
        if (isBoss)
        {
            progress.Left.AddRange(progress.OfBoss);
            progress.OfBoss.Clear();
        }
        else progress.CoinKills++;
        foreach (var due in progress.Left.FindAll(drop => drop.layer < progress.Kills))
        {
            progress.Left.Remove(due);
            if (!Get<Bags>().TryGive(kill.Killer, Goods.Of(due.itemId))) Get<Loots>().Drop(kill.Killer, [new(due.itemId, 1)], kill.Position, kill.UnitId);
        }
    }

    /// <summary>
    /// Pays for coins by the last plan that the client got. When the client hears that the hero has left, it picks up the coins that are still on the ground.
    /// </summary>
    /// <param name="picked">All the gold that the player has picked up since his client got the plan. Because it is a total, a request that is
    /// sent twice earns nothing.</param>
    void PayCoins(Player player, IntInfo picked)
    {
        var progress = player.Account.Note<DropProgress>();
        var earned = Math.Min(picked.value, Math.Min(progress.Coins, progress.CoinKills) * (int)BestCoin);
        if (earned <= progress.GoldGiven) return;
        Get<Bags>().Give(player, new Goods { Gold = earned - progress.GoldGiven });
        Gathering.ShowGain(player, Goods.Of(Coin, earned - progress.GoldGiven));
        progress.GoldGiven = earned;
    }

    public override void AfterReady(Player player)
    {
        if (player.FightsOnServer || RaidConfig.GetConfig((uint)player.Raid.Id) is not { LootList: [_, ..] list }) return;
        var progress = player.Place.Note<DropProgress>();
        player.Account.Note(progress);
        var enemies = Creatures.In(player.Place).Count(dweller => dweller is Creature { Row.IsBoss: 0, IsAlive: true });
        if (!progress.HasBegun) Begin();
        else Resume();

        var plan = new DropPlan { enemies = enemies, coins = progress.Coins, coinValue = CoinValue, coinItemId = Coin };
        plan.normal.AddRange(progress.Left);
        plan.boss.AddRange(progress.OfBoss);
        plan.bossIds.AddRange(progress.Bosses);
        player.Send(ServerPushId.SYNC_DROP_PLAN, plan);

        void Begin()
        {
            progress.HasBegun = true;
            progress.Left.AddRange(list.SelectMany((loot, i) =>
                Loots.Yield((int)loot).Select(entry => new PlannedDrop { itemId = entry.Item, layer = (i + 1) * KillsApart - 1 })));
            progress.OfBoss.AddRange(Loots.Yield(player.Raid.Id).Select(entry => new PlannedDrop { itemId = entry.Item }));
            progress.Bosses.AddRange(Bosses(player.Raid.Id));
            progress.Coins = enemies / EnemiesPerCoin;
        }

        // The client starts counting kills at 0 whenever it gets the plan, so it is sent only the part that is still to come.
        void Resume()
        {
            progress.Left.ForEach(drop => drop.layer -= progress.Kills);
            // A coin that has been partly paid out is gone.
            progress.Coins -= (int)MathF.Ceiling(progress.GoldGiven / CoinValue);
            progress.Kills = progress.CoinKills = progress.GoldGiven = 0;
        }
    }

    static IEnumerable<int> Bosses(int raid) =>
        Creatures.Of(RaidConfig.GetConfig((uint)raid)!).Where(enemy => enemy.IsBoss > 0).SelectMany(EnemyRanks.WithElites).Select(enemy => (int)enemy.Id);
}
