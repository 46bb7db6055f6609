/*
 * Builds each player's offers from the ExchangeConfig rows and his saved Purchases, and carries
 * out the sales. BuyForGold and Payments both end in Deliver, which counts the purchase, gives the
 * gold, and then either passes the things to Counter or extends a monthly card. Tick pays out the
 * card's days through Counter and replaces a pushed offer that was bought once its time is up.
 * Barter stands apart: it swaps items through Bags and leaves Purchases untouched.
 */
using System.Globalization;
using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>Decides which offers each player gets, and sells for gold or in exchange for items. <see cref="Payments"/> sells for money.</summary>
sealed class Shop : Feature
{
    const uint SellsGold = 1, SellsCard = 5, TimedSale = 1, NewcomerGift = 4, PushedGift = 8;
    const int Day = 86400;

    static IEnumerable<ExchangeConfig> Rows => Enumerable.Range(0, ExchangeConfig.count).Select(ConfigLoader.GetExchangeConfigByIndex);

    public static Purchases Of(Account account) => account.Saved<Purchases>();

    public override void Start()
    {
        On<IntInfo>(ClientRequestId.PAY_DIAMONDS, BuyForGold);
        On<ExChangeItemReq>(ClientRequestId.EXCHANGE_ITEM, Barter);
        On(ClientRequestId.GAIN_PUSHGIFT, TellGift);
    }

    public override void Welcome(Account account) => Of(account).Since = Seconds;

    public override void FillLogin(Player player, LoginResponse reply)
    {
        var his = Of(player.Account);
        // Pushed offers are left out here, because the player may see only one of them at a time;
        // the next line adds it.
        reply.exechangeList.AddRange(Rows.Where(row => row.GoodsType != PushedGift && IsOffered(his, row)).Select(row => Offer(his, row)));
        if (GiftOfTheHour(his) is { } gift) reply.exechangeList.Add(gift);
    }

    public override void AfterLogin(Player player)
    {
        var doubled = new IntArrayInfo();
        // Deliver doubles the gold of a row only at its first purchase, so these are the gold
        // offers whose doubling is used up.
        doubled.array.AddRange(Of(player.Account).Bought.Keys.Where(id => ExchangeConfig.GetConfig((uint)id)?.Type == SellsGold));
        player.Send(ServerPushId.SYNC_FIRST_TIME_DOUBLE, doubled);
        TellOfCard(player);
    }

    /// <summary>Pays out the monthly cards, even for days on which the player didn't log in.</summary>
    public override void Tick()
    {
        foreach (var player in World.Players)
        {
            var his = Of(player.Account);
            // While an offer is open, the client counts down and asks for the next one itself. Once the offer has been bought, the client stops counting.
            if (his.HasBoughtGift && Seconds >= his.GiftEnds) TellGift(player);
            // Without a card both times are 0, so the second test skips the player. It also skips
            // one whose card has paid its last day.
            if (Seconds < his.CardPaysAt || his.CardPaysAt >= his.CardEnds || ExchangeConfig.GetConfig((uint)his.Card) is not { } card) continue;
            // Each missed day is kept as a payment of its own. If three payments are due at
            // log-in, the loop runs three times and leaves CardPaysAt at the first one still to
            // come.
            for (; his.CardPaysAt <= Seconds && his.CardPaysAt < his.CardEnds; his.CardPaysAt += Day) Get<Counter>().Keep(player.Account, card);
            Counter.Tell(player);
            TellOfCard(player);
        }
    }

    /// <summary>Counts the purchase and delivers it: gold at once, things to the counter. The buyer doesn't have to be logged in.</summary>
    public void Deliver(Account account, ExchangeConfig row)
    {
        // Limits and end times aren't checked here, so callers must do that first. The player is
        // null if he is offline; then the gold goes to his account and no message about the card
        // is sent.
        var (his, id, player) = (Of(account), (int)row.Id, World.Find(account.Uid));
        var times = his.Bought[id] = his.Bought.GetValueOrDefault(id) + 1;
        var gold = new Goods { PaidGold = row.Type == SellsGold && times == 1 ? 2L * row.Golddoller : row.Golddoller };
        if (player == null) Get<Bags>().Give(account, gold);
        else Get<Bags>().Give(player, gold);
        // This only ever sets the flag. GiftOfTheHour clears it when it moves on to another offer.
        his.HasBoughtGift |= id == his.Gift;
        if (row.Type != SellsCard) Get<Counter>().Keep(account, row);
        else
        {
            // A new or expired card starts now, and the next Tick makes its first payment. With a
            // MonthlyTime of 30 it pays on days 0 to 29, which is 30 times. A card that is still
            // running keeps its payment time and only ends later.
            if (Seconds >= his.CardEnds) his.CardEnds = his.CardPaysAt = Seconds;
            (his.Card, his.CardEnds) = (id, his.CardEnds + (int)row.MonthlyTime * Day);
            if (player != null) TellOfCard(player);
        }
    }

    /// <summary>
    /// Asking for the offer can change saved state, since GiftOfTheHour starts the next one if the
    /// time is up.
    /// </summary>
    void TellGift(Player player) =>
        player.Send(ServerPushId.GAIN_PUSH_GIFT_RESP, new GainPushGiftResp { exchange = GiftOfTheHour(Of(player.Account)) });

