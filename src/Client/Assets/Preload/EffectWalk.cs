namespace Mox.Engine;

/// <summary>
/// Finds every effect that a skill, an action, a creation or an item can show, by following the links between table rows. Each effect is preloaded
/// once per scene. Rows that link to each other can't make the search endless.
/// </summary>
class EffectWalk
{
    readonly HashSet<uint> skillsUnderWay = [];

    /// <summary>The sounds of the actions that were found, kept so that their files stay in memory.</summary>
    readonly Dictionary<string, SoundInstance> sounds = [];

    static HashSet<uint> Known => LoadingDataMgr.cacheSet;
    protected virtual HashSet<uint> Creations => LoadingDataMgr.creationCacheSet;
    protected virtual HashSet<uint> Buffs => LoadingDataMgr.buffCacheSet;

    public virtual void Effect(uint id)
    {
        if (id == 0 || Known.Contains(id)) return;
        Cache(id, false);
        Related(id, false);
        Known.Add(id);
    }

    public void EachEffect(uint[]? ids) { foreach (var id in ids ?? []) Effect(id); }

    /// <summary>Loads the effects that another effect refers to. Only those that it triggers are followed further.</summary>
    public void Related(uint effect, bool noClearCache)
    {
        if (EffectConfig.GetConfig(effect) is not { } row) return;
        foreach (var next in row.TriggerEffectId) if (CacheNew(next, noClearCache)) Related(next, false);
        BaseUnitUtils.GetArrayElement(row.DelayEffect, out _, out var delayed);
        uint[] brought =
            [.. row.DelayEffectId, .. delayed ?? [], row.EffectCompleteId, .. row.SizeRes, .. row.MaterialEffect, .. row.GroundMaterialEffect, .. row.WeatherEffect];
        foreach (var id in brought) CacheNew(id, noClearCache);
    }

    static bool CacheNew(uint effect, bool noClearCache)
    {
        if (effect == 0 || !Known.Add(effect)) return false;
        Cache(effect, noClearCache);
        return true;
    }

    public static void Cache(uint effect, bool noClearCache) => EffectMgr.Instance.CacheEffects(effect, Vector3.Zero, noClearCache, cacheMax: 30);

    public void Skill(uint id, string model, Dictionary<uint, BaseActionConfigData>? actions)
    {
        if (id == 0 || SkillConfig.GetConfig(id) is not { } row || !skillsUnderWay.Add(id)) return;
        EachEffect([.. row.EffectIds, row.FlyEffect, row.FixPositionEffect, row.LinkEffectId]);
        foreach (var creation in row.CreationTemplate) Creation(creation);
        foreach (var action in row.ActionId) ArmedAndUnarmed(action, model, actions);
        Hurt(row.HurtTemplate);
        foreach (var next in row.NextSkillId.Concat(row.TriggerSkillId)) Skill(next, model, actions);
        skillsUnderWay.Remove(id);
    }

    public void ArmedAndUnarmed(uint action, string model, Dictionary<uint, BaseActionConfigData>? actions)
    {
        Action(action, model, group: 1, equip: 0, actions);
        Action(action, model, group: 1, equip: 1, actions);
    }

    public void Action(uint type, string model, uint group, uint equip, Dictionary<uint, BaseActionConfigData>? actions)
    {
        if (type == 0 || AnimationUtil.GetActionType(type, model, group, equip, actions) is not (not 0 and var key)) return;
        Action(actions![key]);
    }

    public void Action(BaseActionConfigData action)
    {
        EachEffect(action.ActionEffect);
        EachEffect(action.FootEffectIds);
        Sound((action as ActionConfigData)?.ActionAudioName);
    }

    public virtual void Sound(string? names)
    {
        foreach (var name in (names ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries)) sounds[name] = new SoundInstance(name);
    }

    public void Model(GeneralModelConfig row) => EachEffect(
        [.. row.BloodCritEffect, .. row.BloodNormalEffect, .. row.DeathEffect, .. row.Effect, .. row.ExplodeEffect, .. row.IntoFightEffect, .. row.LeaveFightEffect]);

    public void Creation(uint id)
    {
        if (id == 0 || !Creations.Add(id)) return;
        if (CreationConfig.GetConfig(id) is not { } row)
        {
            MissCreation(id);
            return;
        }
        EachEffect([row.FixPositionEffect, .. row.ClientChildEffectId]);
        Hurt(row.DelayHurtTemplate);
        foreach (var orbit in row.OrbitCreationTemplate) Creation(orbit);
    }

    protected virtual void MissCreation(uint id) => LogUtils.Error($"the table Creation has no row {id}");

    public void Hurt(uint id) { if (id != 0) EachEffect(HurtEffectConfig.GetConfig(id)?.EffectId); }
    public void Buff(uint id) { if (id != 0 && Buffs.Add(id)) EachEffect(BuffConfig.GetConfig(id)?.EffectIds); }

    public void Item(uint id)
    {
        if (!LoadingDataMgr.consumableCacheSet.Add(id) || ConsumableConfig.GetConfig(id) is not { } row) return;
        EachEffect([row.FallEffect, row.StayEffect, row.CollectFlyEffect, row.CollectHitEffect]);
    }
}
