using System.IO;
using System.Text.Json;
using static Nerrin.Engine.Platform;

namespace Mox.Pay;

/// <summary>
/// A store that takes no money: a window asks the player how the purchase should end. Each purchase is saved, and reported until the game has delivered it.
/// </summary>
sealed class PretendStore : IStore
{
    const string NoStoreText = "6200001", PriceText = "6200008", Unavailable = "3";
    const int Pays = 0, Fails = 1;

    static readonly OutsideScreen Till = new("6200002", "6200003", "6200004", "6200005");

    IStoreListener game = null!;

    static string OrdersFile => Path.Combine(Storage.Folder, "pretend-orders.txt");
    static string[] Orders => File.Exists(OrdersFile) ? File.ReadAllLines(OrdersFile) : [];

    static IEnumerable<ExchangeConfig> Products => ExchangeConfig.All.Where(row => !string.IsNullOrEmpty(row.Productid));

    /// <summary>The product's price, written the way the player's language does.</summary>
    static string Price(ExchangeConfig row)
    {
        var (dollars, cents) = Math.DivRem((int)MathF.Round(row.Dollar * 100), 100);
        return Language.LanguageString.GetLang(PriceText, [dollars, cents]);
    }

    public void Init(string publicKey, IStoreListener listener)
    {
        game = listener;
        if (!Pretence.IsAllowed) return;
        MainThread.Post(() =>
        {
            game.NativeCallPayInfo(string.Join(';', Products.Select(row => $"{row.Productid}:{Price(row)}")));
            foreach (var order in Orders) game.NativeCallPaySuccess(order);
        });
    }

    public void Buy(string productId, int exchangeId, string toUid)
    {
        if (!Pretence.IsAllowed || ExchangeConfig.GetConfig((uint)exchangeId) is not { } row)
        {
            GuiUtils.ShowNotice(NoStoreText);
            MainThread.Post(() => Pretence.ComeBack(() => game.NativeCallPayFailed(Unavailable)));
            return;
        }
        // The order contains the id of the player it is for, since somebody else may be logged in when it is reported.
        var uid = long.TryParse(toUid, CultureInfo.InvariantCulture, out var other) ? other : (long)Data.myId;
        var order = JsonSerializer.Serialize(new { pretend = true, orderId = $"pretend-{Guid.NewGuid():N}", productId, exchangeId, uid });
        Pretence.Ask(Till with { What = $"{Language.LanguageString.GetLang(row.Name)}   {Price(row)}" }, answer =>
        {
            if (answer == Pays) Pay(order);
            else game.NativeCallPayFailed(answer == Fails ? PayController.Failed : PayController.Cancelled);
        });
    }

    public void Consume(string orderId, int result)
    {
        if (orderId != "" && result != (int)PayResult.PLATFORM_CONNECT_ERROR)
            Keep(Orders.Where(order => !order.Contains(orderId, StringComparison.Ordinal)));
    }

    void Pay(string order)
    {
        Keep([.. Orders, order]);
        game.NativeCallPaySuccess(order);
    }

    static void Keep(IEnumerable<string> orders) => Storage.Write(OrdersFile, string.Join('\n', orders));
}
