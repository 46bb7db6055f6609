namespace Mox.Manager;

partial class BuildingBlueprintMgr
{
    const string Complete = "1001870", NeedText = "1000168";

    /// <summary>The blueprints whose place the server is being asked for. Its answers come in the same order.</summary>
    readonly Queue<int> asked = [];

    /// <param name="uid">The number of the blueprint that the player owns.</param>
    /// <param name="bid">The number of the blueprint on the ground; 0 for a new one.</param>
    public void SendPlaceBuildingBlueprint(int uid, int bid, int x, int z, int rotation)
    {
        asked.Enqueue(bid);
        Data.SendData(new PlaceBluePrintsBuildingReq { buildingBluePrintsId = bid, itemId = uid, x = x, z = z, rotation = rotation },
            ClientRequestId.BULE_PRINTS_BUILDING_PLACE);
    }

    public void SendTakeDrawing(int id) => Data.SendData(new IntInfo { value = id }, ClientRequestId.BULE_PRINTS_BUILDING_RETRIEVE);
    public void SendRepairDrawingBuilding(int id) => Data.SendData(new IntInfo { value = id }, ClientRequestId.BULE_PRINTS_BUILDING_REPAIR);

    /// <summary>A guest builds the next part of his friend's blueprint, if he has the materials. He goes near enough for E to mean the blueprint, too.</summary>
    internal static void HelpWith(BuildingBlueprint drawing) => Doing.Wish(new Deed(
        hero => GatherMgr.IsHosts(drawing) ? new Refusal(() => GatherMgr.TellOwner())
            : drawing.NextItem == 0 ? Refusal.Plain
            : ItemConfig.GetConfig((uint)Game.PlayerItemManager.Instance.GetBuildLackItemId(drawing.NextItem)) is { } lacking
            ? new Refusal(() => GuiUtils.ShowNotice(NeedText, LanguageString.GetLang(lacking.Name)))
            : drawing.PlaceNear(hero.LocalPosition) is var place && BaseUnitUtils.GetXZDistance(hero.LocalPosition, place) < BuildingBlueprint.Reach - 0.5f ? null : new TooFar(place),
        () => Data.SendData(new IntInfo { value = drawing.GetBuildingId() }, ClientRequestId.LOCAL_HELP_BUILD)));

    public void HandlePlaceCmd(PlayerBluePrintsBuilding record)
    {
        asked.TryDequeue(out _);
        var isNew = !_dicBuilding.TryGetValue(record.buildingId, out var drawing);
        if (record.buildingId == Waiting || isNew && !_dicBuilding.Remove(Waiting, out drawing)) return;
        AudioManager.Instance.PlayOtherAudio(CommonAudioConstants.BUILD_SUCCESS);
        var shown = (drawing!.TempX, drawing.TempZ, drawing.TempRotation);
        Take(drawing, record);
        drawing.ConfirmPlace();
        if (isNew)
        {
            AddNewDrawing(drawing);
            drawing.Numbered(shown);
            drawing.AfterBuildSucess();
            CheckOptObj();
        }
        else drawing.AfterPlacedSucess();
        drawing.PlayChoosedAnim();
        EventConstants.ADD_FURNITURE.Send(drawing);
        drawing.InitConditions(true);
        Controller.GuideController.Instance.UpdateAndCheckState();
    }

    /// <summary>Called when the server has refused the oldest of the requests for a place.</summary>
    internal void PlaceRefused()
    {
        if (!asked.TryDequeue(out var id) || GetBuildingBlueprintById(id) is not { } drawing) return;
        if (id == Waiting) _dicBuilding.Remove(Waiting);
        drawing.GoBack();
    }

    static void Take(BuildingBlueprint drawing, PlayerBluePrintsBuilding told)
    {
        var own = drawing.BuidlingBlueprint;
        (own.unitId, own.buildingId, own.x, own.z, own.rotation, own.status) = (told.unitId, told.buildingId, told.x, told.z, told.rotation, told.status);
    }

    public void HandleTakeCmd(int id)
    {
        if (GetDrawingById(id) == null)
        {
            LogUtils.Error($"there is no blueprint {id} to take back");
            return;
        }
        RemoveBlueprintBuildingInfo(id);
        CheckOptObj();
    }

    public void UpdateBlueprintBuildingInfo(PlayerBluePrintsBuilding record)
    {
        if (GetDrawingById(record.buildingId) is { } drawing)
        {
            Take(drawing, record);
            if (drawing.DrawingState == DRAWING_STATE.STATE_FINISH && drawing.BuidlingBlueprint.LastState != record.status) Celebrate(drawing);
            // If the blueprint is laid over a finished house, it is complete while the player still holds it.
            if (drawing.DrawingState != DRAWING_STATE.STATE_PUT) BuildModeMgr.Instance.Forget(drawing);
            drawing.RebuildObj();
            EventConstants.MESSAGE_BLUE_PRINT_CONDITION_CHANGE.Send();
        }
        Controller.GuideController.Instance.UpdateAndCheckState();
    }

    void Celebrate(BuildingBlueprint drawing)
    {
        const float Delay = 1.1f, Seconds = 5;
        AudioManager.Instance.PlayOtherAudio(CommonAudioConstants.SKETCH_WHOLE_SUCCESS);
        var (center, light) = (drawing.CenterXZ, $"Prb_Effect_AllLight{drawing.Sketch!.Width}{drawing.Sketch.Length}");
        CoroutineMgr.Instance.StartCoroutine(LoadBuildingEffectDelay((int)center.X, (int)center.Z, light, Delay, Seconds));
        Held.TipAbout(drawing.GetItemId(), Complete);
    }

    public void RemoveBlueprintBuildingInfo(int id)
    {
        if (!_dicBuilding.Remove(id, out var drawing)) return;
        BuildModeMgr.Instance.Forget(drawing);
        drawing.RemoveFromMap();
        EventConstants.MESSAGE_BLUE_PRINT_CONDITION_CHANGE.Send();
    }
}
