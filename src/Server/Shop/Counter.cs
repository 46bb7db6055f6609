using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>Keeps purchases until the player takes them into his bag, and opens the boxes among them.</summary>
sealed class Counter : Feature
{
    const uint Material = 1, Box = 5;

    /// <summary>The type of a material that turns into gold when it is taken.</summary>
    const uint Voucher = 3;

    public override void Start() => On<PayInfoItemReq>(ClientRequestId.SHOP_TAKE_SUPPLY, Take);

    public override void FillLogin(Player player, LoginResponse reply) => reply.payInfoList.AddRange(Shop.Of(player.Account).Waiting);

    public static void Tell(Player player)
    {
        var list = new PayInfoList();
        list.payInfoList.AddRange(Shop.Of(player.Account).Waiting);
        player.Send(ServerPushId.SHOP_SUPPLY_UPDATE, list);
    }

    /// <summary>
    /// Puts an offer's contents on the counter. Boxes are added to any of the same kind that are already waiting, since the client knows only
    /// the latest record of each kind.
    /// </summary>
    public void Keep(Account account, ExchangeConfig offer)
    {
        var his = Shop.Of(account);
        var record = new PayInfo { orderId = $"{account.Uid}-{++his.RecordsMade}", createTime = Seconds, exchangeId = (int)offer.Id };
        foreach (var (item, count) in ItemCount.Parse(offer.Item))
        {
            var category = ItemConfig.GetConfig((uint)item)?.Categry;
            if (category == Box && his.Waiting.SelectMany(old => old.items).FirstOrDefault(spec => spec.itemId == item) is { } boxes) boxes.itemCount += count;
            else if (category != Bags.EquipmentCategory) record.items.Add(new ItemSpec { itemId = item, itemCount = count });
            // Each piece of equipment gets its own entry, which has the piece's durability in place of a count.
            else for (var i = 0; i < count; i++) record.items.Add(new ItemSpec { itemId = item, itemCount = Outfit.Durability(item) });
        }
        if (record.items.Count > 0) his.Waiting.Add(record);
    }

    void Take(Player player, PayInfoItemReq request)
    {
        var waiting = Shop.Of(player.Account).Waiting;
        var record = waiting.Find(one => one.orderId == request.orderId) ?? throw new Refusal(ITEM_NOT_ENOUGH);
        var spec = record.items.Find(one => one.itemId == request.itemId) ?? throw new Refusal(ITEM_NOT_ENOUGH);
        var row = ItemConfig.GetConfig((uint)spec.itemId) ?? throw new Refusal(CONFIG_NOT_EXIST);
        var isPiece = row.Categry == Bags.EquipmentCategory;
        var count = isPiece ? spec.itemCount : request.count;
        Require(isPiece || count > 0 && count <= spec.itemCount, ITEM_NOT_ENOUGH);
        var goods = row switch
        {
            { Categry: Box } => Goods.Of(Draw(player, row, count)),
            { Categry: Material, Type: Voucher } => new Goods { Gold = count },
            _ => Goods.Of(spec.itemId, isPiece ? 1 : count),
        };
        Get<Bags>().Give(player, goods);
        if (row.Categry == Box) Shop.Of(player.Account).Luck = 0;
        if ((spec.itemCount -= count) == 0) record.items.Remove(spec);
        if (record.items.Count == 0) waiting.Remove(record);
        var contents = string.Join(';', goods.Items.Select(entry => $"{entry.Item},{entry.Count}"));
        player.Send(ClientRequestId.SHOP_TAKE_SUPPLY, new StatusMessageResp { statusCode = 1, message = contents });
        Tell(player);
    }

    /// <summary>What the player finds in the boxes: each contains one line of its loot, and all lines are equally likely.</summary>
    IEnumerable<ItemCount> Draw(Player player, ItemConfig box, int count)
    {
        var lines = Loots.Yield((int)box.LootId);
        Require(lines.Count > 0, CONFIG_NOT_EXIST);
        // Each box contains something, so nothing is drawn if there are more boxes than any bag could hold the contents of.
        Require(count <= lines.Max(line => Get<Bags>().Most(player, line.Item)), WEIGHT_NOT_ENOUGH);
        var his = Shop.Of(player.Account);
        if (his.Luck == 0) his.Luck = World.Random.Next(1, int.MaxValue);
        var luck = new Random(his.Luck);
        return Enumerable.Range(0, count).Select(_ => lines[luck.Next(lines.Count)]);
    }
}
