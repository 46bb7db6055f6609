namespace Mox.Units;

/// <summary>An animal that belongs to a player. Nobody can attack it.</summary>
public partial class PetUnit : BaseUnit
{
    public EnemyConfig? enemyConfig;
    public int hunger;

    /// <summary>An effect on the pet, such as a swarm around it. For scripts of other worlds.</summary>
    public JqClient.Effect.EffectData? mifengEffect;

    public PetUnit(ClientUnitData c, UnitStateMachine usm) : base(c, usm)
    {
        Identify(ColliderType.ENEMY, LayerConstants.Pet);
        enemyConfig = EnemyConfig.GetConfig(c.SubType);
        hunger = c.hunger;
        CapEffects();
        Mass = enemyConfig?.Mass ?? 0;
        CanBeLocked = false;
    }

    /// <summary>Whether the pet stays near its house. Only the player's own pet does, while it is at home and off duty.</summary>
    public bool StaysAtHouse => Data.CurrentRaidId == RaidConfig.Home && PetMgr.Instance.GetPet(Pid) is { } pet && (ulong)pet.uid == Data.myId
        && (PET_STATE)pet.state is PET_STATE.Idle or PET_STATE.Tasking;

    public override bool IgnoreAutoFire => true;
    public override bool IgnoreAutoGetAim => true;
    public override void ShowClickEffect(bool isShow) => ShowPlainRing(isShow, 0.7f);
    public override float GetBodyRadius() => Row()?.EnemyRadiusServer ?? 0;
    public override uint GetCollisionType() => Row() is { } row ? FromModel(row.GeneralModelId, m => m.CollideGroup) : 0;
    public override void OnHit() => GatherMgr.Instance.UseFromAfar((long)Pid);

    EnemyConfig? Row() => Expect(enemyConfig, "enemyConfig");

    public override void AfterLoadComplete()
    {
        base.AfterLoadComplete();
        if (enemyConfig is not { } row) return;
        if (this == Data.GetPlayerPet(Data.myId))
            GatherMgr.Instance.AddSceneEntityTransform((long)Pid, PlayerObj, Usable.Pet, row.ObjRange);
        if (row.ClientBehaviourTreeName is { Length: > 0 } tree) AddOnlyAgent<PetAgent>()?.InitAgent(this, row, tree);
    }
}
