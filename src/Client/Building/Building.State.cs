using System.Globalization;
using JqClient.Constants;
using Mox.GUI;
using Mox.Manager;
using Mox.Manager.Collision;
using static Mox.Build.BUILDING_STATE;

namespace Mox.Build;

// From hit points to a state, and from the state to a model.
partial class Building
{
    /// <summary>The building menu also serves furniture and blueprints.</summary>
    const int KindOfPiece = 1;
    const string PlainModel = "Prb_build_ground";

    public BUILDING_STATE GetBuildingStateByHp(int hp) => StateAt(hp);

    public string GetModelNameByState(BUILDING_STATE state) => ModelAt(state, "building", PlainModel);

    /// <summary>After every change of the record. What has no row stays as it is.</summary>
    public override void CheckState()
    {
        if (Row is not { } row) return;
        var state = GetBuildingStateByHp(GetBuildingData.hp);
        if (state != _buildingState) EnterState(state, row);
        ChangeModel(GetModelNameByState(state), hasMenu: _showMenu);
    }

    void EnterState(BUILDING_STATE state, BuildingConfig row)
    {
        var old = _buildingState;
        _buildingState = state;
        if (!IsSolid) CollisionManager.Instance.RemoveStaticElementForBuilding((uint)GetBuildingId());
        else if (old == BUILDING_STATE_DESTROYED) CollisionManager.Instance.AddStaticElement((uint)GetBuildingId(), this);
        if (state == BUILDING_STATE_DESTROYED && old is BUILDING_STATE_NORMAL or BUILDING_STATE_INJURED)
            CoroutineMgr.Instance.StartCoroutine(AddBuildingDestroyEffectCoroutine(row.ObjBrokenMod));
        if (state != BUILDING_STATE_NORMAL && old != BUILDING_STATE_NORMAL) return;
        OfferRepair();
        ShowWhetherItFits();
        EventConstants.MESSAGE_BUILDINGMENU_REFRESH.Send(GetGlobalId());
    }

    /// <summary>Some pieces can be walked over when they lie in ruins.</summary>
    internal bool IsSolid => GetBuildingData.hp != 0 || Row?.RemoveCollision != true;

    /// <summary>A damaged piece can be chosen for repair by who stands near.</summary>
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
        MakeTouchable();
        ApplyPlace();
        // The player may have let go of it while its model was loading.
        _upgradeToReloadModel &= BuildModeMgr.Instance.Holds(this);
        if (IsNew && !WasLetGo || _upgradeToReloadModel)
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

    /// <summary>Build mode finds a piece by the tag of its box, and its number in the name of the model.</summary>
    void MakeTouchable()
    {
        NameModel();
        if (Box is not { } box)
        {
            LogUtils.Error("建筑缺少BoxCollider:" + GetItemId());
            return;
        }
        box.Object.Tag = TagConstants.Building;
        box.Object.Layer = LayerConstants.Building;
    }

    void NameModel() => Name = GetBuildingId().ToString(CultureInfo.InvariantCulture);

    protected override void DropModel()
    {
        base.DropModel();
        EventConstants.REMOVE_FURNITURE.Send(GetGlobalId());
        BuildingHud.HideHp(GetGlobalId());
    }

    protected override void OnLoadedBuildingDestroyEffect()
    {
        base.OnLoadedBuildingDestroyEffect();
        _destroyEffectTF!.Position = GetPosition(GetBuildingData.x, GetBuildingData.z, Side);
        _destroyEffectTF.LocalEulerAngles = GetRotation(Side);
    }

    /// <summary>The buttons for what can be done with the piece.</summary>
    public void ShowOperationMenu()
    {
        // A model that is still loading brings the menu with it.
        _showMenu = true;
        if (Row is not { } row || !_buildingObj.Alive()) return;
        var placeState = (int)(IsNew ? FURNITURE_PLACE_STATE.PLACEING_NEW : FURNITURE_PLACE_STATE.PLACEING_OLD_1);
        object[] about = [GetItemId(), _buildingObj, placeState, KindOfPiece, GetBuildingId(), row.BuildingHeight, GetGlobalId()];
        PanelManager.CheckShow(PanelId.BUILDING_MENU, about);
    }
}
