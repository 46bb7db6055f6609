using System.Collections;
using common;
using map;
using Mox.Language;
using response;

namespace Mox.Network;

// The scene the player is sent to, and the things in it.
partial class ServerPushImpl
{
    static bool IsOnWorldMap => GameDataMgr.Instance.CurrentRaidId == RaidConfig.World;

    public void OnReceiveSceneInfo(SocketConnectEventArgs e) => e.Use<S2C_sceneInfo>(scene =>
    {
        var game = GameDataMgr.Instance;
        var isLogin = game.LastRaidId == 0;
        if (game.IsReconnect) game.IsReconnect = false;
        // The server may say 0 for the home.
        game.LastRaidId = scene.lastRaidId == 0 ? RaidConfig.Home : (uint)scene.lastRaidId;
        game.CurrentRaidId = scene.raidId == 0 ? RaidConfig.Home : (uint)scene.raidId;
        game.myId = (ulong)scene.actorId;
        game.myPlayerSceneInfo = scene;
        MoxMain.Instance.SwitchScene(isLogin);
        var map = WorldMapMgr.Instance;
        (map.HomeEnemyArrived, map.HomeEnemyNextTime, map.HomeEnemyNextCount) = (scene.homeEnemyArrived, scene.homeEnemyNextTime, scene.homeEnemyNextCount);
        // TODO VehicleManager.MyCurrentVehicleDBId = on the world map (int)vehicleRelatedId, else 0
    });

    public void OnReceiveSceneRes(SocketConnectEventArgs e) => e.Use<ResourceList>(OnReceiveSceneRes);

    public void OnReceiveSceneRes(ResourceList resList)
    {
        // TODO GatherMgr.ParseServerData, which then sets the flag itself when all stands
        MoxMain.Instance.gatherResLoadCompleted = true;
    }

    public void OnSyncSceneGrass(SocketConnectEventArgs e) => e.Use<GrassList>(_ =>
    {
        // TODO CutGrassMgr.ParseServerData, which then sets the flag itself
        MoxMain.Instance.grassResLoadCompleted = true;
    });

    public void OnReceiveSceneFurnitureAndBuilding(SocketConnectEventArgs e) => e.Use<FurnitureAndBuildingList>(placed =>
    {
        // TODO BuildingBlueprintMgr.SyncDrawingingList(bluePrintsBuildingList), BuildingBlueprintMgr.ShowAllDrawing()
        // TODO FurnitureMgr.SyncFurnitureOpt(optList), FurnitureMgr.SyncFurnitureList(furnitureList)
        // TODO FurnitureItemMgr.RefreshAllFurnitureItemData()
        BuildingManager.Instance.SyncBuildingList(placed.buildingList);
        // TODO FurnitureMgr.ShowAllFurniture(), which then sets its flag itself, as the drawings do
        MoxMain.Instance.furnitureResLoadCompleted = MoxMain.Instance.drawingResLoadCompleted = true;
        BuildingManager.Instance.ShowAllBuilding();
    });

    public void OnSyncGatherAction(SocketConnectEventArgs e) => e.Use<GatherAction>(OnSyncGatherAction);

    public void OnSyncGatherAction(GatherAction response)
    {
        // TODO GatherMgr.OnStartGatherHandler(unit, globalId) when action, else GatherMgr.OnStopGatherHandler(unit, globalId)
    }

    public void OnReceiveCutGrass(SocketConnectEventArgs e) => e.Use<CutGrassResp>(cut =>
    {
        // TODO CutGrassMgr.OnStartCutGrass(unit, grassIdList), for a living unit with a model
        if ((ulong)cut.uid != GameDataMgr.Instance.myId) return;
        if (cut.bagFull) Mox.GUI.GuiMgr.Instance.bubbleMsgPanel?.AddBillBoardMsg((uint)ServerErrorCode.WEIGHT_NOT_ENOUGH);
        else if (cut.dropList.Count > 0) CoroutineMgr.Instance.StartCoroutine(DelayCutGrassDropTips(1, cut.dropList));
    });

    /// <summary>Tells what fell out of the grass, once it has been seen falling.</summary>
    public IEnumerator DelayCutGrassDropTips(float delayTime, List<ItemSpec> dropItemList)
    {
        yield return new IdleForSeconds(delayTime);
        foreach (var drop in dropItemList)
            if (drop.itemCount > 0 && ItemConfig.GetConfig((uint)drop.itemId) is { } item)
                GuiUtils.ShowFixedBubbleMsg(LanguageString.GetLang("1000169", [drop.itemCount, LanguageString.GetLang($"{item.Name}")]), false);
    }
}
