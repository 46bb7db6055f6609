using static Jq.ConfigGen.RuneConfig.SubTypeType;
using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>
/// What dead creatures leave. Only the player who made the kill sees it, and it is his once he has picked it up. It is stored among the
/// <see cref="Gifts"/>, and waits for him while he is away.
/// </summary>
sealed class Loots : Feature
{
    /// <summary>How close a player must be to pick up loot, in metres. It is this far because the client spreads large amounts widely around the body.</summary>
    const float Reach = 20;

    /// <summary>How many seconds the player sees a healing item fall and lie there before it heals him.</summary>
    const float FallSeconds = 2;

    /// <summary>How many pieces of loot one player may have on the ground. After that, each new one replaces the oldest.</summary>
    const int Most = 200;

    /// <summary>What a row of the table Loot yields; nothing when there is no such row.</summary>
    public static IReadOnlyList<ItemCount> Yield(int lootId) => ItemCount.Parse(LootConfig.GetConfig((uint)lootId)?.LootGround);

    /// <summary>An elite that has no row of its own leaves what the ordinary kind leaves.</summary>
    static IReadOnlyList<ItemCount> Yield(EnemyKilled kill) => Yield(kill.Rank) is { Count: > 0 } own ? own : Yield(kill.Kind);

    /// <summary>Whether there is loot of that item at that point for the player.</summary>
    public bool Lies(Player owner, int item, Vector2 at) => Of(owner).Any(loot => loot.Item == item && loot.At == at);

    IEnumerable<Gift> Of(Player owner) => Get<Gifts>().In(owner.Place, owner.Uid);

    public override void Start()
    {
        Listen<EnemyKilled>(kill => Drop(kill.Killer, Yield(kill).Where(item => IsOfUse(kill.Killer, item)), kill.Position, kill.UnitId));
        Listen<HeroArrived>(arrival => Arrive(arrival.Player));
        On<LongArrayInfo>(ClientRequestId.SCENE_PICK_LOOT, (player, ids) => PickAll(player, ids.array));
    }

    /// <summary>Whether the player has any use for another one of the item. A shaman's card is never used up, so one of each is enough.</summary>
    bool IsOfUse(Player player, ItemCount item) => LingConfig.GetConfig((uint)item.Item) == null || Get<Bags>().Count(player, item.Item) == 0;

    /// <param name="from">The unit that the loot falls from; 0 for none.</param>
    public void Drop(Player owner, IEnumerable<ItemCount> items, Vector2 at, long from = 0)
    {
        foreach (var item in items)
        {
            // A client that runs its own fights could report kills without end.
            if (Get<Gifts>().All.FindAll(loot => loot.For == owner.Uid) is { Count: >= Most } old) Get<Gifts>().Remove(old[0]);
            Get<Gifts>().Put(from, new Gift
            {
                Place = Gifts.KeyOf(owner.Place), For = owner.Uid, Item = item.Item, Count = item.Count, X = at.X, Z = at.Y, Shown = TimeIn(owner.Place),
            });
        }
    }

    /// <summary>Gives the player everything on his list that he can have, and then tells him why he can't have the rest.</summary>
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
        // The number may be that of a gift. If there is no such gift either, the thing has just been taken, and the player's client has already been told.
        if (Of(player).FirstOrDefault(loot => loot.Id == id) is not { } loot)
        {
            Get<Gifts>().Take(player, id);
            return;
        }
        // The distance is checked only where players meet: elsewhere, there is nobody to compete with.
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
                    // While the disk is full, the player couldn't pick it up himself.
                    if (!World.IsKept) Get<Bags>().TryGive(player, Worth(loot));
                    Get<Gifts>().Remove(loot);
                }
                else if (Is(loot, Drug) && HasLain(FallSeconds)) Offer(player, loot);

                bool HasLain(float seconds) => loot.Shown?.AddSeconds(seconds) <= TimeIn(player.Place);
            }
    }

    /// <summary>Heals a player who needs it and is standing near the healing item. He doesn't have to pick it up.</summary>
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
    /// When a player goes to another place, he takes along any loot that fits in his bag. The rest waits as long as dropped things do. On the map he
    /// may still turn back, and then finds his loot where it was.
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

    /// <summary>Loot stays for its full time again when its owner returns, so that a lost connection costs him nothing.</summary>
    public override void Leave(Player player)
    {
        foreach (var loot in Of(player)) loot.Shown = null;
    }

    public override void AfterReady(Player player)
    {
        foreach (var loot in Of(player)) loot.Shown ??= TimeIn(player.Place);
    }
}
