namespace Mox.Engine;

// Creates and keeps the scene objects that carry effects ("carriers"). An asset is loaded once for each carrier that is needed at the same time;
// after that, the carriers are reused.
public sealed partial class EffectMgr
{
    const int OwnQuality = 1, OthersQuality = 3;

    readonly Dictionary<string, string> othersKeys = [];

    internal override IEnumerator LoadRes(EffectData data)
    {
        yield return null;
        var path = string.Format(CultureInfo.InvariantCulture, BundleConsts.EFFECT_BUNDLE_PATH_FORMATTER, data.PackageUrl, data.SelectRes);
        var load = ResourceMgr.Instance.Load<SceneObject>(path);
        PreloadMgr.Instance.AddCache(data.TemplateId, path, load, false);
        yield return load;
        if (data.moveTarget is not { IsDestroyed: false } carrier) yield break;
        if (ResourceMgr.Instance.Instantiate(load) is not { } asset)
        {
            // When the file is missing, the loader has reported that already. An effect without a carrier leaves its list by itself.
            if (load.Resource != null) LogUtils.Error($"the effect {data.TemplateId} can't be made from '{path}'");
            carrier.Destroy();
            yield break;
        }
        asset.Transform.SetParent(carrier.Transform, keepWorld: false);
        asset.Transform.SetLocal(Vector3.Zero, Quaternion.Identity, Vector3.One);
        Renderer.HideAllBehind(asset);
        var item = EffectItem.Of(carrier);
        (item.Template, item.Sound) = (load, asset.GetComponentInChildren<EffectSound>(includeInactive: true));
        if (!data.NoSetParticleByQuality) SetParticleSize.SetParticleByQuality(asset, OwnQuality);
        Arrive(data);
    }

    void Arrive(EffectData data)
    {
        if (data.IsDestroy && (data.noCache || data.loadCompleteToCache))
        {
            data.LoadComplete = true;
            SetCache(data, noclear: false);
            return;
        }
        loadCompleteOver(data, firstLoad: true);
        // An effect that lasts until it is stopped starts without waiting for its asset, so the asset is started now.
        if (data.HasActed && RowOf(data) is { } row) StartAsset(data, row);
        data.LoadCompleted();
        LODMgr.Instance.AddEffectData(data);
    }

    internal override void loadCompleteOver(EffectData data, bool firstLoad)
    {
        base.loadCompleteOver(data, firstLoad);
        if (data.Carrier is not { ChildCount: > 0 } carrier || RowOf(data) is not { } row) return;
        var (asset, item) = (carrier.GetChild(0).Object, EffectItem.Of(carrier.Object));
        var layer = LayerFor(row.IsAllHide, row.IsUiEffect);
        if (!data.NoSetLayerAndTag && item.Layer != layer) asset.SetLayerOfTree(item.Layer = layer);
        AddEffectTrigger(data, row, asset, ForInitiativeTrigger(row.TriggerType) || row.AddUserNameId ? item.Colliders : []);
        AddEffectSlot(data, firstLoad, asset);
    }

    /// <summary>The key of a carrier in the cache. Carriers for other players' effects are kept apart, since they have fewer particles.</summary>
    string KeyOf(EffectData data, bool isOthers)
    {
        var name = data.SelectRes ?? "";
        if (!isOthers) return name;
        return othersKeys.TryGetValue(name, out var key) ? key : othersKeys[name] = name + "_other";
    }

    internal override SceneObject? GetCache(EffectData data) => simpleCache.Get(KeyOf(data, IsOtherPlayer(UnitOf(data.BindUnitId))));

    internal override void SetCache(EffectData data, bool noclear)
    {
        if (data.alreadyAddCache)
        {
            LogUtils.Warn($"the effect {data.TemplateId} of unit {data.BindUnitId} is already in the cache");
            return;
        }
        if (data.moveTarget is not { IsDestroyed: false } carrier) return;
        var item = EffectItem.Of(carrier);
        if (!item.IsThin && IsOtherPlayer(UnitOf(data.BindUnitId)))
        {
            item.IsThin = true;
            SetParticleSize.SetParticleByQuality(carrier, OthersQuality);
        }
        data.alreadyAddCache = true;
        data.ShowEffect(false);
        ClearEffectBindComponent(data);
        data.ReleaseCarrier();
        carrier.SetActive(false);
        carrier.Transform.SetParent(cacheLayer?.Transform, keepWorld: false);
        // The next effect on this carrier must not inherit a bone's rotation or a beam's length.
        carrier.Transform.SetLocal(Vector3.Zero, Quaternion.Identity, Vector3.One);
        // The carrier itself remembers whether it was used for another player, since that player's unit may have left the scene in the meantime.
        simpleCache.Add(KeyOf(data, item.IsThin), carrier, noclear);
    }

    public override void CacheEffects(uint effectId, Vector3 startPt, bool noClearCache, uint cacheMax)
    {
        base.CacheEffects(effectId, startPt, noClearCache, cacheMax);
        if (EffectConfig.GetConfig(effectId)?.ShakeType is { Length: >= 5 } shake) LoadingUtils.LoadCameraAnimation(shake[0]);
    }
}
