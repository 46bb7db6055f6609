namespace Mox.Engine;

partial class QueueListManage
{
    /// <summary>The id of these requests, which has no name in the list of requests.</summary>
    const int QueueCommand = 2333;

    int freeCount;

    static void Send<T>(T message) where T : class => Data.SendData(message, QueueCommand);

    public void SendQueueCancle(UserQueueResp? p_userQueue)
    {
        LogUtils.Debug("SendQueueCancle");
        if (p_userQueue == null) LogUtils.Error("there is nothing in the queue to cancel");
        else Send(new ItemReq { item = new ItemSpec { itemId = p_userQueue.qid } });
    }

    public void SendQueueSpeedUp(BuildingReq req, OnReceiveServerMsgHandler? handler) => Send(req);

    /// <summary>Sends the request at most once each time the program runs.</summary>
    public void SendQueFreeSpeedUp(int qid, OnReceiveServerMsgHandler? handler)
    {
        if (freeCount >= 1) return;
        Send(new BuildingReq { item1 = new ItemSpec { itemId = qid } });
        freeCount++;
    }

    public void SendQueueHelp(UserQueueResp p_userQueue)
    {
        LogUtils.Debug("OnReceiveQueueHelp");
        Send(new BuildingReq { item1 = new ItemSpec { itemId = p_userQueue.qid }, isImmediately = false });
    }

    public void SendQueueAllianceHelp(UserQueueResp p_userQueue) => Send(new alliance.AllianceReq { intParam = p_userQueue.qid });

    public void SendTreatSolider<T>(T treatLst, OnReceiveServerMsgHandler? handler) where T : class => Send(treatLst);

    public void AnalysisMessage(UserQueueResp? p_userQueue) { }
}
