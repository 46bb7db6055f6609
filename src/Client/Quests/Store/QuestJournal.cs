namespace Mox.Manager;

/// <summary>
/// Passes quests between the server, the scripts' list of quests and the NPCs. When a quest's dialogue ends with the player's agreement, the quest is accepted
/// or handed in.
/// </summary>
public sealed class QuestJournal : Singleton<QuestJournal>
{
    const int LongestDialogue = 100;
    static readonly Comparer<QuestWorkingInfo> byState = Comparer<QuestWorkingInfo>.Create(QuestUtils.SortQuests2);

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

    /// <summary>Reopens dialogues that open by themselves, since the change of scene has closed those that opened at login.</summary>
    void OnArrival(Message message)
    {
        if (!hasJustLoggedIn) return;
        hasJustLoggedIn = false;
        foreach (var info in Store.questInfos.ToArray()) Store.Find(info.questId)?.CheckAutoProcess();
    }

    /// <summary>Takes over the player's quests. The server always sends all of them.</summary>
    public void Receive(UserQuestList list)
    {
        var quests = Records(list);
        foreach (var quest in quests)
        {
            var before = Store.StateOf(quest.QuestId);
            // The server still calls a finished quest "working". If the client accepted that, the quest's dialogue would open again with every message.
            if (before == QuestStateC.Finish && quest.State == (int)QuestState.Working) continue;
            Store.OnQuestAccept(quest);
            // The quest that introduces the daily quests counts as handed in once the player has one of them. He hasn't achieved anything yet, so he isn't
            // congratulated.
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

    /// <summary>
    /// Shows the things that the player has to work on for a quest, until he has done so. After the quest, a script may change how people behave.
    /// </summary>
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
            if (Store.StateOf(quest.QuestId) != QuestStateC.Commited) continue;
            Npcs.isRemoveNpcScript = false;
            LuaUtils.CallLuaClient("RememberQuest", quest.QuestId);
        }
    }

    static void OnWorkDone(SingManager.SingEntry work)
    {
        if (work.type != SingManager.SingType.TargetNpc) return;
        Data.SyncUnitsPosBeforeSwitch();
        Report(work.targetNpc.NpcId);
    }

    /// <summary>Reports progress to the server. The id is that of a quest, or of a thing that the player has worked on for a quest.</summary>
    static void Report(uint id) => Data.SendData(new IdReq { id = (int)id }, ClientRequestId.LOCAL_QUESTS);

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

    /// <summary>Finds today's daily quest. The server has already removed the quests of other days.</summary>
    static DailyQuestInfo? Daily(Quest[] quests) => Array.Find(quests, quest => QuestUtils.IsDailyLineQuestRoot(quest.QuestId)) is { } root
        ? new DailyQuestInfo { QuestId = root.QuestId, QuestAcceptTime = QuestUtils.Now, QuestFinished = root.State == (int)QuestState.Commited }
        : null;

    static void OnDialogEnd(Message message)
    {
        if (message.Body is uint last && QuestOf(last) is { } quest) Report(quest.questId);
    }

    /// <summary>The quest that is accepted or handed in when a dialogue ends with that row.</summary>
    static QuestWorkingInfo? QuestOf(uint last) => Store.questInfos.Find(info => info.State switch
    {
        QuestStateC.Acceptable => EndOf(info.Row.ReceiveString) == last,
        QuestStateC.Finish => EndOf(info.Row.SubmitString) == last,
        _ => false,
    });

    /// <summary>The NPC with whom the player accepts or hands in a quest when a dialogue ends with that row, even from afar; 0 if it isn't about a quest.</summary>
    internal static uint PartnerIn(uint last) => QuestOf(last) is { } quest ? quest.State == QuestStateC.Finish ? quest.Row.SubmitNPC : quest.Row.ReceiveNPC : 0;

    /// <summary>Whether the player accepts a quest by continuing from that row of a dialogue.</summary>
    internal static bool TakesOn(uint last) => QuestOf(last) is { State: QuestStateC.Acceptable };

