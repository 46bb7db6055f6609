using common;
using response;

namespace Mox.Network;

// Chat, and the reward for sharing.
partial class ServerPushImpl
{
    // TODO ChatController.ReceiveOwerCountryData
    public void OnReceiveChatDataListSuccess(SocketConnectEventArgs e) => e.Discard<ChatMessageList>();

    // TODO ChatController.ReceiveOwerCountryData
    public void OnReceiveChatDataSingleSuccess(SocketConnectEventArgs e) => e.Discard<ChatMessage>();

    // TODO ChatController.ReceiveOwnerCountryTranslateData
    public void OnReceiveChatTranslateSingleSuccess(SocketConnectEventArgs e) => e.Discard<TranslationResp>();

    // TODO ChatController.ReceiveOwerClanData
    public void OnReceiveClanChatDataList(SocketConnectEventArgs e) => e.Discard<ChatMessageList>();

    // TODO ChatController.ReceiveOwerClanData
    public void OnReceiveClanChatDataSingle(SocketConnectEventArgs e) => e.Discard<ChatMessage>();

    // TODO ChatController.ReceiveOwnerClanTranslateData
    public void OnReceiveClanChatTranslateSingle(SocketConnectEventArgs e) => e.Discard<TranslationResp>();

    public void OnReveiceShareReward(SocketConnectEventArgs e) => e.Use<IntInfo>(time => ShareRewardMgr.Instance.TimeShareRewardTs = time.value);
}
