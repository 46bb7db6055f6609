namespace Mox.Build;

sealed class HeldDrawing(BuildingBlueprint drawing) : Held
{
    const string FinishFirst = "1002102", NoRoom = "1000371";

    public BuildingBlueprint Drawing => drawing;
    public override BuildingBase Thing => drawing;
    public override BUILD_MODE Mode => BUILD_MODE.BUILD_DRAWING;

    public static HeldDrawing New(int itemId, int equipUUID, Vector3 floorPoint)
    {
        var (x, z) = CellAt(floorPoint);
        var lent = PlayerItemManager.Instance.RemoveItemByUUID((int)ItemCategryConstants.ItemCategry_7, equipUUID);
        return new HeldDrawing(new BuildingBlueprint(new PlayerBluePrintsBuilding { x = x, z = z, itemId = itemId, EquipUUID = equipUUID, CachePackItem = lent }));
    }

    public override void Select() => drawing.EnterPlaceingOld1();
    protected override void Show(Vector3 floorPoint) => drawing.SetPosition(BuildingUtils.GetGridPtFromHitPt(floorPoint));
    public override IEnumerable<Spot> Ground => drawing.Ground;
    public override bool Fits => drawing.CheckPlaceState(false);
    public override void Rotate() => drawing.Rotate();

    public override bool MayBeDropped()
    {
        if (BuildingBlueprintMgr.Instance.GetCurBuildBlueprint() is { } unfinished && unfinished != drawing) return TipAbout(unfinished.GetItemId(), FinishFirst);
        return drawing.CheckPlaceState(true) || (IsNew || drawing.CheckIsPlaceChange()) && Tip(NoRoom);
    }

    public override void Place(int state)
    {
        if (drawing.CheckPlaceState(true)) drawing.DoBuild(state);
    }

    // A blueprint stays selected after it was saved, since the player may want to turn it next.
    public override void Save(int reason)
    {
        if (!IsNew) drawing.CheckSave(reason);
    }

    public override void Cancel()
    {
        drawing.CancelBuild();
        drawing.ExitPlaceingOld1();
    }
}
