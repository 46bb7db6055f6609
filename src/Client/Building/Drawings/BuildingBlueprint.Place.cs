using static Mox.Build.FURNITURE_PLACE_STATE;

namespace Mox.Build;

// Where the blueprint lies, as the server has confirmed it, and where the player holds it. Both are given by its lower left cell before it is turned.
partial class BuildingBlueprint
{
    public int LastX, LastZ, LastRotation;
    public int TempX, TempZ, TempRotation;

    public Vector3 GetLeftBottomXZ(int gridX, int gridZ) => new(gridX - (Width - 1) * 0.5f, 0, gridZ - (Length - 1) * 0.5f);
    public Vector3 GetCenterXZ(int gridX, int gridZ) => Manager.GetCenterXZ(gridX, gridZ, Width, Length);
    public Vector3 CenterXZ => GetCenterXZ(BuidlingBlueprint.x, BuidlingBlueprint.z);
    public Vector3 GetCenterPosition(int gridX, int gridZ) => Manager.GetCenterPosition(gridX, gridZ, side: 0);
    public Vector3 GetCenterPositionByGrid(Vector3 center) => Nearest(center) is var (x, z) ? GetCenterPosition(x, z) : default;
    public Vector3 GetRotateXZ(int x, int z, int centerX, int centerZ, int rotation) => Manager.GetRotateXZ(x, z, centerX, centerZ, rotation);
    public int GetRotateSide(int side, int rotation) => side == 0 ? 0 : Manager.GetRotateSide(side, rotation);

    static (int X, int Z) Nearest(Vector3 cell) => ((int)MathF.Round(cell.X), (int)MathF.Round(cell.Z));

    /// <summary>Shows the blueprint on a cell. While its model is loading, the cell is only noted.</summary>
    public void SetPositionByBL(int gridX, int gridZ)
    {
        (TempX, TempZ) = (gridX, gridZ);
        ApplyPlace();
    }

    public void SetPositionByCenter(int gridX, int gridZ)
    {
        var (x, z) = Nearest(GetLeftBottomXZ(gridX, gridZ));
        SetPositionByBL(x, z);
    }

    public void SetPosition(Vector3 gridPt)
    {
        SetPositionByCenter((int)gridPt.X, (int)gridPt.Z);
        CheckPlaceState(false);
    }

    public void SetRotation(int rotation)
    {
        TempRotation = rotation;
        ApplyPlace();
    }

    public void Rotate() => SetRotation((TempRotation + 90) % 360);

    void ApplyPlace()
    {
        if (!_buildingObj.Alive()) return;
        _buildingObj.Transform.Position = GetCenterPositionByGrid(GetCenterXZ(TempX, TempZ));
        _buildingObj.Transform.LocalEulerAngles = new Vector3(0, TempRotation % 360, 0);
    }

    internal void ConfirmPlace()
    {
        (LastX, LastZ, LastRotation) = (TempX, TempZ, TempRotation) = (BuidlingBlueprint.x, BuidlingBlueprint.z, BuidlingBlueprint.rotation);
        isAskedFor = false;
        ApplyPlace();
    }

    /// <summary>Whether the blueprint may lie there: not exactly on another of its kind, and only where each of its parts can be built.</summary>
    public bool CheckCanPlace(int sx, int sz, int side = 0) =>
        !Manager.IsHasBuildingDrawing(GetBuildingId(), sx, sz, GetItemId())
        && Parts(sx, sz, TempRotation).All(MayStand);

    static bool MayStand(SketchItem part) => BuildingUtils.IsGridInMap(part.GridX, part.GridZ) && Yard.IsFree(part.GridX, part.GridZ, (BUILDING_SIDE)part.Side);

    internal IEnumerable<Spot> Ground
    {
        get
        {
            var isApart = !Manager.IsHasBuildingDrawing(GetBuildingId(), TempX, TempZ, GetItemId());
            return Parts(TempX, TempZ, TempRotation).GroupBy(part => (part.GridX, part.GridZ)).Select(cell => Spot.Cell(cell.Key.GridX, cell.Key.GridZ, isApart && cell.All(MayStand)));
        }
    }

    /// <summary>The cells that a blueprint of that item would cover if its middle lay there.</summary>
    internal static IEnumerable<Spot> GroundOf(int itemId, Vector3 middle)
    {
        if (SketchConfig.GetConfig(ItemConfig.GetConfig((uint)itemId)?.RelatedId ?? 0) is not { } sketch) yield break;
        var center = BuildingUtils.GetGridPtFromHitPt(middle);
        for (var x = 0; x < sketch.Length; x++)
            for (var z = 0; z < sketch.Width; z++)
                yield return Spot.Cell((int)center.X + x - (int)sketch.Length / 2, (int)center.Z + z - (int)sketch.Width / 2, isFree: true) with { IsRecommended = true };
    }

    public bool CheckPlaceState(bool isPlaceTip)
    {
        var fits = CheckCanPlace(TempX, TempZ);
        SetXRaYState(fits);
        return fits;
    }

    public bool IsCreateNew() => PlaceState == PLACEING_NEW && IsNew;
    public bool CheckIsPlaceChange() => (TempX, TempZ, TempRotation) != (LastX, LastZ, LastRotation);

    public void DoBuild(int state)
    {
        if (state != (int)PlaceState) LogUtils.Error($"item {GetItemId()} can't be placed: its state is {PlaceState}, not {(FURNITURE_PLACE_STATE)state}");
        else if (PlaceState == PLACEING_OLD_1) CheckSave();
        else if (PlaceState == PLACEING_NEW && !isAskedFor)
        {
            Manager.AddNewDrawing(this);
            RequestPlace();
        }
    }

    public void CheckSave(int reason = 0)
    {
        if (CheckIsPlaceChange() && CheckCanPlace(TempX, TempZ)) RequestPlace();
    }

    public void RequestPlace()
    {
        isAskedFor = true;
        Manager.SendPlaceBuildingBlueprint(BuidlingBlueprint.EquipUUID, GetBuildingId(), TempX, TempZ, TempRotation);
    }

    public void ExitPlaceingOld1()
    {
        if (PlaceState == PLACEING_NEW) return;
        if (!isAskedFor) CheckSave();
        PlaceState = PLACED;
    }

    /// <summary>
    /// The player lets go of the blueprint, which goes back to its place or into the bag. While the server is being asked to place it, it stays.
    /// </summary>
    public void CancelBuild()
    {
        HideSelectEffect();
        if (isAskedFor) WasLetGo = true;
        else if (GetBuildingId() != 0)
        {
            ConfirmPlace();
            SetXRaYState(true);
        }
        else
        {
            RemoveFromMap();
            if (IsStillBorrowed && BuidlingBlueprint.CachePackItem is { } lent) PlayerItemManager.Instance.AddItemByUUID((int)ItemCategryConstants.ItemCategry_7, lent);
            BuidlingBlueprint.CachePackItem = null;
        }
    }

    internal void GoBack()
    {
        isAskedFor = false;
        CancelBuild();
    }

    /// <summary>Called when the server has given the new blueprint a number. The player may have dragged it farther in the meantime.</summary>
    internal void Numbered((int X, int Z, int Rotation) shown)
    {
        PlaceState = PLACED;
        NameModel();
        if (WasLetGo) return;
        EnterPlaceingOld1();
        (TempX, TempZ, TempRotation) = shown;
        ApplyPlace();
        if (!BuildModeMgr.Instance.EnterMoveFurniture) CheckSave();
    }

    public void TakeBuild() => Manager.SendTakeDrawing(GetBuildingId());
}
