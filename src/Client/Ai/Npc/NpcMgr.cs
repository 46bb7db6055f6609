namespace Mox.Units.Npc;

/// <summary>
/// The NPCs that the client itself makes, steps and removes. They are no units of <see cref="MapUnitsManager"/>, where the server's live.
/// </summary>
public sealed class NpcMgr
{
    public NpcFindMgr FindMgr { get; } = new();
    public NpcSpawnMgr SpawnMgr { get; } = new();
    public NpcQuestMgr QuestMgr { get; } = new();
    /// <summary>Of those who talk.</summary>
    public List<NpcChat> ChatList { get; } = [];

    /// <summary>The scene is left. What quests have changed holds in the next one as well.</summary>
    public void Clear()
    {
        FindMgr.Clear();
        SpawnMgr.Clear();
        ChatList.Clear();
    }
}
