namespace Mox.Share;

/// <summary>What a quest has left behind in a level: its children show as soon as the quest has had enough of something, and on every later visit.</summary>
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
