namespace Mox.Manager;

/// <summary>Connects the quests with server and screen. One is accepted or handed in when its dialogue has ended with the first answer.</summary>
public sealed class QuestJournal : Singleton<QuestJournal>
{
    const int LongestDialogue = 100;

    readonly QuestCompass compass = new();
    string shown = "";
    bool hasJustLoggedIn;

    static PlayerQuestDataMgr Store => PlayerQuestDataMgr.Instance;
    static Units.Npc.NpcQuestMgr Npcs => GameMgr.Instance.NpcMgr.QuestMgr;

    public QuestJournal()
    {
        EventConstants.DIALOG_HIDE.Listen(OnDialogEnd);
        EventConstants.MESSAGE_ON_CLOSE_LOADING.Listen(OnArrival);
        SingManager.Instance.Completed += OnWorkDone;
        PlayerChange.Clears(Forget);
    }

    public void LoginReceive(UserQuestList? list)
    {
        var quests = Records(list);
        Store.OnRefreshQuestInfo(new PlayerInfoQuest { QuestArray = quests, DailyQuestInfo = Daily(quests) ?? new() });
        Store.OnLevelChange((uint)(HeroMgr.Instance.MainHero?.level ?? 0));
        ShowTargets(quests);
        hasJustLoggedIn = true;
    }

    /// <summary>Opens the dialogues again that open by themselves, since those from the log-in were closed by the change of scene.</summary>
    void OnArrival(Message message)
    {
        if (!hasJustLoggedIn) return;
        hasJustLoggedIn = false;
        foreach (var info in Store.questInfos.ToArray()) Store.Find(info.questId)?.CheckAutoProcess();
    }

    /// <summary>Takes over the player's quests; the server always sends all of them.</summary>
    public void Receive(UserQuestList list)
    {
        var quests = Records(list);
        foreach (var quest in quests)
        {
            var before = Store.StateOf(quest.QuestId);
            // The server doesn't know the state "finished". If the quest went through Working again, it would open its dialogue with every message.
            if (before == QuestStateC.Finish && quest.State == (int)QuestState.Working) continue;
            Store.OnQuestAccept(quest);
            // The quest for the day's work only leads to that, and counts as handed in when it begins: that is no reason to celebrate.
            if (quest.QuestId != QuestConfig.DailyGuideQuest && before != QuestStateC.Commited && Store.StateOf(quest.QuestId) == QuestStateC.Commited
                && NoticeUIMsgQueue.Instance is { } notices)
            {
                notices.questRecord = quest.QuestId;
                notices.CheckShowQueue(NoticeUIMsgQueueType.QUEST_COMPLETE);
            }
        }
        if (Daily(quests) is { } daily) Store.OnDailyQuestInfoRefresh(daily);
        ShowTargets(quests);
    }

    /// <summary>Shows the things that a running quest wants the player to work on, until he has done so.</summary>
    static void ShowTargets(Quest[] quests)
    {
        foreach (var quest in quests)
        {
            (Npcs.questIdTemp, Npcs.isRemoveNpcScript) = (quest.QuestId, Store.StateOf(quest.QuestId) != QuestStateC.Working);
            foreach (var id in QuestConfig.GetConfig(quest.QuestId)!.TargetNpcId)
            {
                if (QuestUtils.IsQuestCountMax(quest.QuestId, TargetNpcConfig.GetConfig(id)?.AcquireCounter ?? 0)) Npcs.HideNpc(id);
                else Npcs.ShowNpc(id);
            }
        }
    }

    static void OnWorkDone(SingManager.SingEntry work)
    {
        if (work.type != SingManager.SingType.TargetNpc) return;
        Data.SyncUnitsPosBeforeSwitch();
        Report(work.targetNpc.NpcId);
    }

    /// <summary>Tells the server of progress. By the id it knows whether that is a quest or the target of one.</summary>
    static void Report(uint id) => Data.SendData(new IdReq { id = (int)id }, ClientRequestId.QUEST_PROGRESS);

    /// <summary>Turns the server's list into quests, each with an entry for every need, in the order of <see cref="QuestNeeds.Of"/>.</summary>
    static Quest[] Records(UserQuestList? list) =>
    [
        .. from entry in list?.userQuest ?? []
           group entry by (uint)entry.questId into entries
           let row = QuestConfig.GetConfig(entries.Key)
           where row != null
           select new Quest
           {
               QuestId = entries.Key,
               State = entries.First().state,
               QuestNeedArray = [.. QuestNeeds.Of(row).Zip(entries, (need, entry) => new QuestNeed { NeedType = (int)need.Type, NeedId = need.Id, NeedCount = (uint)entry.amount })],
           },
    ];

