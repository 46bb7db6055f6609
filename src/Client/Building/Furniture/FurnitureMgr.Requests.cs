using common;
using Mox.Build;
using Mox.Network;
using request;
using response;

namespace Mox.Manager;

// What the player asks of the server, and its answers. They come in the order of the requests.
partial class FurnitureMgr
{
    /// <summary>Furniture whose place was asked for, 0 for a new one.</summary>
    readonly Queue<int> asked = [];

    static GameDataMgr Data => GameDataMgr.Instance;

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
        else if (NextWaiting() is { } made) Built(made, userFurniture);
        Controller.GuideController.Instance.UpdateAndCheckState();
    }

    Furniture? NextWaiting()
    {
        if (waiting is not [var oldest, ..]) return null;
        waiting.RemoveAt(0);
        return oldest;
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
        InitCanChatData(record.itemId);
        furniture.TakeNumbers(record);
        AddNewFurniture(furniture);
        ResetFurniturePosIdDic();
        if (!furniture.WasLetGo) furniture.EnterPlaceingOld1();
        furniture.PlayChoosedAnim();
        EventConstants.ADD_FURNITURE.Send(furniture);
        EventConstants.FIRST_CREATE_FURNITURE.Send(furniture);
        furniture.AfterBuildSucess();
        TellDrawings(BUILD_OPTION.PLACE, furniture);
        CheckOptObj();
    }

    /// <summary>The oldest request for a place was refused.</summary>
    internal void PlaceRefused()
    {
        if (!asked.TryDequeue(out var id) || (id == 0 ? NextWaiting() : GetFurnitureById(id)) is not { } furniture) return;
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
            LogUtils.Error("HandleTakeCmd but furniture is null");
            return;
        }
        if (IsForChat(furniture.GetItemId())) canSendMessage = canShowChat = false;
        TellDrawings(BUILD_OPTION.RETRIEVE, furniture);
        furniture.RemoveFromMap();
        ResetFurniturePosIdDic();
        BuildModeMgr.Instance.Forget(furniture);
        CheckLoadCompleted();
    }

    public void UpgradeFurniture(int furnitureId) => Data.SendData(new IntInfo { value = furnitureId }, ClientRequestId.FURNITURE_UPGRADE);

    /// <summary>An upgrade that takes its time leaves the item as it is; the new one comes by a push.</summary>
    public void UpgradeFurniture(UserFurniture userFurniture)
    {
        UpdateFurniture(userFurniture);
        EventConstants.MESSAGE_BUILDINGMENU_REFRESH.Send(userFurniture.unitId);
    }

    /// <summary>Whatever the server says of a furniture that stands here.</summary>
    public void UpdateFurniture(UserFurniture userFurniture)
    {
        if (GetFurnitureById(userFurniture.furnitureId) is not { } furniture) return;
        // A neighbour's birds carry no word for him.
        if (!WorldMapMgr.Instance.IsInNeighborHome()) InitCanChatData(userFurniture.itemId);
        var upgraded = furniture.LastItemId != userFurniture.itemId;
        var changed = upgraded || (furniture.LastX, furniture.LastZ) != (userFurniture.x, userFurniture.z);
        if (changed) TellDrawings(upgraded ? BUILD_OPTION.UPGRADE : BUILD_OPTION.MOVE, furniture);
        if (upgraded) AudioManager.Instance.PlayOtherAudio(CommonAudioConstants.BUILD_LEVEL_UP_SUCCEED);
        var (worked, made) = (furniture.userFurniture.endTime > 0, furniture.userFurniture.m_ProductItemCount);
        furniture.UpdateFurniture(userFurniture);
        // Once for all that was made, and not for every plank. The fire may have gone out under the last.
        if (worked && furniture.userFurniture is { endTime: <= 0, m_ProductItemCount: > 0 and var all } && all >= made) CelebrateWork();
        ResetFurniturePosIdDic();
        if (changed) TellDrawings(BUILD_OPTION.PLACE, furniture);
    }

    static void CelebrateWork()
    {
        AudioManager.Instance.PlayUIAudio(CommonAudioConstants.UI_CRAFT_SUCCESS);
        AudioManager.Instance.PlayPlayerAudio(CommonAudioConstants.PLAYER_CRAFT_SUCCESS);
    }

    /// <summary>Of the furniture as the server has confirmed it last.</summary>
    static void TellDrawings(BUILD_OPTION option, Furniture furniture) =>
        BuildingBlueprintMgr.Instance.OnOptionBuilding(option, furniture.LastItemId, furniture.LastX, furniture.LastZ, 0, showEffect: true);
}
