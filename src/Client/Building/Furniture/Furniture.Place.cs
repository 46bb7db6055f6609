using Mox.Game;
using Mox.GUI;
using Mox.Manager;
using response;
using static Mox.Build.FURNITURE_PLACE_STATE;

namespace Mox.Build;

// Where it stands, where the player holds it, and the way from one to the other over the server.
partial class Furniture
{
    /// <summary>The building menu also serves pieces and blueprints.</summary>
    const int KindOfFurniture = 2;

    FURNITURE_PLACE_STATE _placeState;
    /// <summary>A new one whose request is under way.</summary>
    bool isAskedFor;

    /// <summary>It is in the player's hand, with its frame and menu.</summary>
    bool IsChosen { get; set; }

    /// <summary>The player turned to something else while the new one was asked for.</summary>
    internal bool WasLetGo { get; private set; }

    public bool IsNewFurniture() => GetBuildingId() == 0;
    public bool CheckMove() => _placeState == PLACEING_NEW;

    /// <summary>Shows it on a cell, which is not saved by that. Before its model has loaded the cell is only remembered.</summary>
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

    /// <summary>By a quarter. Where it then fits, that is saved.</summary>
    public void Rotate()
    {
        if (GetBuildingGO() == null) return;
        userFurniture.tmpRotation = (userFurniture.tmpRotation + 90) % 360;
        ApplyPlace();
        CheckPlaceState(true);
        if (CheckCanPlace(false)) CheckSave(Held.Dropped);
    }

    /// <summary>Back to where its record has it.</summary>
    public void RefreshShow()
    {
        LogUtils.Debug("RefreshShow====================");
        userFurniture.Reset();
        ApplyPlace();
        CheckPlaceState(true);
    }

    /// <summary>Other furniture, where this is shown.</summary>
    internal Furniture? InTheWay => FurnitureMgr.Instance.GetFurnitureById(FurnitureMgr.Instance.GetFurnitureIdByGrid(userFurniture.tmpX, userFurniture.tmpZ)) is { } there && there != this ? there : null;

    Vector3 HeldCell => new(userFurniture.tmpX, 0, userFurniture.tmpZ);
    int Length => (int)(Row?.Length ?? 1);
    int Width => (int)(Row?.Width ?? 1);

    /// <param name="isPlaceTip">Tells the player when it is the floor that doesn't suit.</param>
    public bool CheckCanPlace(bool isPlaceTip) =>
        FurnitureMgr.Instance.CheckCanPlace(HeldCell, Length, Width, userFurniture.tmpRotation, userFurniture.PlaceCond, GetBuildingId(), isPlaceTip);

    internal IEnumerable<Spot> Ground => FurnitureMgr.Instance.Ground(HeldCell, Length, Width, userFurniture.tmpRotation, userFurniture.PlaceCond, GetBuildingId());

    public bool CheckCanPlaceExtend(out bool isHasTip) =>
        FurnitureMgr.Instance.CheckCanPlaceExtend(HeldCell, Length, Width, userFurniture.tmpRotation, userFurniture.PlaceCond, GetBuildingId(), out isHasTip);

    /// <summary>Colours it by whether it may stand there. One that is asked for covers its own cells, and is left as it is.</summary>
    public void CheckPlaceState(bool isPlaceTip) => SetXRaYState(isAskedFor || CheckCanPlace(isPlaceTip));

    /// <param name="state">The <see cref="FURNITURE_PLACE_STATE"/> in which the caller believes it to be.</param>
    public void DoBuild(int state)
    {
        if (state != (int)_placeState) LogUtils.Error("Place Furniture State error");
        else if (_placeState == PLACEING_OLD_1) CheckSave(Held.Dropped);
        else if (_placeState == PLACEING_NEW && !isAskedFor)
        {
            isAskedFor = true;
            FurnitureMgr.Instance.SendPlaceFurniture(userFurniture);
            FurnitureMgr.Instance.AddNewFurniture(this);
        }
    }

    /// <summary>Asks the server for the new place of one that was moved, when it may stand there.</summary>
    public void CheckSave(int reason)
    {
        if (!CheckCanPlace(true)) userFurniture.Reset();
        else if (reason is Held.Dropped or Held.ModeChanged && _placeState == PLACEING_OLD_1 && userFurniture.NeedSave())
            FurnitureMgr.Instance.SendPlaceFurniture(userFurniture);
    }

    /// <summary>The player lets go of it. A new one goes back into the bag, unless the server has been asked for it.</summary>
    public void CancelBuild()
    {
        IsChosen = false;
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

    /// <summary>The server has refused: it is again as it was last confirmed.</summary>
    internal void GoBack()
    {
        isAskedFor = false;
        (userFurniture.x, userFurniture.z, userFurniture.rotation) = (LastX, LastZ, LastRotation);
        CancelBuild();
        RefreshShape();
    }

    /// <summary>The player has chosen it.</summary>
    public void EnterPlaceingOld1()
    {
        (_placeState, IsChosen) = (PLACEING_OLD_1, true);
        if (Row is { } row && GetBuildingGO() is { } model)
            PanelManager.CheckShow(PanelId.BUILDING_MENU,
                new object[] { GetItemId(), model, (int)_placeState, KindOfFurniture, GetBuildingId(), row.BuildingHeight, GetGlobalId() });
        ShowSelectEffect();
    }

    public void ExitPlaceingOld1()
    {
        if (_placeState == PLACEING_OLD_1) CheckSave(Held.Dropped);
    }

    internal (int X, int Z, int Rotation) ShownPlace => (userFurniture.tmpX, userFurniture.tmpZ, userFurniture.tmpRotation);

    /// <summary>The player has dragged the new one on, while the server was asked for its first place.</summary>
    internal void GoOnTo((int X, int Z, int Rotation) place)
    {
        if (place == ShownPlace) return;
        (userFurniture.tmpX, userFurniture.tmpZ, userFurniture.tmpRotation) = place;
        if (!BuildModeMgr.Instance.EnterMoveFurniture) CheckSave(Held.Dropped);
        ApplyPlace();
    }

    /// <summary>The server has accepted the new one, and says where it stands.</summary>
    internal void TakeNumbers(UserFurniture record)
    {
        (userFurniture.furnitureId, userFurniture.unitId, isAskedFor, _placeState) = (record.furnitureId, record.unitId, false, PLACEING_OLD_1);
        userFurniture.Reset();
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
