using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>What a player earned while the disk was full, or what didn't fit in his bag afterwards.</summary>
sealed class Owed
{
    public List<ItemCount> Items { get; set; } = [];
    public long Gold { get; set; }
}

/// <summary>
/// Takes every price and gives every reward, always in full or not at all. Equipment is named by its item like anything else: a reward creates new
/// pieces, and a price takes the most worn ones from the bag.
/// </summary>
sealed class Bags : Feature
{
    public const uint EquipmentCategory = 2;

    /// <summary>The number that stands for the bag in requests that name a store.</summary>
    public const int OwnBag = 0;

    /// <summary>In a request to throw something away: drop it on the ground instead of destroying it.</summary>
    const int LayDown = 1;

    public override void Start()
    {
        On<UseItemReq>(ClientRequestId.DELETE_ITEM, ThrowAway);
        Listen<SavingChanged>(_ =>
        {
            foreach (var player in World.Players.Where(player => player.IsReady)) AfterReady(player);
        });
    }

    public override void AfterReady(Player player)
    {
        var owed = player.Account.Saved<Owed>();
        if (!World.IsKept || owed is { Items.Count: 0, Gold: 0 }) return;
        Give(player, new Goods { Gold = owed.Gold });
        (owed.Gold, owed.Items) = (0, owed.Items.FindAll(item => !TryGive(player, Goods.Of(item.Item, item.Count))));
    }

    public override void FillLogin(Player player, LoginResponse reply)
    {
        var bag = Of(player);
        reply.userHeroBag = new UserItemsResp { items = bag.Items };
        reply.userEquipment.AddRange(bag.Pieces);
        reply.profile!.freeGold = bag.FreeGold;
        reply.profile.paidGold = bag.PaidGold;
    }

    public static Bag Of(Player player) => player.Account.Saved<Bag>();

    /// <summary>How many of an item are in the bag, not counting what the hero is wearing.</summary>
    public int Count(Player player, int item) => ItemText.Count(Of(player).Items, item) + Of(player).Loose().Count(piece => piece.itemId == item);

    /// <summary>Refuses the request unless the trade can be made. Changes nothing.</summary>
    public void Check(Player player, Goods price, Goods? reward = null)
    {
        var bag = Of(player);
        Require(price.IsSound && reward?.IsSound != false, INVALID_REQUEST_DATA);
        Require(price.Items.GroupBy(want => want.Item).All(same => Count(player, same.Key) >= same.Sum(want => (long)want.Count)), ITEM_NOT_ENOUGH);
        Require(bag.FreeGold + bag.PaidGold >= price.Gold, GOLD_NOT_ENOUGH);
        // Anything bought with gold now could be lost as well.
        Require(World.IsKept || price.Gold == 0 && reward?.IsNothing != false, Refusals.NotKept);
        Require(Fits(player, reward ?? Goods.None, price), WEIGHT_NOT_ENOUGH);
    }

    /// <summary>Whether the bag has room for the reward once the price has been taken out. A reward that needs no new slot fits even into an overfull bag.</summary>
    public bool Fits(Player player, Goods reward, Goods? price = null)
    {
        // While the disk is full, nothing can be saved, so rewards stay where they are.
        if (!World.IsKept && !reward.IsNothing) return false;
        var after = SlotsTaken(player, [.. reward.Items, .. (price?.Items ?? []).Select(entry => entry with { Count = -entry.Count })]);
        return after <= SlotsTaken(player) || after <= Slots(player.Hero) + RoomOnceWorn(player, reward);
    }

    /// <summary>How many slots a backpack in the reward will add once it is worn. This lets it into a full bag, but only one backpack at a time.</summary>
    static long RoomOnceWorn(Player player, Goods reward)
    {
        var bag = Of(player);
        if (bag.Loose().Any(piece => Room(piece.itemId) > 0)) return 0;
        return reward.Items.Select(entry => Room(entry.Item) - Room(Worn(entry.Item))).Append(0).Max() / GameConfig.StandardWeight;

        static long Room(int item) => Outfit.Row(item)?.Weight ?? 0;
        int Worn(int item) => bag.Piece(Outfit.At(player.Hero, (int)(ItemConfig.GetConfig((uint)item)?.Type ?? 0)))?.itemId ?? 0;
    }

    /// <summary>How many slots the bag's contents take: one for each stack, piece of equipment and blueprint.</summary>
    public long SlotsTaken(Player player, params IEnumerable<ItemCount> changes) => SlotsTaken(Of(player), changes);

    public long SlotsTaken(Bag bag, params IEnumerable<ItemCount> changes) =>
        ItemCount.Entries(bag.Items, 1).Count() + ItemCount.Parse(bag.Items).Concat(changes)
            .GroupBy(entry => entry.Item)
            .Sum(same => Row(same.Key) is { } row ? (long)Math.Ceiling(same.Sum(entry => (double)entry.Count) / StackSize(row)) : 0);

    /// <summary>How many slots the hero's bag has, with the backpack and anything else he is wearing.</summary>
    public static long Slots(UserHero hero) => (Jobs.AtLevel(hero, job => job.Weight) + Outfit.Sum(hero, row => row.Weight)) / GameConfig.StandardWeight;

    /// <summary>How many of an item the hero's bag could hold if nothing else were in it.</summary>
    public long Most(Player player, int item) => Row(item) is { } row ? Slots(player.Hero) * StackSize(row) : long.MaxValue;

    public void Pay(Player player, Goods price) => Trade(player, price, Goods.None);

    public void Give(Player player, Goods reward) => Trade(player, Goods.None, reward);

