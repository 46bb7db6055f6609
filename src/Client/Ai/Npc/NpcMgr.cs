namespace Mox.Units.Npc;

/// <summary>
/// The NPCs that the client itself makes, steps and removes. Those of the server are units of <see cref="MapUnitsManager"/>.
/// </summary>
public sealed class NpcMgr
{
    public NpcFindMgr FindMgr { get; } = new();
    public NpcSpawnMgr SpawnMgr { get; } = new();
    public NpcQuestMgr QuestMgr { get; } = new();
    public List<NpcChat> ChatList { get; } = [];

    /// <summary>The rows of the people who live in that scene, without those to whom the guide leads: the server makes these.</summary>
    public static List<uint> LivingIn(uint scene)
    {
        var all = Enumerable.Range(0, NormalNpcConfig.count).Select(ConfigLoader.GetNormalNpcConfigByIndex);
        return [.. all.Where(row => row!.SceneID == scene && row.Id != Controller.GuideController.GuideNpc).Select(row => row!.Id)];
    }

    /// <summary>Called when a scene is left. What quests have changed about NPCs stays for the next one.</summary>
    public void Clear()
    {
        FindMgr.Clear();
        SpawnMgr.Clear();
        ChatList.Clear();
    }
}
