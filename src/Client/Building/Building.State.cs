namespace Mox.Build;

// Shows the piece's state, and the menu for what the player can do with the piece.
partial class Building
{
    private protected override int RecordedHp => GetBuildingData.hp;
    private protected override string PlainModel => "Prb_build_ground";
    private protected override (Vector3 Position, Vector3 Angles) Place => (GetPosition(GetBuildingData.x, GetBuildingData.z, Side), GetRotation(Side));

    private protected override void OnDamagedOrRepaired()
    {
        OfferRepair();
        ShowWhetherItFits();
    }

    /// <summary>Lets the player repair the piece, when it is damaged and the hero stands near.</summary>
    void OfferRepair()
    {
        if (!CanOpt()) GatherMgr.Instance.RemoveSceneEntityTransform(GetGlobalId());
        else if (Box is { } box)
            GatherMgr.Instance.AddSceneEntityTransform(GetGlobalId(), box.Transform, Usable.Piece, objRange);
    }

    protected override void OnLoadedModel()
    {
        base.OnLoadedModel();
        if (_buildingObj.Alive()) SetUpModel();
        BuildingManager.Instance.LoadComplete(GetBuildingId());
    }

    void SetUpModel()
    {
        MakeTouchable(TagConstants.Building, LayerConstants.Building);
        ApplyPlace();
        if (IsNew && !WasLetGo)
        {
            SwitchXRayMat(true);
            ShowSelectEffect();
            ShowWhetherItFits();
        }
        if (hasMenu) ShowOperationMenu();
        if (IsNew) return;
        EventConstants.ADD_FURNITURE.Send(this);
        BuildingHud.ShowHp(this);
        OfferRepair();
    }

    protected override void DropModel()
    {
        base.DropModel();
        EventConstants.REMOVE_FURNITURE.Send(GetGlobalId());
        BuildingHud.HideHp(GetGlobalId());
    }

    /// <summary>Shows the piece's frame and menu, once its model has loaded.</summary>
    public void ShowOperationMenu()
    {
        hasMenu = true;
        ShowSelectEffect();
        OpenMenu(IsNew ? FURNITURE_PLACE_STATE.PLACEING_NEW : FURNITURE_PLACE_STATE.PLACEING_OLD_1);
    }
}
