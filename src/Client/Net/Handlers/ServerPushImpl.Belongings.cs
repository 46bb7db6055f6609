/*
 * Routes each change in the player's belongings to the manager that owns that kind of data, and
 * keeps nothing itself. Several messages have two overloads: one reads the network body with e.Use
 * and passes the record to the other, which can also be called directly with a record already in
 * hand. Messages that wrap a list are unwrapped here, so that the manager gets the bare list.
 */
namespace Mox.Network;

// Handles what the server sends about the player's heroes, pets, vehicles, items, equipment, furniture and buildings.
partial class ServerPushImpl
{
    public void OnReceiveUserHero(SocketConnectEventArgs e) => e.Use<UserHero>(HeroMgr.Instance.UpdateUserHero);

    /// <summary>
    /// Carries several heroes at once and ends in the same manager as the message for a single
    /// hero, through an overload that takes a list.
    /// </summary>
    public void OnReceiveHeroesUpdate(SocketConnectEventArgs e) =>
        e.Use<UserHeroListInfo>(list => HeroMgr.Instance.UpdateUserHero(list.userHeroList));

    public void OnReceiveHeroExpChange(SocketConnectEventArgs e) => e.Use<HeroExpChangeList>(GatherMgr.Instance.HandleHeroExpChanged);

    /// <summary>
    /// Has the same body type as the storehouse update below. Only the handler decides that these
    /// items go to the heroes' manager and not to the stored furniture items.
    /// </summary>
    public void OnReceiveBluePrintDrawingUpdateInfo(SocketConnectEventArgs e) =>
        e.Use<UserBoxItemsResp>(HeroMgr.Instance.ReceiveUpdateBluePrintDrawingItemData);

    public void OnReceiveUserPet(SocketConnectEventArgs e) => e.Use<UserPet>(PetMgr.Instance.UpdatePet);

    public void OnReceivePetTaskList(SocketConnectEventArgs e) => e.Use<UserPetQuestInfoList>(PetTaskMgr.Instance.Receive);

    public void OnReceiveUserVehicle(SocketConnectEventArgs e) => e.Use<UserVehicle>(VehicleManager.Instance.UpdateUserVehicle);

    public void OnReceiveBagUpdateInfo(SocketConnectEventArgs e) => e.Use<UserItemsResp>(bag =>
    {
        // The bag has to be updated before the panel is refreshed, or the refresh would run while
        // the old items are still in place.
        PlayerItemManager.Instance.ReceiveUpdateBag(bag, false);
        HeroMgr.Instance.RefreshBluePanel();
    });

    public void OnReceiveStoreHouseUpdateInfo(SocketConnectEventArgs e) =>
        e.Use<UserBoxItemsResp>(FurnitureItemMgr.Instance.ReceiveUpdateFurnitureItemData);

    public void OnReceiveGatherDropItems(SocketConnectEventArgs e) => e.Use<UserItems>(GatherMgr.Instance.HandleGatherDropItems);

    /// <summary>
    /// The type argument UserHero selects the overload below, so this isn't a recursive call.
    /// Putting on and taking off share this message, which carries a hero record either way.
    /// </summary>
    public void OnReceiveEquipmentPutonOrTakeoff(SocketConnectEventArgs e) => e.Use<UserHero>(OnReceiveEquipmentPutonOrTakeoff);

    public void OnReceiveEquipmentPutonOrTakeoff(UserHero response) => HeroMgr.Instance.HandleEquipmentPutonOrTakeoff(response);

    public void OnReceiveEquipmentBroken(SocketConnectEventArgs e) => e.Use<EquipBrokenInfo>(OnReceiveEquipmentBroken);

    /// <summary>
    /// Broken equipment is reported to the heroes' manager, while removed, changed and added
    /// equipment goes to EquipmentMgr.
    /// </summary>
    public void OnReceiveEquipmentBroken(EquipBrokenInfo response) => HeroMgr.Instance.HandleEquipmentBroken(response);

    public void OnReceiveEquipmentRemove(SocketConnectEventArgs e) => e.Use<EquipmentRemoveResp>(OnReceiveEquipmentRemove);

    /// <summary>
    /// Passes on only ids, since the equipment is going away; additions bring full records instead.
    /// </summary>
    public void OnReceiveEquipmentRemove(EquipmentRemoveResp response) => EquipmentMgr.Instance.HandleEquipmentRemove(response.equipIdList);

    public void OnReceiveEquipmentUpdate(SocketConnectEventArgs e) => e.Use<UserEquipment>(OnReceiveEquipmentUpdate);

    public void OnReceiveEquipmentUpdate(UserEquipment response) => EquipmentMgr.Instance.HandleEquipmentUpdate(response);

    public void OnReceiveEquipmentAdd(SocketConnectEventArgs e) =>
        e.Use<EquipmentAddResp>(added => EquipmentMgr.Instance.HandleEquipmentAdd(added.addEquipmentList));

    public void OnReceiveFurniture(SocketConnectEventArgs e) => e.Use<UserFurniture>(OnReceiveFurniture);

    public void OnReceiveFurniture(UserFurniture userFurniture) => FurnitureMgr.Instance.UpdateFurniture(userFurniture);

    public void OnReceiveBuilding(SocketConnectEventArgs e) => e.Use<PlayerBuilding>(OnReceiveBuilding);

    public void OnReceiveBuilding(PlayerBuilding playerBuilding) => BuildingManager.Instance.UpdateBuilding(playerBuilding);

    public void OnReceiveBuildingBlueprintInfo(SocketConnectEventArgs e) =>
        e.Use<UserBuildingBluePrintsInfo>(BuildingBlueprintMgr.Instance.HandleBuildingBlueprintInfo);

    public void OnReceiveBuildingBlueprintAdd(SocketConnectEventArgs e) =>
        e.Use<BuildingBluePrintsAddResp>(added => BuildingBlueprintMgr.Instance.HandleBuildingBlueprintAdd(added.addBuildingBluePrintsList));

    public void OnReceiveBuildingBlueprintRemove(SocketConnectEventArgs e) =>
        e.Use<BuildingBluePrintsRemoveResp>(gone => BuildingBlueprintMgr.Instance.HandleBuildingBlueprintRemove(gone.bluePrintsIdList));
}
