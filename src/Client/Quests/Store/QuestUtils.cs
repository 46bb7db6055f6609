using JqUtils;

namespace Mox.Utils;

public static class QuestUtils
{
    internal const uint MainType = 1, DailyType = 3;
    /// <summary>The only NPC who repeats what he says about a quest while the player is working on it, and that quest.</summary>
    const uint RepeatingNpc = 41000022, RepeatedQuest = 60000146;

    static uint[]? dailyLineQuestRoots;

    static PlayerQuestDataMgr Store => PlayerQuestDataMgr.Instance;
    internal static uint Now => (uint)Data.GetClientSeconds();

    public static QuestStateC ConvertState(QuestState state) => state switch
    {
        QuestState.Working => QuestStateC.Working,
        QuestState.Commited or QuestState.JustCommited => QuestStateC.Commited,
        QuestState.Accept => QuestStateC.NeedCheckAccept,
        QuestState.Finished => QuestStateC.Finish,
        QuestState.Noavailable => QuestStateC.Noavailable,
        _ => QuestStateC.None,
    };

    public static QuestState ConvertState(QuestStateC state) => state switch
    {
        QuestStateC.NeedCheckAccept or QuestStateC.UnAcceptable or QuestStateC.Acceptable => QuestState.Accept,
        QuestStateC.Working => QuestState.Working,
        QuestStateC.Finish => QuestState.Finished,
        QuestStateC.Commited => QuestState.Commited,
        QuestStateC.Noavailable => QuestState.Noavailable,
        _ => QuestState.None,
    };

    public static int FindIndex(uint[]? source, uint target) => Array.IndexOf(source ?? [], target);

    /// <summary>Looks up the number for a target, which has the same position in its list as the target has in the other one. Null if either is missing.</summary>
    internal static uint? NumberOf(uint target, uint[] targets, uint[] numbers) =>
        FindIndex(targets, target) is >= 0 and var at && at < numbers.Length ? numbers[at] : null;

    public static bool IsTargetNpcQuestWork(uint npcId, out uint questId)
    {
        var quest = Store.questInfos.Find(info => info.State == QuestStateC.Working && FindIndex(info.Row.TargetNpcId, npcId) >= 0);
        questId = quest?.questId ?? 0;
        return quest != null;
    }

    public static QuestState GetTargetNpcState(uint npcId, out uint questId) => IsTargetNpcQuestWork(npcId, out questId) ? QuestState.Working : QuestState.None;
    public static QuestState GetTargetNpcState(uint npcId) => GetTargetNpcState(npcId, out _);

    /// <summary>The NPC's dialogues about quests, those that the player can hand in first; null if there are none.</summary>
    /// <param name="questNames">Receives the name of each dialogue's quest.</param>
    public static List<uint>? GetNpcQuestDialogs(uint npcId, List<string>? questNames = null)
    {
        List<QuestWorkingInfo> quests = [.. Store.questInfos];
        quests.Sort(SortQuests2);
        List<uint>? dialogs = null;
        foreach (var quest in quests)
        {
            if (DialogOf(quest, npcId) is not { } dialog) continue;
            (dialogs ??= []).Add(dialog);
            questNames?.Add(quest.Row.QuestName ?? "");
        }
        return dialogs;
    }

    static uint? DialogOf(QuestWorkingInfo quest, uint npcId) => quest.State switch
    {
        QuestStateC.Acceptable when quest.Row.ReceiveNPC == npcId => quest.Row.ReceiveString,
        QuestStateC.Working when npcId == RepeatingNpc && quest.Row is { Id: RepeatedQuest, ReceiveString: not 0 } => quest.Row.ReceiveString,
        QuestStateC.Finish when quest.Row.SubmitNPC == npcId => quest.Row.SubmitString,
        _ => null,
    };

    static QuestNeed? Need(uint questId, uint countId) => Array.Find(Store.GetQuestInfo(questId)?.QuestNeed ?? [], need => need.NeedId == countId);

    public static uint GetQuestCount(uint questId, uint countId) => Need(questId, countId)?.NeedCount ?? 0;

    public static bool IsQuestCountMax(uint questId, uint countId) =>
        Need(questId, countId) is { } need && QuestConfig.GetConfig(questId) is { } row && need.NeedCount >= NumberOf(countId, row.CounterTarget, row.CounterNumber);

    public static bool IsDailyLineQuestRoot(uint questId) => FindIndex(GetDailyLineQuestRoots(), questId) >= 0;

    public static uint[] GetDailyLineQuestRoots()
    {
        if (dailyLineQuestRoots != null) return dailyLineQuestRoots;
        Singletons.OnReset(() => dailyLineQuestRoots = null);
        return dailyLineQuestRoots = DailyQuests.Roots;
    }

    /// <summary>Sorts quests: highlighted ones first, then the most recently changed.</summary>
    public static int SortQuests(QuestWorkingInfo a, QuestWorkingInfo b) =>
        (b.Row.ShowHighlight, b.lastStateChangeTime).CompareTo((a.Row.ShowHighlight, a.lastStateChangeTime)) is not 0 and var order ? order : SortQuests2(a, b);

    public static int SortQuests2(QuestWorkingInfo a, QuestWorkingInfo b) => Layers(b).CompareTo(Layers(a));

    static (int, int) Layers(QuestWorkingInfo quest) => (GetQuestStateLayer(quest.State), GetQuestTypeLayer(quest.Row.QuestType));

    public static int GetQuestStateLayer(QuestStateC state) => state switch { QuestStateC.Finish => 3, QuestStateC.Working => 2, QuestStateC.Acceptable => 1, _ => 0 };
    public static int GetQuestTypeLayer(uint questType) => questType switch { MainType => 2, DailyType => 1, _ => 0 };

    /// <summary>Whether it is now a different day than at that time, by the calendar of this device. A day begins "offset" seconds after midnight.</summary>
    public static bool IsNowAnotherDay(uint targetTime, uint offset) =>
        ZrTime.UnixTimeToDateTime(targetTime - offset).Date != ZrTime.UnixTimeToDateTime(Now - offset).Date;
}
