namespace Mox.Manager;

/// <summary>The player's progress with one quest, as counted by the server. When he has done everything, the quest becomes finished.</summary>
public sealed class QuestWorkingInfo
{
    public uint questId, cfgId;
    public Action? StateUpdateHandle, NeedUpdateHandle, DestroyHandle;
    public double lastStateChangeTime;
    Quest? quest;

    static PlayerQuestDataMgr Store => PlayerQuestDataMgr.Instance;

    public uint cfgIndex => cfgId;
    public QuestStateC State => Store.StateOf(questId);
    public QuestNeed[]? QuestNeed => quest?.QuestNeedArray;
    internal QuestConfig Row => QuestConfig.GetConfig(cfgId)!;

    public Quest? Quest
    {
        get => quest;
        set
        {
            quest = value;
            NeedsChanged();
        }
    }

    public void OnInit(uint questId)
    {
        cfgId = this.questId = questId;
        Store.questInfos.Add(this);
        lastStateChangeTime = Clock.Time;
    }

    public void OnDestroy()
    {
        DestroyHandle?.Invoke();
        Store.questInfos.Remove(this);
    }

    public void OnStateChange(QuestStateC oldState, QuestStateC newState)
    {
        StateUpdateHandle?.Invoke();
        CheckCanFinish();
        lastStateChangeTime = Clock.Time;
    }

    public void OnNeedUpdate(QuestNeed need)
    {
        if (QuestNeed is not { } needs) return;
        var at = Array.FindIndex(needs, old => old.NeedId == need.NeedId);
        if (at >= 0) needs[at] = need;
        NeedsChanged();
    }

    void NeedsChanged()
    {
        CheckCanFinish();
        if (State == QuestStateC.Working) NeedUpdateHandle?.Invoke();
    }

    public void CheckCanFinish()
    {
        if (quest == null || State != QuestStateC.Working) return;
        if (Array.TrueForAll(QuestNeed ?? [], need => need.NeedCount >= Wanted(need))) Store.SetState(questId, QuestStateC.Finish);
    }

    /// <summary>How many the quest asks for; 0 if its row doesn't list this need.</summary>
    internal uint Wanted(QuestNeed need) => (QuestNeedType)need.NeedType switch
    {
        QuestNeedType.KillEnemy => QuestUtils.NumberOf(need.NeedId, Row.KillTarget, Row.KillNumber) ?? 0,
        QuestNeedType.Counter => QuestUtils.NumberOf(need.NeedId, Row.CounterTarget, Row.CounterNumber) ?? 0,
        QuestNeedType.Raid or QuestNeedType.Dialog => 1,
        _ => 0,
    };
}
