namespace Mox.Build;

sealed class HeldFurniture(Furniture furniture) : Held
{
    const string NotEmpty = "1000309", StillWorks = "1000310", DogIsAway = "1000366";
    const uint DogHouse = 5;

    public override BuildingBase Thing => furniture;
    public override BUILD_MODE Mode => BUILD_MODE.BUILD_FURNITURE;

    /// <summary>Takes furniture out of the bag: unlike pieces of the house, it is not made on the spot.</summary>
    public static HeldFurniture? New(int itemId, Vector3 floorPoint)
    {
        var (x, z) = CellAt(floorPoint);
        var record = new UserFurniture { itemId = itemId, hp = -1, x = x, z = z };
        return record.Row != null && PlayerItemManager.Instance.GetItem(itemId) != null && Furniture.Of(record) is { } made ? new HeldFurniture(made) : null;
    }

    public override void Select() => furniture.EnterPlaceingOld1();
    protected override void Show(Vector3 floorPoint) => furniture.SetPosition(BuildingUtils.GetGridPtFromHitPt(floorPoint));
    public override IEnumerable<Spot> Ground => furniture.Ground;
    public override bool Fits => furniture.CheckCanPlace(false);
    public override void Rotate() => furniture.Rotate();
    public override bool MayBeDropped() => IsFree(furniture.InTheWay) && (furniture.CheckCanPlaceExtend(out var isTold) || !isTold && TipWhyNot());
    public override void Save(int reason) => furniture.CheckSave(reason);

    /// <summary>Even a rug, which is flat and easy to overlook, is in the way, so it is named.</summary>
    protected override string? NameOfThingOn(int x, int z) =>
        FurnitureMgr.Instance.GetFurnitureById(FurnitureMgr.Instance.GetFurnitureIdByGrid(x, z)) is { userFurniture.Item.Name: var name } there && there != furniture
            ? LanguageString.GetLang(name) : null;

    public override void Cancel() => furniture.CancelBuild();

    public override void Place(int state)
    {
        if (furniture.CheckCanPlace(true)) furniture.DoBuild(state);
    }

    static bool IsEmpty(int chest) =>
        FurnitureItemMgr.Instance.GetItemsDataByFurnitureID(chest).Count == 0 && HeroMgr.Instance.BPDrawingMap.GetValueOrDefault(chest) is not { Count: > 0 };

    public void TakeBack(FurnitureType type)
    {
        if (IsNew) return;
        var record = furniture.userFurniture;
        if (furniture.BuildingState != BUILDING_STATE.BUILDING_STATE_NORMAL) Tip(Damaged);
        else if (type == FurnitureType.Chest && !IsEmpty(record.furnitureId)) Tip(NotEmpty);
        else if (type == FurnitureType.Workbench && (Array.Exists(record.Slots, slot => slot.Item != -1) || record.fuelEndTime > Data.GetClientSeconds())) Tip(StillWorks);
        else if (record.Item?.Type == DogHouse && PetMgr.Instance.GetAllMyPetId().Exists(pet => PetTaskMgr.Instance.GetPetTaskCfgIdByPetId(pet) != 0)) Tip(DogIsAway);
        else furniture.TakeBuild();
    }
}
