using common;
using response;

namespace Mox.Network;

// Heroes, pets, vehicles, items, equipment, furniture and buildings of the player.
partial class ServerPushImpl
{
    public void OnReceiveUserHero(SocketConnectEventArgs e) => e.Use<UserHero>(HeroMgr.Instance.UpdateUserHero);
    public void OnReceiveHeroesUpdate(SocketConnectEventArgs e) => e.Use<UserHeroListInfo>(list => HeroMgr.Instance.UpdateUserHero(list.userHeroList));
    public void OnReceiveHeroExpChange(SocketConnectEventArgs e) => e.Use<HeroExpChangeList>(_ => { /* TODO GatherMgr.HandleHeroExpChanged */ });
    public void OnReceiveBluePrintDrawingUpdateInfo(SocketConnectEventArgs e) => e.Use<UserBoxItemsResp>(_ => { /* TODO HeroMgr.ReceiveUpdateBluePrintDrawingItemData */ });

    public void OnReceiveUserPet(SocketConnectEventArgs e) => e.Use<UserPet>(PetMgr.Instance.UpdatePet);
    public void OnReceivePetTaskList(SocketConnectEventArgs e) => e.Use<UserPetQuestInfoList>(quests =>
    {
        // TODO PetTaskMgr.CurDayLeftCallBackTimes = GameConfig.PetTaskCallBackMax - rcTime
        // TODO PetTaskMgr.OnPetTaskListResponse(info) when state is 1, PetTaskMgr.OnPetTaskListDelete(info) when it is 2
    });
    public void OnReceiveUserVehicle(SocketConnectEventArgs e) => e.Use<UserVehicle>(_ => { /* TODO VehicleManager.UpdateUserVehicle */ });

    public void OnReceiveBagUpdateInfo(SocketConnectEventArgs e) => e.Use<UserItemsResp>(_ => { /* TODO PlayerItemManager.ReceiveUpdateBag(record, false), then HeroMgr.RefreshBluePanel() */ });
    public void OnReceiveStoreHouseUpdateInfo(SocketConnectEventArgs e) => e.Use<UserBoxItemsResp>(_ => { /* TODO FurnitureItemMgr.ReceiveUpdateFurnitureItemData */ });
    public void OnReceiveGatherDropItems(SocketConnectEventArgs e) => e.Use<UserItems>(_ => { /* TODO GatherMgr.HandleGatherDropItems */ });

    public void OnReceiveEquipmentPutonOrTakeoff(SocketConnectEventArgs e) => e.Use<UserHero>(OnReceiveEquipmentPutonOrTakeoff);
    public void OnReceiveEquipmentPutonOrTakeoff(UserHero response) => HeroMgr.Instance.HandleEquipmentPutonOrTakeoff(response);
    public void OnReceiveEquipmentBroken(SocketConnectEventArgs e) => e.Use<EquipBrokenInfo>(OnReceiveEquipmentBroken);
    public void OnReceiveEquipmentBroken(EquipBrokenInfo response) => HeroMgr.Instance.HandleEquipmentBroken(response);
    public void OnReceiveEquipmentRemove(SocketConnectEventArgs e) => e.Use<EquipmentRemoveResp>(OnReceiveEquipmentRemove);
    public void OnReceiveEquipmentRemove(EquipmentRemoveResp response) { /* TODO EquipmentMgr.HandleEquipmentRemove(equipIdList) */ }
    public void OnReceiveEquipmentUpdate(SocketConnectEventArgs e) => e.Use<UserEquipment>(OnReceiveEquipmentUpdate);
    public void OnReceiveEquipmentUpdate(UserEquipment response) { /* TODO EquipmentMgr.HandleEquipmentUpdate */ }
    public void OnReceiveEquipmentAdd(SocketConnectEventArgs e) => e.Use<EquipmentAddResp>(_ => { /* TODO EquipmentMgr.HandleEquipmentAdd(addEquipmentList) */ });

    public void OnReceiveFurniture(SocketConnectEventArgs e) => e.Use<UserFurniture>(OnReceiveFurniture);
    public void OnReceiveFurniture(UserFurniture userFurniture) { /* TODO FurnitureMgr.UpdateFurniture */ }
    public void OnReceiveBuilding(SocketConnectEventArgs e) => e.Use<PlayerBuilding>(OnReceiveBuilding);
    public void OnReceiveBuilding(PlayerBuilding playerBuilding) => BuildingManager.Instance.UpdateBuilding(playerBuilding);
    public void OnReceiveBuildingBlueprintInfo(SocketConnectEventArgs e) => e.Use<UserBuildingBluePrintsInfo>(_ => { /* TODO BuildingBlueprintMgr.HandleBuildingBlueprintInfo */ });
    public void OnReceiveBuildingBlueprintAdd(SocketConnectEventArgs e) => e.Use<BuildingBluePrintsAddResp>(_ => { /* TODO BuildingBlueprintMgr.HandleBuildingBlueprintAdd(addBuildingBluePrintsList) */ });
    public void OnReceiveBuildingBlueprintRemove(SocketConnectEventArgs e) => e.Use<BuildingBluePrintsRemoveResp>(_ => { /* TODO BuildingBlueprintMgr.HandleBuildingBlueprintRemove(bluePrintsIdList) */ });
}
