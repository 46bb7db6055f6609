using QuestStatus = Mox.Utils.Pair<uint, Jq.Game.QuestState>;

namespace Mox.Units.Npc;

// Keeps track of which NPCs are needed for which of the player's quests.
partial class NpcQuestMgr
{
    readonly Dictionary<uint, List<QuestStatus>> questStatusDict = [];
    readonly Dictionary<uint, List<uint>> dialogNpc = [], branchNpc = [];
    /// <summary>How many active quests send the player to each NPC; never 0.</summary>
    readonly Dictionary<uint, uint> activeNpcDict = [];

    public void OnQuestStateChange(uint questId, QuestStateC oldState, QuestStateC newState)
    {
        if (QuestConfig.GetConfig(questId) is not { } row) return;
        // The quest may have moved on by now, so its current state counts, not the reported one.
        QuestJournal.Mark(row, PlayerQuestDataMgr.Instance.StateOf(questId));
        if (oldState != QuestStateC.Working && newState != QuestStateC.Working) return;
        foreach (var id in row.TargetNpcId)
        {
            if (newState == QuestStateC.Working) AddActiveNpc(id);
            else RemoveActiveNpc(id);
            foreach (var npc in GameMgr.Instance.NpcMgr.FindMgr.OfKind(id)) (npc as TargetNpc)?.OnQuestUpdate(questId, newState);
        }
    }

    public static int ConvertToGovernState(QuestStateC state) => state switch { QuestStateC.Working => 1, QuestStateC.Finish => 2, QuestStateC.Commited => 3, _ => 0 };

    public bool IsNpcActive(uint npcConfigId) => activeNpcDict.ContainsKey(npcConfigId);
    public void AddActiveNpc(uint npcConfigId) => activeNpcDict[npcConfigId] = activeNpcDict.GetValueOrDefault(npcConfigId) + 1;

    public void RemoveActiveNpc(uint npcConfigId)
    {
        if (activeNpcDict.Remove(npcConfigId, out var count) && count > 1) activeNpcDict[npcConfigId] = count - 1;
    }

    /// <summary>The NPC's quests with their states: first those to hand in, then those to accept, then the others.</summary>
    public List<QuestStatus> GetQuestList(uint npcId) => ListOf(questStatusDict, npcId);
    public QuestStatus GetQuestStatus(uint npcId) => GetQuestList(npcId) is [var first, ..] ? first : new QuestStatus(0, QuestState.None);
    public bool HasQuestWorking(uint npcId) => GetQuestList(npcId).Exists(quest => quest.Second == QuestState.Working);

    public void SetQuestStatus(uint npcId, uint questId, QuestState state)
    {
        var quests = GetQuestList(npcId);
        quests.RemoveAll(quest => quest.First == questId);
        var status = new QuestStatus(questId, state);
        var at = quests.FindIndex(quest => SortByState(quest, status) > 0);
        quests.Insert(at < 0 ? quests.Count : at, status);
    }

    public static int SortByState(QuestStatus a, QuestStatus b) => (a.Second, b.Second) switch
    {
        (QuestState.Finished, _) => -1,
        (_, QuestState.Finished) => 1,
        (QuestState.Accept, _) => -1,
        (_, QuestState.Accept) => 1,
        _ => 0,
    };

    public void SetQuestDialog(uint npcId, uint dialogId) => AddOnce(ListOf(dialogNpc, npcId), dialogId);
    public void RemoveQuestDialog(uint npcId, uint dialogId) => ListOf(dialogNpc, npcId).Remove(dialogId);
    public uint GetQuestDialog(uint npcId) => ListOf(dialogNpc, npcId) is [var first, ..] ? first : 0;

    public void SetQuestBranch(uint npcId, uint questId) => AddOnce(ListOf(branchNpc, npcId), questId);
    public void RemoveQuestBranch(uint npcId, uint questId) => ListOf(branchNpc, npcId).Remove(questId);
    public uint GetQuestBranch(uint npcId) => ListOf(branchNpc, npcId) is [var first, ..] ? first : 0;

    static List<T> ListOf<T>(Dictionary<uint, List<T>> lists, uint npcId) => lists.TryGetValue(npcId, out var list) ? list : lists[npcId] = [];

    static void AddOnce(List<uint> ids, uint id)
    {
        if (!ids.Contains(id)) ids.Add(id);
    }
}
