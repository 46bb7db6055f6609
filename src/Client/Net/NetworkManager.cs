namespace Mox.Manager;

public delegate void OnReceiveServerMsgHandler(SocketConnectEventArgs e);

/// <summary>Handles received messages on the main thread, and keeps the connection alive.</summary>
public sealed partial class NetworkManager : Component
{
    const float PingInterval = 1;

    /// <summary>After this many seconds without a single byte, a connection counts as dead even if it seems to be open.</summary>
    const float LongestSilence = 10;

    /// <summary>Whether the body of a short message is copied into an array that is longer than needed.</summary>
    public static bool cacheSmallPacket = true;

    /// <summary>Received messages that wait for the next frame. Any thread may add one, and has to lock the list for that.</summary>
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

    /// <summary>Whether a login has succeeded on this connection. From then on the client sends a ping every second.</summary>
    [NotData] public bool finishLogin { get; set; }

    /// <summary>Seconds of real time since the last frame, whatever the game's own time does.</summary>
    [NotData] public float realDeltaTime { get => m_realDeltaTime; set => m_realDeltaTime = value; }

    public bool HasWaitingMessages
    {
        get { lock (m_waitMessageList) return m_waitMessageList.Count > 0; }
    }

    /// <summary>Received messages are handled before anything else in a frame.</summary>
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

    /// <summary>Takes the messages that have arrived so far. Later ones wait for the next frame.</summary>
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
        RunKeptClicks();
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
                Log.Error("handling a message failed", e);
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
        CloseSilentConnection();
        if (m_timeInvatal <= PingInterval || !finishLogin) return;
        m_timeInvatal = 0;
        MoxMain.Instance?.SendPing();
    }

    /// <summary>
    /// Closes a connection if the server usually answers pings but has been silent for too long. Such a connection may be dead without either side
    /// noticing. Once it is closed, the game reconnects by itself.
    /// </summary>
    void CloseSilentConnection()
    {
        var client = Data.tcpClient;
        // A long frame counts as one second at most: the client was busy and read nothing, so the server need not have been silent.
        silence += Math.Min(realDeltaTime, PingInterval);
        if (!client.Connected || !Data.ServerKnowsAdditions || heard != TCPClient.snTotalRecvCount) silence = 0;
        heard = TCPClient.snTotalRecvCount;
        if (silence < LongestSilence) return;
        LogUtils.Warn("the server has been silent for too long: closing the connection");
        silence = 0;
        client.Disconnect();
    }
}
