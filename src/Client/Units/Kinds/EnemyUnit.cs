namespace Mox.Units;

/// <summary>A creature of the enemy table. Its behaviour tree moves it, unless the server does.</summary>
public partial class EnemyUnit : BaseUnit
{
    // The table's enemy classes that this client treats specially; all others are ordinary.
    const uint Monster = 1, Boss = 2, NeverAimedAt = 3, Minion = 4, ZombieMonster = 5, ZombieBoss = 6;

    public EnemyConfig? enemyConfig;

    /// <summary>The swarm that flies around one kind of enemy.</summary>
    public EffectData? mifengEffect;

    public EnemyUnit(ClientUnitData c, UnitStateMachine usm, ulong masterPid) : base(c, usm)
    {
        PetMasterPid = masterPid;
        Identify(ColliderType.ENEMY, LayerConstants.Enemy);
        enemyConfig = EnemyConfig.GetConfig(c.SubType);
        isBoss = IsBossClass(Class);
        isMonster = Class is Monster or ZombieMonster;
        if (!isBoss) CapEffects();
        Mass = enemyConfig?.Mass ?? 0;
        AddLook(UnitStateConfig.TwoDimRow.InvisibleS, ShowHaze);
        usm.AddStateChangeEvents(UnitStateConfig.TwoDimRow.FightS, fights =>
        {
            ShowFight(fights);
            if (fights) FightSounds.Instance.Groan(this);
            if (fights && isBoss) HeroMgr.RemarkWhenSeen(ChatConfig.RARE_MONSTER);
        });
    }

    uint Class => enemyConfig?.EnemyClassType ?? 0;

    internal static bool IsBossClass(uint enemyClass) => enemyClass is Boss or ZombieBoss;

    /// <summary>The id of this enemy's master, if it is a pet.</summary>
    public ulong PetMasterPid { get; }
    public bool IsZombieType() => Class is ZombieMonster or ZombieBoss;
    public override bool IgnoreAutoFire => Class == NeverAimedAt || base.IgnoreAutoFire;
    public override bool IgnoreAutoGetAim => Class == Minion || base.IgnoreAutoGetAim;
    public override bool IsMinion => Class == Minion;

    public override float GetAttack() => enemyConfig?.Dam ?? 0;
    public override float GetMagicAttack() => enemyConfig?.MagDam ?? 0;
    public override float GetDefense() => enemyConfig?.PhyDef ?? 0;
    public override float GetMagicDefense() => enemyConfig?.MagDef ?? 0;
    public override uint GetCurrentNormalSkill() => enemyConfig?.CommonAttack ?? 0;
    public override float GetBodyRadius() => Row()?.EnemyRadiusServer ?? 0;
    public override uint GetCollisionType() => Row() is { } row ? FromModel(row.GeneralModelId, m => m.CollideGroup) : 0;
    public override void OnHit() => SelectByTap();

    EnemyConfig? Row() => Expect(enemyConfig, "EnemyConfig");

    public override void AfterLoadComplete()
    {
        if (isBoss) EventConstants.MODEL_LOAD_COMPLETE.Send(Pid);
        base.AfterLoadComplete();
        LayRenderersOn(LayerConstants.Player);
        ShowScanArea();
        if (enemyConfig?.Id == EnemyConfig.MiFengFang) mifengEffect ??= PlayOnSelf(EffectConfig.MiFeng5);
        if (enemyConfig is not { ClientBehaviourTreeName: { Length: > 0 } tree } row) return;
        if (tree == "Pet_Aggressive") AddOnlyAgent<PetAgent>()?.InitAgent(this, row, tree);
        else AddOnlyAgent<EnemyAgent>()?.InitAgent(this, row, tree);
    }

    public override void SetAttacker(BaseUnit? unit)
    {
        if (unit != null) Agent<EnemyAgent>()?.SetAttacker(unit);
    }

    /// <summary>If the server moves the enemy, this client can't tell whom it is fighting, only that it is.</summary>
    internal override bool HuntsHero => Agent<EnemyAgent>()?.Hunts(Data.myPlayerUnit!) ?? Data.IsInPvpRaid && StateMachine.HasState(UnitStateConfig.TwoDimRow.FightS);

    public override void DestroyUnit(bool noClearData)
    {
        HideScanArea();
        mifengEffect?.IsDestroy = true;
        // deathBodyVisiableCount counts only the bodies that are in deathUnit.
        if (!isBoss && Data.deathUnit.Remove(Pid)) Data.deathBodyVisiableCount = Math.Max(0, Data.deathBodyVisiableCount - 1);
        if (IsMinion) Data.myMinionUnit.Remove(this);
        base.DestroyUnit(noClearData);
    }
}
