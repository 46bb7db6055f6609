using Jq.Game;
using Mox.Units.Npc;

namespace Nerrin.Client.Tests.Ai;

public sealed class NpcQuestTests
{
    const uint Npc = 42;

    readonly NpcQuestMgr quests = new();

    [Fact]
    public void Quests_to_hand_in_come_first_and_then_those_to_accept()
    {
        Assert.Equal(QuestState.None, quests.GetQuestStatus(Npc).Second);
        quests.SetQuestStatus(Npc, 1, QuestState.Working);
        quests.SetQuestStatus(Npc, 2, QuestState.Finished);
        quests.SetQuestStatus(Npc, 3, QuestState.Accept);
        Assert.Equal([2, 3, 1], quests.GetQuestList(Npc).Select(quest => quest.First));
        quests.SetQuestStatus(Npc, 1, QuestState.Finished);
        Assert.Equal([2, 1, 3], quests.GetQuestList(Npc).Select(quest => quest.First));
        Assert.False(quests.HasQuestWorking(Npc));
    }

    [Fact]
    public void An_NPC_is_a_quest_target_until_the_last_quest_is_done_with_it()
    {
        quests.RemoveActiveNpc(Npc);
        quests.AddActiveNpc(Npc);
        quests.AddActiveNpc(Npc);
        quests.RemoveActiveNpc(Npc);
        Assert.True(quests.IsNpcActive(Npc));
        quests.RemoveActiveNpc(Npc);
        Assert.False(quests.IsNpcActive(Npc));
    }
}
