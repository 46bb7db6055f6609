using JqClient.Fight;

namespace JqClient.Engine;

public class AutoCheckCloseTime
{
    public float autoCheckCloseTime;
}

/// <summary>
/// Plays effects, steps them, and keeps the scene objects that carry them for the next use. Whatever needs the game's tables is left
/// to virtual methods, which <see cref="EffectMgr"/> overrides. The state is static, since there is only one effect system.
/// </summary>
public partial class BaseEffectMgr : Component
{
    const uint MostCachedKinds = 99;

    public static BaseEffectMgr? base_m_instance;

    /// <summary>The effects that are stepped in every frame, oldest first, and the effects that last until they are stopped.</summary>
    internal static readonly List<EffectData> _effectList = [], lastingList = [];
    internal static readonly Dictionary<uint, AutoCheckCloseTime> playSoundDict = [];
    internal static readonly MoreSameCacheMgr<string, SceneObject> simpleCache = new(ClearCacheEvent, MostCachedKinds);
    internal static SceneObject? effectLayer, cacheLayer;

    /// <summary>Effects are stepped after units, since they may be attached to their bones, and before particles and trails.</summary>
    public override int StepOrder => 100;

    internal static BaseUnit? UnitOf(ulong id) => Data.GetPlayerUnit(id);

    internal virtual bool PlayeffectBefore(EffectData data) => false;
    internal virtual IEnumerator LoadRes(EffectData data) { yield return null; }
    internal virtual void loadCompleteOver(EffectData data, bool firstLoad) => data.LoadComplete = true;
    internal virtual void StartEffect(EffectData data) { }
    internal virtual void TriggerHandler(EffectData data, CustomRaycastHit hit) { }
    internal virtual void DoEffectMoveBefore(EffectData data) { }
    /// <summary>Called in every frame once the effect is over.</summary>
    internal virtual void DestroyData(EffectData data, bool timeOver) { }
    /// <summary>
    /// Called for an effect that is dropped without ending normally. Undoes everything that it has changed, and doesn't start any effects that would
    /// follow it.
    /// </summary>
    internal virtual void Abandon(EffectData data) { }
    internal virtual SceneObject? GetCache(EffectData data) => null;
    internal virtual void SetCache(EffectData data, bool noclear) { }
    internal virtual EffectData? PlaySoundMapEffect(EffectData data, float delayTime, uint effectId) => null;

    public virtual void StopEffect(EffectData effect) { }
    public virtual void StopEffectAndSetCache(EffectData? effect) { }

    public virtual EffectData? CreateEffectData(uint effectId, Vector3 startPt, float time, uint type, Vector3? targetPt,
        uint moveType, float moveHeight, uint creationId, ulong bindUnitId) => null;

    public virtual EffectData? PlayEffectsForUnit(Unit? unit, uint effectId, Vector3 startPt, bool noPlayForMax, float time, float delayTime) =>
        null;

    public virtual EffectData? PlayEffectsForUnitId(ulong unitId, uint effectId, Vector3 startPt, bool noPlayForMax, float time, float delayTime) =>
        null;

    internal static void ClearCacheEvent(SceneObject obj) => obj.OrNull()?.Destroy();

    public void ClearAllCache()
    {
        EffectData[] all = [.. _effectList, .. lastingList];
        _effectList.Clear();
        lastingList.Clear();
        foreach (var data in all) Drop(data);
        simpleCache.Clear();
        playSoundDict.Clear();
    }

    /// <summary>Call this for an effect that was removed from its list without ending normally.</summary>
    private protected void Drop(EffectData data)
    {
        data.IsDestroy = true;
        CoroutineMgr.Instance.CancelCoroutine(data.load);
        Abandon(data);
        ClearEffectBindComponent(data);
        data.SetEffectParent(null);
        data.moveTarget.OrNull()?.Destroy();
        data.ReleaseCarrier();
    }
}
