namespace Mox.Engine;

// Gives effects the components that let them hit units, and that let them be hit.
public sealed partial class EffectMgr
{
    static readonly int UnitLayers = 1 << LayerConstants.Player | 1 << LayerConstants.Enemy;

    internal void AddEffectTrigger(EffectData effectData, EffectConfig cfg, SceneObject effectObj, Collider[] effectColliders)
    {
        if (cfg.TriggerType != 0) effectData.EffectTrigger = [];
        if (ForInitiativeTrigger(cfg.TriggerType))
        {
            if (effectColliders.Length == 0) FitTrigger(effectData, cfg, effectObj);
            foreach (var collider in effectColliders) FitTrigger(effectData, cfg, collider.Object);
        }
        if (cfg.AddUserNameId && effectColliders is [var first, ..]) FitUserCollider(effectData, cfg.TriggerType, first);
    }

    void FitTrigger(EffectData data, EffectConfig row, SceneObject holder)
    {
        var trigger = holder.GetComponent<EffectTrigger>();
        // The carrier may still have its last effect's trigger, which can't receive touch events.
        if (data.IsNoPhyiscCheckType && trigger is not EffectTriggerOnEvent)
        {
            trigger?.DestroyNow();
            trigger = holder.AddComponent<EffectTriggerOnEvent>();
        }
        trigger ??= holder.AddComponent<EffectTrigger>();
        trigger.SetTriggerHandler(data.CustomTrigger ?? OwnHandler);
        (trigger.Data, trigger.RateTime) = (data, data.ClientCalcRateTime);
        trigger.Init();
        data.EffectTrigger!.Add(trigger);

        var scenery = 1 << LayerConstants.Decoration;
        var floor = row.IsToLandAndNoFloor ? 0 : 1 << LayerConstants.Floor;
        (trigger.TriggerLayers, holder.Layer) = row.TriggerType switch
        {
            EffectData.EFFECT_TRIGGER_UNIT_Trigger_TYPE => (UnitLayers, LayerConstants.Skilleffect),
            EffectData.EFFECT_TRIGGER_MONSTER_TYPE => (UnitLayers | scenery, LayerConstants.EnemySkillEffect),
            EffectData.EFFECT_TRIGGER_PLAYER_TYPE => (UnitLayers | scenery | 1 << LayerConstants.Destroyable | floor, LayerConstants.Skilleffect),
            _ => (trigger.TriggerLayers, holder.Layer),
        };
        if ((row.DetectRadius > 0 ? row.DetectRadius : data.detectRadius) is > 0 and var radius) trigger.radius = radius;
        var area = (Vector3)row.DetectArea != Vector3.Zero ? (Vector3)row.DetectArea : data.detectArea;
        if (area != Vector3.Zero) trigger.detectArea = area;
        if (CreationOf(data) is { } creation) trigger.FoliageAnimationSpeed = creation.FoliageAnimationSpeed;
    }

    static CreationConfig? CreationOf(EffectData data) => data.CreationId == 0 ? null : CreationConfig.GetConfig(data.CreationId);

    /// <summary>Sets up the collider that can be hit in place of the effect's unit: that of a shield, or of a shot that can be shot down.</summary>
    static void FitUserCollider(EffectData data, uint triggerType, Collider collider)
    {
        var holder = collider.Object;
        data.UserCollider = collider as SphereCollider;
        data.UserName = holder.GetComponent<ColliderSource>() ?? holder.AddComponent<ColliderSource>();
        var caster = UnitOf(data.BindUnitId);
        var kind = caster?.ClientData.Type switch
        {
            EntityType.Player => ColliderType.PLAYER,
            EntityType.Enemy or EntityType.EnemyPiece => ColliderType.ENEMY,
            EntityType.Npc => ColliderType.NPC,
            _ => ColliderType.DEFAULT,
        };
        var shields = triggerType == EffectData.EFFECT_TRIGGER_USER_BULLET_TYPE && kind is ColliderType.PLAYER or ColliderType.ENEMY;
        if (triggerType == EffectData.EFFECT_TRIGGER_PLAYER_Trigger_TYPE)
        {
            var body = holder.GetComponent<RigidBody>() ?? holder.AddComponent<RigidBody>();
            (body.IsKinematic, body.UseGravity) = (true, false);
        }
        if (triggerType == EffectData.EFFECT_TRIGGER_PLAYER_Trigger_TYPE || shields && kind == ColliderType.PLAYER)
            (holder.Layer, holder.Tag) = (LayerConstants.Player, TagConstants.PLAYER);
        else if (ForHitTrigger(triggerType)) (holder.Layer, holder.Tag) = (LayerConstants.Enemy, TagConstants.HIT_BOX);
        else if (shields) holder.Layer = LayerConstants.Enemy;
        if (caster != null) data.UserCollider?.Enabled = !caster.HideOnLoad;

        ref var info = ref data.UserName.info;
        info.reduceHurt = shields || triggerType == EffectData.EFFECT_TRIGGER_PLAYER_BULLET_REDUCE_TYPE;
        if (kind != ColliderType.DEFAULT) info.type = kind;
        (info.pid, info.name) = (data.BindUnitId, $"{data.BindUnitId}");
    }
}
