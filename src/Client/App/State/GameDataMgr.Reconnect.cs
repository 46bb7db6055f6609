using Mox.GUI.BubbleMsg;

namespace Mox.Engine;

// Connects to the server, notices when the connection is lost, and connects again.
partial class GameDataMgr
{
    /// <summary>The least number of seconds between two attempts to reconnect.</summary>
    const float CheckInterval = 3;

    const string Connecting = "1009001", TakeoverText = "1009022", RefusedText = "1009023";

    /// <summary>Whether a lost connection has taken the player out of a place. The next scene returns him to it.</summary>
    internal bool HasLostPlace { get; private set; }

    /// <summary>Directs the connection's events to the game. The login screen calls this before <see cref="Login"/>.</summary>
    public void SetClientConnect() => tcpClient.SocketConnect = NetworkUtils.SocketConnect;

    public void ClearConnect()
    {
        LogUtils.Debug("ClearConnect");
        tcpClient.Disconnect();
    }

    /// <summary>Drops any connection and starts a new one. The result comes later, and the login then follows by itself.</summary>
    /// <param name="noTip">Whether to hide the sign that tells the player to wait.</param>
    public void Login(bool noCheckOk, bool noTip)
    {
        ClearConnect();
        // The login brings a new scene. A scene still being loaded would use up the new one's content, and lose it when it is removed.
        MoxMain.Instance?.GiveUpLoading();
        kickedByOthers = false;
        // No other attempt may begin during this one.
        CheckNetwork = false;
        PauseGame(false);
        ClearCheckNetCallBack();
        if (!noTip) EventConstants.SHOW_WAITING_PANEL.Send(Language.LanguageString.GetLang(Connecting));
        // Logging out removes this handler, and scripts may have set it only once.
        tcpClient.SocketConnect ??= NetworkUtils.SocketConnect;
        tcpClient.Connect(loginIP ?? "", loginPort);
    }

    public void ClearCheckNetCallBack()
    {
        TimerMgr.Instance.Cancel(checkDelayId);
        checkDelayId = 0;
    }

    /// <summary>
    /// Disconnects because nobody is playing. The hero's place is emptied at once, since anything that happened there without the server would be
    /// lost.
    /// </summary>
    internal void Disconnect()
    {
        ClearConnect();
        LosePlace(noTip: true);
    }

    /// <summary>Called after a login, which also ends a reconnect.</summary>
    public void ConnectNetOk()
    {
        if (IsReconnect) LogUtils.Debug("Reconnect OK!!!");
        EndReconnect();
    }

    void EndReconnect()
    {
        EventConstants.HIDE_WAITING_PANEL.Send();
        connectCounts = 0;
        IsReconnect = false;
    }

    /// <summary>
    /// Returns true once after a reconnect, for the scene that brings the player back to his place. A first login that took several attempts doesn't
    /// count.
    /// </summary>
    internal bool TakeReconnected()
    {
        var was = HasLostPlace;
        HasLostPlace = false;
        return was;
    }

    /// <summary>
    /// Call this in every frame. Tries to reconnect every few seconds at most, and only after the last attempt has ended. After several failures it
    /// asks the player what to do, and keeps trying behind that question.
    /// </summary>
    internal void ReconnectWhenLost()
    {
        if (tcpClient.Connected || kickedByOthers || !CheckNetwork) return;
        // A message that is still waiting may say that another login has taken over the account.
        if (NetworkManager.Instance is { HasWaitingMessages: true }) return;
        // Anything the hero did from now on, without the server, would be lost.
        LosePlace(noTip: false);
        if (Clock.RealNow - CheckNetworkTime <= CheckInterval) return;
        CheckNetworkTime = Clock.RealNow;
        if (connectCounts++ == reconnetCountMax) GuiUtils.ShowReconnectMessage();
        CheckNet(notip: connectCounts > reconnetCountMax);
    }

    public void CheckNet(bool notip)
    {
        LogUtils.Debug("Disconnected, checking network!!!");
        isReconnect = true;
        LosePlace(notip);
        Login(false, notip);
    }

    /// <summary>Call this when the server has ended or refused this login. The game then doesn't reconnect until the player asks for it.</summary>
    internal void EndLogin()
    {
        kickedByOthers = true;
        LosePlace(noTip: true);
        ClearConnect();
        EndReconnect();
    }

    /// <summary>
    /// At the login screen, the player can try again with the remembered number. A player who was already in a place is asked whether to reconnect.
    /// </summary>
    internal void OnLoginRefused(int code)
    {
        // If another login has taken over the account, the player has already been told.
        if (kickedByOthers) return;
        EndLogin();
        LoginUid = 0;
        InitLoginUid();
        var why = BubbleMsgPanel.Say((uint)code) ?? Language.LanguageString.GetLang(RefusedText, [code]);
        if (HasLostPlace) GuiUtils.AskToReconnect(why);
        else GuiMgr.Instance.bubbleMsgPanel?.LuaAddBillBoardMsg(why);
    }

    /// <summary>Empties the place. The next login brings the player back to it. Does nothing at the login screen.</summary>
    void LosePlace(bool noTip)
    {
        if (HasLostPlace || !MoxMain.Instance.HasEnterGame) return;
        HasLostPlace = true;
        beforeReconnect();
        if (!noTip) GuiUtils.ShowNotice(NetworkManager.LostConnectionText);
    }