    /// <summary>The last row of the dialogue, if the player agrees to everything that he is asked.</summary>
    internal static uint EndOf(uint dialog)
    {
        for (var i = 0; i < LongestDialogue && DialogConfig.GetConfig(dialog) is { } row; i++)
        {
            var next = row.DialogBranchs is [var yes, ..] ? yes : row.NextDialog;
            if (next == 0 || row.ClosesDialog) break;
            dialog = next;
        }
        return dialog;
    }

    /// <summary>Tells the NPCs at which the quest begins and ends about its state, so that they show the right mark over their heads.</summary>
    internal static void Mark(QuestConfig row, QuestStateC state)
    {
        Npcs.SetQuestStatus(row.ReceiveNPC, row.Id, QuestState.None);
        Npcs.SetQuestStatus(row.SubmitNPC, row.Id, QuestState.None);
        if (state == QuestStateC.Acceptable) Npcs.SetQuestStatus(row.ReceiveNPC, row.Id, QuestState.Accept);
        else if (state is QuestStateC.Working or QuestStateC.Finish) Npcs.SetQuestStatus(row.SubmitNPC, row.Id, QuestUtils.ConvertState(state));
    }

    /// <summary>
    /// Every few frames, sends the scripts the name, progress, <see cref="Request"/> and directions of each quest, if any of these has changed. Quests that the
    /// player can work on here come first. They even come before the current goal, if that would lead him away from a friend.
    /// </summary>
    public void OnUpdate()
    {
        const int FramesPerLook = 10;
        Store.OnUpdate();
        compass.OnUpdate();
        if (Clock.Frame % FramesPerLook != 0) return;
        // The time of the last change doesn't count, since the client doesn't know it after the next login, and the order would change.
        List<QuestWorkingInfo> quests = [.. Store.questInfos.OrderByDescending(info => info.Row.ShowHighlight).ThenBy(info => info, byState).ThenBy(info => info.questId)];
        var near = quests.FindAll(info => info.State == QuestStateC.Acceptable ? Request(info) != null && QuestWay.IsHere(info) : IsNear(info));
        var far = quests.FindAll(info => info.State != QuestStateC.Acceptable && !IsNear(info));
        List<QuestWorkingInfo> running = [.. near, .. far];
        string[] lines = [.. running.SelectMany(info => (string[])[info.Row.QuestName ?? "", Progress(info)])];
        var comeFirst = near.Count > 0 && Controller.Goal.IsElsewhere && Data.HasCompany;
        if (shown == (shown = $"{near.Count} {comeFirst} {string.Join('\n', lines)}")) return;
        Func<uint>[] ways = [.. running.Select(info => (Func<uint>)(() => QuestWay.Show(info.questId)))];
        GuiMgr.Instance.CallLuaUIMgrParamFunction("questPanel", "Show", [lines, running.Select(Request).ToArray(), ways, near.Count, comeFirst]);
    }

    // On the map, every quest counts as near, since the player can travel from there to any place.
    static bool IsNear(QuestWorkingInfo info) => Request(info) != null || QuestWay.IsHere(info) || RaidUtils.CheckInWorldRaid(Data.CurrentRaidId);

    /// <summary>What a click on the button beside a quest does. Null if the player has to go to the quest's NPC.</summary>
    static Action? Request(QuestWorkingInfo info) => info
        is { State: QuestStateC.Acceptable, Row.RemoteAccpetAbled: PlayerQuestDataMgr.DialogOnRequest }
        or { State: QuestStateC.Finish, Row.RemoteSumibtAbled: PlayerQuestDataMgr.DialogOnRequest } ? () => AcceptOrHandIn(info.questId) : null;

    /// <summary>Accepts the quest or hands it in. Its state is read again here, since the list with the button may be some frames old.</summary>
    static void AcceptOrHandIn(uint quest)
    {
        if (FightManager.ObjectionToTalk is { } objection) objection.Tell();
        else if (Store.StateOf(quest) == QuestStateC.Acceptable) Store.ToAcceptQuest(quest);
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
