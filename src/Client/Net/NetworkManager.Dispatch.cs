using Mox.GUI;
using Mox.Network;

namespace Mox.Manager;

// What happens to one received frame.
partial class NetworkManager
{
    const int LostConnection = 112, LoggedInElsewhere = 115;
    const string NoticeTitle = "1000266";
    internal const string LostConnectionText = "1000280";

    /// <summary>By command id. Sending a request with a handler of its own replaces an entry.</summary>
    public Dictionary<int, OnReceiveServerMsgHandler> m_msgHandlers { get; private set; } = [];

    /// <summary>When the message came that is being handled, or was the last.</summary>
    internal double ArrivedAt { get; private set; }

    public void ProcessSocketMessage(SocketConnectEventArgs e)
    {
        try
        {
            ArrivedAt = e.ArrivedAt;
            EndOutsideVisit((ClientRequestId)e.CmdID);
            ShowStatus(e);
            if (!m_msgHandlers.TryGetValue(e.CmdID, out var handler)) return;
            LogUtils.Debug(handler.Method.Name);
            // Whatever the status is: the handler knows what an error means.
            handler(e);
        }
        catch (Exception error)
        {
            // Logged here rather than by the frame step, which would not know the command.
            Log.Error($"{FaultText} {NameOf(e.CmdID)}", error);
        }
        finally
        {
            SocketEventManage.Remove(e);
        }
    }

    /// <summary>Any answer to these, a refusal too, means that the player is back from the outside screen.</summary>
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
                GameDataMgr.Instance.kickedByOthers = true;
                GuiUtils.ShowLoggedInElsewhere();
                return;
            case LostConnection:
                LogUtils.Error("[NetworkManager] ProcessSocketMessage : lost connected");
                NetworkUtils.ShowLastMessage(NoticeTitle, LostConnectionText, "  ");
                GameDataMgr.Instance.kickedByOthers = true;
                return;
            default:
                // An answer like any other, of which the player is told.
                LogUtils.Warn($"Command Id: {e.CmdID} Error Code: {e.ErrorCode} ({NameOf(e.CmdID)}: {Mox.GUI.BubbleMsg.BubbleMsgPanel.Say((uint)e.ErrorCode)})");
                GuiMgr.Instance.bubbleMsgPanel?.AddBillBoardMsg((uint)e.ErrorCode);
                return;
        }
    }

    static string NameOf(int command) =>
        command < (int)ClientRequestId.CMD_COMMON_CMD_MAX ? $"{(ClientRequestId)command}" : $"{(ServerPushId)command}";
}
