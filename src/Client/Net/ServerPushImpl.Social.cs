using common;
using response;

namespace Mox.Network;

// Chat, shop, gifts and rewards.
partial class ServerPushImpl
{
    public void OnReceiveChatDataListSuccess(SocketConnectEventArgs e) => e.Use<ChatMessageList>(_ => { /* TODO ChatController.ReceiveOwerCountryData */ });
    public void OnReceiveChatDataSingleSuccess(SocketConnectEventArgs e) => e.Use<ChatMessage>(_ => { /* TODO ChatController.ReceiveOwerCountryData */ });
    public void OnReceiveChatTranslateSingleSuccess(SocketConnectEventArgs e) => e.Use<TranslationResp>(_ => { /* TODO ChatController.ReceiveOwnerCountryTranslateData */ });
    public void OnReceiveClanChatDataList(SocketConnectEventArgs e) => e.Use<ChatMessageList>(_ => { /* TODO ChatController.ReceiveOwerClanData */ });
    public void OnReceiveClanChatDataSingle(SocketConnectEventArgs e) => e.Use<ChatMessage>(_ => { /* TODO ChatController.ReceiveOwerClanData */ });
    public void OnReceiveClanChatTranslateSingle(SocketConnectEventArgs e) => e.Use<TranslationResp>(_ => { /* TODO ChatController.ReceiveOwnerClanTranslateData */ });

    public void OnShopSupplyRefresh(SocketConnectEventArgs e) => e.Use<PayInfoList>(_ => { /* TODO ShopItemMgr.ReceiveUpdateSupply */ });
    public void OnReceiveDoubleDiamondList(SocketConnectEventArgs e) => e.Use<IntArrayInfo>(_ => { /* TODO ShopItemMgr.ReceiveDoubleDiamondList */ });
    public void OnReceiveMonthlyInfo(SocketConnectEventArgs e) => e.Use<IntInfo>(_ => { /* TODO ShopItemMgr.m_MonthlyLeftDayCount = value */ });

    public void OnReceivePayResult(SocketConnectEventArgs e) => e.Use<PayResponse>(result =>
    {
        // TODO NewerGiftMgr.OnPayResponse, PushGiftMgr.OnPayResponse or ShopItemMgr.OnPayResponse: the first whose ExchangeId it is, else the shop
        // TODO PayController.HandlePayResult
    });

    public void OnReceivePushGift(SocketConnectEventArgs e) => e.Use<GainPushGiftResp>(_ => { /* TODO PushGiftMgr.OnUpdateGiftInfo(exchange) */ });
    public void OnResponsePushGift(SocketConnectEventArgs e) => OnReceivePushGift(e);

    public void OnReceiveSevenDayReward(SocketConnectEventArgs e) => e.Use<Day7Status>(_ => { /* TODO LoginActMgr.OnReceiveSevenDayReward */ });
    public void OnReceiveSevenDayRewardSuccess(SocketConnectEventArgs e) => e.Use<IntInfo>(_ => { /* TODO LoginActMgr.GetDataById(value + 1), told by BubbleMsgPanel.AddBubbleMsg */ });
    public void OnReveiceShareReward(SocketConnectEventArgs e) => e.Use<IntInfo>(_ => { /* TODO ShareRewardMgr.TimeShareRewardTs = value */ });
}
