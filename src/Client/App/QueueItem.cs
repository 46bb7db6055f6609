namespace Mox.Engine;

/// <summary>The kinds of timed jobs that the server knows.</summary>
public enum PROCESS_TYPE
{
    PROCESS_TYPE_UpgradeBuilding = 1, PROCESS_TYPE_Army_Training, PROCESS_TYPE_Trap_Building, PROCESS_TYPE_Hospital,
    PROCESS_TYPE_World_Go, PROCESS_TYPE_World_Back, PROCESS_TYPE_Rally_Wait, PROCESS_TYPE_Science, PROCESS_TYPE_Equip,
    PROCESS_TYPE_Shelter, PROCESS_TYPE_Vip_Queue, PROCESS_TYPE_Alchemy, PROCESS_TYPE_Military_Rank, PROCESS_TYPE_Hero_Quality,
    PROCESS_TYPE_Trap_Repair, PROCESS_TYPE_Wall_Repair,
}

/// <summary>One timed job. When its time is up, the client tells the server once.</summary>
public sealed class QueueItem
{
    const int Finished = -1;

    UserQueueResp? m_userQueue;
    float _lastTime;

    public int m_qID { get; private set; }
    public int m_startTime { get; private set; }
    /// <summary>Seconds that the manager had already counted since its last check when this job began. The job's first check leaves them out.</summary>
    public float m_initIntervalTime;

    public UserQueueResp? UserQueue => m_userQueue;

    /// <summary>The seconds left by the server's clock. A job without a start time counts down by itself.</summary>
    public float m_leftTime
    {
        get => m_startTime < 1 ? _lastTime : (float)(m_userQueue!.endTime - Data.GetClientSeconds());
        set => _lastTime = value;
    }

    public void InitQueue(UserQueueResp p_userQueue)
    {
        m_userQueue = p_userQueue;
        m_qID = p_userQueue.qid;
        m_startTime = p_userQueue.startTime;
        _lastTime = p_userQueue.lastTime;
        p_userQueue.endTime = p_userQueue.startTime + p_userQueue.lastTime;
        RemoveProcess();
    }

    /// <summary>Tells the server if the job has ended.</summary>
    public void RemoveProcess()
    {
        if (m_leftTime > 0 || m_userQueue == null || m_startTime < 1) return;
        Data.SendData(new IntInfo { value = m_qID }, ClientRequestId.QUEUE_FREE_SPEED_UP);
        ClearQueue();
    }

    public void OnFrame(float p_timeInterval)
    {
        _lastTime = m_leftTime - (p_timeInterval - Math.Max(0, m_initIntervalTime));
        m_initIntervalTime = 0;
        RemoveProcess();
    }

    public void ClearQueue()
    {
        m_startTime = Finished;
        _lastTime = 0;
    }

    public void CreateProcess(int p_type_ui) { }
}
