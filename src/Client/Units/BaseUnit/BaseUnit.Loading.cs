using Mox.Config;

namespace Mox.Units;

// Loads the model and its parts. If a newer load begins, the parts of the older one are dropped when they arrive.
public partial class BaseUnit
{
    /// <summary>How many seconds the unit waits after a part has loaded, so that parts arriving together are put together only once.</summary>
    const float CompletionDelay = 0.1f;

    /// <summary>Shows the unit's current states on a model that has just been loaded.</summary>
    Action? showStates;

    /// <summary>Loads the model in the given row, with weapon and bag. An unknown row leaves the unit as it is.</summary>
    public override void LoadModel(uint modelId, bool saveModel)
    {
        if (IsDestroy) return;
        if (GeneralModelConfig.GetConfig(modelId) is not { } row)
        {
            LogUtils.Error($"the table GeneralModel has no row {modelId}");
            return;
        }
        LoadCompleteDelay.Cancel();
        ModelCfg = new GeneralModelData(row);
        // An empty cell gives 0, which would keep the unit from ever turning.
        Motor.turningSmoothing = row.TurningSmoothing > 0 ? row.TurningSmoothing : FreeMovementMotor.UsualTurningSmoothing;
        AnimationControl.modelId = ModelCfg.Model;
        if (LoadComplete)
        {
            ClearModelEffect();
            ClearLoadEffect();
        }
        // The model may be kept. It must look normal when it is recorded, or an outline or an effect's colour would become part of its normal look.
        SwitchToNormalShader();

        BaseModelRes = ModelCfg.ModelLow != "" ? ModelCfg.ModelLow : ModelCfg.Model;
        GeneralModelId = modelId;
        if (NormalModelId == 0) NormalModelId = modelId;
        LoadComplete = false;
        ListParts(BaseModelRes, ModelCfg.WeaponModel, ModelCfg.BagModel);
        foreach (var part in new List<UnitResLoadData>(LoadList.Values))
            if (!part.noChange) CoroutineMgr.Instance.StartCoroutine(ModelLoadCheck(part));
        // If everything is already in place, no part will arrive to complete the load.
        CheckAllLoad();
    }

    /// <summary>Rebuilds the table of parts to load. A main model that is already in place is kept.</summary>
    void ListParts(string model, string weapon, string bag)
    {
        var kept = LoadList.GetValueOrDefault(model) is { LoadRes: not null } entry && entry.LoadRes == ModelBox ? entry : null;
        if (kept != null) kept.noChange = true;
        foreach (var old in LoadList.Values)
            if (old.LoadRes is { } part && !IsWorn(part)) part.Destroy();
        LoadList.Clear();
        LoadList[model] = kept ?? new UnitResLoadData(model, UnitResLoadData.MAIN_MODEL);
        if (weapon != "") LoadList.TryAdd(weapon, new UnitResLoadData(weapon, UnitResLoadData.RIGHT_HAND));
        if (bag != "") LoadList.TryAdd(bag, new UnitResLoadData(bag, UnitResLoadData.BACK));
    }

    IEnumerator ModelLoadCheck(UnitResLoadData part)
    {
        var isMain = part.LoadType == UnitResLoadData.MAIN_MODEL;
        var format = isMain ? BundleConsts.CHARACTER_BUNDLE_PATH_FORMATTER : BundleConsts.WEAPON_BUNDLE_PATH_FORMATTER;
        var path = string.Format(format, part.ResId);
        var load = ResourceMgr.Instance.Load<SceneObject>(path, true, isMain ? GeneralModelId : 0);
        yield return load;
        if (IsDestroy || !PlayerObj.Alive() || LoadList.GetValueOrDefault(part.ResId) != part) yield break;
        if (isMain) PreloadMgr.Instance.AddCache(GeneralModelId, path, load, true);
        if (isMain && PreloadsPlainEnemy && load.Resource is SceneObject template) CombineDrawCall(template);
        part.LoadRes = ResourceMgr.Instance.Instantiate(load);
        part.LoadRes?.SetActive(false);
        // The loader has logged the error. A weapon that can't be loaded is left out, or the unit would wait for it and stay invisible.
        if (part.LoadRes == null && !isMain) LoadList.Remove(part.ResId);
        CheckAllLoad();
    }

