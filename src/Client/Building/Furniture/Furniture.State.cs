namespace Mox.Build;

// Shows the furniture's state, and the menu for what the player can do with the furniture.
partial class Furniture
{
    public AnimationPlayer? FurnitureAnimation => _animator.OrNull();

    private protected override int RecordedHp => userFurniture.hp;
    private protected override string PlainModel => "Prb_gongzuotai";
    private protected override (Vector3 Position, Vector3 Angles) Place =>
        (BuildingUtils.GetWorldPointByGridPt(userFurniture.x, userFurniture.z, GetItemId(), userFurniture.rotation), new(0, userFurniture.rotation, 0));

    private protected override void OnDamagedOrRepaired()
    {
        if (_buildingState == BUILDING_STATE.BUILDING_STATE_NORMAL) BuildingHud.HideSign(GetGlobalId());
        else EventConstants.MESSAGE_CLOSE_WORKBENCH_PANEL.Send(GetBuildingId());
        CheckPlaceState(false);
    }

    protected override void OnLoadedModel()
    {
        base.OnLoadedModel();
        if (GetBuildingGO() is { } model) SetUpModel(model.Transform);
        FurnitureMgr.Instance.LoadComplete(GetBuildingId());
    }

    void SetUpModel(Transform model)
    {
        MakeTouchable(TagConstants.Furniture, LayerConstants.Furniture);
        (_furnitureWork, _furnitureFinish) = (model.FindChild("working")?.Object, model.FindChild("finish")?.Object);
        ApplyPlace();
        if (IsNewFurniture())
        {
            SwitchXRayMat(BuildModeMgr.Instance.CurBuildMode == BUILD_MODE.BUILD_FURNITURE);
            CheckPlaceState(false);
            if (!WasLetGo) ShowSelectEffect();
        }
        else
        {
            OfferUse();
            EventConstants.ADD_FURNITURE.Send(this);
            if (hasMenu) EnterPlaceingOld1();
            BuildingHud.ShowHp(this);
        }
        UpdateWorkState();
    }

    void OfferUse() => GatherMgr.Instance.AddSceneEntityTransform(GetGlobalId(), Box?.Transform, Usable.Furniture, userFurniture.objRange);

    protected override void DropModel()
    {
        base.DropModel();
        _furnitureWork = _furnitureFinish = null;
        EventConstants.REMOVE_FURNITURE.Send(GetGlobalId());
        BuildingHud.HideHp(GetGlobalId());
        BuildingHud.HideSign(GetGlobalId());
    }

    public void SetActive(bool active) => GetBuildingGO()?.SetActive(active);
}
