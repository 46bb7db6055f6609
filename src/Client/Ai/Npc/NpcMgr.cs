namespace Mox.Units.Npc;

/// <summary>The NPCs that the client itself creates, moves and removes. The server's NPCs are in <see cref="MapUnitsManager"/>.</summary>
public sealed class NpcMgr
{
    public NpcFindMgr FindMgr { get; } = new();
    public NpcSpawnMgr SpawnMgr { get; } = new();
    public NpcQuestMgr QuestMgr { get; } = new();
    public List<NpcChat> ChatList { get; } = [];

    /// <summary>The table rows of the people who live in a scene, except the one that the guide leads new players to: the server creates him.</summary>
    public static List<uint> LivingIn(uint scene)
    {
        var all = Enumerable.Range(0, NormalNpcConfig.count).Select(ConfigLoader.GetNormalNpcConfigByIndex);
        return [.. all.Where(row => row!.SceneID == scene && row.Id != Controller.GuideController.GuideNpc).Select(row => row!.Id)];
    }

    /// <summary>Called when the hero leaves a scene. Changes that quests have made to NPCs are kept for the next one.</summary>
    public void Clear()
    {
        FindMgr.Clear();
        SpawnMgr.Clear();
        ChatList.Clear();
    }
}
