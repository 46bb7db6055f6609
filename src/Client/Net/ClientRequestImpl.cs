using common;
using request;
using response;

namespace Mox.Network;

/// <summary>Takes the answers to the client's requests and hands each to the manager that owns the data. Main thread.</summary>
public sealed partial class ClientRequestImpl
{
    public void OnReceiveAdsReward(SocketConnectEventArgs e) => e.Use<IntInfo>(_ => { /* TODO GoogleMobileAdsScript.NextFreeTimestamp = value + 3600 */ });

    /// <summary>The client has switched already when it asked.</summary>
    public void OnReceiveAutoStateCallback(SocketConnectEventArgs e) { }

    public void OnReceiveChatTranslateToken(SocketConnectEventArgs e) => e.Use<ChatTranslateTokenResp>(_ => { /* TODO ChatController.HandChatTranslateToken */ });

    public void OnReceiveCmdChangeNameOpt(SocketConnectEventArgs e) => e.Use<StringParam>(name => GameDataMgr.Instance.ChangeNameHandle(name.param));

    public void OnReceiveGMMessageCallback(SocketConnectEventArgs e) => e.Use<TitleAndContent>(notice => GameDataMgr.Instance.ReceiveMessageForGMMessage(notice.title, notice.content));

    // A refusal must not pass for a success: the player would be told that the account is bound, or to quit and start again.
    public void OnReceiveAccountBindCallback(SocketConnectEventArgs e)
    {
        if (!e.IsError) e.Use<PlatformBindInfo>(_ => { /* TODO AccountManager.OnReceiveBindSuccess */ });
    }

    public void OnReceiveAccountUnBindCallback(SocketConnectEventArgs e) =>
        e.Use<IntInfo>(_ => { /* TODO AccountManager.OnReceiveUnBindFailed when value < 1, else AccountManager.OnReceiveUnBindSuccess */ });

    public void OnReceiveAccountSwitchCallback(SocketConnectEventArgs e)
    {
        if (!e.IsError) e.Use<LongInfo>(_ => { /* TODO AccountManager.OnReceiveSwitchSuccess(value) */ });
    }

    /// <summary>The manager wants to know of an answer without a body as well.</summary>
    public void OnReceiveOpenBoxCallback(SocketConnectEventArgs e) { /* TODO ShopItemMgr.OnReceiveOpenBoxSuccess(DataHelper.BytesToObject<StatusMessageResp>(e)) */ }

    public void OnReceiveDiamondResult(SocketConnectEventArgs e) => e.Use<PayResponse>(_ => { /* TODO ShopItemMgr.OnDiamondResult */ });

    public void OnReceiveExchangeResult(SocketConnectEventArgs e) => e.Use<IntInfo>(_ => { /* TODO ShopItemMgr.OnReceiveExchangeItem */ });

    /// <summary>[mount, rider]; mount 0 is getting off.</summary>
    public void OnReceiveRideVehicle(SocketConnectEventArgs e) => e.Use<LongArrayInfo>(units =>
    {
        if (units.array is not [var mount, var id] || GameDataMgr.Instance.GetPlayerUnit((ulong)id) is not { } rider) return;
        if (mount == 0) rider.RideOffMount();
        else rider.RideOnMount((ulong)mount, false);
    });

    public void OnReceiveType3Gather(SocketConnectEventArgs e)
    {
        if (!GameDataMgr.Instance.IsInPvpRaid) e.Use<IntInfo>(_ => { /* TODO GatherMgr.OnType3GatherReponse(value) */ });
    }

    public void OnReceiveSwitchPickBody(SocketConnectEventArgs e) => e.Use<IntInfo>(_ => { /* TODO PickBodyMgr.SwitchPickBody = value == 1 */ });

    public void OnReceiveSyncPickBodyInfo(SocketConnectEventArgs e) => e.Use<SyncWorldInfo>(_ => { /* TODO PickBodyMgr.SyncPickBodyInfoResponse(timingRaid) */ });

    public void OnReceiveDeletePickBodyInfo(SocketConnectEventArgs e) => e.Use<IntInfo>(_ => { /* TODO PickBodyMgr.StopPickBodyInfo(value) */ });
}
