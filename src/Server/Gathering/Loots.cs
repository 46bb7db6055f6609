using loot;
using static Jq.ConfigGen.RuneConfig.SubTypeType;
using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>What the dead leave. Only who struck the last blow sees it, and it is his once he has picked it up.</summary>
sealed class Loots : Feature
{
    /// <summary>The client strews it around the body, the wider the more there is.</summary>
    const float Reach = 20;

    /// <summary>So long it is seen to fall and lie, before it may heal.</summary>
    const float FallSeconds = 2;

    sealed class Lying : List<(Loot Loot, DateTimeOffset Until)>;

    long lastId;

    /// <summary>Of a row in the table Loot; nothing when there is none.</summary>
    public static IReadOnlyList<ItemCount> Yield(int lootId) => ItemCount.Parse(LootConfig.GetConfig((uint)lootId)?.LootGround);

    /// <summary>False when the bag has no room.</summary>
    public static bool TryGive(Bags bags, Player player, Goods reward)
    {
        if (!bags.Fits(player, reward)) return false;
        bags.Give(player, reward);
        return true;
    }

    public override void Start()
    {
        Listen<EnemyKilled>(kill => Drop(kill.Killer, Yield(kill.Kind).Where(item => IsOfUse(kill.Killer, item)), kill.Position, kill.UnitId));
        On<LongArrayInfo>(ClientRequestId.SCENE_PICK_LOOT, (player, ids) => ids.array.ForEach(id => Pick(player, id)));
    }

    /// <summary>A card is never used up, so that one of each is all that he needs.</summary>
    bool IsOfUse(Player player, ItemCount item) => LingConfig.GetConfig((uint)item.Item) == null || Get<Bags>().Count(player, item.Item) == 0;

    /// <param name="from">The unit that it falls from; 0 for none.</param>
    public void Drop(Player owner, IEnumerable<ItemCount> items, Vector2 at, long from = 0)
    {
        var news = new LootChange { unitId = from };
        news.dropped.AddRange(items.Select(item => new Loot { id = ++lastId, itemId = item.Item, count = item.Count, ownerId = owner.Uid, x = at.X, z = at.Y }));
        foreach (var loot in news.dropped) owner.Note<Lying>().Add((loot, Now.AddSeconds(ItemDropConfig.ItemDisappearkTime)));
        if (news.dropped.Count > 0) owner.Send(ServerPushId.SYNC_LOOT, news);
    }

    void Pick(Player player, long id)
    {
        // Asked for twice, or just too late: he has been told that it is gone.
        if (player.Note<Lying>().Find(lying => lying.Loot.id == id).Loot is not { } loot) return;
        // Where he is alone, nobody is robbed by it.
        Require(!player.Place.Raid.Shared || Vector2.Distance(player.Position, new(loot.x, loot.z)) <= Reach, GATHER_DISTANCE_ERROR);
        Require(!Is(loot, Drug), ITEM_TYPE_NOT_MATCH);
        Get<Bags>().Give(player, Worth(loot));
        Remove(player, loot, player.Uid);
    }

    public override void Tick()
    {
        foreach (var player in World.Players)
            foreach (var (loot, until) in player.Note<Lying>().ToArray())
                if (until <= Now) Remove(player, loot, picker: 0);
                else if (Is(loot, Drug) && Now >= until.AddSeconds(FallSeconds - ItemDropConfig.ItemDisappearkTime)) Offer(player, loot);
    }

    /// <summary>Nobody asks for what heals: it comes to who needs it.</summary>
    void Offer(Player player, Loot loot)
    {
        var (hero, range) = (player.Hero, RuneConfig.GetConfig((uint)loot.itemId)!.PickUseRange);
        if (hero.hp <= 0 || hero.hp >= Fights.Of(player).MaxHp || Vector2.Distance(player.Position, new(loot.x, loot.z)) > range) return;
        Remove(player, loot, player.Uid);
        Get<Fights>().Heal(player, Math.Max(0, ConsumableConfig.GetConfig((uint)loot.itemId)?.Hp ?? 0) * loot.count);
    }

    static bool Is(Loot loot, RuneConfig.SubTypeType kind) => RuneConfig.GetConfig((uint)loot.itemId)?.SubType == kind;

    static Goods Worth(Loot loot) => Is(loot, Money) ? new() { Gold = loot.count } : Is(loot, Drug) ? Goods.None : Goods.Of(loot.itemId, loot.count);

    /// <summary>He takes along what he has room for, so that a lost line costs him nothing.</summary>
    public override void Leave(Player player)
    {
        foreach (var (loot, _) in player.Note<Lying>()) TryGive(Get<Bags>(), player, Worth(loot));
        player.Forget<Lying>();
    }

    static void Remove(Player owner, Loot loot, long picker)
    {
        owner.Note<Lying>().RemoveAll(lying => lying.Loot == loot);
        owner.Send(ServerPushId.SYNC_LOOT, new LootChange { unitId = picker, gone = { loot } });
    }
}
