using Mox.Constants;
using Mox.Manager;

namespace Mox.GUI;

public enum NoticeUIMsgQueueType { RAID_BEGIN, DIALOG, BLACK_SUBTITLE, CAMP_LOGO, QUEST_COMPLETE, LEVEL_UP, FIGHT_CAPACITY_CHANGE, SKILL_UNLOCK, GET_EQUIP }

/// <summary>Keeps notices in order that are shown one at a time. Who shows one reports its end with <see cref="PanelClose"/>.</summary>
public class NoticeUIMsgQueue
{
    public static NoticeUIMsgQueue? Instance { get; private set; }

    /// <summary>The first one is on the screen.</summary>
    public readonly List<NoticeUIMsgQueueType> showQueue = [];
    /// <summary>What the level-up panel shows.</summary>
    public uint levelRecord;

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
        if (!showQueue.Contains(type)) showQueue.Add(type);
        // Its caller shows it; the queue only keeps two from being asked for at once.
    }

    public void PanelClose(NoticeUIMsgQueueType type)
    {
        if (showQueue.Count > 0 && showQueue[0] == type) showQueue.RemoveAt(0);
    }

    public void Clear() => showQueue.Clear();
}
