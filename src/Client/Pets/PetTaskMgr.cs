namespace Mox.Manager;

/// <summary>The expeditions of the player's pets. The server runs them; the client counts down their time, and checks requests first.</summary>
public sealed partial class PetTaskMgr : Singleton<PetTaskMgr>
{
    public const string PET_TASK_TICK = "PET_TASK_TICK";

    const int Idle = 0, Running = 1, Finished = 2;

    // The results of a request. "Nothing" means either that the request was sent, or that the expedition's state doesn't allow it.
    const int Nothing = 0, NoRecallsLeft = 1, TooPoor = 2, NoTeam = 3, Started = 4;

    public int CurDayLeftCallBackTimes;

    readonly Dictionary<int, PetTask> _petTaskDic = [];
    readonly List<int> _petTaskConfigIdList = [];
    readonly Ticker ticker;

    public PetTaskMgr()
    {
        ticker = new(PET_TASK_TICK, EventConstants.PET_TASK_TICK, OnTick);
        PlayerChange.Clears(() =>
        {
            _petTaskDic.Clear();
            CurDayLeftCallBackTimes = 0;
            ticker.Stop();
        });
    }

    static double Now => Data.GetClientSeconds();

    internal void Receive(UserPetQuestInfoList push)
    {
        CurDayLeftCallBackTimes = (int)GameConfig.PetTaskCallBackMax - push.rcTime;
        if (push.state == 1) OnPetTaskListResponse(push.info);
        else if (push.state == 2) OnPetTaskListDelete(push.info);
    }

    public void OnPetTaskListResponse(List<UserPetQuestInfo>? list)
    {
        foreach (var record in list ?? [])
        {
            _petTaskDic[record.questCfgId] = PetTask.Of(record, Now);
            EventConstants.MESSAGE_ONE_PET_TASK_UPDATE.Send(record.questCfgId);
        }
        CheckTick();
    }

    public void OnPetTaskListDelete(List<UserPetQuestInfo>? list)
    {
        foreach (var record in list ?? [])
            if (_petTaskDic.Remove(record.questCfgId)) EventConstants.MESSAGE_ONE_PET_TASK_UPDATE.Send(record.questCfgId);
        CheckTick();
    }

    internal bool NeedOnTick() => _petTaskDic.Keys.Any(id => GetPetTaskState(id) == Running);

    /// <summary>Runs the ticker while an expedition lasts, and until the player has been told of its end.</summary>
    void CheckTick()
    {
        if (NeedOnTick() || _petTaskDic.Values.Any(task => task.ToldUntil < task.endTime)) ticker.Start();
        else ticker.Stop();
    }

    /// <summary>Tells the player everything that has happened on the expeditions since the last tick, however long ago that was.</summary>
    void OnTick(Message msg)
    {
        var now = Now;
        foreach (var task in _petTaskDic.Values.Where(task => task.ToldUntil < task.endTime).ToArray())
        {
            var before = task.ToldUntil;
            task.ToldUntil = now;
            if (now < task.endTime) EventConstants.MESSAGE_ONE_PET_TASK_COUNT_DOWN.Send(task.petTaskConfigId);
            if (now >= task.endTime || task.petTaskScheduleList.Any(line => task.HasReached(line.time, now) && !task.HasReached(line.time, before)))
                EventConstants.MESSAGE_ONE_PET_TASK_UPDATE.Send(task.petTaskConfigId);
        }
        CheckTick();
    }

    /// <param name="state">One of <see cref="PetTaskAction"/>.</param>
    /// <returns>1 no recalls left today, 2 too few diamonds, 3 no team, 4 started; else 0.</returns>
    public int SendPetTaskRequest(int state, int taskCfgId, int petGridIndex, int petCfgId)
    {
        if (PetTaskConfig.GetConfig((uint)taskCfgId) is not { } row) return Nothing;
        var team = GetPetTaskByConfigId(taskCfgId)?.petConfigIdList is { } slots && slots.Count >= row.MaxPet ? slots : [];
        switch ((PetTaskAction)state, GetPetTaskState(taskCfgId))
        {
            case (PetTaskAction.Join, Idle) when petGridIndex < row.MaxPet: return Send(Nothing, petCfgId, petGridIndex);
            case (PetTaskAction.Start, Idle): return team.Any(IsPet) ? Send(Started) : NoTeam;
            case (PetTaskAction.Recall, Running) when CurDayLeftCallBackTimes < 1: return NoRecallsLeft;
            case (PetTaskAction.Recall, Running): return Data.GetTotalGold() < GetNeedDiamondCount(taskCfgId) ? TooPoor : Send(Nothing);
            case (PetTaskAction.Collect, Finished): return Send(Nothing);
            case (PetTaskAction.Leave, Idle) when petGridIndex < row.MaxPet && IsPet(team.ElementAtOrDefault(petGridIndex)): return Send(Nothing, petGridIndex);
            default: return Nothing;
        }

        int Send(int result, params int[] more)
        {
            var request = new IntArrayInfo();
            request.array.AddRange([state, taskCfgId, .. more]);
            Data.SendData(request, ClientRequestId.PET_QUEST);
            return result;
        }
    }

    static bool IsPet(int kind) => EnemyConfig.GetConfig((uint)kind) != null;
}
