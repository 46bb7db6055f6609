using common;
using response;

namespace Mox.Network;

partial class ClientRequestImpl
{
    public void OnReceiveMyClanInfo(SocketConnectEventArgs e) => e.Use<ClanResp>(_ => { /* TODO ClanMgr.OnReceiveMyClanInfo */ });
    public void OnReceiveMyClanAddMember(SocketConnectEventArgs e) => e.Use<ClanResp>(_ => { /* TODO ClanMgr.OnReceiveMyClanAddMember(member) */ });
    public void OnReceiveMyClanRemoveMember(SocketConnectEventArgs e) => e.Use<LongInfo>(_ => { /* TODO ClanMgr.OnReceiveMyClanRemoveMember(value) */ });
    public void OnReceiveMyClanIntroUpdate(SocketConnectEventArgs e) => e.Use<ClanResp>(_ => { /* TODO ClanMgr.OnReceiveMyClanIntroUpdate */ });
    public void OnReceiveMyClanAddApply(SocketConnectEventArgs e) => e.Use<ClanApplyResp>(_ => { /* TODO ClanMgr.OnReceiveMyClanAddApply */ });
    public void OnReceiveMyClanRemoveApply(SocketConnectEventArgs e) => e.Use<IntArrayInfo>(_ => { /* TODO ClanMgr.OnReceiveMyClanRemoveApply(array) */ });
    public void OnReceiveMyClanEntryModeUpdate(SocketConnectEventArgs e) => e.Use<IntInfo>(_ => { /* TODO ClanMgr.OnReceiveMyClanEntryModeUpdate(value) */ });
    public void OnReceiveUserQuitClan(SocketConnectEventArgs e) => e.Use<IntInfo>(_ => { /* TODO ClanMgr.OnReceiveUserQuitClan(value) */ });
    public void OnReceiveUserDismissClan(SocketConnectEventArgs e) => e.Use<IntInfo>(_ => { /* TODO ClanMgr.OnReceiveUserDismissClan(value) */ });
    public void OnReceiveUserBeRefused(SocketConnectEventArgs e) => e.Use<TitleAndContent>(_ => { /* TODO ClanMgr.OnReceiveUserBeRefused(content) */ });
    public void OnReceiveApplyClanList(SocketConnectEventArgs e) => e.Use<ClanListResp>(_ => { /* TODO ClanMgr.OnReceiveApplyClanList */ });
    public void OnReceiveUserBeKicked(SocketConnectEventArgs e) => e.Use<IntInfo>(_ => { /* TODO ClanMgr.OnReceiveUserBeKicked(value) */ });
    public void OnReceiveCreateClanOk(SocketConnectEventArgs e) => e.Use<ClanResp>(_ => { /* TODO ClanMgr.OnReceiveCreateClanOk */ });
    public void OnReceiveJoinClanOk(SocketConnectEventArgs e) => e.Use<ClanResp>(_ => { /* TODO ClanMgr.OnReceiveJoinClanOk */ });
    public void OnReceiveApplyClanUpdate(SocketConnectEventArgs e) => e.Use<ClanResp>(_ => { /* TODO ClanMgr.OnReceiveApplyClanUpdate */ });
    public void OnReceiveRemoveAllClanApply(SocketConnectEventArgs e) { /* TODO ClanMgr.OnReceiveRemoveAllClanApply() */ }
    public void OnReceiveClanUnlockFlag(SocketConnectEventArgs e) => e.Use<BoolInfo>(_ => { /* TODO ClanMgr.IsUnlockClan = value */ });
    public void OnReceiveClanRewardGetState(SocketConnectEventArgs e) => e.Use<IntArrayInfo>(_ => { /* TODO ClanMgr.OnReceiveClanRewardGetState(array) */ });
}
