namespace Mox.Build;

// What the panels do with the thing in the player's hand.
partial class BuildModeMgr
{
    Held? held;

    internal Held? InHand => held;
    int _itemId => held?.Thing.GetItemId() ?? 0;

    /// <summary>Takes a new piece or piece of furniture out of the list, and shows it under a point of the screen.</summary>
    public void StartBuild(int itemId, Vector2 gesturePos)
    {
        LogUtils.Debug("StartBuild");
        if (itemId == _itemId) return;
        CancelBuild();
        var point = GetFloorHitPt(new Vector3(gesturePos, 0));
        held = CurBuildMode switch
        {
            BUILD_MODE.BUILD_BUILDING => HeldPiece.New(itemId, point),
            BUILD_MODE.BUILD_FURNITURE => HeldFurniture.New(itemId, point),
            _ => null,
        };
        if (held == null) return;
        AudioManager.Instance.PlayUIAudio(CommonAudioConstants.ITEM_DRAG);
        PlayerItemManager.Instance.RemoveItem(itemId);
    }

    public void StartBuild(int itemId, int equipUUID, Vector2 gesturePos)
    {
        LogUtils.Debug("StartBuild Drawing");
        if (itemId == _itemId) return;
        CancelBuild();
        if (CurBuildMode == BUILD_MODE.BUILD_DRAWING) held = HeldDrawing.New(itemId, equipUUID, GetFloorHitPt(new Vector3(gesturePos, 0)));
    }

    /// <summary>Whether the player holds something that he hasn't placed yet.</summary>
    public bool HoldsNew => held is { IsNew: true, Thing.IsOnItsWay: false };
    /// <summary>Whether the player still has to put something down: a new thing, or one that he is dragging.</summary>
    internal bool HasYetToSetDown => EnterMoveFurniture || HoldsNew;
    /// <summary>The item of the new thing that the player holds; 0 if there is none.</summary>
    public int NewItem => HoldsNew ? _itemId : 0;

    /// <summary>
    /// Shows a new thing that the player clicked in the list: where the blueprint on the ground still needs it, or else as near to the middle of his view as it
    /// may stand. If that isn't near, the view follows, since the thing's menu could cover it. If there is no room at all, the thing appears beside the middle.
    /// </summary>
    public void BringIntoView()
    {
        const int Reach = 5, Near = 2;
        if (held == null || Data is not { myPlayerUnit: { } hero, cameraManager: { } camera }) return;
        var middle = hero.LocalPosition + camera.moveOffPosition;
        var steps = Enumerable.Range(-Reach, 2 * Reach + 1);
        var around = from x in steps from z in steps where (x, z) != (0, 0) orderby x * x + z * z select middle + new Vector3(x, 0, z) * GameConfig.GridLength;
        var planned = from place in BuildingBlueprintMgr.Instance.GetCurBuildBlueprint()?.PlacesFor(_itemId) ?? []
                      let way = Vector3.Distance(place, middle)
                      where way < Reach * GameConfig.GridLength
                      orderby way
                      select place;
        foreach (var place in planned.Concat(around))
        {
            held.MoveTo(place);
            if (held.Fits) break;
        }
        if (!held.Fits) held.MoveTo(around.First());
        held.Rest = held.At;
        if (Vector3.Distance(held.At, middle) > Near * GameConfig.GridLength) camera.moveOffPosition = held.At - hero.LocalPosition;
    }

    /// <param name="state">The <see cref="FURNITURE_PLACE_STATE"/> that the caller takes the thing to be in.</param>
    public void DoBuild(int itemId, int state)
    {
        LogUtils.Debug("DoBuild");
        if (itemId == _itemId) held?.Place(state);
    }

    public void RotateBuilding()
    {
        LogUtils.Debug("RotateBuild");
        held?.Rotate();
    }

    /// <summary>Puts a thing that was moved back to its place, and a new one back into the list.</summary>
    public void CancelBuild()
    {
        LogUtils.Debug("CancelBuild");
        held?.Cancel();
        AfterTakeFurniture();
    }

    public void CancelBuildByError()
    {
        EventConstants.BC_MESSAGE_CANCEL_BUILD.Send();
        CancelBuild();
    }

    public void AfterTakeFurniture()
    {
        PanelManager.Close(PanelId.BUILDING_MENU);
        held = null;
    }

    /// <summary>Called when the server has taken a thing back or refused it. If the player holds another one by now, he keeps it.</summary>
    internal void Forget(BuildingBase thing)
    {
        if (Holds(thing)) AfterTakeFurniture();
    }

    internal bool Holds(BuildingBase thing) => held?.Thing == thing;

    public void RemoveBuilding() => (held as HeldPiece)?.TakeBack();
    public void TakeDrawing() => (held as HeldDrawing)?.Drawing.TakeBuild();
    /// <param name="Type">The type of the furniture's item: a chest or a workbench must be empty to be taken back.</param>
    public void TakeBuilding(int Type) => (held as HeldFurniture)?.TakeBack((FurnitureType)Type);

    public void Repair(string buildGlobalIdStr)
    {
        if (long.Parse(buildGlobalIdStr, System.Globalization.CultureInfo.InvariantCulture) is > 0 and var id) Repair(id);
    }

    internal void Repair(long globalId) => Data.SendData(new LongInfo { value = globalId }, ClientRequestId.REPAIR_GENERAL_BUILDING);
}
