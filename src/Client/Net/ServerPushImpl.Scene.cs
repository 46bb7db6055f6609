using System.Collections;
using common;
using map;
using Mox.GUI;
using Mox.Language;
using response;

namespace Mox.Network;

// The scene the player is sent to, and the things in it.
partial class ServerPushImpl
{
    const string DropText = "1000169";
    const float DropTipDelay = 1;

    static bool IsOnWorldMap => Data.CurrentRaidId == RaidConfig.World;

    public void OnReceiveSceneInfo(SocketConnectEventArgs e) => e.Use<S2C_sceneInfo>(scene =>
    {
        if (scene.actorId == 0)
        {
            LogUtils.Error("ENTER_SCENE names no hero");
            return;
        }
        var isLogin = Data.LastRaidId == 0;
        Data.IsReconnect = false;
        // The server may say 0 for the home.
        Data.LastRaidId = scene.lastRaidId == 0 ? RaidConfig.Home : (uint)scene.lastRaidId;
        Data.CurrentRaidId = scene.raidId == 0 ? RaidConfig.Home : (uint)scene.raidId;
        Data.myId = (ulong)scene.actorId;
        if (!float.IsFinite(scene.x + scene.y + scene.angle)) UseEntrance(scene);
        Data.myPlayerSceneInfo = scene;
        MoxMain.Instance.SwitchScene(isLogin);
        WorldMapMgr.Instance.HomeEnemyArrived = scene.homeEnemyArrived;
        WorldMapMgr.Instance.HomeEnemyNextTime = scene.homeEnemyNextTime;
        WorldMapMgr.Instance.HomeEnemyNextCount = scene.homeEnemyNextCount;
        // TODO VehicleManager.MyCurrentVehicleDBId = on the world map (int)vehicleRelatedId, else 0
    });

    static void UseEntrance(S2C_sceneInfo scene)
    {
        LogUtils.Error("ENTER_SCENE names a place or an angle that is no number: the hero stands at the entrance");
        var entrance = SceneConfig.GetConfig(RaidConfig.GetConfig(Data.CurrentRaidId)?.SceneId ?? 0)?.EnterPos;
        (scene.x, scene.y, scene.angle) = entrance is [var x, var z, ..] ? (x, z, 0f) : default;
    }

    public void OnReceiveSceneRes(SocketConnectEventArgs e) => e.Use<ResourceList>(OnReceiveSceneRes);

    public void OnReceiveSceneRes(ResourceList resList)
    {
        // TODO GatherMgr.ParseServerData, which then sets the flag itself when all stands
        MoxMain.Instance.gatherResLoadCompleted = true;
        MoxMain.AddProgress(MoxMain.ShareOfAKind);
    }

    public void OnSyncSceneGrass(SocketConnectEventArgs e) => e.Use<GrassList>(_ =>
    {
        // TODO CutGrassMgr.ParseServerData, which then sets the flag itself
        MoxMain.Instance.grassResLoadCompleted = true;
        MoxMain.AddProgress(MoxMain.ShareOfAKind);
    });

    public void OnReceiveSceneFurnitureAndBuilding(SocketConnectEventArgs e) => e.Use<FurnitureAndBuildingList>(placed =>
    {
        // TODO BuildingBlueprintMgr.SyncDrawingingList(bluePrintsBuildingList), BuildingBlueprintMgr.ShowAllDrawing()
        // TODO FurnitureMgr.SyncFurnitureOpt(optList), FurnitureMgr.SyncFurnitureList(furnitureList)
        FurnitureItemMgr.Instance.RefreshAllFurnitureItemData();
        BuildingManager.Instance.SyncBuildingList(placed.buildingList);
        // TODO FurnitureMgr.ShowAllFurniture(), which then sets its flag itself, as the drawings do
        MoxMain.Instance.furnitureResLoadCompleted = MoxMain.Instance.drawingResLoadCompleted = true;
        MoxMain.AddProgress(MoxMain.ShareOfAKind);
        BuildingManager.Instance.ShowAllBuilding();
    });

    public void OnSyncGatherAction(SocketConnectEventArgs e) => e.Use<GatherAction>(OnSyncGatherAction);

    public void OnSyncGatherAction(GatherAction response)
    {
        // TODO GatherMgr.OnStartGatherHandler(unit, globalId) when action, else GatherMgr.OnStopGatherHandler(unit, globalId)
    }

    public void OnReceiveCutGrass(SocketConnectEventArgs e) => e.Use<CutGrassResp>(cut =>
    {
        if (Data.GetPlayerUnit((ulong)cut.uid) is not { CanUseRes: true, IsDead: false } unit) return;
        // TODO CutGrassMgr.OnStartCutGrass(unit, grassIdList)
        if (unit.Pid != Data.myId) return;
        if (cut.bagFull) GuiMgr.Instance.bubbleMsgPanel?.AddBillBoardMsg((uint)ServerErrorCode.WEIGHT_NOT_ENOUGH);
        else if (cut.dropList.Count > 0) CoroutineMgr.Instance.StartCoroutine(DelayCutGrassDropTips(DropTipDelay, cut.dropList));
    });

    /// <summary>Tells what fell out of the grass, once it has been seen falling.</summary>
    public IEnumerator DelayCutGrassDropTips(float delayTime, List<ItemSpec> dropItemList)
    {
        yield return new IdleForSeconds(delayTime);
        foreach (var drop in dropItemList)
        {
            if (drop.itemCount <= 0 || ItemConfig.GetConfig((uint)drop.itemId) is not { } item) continue;
            var name = LanguageString.GetLang($"{item.Name}");
            GuiUtils.ShowFixedBubbleMsg(LanguageString.GetLang(DropText, [drop.itemCount, name]), false);
        }
    }
}
