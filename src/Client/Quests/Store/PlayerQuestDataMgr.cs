namespace Mox.Manager;

/// <summary>The state of every quest. It depends on the server's messages, the hero's level and the other quests.</summary>
public sealed partial class PlayerQuestDataMgr : Singleton<PlayerQuestDataMgr>
{
    const int CHECK_EVERY_FRAMES = 30;
    /// <summary>
    /// How a quest can be accepted or handed in without going to its NPC, according to the columns "RemoteAccpetAbled" and "RemoteSumibtAbled". With 0 or 1,
    /// the player has to go there.
    /// </summary>
    internal const uint DialogOnRequest = 2, ByItself = 3, DialogByItself = 4;

    readonly Dictionary<uint, QuestData> questDatas = [];
    /// <summary>The quests that the player can accept, is working on, or has finished; the oldest first.</summary>
    public readonly List<QuestWorkingInfo> questInfos = [];
    bool isInit, isInRefrshInfo;
    int count = CHECK_EVERY_FRAMES;
    uint lastDailyQuestAcceptTime;

    internal QuestData? Find(uint questId) => questDatas.GetValueOrDefault(questId);
    internal QuestStateC StateOf(uint questId) => Find(questId)?.State ?? QuestStateC.None;
    internal void SetState(uint questId, QuestStateC state) => Find(questId)?.State = state;
    public QuestWorkingInfo? GetQuestInfo(uint questId) => Find(questId)?.questInfo;

    public void Init()
    {
        if (!isInit) DataInit();
        isInit = true;
        DataClear();
    }

    void DataInit()
    {
        foreach (var row in QuestConfig.All) questDatas[row.Id] = new QuestData(this, QuestConfig.GetConfig(row.Id)!);
        foreach (var quest in questDatas.Values)
            foreach (var previous in quest.Row.PreviousQuest) Find(previous)?.nextQuests.Add(quest.questId);
    }

    void DataClear()
    {
        foreach (var quest in questDatas.Values) quest.State = quest.Row.Status != 0 ? QuestStateC.Noavailable : QuestStateC.NeedCheckAccept;
    }

    public void ToAcceptQuest(uint questId)
    {
        if (QuestConfig.GetConfig(questId) is { RemoteAccpetAbled: DialogOnRequest } row) GuiUtils.ShowDialog(row.ReceiveString);
    }

    public void ToCommitQuest(uint questId)
    {
        if (QuestConfig.GetConfig(questId) is { RemoteSumibtAbled: DialogOnRequest } row) GuiUtils.ShowDialog(row.SubmitString);
    }

    /// <summary>Takes over the records of all quests. Until all of them have been read, no dialogue may open by itself.</summary>
    public void OnRefreshQuestInfo(PlayerInfoQuest infoQuest)
    {
        isInRefrshInfo = true;
        try
        {
            Init();
            foreach (var quest in infoQuest.QuestArray ?? []) OnQuestAccept(quest);
            foreach (var id in infoQuest.CommitedQuestArray ?? []) OnQuestCommit(id);
            OnDailyQuestInfoRefresh(infoQuest.DailyQuestInfo);
        }
        finally { isInRefrshInfo = false; }
        foreach (var quest in questDatas.Values) quest.CheckAutoProcess();
    }

    public void OnQuestAccept(Quest quest)
    {
        if (Find(quest.QuestId) is not { } data) return;
        // The old counts are cleared first, since they might be from an earlier round, and would finish the quest immediately.
        data.questInfo?.Quest = null;
        data.State = QuestUtils.ConvertState((QuestState)quest.State);
        data.questInfo?.Quest = quest;
    }

    public void OnQuestCommit(uint questId) => SetState(questId, QuestStateC.Commited);

    public void OnRemoveCommitQuest(uint questId)
    {
        if (StateOf(questId) == QuestStateC.Commited) SetState(questId, QuestStateC.NeedCheckAccept);
    }

    public void ClearAllCommitQuest()
    {
        foreach (var id in questDatas.Keys) OnRemoveCommitQuest(id);
    }

    public void OnQuestNeedUpdate(Dictionary<uint, QuestNeed> needChangeDict)
    {
        foreach (var (id, need) in needChangeDict) GetQuestInfo(id)?.OnNeedUpdate(need);
    }

    public void OnLevelChange(uint level)
    {
        foreach (var quest in questDatas.Values) quest.IsLevelCanAccept = quest.Row.MinReceiveLevel <= level && level <= quest.Row.MaxReceiveLevel;
    }

    public void OnAcceptQuestResult(ulong memberId, uint errorId, bool isCheckStatus) =>
        LogUtils.Debug("OnAcceptQuestResult: memberId", memberId, "errorId", errorId, isCheckStatus);

    public void OnQuestProcResult(int questProcResult, string[] args) => LogUtils.Debug("QuestProcResult", questProcResult);

    public void OnDailyQuestInfoRefresh(DailyQuestInfo? dailyQuestInfo)
    {
        var daily = dailyQuestInfo ?? new();
        lastDailyQuestAcceptTime = daily.QuestAcceptTime;
        if (QuestUtils.IsNowAnotherDay(daily.QuestAcceptTime, 0)) OnDailyQuestLineRefresh();
        else if (daily.QuestId != 0)
        {
            OnQuestCommit(QuestConfig.DailyGuideQuest);
            if (daily.QuestFinished) OnQuestCommit(daily.QuestId);
        }
    }

    public void OnDailyQuestLineRefresh()
    {
        if (!isInit) return;
        lastDailyQuestAcceptTime = QuestUtils.Now;
        var roots = QuestUtils.GetDailyLineQuestRoots();
        // A daily quest that the player has finished can still be handed in. He gets no other one that day.
        if (Array.Exists(roots, root => StateOf(root) == QuestStateC.Finish)) return;
        foreach (var root in roots) ClearQuestLineState(root);
        SetState(QuestConfig.DailyGuideQuest, QuestStateC.NeedCheckAccept);
    }

    /// <summary>Makes that quest, and all quests that follow it, impossible to accept.</summary>
    public void ClearQuestLineState(uint quest) => ClearLine(quest, []);

    void ClearLine(uint id, HashSet<uint> seen)
    {
        if (Find(id) is not { } quest || !seen.Add(id)) return;
        quest.State = QuestStateC.UnAcceptable;
        foreach (var next in quest.nextQuests) ClearLine(next, seen);
    }

    public void OnUpdate()
    {
        if (--count >= 0) return;
        count = CHECK_EVERY_FRAMES;
        if (isInit && QuestUtils.IsNowAnotherDay(lastDailyQuestAcceptTime, 0)) OnDailyQuestLineRefresh();
    }

    /// <summary>Called at logout. The NPCs aren't told, since they forget their quests anyway.</summary>
    internal void Forget()
    {
        questDatas.Clear();
        questInfos.Clear();
        isInit = false;
    }
}
