using Mox.Network;

namespace Mox.Manager;

public delegate void OnReceiveServerMsgHandler(SocketConnectEventArgs e);

/// <summary>Runs on the main thread what the connection's threads have queued, and keeps the connection alive.</summary>
public sealed partial class NetworkManager : Component
{
    const float PingInterval = 1;

    /// <summary>Seconds without a single byte, after which a line that still seems to stand is dead.</summary>
    const float LongestSilence = 10;

    /// <summary>Begins the log line of a message whose handling failed.</summary>
    const string FaultText = "异常";

    /// <summary>Short bodies travel in arrays with some room.</summary>
    public static bool cacheSmallPacket = true;

    /// <summary>Filled by any thread; the list itself is the lock.</summary>
    public readonly List<Action> m_waitMessageList = [];
    readonly List<Action> m_currentMessageList = [];
    bool hasTaken;
    double lastSinceTime;
    float m_realDeltaTime;

    /// <summary>Seconds since the last ping.</summary>
    float m_timeInvatal;
    float silence;
    int heard;

    public static NetworkManager? Instance { get; private set; }

    /// <summary>Set by the first login; from then on the server hears from this client every second.</summary>
    [NotData] public bool finishLogin { get; set; }

    /// <summary>Seconds of real time since the previous frame, however the game's own time runs.</summary>
    [NotData] public float realDeltaTime { get => m_realDeltaTime; set => m_realDeltaTime = value; }

    public bool HasWaitingMessages
    {
        get { lock (m_waitMessageList) return m_waitMessageList.Count > 0; }
    }

    /// <summary>What has been received comes before anything else in a frame.</summary>
    public override int StepOrder => int.MinValue;

    public override void Awake()
    {
        if (Instance != null) return;
        Instance = this;
        WidgetEvents.AroundClick = HoldUntilAnswered;
        Singletons.OnReset(() => (Instance, WidgetEvents.AroundClick) = (null, null));
    }

    public override void Start()
    {
        InitSeverMsgHandler();
        realDeltaTime = 0;
        lastSinceTime = Clock.RealNow;
    }

    /// <summary>This frame gets what has come until now, and nothing later.</summary>
    public void TakeMessages()
    {
        lock (m_waitMessageList)
        {
            m_currentMessageList.AddRange(m_waitMessageList);
            m_waitMessageList.Clear();
        }
        hasTaken = true;
    }

    public override void FrameStep()
    {
        ClickAgain();
        if (!hasTaken) TakeMessages();
        hasTaken = false;
        foreach (var action in m_currentMessageList)
        {
            try
            {
                action();
            }
            catch (Exception e)
            {
                Log.Error(FaultText, e);
            }
        }
        m_currentMessageList.Clear();
        KeepAlive();
        ShowWaiting();
        SocketEventManage.OnFrame();
    }

    void KeepAlive()
    {
        var now = Clock.RealNow;
        realDeltaTime = (float)(now - lastSinceTime);
        lastSinceTime = now;
        m_timeInvatal += realDeltaTime;
        CloseSilentLine();
        if (m_timeInvatal <= PingInterval || !finishLogin) return;
        m_timeInvatal = 0;
        MoxMain.Instance?.SendPing();
    }

    /// <summary>A line may end without either side hearing of it. Once it is closed, the reconnect does the rest.</summary>
    void CloseSilentLine()
    {
        var client = GameDataMgr.Instance.tcpClient;
        // A long frame is this program's own silence.
        silence += Math.Min(realDeltaTime, PingInterval);
        if (!client.Connected || heard != TCPClient.snTotalRecvCount) silence = 0;
        heard = TCPClient.snTotalRecvCount;
        if (silence < LongestSilence) return;
        LogUtils.Warn("the server has been silent for too long: the line is closed");
        silence = 0;
        client.Disconnect();
    }
}
