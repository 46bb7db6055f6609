namespace Mox.Engine;

// The effects that belong to a skill, a buff or another effect, and end with that.
public partial class FightManager
{
    /// <summary>Only effects that last no longer than this many seconds may be left out if a unit has too many.</summary>
    const float LongestCappedEffect = 5;

    internal static readonly EffectTable _objEffectDict = new(), soundMapEffectDict = new(), _objBuffDict = new();

    public static void InsertSkillEffect(uint skillcfgId, ulong _entityId, EffectData? _effect) => _objEffectDict.Insert(_entityId, skillcfgId, _effect);

    public static void CheckSkillEffectComplete(ulong casterId) => _objEffectDict.DropEnded(casterId);

    /// <summary>Called when a skill ends. Ends those of its effects that must not outlast it. The others play on, but are no longer listed.</summary>
    public static void StopSkillEffect(ulong casterId, uint skillStateId) => _objEffectDict.Take(casterId, skillStateId, static effect =>
    {
        if (EffectConfig.GetConfig(effect.TemplateId) is { StopForSkillState: true } or { DestroyOnCasterDeath: true }) effect.DestroyNow = true;
    });

    public static void StopSkillEffect(ulong casterId) => _objEffectDict.Take(casterId, static effect =>
    {
        if (effect.EndsWithCaster) effect.DestroyNow = true;
    });

    public static void ClearAllSkillEffect() => _objEffectDict.TakeAll(endAtOnce);

    public static void InsertSoundMapEffect(uint effectId, ulong _entityId, EffectData? _effect) =>
        soundMapEffectDict.Insert(_entityId, effectId, _effect);

    public static void RemoveSoundMapEffect(ulong casterId, uint effectId) => soundMapEffectDict.Take(casterId, effectId, endAtOnce);
    public static void RemoveSoundMapEffect(ulong casterId) => soundMapEffectDict.Take(casterId, endAtOnce);
    public static void ClearAllSoundMapEffect() => soundMapEffectDict.TakeAll(endAtOnce);

    public static void InsertBuffEffect(uint buffId, ulong entityId, EffectData? effect) => _objBuffDict.Insert(entityId, buffId, effect);
    public static List<EffectData>? GetBuffEffects(uint buffId, ulong entityId) => _objBuffDict.Find(entityId, buffId);
    public static void RemoveBuffEffect(ulong unitId, uint buffId) => _objBuffDict.Take(unitId, buffId, fadeOut);
    public static void ClearAllBuffEffect() => _objBuffDict.TakeAll(endAtOnce);

    public static void StopBuffEffect(ulong unitId)
    {
        if (BaseEffectMgr.UnitOf(unitId) is not { } unit) return;
        foreach (var buff in unit.BuffsTimeSorted) RemoveBuffEffect(unitId, buff.Id);
    }

    /// <summary>Decides whether the effect may be left out when the unit has too many: only if it is short and hits nothing.</summary>
    public static void CheckNoPlayForMaxEffect(EffectData effect) =>
        effect.noPlayForMax = effect is { IsClientCalc: false, clientEnterCalc: false, clientLeaveCalc: false, allTime: >= 0 and <= LongestCappedEffect }
            && EffectConfig.GetConfig(effect.TemplateId) is not { PlayForMaxForce: true };

    internal static void ForgetEffectsOf(ulong unitId)
    {
        RemoveActionEffect(unitId);
        RemoveSoundMapEffect(unitId);
        _objBuffDict.Take(unitId, fadeOut);
        actionEffectDict.Remove(unitId);
        soundMapEffectDict.Remove(unitId);
        _objBuffDict.Remove(unitId);
        _objEffectDict.Remove(unitId);
    }

    internal static void ForgetAllEffects()
    {
        ClearAllActionEffect();
        ClearAllSoundMapEffect();
        _objBuffDict.Clear();
        _objEffectDict.Clear();
    }
}
