using System.Text.Json;

namespace Nerrin.Server;

/// <summary>The server's decision about a purchase. Clients know the numbers.</summary>
enum Verdict { Paid = 1, Unsound, Known, TryAgain, Overdue }

/// <summary>Every order that has been paid out, by its id.</summary>
sealed class Ledger
{
    public sealed record Entry(long Uid, int Offer, int At);

    public Dictionary<string, Entry> Orders { get; set; } = [];
}

/// <summary>Purchases for money. This server has no real store behind it: it accepts the orders of the pretend store, each of them once.</summary>
sealed class Payments : Feature
{
    const int LongestId = 64;

    sealed record Order(bool Pretend, string? OrderId, string? ProductId, int ExchangeId, long Uid);

    public override void Start() => On<PayAndroidReq>(ClientRequestId.PAYMENT_ANDROID, (player, report) =>
    {
        var order = Read(report.param);
        // If an order has to wait, the client reports it again only at its next log-in. So if the disk has failed, saving is tried once more first.
        var verdict = World.IsKept || World.Save() ? Honour(player, order) : Verdict.TryAgain;
        // After the verdict, the client and the store forget the order, so it must be on the disk by then.
        if (verdict != Verdict.Unsound && !World.Save()) verdict = Verdict.TryAgain;
        player.Send(ClientRequestId.PAYMENT_ANDROID);
        player.Send(ServerPushId.PAYMENT_RESPONSE, new PayResponse
        {
            result = (int)verdict, orderId = order?.OrderId ?? "", productId = order?.ProductId ?? "", exchangeId = order?.ExchangeId ?? 0,
        });
        if (verdict == Verdict.Paid) Counter.Tell(player);
    });

    /// <summary>Gives the player what he has paid for, even if the offer has ended since, but never more often than the offer allows.</summary>
    Verdict Honour(Player player, Order? order)
    {
        if (order is not { Pretend: true, OrderId: { Length: > 0 and <= LongestId } id, ProductId.Length: > 0 }) return Verdict.Unsound;
        var orders = World.Saved<Ledger>().Orders;
        if (orders.ContainsKey(id)) return Verdict.Known;
        if (ExchangeConfig.GetConfig((uint)order.ExchangeId) is not { } row || row.Productid != order.ProductId) return Verdict.Unsound;
        if (World.Store.FindCard(order.Uid) == null) return Verdict.Unsound;
        // Another player has bought this on the same computer. The order waits there until that player logs in.
        if (order.Uid != player.Uid) return Verdict.TryAgain;
        // The player has already bought this offer as often as he may. The order stays open, so the store will refund him.
        if (row.BuyTimes > 0 && Shop.Of(player.Account).Bought.GetValueOrDefault((int)row.Id) >= row.BuyTimes) return Verdict.Overdue;
        orders[id] = new(player.Uid, order.ExchangeId, Seconds);
        Get<Shop>().Deliver(player.Account, row);
        return Verdict.Paid;
    }

    static Order? Read(string text)
    {
        try { return JsonSerializer.Deserialize<Order>(text, JsonSerializerOptions.Web); }
        catch (JsonException) { return null; }
    }
}
