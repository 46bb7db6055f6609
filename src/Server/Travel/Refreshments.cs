using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

sealed class FreeEnergy
{
    public int Taken { get; set; }
}

/// <summary>Gives energy at once: free a few times for newcomers, later for gold.</summary>
sealed class Refreshments : Feature
{
    public override void Start()
    {
        On(ClientRequestId.GAIN_ENGRY_BY_TUTORIAL, TakeFree);
        On<BuyItemReq>(ClientRequestId.BUY_ITEM, Buy);
    }

    public override void AfterLogin(Player player) => TellTaken(player);

    void TakeFree(Player player)
    {
        var free = player.Account.Saved<FreeEnergy>();
        Require(free.Taken < GameConfig.ManualFreeEnergyTimes, Refusals.NoFreeEnergy);
        CheckTired(player);
        free.Taken++;
        Get<Energy>().Refresh(player, GameConfig.ManualFreeEnergyNum);
        TellTaken(player);
    }

    /// <summary>Sells refreshments, which take effect on the spot. The player pays only the price that he was shown.</summary>
    void Buy(Player player, BuyItemReq request)
    {
        if (request.item is not { itemCount: > 0 and var count, itemId: var item }) throw new Refusal(INVALID_REQUEST_DATA);
        if (Supplies.Row(item) is not { Energy: > 0 } supply || ItemConfig.GetConfig((uint)item) is not { Cost: > 0 } row) throw new Refusal(ITEM_TYPE_NOT_MATCH);
        Require(request.gold == (long)row.Cost * count, INVALID_REQUEST_DATA);
        CheckTired(player);
        Get<Bags>().Pay(player, new Goods { Gold = request.gold });
        Get<Energy>().Refresh(player, (long)supply.Energy * count);
    }

    /// <summary>Refuses the request if the player's energy is full.</summary>
    void CheckTired(Player player) => Require(Get<Energy>().Lacking(player) > 0, Refusals.Rested);

    static void TellTaken(Player player) =>
        player.Send(ServerPushId.GAIN_ENGRY_BY_TUTORIAL_RESP, new IntInfo { value = player.Account.Saved<FreeEnergy>().Taken });
}
