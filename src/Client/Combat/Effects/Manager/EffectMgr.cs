namespace Mox.Engine;

/// <summary>
/// Shows the effects, projectiles and beams in the table Effect. If the time is 0 seconds, an effect lasts as long as its row says; if negative,
/// until it is stopped. The methods that play an effect return null if its id has no row, or if it may not be played.
/// </summary>
public sealed partial class EffectMgr : BaseEffectMgr
{
    static EffectMgr? m_instance;

    public static EffectMgr Instance => GetInstance();

    public static void Init() => GetInstance();

    public static EffectMgr GetInstance()
    {
        if (m_instance.Alive()) return m_instance;
        Forget();
        Singletons.OnReset(Forget);
        (effectLayer, cacheLayer) = (new SceneObject("EffectLayer"), new SceneObject("EffectCacheLayer"));
        effectLayer.KeepAcrossScenes();
        cacheLayer.KeepAcrossScenes();
        base_m_instance = m_instance = effectLayer.AddComponent<EffectMgr>();
        return m_instance;
    }

    static void Forget()
    {
        _effectList.Clear();
        lastingList.Clear();
        simpleCache.Clear();
        FightManager.ForgetAllEffects();
        effectLayer.OrNull()?.Destroy();
        cacheLayer.OrNull()?.Destroy();
        (base_m_instance, m_instance, effectLayer, cacheLayer) = (null, null, null, null);
    }

    static EffectConfig? RowOf(EffectData data) => data.TemplateId == 0 ? null : EffectConfig.GetConfig(data.TemplateId);

    /// <param name="targetPt">Where the effect flies to; with null it doesn't move.</param>
    /// <param name="moveType">2 flies along an arc of the given height, anything else straight.</param>
    public override EffectData? CreateEffectData(uint effectId, Vector3 startPt, float time, uint type, Vector3? targetPt,
        uint moveType, float moveHeight, uint creationId, ulong bindUnitId)
    {
        if (effectId == 0 || EffectConfig.GetConfig(effectId) is not { } row) return null;
        if (time == 0) time = row.Time;
        var data = new EffectData
        {
            TemplateId = row.Id, CreationId = creationId, BindUnitId = bindUnitId, NoDestroy = time >= EffectConstants.NoDestroyMaxTime,
            MoveType = moveType == EffectData.Parabola && moveHeight == 0 ? EffectData.Straight : moveType, AccHeight = moveHeight,
            IsToLand = row.IsToLand, StopForSkillState = row.StopForSkillState, FadeOutTime = row.FadeOutTime,
            TriggerNoDestroy = row.TriggerNoDestroy, isSoundUI = row.SoundType == 1,
        };
        data.Init(startPt, row.PackageName, row.SrcName, noMove: targetPt == null, time, targetPt, type, null);
        return data;
    }

    public EffectData? CreateCreationEffects(ulong unitId, uint effectId, Vector3 startPt, bool noPlayForMax, float time, float delayTime)
    {
        var data = CreateAt(effectId, startPt, time, unitId);
        data?.noPlayForMax = noPlayForMax;
        data?.SetDelayTime(delayTime);
        return data;
    }

    public override EffectData? PlayEffectsForUnit(Unit? unit, uint effectId, Vector3 startPt, bool noPlayForMax, float time, float delayTime) =>
        PlayEffectsForUnitId(unit?.Pid ?? 0, effectId, startPt, noPlayForMax, time, delayTime);

    public override EffectData? PlayEffectsForUnitId(ulong unitId, uint effectId, Vector3 startPt, bool noPlayForMax, float time, float delayTime) =>
        PlayEffectsForUnitId(unitId, effectId, startPt, noPlayForMax, time, delayTime, Vector3.Zero, Vector3.Zero);

