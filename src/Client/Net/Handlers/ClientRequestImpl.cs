namespace Mox.Network;

/// <summary>Hands the answers to the client's requests to the managers that own the data. Runs on the main thread.</summary>
public sealed partial class ClientRequestImpl
{
    /// <summary>Does nothing: the client has switched the hero's "Auto" mode already when it sent the request.</summary>
    public void OnReceiveAutoStateCallback(SocketConnectEventArgs e) => e.Discard<IntInfo>();

    public void OnReceiveChatTranslateToken(SocketConnectEventArgs e) =>
        e.Use<ChatTranslateTokenResp>(token => Chat.ChatController.Instance?.HandChatTranslateToken(token));

    public void OnReceiveCmdChangeNameOpt(SocketConnectEventArgs e) => e.Use<StringParam>(name => Data.ChangeNameHandle(name.param));

    public void OnReceiveGMMessageCallback(SocketConnectEventArgs e) =>
        e.Use<TitleAndContent>(notice => Data.ReceiveMessageForGMMessage(notice.title, notice.content));

    // This handler and the one for a switched account ignore refusals. Otherwise they would tell the player that it had worked.
    public void OnReceiveAccountBindCallback(SocketConnectEventArgs e)
    {
        if (!e.IsError) e.Use<PlatformBindInfo>(AccountManager.Instance.OnReceiveBindSuccess);
    }

    public void OnReceiveAccountUnBindCallback(SocketConnectEventArgs e) => e.Use<IntInfo>(unbound =>
    {
        if (unbound.value < 1) AccountManager.Instance.OnReceiveUnBindFailed();
        else AccountManager.Instance.OnReceiveUnBindSuccess();
    });

    public void OnReceiveAccountSwitchCallback(SocketConnectEventArgs e)
    {
        if (!e.IsError) e.Use<LongInfo>(uid => AccountManager.Instance.OnReceiveSwitchSuccess(uid.value));
    }

    /// <summary>The message has two ids: the mount, or 0 when the rider gets off, and the rider.</summary>
    public void OnReceiveRideVehicle(SocketConnectEventArgs e) => e.Use<LongArrayInfo>(units =>
    {
        if (units.array is not [var mount, var id] || Data.GetPlayerUnit((ulong)id) is not { } rider) return;
        if (mount == 0) rider.GetOff();
        else rider.RideOnMount((ulong)mount, false);
    });

    public void OnReceiveType3Gather(SocketConnectEventArgs e)
    {
        if (Data.IsInPvpRaid) return;
        // If the server refuses to open the box, the hero must stop working on it.
        if (e.IsError) Data.myPlayerUnit?.StateMachine.RemoveState(UnitStateConfig.TwoDimRow.SingSkill);
        else e.Use<IntInfo>(box => GatherMgr.Instance.OnType3GatherReponse(box.value));
    }

    public void OnReceivePickHerb(SocketConnectEventArgs e)
    {
        if (!e.IsError) e.Use<IntInfo>(Herbs.Instance.Picked);
    }

    public void OnReceiveSwitchPickBody(SocketConnectEventArgs e) => e.Use<IntInfo>(on => PickBodyMgr.Instance.SwitchPickBody = on.value == 1);

    public void OnReceiveSyncPickBodyInfo(SocketConnectEventArgs e) =>
        e.Use<SyncWorldInfo>(windows => PickBodyMgr.Instance.SyncPickBodyInfoResponse(windows.timingRaid));

    public void OnReceiveDeletePickBodyInfo(SocketConnectEventArgs e) => e.Use<IntInfo>(raid => PickBodyMgr.Instance.StopPickBodyInfo(raid.value));
}
