namespace Mox.Engine;

/// <summary>The player's timed jobs, which come with the login and later pushes. They are checked about once a second.</summary>
public sealed partial class QueueListManage : Singleton<QueueListManage>
{
    const float CheckInterval = 1;

    public readonly List<QueueItem> m_queueListPool = [];
    float m_initIntervalTime;

    public void LoginReceive(LoginResponse loginResponse)
    {
        ClearAllQueueList();
        m_queueListPool.Clear();
        foreach (var record in loginResponse.queues) IntsertNewQueue(record);
    }

    /// <summary>Updates a known job, even one that had ended, or adds a new one.</summary>
    public void UpdateAddQueue(UserQueueResp p_userQueue)
    {
        if (SearchQueueByID(p_userQueue.qid) is not { } item)
        {
            IntsertNewQueue(p_userQueue);
            return;
        }
        item.InitQueue(p_userQueue);
        item.m_initIntervalTime = m_initIntervalTime;
    }

    public void UpdateUserQue(UserQueueResp? userQueue) { if (userQueue != null) UpdateAddQueue(userQueue); }

    public void IntsertNewQueue(UserQueueResp p_userQueue)
    {
        var item = new QueueItem { m_initIntervalTime = m_initIntervalTime };
        item.InitQueue(p_userQueue);
        m_queueListPool.Add(item);
    }

    public void OnFrame()
    {
        m_initIntervalTime += Clock.Delta;
        if (m_initIntervalTime < CheckInterval) return;
        foreach (var item in m_queueListPool.ToArray()) if (item.m_leftTime != 0) item.OnFrame(m_initIntervalTime);
        m_initIntervalTime = 0;
    }

    public void ClearAllQueueList() { foreach (var item in m_queueListPool) item.ClearQueue(); }

    public QueueItem? SearchQueueByID(int p_queueID) => m_queueListPool.Find(i => i.m_qID == p_queueID);
    public List<QueueItem> GetAllQueueList() => m_queueListPool.FindAll(i => i.m_leftTime > 0);
    public List<QueueItem> GetQueueList(PROCESS_TYPE p_process_type) => m_queueListPool.FindAll(i => Is(i, p_process_type) && i.m_leftTime > 0);
    public QueueItem? GetUniQueueList(PROCESS_TYPE processType) => m_queueListPool.Find(i => Is(i, processType) && i.m_leftTime > 0);
    public bool CanUseQueueList(int p_processType) => m_queueListPool.Exists(i => Is(i, (PROCESS_TYPE)p_processType) && i.m_leftTime <= 0);

    static bool Is(QueueItem item, PROCESS_TYPE type) => item.UserQueue?.type == (int)type;
}
