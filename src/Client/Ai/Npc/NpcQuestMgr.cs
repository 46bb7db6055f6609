namespace Mox.Units.Npc;

/// <summary>
/// Shows, hides and changes NPCs as the player's quests require, always for all NPCs of a kind. Changes take effect once a frame, not within the
/// call.
/// </summary>
public sealed partial class NpcQuestMgr
{
    readonly QuestWishes<bool> visibleNpc = new();
    readonly QuestWishes<uint> actionGroungNpc = new();

    /// <summary>The quest for which ShowNpc, HideNpc and ChangeNpcAction record or withdraw changes.</summary>
    public uint questIdTemp;
    public bool isRemoveNpcScript;

    /// <param name="sortId">The quest's position in the story. If several quests disagree, the latest decides.</param>
    public void SetNpcVisible(uint npcId, uint sortId, bool visible, uint questId) => visibleNpc.Set(npcId, sortId, questId, visible);
    public void RemoveNpcVisible(uint npcId, uint questId) => visibleNpc.Remove(npcId, questId);
    public bool GetNpcVisible(uint npcId) => !visibleNpc.TryGet(npcId, out var visible) || visible;

    public void SetNpcAction(uint npcId, uint sortId, uint actionGroup, uint questId) =>
        actionGroungNpc.Set(npcId, sortId, questId, actionGroup);
    public void RemoveNpcAction(uint npcId, uint questId) => actionGroungNpc.Remove(npcId, questId);
    public uint GetNpcAction(uint npcId) => actionGroungNpc.TryGet(npcId, out var group) ? group : 0;

    internal bool TryGetVisible(uint npcId, out bool visible) => visibleNpc.TryGet(npcId, out visible);
    internal bool TryGetAction(uint npcId, out uint group) => actionGroungNpc.TryGet(npcId, out group);

    public void ShowNpc(uint id) => Wish(visibleNpc, id, true);
    public void HideNpc(uint id) => Wish(visibleNpc, id, false);
    public void ChangeNpcAction(uint id, uint actionGroup) => Wish(actionGroungNpc, id, actionGroup);

    void Wish<T>(QuestWishes<T> wishes, uint npc, T value)
    {
        if (isRemoveNpcScript) wishes.Remove(npc, questIdTemp);
        else wishes.Set(npc, QuestConfig.GetConfig(questIdTemp)?.QuestSequence ?? 0, questIdTemp, value);
    }

    public void OnUpdate()
    {
        foreach (var npc in actionGroungNpc.TakeChanged()) NpcHelper.RefreshNpcAction(npc);
        foreach (var npc in visibleNpc.TakeChanged()) NpcHelper.RefreshNpcVisible(npc);
    }

    public void Clear()
    {
        visibleNpc.Clear();
        actionGroungNpc.Clear();
        activeNpcDict.Clear();
        questStatusDict.Clear();
        dialogNpc.Clear();
        branchNpc.Clear();
    }
}
