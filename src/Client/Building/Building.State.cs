using Mox.GUI;
using Mox.Manager;
using Mox.Manager.Collision;
using JqClient.Constants;

namespace Mox.Build;

// From hit points to a state, and from the state to a model.
partial class Building
{
    const int RepairableEntity = 2;
    const string PlainModel = "Prb_build_ground";

    public BUILDING_STATE GetBuildingStateByHp(int hp)
    {
        if (hp == -1) return BUILDING_STATE.BUILDING_STATE_NORMAL;
        if (hp == 0) return BUILDING_STATE.BUILDING_STATE_DESTROYED;
        if (hp >= GetHpMax()) return BUILDING_STATE.BUILDING_STATE_NORMAL;
        return hp > GetHpMax() * (Row?.HurtedPercent ?? 0) ? BUILDING_STATE.BUILDING_STATE_INJURED : BUILDING_STATE.BUILDING_STATE_DAMAGED;
    }

    public string GetModelNameByState(BUILDING_STATE state)
    {
        var row = Row;
        if (state == BUILDING_STATE.BUILDING_STATE_DESTROYED && !string.IsNullOrEmpty(row?.ObjDestroyMod)) return row.ObjDestroyMod;
        if (!string.IsNullOrEmpty(row?.ObjMod)) return row.ObjMod;
        LogUtils.Error("building model is null : ", GetItemId());
        return PlainModel;
    }

    /// <summary>After every change of the record. What has no row stays as it is.</summary>
    public override void CheckState()
    {
        if (Row is not { } row) return;
        var state = GetBuildingStateByHp(GetBuildingData.hp);
        if (state != _buildingState) Enter(state, row);
        var model = GetModelNameByState(state);
        if (IsShowing(model)) return;
        if (_showMenu) PanelManager.Close(PanelId.BUILDING_MENU);
        ShowModel(model);
    }

    void Enter(BUILDING_STATE state, BuildingConfig row)
    {
        var old = _buildingState;
        _buildingState = state;
        RefreshCollision(old);
        if (state == BUILDING_STATE.BUILDING_STATE_DESTROYED && old is BUILDING_STATE.BUILDING_STATE_NORMAL or BUILDING_STATE.BUILDING_STATE_INJURED)
            CoroutineMgr.Instance.StartCoroutine(AddBuildingDestroyEffectCoroutine(row.ObjBrokenMod));
        if (state != BUILDING_STATE.BUILDING_STATE_NORMAL && old != BUILDING_STATE.BUILDING_STATE_NORMAL) return;
        OfferRepair();
        ShowWhetherItFits();
        EventConstants.MESSAGE_BUILDINGMENU_REFRESH.Send(GetGlobalId());
    }

    /// <summary>Some pieces can be walked over when they lie in ruins.</summary>
    internal bool IsSolid => GetBuildingData.hp != 0 || Row?.RemoveCollision != true;

    void RefreshCollision(BUILDING_STATE old)
    {
        if (!IsSolid) CollisionManager.Instance.RemoveStaticElementForBuilding((uint)GetBuildingId());
        else if (old == BUILDING_STATE.BUILDING_STATE_DESTROYED) CollisionManager.Instance.AddStaticElement((uint)GetBuildingId(), this);
    }

    /// <summary>A damaged piece can be chosen for repair by who stands near.</summary>
    void OfferRepair()
    {
        if (!CanOpt()) GatherMgr.Instance.RemoveSceneEntityTransform(GetGlobalId());
        else if (Box is { } box) GatherMgr.Instance.AddSceneEntityTransform(GetGlobalId(), box.Transform, RepairableEntity, objRange);
    }

    protected override void OnLoadedModel()
    {
        base.OnLoadedModel();
        if (_buildingObj.Alive()) Present();
        BuildingManager.Instance.LoadComplete();
    }

    void Present()
    {
        if (Box is { } box) (box.Object.Tag, box.Object.Layer) = (TagConstants.Building, LayerConstants.Building);
        else LogUtils.Error("建筑缺少BoxCollider:" + GetItemId());
        Name = GetBuildingId().ToString(System.Globalization.CultureInfo.InvariantCulture);
        ApplyPlace();
        if (IsNew || _upgradeToReloadModel)
        {
            SwitchXRayMat(true);
            ShowSelectEffect();
            ShowWhetherItFits();
        }
        else if (_showMenu) ShowSelectEffect();
        if (_showMenu || _upgradeToReloadModel) ShowOperationMenu();
        _upgradeToReloadModel = false;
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

    protected override void OnLoadedBuildingDestroyEffect()
    {
        base.OnLoadedBuildingDestroyEffect();
        var side = (BUILDING_SIDE)GetBuildingData.side;
        _destroyEffectTF!.Position = GetPosition(GetBuildingData.x, GetBuildingData.z, side);
        _destroyEffectTF.LocalEulerAngles = GetRotation(side);
    }

    /// <summary>The buttons for what can be done with the piece.</summary>
    public void ShowOperationMenu()
    {
        if (Row is not { } row || !_buildingObj.Alive()) return;
        _showMenu = true;
        PanelManager.CheckShow(PanelId.BUILDING_MENU, new object[] { GetItemId(), _buildingObj, IsNew ? 0 : 2, 1, GetBuildingId(), row.BuildingHeight, GetGlobalId() });
    }
}
