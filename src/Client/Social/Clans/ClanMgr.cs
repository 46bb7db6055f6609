using Mox.Clan;

namespace Mox.Manager;

/// <summary>The player's clan, the clans that he might join, and his clan's daily reward. Only the server changes them.</summary>
public sealed partial class ClanMgr : Singleton<ClanMgr>
{
    public const string CLAN_REWARD_NEXT_GET_TICK = "CLAN_REWARD_NEXT_GET_TICK";
    const int RewardWaits = 1;

    readonly List<ClanInfos> applyClanList = [];
    readonly Ticker countdown;
    ClanInfos? myClanInfo;
    bool haveGetClanReward, isRewardAsked;
    int nextGetRewardTime, curPageIndex;

    public ClanMgr()
    {
        countdown = new(CLAN_REWARD_NEXT_GET_TICK, EventConstants.CLAN_REWARD_NEXT_GET_TICK, OnTick);
        PlayerChange.Clears(ForgetPlayer);
    }

    public bool IsUnlockClan { get; set; }
    public bool HaveGetClanReward => haveGetClanReward;

    public ClanInfos? MyClanInfo => myClanInfo;

    /// <summary>The results of the player's latest search for clans.</summary>
    public List<ClanInfos> ApplyClanList => applyClanList;

    public bool IsMyselfPresident() => myClanInfo?.presidentUid == (long)Data.myId;

    public ClanInfos? GetApplyClanInfoById(int clanId) => applyClanList.Find(clan => clan.clanId == clanId);

    void ForgetPlayer()
    {
        countdown.Stop();
        applyClanList.Clear();
        myClanInfo = null;
        IsUnlockClan = haveGetClanReward = isRewardAsked = false;
        nextGetRewardTime = curPageIndex = 0;
    }

    /// <summary>Receives two numbers: whether the player has claimed the clan's current reward, and when the next one is available.</summary>
    public void OnReceiveClanRewardGetState(List<int>? values)
    {
        if (values is not [var state, var next]) return;
        haveGetClanReward = state != RewardWaits;
        // The player is only told now, since the server may have refused, for example because his bag was full.
        if (haveGetClanReward && isRewardAsked) GuiUtils.ShowNotice(RewardComesText);
        isRewardAsked = false;
        EventConstants.MESSAGE_GET_CLAN_REWARD_STATE.Send();
        nextGetRewardTime = next;
        countdown.Start();
        OnTick(null);
    }

    internal void OnTick(Message? tick)
    {
        var left = nextGetRewardTime - Data.GetClientSeconds();
        if (left <= 0) countdown.Stop();
        var text = left <= 0 ? "" : TimeUtils.GetTimeSymbolDesc((int)left);
        EventConstants.MESSAGE_CLAN_REWARD_NEXT_GET_COUNT_DOWN.Send(text);
        ClanRaidCorpseCountDown(text);
    }

    /// <summary>Shows a countdown on the corpses in the clan's raid. They disappear when it ends.</summary>
    internal static void ClanRaidCorpseCountDown(string? timeStr)
    {
        if (!WorldMapMgr.Instance.IsInClanRaid()) return;
        foreach (var corpse in GatherMgr.Instance.ResDicValues.Where(resource => resource.IsClanShowHud).ToArray())
            GuiMgr.Instance.CallLuaUIMgrParamFunction("gatherHudPanle", "OnTickGatherHud", [corpse.resource.globalId, timeStr == "" ? null : timeStr]);
    }
}
