namespace Mox.Build;

// The object's model: loaded by name, and replaced when another one is needed.
partial class BuildingBase
{
    const float BrokenTime = 1, FadeTime = 0.1f;

    protected SceneObject? _buildingObj;
    protected AnimationPlayer? _animator;
    Transform? _destroyEffectTF;
    string _currentModelName = "";
    Coroutine? _loadedModelCoroutine;

    /// <summary>The path of the model's file, with {0} for the model's name.</summary>
    public virtual string ResourcePath => BundleConsts.BUILDING_BUNDLE_PATH_FORMATTER;

    public SceneObject? GetBuildingGO() => _buildingObj.OrNull();

    public string Name
    {
        get => _buildingObj.OrNull()?.Name ?? "";
        set => _buildingObj.OrNull()?.Name = value;
    }

    internal bool IsLoading => _loadedModelCoroutine is { isDone: false };

    /// <summary>Loads a model; the present one stays until then. When several are asked for, the last one counts.</summary>
    protected void ShowModel(string modelName)
    {
        if (modelName == _currentModelName) return;
        // An open menu is attached to the old model.
        if (hasMenu) PanelManager.Close(PanelId.BUILDING_MENU);
        _currentModelName = modelName;
        CoroutineMgr.Instance.CancelCoroutine(_loadedModelCoroutine);
        _loadedModelCoroutine = CoroutineMgr.Instance.StartCoroutine(AddBuildingCoroutine());
    }

    protected void ShowNoModel()
    {
        CoroutineMgr.Instance.CancelCoroutine(_loadedModelCoroutine);
        _loadedModelCoroutine = null;
        _currentModelName = "";
        DropModel();
    }

    IEnumerator AddBuildingCoroutine()
    {
        var load = ResourceMgr.Instance.Load<SceneObject>(string.Format(ResourcePath, _currentModelName));
        yield return load;
        // This load no longer counts as running, since the calls below ask whether all pieces have loaded.
        _loadedModelCoroutine = null;
        if (_buildingObj.Alive()) DropModel();
        // If the model is missing, the loader has logged that.
        _buildingObj = (load.Resource as SceneObject)?.Clone(Data.FurnitureLayer.Transform);
        OnLoadedModel();
    }

    /// <summary>Called when the load has ended, even when it has failed and there is no model.</summary>
    protected virtual void OnLoadedModel()
    {
        if (!_buildingObj.Alive()) return;
        InitXRayMat();
        _animator = _buildingObj.GetComponentInChildren<AnimationPlayer>(includeInactive: true);
        _buildingObj.SetActive(true);
        if (_showXRay) SwitchXRayMat(true);
        ring.Refresh();
        frame.Refresh();
        var registry = FurnitureAndBuildingMgr.Instance;
        if (registry.GetBuilding(GetGlobalId()) == null) registry.Add(this);
    }

    /// <summary>
    /// Prepares the model for touches: build mode finds it by the tag of its box and by its name, which is the object's number.
    /// </summary>
    private protected void MakeTouchable(string tag, int layer)
    {
        NameModel();
        if (Box is { } box) (box.Object.Tag, box.Object.Layer) = (tag, layer);
        else LogUtils.Error($"the model of item {GetItemId()} needs a BoxCollider");
    }

    private protected void NameModel() => Name = GetBuildingId().ToString(CultureInfo.InvariantCulture);

    private protected void OpenMenu(FURNITURE_PLACE_STATE state)
    {
        var kind = this switch { Building => 1, Furniture => 2, _ => 3 };
        if (GetBuildingGO() is { } model)
            PanelManager.CheckShow(PanelId.BUILDING_MENU, new object[] { GetItemId(), model, (int)state, kind, GetBuildingId(), GeneralRow?.BuildingHeight ?? 1, GetGlobalId() });
    }

    /// <summary>Removes the model and everything attached to it, because the object leaves the scene or gets another model.</summary>
    protected virtual void DropModel()
    {
        GatherMgr.Instance.RemoveSceneEntityTransform(GetGlobalId());
        parts = [];
        _animator = null;
        ring.Remove();
        frame.Remove();
        _buildingObj.OrNull()?.Destroy();
        _buildingObj = null;
    }

    /// <summary>Plays one of the model's animations, which stays in its last pose.</summary>
    protected void Play(string? clip)
    {
        if (_animator.OrNull()?[clip ?? ""] is not { } state) return;
        state.Wrap = WrapMode.HoldLast;
        state.Time = 0;
        _animator!.CrossFade(state.Name, FadeTime);
    }

    /// <summary>Loads and shows the fragments that fly when the object breaks.</summary>
    IEnumerator AddBuildingDestroyEffectCoroutine(string? modelName)
    {
        if (_destroyEffectTF.Alive() || string.IsNullOrEmpty(modelName)) yield break;
        var layer = Data.FurnitureLayer;
        var load = ResourceMgr.Instance.Load<SceneObject>(string.Format(BundleConsts.BUILDING_BROKEN_BUNDLE_PATH_FORMATTER, modelName));
        yield return load;
        // The player may have left the scene while the fragments were loading.
        if (!layer.Alive() || load.Resource is not SceneObject template) yield break;
        _destroyEffectTF = template.Clone(layer.Transform).Transform;
        OnLoadedBuildingDestroyEffect();
    }

    /// <summary>Where the object stands and how it is turned, even while the player is dragging it elsewhere.</summary>
    private protected virtual (Vector3 Position, Vector3 Angles) Place => default;

    void OnLoadedBuildingDestroyEffect()
    {
        (_destroyEffectTF!.Position, _destroyEffectTF.LocalEulerAngles) = Place;
        _destroyEffectTF.Object.SetActive(true);
        CoroutineMgr.Instance.StartCoroutine(OnDestroyEffectEnd(BrokenTime));
    }

    IEnumerator OnDestroyEffectEnd(float delayTime)
    {
        yield return new IdleForSeconds(delayTime);
        if (_destroyEffectTF.Alive()) _destroyEffectTF.Object.Destroy();
        _destroyEffectTF = null;
    }
}
