/*
 * Sets up a pet from its unit data and the EnemyConfig row of its SubType; without a row, its
 * mass, radius and collision group are 0.
 */
using JqClient.ColliderSlot;
using JqClient.Constants;

namespace Mox.Units;

public partial class PetUnit : BaseUnit
{
    public EnemyConfig? enemyConfig;
    public int hunger;

    public PetUnit(ClientUnitData c, UnitStateMachine usm) : base(c, usm)
    {
        Identify(ColliderType.ENEMY, LayerConstants.Pet);
        enemyConfig = EnemyConfig.GetConfig(c.SubType);
        hunger = c.hunger;
        CapEffects();
        Mass = enemyConfig?.Mass ?? 0;
        CanBeLocked = false;
    }

    public override bool IgnoreAutoFire => true;
    public override bool IgnoreAutoGetAim => true;
    public override float GetBodyRadius() => Row()?.EnemyRadiusServer ?? 0;
    public override uint GetCollisionType() => Row() is { } row ? FromModel(row.GeneralModelId, m => m.CollideGroup) : 0;

    /// <summary>
    /// Logs an error at every call while the row is missing and then returns null, so callers must
    /// supply a fallback.
    /// </summary>
    EnemyConfig? Row()
    {
        if (enemyConfig == null) LogUtils.Error("enemyConfig not found, ID =", ClientData.SubType);
        return enemyConfig;
    }

    // TODO GatherMgr.AddSceneEntityTransform: the own pet can be talked to. TODO PetAgent
}
