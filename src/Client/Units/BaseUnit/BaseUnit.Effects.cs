namespace Mox.Units;

// Effects that appear and disappear with the model.
public partial class BaseUnit
{
    public override void PlayModelCfgEffect()
    {
        ClearModelEffect();
        foreach (var id in ModelCfg?.Effect ?? [])
            if (EffectMgr.Instance.PlayEffectsForUnit(this, id, LocalPosition, true, 0, 0) is { } effect) ModelEffectList.Add(effect);
    }

    /// <summary>Plays the effects that the unit's model has for the beginning or the end of a fight.</summary>
    internal void ShowFight(bool begins)
    {
        if (!CanUseRes || IsDead || ModelCfg is not { } model) return;
        foreach (var id in begins ? model.IntoFightEffect : model.LeaveFightEffect) EffectMgr.Instance.PlayEffectsForUnit(this, id, LocalPosition, true, 0, 0);
    }

    public void ClearModelEffect()
    {
        foreach (var effect in ModelEffectList) EffectMgr.Instance.StopEffectAndSetCache(effect);
        ModelEffectList.Clear();
    }

    /// <summary>Ends the effects that end with their caster and, if asked, all that are attached to the body.</summary>
    public void StopBodyEffect(bool destroyBindBone)
    {
        // The loop runs backwards, since some effects leave the list as soon as they are stopped.
        for (var i = EffectList.Count - 1; i >= 0; i--)
            if (EffectList[i] is var effect && (!effect.IsDestroy && effect.EndsWithCaster || effect.BindBone && destroyBindBone))
                EffectMgr.Instance.StopEffectAndSetCache(effect);
    }

    /// <summary>Starts an effect at once. It stays until it is stopped or the unit leaves.</summary>
    protected JqClient.Effect.EffectData? PlayLasting(uint effectId) => EffectMgr.Instance.PlayEffectsForUnit(this, effectId, LocalPosition, false, -1, 0);

    void BindWaitingEffects()
    {
        foreach (var effect in LoadCompleteAddEffect)
            if (EffectConfig.GetConfig(effect.TemplateId) is { } row) UnitUtils.SetBindBone(effect, this, row.BindBone, row, Vector3.Zero, Vector3.Zero);
        LoadCompleteAddEffect.Clear();
    }

    /// <summary>Ends the effects that nothing could end once the unit has gone. Those that fly or fade by themselves play to their end.</summary>
    void EndEffects()
    {
        StopBodyEffect(true);
        foreach (var effect in EffectList.ToArray())
            if (effect is { IsEndless: true, CreationInstanceId: 0 }) EffectMgr.Instance.StopEffectAndSetCache(effect);
        EffectList.Clear();
        ActionEffectList.Clear();
        ModelEffectList.Clear();
        LoadCompleteAddEffect.Clear();
        if (!IsMountModel) FightManager.ForgetEffectsOf(Pid);
    }
}
