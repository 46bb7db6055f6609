using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>The hero has eaten, drunk or otherwise used up one of that item.</summary>
sealed record ItemUsed(Player Player, int Item);

/// <summary>Eating and drinking from the bag.</summary>
sealed class Supplies : Feature
{
    const uint CommonCategory = 1, SupplyType = 2;

    /// <summary>The id under which the cool-down shared by all supplies is kept.</summary>
    const int AllItems = 0;

    /// <summary>
    /// The share of a cool-down that the server insists on. It is less than all of it, since clients count in frames, which don't keep exact time.
    /// </summary>
    const double ShareOfCooldown = 0.8;

    sealed class ReadyAt : Dictionary<int, DateTimeOffset>;

    public override void Start()
    {
        On<UseItemReq>(ClientRequestId.USE_ITEM, (player, request) =>
        {
            if (request.optType == Vehicles.Pack) Get<Vehicles>().Refuel(player, request.itemSource);
            else if (request.itemSource == PetCare.Store) PetCare.Feed(player);
            else Use(player, request);
        });
        On<IntArrayInfo>(ClientRequestId.SCENE_FEED_RIVAL, FeedRival);
    }

    /// <summary>The item's row in the table of supplies; null if the item isn't one.</summary>
    public static ConsumableConfig? Row(int item) =>
        ItemConfig.GetConfig((uint)item) is { Categry: CommonCategory, Type: SupplyType } row ? ConsumableConfig.GetConfig(row.RelatedId) : null;

    /// <summary>Heals a stranger who has eaten something. The player's client controls the stranger, and reports the meal.</summary>
    static void FeedRival(Player player, IntArrayInfo request)
    {
        var (stranger, supply) = request.array is [var id, var item] ? (Fights.Find(player.Place, id) as Creature, Row(item)) : default;
        Require(!player.FightsOnServer && stranger is { IsAlive: true } && Strangers.Is(stranger.Row) && supply != null, INVALID_REQUEST_DATA);
        stranger.Hp = Math.Min(stranger.Hp + supply.Hp, stranger.Row.Hp);
    }

    void Use(Player player, UseItemReq request)
    {
        Require(request is { itemSource: Bags.OwnBag, item: [{ itemCount: 1 }] }, INVALID_REQUEST_DATA);
        var (hero, item, ready) = (player.Hero, request.item[0].itemId, player.Account.Note<ReadyAt>());
        var supply = Row(item) ?? throw new Refusal(ITEM_TYPE_NOT_MATCH);
        Require(hero.hp > 0, HERO_IS_DEAD);
        Require(Now >= ready.GetValueOrDefault(item) && Now >= ready.GetValueOrDefault(AllItems), INVALID_STATE);
        var leftOver = supply.ProductId == 0 ? Goods.None : Goods.Of((int)supply.ProductId, Math.Max(1, (int)supply.ProductNum));
        Get<Bags>().Trade(player, Goods.Of(item), leftOver with { Gold = supply.Diamond }, usedItem: item);

        ready[item] = Now.AddSeconds(supply.Cooldown * ShareOfCooldown);
        ready[AllItems] = Now.AddSeconds(supply.PublicCooldown * ShareOfCooldown);
        Needs.Change(hero, supply.Hunger, supply.Thirst);
        Get<Energy>().Refresh(player, supply.Energy);
        Get<Fights>().Heal(player, Math.Max(0, supply.Hp));
        if (supply.Hp < 0) Get<Fights>().Harm(player, -supply.Hp);
        Announce(new ItemUsed(player, item));
    }
}
