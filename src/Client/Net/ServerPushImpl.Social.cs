using common;
using response;

namespace Mox.Network;

// Shop, gifts and rewards.
partial class ServerPushImpl
{
    // TODO ShopItemMgr.ReceiveUpdateSupply
    public void OnShopSupplyRefresh(SocketConnectEventArgs e) => e.Discard<PayInfoList>();

    // TODO ShopItemMgr.ReceiveDoubleDiamondList
    public void OnReceiveDoubleDiamondList(SocketConnectEventArgs e) => e.Discard<IntArrayInfo>();

    // TODO ShopItemMgr.m_MonthlyLeftDayCount = value
    public void OnReceiveMonthlyInfo(SocketConnectEventArgs e) => e.Discard<IntInfo>();

    // TODO NewerGiftMgr.OnPayResponse or PushGiftMgr.OnPayResponse, the first whose ExchangeId it is, else ShopItemMgr.OnPayResponse
    // TODO PayController.HandlePayResult
    public void OnReceivePayResult(SocketConnectEventArgs e) => e.Discard<PayResponse>();

    // TODO PushGiftMgr.OnUpdateGiftInfo(exchange)
    public void OnReceivePushGift(SocketConnectEventArgs e) => e.Discard<GainPushGiftResp>();

    public void OnResponsePushGift(SocketConnectEventArgs e) => OnReceivePushGift(e);

    // TODO LoginActMgr.OnReceiveSevenDayReward
    public void OnReceiveSevenDayReward(SocketConnectEventArgs e) => e.Discard<Day7Status>();

    // TODO LoginActMgr.GetDataById(value + 1), told by BubbleMsgPanel.AddBubbleMsg
    public void OnReceiveSevenDayRewardSuccess(SocketConnectEventArgs e) => e.Discard<IntInfo>();

    public void OnReveiceShareReward(SocketConnectEventArgs e) => e.Use<IntInfo>(time => ShareRewardMgr.Instance.TimeShareRewardTs = time.value);
}
