using System.Collections;
using System.Globalization;
using common;
using Mox.GUI;
using Mox.Network;

namespace Mox.Engine;

// Connecting, noticing that the connection is gone, and connecting again.
partial class GameDataMgr
{
    /// <summary>Seconds from one attempt to reconnect to the next, at least.</summary>
    const float CheckInterval = 3;

    /// <summary>A cut line has taken a place from the player, and the next scene brings it back.</summary>
    bool hasLostPlace;

    /// <summary>Before <see cref="Login"/>, so that somebody hears of the connection. The login screen does it.</summary>
    public void SetClientConnect() => tcpClient.SocketConnect = NetworkUtils.SocketConnect;

    public void ClearConnect()
    {
        LogUtils.Debug("ClearConnect");
        tcpClient.Disconnect();
    }

    /// <summary>Drops any connection and starts a new one; the outcome comes later, and the login follows by itself.</summary>
    /// <param name="noTip">Without showing that the player has to wait.</param>
    public void Login(bool noCheckOk, bool noTip)
    {
        ClearConnect();
        // The login brings a scene of its own. One that still loads would ask for its contents first, and take them along when it goes.
        MoxMain.Instance?.GiveUpLoading();
        kickedByOthers = false;
        // Until this attempt has ended, there is no other.
        CheckNetwork = false;
        PauseGame(false);
        ClearCheckNetCallBack();
        if (!noTip) EventConstants.SHOW_WAITING_PANEL.Send("正在重连中...");
        tcpClient.Connect(loginIP ?? "", loginPort);
    }

    public void ClearCheckNetCallBack()
    {
        TimerMgr.Instance.Cancel(checkDelayId);
        checkDelayId = 0;
    }

    /// <summary>After a login. It also ends a reconnect.</summary>
    public void ConnectNetOk()
    {
        EventConstants.HIDE_WAITING_PANEL.Send();
        if (!IsReconnect) return;
        LogUtils.Debug("Reconnect OK!!!");
        IsReconnect = false;
    }

    /// <summary>True once after a reconnect, for the scene that it brings back. A login that took several tries is an arrival like any other.</summary>
    internal bool TakeReconnected()
    {
        var was = hasLostPlace;
        hasLostPlace = false;
        return was;
    }

    /// <summary>A step of every frame: tries again at most every few seconds, and only after the last attempt has ended.</summary>
    internal void ReconnectWhenLost()
    {
        if (tcpClient.Connected || kickedByOthers || !CheckNetwork || Clock.RealNow - CheckNetworkTime <= CheckInterval) return;
        // A message that still waits may say that another login has taken over.
        if (NetworkManager.Instance is { HasWaitingMessages: true }) return;
        CheckNetworkTime = (float)Clock.RealNow;
        if (!isReconnect) CheckNet(false);
        else CheckNet((object)false);
    }

    public void CheckNet(bool notip)
    {
        LogUtils.Debug("Disconnected, checking network!!!");
        if (!isReconnect)
        {
            isReconnect = true;
            // At the login screen there is nothing to empty, and the screen stays.
            if (MoxMain.Instance.HasEnterGame)
            {
                hasLostPlace = true;
                beforeReconnect();
                if (!notip) GuiUtils.ShowNotice(NetworkManager.LostConnectionText);
            }
        }
        Login(false, notip);
    }

    /// <summary>Gives up after some tries and asks the player.</summary>
    public void CheckNet(object notip)
    {
        connectCounts++;
        LogUtils.Debug("CheckNet!!!!!!!!!!!!!", checkDelayId, "connectCounts", connectCounts, reconnetCountMax, "notip", notip,
            "GameDataMgr.Instance.connectCounts", connectCounts, Clock.Time);
        if (connectCounts < reconnetCountMax) Login(false, (bool)notip);
        else
        {
            connectCounts = 0;
            CheckNetwork = false;
            EventConstants.HIDE_WAITING_PANEL.Send();
            GuiUtils.ShowReconnectMessage();
        }
        checkDelayId = 0;
    }

    public bool CheckReconnectStateAndShowTip()
    {
        if (IsReconnect) GuiUtils.ShowReconnectMessage();
        return IsReconnect;
    }

    /// <summary>Empties the scene: the server sends all of it again.</summary>
    public void beforeReconnect()
    {
        LogUtils.Debug("beforeReconnect, clear players, gathers, furnitures");
        Emptying().Run();
    }

    NamedSteps Emptying() => new("before reconnect")
    {
        { "what he does", Doing.Stop },
        { "scripts", () => LuaUtils.CallLuaClient("LosePlace") },
        { "casting", SingManager.Instance.CancelCasting },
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
            CollisionManager.Instance.RemoveMoveUnit(unit.Pid);
            playerUnits.RemoveUnit(unit.Pid);
            unit.DestroyUnit(true);
        }
    }

    /// <summary>At home the server keeps where the units stand.</summary>
    public void SyncUnitsPosBeforeSwitch()
    {
        var units = playerUnits.GetUnits();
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

    /// <summary>The player leaves his account, whether or not the server can be reached.</summary>
    public void LogOut()
    {
        SaveProperty();
        ClearConnect();
        // Nothing that is still on its way is to bring him back. The login screen listens again.
        tcpClient.SocketConnect = null;
        IsReconnect = hasLostPlace = false;
        connectCounts = 0;
        EventConstants.HIDE_WAITING_PANEL.Send();
        ClearMyPlayer();
        ClearGameDataLogout();
        CoroutineMgr.Instance.StartCoroutine(LoadLogin());
    }

    /// <summary>Back to the login screen.</summary>
    public IEnumerator LoadLogin()
    {
        CheckNetwork = false;
        LogUtils.Debug("LoadLogin");
        MoxMain.Instance.GiveUpLoading();
        ResourceMgr.Instance.ClearCache();
        ClearGameData();
        // While the interface still stands: the map takes its names and markers out of it.
        WorldMapMgr.Instance.OnSwitchScene();
        GuiMgr.panelCache.HidePanels();
        Scenes.Find("UIRoot")?.DestroyNow();
        // It brings the interface's new root, below which the login screen is to hang.
        yield return ResourceMgr.Instance.LoadScene("Main");
        LuaUtils.CallLuaClient("LogOut");
        yield return CoroutineMgr.Instance.StartCoroutine(LoadingUtils.LoadLogin());
    }

    public void EnterGame(int errorId, uint uid, ulong pid, TokenInfo token) { }
}
