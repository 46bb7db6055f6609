/*
 * Passes the server's answers about furniture, buildings and blueprints to the managers that keep
 * them. Use reads the body as the named message type and hands it to the manager's method. What
 * happens on a refusal differs by handler: some drop it, some log it through LogsError, and those
 * for placing also tell the manager, so that it can give up the pending piece. The handlers keep
 * no state themselves.
 */
namespace Mox.Network;

// Handles the server's answers to requests about furniture, buildings and their blueprints.
partial class ClientRequestImpl
{
    /// <summary>
    /// Looked up again at each use, so no handler holds on to an old instance.
    /// </summary>
    static FurnitureMgr Furnishing => FurnitureMgr.Instance;

    public void OnReceiveCmdPlaceFurniture(SocketConnectEventArgs e)
    {
        if (e.IsError) Furnishing.PlaceRefused();
        else e.Use<UserFurniture>(Furnishing.HandlePlaceCmd);
    }

    public void OnReceiveCmdTakeFurniture(SocketConnectEventArgs e)
    {
        if (!e.IsError) e.Use<IntInfo>(id => Furnishing.HandleTakeCmd(id.value));
    }

    public void OnReceiveCmdWorkbenchAct(SocketConnectEventArgs e)
    {
        if (!e.IsError) e.Use<UserFurniture>(Furnishing.HandleWorkbenchCmd);
    }

    public void OnReceiveCmdUpgradeFurniture(SocketConnectEventArgs e)
    {
        if (!e.IsError) e.Use<UserFurniture>(Furnishing.UpgradeFurniture);
    }

    public void OnReceiveUpdateUserFurnitureOpt(SocketConnectEventArgs e)
    {
        // LogsError both tests and logs, so a refusal leaves a line in the log and the options
        // stay as they were.
        if (!LogsError(e)) e.Use<UserFurnitureOpt>(opt => Furnishing.UpdateFurnitureOpt(opt, notify: true));
    }

    public void OnReceivePlaceBuilding(SocketConnectEventArgs e)
    {
        // PlaceRefused returns the piece that was refused, or null. Build mode is told to forget a
        // piece only if there is one.
        if (!e.IsError) e.Use<PlayerBuilding>(BuildingManager.Instance.PlaceBuildingReponse);
        else if (BuildingManager.Instance.PlaceRefused() is { } piece) BuildModeMgr.Instance.Forget(piece);
    }

    /// <summary>A refused request is answered with building 0, which doesn't exist.</summary>
    public void OnReceiveRetrieveBuilding(SocketConnectEventArgs e) =>
        e.Use<IntInfo>(building => BuildingManager.Instance.RetrieveBuildingResponse(building.value));

    /// <summary>When the server refuses, the answer contains no piece.</summary>
    public void OnReceiveHelpBuild(SocketConnectEventArgs e) => e.Use<PlayerBuilding>(BuildingManager.Instance.BuiltByGuest);

    public void OnReceiveUpgradeBuilding(SocketConnectEventArgs e) =>
        e.Use<PlayerBuilding>(BuildingManager.Instance.UpgradeBuildingResponse);

    public void OnReceivePlaceBuildingBlueprint(SocketConnectEventArgs e)
    {
        if (!LogsError(e)) e.Use<PlayerBluePrintsBuilding>(BuildingBlueprintMgr.Instance.HandlePlaceCmd);
        else
        {
            // A refused blueprint concerns two managers: the one for blueprints is told first,
            // then build mode is cancelled. Neither gets anything from the answer.
            BuildingBlueprintMgr.Instance.PlaceRefused();
            BuildModeMgr.Instance.CancelBuildByError();
        }
    }

    public void OnReceivePlaceBlueprintBuildingRetrieve(SocketConnectEventArgs e)
    {
        if (!e.IsError) e.Use<IntInfo>(id => BuildingBlueprintMgr.Instance.HandleTakeCmd(id.value));
    }

    public void OnReceiveBlueprintBuildingInfo(SocketConnectEventArgs e)
    {
        if (!LogsError(e)) e.Use<PlayerBluePrintsBuilding>(BuildingBlueprintMgr.Instance.UpdateBlueprintBuildingInfo);
    }

    public void OnReceiveBlueprintBuilddingRemove(SocketConnectEventArgs e)
    {
        if (!LogsError(e)) e.Use<IntInfo>(id => BuildingBlueprintMgr.Instance.RemoveBlueprintBuildingInfo(id.value));
    }

    public void OnReceiveCmdBluePrintOpt(SocketConnectEventArgs e) => e.Use<UserBluePrintsResp>(answer =>
    {
        // This test is inside the lambda, so the body has been read by now. It keeps a refusal
        // from changing blueprints, and from being logged below as an unknown actionType.
        if (e.IsError) return;
        switch (answer.actionType)
        {
            case 1: HeroMgr.Instance.UnlockBluePrintHandle(answer.bluePrintsIdList); break;
            case 3: HeroMgr.Instance.ResetBluePrintHandle(answer.bluePrintsIdList); break;
            case 4: HeroMgr.Instance.OnAutoEquipTips(answer.bluePrintsIdList); break;
            default:
                LogUtils.Error($"[ClientRequestImpl] OnReceiveCmdBluePrintOpt actionType error : {answer.actionType}");
                break;
        }
    });

    /// <summary>Tells the player of a reward from the guide. If his bag was full when he asked for it, the server sends it once there is room.</summary>
    public void OnReceiveGuideReward(SocketConnectEventArgs e)
    {
        // A refusal is always reported. A success counts only while ServerKnowsAdditions is set;
        // otherwise the answer is dropped unread.
        if (e.IsError) Controller.GuideController.Instance.OnRewardRefused();
        else if (Data.ServerKnowsAdditions) e.Use<IntInfo>(step => Controller.GuideController.Instance.TellOfReward(step.value));
    }

    /// <summary>Whether the server has refused the request. Logs it if so.</summary>
    static bool LogsError(SocketConnectEventArgs e)
    {
        // Each call logs again, so a handler should ask once per answer and branch on the result.
        if (e.IsError) LogUtils.Error($"the server has refused {(ClientRequestId)e.CmdID} (error {e.ErrorCode})");
        return e.IsError;
    }
}