    /// <summary>Plays an effect on the bone named in its row. If there is none, the effect is played at the given point, with the unit's
    /// rotation.</summary>
    /// <param name="noPlayForMax">Not used, since <see cref="FightManager.CheckNoPlayForMaxEffect"/> decides this.</param>
    public EffectData? PlayEffectsForUnitId(ulong unitId, uint effectId, Vector3 startPt, bool noPlayForMax, float time, float delayTime,
        Vector3 localPos, Vector3 localEuler) =>
        PlayBound(CreateCreationEffects(unitId, effectId, startPt, noPlayForMax, time, delayTime), localPos, localEuler);

    /// <summary>Plays the effect of a hit, which may look different on different materials.</summary>
    public EffectData? PlayOnVictim(BaseUnit victim, uint effectId, Vector3 startPt, Vector3 localPos, Vector3 localEuler)
    {
        var data = CreateCreationEffects(victim.Pid, effectId, startPt, noPlayForMax: true, time: 0, delayTime: 0);
        data?.TriggerHitType = victim.ModelCfg?.MaterialType ?? 0;
        return PlayBound(data, localPos, localEuler);
    }

    /// <summary>Plays an effect on an object's child. The effect's row names the child, in its column for bones.</summary>
    public EffectData? PlayEffectsByTransform(Transform? parent, uint effectId, Vector3 startPt, Vector3 rot, float time, float delayTime)
    {
        if (!parent.Alive()) return null;
        var data = PlayEffectData(CreateCreationEffects(0, effectId, startPt, false, time, delayTime));
        UnitUtils.SetEffectParent(data, parent, rot, EffectConfig.GetConfig(effectId));
        return data;
    }

    EffectData? PlayBound(EffectData? data, Vector3 localPos = default, Vector3 localEuler = default)
    {
        // The bone comes from the row that the caller asked for, even if another variant of the effect is played.
        if (data == null || RowOf(data) is not { } row || PlayEffectData(data) == null) return null;
        if (data.BindUnitId != 0) UnitUtils.SetBindBone(data, UnitOf(data.BindUnitId), row.BindBone, row, localPos, localEuler);
        return data;
    }

    public void AddBuffEffect(ulong unitId, BuffViewData buff, float time)
    {
        if (UnitOf(unitId) is not { } unit) LogUtils.Debug($"Unit not exist[id:{unitId}].");
        else if (BuffConfig.GetConfig(buff.Id) is not { } row) LogUtils.Debug($"buffId not exist[id:{buff.Id}].");
        else if (time <= 0) LogUtils.Debug($"buffId time <= 0 [id:{buff.Id}] time =", time);
        else
            foreach (var id in row.EffectIds)
                FightManager.InsertBuffEffect(buff.Id, unitId, PlayEffectsForBuffId(unitId, buff, id, unit.LocalPosition, time, buff.ReleaserId));
    }

    public EffectData? PlayEffectsForBuffId(ulong unitId, BuffViewData buff, uint effectId, Vector3 startPt, float time, ulong chainUnitId)
    {
        if (CreateAt(effectId, startPt, time, unitId) is not { } data) return null;
        data.buffConfigId = buff.Id;
        Connect(data, chainUnitId, BuffConfig.GetConfig(buff.Id)?.IsEffectConnect);
        return PlayBound(data);
    }

    /// <summary>Plays the effect that is linked with a skill: on the ground, or as a beam between caster and target.</summary>
    public EffectData? PlayEffectsForSkillState(ulong casterId, ulong targetId, uint skillId, float rotate, Vector3 location, uint hotKey, float time)
    {
        if (SkillConfig.GetConfig(skillId) is not { } skill || CreateAt(skill.LinkEffectId, location with { Y = 0 }, time, casterId) is not { } data)
            return null;
        Connect(data, targetId, skill.IsEffectConnect);
        var played = PlayBound(data);
        FightManager.InsertSkillEffect(skillId, casterId, played);
        return played;
    }

    static void Connect(EffectData data, ulong otherId, string[]? bones)
    {
        if (bones is not [var own, var other, ..]) return;
        (data.ChainCasterId, data.ChainCasterBone, data.ChainHurterId, data.ChainHurterBone) = (otherId, other, data.BindUnitId, own);
    }
}
