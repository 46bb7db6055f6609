namespace Mox.Network;

/// <summary>
/// Handles what the server sends without being asked. The client calls some of these handlers itself, for fights that it resolves without the server.
/// Runs on the main thread.
/// </summary>
public sealed partial class ServerPushImpl
{
    const string EnergyGainText = "1000876";

    /// <summary>The state in which a pushed job has changed. The client ignores all other states.</summary>
    const int QueueChanged = 1;

    public void OnReceiveCmdRefreshGold(SocketConnectEventArgs e) => e.Use<UserGoldResp>(Data.UpdateUserGold);

    public void OnReceiveEnergy(SocketConnectEventArgs e) => e.Use<EnergyInfo>(energy =>
    {
        // The player is told of new energy only if it is more than a point, and more than the client has counted by itself.
        if (Data.energyInfo is { actionEnergy: >= 0 } old && energy.actionEnergy > Math.Max(old.actionEnergy + 1, old.CurEnergy))
            GuiUtils.ShowNews(EnergyGainText, energy.actionEnergy - old.CurEnergy);
        Data.energyInfo = energy;
        PushMgr.Instance.CheckEnergyPush();
    });

    public void OnReceiveChangeNameInfo(SocketConnectEventArgs e) => e.Use<BoolInfo>(free => Data.canChangeNameFree = free.value);

    public void OnReceiveBlueprintPointUpdate(SocketConnectEventArgs e) => e.Use<IntInfo>(points =>
    {
        if (Data.myProfile is not { } profile) return;
        profile.bluePrintPoint = points.value;
        EventConstants.PLAYER_BLUEPRINTS_CHANGE.Send();
    });

    public void OnReceiveMainHeroOrPetUpdate(SocketConnectEventArgs e) => e.Use<MainHeroAndPet>(main =>
    {
        if (Data.myProfile is not { } profile) return;
        profile.mainHeroId = main.heroId;
        profile.mainPetId = main.petId;
        PetMgr.Instance.ChangePet();
        EventConstants.MESSAGE_PET_REFRESH_PET_INFO.Send();
    });

    public void OnRecOnReceivTutorialEnergyeive(SocketConnectEventArgs e) =>
        e.Use<IntInfo>(time => Data.OnReceivTutorialEnergy(time.value));

    /// <summary>Receives when the server goes down for maintenance, or a number below -1 if the maintenance is cancelled.</summary>
    public void OnShutdownNoticeRefresh(SocketConnectEventArgs e) => e.Use<IntInfo>(notice =>
    {
        if (GuiMgr.Instance.bubbleMsgPanel is { } bubbles) bubbles.RegisterShutdownNotice(notice.value, false);
        else Data.targetShutdownNoticeTime = notice.value;
    });

    public void OnSaveWasDamaged(SocketConnectEventArgs e) => e.Use<SaveDamage>(damage => Data.TellOfDamage(damage.file, damage.since));

    public void OnReceiveQueueInfo(SocketConnectEventArgs e) => e.Use<UserQueueResp>(queue =>
    {
        if (queue.pushState == QueueChanged) QueueListManage.Instance.UpdateAddQueue(queue);
    });

    /// <summary>Shows one of the game's texts; the server sends only its number.</summary>
    public void OnReceiveMessageTip(SocketConnectEventArgs e) => e.Use<IntInfo>(text =>
    {
        // A loading screen would hide the message, so it goes to the news.
        if (PanelManager.IsLoadingShown) GuiUtils.ShowNews($"{text.value}");
        else GuiUtils.ShowNotice($"{text.value}");
    });

    public void OnReceiveAccountBindInfo(SocketConnectEventArgs e) =>
        e.Use<PlatformBindInfoList>(bound => AccountManager.Instance.OnReceiveLogin(bound.platformBindInfo));

    public void OnReceiveWorldMove(SocketConnectEventArgs e) => e.Use<WorldMoveResp>(WorldMapMgr.Instance.HandleWorldMovePush);

    public void OnReceiveOtherWorldMove(SocketConnectEventArgs e) =>
        e.Use<OtherWorldMoveResp>(others => WorldMapMgr.Instance.HandleOtherWorldMoveLinePush(others.move));

    public void OnReceiveRaidTiming(SocketConnectEventArgs e) =>
        e.Use<TimerList>(raids => WorldMapMgr.Instance.HandleRaidTimingList(raids.timer));

    public void OnReceiveWorldInfo(SocketConnectEventArgs e) =>
        e.Use<SyncWorldInfo>(world => WorldMapMgr.Instance.HandleWorldInfoPush(world.timingRaid));

    public void OnReceiveAllVehicleId(SocketConnectEventArgs e) =>
        e.Use<IntArrayInfo>(vehicles => WorldMapMgr.Instance.RefreshOwnVehicleList(vehicles.array));
}
