namespace Mox.Engine;

// Which account logs in, from which machine, and the state of the connection.
partial class GameDataMgr
{
    public string? loginIP;
    public int loginPort;
    public string DownloadURL = "";
    public long LoginUid;
    public string? _pf;

    // What the login tells the server about this machine.
    public string deviceId = Device.Instance.GetDeviceId();
    public string appVersion = Device.Instance.GetAppVersion();
    public string packageName = Device.Instance.GetPackageName();
    public string phoneMode = Device.Instance.GetPhoneMode();
    public string phoneVersion = Device.Instance.GetPhoneVersion();
    public string country = Device.Instance.GetCountry();
    public int phoneWidth = Device.Instance.GetPhoneWidth();
    public int phoneHeight = Device.Instance.GetPhoneHeight();

    /// <summary>Whether the last attempt to connect has ended, so that a new one may start.</summary>
    public bool checkNetwork;
    public bool isReconnect;
    /// <summary>
    /// Whether the server has refused the login or ended it for good, for example because the account has logged in elsewhere. The game then doesn't
    /// reconnect by itself.
    /// </summary>
    public bool kickedByOthers;
    public double checkNetworkTime;
    public uint reconnetCountMax = reconnetMax, connectCounts;
    public ulong checkDelayId;

    public bool CheckNetwork { get => checkNetwork; set => checkNetwork = value; }
    public double CheckNetworkTime { get => checkNetworkTime; set => checkNetworkTime = value; }

    public bool IsReconnect
    {
        get => isReconnect;
        set
        {
            if (isReconnect && !value) GuiMgr.Instance.CallLuaUIMgrParamFunction("commonBombBox", "Hide", []);
            isReconnect = value;
        }
    }

    public string Platform => _pf ??= OperatingSystem.IsWindows() ? "win32" : OperatingSystem.IsMacOS() ? "iOS" : "???";

    /// <summary>
    /// Whether the server has said, on this connection, that it knows our additions to the protocol. Code that needs one of them checks this;
    /// everything else must work without them.
    /// </summary>
    public bool ServerKnowsAdditions { get; internal set; }

    static string UidHere => $"{PlayerPrefsKeyConstants.GameUserId} {MoxMain.ServerName}";

    /// <summary>The account that this profile last used on this server or, failing that, on any server.</summary>
    static string RememberedUid => Prefs.GetString(UidHere, Prefs.GetString(PlayerPrefsKeyConstants.GameUserId));

    /// <summary>The account that this profile last used on this server; 0 if there is none.</summary>
    internal static long UidOnThisServer => long.TryParse(Prefs.GetString(UidHere), NumberStyles.None, CultureInfo.InvariantCulture, out var uid) ? uid : 0;

    /// <summary>Whether the player typed this number himself, so that it may contain a mistake.</summary>
    internal bool IsUidTyped => LoginUid > 0 && $"{LoginUid}" != RememberedUid;

    public void InitLoginUid()
    {
        if (LoginUid == 0) SetLoginUid(RememberedUid);
    }

    /// <summary>Remembers the account for the next start.</summary>
    public void UpdateCacheUid(long uid)
    {
        if (uid <= 0) return;
        LoginUid = uid;
        var text = uid.ToString(CultureInfo.InvariantCulture);
        Prefs.SetString(PlayerPrefsKeyConstants.GameUserId, text);
        Prefs.SetString(UidHere, text);
        Prefs.Save();
    }

    /// <summary>Sets the account to log in to, for this run only.</summary>
    public void SetLoginUid(string? uid)
    {
        if (string.IsNullOrEmpty(uid)) return;
        if (long.TryParse(uid, NumberStyles.Integer, CultureInfo.InvariantCulture, out var id)) LoginUid = id;
        else LogUtils.Warn($"'{uid}' isn't a player ID");
    }
}
