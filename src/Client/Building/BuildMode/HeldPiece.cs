namespace Mox.Build;

sealed class HeldPiece(Building piece) : Held
{
    const string TakeAwayFirst = "1000361", NoWallThere = "1000365", Lacking = "1000376", TurnsByItself = "1000369", SameFromAllSides = "1000370";

    public override BuildingBase Thing => piece;
    public override BUILD_MODE Mode => BUILD_MODE.BUILD_BUILDING;

    public static HeldPiece? New(int itemId, Vector3 floorPoint)
    {
        var type = (BUILDING_TYPE?)ItemConfig.GetConfig((uint)itemId)?.Type;
        var (x, z, side) = PlaceAt(floorPoint, type);
        if (Building.Of(new PlayerBuilding { itemId = itemId, hp = -1, x = x, z = z, side = (int)side }) is { } made) return new HeldPiece(made);
        LogUtils.Error($"item {itemId} can't be built: its Type must be that of a building, and its RelatedId a row of the table Building");
        return null;
    }

    static (int X, int Z, BUILDING_SIDE Side) PlaceAt(Vector3 floorPoint, BUILDING_TYPE? type)
    {
        var (x, z) = CellAt(floorPoint);
        return (x, z, type == BUILDING_TYPE.FLOOR ? BUILDING_SIDE.BOTTOM : BuildingUtils.GetGridSideFromHitPoint(floorPoint, x, z));
    }

    public override void Select() => piece.ShowOperationMenu();

    public override void Rotate() => Tip(piece.GetBuildingType() == BUILDING_TYPE.FLOOR ? SameFromAllSides : TurnsByItself);

    protected override void Show(Vector3 floorPoint)
    {
        var (x, z, side) = PlaceAt(floorPoint, piece.GetBuildingType());
        if (!piece.CheckCanPlace(x, z, side) && PlannedBefore(floorPoint) is { } planned) (x, z, side) = planned;
        piece.SetPosition(x, z, side);
        piece.CheckPlaceState(x, z, side);
    }

    /// <summary>
    /// The place of a wall that the blueprint still needs and whose picture hides that point on the floor. A player who points at the picture means the wall, not the
    /// ground behind it.
    /// </summary>
    (int X, int Z, BUILDING_SIDE Side)? PlannedBefore(Vector3 floorPoint)
    {
        const int Steps = 8;
        if (piece.GetBuildingType() == BUILDING_TYPE.FLOOR || BuildingBlueprintMgr.Instance.GetCurBuildBlueprint() is not { } plan) return null;
        if (Data.MainCamera?.Transform.Position is not { Y: > ClearView.WallHeight } eye) return null;
        var hidden = (eye - floorPoint) with { Y = 0 } * (ClearView.WallHeight / eye.Y);
        for (var step = 1; step <= Steps; step++)
        {
            var (x, z, side) = PlaceAt(floorPoint + hidden * step / Steps, piece.GetBuildingType());
            if (plan.IsMatchDrawingItem(x, z, (int)side, piece.GetItemId()) && piece.CheckCanPlace(x, z, side)) return (x, z, side);
        }
        return null;
    }

    public override IEnumerable<Spot> Ground => [piece.Ground, .. piece.BarredEdges];
    public override bool Fits => piece.CheckCanPlaceTempPos();

    public override bool MayBeDropped()
    {
        if (!IsFree(piece.InTheWay)) return false;
        if (IsNew && PlayerItemManager.Instance.GetBuildLackItemId(piece.GetItemId()) is not 0 and var lacking)
        {
            if (ItemConfig.GetConfig((uint)lacking) == null) LogUtils.Error($"item {piece.GetItemId()} is built from item {lacking}, which isn't in the table Item");
            return TipAbout(lacking, Lacking);
        }
        if (piece.CheckCanPlaceTempPos())
        {
            if (piece.BarredEdges.Any()) Tip(NoWallThere);
            return true;
        }
        if (!IsNew && piece.IsPosHaveChanged() && !piece.CheckCanRemove()) return TipBurden();
        // People are only in the way of floors. If a wall doesn't fit beside somebody, it needs a floor.
        return piece.GetBuildingType() == BUILDING_TYPE.FLOOR ? TipWhyNot() : Tip(CannotStand);
    }

    bool TipBurden() => Tip(TakeAwayFirst, LanguageString.GetLang((piece as BuildingFloor)?.Burden ?? ""));

    public override void Place(int state)
    {
        if (piece.CheckCanPlaceTempPos()) piece.DoBuild();
    }

    public override void Save(int reason)
    {
        if (!IsNew) piece.CheckSave();
    }

    public override void Cancel() => piece.CancelBuild();

    public void TakeBack()
    {
        if (IsNew) return;
        if (piece.NeedRepair()) Tip(Damaged);
        else if (piece.CheckCanRemove()) BuildingManager.Instance.SendRetrieveBuilding(piece.GetBuildingId());
        else TipBurden();
    }
}
