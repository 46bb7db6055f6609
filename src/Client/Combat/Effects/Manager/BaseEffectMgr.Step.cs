namespace JqClient.Engine;

// Steps all effects, from the newest to the oldest. So an effect that is started by another one isn't stepped until the next frame.
public partial class BaseEffectMgr
{
    const float LongestStep = 0.1f;
    const float TrailCutLead = 0.05f;

    public override void LateStep()
    {
        for (var i = _effectList.Count - 1; i >= 0; i--)
        {
            if (i >= _effectList.Count) continue;
            var data = _effectList[i];
            try { Step(i, data); }
            catch (Exception e)
            {
                // The effect is dropped: otherwise it would fail again in every frame, and keep all older effects from being stepped.
                Log.Error($"the effect {data.TemplateId} failed and is dropped", e);
                if (_effectList.Remove(data)) Drop(data);
            }
        }
        for (var i = lastingList.Count - 1; i >= 0; i--)
            if (lastingList[i] is var data && (data.IsDestroy || data.DestroyNow || HasLostCarrier(data) || HasRunDry(data)))
                EndLasting(data);
    }

    void Step(int index, EffectData data)
    {
        if (HasRunDry(data)) data.DestroyNow = true;
        var isLost = HasLostCarrier(data) || data.type == EffectData.EFFECT_TO_TARGET && !data.target.Alive();
        if (isLost)
        {
            _effectList.RemoveAt(index);
            Drop(data);
            return;
        }
        if (data.IsDestroy || data.DestroyNow) DestroyData(data, timeOver: false);
        if (data.DestroyNow)
        {
            RemoveEffect(index, data);
            return;
        }
        var seconds = SecondsFor(data);
        data.moveTime += seconds;
        if (data.moveTime <= data.delayTime) data.ShowEffect(false);
        else if (data.LoadComplete) Run(index, data, seconds);
    }

    void Run(int index, EffectData data, float seconds)
    {
        TestTriggers(data, seconds);
        data.faceScript?.OnUpdate(seconds);
        data.bulletShadow?.OnUpdate(seconds);
        if (data.NoDestroy) data.moveTime = data.delayTime + 1;
        if (!data.IsDestroy && !data.DestroyNow && !data.isPlayStartEffect) StartEffect(data);
        if (data.moveTime < data.allTime)
        {
            DoEffectMoveBefore(data);
            return;
        }
        DestroyData(data, timeOver: true);
        if (data.DestroyNow) return;
        var gone = data.allTime + data.DelaySetCacheTime + data.FadeOutTime;
        if (!data.ResetTrail && data.DelaySetCacheTime > 0 && data.moveTime >= gone - TrailCutLead) data.Slot?.OnLateUpdate(seconds);
        if (data.moveTime >= gone) RemoveEffect(index, data);
    }

    private protected static float SecondsFor(EffectData data) => Math.Min(data.isSoundUI ? Clock.UnscaledDelta : Clock.Delta, LongestStep);

    static bool HasLostCarrier(EffectData data) => !data.EmptyRes && !data.moveTarget.Alive();

    /// <summary>Whether an endless effect has nothing left to show: it has stopped emitting, and all its particles are gone.</summary>
    static bool HasRunDry(EffectData data) =>
        data is { noEmitPlay: true, IsEndless: true, LoadComplete: true } && !Array.Exists(data.ChildParticle ?? [], p => p.IsAlive);

    // The loop uses an index, since a hit may clear the list.
    static void TestTriggers(EffectData data, float seconds)
    {
        for (var i = 0; i < data.EffectTrigger?.Count; i++) data.EffectTrigger[i].OnUpdate(seconds);
    }

    /// <summary>Removes an effect from the list when its time is up. If its asset is still loading, the effect stays until that is done.</summary>
    internal virtual void RemoveEffect(int index, EffectData data)
    {
        data.IsDestroy = true;
        if (data.needCheckCanDestroyCount) UnitOf(data.BindUnitId)?.CheckCanDestroyEffectList();
        if (!data.LoadComplete) return;
        _effectList.RemoveAt(index);
        LODMgr.Instance.RemoveEffectData(data);
        if (!data.noMove && data.targetPos is { } goal) data.LocalPosition = goal;
        PutAway(data);
    }

    /// <summary>Ends an effect that lasts until it is stopped. If its asset is still loading, the asset goes to the cache when it arrives.</summary>
    private protected void EndLasting(EffectData data)
    {
        if (!lastingList.Remove(data)) return;
        data.IsDestroy = true;
        Abandon(data);
        if (data.LoadComplete) PutAway(data);
        else
        {
            data.loadCompleteToCache = true;
            data.SetEffectParent(effectLayer?.Transform);
        }
    }

    void PutAway(EffectData data)
    {
        if (!data.moveTarget.Alive()) return;
        data.Slot?.OnRemove();
        ClearEffectBindComponent(data);
        data.ShowEffect(false);
        if (data.noCache) data.moveTarget.Destroy();
        else SetCache(data, noclear: false);
    }

    /// <summary>Fades the effect out. If neither the effect nor its trails need time to fade, it is hidden at once.</summary>
    public void FadeOutEffect(EffectData data)
    {
        if (data.FadeOutTime > 0 || data.DelaySetCacheTime > 0)
        {
            StopEffect(data);
            data.Slot.OrNull()?.FadeOut();
        }
        else if (data.moveTarget.Alive()) data.ShowEffect(false);
    }
}
