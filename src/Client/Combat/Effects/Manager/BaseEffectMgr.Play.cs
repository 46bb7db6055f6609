namespace JqClient.Engine;

// Starts effects in the scene from their records. All methods return null when the effect has no row in its table, or may not play.
public partial class BaseEffectMgr
{
    public EffectData? PlayEffectData(EffectData? data)
    {
        if (data == null) return null;
        data.init = false;
        if (data.allTime < 0) data.NoAutoDestroy = true;
        if (!PlayeffectBefore(data)) return null;
        var forCacheOnly = data.loadCompleteToCache;
        Place(data);
        if (forCacheOnly)
        {
            // The effect was only meant to be loaded into the cache, but the cache already had its object, which is now returned.
            if (data.LoadComplete && data.moveTarget != null) SetCache(data, noclear: false);
            data.init = true;
            return data;
        }
        data.ShowEffect(data.delayTime <= 0);
        (data.NoAutoDestroy ? lastingList : _effectList).Add(data);
        if (data.NoAutoDestroy)
        {
            if (data.delayTime > 0) TimerMgr.Instance.Delay(data.delayTime, delayCallBack, data);
            else StartEffect(data);
        }
        data.LoadCompleted();
        data.init = true;
        if (UnitOf(data.BindUnitId) is { } unit)
        {
            unit.EffectList.Add(data);
            if (data.StopForSkillState) unit.AddActionEffect(data);
        }
        return data;
    }

    /// <summary>Gives a new effect its scene object: one from the cache, or an empty one that its asset is loaded into.</summary>
    void Place(EffectData data)
    {
        var cached = data.EmptyRes || data.noCache ? null : GetCache(data);
        if (!data.EmptyRes)
        {
            data.moveTarget = cached ?? new SceneObject("EffectItem");
            data.moveTarget.SetActive(data.isShow);
            data.SetEffectParent(effectLayer?.Transform);
        }
        data.LocalPosition = data.startPos;
        if (data.EmptyRes || cached != null) loadCompleteOver(data, firstLoad: cached == null);
        else data.load = CoroutineMgr.Instance.StartCoroutine(LoadRes(data));
    }

    static void delayCallBack(object? record)
    {
        if (record is not EffectData { IsDestroy: false } data) return;
        data.ShowEffect(true);
        base_m_instance?.StartEffect(data);
    }

    private protected EffectData? CreateAt(uint effectId, Vector3 point, float time = 0, ulong unitId = 0) =>
        CreateEffectData(effectId, point, time, EffectData.EFFECT_TO_POINT, null, EffectData.Straight, 0, 0, unitId);

    public EffectData? PlayEffects(uint effectId, Vector3 startPt) => PlayEffectData(CreateAt(effectId, startPt));

    public EffectData? PlayEffects(uint effectId, Vector3 startPt, Transform? parent)
    {
        var data = PlayEffects(effectId, startPt);
        data?.Attach(parent, Vector3.Zero, Vector3.Zero);
        return data;
    }

    /// <summary>Plays an effect that lasts until it is stopped. Once the asset has loaded, the callback is called with the effect's record.</summary>
    public void PlayEffectNoAutoDestryAddCallBack(uint effectId, Vector3 startPt, ulong casterId, Events.CompleteEvent? completeEvent,
        object? eventData, bool noSetParticleByQuality)
    {
        if (CreateAt(effectId, startPt, time: -1, casterId) is not { } data) return;
        (data.LoadCompleteHandler, data.loadEventArgs, data.NoSetParticleByQuality) = (completeEvent, eventData, noSetParticleByQuality);
        PlayEffectData(data);
    }

    public EffectData? PlayParabolaMoveEffects(uint effectId, Vector3 startPt, float time, float delayTime, Vector3 targetPt, float height) =>
        PlayEffectData(CreateEffectData(effectId, startPt, time, EffectData.EFFECT_TO_POINT, targetPt, EffectData.Parabola, height, 0, 0));

    public EffectData? PlayUnitBindEffects(ulong targetId, uint effectId, Transform? target, Vector3 startPt, float time, float delayTime,
        uint movetype, float moveheight, float curveB)
    {
        var data = CreateEffectData(effectId, startPt, time, EffectData.EFFECT_TO_TARGET, null, movetype, moveheight, 0, targetId);
        if (data == null) return null;
        (data.curveB, data.target, data.noMove) = (curveB, target, false);
        data.SetDelayTime(delayTime);
        return PlayEffectData(data);
    }

    /// <summary>Loads the scene object for one effect into the cache, unless the cache has one already.</summary>
    public virtual void CacheEffects(uint effectId, Vector3 startPt, bool noClearCache, uint cacheMax)
    {
        if (CreateAt(effectId, startPt) is not { } data) return;
        data.loadCompleteToCache = data.IsDestroy = true;
        PlayEffectData(data);
    }
}
