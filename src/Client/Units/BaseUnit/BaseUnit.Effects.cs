namespace Mox.Units;

// The effects that come and go with the model.
public partial class BaseUnit
{
    public override void PlayModelCfgEffect()
    {
        ClearModelEffect();
        foreach (var id in ModelCfg?.Effect ?? [])
            if (EffectMgr.Instance.PlayEffectsForUnit(this, id, LocalPosition, true, 0, 0) is { } effect) ModelEffectList.Add(effect);
    }

    /// <summary>Plays what the unit's model shows when the unit begins to fight, or when its fight is over.</summary>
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

    /// <summary>Ends the effects that end with their caster; if asked, also all that hang on the body.</summary>
    public void StopBodyEffect(bool destroyBindBone)
    {
        // The loop runs backwards, since some of the effects leave the list as soon as they are stopped.
        for (var i = EffectList.Count - 1; i >= 0; i--)
            if (EffectList[i] is var effect && (!effect.IsDestroy && effect.EndsWithCaster || effect.BindBone && destroyBindBone))
                EffectMgr.Instance.StopEffectAndSetCache(effect);
    }

    /// <summary>An effect that starts at once and stays until it is stopped, or the unit goes.</summary>
    protected JqClient.Effect.EffectData? PlayLasting(uint effectId) => EffectMgr.Instance.PlayEffectsForUnit(this, effectId, LocalPosition, false, -1, 0);

    void BindWaitingEffects()
    {
        foreach (var effect in LoadCompleteAddEffect)
            if (EffectConfig.GetConfig(effect.TemplateId) is { } row) UnitUtils.SetBindBone(effect, this, row.BindBone, row, Vector3.Zero, Vector3.Zero);
        LoadCompleteAddEffect.Clear();
    }

    /// <summary>Ends the effects that nobody could end once the unit has gone. Those that fly or fade by themselves play to their end.</summary>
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
