using static Mox.Build.FURNITURE_PLACE_STATE;

namespace Mox.Build;

/// <summary>A blueprint that lies on the ground at home. It shows a transparent building until all its parts stand.</summary>
public sealed partial class BuildingBlueprint : BuildingBase
{
    const string Signs = "Prb_Effect_PlacedCorrectly";

    static readonly Color right = new(0.35f, 0.95f, 0.5f, 0.4f), wrong = new(1, 0.25f, 0.2f, 0.5f);

    MeshRenderer? ghost;
    Color plain;

    public readonly PlayerBluePrintsBuilding BuidlingBlueprint;
    public FURNITURE_PLACE_STATE PlaceState;
    public int Width = 1, Length = 1;
    /// <summary>The signs that show whether the blueprint may lie where it is.</summary>
    public ParticleSystem? ObjEfPlaceCorrect, ObjEfPlaceError;

    /// <param name="record">The blueprint's record. For a new one, its cell is the one under the player's finger.</param>
    public BuildingBlueprint(PlayerBluePrintsBuilding record)
    {
        BuidlingBlueprint = record;
        if (Sketch is { } sketch) ReadSketch(sketch);
        (record.width, record.length) = (Width, Length);
        PlaceState = record.buildingId == 0 ? PLACEING_NEW : PLACED;
        if (PlaceState == PLACEING_NEW) (record.x, record.z) = Nearest(GetLeftBottomXZ(record.x, record.z));
        ConfirmPlace();
        if (PlaceState == PLACEING_NEW) CreateBuildingObj();
    }

    internal SketchConfig? Sketch => Item is { } item ? SketchConfig.GetConfig(item.RelatedId) : null;
    /// <summary>None: the item names a row of Sketch, though a piece of the house may have a row with the same number.</summary>
    internal override GeneralBuildingConfig? GeneralRow => null;

    static BuildingBlueprintMgr Manager => BuildingBlueprintMgr.Instance;

    public override string ResourcePath => BundleConsts.DRAWING_BUNDLE_PATH_FORMATTER;
    public override int GetBuildingId() => BuidlingBlueprint.buildingId;
    public override int GetItemId() => BuidlingBlueprint.itemId;
    public override long GetGlobalId() => BuidlingBlueprint.unitId;
    public DRAWING_STATE DrawingState => (DRAWING_STATE)BuidlingBlueprint.status;
    public Vector3 GetWorldPosition() => GetBuildingGO()?.Transform.Position ?? Vector3.Zero;

    /// <summary>Whether the record belongs to this blueprint in this place. One that was moved elsewhere counts as new.</summary>
    internal bool IsMeantBy(PlayerBluePrintsBuilding record) =>
        (record.buildingId, record.itemId, record.x, record.z, record.rotation) == (GetBuildingId(), GetItemId(), LastX, LastZ, LastRotation);

    public string GetModName() => DrawingState == DRAWING_STATE.STATE_PUT ? Sketch?.PreviewPrb ?? "" : "";

    public override void CreateBuildingObj()
    {
        BuidlingBlueprint.LastState = BuidlingBlueprint.status;
        UpdateBuildingState();
        if (GetModName() is not "" and var model) ShowModel(model);
        else
        {
            ShowNoModel();
            Manager.LoadItemCallBack();
        }
    }

    public void RebuildObj()
    {
        if (BuidlingBlueprint.LastState != BuidlingBlueprint.status) CreateBuildingObj();
    }

    void UpdateBuildingState() => _buildingState = DrawingState switch
    {
        DRAWING_STATE.STATE_PUT => BUILDING_STATE.BUILDING_STATE_NORMAL,
        DRAWING_STATE.STATE_DAMAGED => BUILDING_STATE.BUILDING_STATE_INJURED,
        _ => BUILDING_STATE.BUILDING_STATE_NONE,
    };

    protected override void OnLoadedModel()
    {
        base.OnLoadedModel();
        if (_buildingObj.Alive()) SetUpModel();
        Manager.LoadItemCallBack();
    }

    void SetUpModel()
    {
        MakeTouchable(TagConstants.Drawing, LayerConstants.Drawing);
        ApplyPlace();
        if (PlaceState == PLACEING_NEW)
        {
            SwitchXRayMat(true);
            CheckPlaceState(false);
            ShowSelectEffect();
            return;
        }
        EventConstants.ADD_FURNITURE.Send(this);
        if (PlaceState == PLACEING_OLD_1 && BuildModeMgr.Instance.CurBuildMode == BUILD_MODE.BUILD_DRAWING) EnterPlaceingOld1();
        BuildingHud.ShowHp(this);
    }

    protected override void InitXRayMat()
    {
        ObjEfPlaceCorrect = Find("PlacedCorrectly01");
        ObjEfPlaceError = Find("PlacedError01");
        ghost = _buildingObj!.GetComponentInChildren<MeshRenderer>(includeInactive: true);
        plain = ghost?.Materials[0].GetColor("_Color") ?? Color.White;

        ParticleSystem? Find(string name) => _buildingObj!.Transform.FindChild($"{Signs}/{name}")?.Object.GetComponent<ParticleSystem>();
    }

    public override void SwitchXRayMat(bool showXRay) => ShowSigns(correct: showXRay, error: false);

    public override void SetXRaYState(bool canPlace)
    {
        if (BuildModeMgr.Instance.InBuildMode) ShowSigns(correct: canPlace, error: !canPlace);
    }

    // The signs' particles start and end when their objects are switched.
    void ShowSigns(bool correct, bool error)
    {
        ObjEfPlaceCorrect.OrNull()?.Object.SetActive(correct);
        ObjEfPlaceError.OrNull()?.Object.SetActive(error);
        if (ghost.Alive()) ghost.Materials[0].Set("_Color", error ? wrong : correct ? right : plain);
    }

    public void EnterPlaceingOld1()
    {
        PlaceState = PLACEING_OLD_1;
        ShowOperationMenu();
        ShowSelectEffect();
    }

    public void ShowOperationMenu() => OpenMenu(PlaceState);

    public override void RemoveFromMap()
    {
        base.RemoveFromMap();
        EventConstants.REMOVE_FURNITURE.Send(GetGlobalId());
        BuildingHud.HideHp(GetGlobalId());
        BuildingHud.HideSign(GetGlobalId());
    }
}
