namespace Mox.GUI;

public enum NoticeUIMsgQueueType
{
    RAID_BEGIN, DIALOG, BLACK_SUBTITLE, CAMP_LOGO, QUEST_COMPLETE, LEVEL_UP, FIGHT_CAPACITY_CHANGE, SKILL_UNLOCK, GET_EQUIP,
}

/// <summary>Shows large notices, such as a new level, one after the other. The panel of each notice calls <see cref="PanelClose"/> at its end.</summary>
public class NoticeUIMsgQueue
{
    public static NoticeUIMsgQueue? Instance { get; private set; }

    /// <summary>The notices that are waiting. The first one is on the screen.</summary>
    public readonly List<NoticeUIMsgQueueType> showQueue = [];
    /// <summary>Whether a completed quest or a new level is being announced. No other panel may open by itself during that time.</summary>
    internal static bool Tells => Instance?.showQueue is [NoticeUIMsgQueueType.QUEST_COMPLETE or NoticeUIMsgQueueType.LEVEL_UP, ..];
    internal static bool IsNamingPlace => Instance?.showQueue is [NoticeUIMsgQueueType.CAMP_LOGO, ..];
    public uint levelRecord;
    /// <summary>The quest whose reward the banner shows.</summary>
    internal uint questRecord;

    public NoticeUIMsgQueue()
    {
        Instance?.Destroy();
        Instance = this;
        Singletons.OnReset(() => Instance = null);
        MessageManager.AddMessageListener(EventConstants.PLAYER_AND_SCENE_LOADED, OnLoaded);
    }

    public void Destroy() => MessageManager.RemoveMessageListener(EventConstants.PLAYER_AND_SCENE_LOADED, OnLoaded);

    void OnLoaded(Message message) { }

    public void CheckShowQueue(NoticeUIMsgQueueType type)
    {
        if (showQueue.Contains(type)) return;
        showQueue.Add(type);
        if (showQueue.Count == 1) ShowNext();
    }

    public void PanelClose(NoticeUIMsgQueueType type)
    {
        if (showQueue.Count == 0 || showQueue[0] != type) return;
        showQueue.RemoveAt(0);
        ShowNext();
    }

    /// <summary>Opens the panel for the first notice. Some kinds of notices have no panel here, and are shown by the code that queued them.</summary>
    void ShowNext()
    {
        if (showQueue.Count == 0) return;
        var (panel, first, second) = showQueue[0] switch
        {
            NoticeUIMsgQueueType.CAMP_LOGO => (PanelId.STATE_MSG, (int)StateMsgPanel.StateMsgType.CAMP_LOGO, 0u),
            NoticeUIMsgQueueType.QUEST_COMPLETE => (PanelId.STATE_MSG, (int)StateMsgPanel.StateMsgType.QUEST_COMPLETED, questRecord),
            NoticeUIMsgQueueType.FIGHT_CAPACITY_CHANGE => (PanelId.STATE_MSG, (int)StateMsgPanel.StateMsgType.FIGHT_CAPACITY, 0u),
            NoticeUIMsgQueueType.LEVEL_UP => (PanelId.SPECIAL_MSG_ALL, (int)SysLevelUp.LevelUpType.ONCE, levelRecord),
            _ => default,
        };
        if (panel != 0) PanelManager.CheckShow(panel, new object[] { first, second });
    }

    /// <summary>Drops all notices, and closes the one that is on the screen.</summary>
    public void Clear()
    {
        showQueue.Clear();
        PanelManager.Close(PanelId.STATE_MSG);
        PanelManager.Close(PanelId.SPECIAL_MSG_ALL);
    }
}
