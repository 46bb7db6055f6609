namespace Mox.Manager;

// Handles one received message.
partial class NetworkManager
{
    const int LostConnection = 112, LoggedInElsewhere = 115;
    const string NoticeTitle = "1000266";
    internal const string LostConnectionText = "1000280";

    /// <summary>The handlers by command id. A request that is sent with a handler of its own replaces the entry.</summary>
    public Dictionary<int, OnReceiveServerMsgHandler> m_msgHandlers { get; private set; } = [];

    /// <summary>When the message being handled arrived. Between messages, when the last one did.</summary>
    internal double ArrivedAt { get; private set; }

    public void ProcessSocketMessage(SocketConnectEventArgs e)
    {
        try
        {
            ArrivedAt = e.ArrivedAt;
            EndOutsideVisit((ClientRequestId)e.CmdID);
            ShowStatus(e);
            if (IsAnswer(e.CmdID)) OnAnswered();
            if (!m_msgHandlers.TryGetValue(e.CmdID, out var handler)) return;
            LogUtils.Debug(handler.Method.Name);
            // The handler is called even when the server has refused the request, since the handler may have to undo something.
            handler(e);
        }
        catch (Exception error)
        {
            // The error is logged here, where the message's command is still known.
            Log.Error($"handling {NameOf(e.CmdID)} failed", error);
        }
        finally
        {
            SocketEventManage.Remove(e);
        }
    }

    /// <summary>Any answer to these requests, even a refusal, means that the player is back from the outside screen.</summary>
    static void EndOutsideVisit(ClientRequestId command)
    {
        if (command is not (ClientRequestId.BIND_PLATFORMM or ClientRequestId.UNBIND_PLATFORMM or ClientRequestId.SWITCH_ACCOUNT or ClientRequestId.PAYMENT_ANDROID)) return;
        LogUtils.Debug($"{command} ends the binding");
        AccountManager.Instance.m_IsBinding = false;
    }

    void ShowStatus(SocketConnectEventArgs e)
    {
        wasRefused |= e.ErrorCode > 0;
        switch (e.ErrorCode)
        {
            case <= 0: return;
            case LoggedInElsewhere:
                Data.EndLogin();
                GuiUtils.ShowLoggedInElsewhere();
                return;
            case LostConnection:
                LogUtils.Error("[NetworkManager] ProcessSocketMessage : lost connected");
                Data.EndLogin();
                NetworkUtils.ShowLastMessage(NoticeTitle, LostConnectionText, "  ");
                return;
            default:
                // The request was refused. The player is told why, and the game goes on.
                LogUtils.Warn($"Command Id: {e.CmdID} Error Code: {e.ErrorCode} ({NameOf(e.CmdID)}: {Mox.GUI.BubbleMsg.BubbleMsgPanel.Say((uint)e.ErrorCode)})");
                GuiMgr.Instance.bubbleMsgPanel?.AddBillBoardMsg((uint)e.ErrorCode);
                return;
        }
    }

    static string NameOf(int command) =>
        command < (int)ClientRequestId.CMD_COMMON_CMD_MAX ? $"{(ClientRequestId)command}" : $"{(ServerPushId)command}";
}
