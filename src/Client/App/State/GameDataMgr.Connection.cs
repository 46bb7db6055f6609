using System.Globalization;
using Mox.GUI;

namespace Mox.Engine;

// Who logs in from where, and how the connection stands.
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

    /// <summary>The last attempt to connect has ended, so another may follow.</summary>
    public bool checkNetwork;
    public bool isReconnect;
    /// <summary>Another login of the account, or a lost connection, ended this one: no reconnect by itself.</summary>
    public bool kickedByOthers;
    public float checkNetworkTime;
    public uint reconnetCountMax = reconnetMax, connectCounts;
    public ulong checkDelayId;

    public bool CheckNetwork { get => checkNetwork; set => checkNetwork = value; }
    public float CheckNetworkTime { get => checkNetworkTime; set => checkNetworkTime = value; }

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

    public void InitLoginUid()
    {
        if (LoginUid == 0) SetLoginUid(Prefs.GetString(PlayerPrefsKeyConstants.GameUserId));
    }

    /// <summary>Remembers the account for the next start.</summary>
    public void UpdateCacheUid(long uid)
    {
        if (uid <= 0) return;
        LoginUid = uid;
        // Compared with what is stored: a number typed at the login screen is in LoginUid already.
        var text = uid.ToString(CultureInfo.InvariantCulture);
        if (text == Prefs.GetString(PlayerPrefsKeyConstants.GameUserId)) return;
        Prefs.SetString(PlayerPrefsKeyConstants.GameUserId, text);
        Prefs.Save();
    }

    /// <summary>For this run only.</summary>
    public void SetLoginUid(string? uid)
    {
        if (string.IsNullOrEmpty(uid)) return;
        if (long.TryParse(uid, NumberStyles.Integer, CultureInfo.InvariantCulture, out var id)) LoginUid = id;
        else LogUtils.Warn($"'{uid}' is no user id");
    }
}
