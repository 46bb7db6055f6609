namespace Mox.Manager;

// The player's requests to the server about furniture, and its answers, which come in the order of the requests.
partial class FurnitureMgr
{
    /// <summary>The furniture whose place the server is being asked for, in order; 0 stands for new furniture.</summary>
    readonly Queue<int> asked = [];

    public void SendPlaceFurniture(UserFurniture userFurniture)
    {
        var record = userFurniture;
        record.CheckNeedSaveAndReset();
        asked.Enqueue(record.furnitureId);
        ResetFurniturePosIdDic();
        Data.SendData(new PlaceFurnitureReq
        {
            furnitureId = record.furnitureId, x = record.x, z = record.z, itemId = record.itemId, rotation = record.rotation, level = record.level,
        }, ClientRequestId.FURNITURE_PLACE);
    }

    public void HandlePlaceCmd(UserFurniture userFurniture)
    {
        asked.TryDequeue(out _);
        if (userFurniture.furnitureId <= 0) return;
        AudioManager.Instance.PlayOtherAudio(CommonAudioConstants.BUILD_SUCCESS);
        if (GetFurnitureById(userFurniture.furnitureId) is { } known) Moved(known, userFurniture);
        else if (waiting.TryDequeue(out var made)) Built(made, userFurniture);
        Controller.GuideController.Instance.UpdateAndCheckState();
    }

    void Moved(Furniture furniture, UserFurniture record)
    {
        UpdateFurniture(record);
        furniture.PlayChoosedAnim();
        furniture.AfterPlacedSucess();
        EventConstants.ADD_FURNITURE.Send(furniture);
    }

    void Built(Furniture furniture, UserFurniture record)
    {
        var shown = furniture.ShownPlace;
        furniture.TakeNumbers(record);
        AddNewFurniture(furniture);
        CheckChat(record.itemId);
        ResetFurniturePosIdDic();
        if (!furniture.WasLetGo) furniture.EnterPlaceingOld1();
        furniture.PlayChoosedAnim();
        EventConstants.ADD_FURNITURE.Send(furniture);
        EventConstants.FIRST_CREATE_FURNITURE.Send(furniture);
        furniture.AfterBuildSucess();
        TellDrawings(BUILD_OPTION.PLACE, furniture);
        CheckOptObj();
        if (!furniture.WasLetGo) furniture.GoOnTo(shown);
    }

    /// <summary>Called when the server has refused the oldest of the requests for a place.</summary>
    internal void PlaceRefused()
    {
        if (!asked.TryDequeue(out var id) || (waiting.Count > 0 && id == 0 ? waiting.Dequeue() : GetFurnitureById(id)) is not { } furniture) return;
        furniture.GoBack();
        ResetFurniturePosIdDic();
        furniture.CheckPlaceState(false);
        BuildModeMgr.Instance.Forget(furniture);
    }

    public void SendTakeFurniture(int furnitureId) => Data.SendData(new IntInfo { value = furnitureId }, ClientRequestId.FURNITURE_RETRIEVE);

    public void HandleTakeCmd(int furnitureId)
    {
        if (!_MapFurnitureDic.Remove(furnitureId, out var furniture))
        {
            LogUtils.Error($"there is no furniture {furnitureId} to take back");
            return;
        }
        TellDrawings(BUILD_OPTION.RETRIEVE, furniture);
        furniture.RemoveFromMap();
        CheckChat(furniture.GetItemId());
        ResetFurniturePosIdDic();
        BuildModeMgr.Instance.Forget(furniture);
        CheckLoadCompleted();
    }

    public void UpgradeFurniture(int furnitureId) => Data.SendData(new IntInfo { value = furnitureId }, ClientRequestId.FURNITURE_UPGRADE);

    public void CancelUpgrade(int furnitureId)
    {
        var jobs = QueueListManage.Instance;
        // The last job counts, since cancelled ones stay in the list until their time is over.
        if (jobs.GetQueueList(PROCESS_TYPE.PROCESS_TYPE_UpgradeBuilding).FindLast(job => job.UserQueue!.@params == furnitureId) is { } job) jobs.SendQueueCancle(job.UserQueue);
    }

    /// <summary>
    /// Called with the answer to an upgrade. If that takes time, the item is still the old one, and a later push brings the new one.
    /// </summary>
    public void UpgradeFurniture(UserFurniture userFurniture)
    {
        UpdateFurniture(userFurniture);
        EventConstants.MESSAGE_BUILDINGMENU_REFRESH.Send(userFurniture.unitId);
    }

    public void UpdateFurniture(UserFurniture userFurniture)
    {
        if (GetFurnitureById(userFurniture.furnitureId) is not { } furniture) return;
        Update(furniture, userFurniture);
        CheckChat(userFurniture.itemId);
        ResetFurniturePosIdDic();
    }

    void Update(Furniture furniture, UserFurniture userFurniture)
    {
        var upgraded = furniture.LastItemId != userFurniture.itemId;
        var changed = upgraded || (furniture.LastX, furniture.LastZ) != (userFurniture.x, userFurniture.z);
        if (changed) TellDrawings(upgraded ? BUILD_OPTION.UPGRADE : BUILD_OPTION.MOVE, furniture);
        if (upgraded) AudioManager.Instance.PlayOtherAudio(CommonAudioConstants.BUILD_LEVEL_UP_SUCCEED);
        var (worked, made) = (furniture.userFurniture.endTime > 0, furniture.userFurniture.m_ProductItemCount);
        furniture.UpdateFurniture(userFurniture);
        // Celebrates once when everything is done, not for every plank. The work may also have stopped because the fuel ran out.
        if (worked && furniture.userFurniture is { endTime: <= 0, m_ProductItemCount: > 0 and var all } && all >= made) CelebrateWork();
        if (changed) TellDrawings(BUILD_OPTION.PLACE, furniture);
    }

    static void CelebrateWork()
    {
        AudioManager.Instance.PlayUIAudio(CommonAudioConstants.UI_CRAFT_SUCCESS);
        AudioManager.Instance.PlayPlayerAudio(CommonAudioConstants.PLAYER_CRAFT_SUCCESS);
    }

    static void TellDrawings(BUILD_OPTION option, Furniture furniture, bool showEffect = true) =>
        BuildingBlueprintMgr.Instance.OnOptionBuilding(option, furniture.LastItemId, furniture.LastX, furniture.LastZ, 0, showEffect);
}
