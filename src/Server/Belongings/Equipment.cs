using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>The hero has put on a piece of equipment, or chosen his food.</summary>
sealed record Equipped(Player Player, int Item, int Position);

/// <summary>Clears the food slot of older accounts. Their first food was put there without asking, and Q went back to it whenever they found some.</summary>
sealed class FirstFood : Feature
{
    public override void Welcome(Account account)
    {
        var food = Goods.Parse(Jobs.Of(account.Hero).BornItems).Items.Select(gift => gift.Item).FirstOrDefault(item => Supplies.Row(item) != null);
        if (account.Hero.equipSlot8 == food) account.Hero.equipSlot8 = 0;
    }
}

/// <summary>
/// Lets heroes put equipment on and take it off, and wears it down. These requests have no reply of their own: the client is sent its changed bag and hero instead.
/// </summary>
sealed class Equipment : Feature
{
    public override void Start()
    {
        On<EquipReq>(ClientRequestId.PUTON_EQUIPMENT, PutOn);
        On<EquipReq>(ClientRequestId.TAKEOFF_EQUIPMENT, TakeOff);
        On<EquipReq>(ClientRequestId.SWAP_EQUIPMENT, Swap);
        Listen<BlowDealt>(blow => WearInFight(blow.Player, BlowCost.OfAttacker(blow.Skill)));
        Listen<BlowTaken>(blow => WearInFight(blow.Player, BlowCost.OfVictim(blow.Skill)));
    }

    /// <summary>Gives the new hero the clothes and items that his job starts with.</summary>
    public override void Welcome(Account account)
    {
        var (hero, job) = (account.Hero, Jobs.Of(account.Hero));
        string?[] worn = [job.BornEquip1, job.BornEquip2, job.BornEquip3, job.BornEquip4, job.BornEquip5, job.BornEquip6, job.BornEquip7];
        for (var position = Outfit.Hat; position <= Outfit.SecondWeapon; position++)
            if (ItemCount.Parse(worn[position - 1]) is [var (item, _)] && Outfit.Fits(item, position) && Outfit.At(hero, position) == 0)
                Outfit.Set(hero, position, account.Saved<Bag>().Make(item, Outfit.Durability(item)));
        Get<Bags>().Give(account, Goods.Parse(job.BornItems));
    }

    /// <summary>Whether the hero wears the item or has it in his bag.</summary>
    public bool Has(Player player, int item) => Find(player, item) != null;

    /// <summary>The piece of that item that the hero would use: the one he is wearing, or else the most worn one in the bag.</summary>
    public UserEquipment? Find(Player player, int item) => All(player, item).FirstOrDefault();

    /// <summary>All pieces of that item that the hero wears or carries.</summary>
    public IEnumerable<UserEquipment> All(Player player, int item) =>
        Worn(player).Concat(Bags.Of(player).Loose()).Where(piece => piece.itemId == item);

    /// <summary>Wears down a tool after one use.</summary>
    public void Wear(Player player, int item)
    {
        if (Find(player, item) is { } tool) Wear(player, [tool], 1, isNews: true);
    }

    /// <summary>
    /// Wears equipment down after a blow. Where the hero is alone, his client has already done this and told the player what broke, so
    /// the server only keeps up with it.
    /// </summary>
    void WearInFight(Player player, BlowCost cost) => Wear(player, Worn(player, cost.From, cost.To), cost.Loss, isNews: player.FightsOnServer);

    public static UserEquipment[] Worn(Player player, int from = Outfit.Hat, int to = Outfit.SecondWeapon) =>
        [.. Enumerable.Range(from, to - from + 1).Select(position => Bags.Of(player).Piece(Outfit.At(player.Hero, position))).OfType<UserEquipment>()];

    void Wear(Player player, UserEquipment[] pieces, int loss, bool isNews)
    {
        var broken = new List<UserEquipment>();
        foreach (var piece in pieces.Where(piece => loss > 0 && BlowCost.Wears(piece.itemId)))
        {
            piece.durability -= loss;
            if (piece.durability > 0) player.Send(ServerPushId.EQUIPMENT_SINGLE_INFO, piece);
            else broken.Add(piece);
        }
        if (broken.Count > 0) Break(player, broken, isNews);
    }

