namespace Mox.Engine;

// The end of an effect. However it ends, Undo is called once, and restores everything that the effect has changed.
public sealed partial class EffectMgr
{
    readonly PictureChanges picture = new();

    internal override void DestroyData(EffectData data, bool timeOver)
    {
        if (data.CompleteEffectOver) return;
        data.moveTime = Math.Max(data.moveTime, data.allTime);
        FadeOutEffect(data);
        if (data.targetPos is { } goal)
        {
            if (data.EmptyRes || data.moveTarget.Alive()) data.LocalPosition = goal;
            else LogUtils.Warn($"the effect {data.TemplateId} was destroyed before it reached its target");
        }
        Undo(data);
        var unit = UnitOf(data.BindUnitId);
        if (!data.IsTrigger && RowOf(data) is { } row)
        {
            if (row.EffectCompleteId != 0) PlayCompleteEffect(data, row.EffectCompleteId, unit);
            if (data.effectCompleteId != 0) PlayCompleteEffect(data, data.effectCompleteId, unit);
        }
        if (unit != null && data.moveCompleteBindCamera && data.target.Alive()) data.SetEffectParent(Data.MainCamera?.Transform);
    }

    internal override void Abandon(EffectData data)
    {
        if (!data.CompleteEffectOver) Undo(data);
        if (data.needCheckCanDestroyCount) UnitOf(data.BindUnitId)?.CheckCanDestroyEffectList();
        LODMgr.Instance.RemoveEffectData(data);
    }

    void Undo(EffectData data)
    {
        data.CompleteEffectOver = true;
        StopSound(data);
        var unit = UnitOf(data.BindUnitId);
        unit?.EffectList.Remove(data);
        if (unit != null) FightManager.RemoveSoundMapEffect(unit.Pid, data.TemplateId);
        if (data.CreationInstanceId != 0) FightManager.ForgetCreationEffect(data);
        if (!data.HasActed || RowOf(data) is not { } row) return;
        data.HasActed = false;
        picture.End(data, row);
        UnitLooks.End(data, row, unit);
    }

    static void StopSound(EffectData data)
    {
        data.SoundEvt?.Stop();
        data.SoundEvt?.Release();
        data.SoundEvt = null;
    }

    internal void PlayCompleteEffect(EffectData data, uint effectId, BaseUnit? unit)
    {
        if (CreateAt(effectId, data.LocalPosition, 0, data.BindUnitId) is not { } next)
            LogUtils.Error($"the effect {data.TemplateId} can't be followed by {effectId}, which isn't in the table Effect");
        else if (unit != null) PlayBound(next);
        else PlayEffectData(next);
    }

    public override void StopEffect(EffectData effect)
    {
        ClearOrPlayParticle(effect.moveTarget, play: false, noClear: true);
        StopSound(effect);
    }

    /// <summary>
    /// Ends an effect early; a second call does no harm. An effect that lasts until it is stopped disappears at once, and leaves its unit's list too.
    /// Any other effect is detached from its bone and fades out.
    /// </summary>
    public override void StopEffectAndSetCache(EffectData? effect)
    {
        if (effect == null) return;
        if (effect.NoAutoDestroy) EndLasting(effect);
        else
        {
            if (effect.BindBone) effect.SetEffectParent(effectLayer?.Transform);
            effect.loadCompleteToCache = true;
        }
        if (!effect.IsDestroy) effect.IsDestroy = true;
    }
}
