using Mox.Pay;

namespace Mox.Network;

// Handles what the server sends about the shop, its offers, and the rewards for the first week and for sharing.
partial class ServerPushImpl
{
    static ShopItemMgr Shop => ShopItemMgr.Instance;

    public void OnShopSupplyRefresh(SocketConnectEventArgs e) => e.Use<PayInfoList>(Shop.ReceiveUpdateSupply);
    public void OnReceiveDoubleDiamondList(SocketConnectEventArgs e) => e.Use<IntArrayInfo>(Shop.ReceiveDoubleDiamondList);
    public void OnReceiveMonthlyInfo(SocketConnectEventArgs e) => e.Use<IntInfo>(days => Shop.m_MonthlyLeftDayCount = days.value);

    public void OnReceivePayResult(SocketConnectEventArgs e) => e.Use<PayResponse>(result =>
    {
        if (NewerGiftMgr.Instance.Owns(result)) NewerGiftMgr.Instance.OnPayResponse(result);
        else if (PushGiftMgr.Instance.Owns(result)) PushGiftMgr.Instance.OnPayResponse(result);
        else Shop.OnPayResponse(result);
        PayController.Instance?.HandlePayResult(result);
    });

    public void OnReceivePushGift(SocketConnectEventArgs e) => e.Use<GainPushGiftResp>(gift => PushGiftMgr.Instance.OnUpdateGiftInfo(gift.exchange));

    public void OnResponsePushGift(SocketConnectEventArgs e) => OnReceivePushGift(e);

    /// <summary>
    /// Receives which of the first week's rewards the player has claimed. A refused claim is answered without a body, which must not be read as
    /// "none claimed".
    /// </summary>
    public void OnReceiveSevenDayReward(SocketConnectEventArgs e)
    {
        if (!e.IsError) e.Use<Day7Status>(LoginActMgr.Instance.OnReceiveSevenDayReward);
    }

    public void OnReceiveSevenDayRewardSuccess(SocketConnectEventArgs e) => e.Use<IntInfo>(day => LoginActMgr.Instance.TellOfReward(day.value + 1));

    public void OnReveiceShareReward(SocketConnectEventArgs e) => e.Use<IntInfo>(time => ShareRewardMgr.Instance.TimeShareRewardTs = time.value);
}
