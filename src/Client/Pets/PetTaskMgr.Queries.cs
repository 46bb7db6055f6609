namespace Mox.Manager;

// What the pet's panel needs to know about expeditions.
public partial class PetTaskMgr
{
    const string ReadyText = "1001574";

    public List<int> GetPetTaskConfigIdList()
    {
        if (_petTaskConfigIdList.Count == 0)
            _petTaskConfigIdList.AddRange(Enumerable.Range(0, PetTaskConfig.count).Select(row => (int)ConfigLoader.GetPetTaskConfigByIndex(row).Id));
        return _petTaskConfigIdList;
    }

    public PetTask? GetPetTaskByConfigId(int configId) => _petTaskDic.GetValueOrDefault(configId);

    /// <returns>0 idle, 1 running, 2 finished.</returns>
    public int GetPetTaskState(int taskCfgId) =>
        GetPetTaskByConfigId(taskCfgId) is not { startTime: not 0 } task ? Idle : task.endTime > Now ? Running : Finished;

    public bool HaveCanRewardTask() => _petTaskDic.Keys.Any(id => GetPetTaskState(id) == Finished);

    /// <summary>The expedition that the pet is on; 0 for none.</summary>
    public int GetPetTaskCfgIdByPetId(int petCfgId) =>
        IsPet(petCfgId) ? _petTaskDic.Keys.FirstOrDefault(id => GetPetTaskState(id) != Idle && _petTaskDic[id].petConfigIdList.Contains(petCfgId)) : 0;

    double SecondsLeft(int id) => GetPetTaskState(id) == Running ? _petTaskDic[id].endTime - Now : 0;

    public int GetTaskLeftTime(int taskCfgId) => (int)SecondsLeft(taskCfgId);

    public int GetNeedDiamondCount(int taskCfgId) =>
        PetTaskRules.RecallPrice((int)GameConfig.PetTaskCallBackMax - CurDayLeftCallBackTimes, SecondsLeft(taskCfgId));

    /// <summary>How much food the pet needs to set out. Only our own server requires any.</summary>
    public static int Effort => Data.ServerKnowsAdditions ? PetTaskRules.Effort : 0;

    public int GetTaskCompleteRate(int taskCfgId, int petCfgId) =>
        PetTaskRules.Chance(PetTaskConfig.GetConfig((uint)taskCfgId), EnemyConfig.GetConfig((uint)petCfgId));

    public List<int> GetTaskFeaturesByCfgId(int cfgId) => [.. PetTaskRules.Traits(PetTaskConfig.GetConfig((uint)cfgId))];
    public List<int> GetPetFeaturesByCfgId(int cfgId, bool unLocked) => [.. PetTaskRules.Traits(EnemyConfig.GetConfig((uint)cfgId), unLocked)];

    public bool CheckShowTaskSchedule(int taskCfgId, double time) => GetPetTaskState(taskCfgId) != Running || _petTaskDic[taskCfgId].HasReached(time, Now);

    IEnumerable<PetTaskSchedule> Story(int id) => _petTaskDic[id].petTaskScheduleList.Where(line => CheckShowTaskSchedule(id, line.time));

    /// <summary>The rewards as "item,count;": before the expedition, what it may bring; during it, what has been found so far; afterwards, everything.</summary>
    public string GetRewardListStr(int taskCfgId)
    {
        var state = GetPetTaskState(taskCfgId);
        if (state == Idle) return PetTaskConfig.GetConfig((uint)taskCfgId)?.RewardShow ?? "";
        var last = state == Finished ? _petTaskDic[taskCfgId].endReward : [];
        var all = last.Select(entry => (entry.itemId, entry.itemCount)).Concat(Story(taskCfgId).Select(line => (itemId: line.itemConfigid, line.itemCount)));
        return string.Concat(all.Where(entry => entry.itemId > 0).Select(entry => $"{entry.itemId},{entry.itemCount};"));
    }

    /// <summary>The story so far: the time of each line, and below it what has happened.</summary>
    public string GetTaskScheduleStr(int taskCfgId) => GetPetTaskState(taskCfgId) == Idle
        ? LanguageString.GetLang(ReadyText)
        : string.Concat(Story(taskCfgId).Select(line => $"{TimeUtils.GetTimeSymbolDesc((int)line.time)}\n{Tell(line)}\n"));

    static string Tell(PetTaskSchedule line)
    {
        var text = line.languageConfigId.ToString(CultureInfo.InvariantCulture);
        if (ItemConfig.GetConfig((uint)line.itemConfigid) is not { } item) return LanguageString.GetLang(text);
        var count = item.Categry is ItemCategryConstants.ItemCategry_2 or ItemCategryConstants.ItemCategry_7 ? 1 : line.itemCount;
        return LanguageString.GetLang(text, [LanguageString.GetLang(item.Name), count.ToString(CultureInfo.InvariantCulture)]);
    }
}
