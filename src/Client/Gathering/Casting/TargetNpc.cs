namespace Mox.Units.Npc;

/// <summary>A thing that a quest wants the player to work on. It flashes while such a quest is active.</summary>
public class TargetNpc(ClientUnitData data, UnitStateMachine usm) : BaseNpc(data, NpcClientType.Target, usm)
{
    public readonly TargetNpcConfig? cfg = TargetNpcConfig.GetConfig(data.SubType);
    public bool isWorking;
    /// <summary>For scripts of other worlds.</summary>
    public float lastTouchTime;

    EffectData? flashEffectData;

    protected override void Start()
    {
        RefreshActionGroup();
        var action = PlayerObj.Object.AddComponent<NpcAction>();
        action.OnAppearDone += (_, _) => FollowQuests();
        action.OnStart(this, [0, cfg?.FunAction ?? 0, 0]);
    }

    public void OnQuestUpdate(uint questId, QuestStateC status)
    {
        LogUtils.Debug("TargetNpc Task", NpcId, cfg?.Name, status);
        FollowQuests();
    }

    /// <summary>Makes the thing flash as long as any quest sends the player here, even if another one has ended.</summary>
    void FollowQuests()
    {
        isWorking = GameMgr.Instance.NpcMgr.QuestMgr.IsNpcActive(NpcId);
        if (isWorking) AddFlashEffect();
        else RemoveFlashEffect();
    }

    public void AddFlashEffect() => flashEffectData ??= EffectMgr.Instance.PlayEffectsForUnit(this, EffectConfig.NpcFlash, Vector3.Zero, false, 0, 0);

    public void RemoveFlashEffect()
    {
        if (flashEffectData != null) EffectMgr.Instance.StopEffectAndSetCache(flashEffectData);
        flashEffectData = null;
    }

    public override void OnHit()
    {
        var state = QuestUtils.GetTargetNpcState(NpcId, out var questId);
        if (state == QuestState.None) LogUtils.Debug("The targetNpc no task:", NpcId);
        if (state != QuestState.Working) return;
        CurrentTarget.Choose(Pid);
        if (!NpcHelper.IsQuestCountMax(this, questId)) StartSing();
    }

    public void StartSing()
    {
        if (!NpcHelper.IsNpcCanSing(this)) return;
        if (cfg is { SingTime: > 0 }) NpcHelper.Sing(this, SingManager.SingType.TargetNpc);
        else NpcHelper.CheckCanTouch();
    }

    public override void OnDead() => MapUnitsManager.Remove(Pid);

    internal override bool IsOfUse => isWorking;
    internal override Refusal? Objection(PlayerUnit hero) => base.Objection(hero) ?? NpcHelper.ObjectionToWork(this, hero);
}
