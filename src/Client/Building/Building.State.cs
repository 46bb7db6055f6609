using System.Globalization;
using JqClient.Constants;
using Mox.GUI;
using Mox.Manager;
using Mox.Manager.Collision;
using static Mox.Build.BUILDING_STATE;

namespace Mox.Build;

// The hit points give the piece's state (whole, damaged, ruined), and the state gives its model.
partial class Building
{
    /// <summary>The number by which the building menu knows pieces of the house; it also serves furniture and blueprints.</summary>
    const int KindOfPiece = 1;
    const string PlainModel = "Prb_build_ground";

    public BUILDING_STATE GetBuildingStateByHp(int hp) => StateAt(hp);

    public string GetModelNameByState(BUILDING_STATE state) => ModelAt(state, "building", PlainModel);

    /// <summary>Called after every change of the record. A piece without a row in the tables stays as it is.</summary>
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

    /// <summary>Whether the piece stops walkers. Some can be walked over when they lie in ruins.</summary>
    internal bool IsSolid => GetBuildingData.hp != 0 || Row?.RemoveCollision != true;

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
        MakeTouchable();
        ApplyPlace();
        // The player may have let go of the piece while its model was loading.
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

    /// <summary>Prepares the piece for touches: build mode finds it by the tag of its box and the number that its model has for a name.</summary>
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

    /// <summary>Shows the buttons for what can be done with the piece.</summary>
    public void ShowOperationMenu()
    {
        // Noted for a model that is still loading: it shows the menu when it has loaded.
        _showMenu = true;
        if (Row is not { } row || !_buildingObj.Alive()) return;
        var placeState = (int)(IsNew ? FURNITURE_PLACE_STATE.PLACEING_NEW : FURNITURE_PLACE_STATE.PLACEING_OLD_1);
        object[] about = [GetItemId(), _buildingObj, placeState, KindOfPiece, GetBuildingId(), row.BuildingHeight, GetGlobalId()];
        PanelManager.CheckShow(PanelId.BUILDING_MENU, about);
    }
}
