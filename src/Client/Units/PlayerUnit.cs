using common;
using JqClient.ColliderSlot;
using JqClient.Constants;

namespace Mox.Units;

/// <summary>A hero: the player's own or another player's.</summary>
public partial class PlayerUnit : BaseUnit
{
    /// <summary>Missing while another player's hero record has not arrived.</summary>
    public UserHero? userHeroData;
    public Camera? headViewCamera;

    public PlayerUnit(ClientUnitData c, UserHero? u, UnitStateMachine usm) : base(c, usm)
    {
        userHeroData = u;
        HitBox.Tag = "Player";
        Identify(ColliderType.PLAYER, LayerConstants.Player);
        if (!State.IsMe) CapEffects();
        if (JobConfig.GetConfig(c.job) is { } job && JobStateConfig.GetConfig(job.JobStateID) is { } jobState) Mass = jobState.Mass;
    }

    public override float GetBodyRadius() => userHeroData?.GetBodyRadius() ?? 0;
    public override uint GetCollisionType() => userHeroData?.GetColliderGroup() ?? 0;
    public override float GetAttack() => userHeroData?.GetAttack() ?? 0;
    public override float GetMagicAttack() => userHeroData?.GetMagicAttack() ?? 0;
    public override float GetDefense() => userHeroData?.GetDefense() ?? 0;
    public override float GetMagicDefense() => userHeroData?.GetMagicDefense() ?? 0;

    /// <summary>The equipment row of the weapon in his hand; 0 with bare hands.</summary>
    public uint GetCurrentWeaponId() => ItemConfig.GetConfig((uint)(userHeroData?.GetEquipSlotItemId(EQUIP_POS.EQUIP_POS_WEAPON) ?? 0))?.RelatedId ?? 0;

    /// <summary>The weapon's skill, or the job's first with bare hands.</summary>
    public override uint GetCurrentNormalSkill() => GetCurrentWeaponId() is not 0 and var weapon
        ? EquipConfig.GetConfig(weapon)?.SkillId ?? 0
        : userHeroData?.FirstNormalSkill ?? 0;

    public override void OnHit() => SelectByTap();

    // TODO UserHero.RefreshAllEquipMesh: RefreshAvatar.
    // TODO PlayerAutoAgent, EffectMgr: the own hero's auto agent and guide arrow. TODO JqPointLight: AddPlayerPointLight.
    // TODO EquipmentMgr: OnAttackToReduceDurable, OnDefenceToReduceDurable

    public override void AfterLoadComplete()
    {
        base.AfterLoadComplete();
        if (IsDestroy) return;
        LayRenderersOn(LayerConstants.Player);
        LoadAllQteAnimation(qteActionList);
        // TODO BaseUnit.RideOnMount: whoever loads last, rider or vehicle, brings the two together
    }
}

/// <summary>A hero whom the server plays.</summary>
public partial class RobotUnit : PlayerUnit
{
    public EnemyConfig? enemyConfig;

    public RobotUnit(ClientUnitData c, UserHero? u, UnitStateMachine usm) : base(c, u, usm)
    {
        Identify(ColliderType.ENEMY, LayerConstants.Enemy);
        CapEffects();
        enemyConfig = EnemyConfig.GetConfig(c.SubType);
    }

    public override float GetAttack() => enemyConfig?.Dam ?? 0;
    public override float GetMagicAttack() => enemyConfig?.MagDam ?? 0;
    public override float GetDefense() => enemyConfig?.PhyDef ?? 0;
    public override float GetMagicDefense() => enemyConfig?.MagDef ?? 0;
}
