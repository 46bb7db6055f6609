/*
 * Passes chat lines and translations to the ChatController, and the chat furniture to
 * FurnitureMgr. The body types are the same for both channels, so the handler alone decides
 * whether a line goes to the country or the clan channel.
 */
using Mox.Chat;

namespace Mox.Network;

// Handles new messages in the two chat channels, and their translations.
partial class ServerPushImpl
{
    /// <summary>
    /// Can be null, in which case the callers' ?. drops the message. Within this class, Chat means
    /// this property, not the namespace.
    /// </summary>
    static ChatController? Chat => ChatController.Instance;

    public void OnReceiveChatDataListSuccess(SocketConnectEventArgs e) => e.Use<ChatMessageList>(lines =>
    {
        LogUtils.Debug("_______________________________________________");
        LogUtils.Debug($"{lines}");
        Chat?.ReceiveOwerCountryData(lines);
    });

    public void OnReceiveChatDataSingleSuccess(SocketConnectEventArgs e) => e.Use<ChatMessage>(line => Chat?.ReceiveOwerCountryData(line));

    public void OnReceiveChatTranslateSingleSuccess(SocketConnectEventArgs e) => e.Use<TranslationResp>(text => Chat?.ReceiveOwnerCountryTranslateData(text));

    /// <summary>
    /// Bypasses the ChatController, so it works even when there is none.
    /// </summary>
    public void OnSyncChatFurniture(SocketConnectEventArgs e) => e.Use<IntInfo>(furniture => FurnitureMgr.Instance.ReceiveChatFurniture(furniture.value));

    public void OnReceiveClanChatDataList(SocketConnectEventArgs e) => e.Use<ChatMessageList>(lines => Chat?.ReceiveOwerClanData(lines));

    public void OnReceiveClanChatDataSingle(SocketConnectEventArgs e) => e.Use<ChatMessage>(line => Chat?.ReceiveOwerClanData(line));

    public void OnReceiveClanChatTranslateSingle(SocketConnectEventArgs e) => e.Use<TranslationResp>(text => Chat?.ReceiveOwnerClanTranslateData(text));
}
