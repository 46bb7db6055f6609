extern alias server;
using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Mox.Game;
using Mox.Pay;
using static Nerrin.Client.Tests.PlayedGame;
using Server = server::Nerrin.Server;

namespace Nerrin.Client.Tests.Shop;

/// <summary>Purchases with real money, from the pretend store to the server's ledger.</summary>
public sealed class PaymentTests : PlayedTests
{
    const int Handful = 6221, Sack = 6222;
    const string Cached = "CACHE_PURCHASE_LIST", Sent = "SENT_PURCHASE_LIST";

    public PaymentTests() => game.WalkIn();

    static PayController Pay => PayController.Instance!;
    static string StoresFile => Path.Combine(Storage.Folder, "pretend-orders.txt");

    long Gold => (long)game.Account("Saved.Bag.PaidGold")!;

    static string Order(string id, int offer = Handful, string product = "gold_1", ulong? uid = null) =>
        $$"""{"pretend":true,"orderId":"{{id}}","productId":"{{product}}","exchangeId":{{offer}},"uid":{{uid ?? Data.myId}}}""";

    void UntilSettled() => game.Until("a verdict on everything", () => Prefs.GetString(Cached) + Prefs.GetString(Sent) == "");

    /// <summary>What the client and the store have on disk at that moment. A killed program starts again from this.</summary>
    [Theory]
    [InlineData("the store has taken the money", true, null, false)]
    [InlineData("the client knows of it", true, Cached, false)]
    [InlineData("the report is on its way", true, Sent, false)]
    [InlineData("the server has honoured it", true, Sent, true)]
    [InlineData("only the store has not heard the verdict", true, null, true)]
    [InlineData("a store that keeps nothing, and a report that was lost", false, Sent, false)]
    public void A_purchase_arrives_exactly_once_wherever_the_program_was_killed(string when, bool storeKeeps, string? list, bool isHonoured)
    {
        var order = Order("A");
        if (isHonoured) Pay.NativeCallPaySuccess(order);
        UntilSettled();
        if (storeKeeps) File.WriteAllText(StoresFile, order);
        if (list != null) Prefs.SetString(list, order);
        game.Restart();
        game.WalkIn();
        UntilSettled();
        Assert.Equal((when, 500, 500), (when, Gold, Data.GetTotalGold()));
        Assert.Equal("", File.ReadAllText(StoresFile));
    }

    [Fact]
    public void A_purchase_stays_on_the_clients_disk_until_it_is_on_the_servers()
    {
        var serversFile = Path.Combine(Storage.Folder, "..", "server.db");
        Pay.NativeCallPaySuccess(Order("first-order"));
        Assert.Contains("first-order", File.ReadAllText(Path.Combine(Storage.Folder, "settings.json")));
        UntilSettled();
        using var other = new SqliteConnection($"Data Source={serversFile};Pooling=False");
        other.Open();
        using var command = other.CreateCommand();
        command.CommandText = "SELECT Text FROM Entry WHERE Name = 'Ledger'";
        Assert.Contains("first-order", (string)command.ExecuteScalar()!);

        // If the server can't save, the client mustn't forget the purchase.
        command.CommandText = "BEGIN IMMEDIATE";
        command.ExecuteNonQuery();
        Pay.NativeCallPaySuccess(Order("second-order"));
        game.Play(0.5);
        Assert.Contains("second-order", Prefs.GetString(Sent));
        command.CommandText = "ROLLBACK";
        command.ExecuteNonQuery();
        game.LogInAgain();
        UntilSettled();
        Assert.Equal(750, Gold);
    }

    [Fact]
    public void Payments_made_offline_are_reported_in_order_and_wait_for_the_player_who_made_them()
    {
        game.Server.PatchAccount(77, new JsonObject());
        string[] orders = [Order("A"), "rubbish", Order("B", Sack), Order("C", uid: 77), Order("D")];
        Data.ClearConnect();
        foreach (var order in orders) Pay.NativeCallPaySuccess(order);
        Assert.Equal(string.Join("|*|", orders), Prefs.GetString(Cached));
        Pay.SendAllPayToServer();
        Assert.Equal(string.Join("|*|", [.. orders[1..], orders[0]]), Prefs.GetString(Cached));
        game.Restart();
        game.WalkIn();
        game.Until("a verdict on everything but the other player's", () => Prefs.GetString(Cached) == "" && Prefs.GetString(Sent) == orders[3]);
        // B names a cheaper product than its offer.
        Assert.Equal(500 + 250, Gold);
        long Others() => (long)game.Server.ReadAccount(77)!["Saved"]!["Bag"]!["PaidGold"]!;
        Assert.Equal(0, Others());
        Assert.Equal([Handful], ShopItemMgr.Instance.m_ShopDoubleDiamondList);
        Data.UpdateCacheUid(77);
        game.Restart();
        game.WalkIn();
        UntilSettled();
        Assert.Equal(500, Others());
    }

