using System.Globalization;
using JqClient.Constants;
using Mox.Manager;
using static Mox.Build.BUILDING_STATE;

namespace Mox.Build;

// The hit points give the furniture's state (whole, damaged, ruined), and the state gives its model.
partial class Furniture
{
    const string PlainModel = "Prb_gongzuotai";

    public AnimationPlayer? FurnitureAnimation => _animator.OrNull();

    public BUILDING_STATE GetBuildingStateByHp(int hp) => StateAt(hp);

    public string GetModelNameByState(BUILDING_STATE state) => ModelAt(state, "furniture", PlainModel);

    public override void CreateBuildingObj() => CheckState();

    /// <summary>Called after every change of the record. Furniture without a row in the tables stays as it is.</summary>
    public override void CheckState()
    {
        if (Row is not { } row) return;
        var state = GetBuildingStateByHp(userFurniture.hp);
        if (state != _buildingState) EnterState(state, row);
        ChangeModel(GetModelNameByState(state), hasMenu: IsChosen);
    }

    void EnterState(BUILDING_STATE state, FurnitureConfig row)
    {
        var old = _buildingState;
        _buildingState = state;
        if (state == BUILDING_STATE_DESTROYED && old is BUILDING_STATE_NORMAL or BUILDING_STATE_INJURED)
            CoroutineMgr.Instance.StartCoroutine(AddBuildingDestroyEffectCoroutine(row.ObjBrokenMod));
        if (old == BUILDING_STATE_NORMAL) EventConstants.MESSAGE_CLOSE_WORKBENCH_PANEL.Send(GetBuildingId());
        else if (state == BUILDING_STATE_NORMAL) BuildingHud.HideSign(GetGlobalId());
        else return;
        CheckPlaceState(false);
        EventConstants.MESSAGE_BUILDINGMENU_REFRESH.Send(GetGlobalId());
    }

    protected override void OnLoadedModel()
    {
        base.OnLoadedModel();
        if (GetBuildingGO() is { } model) SetUpModel(model.Transform);
        FurnitureMgr.Instance.LoadComplete(GetBuildingId());
    }

    void SetUpModel(Transform model)
    {
        NameModel();
        if (Box is { } box) (box.Object.Tag, box.Object.Layer) = (TagConstants.Furniture, LayerConstants.Furniture);
        else LogUtils.Error("家具缺少BoxCollider:" + GetItemId());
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
            if (IsChosen) EnterPlaceingOld1();
            BuildingHud.ShowHp(this);
        }
        UpdateWorkState();
    }

    /// <summary>Names the model after the furniture's number, by which build mode finds it when it is touched.</summary>
    void NameModel() => Name = GetBuildingId().ToString(CultureInfo.InvariantCulture);

    void OfferUse()
    {
        const uint DogHouse = 5;
        var rank = userFurniture.Item?.Type == DogHouse ? GatherMgr.Rank.Companion : GatherMgr.Rank.Usual;
        GatherMgr.Instance.AddSceneEntityTransform(GetGlobalId(), Box?.Transform, Usable.Furniture, userFurniture.objRange, rank);
    }

    protected override void DropModel()
    {
        base.DropModel();
        _furnitureWork = _furnitureFinish = null;
        EventConstants.REMOVE_FURNITURE.Send(GetGlobalId());
        BuildingHud.HideHp(GetGlobalId());
        BuildingHud.HideSign(GetGlobalId());
    }

    protected override void OnLoadedBuildingDestroyEffect()
    {
        base.OnLoadedBuildingDestroyEffect();
        _destroyEffectTF!.Position = BuildingUtils.GetWorldPointByGridPt(userFurniture.x, userFurniture.z, GetItemId(), userFurniture.rotation);
        _destroyEffectTF.LocalEulerAngles = new Vector3(0, userFurniture.rotation, 0);
    }

    public override void PlayChoosedAnim() => Play(Row?.UpspringAction);

    public void SetActive(bool active) => GetBuildingGO()?.SetActive(active);
}
