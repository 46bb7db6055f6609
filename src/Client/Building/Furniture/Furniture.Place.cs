using static Mox.Build.FURNITURE_PLACE_STATE;

namespace Mox.Build;

// Where the furniture stands, where the player holds it, and how the server is asked to move it there.
partial class Furniture
{
    FURNITURE_PLACE_STATE _placeState;

    public bool IsNewFurniture() => IsNew;
    public bool CheckMove() => _placeState == PLACEING_NEW;

    /// <summary>Shows the furniture on a cell, without saving that. While its model is loading, the cell is only noted.</summary>
    public void SetPosition(int gridX, int gridZ)
    {
        if (_placeState != PLACED) (userFurniture.tmpX, userFurniture.tmpZ) = (gridX, gridZ);
        GetBuildingGO()?.Transform.Position = BuildingUtils.GetWorldPointByGridPt(gridX, gridZ, GetItemId(), userFurniture.GetCurrentRotation());
    }

    public void SetPosition(Vector3 gridPt)
    {
        SetPosition((int)gridPt.X, (int)gridPt.Z);
        CheckPlaceState(false);
    }

    public void SetRotation(int rotation) => GetBuildingGO()?.Transform.LocalEulerAngles = new Vector3(0, rotation % 360, 0);

    void ApplyPlace()
    {
        SetRotation(userFurniture.tmpRotation);
        SetPosition(userFurniture.tmpX, userFurniture.tmpZ);
    }

    public void Rotate()
    {
        if (GetBuildingGO() == null) return;
        userFurniture.tmpRotation = (userFurniture.tmpRotation + 90) % 360;
        ApplyPlace();
        CheckPlaceState(true);
        if (!BuildModeMgr.Instance.EnterMoveFurniture && CheckCanPlace(false)) CheckSave(Held.Dropped);
    }

    public void RefreshShow()
    {
        LogUtils.Debug("RefreshShow====================");
        userFurniture.Reset();
        ApplyPlace();
        CheckPlaceState(true);
    }

    internal Furniture? InTheWay => FurnitureMgr.Instance.GetFurnitureById(FurnitureMgr.Instance.GetFurnitureIdByGrid(userFurniture.tmpX, userFurniture.tmpZ)) is { } there && there != this ? there : null;

    Vector3 HeldCell => new(userFurniture.tmpX, 0, userFurniture.tmpZ);
    int Length => (int)(Row?.Length ?? 1);
    int Width => (int)(Row?.Width ?? 1);

    public bool CheckCanPlace(bool isPlaceTip) =>
        FurnitureMgr.Instance.CheckCanPlace(HeldCell, Length, Width, userFurniture.tmpRotation, userFurniture.PlaceCond, GetBuildingId(), isPlaceTip);

    internal IEnumerable<Spot> Ground => FurnitureMgr.Instance.Ground(HeldCell, Length, Width, userFurniture.tmpRotation, userFurniture.PlaceCond, GetBuildingId());

    public bool CheckCanPlaceExtend(out bool isHasTip) =>
        FurnitureMgr.Instance.CheckCanPlaceExtend(HeldCell, Length, Width, userFurniture.tmpRotation, userFurniture.PlaceCond, GetBuildingId(), out isHasTip);

    /// <summary>
    /// Colours the furniture by whether it may stand there. While the server is being asked to place it, the furniture would be in its own way, so it counts as allowed.
    /// </summary>
    public void CheckPlaceState(bool isPlaceTip) => SetXRaYState(isAskedFor || CheckCanPlace(isPlaceTip));

    /// <param name="state">The <see cref="FURNITURE_PLACE_STATE"/> that the caller takes the furniture to be in.</param>
    public void DoBuild(int state)
    {
        if (state != (int)_placeState) LogUtils.Error($"item {GetItemId()} can't be placed: its state is {_placeState}, not {(FURNITURE_PLACE_STATE)state}");
        else if (_placeState == PLACEING_OLD_1) CheckSave(Held.Dropped);
        else if (_placeState == PLACEING_NEW && !isAskedFor)
        {
            isAskedFor = true;
            FurnitureMgr.Instance.SendPlaceFurniture(userFurniture);
            FurnitureMgr.Instance.AddNewFurniture(this);
        }
    }

    /// <summary>Tells the server where the furniture was moved to, if it may stand there.</summary>
    public void CheckSave(int reason)
    {
        if (!CheckCanPlace(true)) userFurniture.Reset();
        else if (reason is Held.Dropped or Held.ModeChanged && _placeState == PLACEING_OLD_1 && userFurniture.NeedSave())
            FurnitureMgr.Instance.SendPlaceFurniture(userFurniture);
    }

    /// <summary>The player lets go of the furniture. New furniture goes back into the bag, unless the server is being asked to place it.</summary>
    public void CancelBuild()
    {
        hasMenu = false;
        HideSelectEffect();
        if (IsNewFurniture() && !isAskedFor)
        {
            RemoveFromMap();
            if (IsStillBorrowed) PlayerItemManager.Instance.AddItem(GetItemId());
            return;
        }
        WasLetGo = isAskedFor;
        RefreshShow();
    }

    /// <summary>Called when the server has refused: puts the furniture back to where it last confirmed it.</summary>
    internal void GoBack()
    {
        isAskedFor = false;
        (userFurniture.x, userFurniture.z, userFurniture.rotation) = (LastX, LastZ, LastRotation);
        CancelBuild();
        RefreshShape();
    }

    public void EnterPlaceingOld1()
    {
        (_placeState, hasMenu) = (PLACEING_OLD_1, true);
        OpenMenu(_placeState);
        ShowSelectEffect();
    }

    public void ExitPlaceingOld1()
    {
        if (_placeState == PLACEING_OLD_1) CheckSave(Held.Dropped);
    }

    internal (int X, int Z, int Rotation) ShownPlace => (userFurniture.tmpX, userFurniture.tmpZ, userFurniture.tmpRotation);

    internal void GoOnTo((int X, int Z, int Rotation) place)
    {
        if (place == ShownPlace) return;
        (userFurniture.tmpX, userFurniture.tmpZ, userFurniture.tmpRotation) = place;
        if (!BuildModeMgr.Instance.EnterMoveFurniture) CheckSave(Held.Dropped);
        ApplyPlace();
    }

    /// <summary>Called when the server has placed the new furniture: takes over its numbers and its place.</summary>
    internal void TakeNumbers(UserFurniture record)
    {
        (userFurniture.furnitureId, userFurniture.unitId, isAskedFor, _placeState) = (record.furnitureId, record.unitId, false, PLACEING_OLD_1);
        userFurniture.Reset();
        // Some servers leave out the hit points of new furniture.
        record.hp = GeneralBuildingConfig.Unharmed;
        UpdateFurniture(record);
        NameModel();
    }

    public override void AfterBuildSucess()
    {
        base.AfterBuildSucess();
        OfferUse();
        CheckPlaceState(false);
    }

    public virtual void TakeBuild() => FurnitureMgr.Instance.SendTakeFurniture(GetBuildingId());
}