    bool PreloadsPlainEnemy => LoadCompleteToCache && ClientData.Type == EntityType.Enemy
        && EnemyConfig.GetConfig(ClientData.SubType) is { } enemy && !EnemyUnit.IsBossClass(enemy.EnemyClassType)
        && GeneralModelConfig.GetConfig(GeneralModelId) is { UseEffectShader: false };

    /// <summary>Logs a model that takes more than one draw call, since enemies come in crowds.</summary>
    static void CombineDrawCall(SceneObject resource)
    {
        if (resource.GetComponent<ModelSlot>() is { rendererList.Count: > 1 and var count }) LogUtils.Debug("Render Count", count);
    }

    void CheckAllLoad()
    {
        if (LoadComplete || LoadCompleteDelay.Pending) return;
        foreach (var part in LoadList.Values)
            if (!part.HasArrived) return;
        foreach (var part in new List<UnitResLoadData>(LoadList.Values)) TakeArrived(part);
        RefreshAvatar();
        LoadCompleteDelay.Start(CompletionDelay, loadCompleteCallback);
    }

    void TakeArrived(UnitResLoadData part)
    {
        switch (part.LoadType)
        {
            case UnitResLoadData.MAIN_MODEL when !part.noChange: ModelLoaded(part.LoadRes!); break;
            case UnitResLoadData.RIGHT_HAND: weaponObj = part.LoadRes; break;
            case UnitResLoadData.BACK: bagObj = part.LoadRes; break;
            case UnitResLoadData.AVATAR_BMP:
                var painted = LoadList.GetValueOrDefault(part.ResId)?.LoadRes?.GetComponentInChildren<Renderer>(includeInactive: true);
                if (painted?.SharedMaterials is [var material, ..]) material.MainTexture = part.LoadResBmp;
                break;
        }
    }

    void loadCompleteCallback()
    {
        if (IsDestroy || !PlayerObj.Alive()) return;
        AfterLoadComplete();
        if (CanUseRes) showStates?.Invoke();
    }

    /// <summary>
    /// Registers how a state changes the look of the unit's model. If the unit already has that state when a new model loads, the change is applied
    /// then.
    /// </summary>
    protected void AddLook(UnitStateConfig.TwoDimRow state, Action<bool> show)
    {
        StateMachine.AddStateChangeEvents(state, on => { if (!on || CanUseRes) show(on); });
        showStates += () => { if (StateMachine.HasState(state) || ClientData.HasState((uint)state)) show(true); };
    }

    /// <summary>Called when all parts have arrived. Puts them together, and makes the unit visible and able to be hit.</summary>
    public virtual void AfterLoadComplete()
    {
        if (LoadCompleteToCache)
        {
            OnCacheCompleteHandler?.Invoke(this, EventArgs.Empty);
            DestroyUnit(true);
            return;
        }
        effectControl.InitOnUnitLoadComplete();
        ItemLoadComplete();
        RecordShader();
        // The effect that made the last model transparent is still active, so the new model becomes transparent too.
        if (EffectSwitchAlplaShader)
        {
            SwitchToAlphaShader(true);
            SetModelAlpha(NowAlpha);
        }
        LoadComplete = true;
        CheckHitCollider(!HideOnLoad, false);
        State.LoadCompleteNoSetActionGroup = false;
        BindWaitingEffects();
        SetClickShiledEffectSize();
        if (HideOnLoad) StopBodyEffect(false);
        else
        {
            PlayModelCfgEffect();
            TellHud("OnModelLoadComplete");
        }
        if (FirstLoadModel) FirstInitAfterLoaded();
        OnLoadCompleteHandler?.Invoke(this, EventArgs.Empty);
        MakeShadowPlane();
        // The unit was killed before its model had loaded, so its death is shown now.
        if (IsDead && !deathShown && !IsDestroy && ClientData.Type is EntityType.Enemy or EntityType.Player) State.EnterDead(true);
    }

    protected virtual void FirstInitAfterLoaded()
    {
        if (PlayerObj.Object.GetComponent<ColliderSource>() is { } source) source.info.pid = Pid;
        PlayerObj.Name = $"{ClientData.Name}_{Pid}";
        OnFirstLoadCompleteHandler?.Invoke(this, EventArgs.Empty);
    }

    public virtual void RefreshAvatar() { }
    public virtual void AddUnitExpression() { }
}
