using static Jq.ConfigGen.RuneConfig.SubTypeType;
using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>
/// What dead creatures leave. Only the player whose kill it was sees it, and it is his once he has picked it up. It lies among the <see cref="Gifts"/>, and
/// waits for him while he is away.
/// </summary>
sealed class Loots : Feature
{
    /// <summary>From so many metres away a player may pick up loot. The more there is, the wider the client strews it around the body.</summary>
    const float Reach = 20;

    /// <summary>How long the player sees a healing item fall and lie, before it heals him.</summary>
    const float FallSeconds = 2;

    /// <summary>So many pieces of loot of one player may lie there. With one more, the oldest goes.</summary>
    const int Most = 200;

    /// <summary>What a row of the table Loot yields; nothing when there is no such row.</summary>
    public static IReadOnlyList<ItemCount> Yield(int lootId) => ItemCount.Parse(LootConfig.GetConfig((uint)lootId)?.LootGround);

    /// <summary>An elite that has no row of its own leaves what the ordinary kind leaves.</summary>
    static IReadOnlyList<ItemCount> Yield(EnemyKilled kill) => Yield(kill.Rank) is { Count: > 0 } own ? own : Yield(kill.Kind);

    /// <summary>Whether loot of that item lies at that point for the player.</summary>
    public bool Lies(Player owner, int item, Vector2 at) => Of(owner).Any(loot => loot.Item == item && loot.At == at);

    IEnumerable<Gift> Of(Player owner) => Get<Gifts>().In(owner.Place, owner.Uid);

    public override void Start()
    {
        Listen<EnemyKilled>(kill => Drop(kill.Killer, Yield(kill).Where(item => IsOfUse(kill.Killer, item)), kill.Position, kill.UnitId));
        Listen<HeroArrived>(arrival => Arrive(arrival.Player));
        On<LongArrayInfo>(ClientRequestId.SCENE_PICK_LOOT, (player, ids) => PickAll(player, ids.array));
    }

    /// <summary>Whether the player can use another one of the item. A shaman's card is never used up, so one of each is enough.</summary>
    bool IsOfUse(Player player, ItemCount item) => LingConfig.GetConfig((uint)item.Item) == null || Get<Bags>().Count(player, item.Item) == 0;

    /// <param name="from">The unit that the loot falls from; 0 for none.</param>
    public void Drop(Player owner, IEnumerable<ItemCount> items, Vector2 at, long from = 0)
    {
        foreach (var item in items)
        {
            // A client that fights by itself could report kills without end.
            if (Get<Gifts>().All.FindAll(loot => loot.For == owner.Uid) is { Count: >= Most } old) Get<Gifts>().Remove(old[0]);
            Get<Gifts>().Put(from, new Gift
            {
                Place = Gifts.KeyOf(owner.Place), For = owner.Uid, Item = item.Item, Count = item.Count, X = at.X, Z = at.Y, Shown = TimeIn(owner.Place),
            });
        }
    }

    /// <summary>The player gets all that he can have, wherever in his list it stands. Then he is told why he can't have the rest.</summary>
    void PickAll(Player player, List<long> ids)
    {
        Refusal? refusal = null;
        foreach (var id in ids)
        {
            try { Pick(player, id); }
            catch (Refusal why) { refusal ??= why; }
        }
        if (refusal != null) throw refusal;
    }

    void Pick(Player player, long id)
    {
        // The number may be that of a gift. If there is no such gift either, the thing has just gone, and the player's client has been told so.
        if (Of(player).FirstOrDefault(loot => loot.Id == id) is not { } loot)
        {
            Get<Gifts>().Take(player, id);
            return;
        }
        // The distance is checked only where players meet: elsewhere nobody else could want it.
        Require(!player.FightsOnServer || Vector2.Distance(player.Position, loot.At) <= Reach, GATHER_DISTANCE_ERROR);
        Require(!Is(loot, Drug), ITEM_TYPE_NOT_MATCH);
        Get<Bags>().Give(player, Worth(loot));
        Get<Gifts>().Remove(loot, player.Uid);
    }

    public override void Tick()
    {
        foreach (var player in World.Players.Where(player => player.HasArrived))
            foreach (var loot in Of(player).ToArray())
            {
                if (HasLain(ItemDropConfig.ItemDisappearkTime))
                {
                    // Nobody can pick anything up while the disk is full.
                    if (!World.IsKept) Get<Bags>().TryGive(player, Worth(loot));
                    Get<Gifts>().Remove(loot);
                }
                else if (Is(loot, Drug) && HasLain(FallSeconds)) Offer(player, loot);

                bool HasLain(float seconds) => loot.Shown?.AddSeconds(seconds) <= TimeIn(player.Place);
            }
    }

    /// <summary>Heals a player who needs it and stands near the healing item. He doesn't have to ask for it.</summary>
    void Offer(Player player, Gift loot)
    {
        var (hero, range) = (player.Hero, RuneConfig.GetConfig((uint)loot.Item)!.PickUseRange);
        if (hero.hp <= 0 || hero.hp >= Fights.Of(player).MaxHp || Vector2.Distance(player.Position, loot.At) > range) return;
        Get<Gifts>().Remove(loot, player.Uid);
        Get<Fights>().Heal(player, Math.Max(0, ConsumableConfig.GetConfig((uint)loot.Item)?.Hp ?? 0) * loot.Count);
    }

    static bool Is(Gift loot, RuneConfig.SubTypeType kind) => RuneConfig.GetConfig((uint)loot.Item)?.SubType == kind;

    static Goods Worth(Gift loot) => Is(loot, Money) ? new() { Gold = loot.Count } : Is(loot, Drug) ? Goods.None : Goods.Of(loot.Item, loot.Count);

    /// <summary>
    /// Whoever has gone to another place has taken along the loot for which his bag has room. The rest waits as long as things for anybody do. On the map he
    /// may still turn round, and finds his loot where it lay.
    /// </summary>
    void Arrive(Player player)
    {
        if (player.Raid.Id == Rules.MapId) return;
        foreach (var loot in Get<Gifts>().All.FindAll(loot => loot.For == player.Uid))
            if (loot.Place == Gifts.KeyOf(player.Place)) loot.Until = 0;
            else if (loot.Until > 0) continue;
            else if (Get<Bags>().TryGive(player, Worth(loot))) Get<Gifts>().Remove(loot);
            else loot.Until = Seconds + (int)ItemDropConfig.ToAllItemDisappearkTime;
    }

    /// <summary>When he is back, his loot lies there as long as at first, so that a lost connection costs him nothing.</summary>
    public override void Leave(Player player)
    {
        foreach (var loot in Of(player)) loot.Shown = null;
    }

    public override void AfterReady(Player player)
    {
        foreach (var loot in Of(player)) loot.Shown ??= TimeIn(player.Place);
    }
}