    void Break(Player player, List<UserEquipment> pieces, bool isNews)
    {
        var notice = new EquipBrokenInfo { playerId = player.Uid };
        foreach (var piece in pieces)
        {
            Outfit.Set(player.Hero, Outfit.PositionOf(player.Hero, piece), null);
            Bags.Of(player).Destroy(piece);
            notice.equipItemIdList.Add(piece.itemId);
        }
        Show(player, ServerPushId.EQUIPMENT_TAKEOFF);
        if (isNews) player.Place.Tell(ServerPushId.EQUIPMENT_BROKEN, notice);
        Bags.Tell(player, gone: pieces);
    }

    void PutOn(Player player, EquipReq request)
    {
        RequireAble(player, request);
        Require(request.itemSource == Bags.OwnBag, INVALID_REQUEST_DATA);
        var item = request.equipmentId;
        if (request.position == Outfit.Food)
        {
            Require(Supplies.Row(item) != null, ITEM_TYPE_NOT_MATCH);
            Require(Get<Bags>().Count(player, item) > 0, ITEM_NOT_ENOUGH);
            player.Hero.equipSlot8 = item;
        }
        else
        {
            var piece = Bags.Of(player).Piece(request.equipmentId) ?? throw new Refusal(EQUIP_NOT_EXIST);
            Require(Outfit.PositionOf(player.Hero, piece) == 0, EQUIP_ALREADY_USED);
            Require(Bags.Of(player).Loose().Contains(piece), EQUIP_NOT_EXIST);
            Require(Outfit.Fits(item = piece.itemId, request.position), ITEM_TYPE_NOT_MATCH);
            Exchange(player, request.position, piece);
        }
        Show(player, ServerPushId.EQUIPMENT_PUTON);
        Announce(new Equipped(player, item, request.position));
    }

    void TakeOff(Player player, EquipReq request)
    {
        RequireAble(player, request);
        Require(request.equipmentId != 0 && Outfit.At(player.Hero, request.position) == request.equipmentId, EQUIP_NOT_EXIST);
        if (request.position == Outfit.Food) player.Hero.equipSlot8 = 0;
        else Exchange(player, request.position, null);
        Show(player, ServerPushId.EQUIPMENT_TAKEOFF);
    }

    /// <summary>Swaps the hero's two weapons. The request names the second one, so that a request that is sent twice doesn't swap them back.</summary>
    void Swap(Player player, EquipReq request)
    {
        RequireAble(player, request);
        var (hero, bag) = (player.Hero, Bags.Of(player));
        Require(request.equipmentId == hero.equipSlot7, EQUIP_ALREADY_USED);
        var (first, second) = (bag.Piece(hero.equipSlot6), bag.Piece(hero.equipSlot7));
        Outfit.Set(hero, Outfit.Weapon, second);
        Outfit.Set(hero, Outfit.SecondWeapon, first);
        Show(player, ServerPushId.EQUIPMENT_SWAP);
    }

    static void RequireAble(Player player, EquipReq request)
    {
        Require(request.heroId == player.Hero.heroId, HERO_NOT_EXIST);
        Require(player.Hero.hp > 0, HERO_IS_DEAD);
    }

    /// <summary>
    /// Puts on a piece of equipment, or nothing, and puts what was worn there into the bag. A backpack can be taken off only if everything, including
    /// the backpack, still fits without the slots that it added.
    /// </summary>
    void Exchange(Player player, int position, UserEquipment? piece)
    {
        var bag = Bags.Of(player);
        var old = bag.Piece(Outfit.At(player.Hero, position));
        var dressed = ProtoBuf.Serializer.DeepClone(player.Hero);
        Outfit.Set(dressed, position, piece);
        var free = Bags.Slots(player.Hero) - Get<Bags>().SlotsTaken(player);
        var freeThen = Bags.Slots(dressed) - Get<Bags>().SlotsTaken(player) + (piece == null ? 0 : 1) - (old == null ? 0 : 1);
        Require(freeThen >= Math.Min(free, 0), WEIGHT_NOT_ENOUGH);

        Outfit.Set(player.Hero, position, piece);
        if (piece != null) bag.TakeOut(piece.equipId);
        if (old != null) bag.PutIn(old.equipId);
        Bags.Tell(player);
    }

    void Show(Player player, ServerPushId change)
    {
        player.Hero.hp = Math.Min(player.Hero.hp, Fights.Of(player).MaxHp);
        Get<Heroes>().Tell(player, change);
    }
}
