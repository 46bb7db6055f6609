using loot;
using static Jq.ConfigGen.RuneConfig.SubTypeType;
using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>What dead creatures leave. Only the player whose kill it was sees it, and it is his once he has picked it up.</summary>
sealed class Loots : Feature
{
    /// <summary>From so many metres away a player may pick up loot. The more there is, the wider the client strews it around the body.</summary>
    const float Reach = 20;

    /// <summary>How long the player sees a healing item fall and lie, before it heals him.</summary>
    const float FallSeconds = 2;

    /// <summary>The loot in a place, each with the time at which it disappears.</summary>
    sealed class Lying : List<(Loot Loot, DateTimeOffset Until)>
    {
        public IEnumerable<Loot> Of(Player player) => this.Select(lying => lying.Loot).Where(loot => loot.ownerId == player.Uid);
    }

    long lastId;

    public long NewId() => ++lastId;

    /// <summary>What a row of the table Loot yields; nothing when there is no such row.</summary>
    public static IReadOnlyList<ItemCount> Yield(int lootId) => ItemCount.Parse(LootConfig.GetConfig((uint)lootId)?.LootGround);

    /// <summary>An elite that has no row of its own leaves what the ordinary kind leaves.</summary>
    static IReadOnlyList<ItemCount> Yield(EnemyKilled kill) => Yield(kill.Rank) is { Count: > 0 } own ? own : Yield(kill.Kind);

    /// <summary>Whether loot of that item lies at that point for the player.</summary>
    public bool Lies(Player owner, int item, Vector2 at) => owner.Place.Note<Lying>().Of(owner).Any(loot => loot.itemId == item && new Vector2(loot.x, loot.z) == at);

    public override void Start()
    {
        PayWhatLay();
        Listen<EnemyKilled>(kill => Drop(kill.Killer, Yield(kill).Where(item => IsOfUse(kill.Killer, item)), kill.Position, kill.UnitId));
        On<LongArrayInfo>(ClientRequestId.SCENE_PICK_LOOT, (player, ids) => ids.array.ForEach(id => Pick(player, id)));
    }

    /// <summary>Whether the player can use another one of the item. A shaman's card is never used up, so one of each is enough.</summary>
    bool IsOfUse(Player player, ItemCount item) => LingConfig.GetConfig((uint)item.Item) == null || Get<Bags>().Count(player, item.Item) == 0;

    /// <param name="from">The unit that the loot falls from; 0 for none.</param>
    public void Drop(Player owner, IEnumerable<ItemCount> items, Vector2 at, long from = 0)
    {
        var news = new LootChange { unitId = from };
        news.dropped.AddRange(items.Select(item => new Loot { id = NewId(), itemId = item.Item, count = item.Count, ownerId = owner.Uid, x = at.X, z = at.Y }));
        foreach (var loot in news.dropped) owner.Place.Note<Lying>().Add((loot, TimeIn(owner.Place).AddSeconds(ItemDropConfig.ItemDisappearkTime)));
        Tell(owner, news);
    }

    /// <summary>Shows the change, unless the player looks at the map or his client still loads the place: then <see cref="AfterReady"/> shows what lies there.</summary>
    static void Tell(Player owner, LootChange news)
    {
        if (owner.IsReady && news.dropped.Count + news.gone.Count > 0) owner.Send(ServerPushId.SYNC_LOOT, news);
    }

    void Pick(Player player, long id)
    {
        // The number may be that of a gift. If there is no such gift either, the thing has just gone, and the player's client has been told so.
        if (player.Place.Note<Lying>().Of(player).FirstOrDefault(loot => loot.id == id) is not { } loot)
        {
            Get<Gifts>().Take(player, id);
            return;
        }
        // The distance is checked only where players meet: elsewhere nobody else could want it.
        Require(!player.FightsOnServer || Vector2.Distance(player.Position, new(loot.x, loot.z)) <= Reach, GATHER_DISTANCE_ERROR);
        Require(!Is(loot, Drug), ITEM_TYPE_NOT_MATCH);
        Get<Bags>().Give(player, Worth(loot));
        Remove(player, loot, player.Uid);
    }

    public override void Tick()
    {
        foreach (var player in World.Players.Where(player => player.HasArrived))
            foreach (var (loot, until) in player.Place.Note<Lying>().FindAll(lying => lying.Loot.ownerId == player.Uid))
                if (until <= TimeIn(player.Place))
                {
                    // Nobody can pick anything up while the disk is full.
                    if (!World.IsKept) Get<Bags>().TryGive(player, Worth(loot));
                    Remove(player, loot, picker: 0);
                }
                else if (Is(loot, Drug) && TimeIn(player.Place) >= until.AddSeconds(FallSeconds - ItemDropConfig.ItemDisappearkTime)) Offer(player, loot);
    }

    /// <summary>Heals a player who needs it and stands near the healing item. He doesn't have to ask for it.</summary>
    void Offer(Player player, Loot loot)
    {
        var (hero, range) = (player.Hero, RuneConfig.GetConfig((uint)loot.itemId)!.PickUseRange);
        if (hero.hp <= 0 || hero.hp >= Fights.Of(player).MaxHp || Vector2.Distance(player.Position, new(loot.x, loot.z)) > range) return;
        Remove(player, loot, player.Uid);
        Get<Fights>().Heal(player, Math.Max(0, ConsumableConfig.GetConfig((uint)loot.itemId)?.Hp ?? 0) * loot.count);
    }

    static bool Is(Loot loot, RuneConfig.SubTypeType kind) => RuneConfig.GetConfig((uint)loot.itemId)?.SubType == kind;

    static Goods Worth(Loot loot) => Is(loot, Money) ? new() { Gold = loot.count } : Is(loot, Drug) ? Goods.None : Goods.Of(loot.itemId, loot.count);

    /// <summary>
    /// Gives the players what lay there for them when the server ended, as after a lost connection. This can't wait until their places open again, since those may
    /// be closed by then.
    /// </summary>
    void PayWhatLay()
    {
        foreach (var memory in World.Saved<Memories>().Places.Values)
            foreach (var (uid, lay) in memory.Lying)
            {
                memory.Lying.Remove(uid);
                if (World.FindAccount(uid) is { } account) Bags.Owe(account, Goods.Of(lay.Items) with { Gold = lay.Gold });
            }
    }

    public override void Remember(Place place, Memory memory)
    {
        foreach (var own in place.Note<Lying>().GroupBy(lying => lying.Loot.ownerId))
        {
            var worth = own.Aggregate(Goods.None, (sum, lying) => sum + Worth(lying.Loot));
            memory.Lying[own.Key] = new Owed { Items = [.. worth.Items], Gold = worth.Gold };
        }
    }

    /// <summary>
    /// A player who leaves takes along the loot for which his bag has room, so that a lost connection costs him nothing. The rest still lies there when he is
    /// back in time.
    /// </summary>
    public override void Leave(Player player) =>
        player.Place.Note<Lying>().RemoveAll(lying => lying.Loot.ownerId == player.Uid && Get<Bags>().TryGive(player, Worth(lying.Loot)));

    /// <summary>Shows the player's loot again, since his client has forgotten it with the old scene.</summary>
    public override void AfterReady(Player player)
    {
        var news = new LootChange();
        news.dropped.AddRange(player.Place.Note<Lying>().Of(player));
        Tell(player, news);
    }

    static void Remove(Player owner, Loot loot, long picker)
    {
        owner.Place.Note<Lying>().RemoveAll(lying => lying.Loot == loot);
        Tell(owner, new LootChange { unitId = picker, gone = { loot } });
    }
}
