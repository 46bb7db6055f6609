using common;
using response;

namespace Mox.Network;

// News of the player's clan.
partial class ClientRequestImpl
{
    // TODO ClanMgr.OnReceiveMyClanInfo
    public void OnReceiveMyClanInfo(SocketConnectEventArgs e) => e.Discard<ClanResp>();

    // TODO ClanMgr.OnReceiveMyClanAddMember(member)
    public void OnReceiveMyClanAddMember(SocketConnectEventArgs e) => e.Discard<ClanResp>();

    // TODO ClanMgr.OnReceiveMyClanRemoveMember(value)
    public void OnReceiveMyClanRemoveMember(SocketConnectEventArgs e) => e.Discard<LongInfo>();

    // TODO ClanMgr.OnReceiveMyClanIntroUpdate
    public void OnReceiveMyClanIntroUpdate(SocketConnectEventArgs e) => e.Discard<ClanResp>();

    // TODO ClanMgr.OnReceiveMyClanAddApply
    public void OnReceiveMyClanAddApply(SocketConnectEventArgs e) => e.Discard<ClanApplyResp>();

    // TODO ClanMgr.OnReceiveMyClanRemoveApply(array)
    public void OnReceiveMyClanRemoveApply(SocketConnectEventArgs e) => e.Discard<IntArrayInfo>();

    // TODO ClanMgr.OnReceiveMyClanEntryModeUpdate(value)
    public void OnReceiveMyClanEntryModeUpdate(SocketConnectEventArgs e) => e.Discard<IntInfo>();

    // TODO ClanMgr.OnReceiveUserQuitClan(value)
    public void OnReceiveUserQuitClan(SocketConnectEventArgs e) => e.Discard<IntInfo>();

    // TODO ClanMgr.OnReceiveUserDismissClan(value)
    public void OnReceiveUserDismissClan(SocketConnectEventArgs e) => e.Discard<IntInfo>();

    // TODO ClanMgr.OnReceiveUserBeRefused(content)
    public void OnReceiveUserBeRefused(SocketConnectEventArgs e) => e.Discard<TitleAndContent>();

    // TODO ClanMgr.OnReceiveApplyClanList
    public void OnReceiveApplyClanList(SocketConnectEventArgs e) => e.Discard<ClanListResp>();

    // TODO ClanMgr.OnReceiveUserBeKicked(value)
    public void OnReceiveUserBeKicked(SocketConnectEventArgs e) => e.Discard<IntInfo>();

    // TODO ClanMgr.OnReceiveCreateClanOk
    public void OnReceiveCreateClanOk(SocketConnectEventArgs e) => e.Discard<ClanResp>();

    // TODO ClanMgr.OnReceiveJoinClanOk
    public void OnReceiveJoinClanOk(SocketConnectEventArgs e) => e.Discard<ClanResp>();

    // TODO ClanMgr.OnReceiveApplyClanUpdate
    public void OnReceiveApplyClanUpdate(SocketConnectEventArgs e) => e.Discard<ClanResp>();

    // TODO ClanMgr.OnReceiveRemoveAllClanApply(); the body is not read
    public void OnReceiveRemoveAllClanApply(SocketConnectEventArgs e) { }

    // TODO ClanMgr.IsUnlockClan = value
    public void OnReceiveClanUnlockFlag(SocketConnectEventArgs e) => e.Discard<BoolInfo>();

    // TODO ClanMgr.OnReceiveClanRewardGetState(array)
    public void OnReceiveClanRewardGetState(SocketConnectEventArgs e) => e.Discard<IntArrayInfo>();
}
