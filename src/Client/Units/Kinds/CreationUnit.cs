namespace Mox.Units;

/// <summary>Something that another unit has put into the scene, such as a trap.</summary>
public partial class CreationUnit(ClientUnitData c, UnitStateMachine usm) : BaseUnit(c, usm);

public partial class TrapUnit : CreationUnit
{
    public TrapConfig? trapConfig;
    public int TrapEndTime;

    public TrapUnit(ClientUnitData c, UnitStateMachine usm) : base(c, usm)
    {
        Identify(ColliderType.ENEMY, LayerConstants.Enemy);
        CapEffects();
        trapConfig = TrapConfig.GetConfig(c.SubType);
        CanBeLocked = false;
    }

    internal float Reach => trapConfig is { } row && HurtRule.Of(row.CommonAttack) is { } rule ? rule.Radius : 0;

    public override float GetBodyRadius() => trapConfig?.TrapCollisionRadius ?? 0;
    public override uint GetCollisionType() => trapConfig is { } row ? FromModel(row.GeneralModelId, m => m.CollideGroup) : 0;
    public override float GetAttack() => trapConfig?.Dam ?? 0;
    public override float GetMagicAttack() => trapConfig?.MagDam ?? 0;
    public override float GetDefense() => trapConfig?.PhyDef ?? 0;
    public override float GetMagicDefense() => trapConfig?.MagDef ?? 0;

    public override void AfterLoadComplete()
    {
        base.AfterLoadComplete();
        if (trapConfig != null) AddOnlyAgent<TrapAgent>()?.InitAgent(this, trapConfig, "Trap_Aggressive");
    }
}
