/*
 * Reads clan messages as their types with e.Use and passes the result, or just the field that
 * matters, to ClanMgr. No clan state is kept here, so what a message changes is decided in
 * ClanMgr. Two handlers differ: the one for removing all applications leaves the body unread, and
 * the one for the unlock flag sets a property directly.
 */
namespace Mox.Network;

// Handles what the server sends about the player's clan.
partial class ClientRequestImpl
{
    /// <summary>
    /// Looks the manager up again at each use, so no handler keeps an old instance.
    /// </summary>
    static ClanMgr Clans => ClanMgr.Instance;

    public void OnReceiveMyClanInfo(SocketConnectEventArgs e) => e.Use<ClanResp>(Clans.OnReceiveMyClanInfo);

    public void OnReceiveMyClanAddMember(SocketConnectEventArgs e) => e.Use<ClanResp>(clan => Clans.OnReceiveMyClanAddMember(clan.member));

    public void OnReceiveMyClanRemoveMember(SocketConnectEventArgs e) => e.Use<LongInfo>(uid => Clans.OnReceiveMyClanRemoveMember(uid.value));

    public void OnReceiveMyClanIntroUpdate(SocketConnectEventArgs e) => e.Use<ClanResp>(Clans.OnReceiveMyClanIntroUpdate);

    public void OnReceiveMyClanAddApply(SocketConnectEventArgs e) => e.Use<ClanApplyResp>(Clans.OnReceiveMyClanAddApply);

    /// <summary>
    /// The ids come as an array, so one message can withdraw several applications.
    /// </summary>
    public void OnReceiveMyClanRemoveApply(SocketConnectEventArgs e) => e.Use<IntArrayInfo>(ids => Clans.OnReceiveMyClanRemoveApply(ids.array));

    public void OnReceiveMyClanEntryModeUpdate(SocketConnectEventArgs e) => e.Use<IntInfo>(mode => Clans.OnReceiveMyClanEntryModeUpdate(mode.value));

    /// <summary>
    /// The number in the body goes unused, because the message's arrival is the whole news.
    /// Dismissal and being kicked work the same way.
    /// </summary>
    public void OnReceiveUserQuitClan(SocketConnectEventArgs e) => e.Use<IntInfo>(_ => Clans.OnReceiveUserQuitClan());

    public void OnReceiveUserDismissClan(SocketConnectEventArgs e) => e.Use<IntInfo>(_ => Clans.OnReceiveUserDismissClan());

    public void OnReceiveUserBeRefused(SocketConnectEventArgs e) => e.Use<TitleAndContent>(clan => Clans.OnReceiveUserBeRefused(clan.content));

    public void OnReceiveApplyClanList(SocketConnectEventArgs e) => e.Use<ClanListResp>(Clans.OnReceiveApplyClanList);

    public void OnReceiveUserBeKicked(SocketConnectEventArgs e) => e.Use<IntInfo>(_ => Clans.OnReceiveUserBeKicked());

    public void OnReceiveCreateClanOk(SocketConnectEventArgs e) => e.Use<ClanResp>(Clans.OnReceiveCreateClanOk);

    public void OnReceiveJoinClanOk(SocketConnectEventArgs e) => e.Use<ClanResp>(Clans.OnReceiveJoinClanOk);

    public void OnReceiveApplyClanUpdate(SocketConnectEventArgs e) => e.Use<ClanResp>(Clans.OnReceiveApplyClanUpdate);

    public void OnReceiveRemoveAllClanApply(SocketConnectEventArgs e) => Clans.OnReceiveRemoveAllClanApply();

    /// <summary>
    /// The flag is copied as sent, so false turns it off again.
    /// </summary>
    public void OnReceiveClanUnlockFlag(SocketConnectEventArgs e) => e.Use<BoolInfo>(flag => Clans.IsUnlockClan = flag.value);

    public void OnReceiveClanRewardGetState(SocketConnectEventArgs e) => e.Use<IntArrayInfo>(state => Clans.OnReceiveClanRewardGetState(state.array));
}
