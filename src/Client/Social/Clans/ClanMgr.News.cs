using Mox.Chat;
using Mox.Clan;
using static Mox.Constants.EventConstants;

namespace Mox.Manager;

// Handles the server's messages about clans.
partial class ClanMgr
{
    const string JoinedText = "1002547", RefusedText = "1002548", KickedText = "1002550", FoundedText = "1002552", DismissedText = "1002553";
    const string LeftText = "1002554", AppliedText = "1002560", ChangedText = "1002561";

    /// <summary>Shows a notice with the name of a player or clan. Names are chosen by players, so markup in them has no effect.</summary>
    static void NoticeOf(string textId, string? name)
    {
        if (name != null) GuiUtils.ShowNotice(textId, Label.Plain(name));
    }

    /// <summary>Updates the player's clan. Scripts hold this object, so it is the same one for as long as he is in the clan.</summary>
    public void OnReceiveMyClanInfo(ClanResp clan)
    {
        myClanInfo ??= new ClanInfos();
        myClanInfo.TakePage(clan, clan.member.Count);
        // The president has to be set before the applicants are added, since only the president gets these.
        if (clan.member.Find(member => ClanInfos.JobOf(member) == ClanJob.President) is { } president) myClanInfo.presidentUid = president.uid;
        myClanInfo.InitClanMembersList(clan.member);
        myClanInfo.InitApplyMembersList(clan.apply);
        MESSAGE_ENTER_CLAN_STATE_UPDATE.Send();
    }

    public void OnReceiveCreateClanOk(ClanResp clan)
    {
        MESSAGE_CREATE_JOIN_CLAN_OK.Send();
        OnReceiveMyClanInfo(clan);
        GuiUtils.ShowNotice(FoundedText);
    }

    public void OnReceiveJoinClanOk(ClanResp clan)
    {
        MESSAGE_CREATE_JOIN_CLAN_OK.Send();
        OnReceiveMyClanInfo(clan);
        NoticeOf(JoinedText, myClanInfo?.clanName);
    }

    public void OnReceiveMyClanAddMember(List<ClanMemberResp>? members)
    {
        if (myClanInfo == null || members == null) return;
        members.ForEach(myClanInfo.AddOneClanMember);
        foreach (var member in members) MESSAGE_MY_CLAN_ADD_ONE_MEMBER.Send(member.uid);
    }

    public void OnReceiveMyClanRemoveMember(long uid)
    {
        if (myClanInfo == null) return;
        myClanInfo.RemoveOneClanMember(uid);
        MESSAGE_MY_CLAN_REMOVE_ONE_MEMBER.Send(uid);
    }

    public void OnReceiveMyClanIntroUpdate(ClanResp clan) => ChangePage(own => own.clanIntroduce = clan.clanDesc);

    public void OnReceiveMyClanEntryModeUpdate(int joinType) => ChangePage(own => own.entryMode = ClanInfos.ModeOf(joinType));

    void ChangePage(Action<ClanInfos> change)
    {
        if (myClanInfo == null) return;
        change(myClanInfo);
        GuiUtils.ShowNotice(ChangedText);
        MESSAGE_MY_CLAN_INFORMATION_UPDATE.Send();
    }

    public void OnReceiveMyClanAddApply(ClanApplyResp response)
    {
        if (!IsMyselfPresident()) return;
        myClanInfo!.AddOneApplyMember(response);
        MESSAGE_MY_CLAN_ADD_ONE_APPLY_MEMBER.Send(response.id);
    }

    public void OnReceiveMyClanRemoveApply(List<int>? ids)
    {
        if (!IsMyselfPresident() || ids == null) return;
        ids.ForEach(myClanInfo!.RemoveOneApplyMember);
        foreach (var id in ids) MESSAGE_MY_CLAN_REMOVE_ONE_APPLY_MEMBER.Send(id);
    }

    public void OnReceiveRemoveAllClanApply()
    {
        if (!IsMyselfPresident()) return;
        myClanInfo!.RemoveAllApplyMember();
        MESSAGE_MY_CLAN_CLEAR_ALL_APPLY_MEMBER.Send();
    }

    public void OnReceiveUserQuitClan() => LeaveClan(LeftText, myClanInfo?.clanName);

    public void OnReceiveUserDismissClan() => LeaveClan(DismissedText, myClanInfo?.clanName);

    public void OnReceiveUserBeKicked() => LeaveClan(KickedText, myClanInfo?.GetClanMemberByUid(myClanInfo.presidentUid)?.name);

    void LeaveClan(string textId, string? name)
    {
        NoticeOf(textId, name);
        myClanInfo = null;
        ChatController.Instance?.ClearOwnerClanData();
        MESSAGE_CLEAR_MY_CLAN_INFO.Send();
        MESSAGE_ENTER_CLAN_STATE_UPDATE.Send();
    }

    public void OnReceiveUserBeRefused(string clanName) => NoticeOf(RefusedText, clanName);

    /// <summary>Handles a page of the list of clans. The first page starts a new list; any other is accepted only if it is the next one.</summary>
    public void OnReceiveApplyClanList(ClanListResp response)
    {
        if (response.page is 0 or 1) applyClanList.Clear();
        else if (response.clan.Count == 0 || response.page != curPageIndex + 1) return;
        curPageIndex = response.page;
        foreach (var clan in response.clan)
        {
            var listed = new ClanInfos { haveApplied = clan.applyFlag };
            listed.TakePage(clan, clan.numOfMember);
            applyClanList.Add(listed);
        }
        MESSAGE_REFRESH_APPLY_CLAN_LIST.Send(response.page);
    }

    public void OnReceiveApplyClanUpdate(ClanResp clan)
    {
        if (myClanInfo != null || GetApplyClanInfoById(clan.clanId) is not { } listed) return;
        listed.TakePage(clan, clan.numOfMember);
        if (listed is { entryMode: ClanEntryMode.NeedApply, haveApplied: false } && clan.applyFlag) GuiUtils.ShowNotice(AppliedText);
        listed.haveApplied = clan.applyFlag;
        MESSAGE_REFRESH_ONE_APPLY_CLAN.Send(clan.clanId);
    }
}
