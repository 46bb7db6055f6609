namespace Mox.Pay;

/// <summary>
/// Reports purchases from the store to the server. Each purchase is saved until the server has accepted or rejected it, and is reported again if necessary.
/// </summary>
public sealed partial class PayController : Component, Platform.IStoreListener
{
    internal const string CacheKey = "CACHE_PURCHASE_LIST", SentKey = "SENT_PURCHASE_LIST";
    internal const string PublicKeySetting = "store_public_key", RecordAddressSetting = "pay_record_address", RecordSecretSetting = "pay_record_secret";
    internal const string Cancelled = "-1", Failed = "-1002";
    const string _purchaseSplit = "|*|";

    /// <summary>The product of the last purchase that was started, and the player who gets it.</summary>
    [NotData] public string? productId, toUID;
    [NotData] public int exchangeId;

    /// <summary>The purchases that haven't been reported yet, and those that have been reported but not answered. Both lists begin with the oldest.</summary>
    readonly List<string> _cachePurchaseList = [], unanswered = [];
    readonly Platform.IStore store = Platform.Store ?? new PretendStore();

    public static PayController? Instance { get; set; }

    static string base64EncodedPublicKey => Prefs.GetString(PublicKeySetting);

    public override void Awake()
    {
        Instance = this;
        Singletons.OnReset(() => Instance = null);
        InitPay();
    }

    public override void OnDestroy()
    {
        if (Instance == this) Instance = null;
    }

    public void InitPay()
    {
        GetCachePurchaseList();
        store.Init(base64EncodedPublicKey, this);
    }

    public void StartCallBuyGold(string productId, int exchangeId, string toUID)
    {
        AccountManager.Instance.m_IsBinding = true;
        (this.productId, this.exchangeId, this.toUID) = (productId, exchangeId, toUID);
        store.Buy(productId, exchangeId, toUID);
        Facebook.FacebookMgr.Instance.LogAppEvent("fb_mobile_initiated_checkout", "");
        sendRecordEvent();
    }

    /// <summary>Receives a purchase from the store, possibly one that is already saved here.</summary>
    public void NativeCallPaySuccess(string payInfoJson)
    {
        var canReport = Data.tcpClient.Connected && MoxMain.Instance.HasEnterGame;
        _cachePurchaseList.Remove(payInfoJson);
        unanswered.Remove(payInfoJson);
        (canReport ? unanswered : _cachePurchaseList).Add(payInfoJson);
        SetCachePurchaseList();
        if (!canReport) return;
        AccountManager.Instance.m_IsBinding = true;
        Data.SendData(new PayAndroidReq { pf = PlatformDef.PLATFROM_GOOGLE, op = "google_play", param = payInfoJson }, ClientRequestId.PAYMENT_ANDROID);
    }

    public void NativeCallPayFailed(string failedType)
    {
        LogUtils.Warn($"NativeCallPayFailed m_IsBinding:{failedType}");
        if (failedType is Cancelled or Failed) GuiUtils.ShowNotice(failedType == Cancelled ? "1000404" : "1000879");
    }

    public void HandlePayResult(PayResponse response)
    {
        if (response.result == (int)PayResult.PAY_SUCCESS) Facebook.FacebookMgr.Instance.LogAppEvent("fb_mobile_purchase", "");
        // If the server couldn't decide, the purchase is reported again at the next login. If the answer doesn't name an order, it belongs to the oldest
        // purchase.
        var answered = unanswered.FindIndex(purchase => purchase.Contains(response.orderId, StringComparison.Ordinal));
        if (answered >= 0 && response.result != (int)PayResult.PLATFORM_CONNECT_ERROR) unanswered.RemoveAt(answered);
        SetCachePurchaseList();
        StartConsumeForGooglePay(response.orderId, response.result);
        SendAllPayToServer();
    }

    public void StartConsumeForGooglePay(string orderId, int consumeState) => store.Consume(orderId, consumeState);

    /// <summary>Reports the oldest purchase; the next one follows when that is answered. Without a connection, the purchase moves to the end of the list.</summary>
    public void SendAllPayToServer()
    {
        if (_cachePurchaseList is [var oldest, ..]) NativeCallPaySuccess(oldest);
    }

    /// <summary>Reports unanswered purchases again, since the answers may have been lost with the last connection.</summary>
    internal void ReportAfterLogin()
    {
        _cachePurchaseList.InsertRange(0, unanswered);
        unanswered.Clear();
        SendAllPayToServer();
    }

    public void GetCachePurchaseList()
    {
        foreach (var (key, list) in Lists)
        {
            list.Clear();
            if (Prefs.GetString(key) is { Length: > 0 } stored) list.AddRange(stored.Split(_purchaseSplit));
        }
    }

    public void SetCachePurchaseList()
    {
        foreach (var (key, list) in Lists) Prefs.SetString(key, string.Join(_purchaseSplit, list));
        Prefs.Save();
    }

    (string Key, List<string> List)[] Lists => [(CacheKey, _cachePurchaseList), (SentKey, unanswered)];

    /// <summary>
    /// The address of the web service that records purchases. It is next to the login server, unless the settings name another. Empty if there is none.
    /// </summary>
    internal static string RecordAddress => Prefs.GetString(RecordAddressSetting) is { Length: > 0 } given ? given.TrimEnd('/')
        : Data.loginIP is { } host && host.IndexOf("s1", StringComparison.Ordinal) is >= 0 and var at ? $"http://{host[..at]}p{host[(at + 1)..]}:8081" : "";

    /// <summary>
    /// Tells a web service that a purchase is starting, without waiting for an answer. Does nothing if the settings don't contain the service's secret.
    /// </summary>
    void sendRecordEvent()
    {
        var (address, secret) = (RecordAddress, Prefs.GetString(RecordSecretSetting));
        if (address == "" || secret == "") return;
        var url = string.Create(CultureInfo.InvariantCulture, $"{address}/gameservice/judgeiOS.php?server=1&gameUid={Data.myId}&goldId={exchangeId}&jdios=1");
        Http.Get($"{url}&auth={EncryptUtil.StringToMD5($"{secret}{Data.myId}1")}");
        LogUtils.Debug(url);
    }
}
