namespace Mox.Clan;

public enum ClanEntryMode { DirectEntry, NeedApply }

public enum ClanJob { NormalMember, President }

/// <summary>A member of a clan, identified by <see cref="uid"/>, or a player who has applied to join it, identified by <see cref="applyId"/>.</summary>
public sealed class ClanMember
{
    public long uid;
    public string name = "", icon = "";
    public int level;
    public ClanJob clanJob;
    public int applyId;
}

/// <summary>The player's own clan, or another one that he might join. For other clans, the server sends neither the members nor the president.</summary>
public sealed class ClanInfos
{
    public int clanId;
    public string clanName = "", clanIntroduce = "";
    public long presidentUid;
    public int curMemberCount, totalMemberCount;
    public ClanEntryMode entryMode;
    public bool haveApplied;

    readonly List<ClanMember> clanMembersList = [], applyMembersList = [];

    public List<ClanMember> ClanMembersList => clanMembersList;

    /// <summary>The players who have applied to join the clan. Only its president can see them.</summary>
    public List<ClanMember> ApplyMembersList => applyMembersList;

    static bool Presides => ClanMgr.Instance.IsMyselfPresident();

    internal static ClanEntryMode ModeOf(int joinType) => joinType == 1 ? ClanEntryMode.NeedApply : ClanEntryMode.DirectEntry;

    internal static ClanJob JobOf(ClanMemberResp record) => record.privileges == 1 ? ClanJob.President : ClanJob.NormalMember;

    /// <summary>Takes over what the server sends about any clan, including those that the player isn't in.</summary>
    internal void TakePage(ClanResp clan, int members)
    {
        (clanId, clanName, clanIntroduce, entryMode) = (clan.clanId, clan.clanName, clan.clanDesc, ModeOf(clan.joinType));
        (curMemberCount, totalMemberCount) = (members, (int)GameConfig.ClanPlayerNumLimit);
    }

    public ClanMember? GetClanMemberByUid(long uid) => clanMembersList.Find(member => member.uid == uid);

    public ClanMember? GetApplyMemberByApplyId(int applyId) => applyMembersList.Find(applicant => applicant.applyId == applyId);

    public void InitClanMembersList(List<ClanMemberResp> records)
    {
        clanMembersList.Clear();
        records.ForEach(AddOneClanMember);
    }

    public void AddOneClanMember(ClanMemberResp record)
    {
        clanMembersList.Add(new ClanMember { uid = record.uid, name = record.uname, level = record.ulevel, clanJob = JobOf(record) });
        curMemberCount = clanMembersList.Count;
    }

    public void RemoveOneClanMember(long uid)
    {
        if (clanMembersList.Count == 0) return;
        RemoveLast(clanMembersList, member => member.uid == uid);
        curMemberCount = clanMembersList.Count;
    }

    public void InitApplyMembersList(List<ClanApplyResp> records)
    {
        RemoveAllApplyMember();
        records.ForEach(AddOneApplyMember);
    }

    public void AddOneApplyMember(ClanApplyResp record)
    {
        if (Presides) applyMembersList.Add(new ClanMember { applyId = record.id, name = record.uname, level = record.ulevel });
    }

    public void RemoveOneApplyMember(int applyId)
    {
        if (Presides) RemoveLast(applyMembersList, applicant => applicant.applyId == applyId);
    }

    public void RemoveAllApplyMember()
    {
        if (Presides) applyMembersList.Clear();
    }

    static void RemoveLast(List<ClanMember> people, Predicate<ClanMember> match)
    {
        if (people.FindLastIndex(match) is >= 0 and var at) people.RemoveAt(at);
    }
}
