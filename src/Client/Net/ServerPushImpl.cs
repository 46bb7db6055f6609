using common;
using response;

namespace Mox.Network;

/// <summary>
/// Takes what the server sends on its own. Handlers of a record serve local results as well: where the client resolves fights itself,
/// it hands them the records that the server would have sent. Main thread.
/// </summary>
public sealed partial class ServerPushImpl
{
    public void OnReceiveCmdRefreshGold(SocketConnectEventArgs e) => e.Use<UserGoldResp>(GameDataMgr.Instance.UpdateUserGold);

    public void OnReceiveEnergy(SocketConnectEventArgs e) => e.Use<EnergyInfo>(energy =>
    {
        if (GameDataMgr.Instance.energyInfo is { actionEnergy: >= 0 } old && energy.actionEnergy - old.actionEnergy > 1)
            GuiUtils.ShowNotice("1000876", energy.actionEnergy - old.CurEnergy);
        GameDataMgr.Instance.energyInfo = energy;
        PushMgr.Instance.CheckEnergyPush();
    });

    public void OnReceiveChangeNameInfo(SocketConnectEventArgs e) => e.Use<BoolInfo>(free => GameDataMgr.Instance.canChangeNameFree = free.value);

    public void OnReceiveBlueprintPointUpdate(SocketConnectEventArgs e) => e.Use<IntInfo>(points =>
    {
        if (GameDataMgr.Instance.myProfile is not { } profile) return;
        profile.bluePrintPoint = points.value;
        EventConstants.PLAYER_BLUEPRINTS_CHANGE.Send();
    });

    public void OnReceiveMainHeroOrPetUpdate(SocketConnectEventArgs e) => e.Use<MainHeroAndPet>(main =>
    {
        if (GameDataMgr.Instance.myProfile is not { } profile) return;
        profile.mainHeroId = main.heroId;
        profile.mainPetId = main.petId;
    });

    public void OnRecOnReceivTutorialEnergyeive(SocketConnectEventArgs e) => e.Use<IntInfo>(time => GameDataMgr.Instance.OnReceivTutorialEnergy(time.value));

    /// <summary>When the server goes down for maintenance; below -1 it stays up after all.</summary>
    public void OnShutdownNoticeRefresh(SocketConnectEventArgs e) => e.Use<IntInfo>(notice =>
    {
        if (Mox.GUI.GuiMgr.Instance.bubbleMsgPanel is { } bubbles) bubbles.RegisterShutdownNotice(notice.value, false);
        else GameDataMgr.Instance.targetShutdownNoticeTime = notice.value;
    });

    public void OnReceiveQueueInfo(SocketConnectEventArgs e) => e.Use<UserQueueResp>(queue =>
    {
        if (queue.pushState == 1) QueueListManage.Instance.UpdateAddQueue(queue);
    });

    /// <summary>A text by its number.</summary>
    public void OnReceiveMessageTip(SocketConnectEventArgs e) => e.Use<IntInfo>(text => GuiUtils.ShowNotice($"{text.value}"));

    public void OnReceiveAccountBindInfo(SocketConnectEventArgs e) => e.Use<PlatformBindInfoList>(_ => { /* TODO AccountManager.OnReceiveLogin(platformBindInfo) */ });

    public void OnReceiveWorldMove(SocketConnectEventArgs e) => e.Use<WorldMoveResp>(WorldMapMgr.Instance.HandleWorldMovePush);
    public void OnReceiveOtherWorldMove(SocketConnectEventArgs e) => e.Use<OtherWorldMoveResp>(others => WorldMapMgr.Instance.HandleOtherWorldMoveLinePush(others.move));
    public void OnReceiveRaidTiming(SocketConnectEventArgs e) => e.Use<TimerList>(raids => WorldMapMgr.Instance.HandleRaidTimingList(raids.timer));
    public void OnReceiveWorldInfo(SocketConnectEventArgs e) => e.Use<SyncWorldInfo>(world => WorldMapMgr.Instance.HandleWorldInfoPush(world.timingRaid));
    public void OnReceiveAllVehicleId(SocketConnectEventArgs e) => e.Use<IntArrayInfo>(vehicles => WorldMapMgr.Instance.RefreshOwnVehicleList(vehicles.array));
}