    /// <summary>Finds today's daily quest; the server has removed those of other days.</summary>
    static DailyQuestInfo? Daily(Quest[] quests) => Array.Find(quests, quest => QuestUtils.IsDailyLineQuestRoot(quest.QuestId)) is { } root
        ? new DailyQuestInfo { QuestId = root.QuestId, QuestAcceptTime = QuestUtils.Now, QuestFinished = root.State == (int)QuestState.Commited }
        : null;

    static void OnDialogEnd(Message message)
    {
        if (message.Body is not uint last) return;
        var quest = Store.questInfos.Find(info => info.State switch
        {
            QuestStateC.Acceptable => EndOf(info.Row.ReceiveString) == last,
            QuestStateC.Finish => EndOf(info.Row.SubmitString) == last,
            _ => false,
        });
        if (quest != null) Report(quest.questId);
    }

    static uint EndOf(uint dialog)
    {
        for (var i = 0; i < LongestDialogue && DialogConfig.GetConfig(dialog) is { } row; i++)
        {
            var next = row.DialogBranchs is [var yes, ..] ? yes : row.NextDialog;
            if (next == 0 || row.ClosesDialog) break;
            dialog = next;
        }
        return dialog;
    }

    /// <summary>Tells the NPCs who give and take the quest of its state, for the marks over their heads.</summary>
    internal static void Mark(QuestConfig row, QuestStateC state)
    {
        Npcs.SetQuestStatus(row.ReceiveNPC, row.Id, QuestState.None);
        Npcs.SetQuestStatus(row.SubmitNPC, row.Id, QuestState.None);
        if (state == QuestStateC.Acceptable) Npcs.SetQuestStatus(row.ReceiveNPC, row.Id, QuestState.Accept);
        else if (state is QuestStateC.Working or QuestStateC.Finish) Npcs.SetQuestStatus(row.SubmitNPC, row.Id, QuestUtils.ConvertState(state));
    }

    /// <summary>Now and then the scripts get the name, progress and <see cref="Request"/> of each quest for their list, if any has changed.</summary>
    public void OnUpdate()
    {
        const int FramesPerLook = 10;
        Store.OnUpdate();
        compass.OnUpdate();
        if (Clock.Frame % FramesPerLook != 0) return;
        var running = Store.questInfos.FindAll(info => info.State != QuestStateC.Acceptable || Request(info) != null);
        running.Sort(QuestUtils.SortQuests);
        string[] lines = [.. running.SelectMany(info => (string[])[LanguageString.GetLang(info.Row.QuestName), Progress(info)])];
        if (shown == (shown = string.Join('\n', lines))) return;
        GuiMgr.Instance.CallLuaUIMgrParamFunction("questPanel", "Show", [lines, running.Select(Request).ToArray()]);
    }

    /// <summary>What the button beside a quest does if that can be accepted or handed in from afar; else null.</summary>
    static Action? Request(QuestWorkingInfo info) => info
        is { State: QuestStateC.Acceptable, Row.RemoteAccpetAbled: PlayerQuestDataMgr.DialogOnRequest }
        or { State: QuestStateC.Finish, Row.RemoteSumibtAbled: PlayerQuestDataMgr.DialogOnRequest } ? () => AcceptOrHandIn(info.questId) : null;

    /// <summary>Accepts the quest or hands it in. Its state is read now, since the list with the button may be some frames old.</summary>
    static void AcceptOrHandIn(uint quest)
    {
        if (Store.StateOf(quest) == QuestStateC.Acceptable) Store.ToAcceptQuest(quest);
        else if (Store.StateOf(quest) == QuestStateC.Finish) Store.ToCommitQuest(quest);
    }

    static string Progress(QuestWorkingInfo info) => info.State switch
    {
        QuestStateC.Acceptable => info.Row.ReceiveDescription ?? "",
        QuestStateC.Finish => LanguageString.Say(info.Row.FinishDescription ?? ""),
        _ => LanguageString.Say(info.Row.TargetDescription ?? "") + (info.QuestNeed is { Length: > 0 } needs ? $"  {needs.Sum(need => need.NeedCount)}/{needs.Sum(need => info.Wanted(need))}" : ""),
    };

    /// <summary>Called at logout, since another player may log in next.</summary>
    internal void Forget()
    {
        Store.Forget();
        Npcs.Clear();
    }
}
