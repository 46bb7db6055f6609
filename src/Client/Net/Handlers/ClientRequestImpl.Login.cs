namespace Mox.Network;

// Handles the answer to the login, which holds the player's whole account.
partial class ClientRequestImpl
{
    /// <summary>Gives each manager its part of the account. The server also sends the account after every reconnect.</summary>
    public void OnReceiveCmdLoginGame(SocketConnectEventArgs e)
    {
        // A refused login carries no account. If its empty body were read as one, all managers would be emptied.
        if (e.IsError)
        {
            Data.OnLoginRefused(e.ErrorCode);
            return;
        }
        if (DataHelper.BytesToObject<LoginResponse>(e) is { gameUid: not 0 } account) LoginSteps(account).Run();
        else LogUtils.Error("OnReceiveCmdLoginGame response is null");
    }

    /// <summary>Gives each manager its part of the account, in the order in which they need each other.</summary>
    internal static NamedSteps LoginSteps(LoginResponse account) => new("login")
    {
        { "client version", () => Data.HasEnteredNewerVersion = account.verLow },
        { "log", () => LogUtils.Debug($"login gameUid: {account.gameUid}") },
        { "root", () => TellRoot(account) },
        { "keep-alive", () => NetworkManager.Instance!.finishLogin = true },
        { "own id", () => PlayerChange.Note(Data.myId = (ulong)account.gameUid) },
        { "download address", () => Data.DownloadURL = account.downloadUrl },
        { "server time", () => Data.SyncTime(account.serverTime) },
        { "profile", () => Data.myProfile = account.profile },
        { "furniture", () => FurnitureMgr.Instance.LoginReceive(account) },
        { "chat furniture", () => FurnitureMgr.Instance.InitCanChatData(account.chatFurnitureId) },
        { "equipment", () => EquipmentMgr.Instance.LoginReceive(account) },
        { "building drawings", () => BuildingBlueprintMgr.Instance.LoginReceive(account) },
        { "heroes", () => HeroMgr.Instance.LoginReceive(account) },
        { "draughts", () => TakeDraughts(account.buffList) },
        { "queues", () => QueueListManage.Instance.LoginReceive(account) },
        { "stored items", () => FurnitureItemMgr.Instance.LoginReceive(account) },
        { "neighbours", () => WorldMapMgr.Instance.AddNeighbor(account.neighborList) },
        { "bag", () => PlayerItemManager.Instance.LoginReceive(account) },
        { "pets", () => PetMgr.Instance.LoginReceive(account) },
        { "shop", () => ShopItemMgr.Instance.LoginReceive(account) },
        { "share reward", () => ShareRewardMgr.Instance.TimeShareRewardTs = account.timeShareRewardTs },
        { "energy", () => TakeEnergy(account.energyInfo) },
        { "waiting panel", Data.ConnectNetOk },
        { "login finished", () => EventConstants.LOGIN_FINISH.Send() },
        { "chat", () => Chat.ChatController.Instance?.HandleLogin(account.chatSession) },
        { "unsent purchase", () => Pay.PayController.Instance?.ReportAfterLogin() },
        { "notifications", () => PushMgr.Instance.CheckLocalPush() },
        { "guide", () => TellStory(account) },
        { "remembered id", () => Data.UpdateCacheUid(account.gameUid) },
        { "support", () => TellSupport(account) },
        { "adverts", () => GUI.GoogleMobileAds.GoogleMobileAdsScript.Instance?.NextFreeTimestamp = account.adsRewardNextTS },
        { "login state", RemoveLoginState },
    };

    static void TellRoot(LoginResponse account)
    {
        MoxMain.Instance.HasEnterGame = true;
        MoxMain.Instance.isAppUpdateFlag = account.appUpdateFlag;
    }

    /// <summary>Updates which potions are still working. Other servers don't know, so there the client's own record stays.</summary>
    static void TakeDraughts(List<BuffInfo> working)
    {
        if (Data.ServerKnowsAdditions) LuaUtils.CallLuaClient("TakeDraughts", working);
    }

    /// <summary>A reply without energy leaves the energy as it is.</summary>
    static void TakeEnergy(EnergyInfo? energy)
    {
        if (energy != null) Data.energyInfo = energy;
    }

    static void TellStory(LoginResponse account)
    {
        // Another server's quests have an unknown meaning, and it couldn't accept or abandon ours. So its NPCs offer none.
        var quests = Data.ServerKnowsAdditions ? account.userQuestList ?? new() : null;
        if (quests != null) QuestJournal.Instance.LoginReceive(quests);
        Controller.GuideController.Instance.OnLogin(account.questId);
        Controller.GuideController.Instance.Take(quests);
    }

    public void OnReceiveQuests(SocketConnectEventArgs e)
    {
        if (e.IsError) return;
        var list = DataHelper.BytesToObject<UserQuestList>(e) ?? new();
        QuestJournal.Instance.Receive(list);
        Controller.GuideController.Instance.Take(list);
    }

    static void TellSupport(LoginResponse account)
    {
        AIhelpService.Instance?.SetUserId(account.gameUid.ToString(CultureInfo.InvariantCulture));
        AIhelpService.Instance?.SetUserName(account.profile?.name ?? "");
    }

    public static void RemoveLoginState() => Prefs.DeleteKey(PlayerPrefsKeyConstants.CANCEL_ENERGY_MANDATORY);
}
