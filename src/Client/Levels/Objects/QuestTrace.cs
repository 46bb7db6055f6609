namespace Mox.Share;

/// <summary>Shows the lasting result of a quest in a level: its children appear once the player has done enough for the quest, and stay for good.</summary>
public sealed class QuestTrace : Component
{
    public uint quest, counter;

    bool IsThere => PlayerQuestDataMgr.Instance.StateOf(quest) == QuestStateC.Commited || QuestUtils.IsQuestCountMax(quest, counter);

    public override void FrameStep()
    {
        if (!IsThere) return;
        foreach (var child in Transform.Children) child.Object.SetActive(true);
        Enabled = false;
    }
}
