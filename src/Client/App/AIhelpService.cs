namespace Mox;

/// <summary>Stands in for a customer-support service, which desktops don't have. The game and its scripts can call it, but nothing happens.</summary>
public sealed class AIhelpService
{
    static AIhelpService? _instance;

    public static AIhelpService? Instance
    {
        get
        {
            if (_instance == null) Log.Error("AIHelp service is not initialized!");
            return _instance;
        }
    }

    public static void Initialize()
    {
        _instance = new AIhelpService();
        Singletons.OnReset(() => _instance = null);
    }

    public void SetName(string gameName) { }
    public void SetUserId(string id) { }
    public void SetUserName(string userName) { }
    public void SetServerId(string serverId) { }
    public void SetSDKLanguage(string lang) { }
    public void SetFcmToken(string deviceToken, bool isVip) { }

    public void ShowFAQs() { }
    public void ShowElva(string playerName, string playerUid, string serverId, string showConversationFlag, object? config = null) { }
    public void ShowElvaOP(string playerName, string playerUid, string serverId, string showConversationFlag,
        object? config = null, int tabIndex = 0) { }
    public void ShowConversation(string uid) { }
    public void ShowURL(string url) { }
    public void ShowVIPChat(string webAppId) { }
    public void ShowStoreReview() { }
}
