/*
 * Receives the server's answers about furniture, buildings and blueprints. Each handler gets the
 * event of one answer, and Use hands its body, read as the message type named there, to a lambda
 * or to BuildingManager. Only the answers about placed buildings reach a manager here; the lambdas
 * for furniture and blueprints change nothing in the game. Several handlers test IsError first, so
 * that a refusal never gets as far as the body.
 */
using common;
using response;

namespace Mox.Network;

// Furniture, buildings and their drawings.
partial class ClientRequestImpl
{
    public void OnReceiveCmdPlaceFurniture(SocketConnectEventArgs e)
    {
        // CancelsBuilding only reads IsError and changes nothing, so a refusal simply leaves here,
        // before the body is taken for a UserFurniture.
        if (CancelsBuilding(e)) return;
        e.Use<UserFurniture>(_ => { /* TODO FurnitureMgr.HandlePlaceCmd */ });
    }

    public void OnReceiveCmdTakeFurniture(SocketConnectEventArgs e)
    {
        if (!e.IsError) e.Use<IntInfo>(_ => { /* TODO FurnitureMgr.HandleTakeCmd(value) */ });
    }

    public void OnReceiveCmdWorkbenchAct(SocketConnectEventArgs e) => e.Use<UserFurniture>(_ => { /* TODO FurnitureMgr.HandleWorkbenchCmd */ });

    public void OnReceiveCmdUpgradeFurniture(SocketConnectEventArgs e) => e.Use<UserFurniture>(_ => { /* TODO FurnitureMgr.UpgradeFurniture */ });

    public void OnReceiveUpdateUserFurnitureOpt(SocketConnectEventArgs e)
    {
        if (!e.IsError) e.Use<UserFurnitureOpt>(_ => { /* TODO FurnitureMgr.UpdateFurnitureOpt(record, true) */ });
    }

    public void OnReceivePlaceBuilding(SocketConnectEventArgs e)
    {
        // The manager hears of both outcomes. PlaceRefused gets nothing from the answer, so it
        // must know by itself which placing was meant; a success brings the building along.
        if (e.IsError) BuildingManager.Instance.PlaceRefused(); // TODO BuildModeMgr.CancelBuild
        else e.Use<PlayerBuilding>(BuildingManager.Instance.PlaceBuildingReponse);
    }

    // A refusal arrives as building 0, which nobody has.
    public void OnReceiveRetrieveBuilding(SocketConnectEventArgs e) => e.Use<IntInfo>(building => BuildingManager.Instance.RetrieveBuildingResponse(building.value));
    public void OnReceiveUpgradeBuilding(SocketConnectEventArgs e) => e.Use<PlayerBuilding>(BuildingManager.Instance.UpgradeBuildingResponse);

    public void OnReceivePlaceBuildingBlueprint(SocketConnectEventArgs e)
    {
        if (e.IsError) return; // TODO BuildModeMgr.CancelBuildByError
        e.Use<PlayerBluePrintsBuilding>(_ => { /* TODO BuildingBlueprintMgr.HandlePlaceCmd */ });
    }

    public void OnReceivePlaceBlueprintBuildingRetrieve(SocketConnectEventArgs e) => e.Use<IntInfo>(_ => { /* TODO BuildingBlueprintMgr.HandleTakeCmd(value) */ });

    public void OnReceiveBlueprintBuildingInfo(SocketConnectEventArgs e)
    {
        if (!e.IsError) e.Use<PlayerBluePrintsBuilding>(_ => { /* TODO BuildingBlueprintMgr.UpdateBlueprintBuildingInfo */ });
    }

    public void OnReceiveBlueprintBuilddingRemove(SocketConnectEventArgs e)
    {
        if (!e.IsError) e.Use<IntInfo>(_ => { /* TODO BuildingBlueprintMgr.RemoveBlueprintBuildingInfo(value) */ });
    }

    public void OnReceiveCmdBluePrintOpt(SocketConnectEventArgs e) => e.Use<UserBluePrintsResp>(answer =>
    {
        // The answer's actionType picks the case: 1, 3 and 4 are accepted without a word, while
        // any other number, such as 2, is logged as an error.
        switch (answer.actionType)
        {
            case 1: break; // TODO HeroMgr.UnlockBluePrintHandle(bluePrintsIdList)
            case 3: break; // TODO HeroMgr.ResetBluePrintHandle(bluePrintsIdList)
            case 4: break; // TODO HeroMgr.OnAutoEquipTips(bluePrintsIdList)
            default: LogUtils.Error($"[ClientRequestImpl] OnReceiveCmdBluePrintOpt actionType error : {answer.actionType}"); break;
        }
    });

    /// <summary>Whether the server refused, which ends the placing.</summary>
    static bool CancelsBuilding(SocketConnectEventArgs e) => e.IsError; // TODO BuildModeMgr.CancelBuild
}
