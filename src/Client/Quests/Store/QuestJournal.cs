using System.Linq;
using Mox.GUI;
using Mox.Language;
using Mox.Network;
using request;
using response;

namespace Mox.Manager;

/// <summary>
/// Joins the store of quests to the server and to the screen. A quest is accepted, or handed in, when its dialogue is heard to the end;
/// at a choice the first answer agrees.
/// </summary>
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

    /// <summary>A dialogue that opened by itself at the log-in went down with the scene that was left.</summary>
    void OnArrival(Message message)
    {
        if (!hasJustLoggedIn) return;
        hasJustLoggedIn = false;
        foreach (var info in Store.questInfos.ToArray()) Store.Find(info.questId)?.CheckAutoProcess();
    }

    /// <summary>The server always tells all of his quests.</summary>
    public void Receive(UserQuestList list)
    {
        var quests = Records(list);
        foreach (var quest in quests)
        {
            var before = Store.StateOf(quest.QuestId);
            // The server doesn't know "finished". Taken through Working again, the quest would open its dialogue with every message.
            if (before == QuestStateC.Finish && quest.State == (int)QuestState.Working) continue;
            Store.OnQuestAccept(quest);
            // The daily quest only stands for the day's chore, and is handed in as that begins.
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

    /// <summary>What a running quest wants worked on is there until it has had its work.</summary>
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
        GameDataMgr.Instance.SyncUnitsPosBeforeSwitch();
        Report(work.targetNpc.NpcId);
    }

    /// <summary>The server tells by the id whether it is a quest or the target of one.</summary>
    static void Report(uint id) => GameDataMgr.Instance.SendData(new IdReq { id = (int)id }, ClientRequestId.QUEST_PROGRESS);

    /// <summary>A quest has one entry for each of its needs, in the order of <see cref="QuestNeeds.Of"/>.</summary>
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

    /// <summary>The server has dropped those of other days.</summary>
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

    /// <summary>Files a quest with those who give and take it, for the marks over their heads.</summary>
    internal static void Mark(QuestConfig row, QuestStateC state)
    {
        Npcs.SetQuestStatus(row.ReceiveNPC, row.Id, QuestState.None);
        Npcs.SetQuestStatus(row.SubmitNPC, row.Id, QuestState.None);
        if (state == QuestStateC.Acceptable) Npcs.SetQuestStatus(row.ReceiveNPC, row.Id, QuestState.Accept);
        else if (state is QuestStateC.Working or QuestStateC.Finish) Npcs.SetQuestStatus(row.SubmitNPC, row.Id, QuestUtils.ConvertState(state));
    }

    /// <summary>Now and then the scripts get name, progress and <see cref="Request"/> of each quest to list, if these have changed.</summary>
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

    /// <summary>What a button does for a quest that can be accepted, or handed in, from afar.</summary>
    static Action? Request(QuestWorkingInfo info) => info
        is { State: QuestStateC.Acceptable, Row.RemoteAccpetAbled: PlayerQuestDataMgr.DialogOnRequest }
        or { State: QuestStateC.Finish, Row.RemoteSumibtAbled: PlayerQuestDataMgr.DialogOnRequest } ? () => CallOver(info.questId) : null;

    /// <summary>By the state at the click: the list is a few frames behind.</summary>
    static void CallOver(uint quest)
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

    /// <summary>Another player may come next.</summary>
    internal void Forget()
    {
        Store.Forget();
        Npcs.Clear();
    }
}