    /// <summary>
    /// Rounds up, so that one remaining second still counts as a day: (1 + 86399) / 86400 = 1. A
    /// missing or expired card gives 0.
    /// </summary>
    void TellOfCard(Player player) =>
        player.Send(ServerPushId.SYNC_MONTHLY_INFO, new IntInfo { value = Math.Max(0, (Of(player.Account).CardEnds - Seconds + Day - 1) / Day) });

    static bool IsTimed(ExchangeConfig row) => row.Timetype == TimedSale || row.GoodsType == NewcomerGift;
    static int End(Purchases his, ExchangeConfig row) => IsTimed(row) ? his.Since + (int)row.Time : 0;
    /// <summary>
    /// Null means that the price isn't a whole number that fits an int, so the row can't be bought
    /// for gold.
    /// </summary>
    static int? GoldPrice(ExchangeConfig row) => int.TryParse(row.Price, CultureInfo.InvariantCulture, out var price) ? price : null;

    /// <summary>
    /// A BuyTimes of 0 means no limit. A timed offer is already gone in the second at which it
    /// ends.
    /// </summary>
    bool IsOffered(Purchases his, ExchangeConfig row) =>
        (row.BuyTimes == 0 || his.Bought.GetValueOrDefault((int)row.Id) < row.BuyTimes) && (!IsTimed(row) || Seconds < End(his, row));

    static ExchangeInfo Offer(Purchases his, ExchangeConfig row) => new()
    {
        id = (int)row.Id, type = (int)row.Type, goodsType = (int)row.GoodsType, order = (int)row.Order, best = (int)row.Best,
        productId = row.Productid ?? "", price = row.Dollar, gold = GoldPrice(row) ?? 0, item = row.Item ?? "",
        isLottery = (int)row.IsLottery, group = (int)row.Group,
        buyTimes = (int)row.BuyTimes, currentTimes = his.Bought.GetValueOrDefault((int)row.Id),
        timeType = (int)row.Timetype, para2 = End(his, row), endTime = End(his, row),
    };

    /// <summary>The offer of the hour, or the next one if its time is up. An offer that the player has already bought is sent without an end.</summary>
    ExchangeInfo? GiftOfTheHour(Purchases his)
    {
        var row = ExchangeConfig.GetConfig((uint)his.Gift);
        // A new player has a GiftEnds of 0, so his first request starts an offer.
        if (row == null || Seconds >= his.GiftEnds)
        {
            // Follows the chain of Nextgift. Where it leads to no row, the chain starts over at
            // the first pushed offer in the table.
            row = ExchangeConfig.GetConfig(row?.Nextgift ?? 0) ?? Rows.FirstOrDefault(first => first.GoodsType == PushedGift);
            if (row == null) return null;
            (his.Gift, his.GiftEnds, his.HasBoughtGift) = ((int)row.Id, Seconds + (int)row.Time, false);
        }
        var offer = Offer(his, row);
        // Offer works out an end from the player's first visit, which doesn't fit a pushed offer,
        // so the end is replaced here.
        offer.endTime = his.HasBoughtGift ? 0 : his.GiftEnds;
        return offer;
    }

    void BuyForGold(Player player, IntInfo request)
    {
        var row = ExchangeConfig.GetConfig((uint)request.value) ?? throw new Refusal(CONFIG_NOT_EXIST);
        var price = GoldPrice(row) ?? throw new Refusal(INVALID_OPERATION);
        var isOffered = IsOffered(Of(player.Account), row);
        // An offer that is sold out or over isn't refused with an error: the client gets an
        // Overdue result and a fresh list of the counter. Paying comes before delivery, so a
        // refusal thrown by Pay leaves nothing counted or delivered.
        if (isOffered)
        {
            Get<Bags>().Pay(player, new() { Gold = price });
            Deliver(player.Account, row);
        }
        player.Send(ClientRequestId.PAY_DIAMONDS, new PayResponse { result = (int)(isOffered ? Verdict.Paid : Verdict.Overdue), exchangeId = request.value });
        Counter.Tell(player);
    }

    void Barter(Player player, ExChangeItemReq request)
    {
        // The commodity must belong to the shop named in the request. An unknown shop gives null,
        // which fails the comparison with true.
        Require(ShopConfig.GetConfig((uint)request.shopId)?.CommodityList.Contains((uint)request.commodityId) == true, CONFIG_NOT_EXIST);
        var row = CommodityConfig.GetConfig((uint)request.commodityId) ?? throw new Refusal(CONFIG_NOT_EXIST);
        Get<Bags>().Trade(player, Items(row.Raw, row.Num), Items(row.CommodityId, row.CommodityNum));
        player.Send(ServerPushId.EXCHANGE_ITEM_RESP, new IntInfo { value = request.commodityId });

        // Pairs items with counts by position. If one array is longer, its extra entries are
        // dropped.
        static Goods Items(uint[] items, uint[] counts) => Goods.Of(items.Zip(counts, (item, count) => new ItemCount((int)item, (int)count)));
    }
}
