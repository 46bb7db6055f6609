using System.Collections;
using Mox.Config;

namespace Mox.Units;

// Loading the model and its parts. A newer load overtakes an older one: what arrives late finds its entry gone.
public partial class BaseUnit
{
    const float GatherTime = 0.1f;

    /// <summary>The weapon and the bag; their children are the variants.</summary>
    public SceneObject? weaponObj, bagObj;

    /// <summary>Loads a model by its row, with weapon and bag. An unknown row leaves the unit as it is.</summary>
    public override void LoadModel(uint modelId, bool saveModel)
    {
        if (IsDestroy) return;
        if (GeneralModelConfig.GetConfig(modelId) is not { } row)
        {
            LogUtils.Error(modelId, "modelconfig找不到");
            return;
        }
        LoadCompleteDelay.Cancel();
        ModelCfg = new GeneralModelData(row);
        // An empty cell must not stop all turning.
        Motor.turningSmoothing = row.TurningSmoothing > 0 ? row.TurningSmoothing : 8;
        AnimationControl.modelId = row.Model ?? "";
        if (LoadComplete) ClearModelEffect();

        var main = ModelCfg.ModelLow != "" ? ModelCfg.ModelLow : ModelCfg.Model;
        var kept = LoadList.GetValueOrDefault(main) is { LoadRes: not null } entry && entry.LoadRes == ModelBox ? entry : null;
        if (kept != null) kept.noChange = true;
        foreach (var old in LoadList.Values) if (old.LoadRes is { } part && !IsWorn(part)) part.Destroy();
        LoadList.Clear();
        LoadList[main] = kept ?? new UnitResLoadData(main, UnitResLoadData.MAIN_MODEL);
        if (ModelCfg.WeaponModel != "") LoadList.TryAdd(ModelCfg.WeaponModel, new UnitResLoadData(ModelCfg.WeaponModel, UnitResLoadData.RIGHT_HAND));
        if (ModelCfg.BagModel != "") LoadList.TryAdd(ModelCfg.BagModel, new UnitResLoadData(ModelCfg.BagModel, UnitResLoadData.BACK));

        BaseModelRes = main;
        GeneralModelId = modelId;
        if (NormalModelId == 0) NormalModelId = modelId;
        LoadComplete = false;
        foreach (var part in new List<UnitResLoadData>(LoadList.Values))
            if (!part.noChange) CoroutineMgr.Instance.StartCoroutine(LoadPart(part));
        // With nothing new to wait for the load still has to complete.
        CheckAllLoad();
    }

    IEnumerator LoadPart(UnitResLoadData part)
    {
        var isMain = part.LoadType == UnitResLoadData.MAIN_MODEL;
        var path = string.Format(isMain ? BundleConsts.CHARACTER_BUNDLE_PATH_FORMATTER : BundleConsts.WEAPON_BUNDLE_PATH_FORMATTER, part.ResId);
        var load = ResourceMgr.Instance.Load<SceneObject>(path, isMain, isMain ? GeneralModelId : 0);
        yield return load;
        if (IsDestroy || LoadList.GetValueOrDefault(part.ResId) != part) yield break;
        if (isMain) PreloadMgr.Instance.AddCache(GeneralModelId, path, load, true);
        part.LoadRes = ResourceMgr.Instance.Instantiate(load);
        part.LoadRes?.SetActive(false);
        // The loader has named the fault. A missing weapon must not keep the unit invisible for good.
        if (part.LoadRes == null && !isMain) LoadList.Remove(part.ResId);
        CheckAllLoad();
    }

    void CheckAllLoad()
    {
        foreach (var part in LoadList.Values) if (part.LoadRes == null) return;
        if (LoadComplete || LoadCompleteDelay.Pending) return;
        foreach (var part in new List<UnitResLoadData>(LoadList.Values))
        {
            if (part.LoadType == UnitResLoadData.RIGHT_HAND) weaponObj = part.LoadRes;
            else if (part.LoadType == UnitResLoadData.BACK) bagObj = part.LoadRes;
            else if (!part.noChange) ModelLoaded(part.LoadRes!);
        }
        RefreshAvatar();
        // Several arrivals make one completion.
        LoadCompleteDelay.Start(GatherTime, () => { if (!IsDestroy) AfterLoadComplete(); });
    }

    /// <summary>Everything is there: parts are fitted, the unit can be seen and hit.</summary>
    public virtual void AfterLoadComplete()
    {
        if (LoadCompleteToCache)
        {
            OnCacheCompleteHandler?.Invoke(this, EventArgs.Empty);
            DestroyUnit(true);
            return;
        }
        foreach (var renderer in ModelSlot?.rendererList ?? []) if (renderer.Alive()) renderer.Materials = renderer.Materials;
        ItemLoadComplete();
        // TODO BaseUnit.RecordShader
        LoadComplete = true;
        CheckHitCollider(true, false);
        State.LoadCompleteNoSetActionGroup = false;
        // TODO EffectData: bind those of LoadCompleteAddEffect to their bones
        if (HideOnLoad) CheckHitCollider(false, false);
        else
        {
            PlayModelCfgEffect();
            TellHud("OnModelLoadComplete");
        }
        if (FirstLoadModel) FirstInitAfterLoaded();
        OnLoadCompleteHandler?.Invoke(this, EventArgs.Empty);
        // TODO BaseUnit.ShowShadowPlane
    }

    void FirstInitAfterLoaded()
    {
        PlayerObj.Name = $"{ClientData.Name}_{Pid}";
        OnFirstLoadCompleteHandler?.Invoke(this, EventArgs.Empty);
    }

    void TellHud(string function) { if (hudController != null) LuaUtils.CallLuaFunctionWithSelf(function, hudController); }

    public virtual void RefreshAvatar() { }
    public virtual void AddUnitExpression() { }
    public override void PlayModelCfgEffect() { } // TODO EffectMgr.PlayEffectsForUnit: the effects of the model's row
    public void ClearModelEffect() { } // TODO EffectMgr.StopEffectAndSetCache
}
