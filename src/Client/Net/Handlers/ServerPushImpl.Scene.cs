namespace Mox.Network;

// Handles the scene that the server sends the player to, and the things in it.
partial class ServerPushImpl
{
    const float DropTipDelay = 1;

    static bool IsOnWorldMap => Data.CurrentRaidId == RaidConfig.World;

    public void OnReceiveSceneInfo(SocketConnectEventArgs e) => e.Use<S2C_sceneInfo>(scene =>
    {
        if (scene.actorId == 0)
        {
            LogUtils.Error("ENTER_SCENE names no hero");
            return;
        }
        // This comes first, since it notes what the hero was doing in the old place.
        Interruption.Begin();
        var isLogin = Data.LastRaidId == 0;
        Data.IsReconnect = false;
        // The server may send 0 instead of the number of the player's home.
        Data.LastRaidId = scene.lastRaidId == 0 ? RaidConfig.Home : (uint)scene.lastRaidId;
        Data.CurrentRaidId = scene.raidId == 0 ? RaidConfig.Home : (uint)scene.raidId;
        Data.myId = (ulong)scene.actorId;
        if (!float.IsFinite(scene.x + scene.y + scene.angle)) UseEntrance(scene);
        Data.myPlayerSceneInfo = scene;
        MoxMain.Instance.SwitchScene(isLogin);
        WorldMapMgr.Instance.ExpectEnemies(scene.homeEnemyArrived, scene.homeEnemyNextTime, scene.homeEnemyNextCount);
        RaidManager.Instance.HandleTracks(scene.raidTracks);
        VehicleManager.Instance.MyCurrentVehicleDBId = IsOnWorldMap ? (int)scene.vehicleRelatedId : 0;
    });

    static void UseEntrance(S2C_sceneInfo scene)
    {
        LogUtils.Error("ENTER_SCENE has a position or an angle that isn't a number: the hero starts at the entrance");
        var entrance = SceneConfig.GetConfig(RaidConfig.GetConfig(Data.CurrentRaidId)?.SceneId ?? 0)?.EnterPos;
        (scene.x, scene.y, scene.angle) = entrance is [var x, var z, ..] ? (x, z, 0f) : default;
    }

    public void OnReceiveSceneRes(SocketConnectEventArgs e) => e.Use<ResourceList>(OnReceiveSceneRes);

    public void OnReceiveSceneRes(ResourceList resList) => GatherMgr.Instance.ParseServerData(resList);

    public void OnSyncSceneGrass(SocketConnectEventArgs e) => e.Use<GrassList>(CutGrassMgr.Instance.ParseServerData);

    public void OnReceiveSceneFurnitureAndBuilding(SocketConnectEventArgs e) => e.Use<FurnitureAndBuildingList>(placed =>
    {
        BuildingBlueprintMgr.Instance.SyncDrawingingList(placed.bluePrintsBuildingList);
        BuildingBlueprintMgr.Instance.ShowAllDrawing();
        FurnitureMgr.Instance.SyncFurnitureOpt(placed.optList);
        FurnitureMgr.Instance.SyncFurnitureList(placed.furnitureList);
        FurnitureItemMgr.Instance.RefreshAllFurnitureItemData();
        BuildingManager.Instance.SyncBuildingList(placed.buildingList);
        FurnitureMgr.Instance.ShowAllFurniture();
        BuildingManager.Instance.ShowAllBuilding();
    });

    public void OnSyncGatherAction(SocketConnectEventArgs e) => e.Use<GatherAction>(OnSyncGatherAction);

    public void OnSyncGatherAction(GatherAction response)
    {
        var unit = Data.GetPlayerUnit((ulong)response.actorId);
        // The client itself shows all of the gathering that the player's own hero does.
        if (unit == Data.myPlayerUnit && GatherMgr.Instance.GetGatherResByGlobalId(response.globalId) is { IsBox: false }) return;
        // While the unit's model is loading, this swing isn't shown. The player sees the next one.
        if (response.action && unit is { CanUseRes: false }) return;
        if (response.action) GatherMgr.Instance.OnStartGatherHandler(unit, response.globalId);
        else GatherMgr.Instance.OnStopGatherHandler(unit, response.globalId);
    }

    public void OnSyncLoot(SocketConnectEventArgs e) => e.Use<loot.LootChange>(DropMgr.Instance.Receive);
    public void OnSyncDropPlan(SocketConnectEventArgs e) => e.Use<loot.DropPlan>(RaidDropMgr.Instance.Receive);
    public void OnSyncSceneHerbs(SocketConnectEventArgs e) => e.Use<ResourceList>(Herbs.Instance.Plant);

    public void OnReceiveCutGrass(SocketConnectEventArgs e) => e.Use<CutGrassResp>(cut =>
    {
        if (Data.GetPlayerUnit((ulong)cut.uid) is not { CanUseRes: true, IsDead: false } unit) return;
        CutGrassMgr.Instance.OnStartCutGrass(unit, cut.grassIdList);
        if (unit.Pid != Data.myId) return;
        if (cut.bagFull) GuiMgr.Instance.bubbleMsgPanel?.AddBillBoardMsg((uint)ServerErrorCode.WEIGHT_NOT_ENOUGH);
        else if (cut.dropList.Count > 0) CoroutineMgr.Instance.StartCoroutine(DelayCutGrassDropTips(DropTipDelay, cut.dropList));
    });

    /// <summary>Tells the player what the hero got from the grass, once the grass has visibly fallen.</summary>
    public IEnumerator DelayCutGrassDropTips(float delayTime, List<ItemSpec> dropItemList)
    {
        yield return new IdleForSeconds(delayTime);
        foreach (var drop in dropItemList)
            if (drop.itemCount > 0) GatherMgr.ShowGain(drop);
    }
}
