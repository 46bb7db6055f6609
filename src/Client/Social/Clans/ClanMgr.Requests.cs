using Mox.Clan;
using static Mox.Network.ClientRequestId;

namespace Mox.Manager;

// Sends the requests of the clan panels. If the player isn't allowed to do something, no request is sent.
partial class ClanMgr
{
    const string OnRequestText = "1002535", NeedsNameText = "1002562", LackingText = "1000376", RewardComesText = "1002596";
    const string LackOfGoldTitle = "1001012", LackOfGoldText = "1001013", ToTheShopText = "1001014";
    const int PaidWithItem = 2, GoldItem = 10099998;

    /// <summary>Whether players can join a clan directly or have to apply, given the text of the option that the president has selected.</summary>
    internal static ClanEntryMode GetEntryModeByStr(string? str) =>
        str == LanguageString.GetLang(OnRequestText) ? ClanEntryMode.NeedApply : ClanEntryMode.DirectEntry;

    public void CreateClanRequest(string? clanName, string? clanDes, string? clanMode)
    {
        if (myClanInfo != null) return;
        if (string.IsNullOrEmpty(clanName)) GuiUtils.ShowNotice(NeedsNameText);
        else if (GameConfig.ClanCreateCostType == PaidWithItem ? CheckItem() : CheckGold())
            Send(CLAN_CREATE, new() { value = (int)GetEntryModeByStr(clanMode), clanName = clanName, clanDesc = clanDes ?? "" });
    }

    static bool CheckItem()
    {
        if (ItemText.Numbers(GameConfig.ClanCreateItem ?? "") is not [var item, var count]) return false;
        if (PlayerItemManager.Instance.GetItem(item)?.m_ItemTotalCount >= count) return true;
        if (ItemConfig.GetConfig((uint)item) is { } row) GuiUtils.ShowNotice(LackingText, LanguageString.GetLang(row.Name));
        return false;
    }

    static bool CheckGold()
    {
        if (Data.IsGoldEnough((int)GameConfig.ClanCreateDiamond)) return true;
        object?[] question =
            [null, LackOfGoldTitle, GoldItem, LackOfGoldText, ToTheShopText, (int)EventConstants.MESSAGE_CHAT_EJECT_WORLD_LACK_MONEY, null, null, null];
        PanelManager.CheckShow(PanelId.CHAT_MESSAGE, question);
        return false;
    }

    /// <summary>Searches for clans by name, or lists all of them if the text is empty. Pages 0 and 1 both stand for the beginning of the list.</summary>
    public void OnSearchClick(string? str, int page)
    {
        if (string.IsNullOrEmpty(str)) GetApplyClanListRequest(page);
        else SearchClanRequest(str);
    }

    public void GetApplyClanListRequest(int page) => SendAsOutsider(CLAN_QUERY, new() { value = page });

    public void SearchClanRequest(string clanName) => SendAsOutsider(CLAN_QUERY_BYNAME, new() { clanName = clanName });

    public void ApplyEntryClanRequest(int clanId)
    {
        if (GetApplyClanInfoById(clanId) is not (null or { entryMode: ClanEntryMode.NeedApply, haveApplied: true }))
            SendAsOutsider(CLAN_APPLY, new() { value = clanId });
    }

    public void QuitClanRequest()
    {
        if (myClanInfo != null) Send(CLAN_QUIT, new());
    }

    public void GetClanRewardRequest()
    {
        if (myClanInfo == null || haveGetClanReward) return;
        isRewardAsked = true;
        Send(CLAN_GET_REWARD, new());
    }

    public void ApprovalEntryClanRequest(int applyId) => SendAsPresident(CLAN_APPROVAL, new() { value = applyId });
    public void ApprovalAllEntryClanRequest() => SendAsPresident(CLAN_APPROVAL_ALL, new());
    public void RefuseClanApplyRequest(int applyId) => SendAsPresident(CLAN_REFUSE_APPLY, new() { value = applyId });
    public void RefuseAllClanApplyRequest() => SendAsPresident(CLAN_REFUSE_APPLY_ALL, new());
    public void KickClanMemberRequest(long uid) => SendAsPresident(CLAN_KICK, new() { uid = uid });
    public void DismissClanRequest() => SendAsPresident(CLAN_DISMISS, new());

    /// <summary>Sends the president's changes to the clan's page.</summary>
    public void OnModifyBtnClick(string? clanDes, string? clanMode)
    {
        if (myClanInfo is not { } clan || !IsMyselfPresident()) return;
        if (clanDes != clan.clanIntroduce) ModifyClanIntroRequest(clanDes);
        var mode = GetEntryModeByStr(clanMode);
        if (mode != clan.entryMode) ModifyClanEntryModeRequest(mode);
    }

    public void ModifyClanIntroRequest(string? clanDes) => Send(CLAN_MOD_DESC, new() { clanDesc = clanDes ?? "" });

    public void ModifyClanEntryModeRequest(ClanEntryMode entryMode) => Send(CLAN_MOD_JT, new() { value = entryMode == ClanEntryMode.NeedApply ? 1 : 0 });

    void SendAsOutsider(ClientRequestId command, ClanReq request)
    {
        if (myClanInfo == null) Send(command, request);
    }

    void SendAsPresident(ClientRequestId command, ClanReq request)
    {
        if (IsMyselfPresident()) Send(command, request);
    }

    static void Send(ClientRequestId command, ClanReq request) => Data.SendData(request, command);
}
