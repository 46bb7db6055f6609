using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

sealed class FreeEnergy
{
    public int Taken { get; set; }
}

/// <summary>Gives energy at once: to newcomers a few times for nothing, later for gold. Never more than rest would bring.</summary>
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
        var gain = Room(player, GameConfig.ManualFreeEnergyNum);
        free.Taken++;
        Get<Energy>().Spend(player, -gain);
        TellTaken(player);
    }

    /// <summary>Sells refreshments, which are used up on the spot. The player pays only the price that he was shown.</summary>
    void Buy(Player player, BuyItemReq request)
    {
        if (request.item is not { itemCount: > 0 and var count, itemId: var item }) throw new Refusal(INVALID_REQUEST_DATA);
        if (Supplies.Row(item) is not { Energy: > 0 } supply || ItemConfig.GetConfig((uint)item) is not { Cost: > 0 } row) throw new Refusal(ITEM_TYPE_NOT_MATCH);
        Require(request.gold == (long)row.Cost * count, INVALID_REQUEST_DATA);
        var gain = Room(player, (long)supply.Energy * count);
        Get<Bags>().Pay(player, new Goods { Gold = request.gold });
        Get<Energy>().Spend(player, -gain);
    }

    /// <summary>How much of the offered energy the player can use. Refuses the request if he has all his energy.</summary>
    int Room(Player player, long offered)
    {
        var energy = Get<Energy>().Of(player.Account);
        Require(energy.actionEnergy < energy.energyMax, Refusals.Rested);
        return (int)Math.Min(offered, energy.energyMax - energy.actionEnergy);
    }

    static void TellTaken(Player player) =>
        player.Send(ServerPushId.GAIN_ENGRY_BY_TUTORIAL_RESP, new IntInfo { value = player.Account.Saved<FreeEnergy>().Taken });
}
