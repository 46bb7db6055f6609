using System.Linq;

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

    /// <summary>The rows of those whose home is that scene. Whom the guide leads is brought by the server.</summary>
    public static List<uint> LivingIn(uint scene)
    {
        var all = Enumerable.Range(0, NormalNpcConfig.count).Select(ConfigLoader.GetNormalNpcConfigByIndex);
        return [.. all.Where(row => row!.SceneID == scene && row.Id != Controller.GuideController.GuideNpc).Select(row => row!.Id)];
    }

    /// <summary>The scene is left. What quests have changed holds in the next one as well.</summary>
    public void Clear()
    {
        FindMgr.Clear();
        SpawnMgr.Clear();
        ChatList.Clear();
    }
}