    /// <summary>
    /// Gives the player something that he has earned, if his bag has room. While the disk is full this always succeeds, and he gets it once the disk works again.
    /// </summary>
    public bool TryGive(Player player, Goods reward)
    {
        if (!World.IsKept)
        {
            Owe(player.Account, reward);
            return true;
        }
        if (!Fits(player, reward)) return false;
        Give(player, reward);
        return true;
    }

    /// <summary>Gives items and gold to a player the next time his client shows a place, or as soon as he has room after that.</summary>
    public static void Owe(Account account, Goods reward)
    {
        var owed = account.Saved<Owed>();
        owed.Items.AddRange(reward.Items);
        owed.Gold += reward.Gold;
    }

    /// <summary>Checks the trade, makes it, and tells the client.</summary>
    /// <param name="usedItem">A supply that has just been used up. The client starts its cool-down.</param>
    public void Trade(Player player, Goods price, Goods reward, int usedItem = 0)
    {
        Check(player, price, reward);
        var bag = Of(player);
        var before = bag.Pieces.ToArray();
        Change(player.Account, price, reward);
        if (reward.Items.Any(entry => IsPlan(entry.Item))) Drawings.Tell(player);
        if (price.Items.Count + reward.Items.Count > 0) Tell(player, made: bag.Pieces.Except(before), gone: before.Except(bag.Pieces), usedItem);
        if (price.Gold + reward.Gold + reward.PaidGold > 0)
            player.Send(ServerPushId.GOLD_INFO_PUSH, new UserGoldResp { freeGold = bag.FreeGold, paidGold = bag.PaidGold });
        Get<Heroes>().GainExp(player, reward.Exp);
    }

    /// <summary>Gives items and gold to an account whose player isn't logged in, as in <see cref="Feature.Welcome"/>.</summary>
    public void Give(Account account, Goods reward) => Change(account, Goods.None, reward);

    /// <summary>
    /// Sends the bag's new contents. New pieces are sent first and removed ones last, since the client must know every piece that the bag's text names.
    /// </summary>
    public static void Tell(Player player, IEnumerable<UserEquipment>? made = null, IEnumerable<UserEquipment>? gone = null, int usedItem = 0)
    {
        var added = new EquipmentAddResp();
        added.addEquipmentList.AddRange(made ?? []);
        var removed = new EquipmentRemoveResp();
        removed.equipIdList.AddRange((gone ?? []).Select(piece => piece.equipId));
        if (added.addEquipmentList.Count > 0) player.Send(ServerPushId.EQUIPMENT_ADD, added);
        player.Send(ServerPushId.USER_BAG_INFO, new UserItemsResp { items = Of(player).Items, useItemId = usedItem });
        if (removed.equipIdList.Count > 0) player.Send(ServerPushId.EQUIPMENT_REMOVE, removed);
    }

    void Change(Account account, Goods price, Goods reward)
    {
        var bag = account.Saved<Bag>();
        foreach (var (item, count) in price.Items)
        {
            var pieces = bag.Loose().Where(piece => piece.itemId == item).Take(count).ToList();
            pieces.ForEach(bag.Destroy);
            bag.Items = ItemText.Change(bag.Items, item, pieces.Count - count);
        }
        foreach (var (item, count) in reward.Items)
        {
            if (IsPlan(item)) Drawings.Give(account, item, count);
            else if (Row(item) is not { Categry: EquipmentCategory }) bag.Items = ItemText.Change(bag.Items, item, count);
            else for (var i = 0; i < count; i++) bag.PutIn(bag.Make(item, Outfit.Durability(item) - reward.Wear).equipId);
        }
        var free = Math.Min(price.Gold, bag.FreeGold);
        bag.FreeGold += reward.Gold - free;
        bag.PaidGold += reward.PaidGold - (price.Gold - free);
    }

    /// <summary>
    /// Destroys something or drops it on the ground. A request names equipment by the piece's own id, and then holds the equipment
    /// category in place of the hero's id.
    /// </summary>
    void ThrowAway(Player player, UseItemReq request)
    {
        Require(request is { itemSource: OwnBag, item: [{ itemCount: > 0 }] }, INVALID_REQUEST_DATA);
        var (bag, id) = (Of(player), request.item[0].itemId);
        var piece = bag.Loose().FirstOrDefault(loose => loose.equipId == id);
        // Equipment named only by its item is refused: a worn piece would become new on the ground.
        Require(piece != null || request.heroId != EquipmentCategory && Row(id) is not { Categry: EquipmentCategory }, EQUIP_NOT_EXIST);
        Require(Row(piece?.itemId ?? id)?.CanDeleted != false, INVALID_OPERATION);
        if (request.optType == LayDown) Get<Gifts>().Check(player);
        var goods = piece == null ? Goods.Of(request.item) : Goods.Of(piece.itemId) with { Wear = Outfit.Durability(piece.itemId) - piece.durability };
        if (piece == null) Pay(player, goods);
        else
        {
            bag.Destroy(piece);
            Tell(player, gone: [piece]);
        }
        if (request.optType == LayDown) Get<Gifts>().Lay(player, goods);
    }

    bool IsPlan(int item) => Row(item) is { Categry: Drawings.Category };

    /// <summary>The item's row. Null in a test's world without tables, where items weigh nothing.</summary>
    ItemConfig? Row(int item) => Rules.Folder == null ? null : ItemConfig.GetConfig((uint)item);

    static int StackSize(ItemConfig row) => row.Categry == EquipmentCategory ? 1 : row.StackNum < 1 ? int.MaxValue : row.StackNum;
}