    [Fact]
    public void Prices_follow_the_stores_format_and_no_product_overwrites_a_setting()
    {
        foreach (var (yardstick, wanted) in new Dictionary<string, string>
        {
            ["US$4.99"] = "US$9.99", ["HK$38.00"] = "HK$76.08", ["4.99€"] = "9.99€", ["4,99\u00a0€"] = "9.99€", ["R$ 49,9"] = "R$99.90",
            ["4.990,00 kr"] = "9,990.00kr", ["₩4,990"] = "₩9,990.00", ["free"] = "₩9,990.00",
        })
        {
            Pay.NativeCallPayInfo($"gold_1:{yardstick};no colon");
            Assert.Equal((yardstick, wanted), (Pay.GetPriceByProductId("", "gold_1"), Pay.GetPriceByProductId("9.99", "")));
        }
        Prefs.SetString("something_else", "mine");
        string[] keys = [PlayerPrefsKeyConstants.LoginIP, "something_else", "pay_record_address"];
        var before = Array.ConvertAll(keys, key => Prefs.GetString(key));
        foreach (var key in keys) Pay.AddPayPrice(key, 1);
        Pay.NativeCallPayInfo(string.Join(';', keys.Append("not_offered").Select(key => $"{key}:7")));
        Assert.All(keys.Append("not_offered"), key => Assert.Equal("", Pay.GetPriceByProductId("", key)));
        Assert.Equal(before, keys.Select(key => Prefs.GetString(key)));
        Assert.Equal("free", Pay.GetPriceByProductId("", "gold_1"));
    }

    [Fact]
    public void Other_servers_have_no_store_and_the_start_of_a_purchase_is_recorded_only_where_the_settings_say()
    {
        using var service = new TcpListener(IPAddress.Loopback, 0);
        service.Start();
        Data.loginIP = "10.0.0.7";
        Assert.Equal("", PayController.RecordAddress);
        Data.loginIP = "s1.example.org";
        Assert.Equal("http://p1.example.org:8081", PayController.RecordAddress);
        Prefs.SetString("pay_record_address", $"http://{service.LocalEndpoint}");
        Pay.StartCallBuyGold("gold_2", Sack, "");
        game.UntilText("This server has no store");
        game.Until("the return to the game", () => !AccountManager.Instance.m_IsBinding);
        Assert.Null(Scenes.Find("OutsideScreen"));

        Prefs.SetString("pay_record_secret", "sesame");
        Pay.StartCallBuyGold("gold_1", Handful, "");
        using var line = service.AcceptTcpClient();
        var digest = EncryptUtil.StringToMD5($"sesame{Data.myId}1");
        Assert.Equal($"GET /gameservice/judgeiOS.php?server=1&gameUid={Data.myId}&goldId={Handful}&jdios=1&auth={digest} HTTP/1.1",
            new StreamReader(line.GetStream()).ReadLine());
    }

    [Fact]
    public void The_monthly_card_pays_for_each_day()
    {
        Pay.NativeCallPaySuccess(Order("A", 6231, "card_1"));
        game.UntilText("You received 150 gold. For 30 days, you'll find 20");
        game.Restart(3.5 * 86400);
        game.WalkIn();
        game.Play(1);
        var shop = ShopItemMgr.Instance;
        Assert.Equal((27, 4), (shop.m_MonthlyLeftDayCount, shop.m_ShopSupplyList.Count));
        shop.TakeSupplyMessage(shop.m_ShopSupplyList[0]);
        game.Until("the day's gold", () => Data.GetTotalGold() == 170);
        Assert.Equal(3, game.Ask((_, me) => Server.Shop.Of(me.Account).Waiting.Count));
        Pay.NativeCallPaySuccess(Order("B", 6231, "card_1"));
        game.Until("another thirty days", () => shop.m_MonthlyLeftDayCount == 57);
    }
}