    /// <summary>
    /// Call this when this program has taken over the server because the program that ran it has ended. Once the player sees his place again, he is
    /// told why it was reloaded.
    /// </summary>
    internal void NoteTakeover()
    {
        if (MoxMain.Instance is { HasEnterGame: true }) MessageManager.AddMessageListener(EventConstants.PLAYER_AND_SCENE_LOADED, TellOfTakeover);
    }

    static void TellOfTakeover(Message loaded)
    {
        MessageManager.RemoveMessageListener(EventConstants.PLAYER_AND_SCENE_LOADED, TellOfTakeover);
        GuiUtils.ShowNews(TakeoverText);
    }

    /// <summary>For scripts: tries to reconnect. After several attempts it asks the player instead.</summary>
    public void CheckNet(object notip)
    {
        connectCounts++;
        LogUtils.Debug("CheckNet!!!!!!!!!!!!!", checkDelayId, "connectCounts", connectCounts, reconnetCountMax, "notip", notip,
            "GameDataMgr.Instance.connectCounts", connectCounts, Clock.Time);
        if (connectCounts < reconnetCountMax) Login(false, (bool)notip);
        else
        {
            connectCounts = 0;
            GuiUtils.ShowReconnectMessage();
        }
        checkDelayId = 0;
    }

    public bool CheckReconnectStateAndShowTip()
    {
        if (IsReconnect) GuiUtils.ShowReconnectMessage();
        return IsReconnect;
    }

    /// <summary>Empties the scene, since the server sends all of it again after the reconnect.</summary>
    public void beforeReconnect()
    {
        LogUtils.Debug("beforeReconnect, clear players, gathers, furnitures");
        Emptying().Run();
    }

    NamedSteps Emptying() => new("before reconnect")
    {
        { "what he does", Interruption.Begin },
        { "scripts", () => LuaUtils.CallLuaClient("LosePlace") },
        { "unit positions", SyncUnitsPosBeforeSwitch },
        { "other units", DestroyOtherUnits },
        { "build mode", () => Build.BuildModeMgr.Instance.SwitchScene() },
        { "furniture and buildings", () => FurnitureAndBuildingMgr.Instance.RemoveFromMap() },
        { "gathers", () => GatherMgr.Instance.RemoveFromMap() },
        { "grass", () => CutGrassMgr.Instance.RemoveFromMap() },
        { "screen panel", PanelManager.CloseScreenPanel },
    };

    public void DestroyOtherUnits()
    {
        var units = playerUnits.GetUnits();
        for (var i = units.Count - 1; i >= 0; i--)
        {
            var unit = units[i];
            if (unit.Pid == myId) continue;
            playerUnits.RemoveUnit(unit.Pid);
            unit.DestroyUnit(true);
        }
    }

    double nextShow;

    /// <summary>Call this in every frame. It shows guests at the player's home where this client moves the creatures there.</summary>
    internal void ShowUnitsToGuests()
    {
        if (!HasGuests || Clock.Time < nextShow) return;
        nextShow = Clock.Time + GameConfig.ServerPushInterval;
        TellPlaces([.. playerUnits.GetUnits().Where(unit => unit.Pid != myId)]);
    }

    /// <summary>Tells the server where the units are. It stores these positions only for the home.</summary>
    public void SyncUnitsPosBeforeSwitch() => TellPlaces(playerUnits.GetUnits());

    void TellPlaces(List<Unit> units)
    {
        if (CurrentRaidId != RaidConfig.Home || units.Count == 0) return;
        var places = new PosInfoArray();
        foreach (var unit in units)
        {
            if (unit.IsDead) continue;
            var at = unit.LocalPosition;
            var text = string.Create(CultureInfo.InvariantCulture, $"{at.X:G7},{at.Y:G7},{at.Z:G7}");
            places.array.Add(new PosInfo { unitId = (long)unit.Pid, pos = text });
        }
        SendData(places, ClientRequestId.CHANGE_POS);
    }

    /// <summary>Logs the player out, whether or not the server can be reached.</summary>
    public void LogOut()
    {
        SaveProperty();
        ClearConnect();
        // An attempt to connect that is still under way must not log the player in again. The next login sets this handler again.
        tcpClient.SocketConnect = null;
        HasLostPlace = false;
        EndReconnect();
        MessageManager.RemoveMessageListener(EventConstants.PLAYER_AND_SCENE_LOADED, TellOfTakeover);
        ClearMyPlayer();
        ClearGameDataLogout();
        CoroutineMgr.Instance.StartCoroutine(LoadLogin());
    }

    public IEnumerator LoadLogin()
    {
        CheckNetwork = false;
        LogUtils.Debug("LoadLogin");
        MoxMain.Instance.GiveUpLoading();
        ResourceMgr.Instance.ClearCache();
        ClearGameData();
        // The world map is cleared before the interface, since it has to remove its names and markers from there.
        WorldMapMgr.Instance.OnSwitchScene();
        GuiMgr.panelCache.HidePanels();
        Scenes.Find("UIRoot")?.DestroyNow();
        // The scene "Main" has the root object of the interface, which the login screen is part of.
        yield return ResourceMgr.Instance.LoadScene("Main");
        LuaUtils.CallLuaClient("LogOut");
        yield return CoroutineMgr.Instance.StartCoroutine(LoadingUtils.LoadLogin());
    }

    public void EnterGame(int errorId, uint uid, ulong pid, TokenInfo token) { }
}
