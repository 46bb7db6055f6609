namespace Mox.Facebook;

/// <summary>Everything that the game does with the social network: accounts, sharing, and reporting events.</summary>
public sealed class FacebookMgr() : OutsideAccount<FacebookMgr>(Tag, Binding)
{
    internal const string Tag = Pay.PlatformDef.PLATFROM_FACEBOOK;
    const string LinkSetting = "ShareLink", DefaultLink = "https://nerrin.example/";

    static Platform.ISocialNetwork Service => Platform.SocialNetwork;

    public void Init()
    {
        if (Service.IsInitialized) Service.ActivateApp();
        else Service.Init(OnInitComplete, shown => Data.PauseGame(!shown));
    }

    void OnInitComplete()
    {
        if (!Service.IsInitialized)
        {
            LogUtils.Debug("Failed to Initialize the Facebook SDK");
            return;
        }
        Service.ActivateApp();
        LogAppEvent("fb_mobile_activate_app", "");
    }

    public override void Login()
    {
        if (Service.IsLoggedIn)
        {
            OnLogin();
            return;
        }
        LogUtils.Debug("[account] Send Login Message");
        Service.LogIn(["public_profile"], OnLogin);
    }

    void OnLogin()
    {
        if (!Service.IsLoggedIn)
        {
            LogUtils.Debug("User cancelled login");
            return;
        }
        UserId = Service.UserId;
        LogUtils.Debug("[account] Receive FB Login data with id : " + UserId);
        Service.Get("/me", new Dictionary<string, string> { ["fields"] = "id,name" }, OnProfile);
    }

    void OnProfile(SocialAnswer answer)
    {
        if (answer is { Error: null, Cancelled: true }) LogUtils.Error("fb GetMyInfo Cancelled");
        else if (answer is { Error: null, Values: { } me } && me.GetValueOrDefault("id") is string id && me.GetValueOrDefault("name") is string name) SignedIn(id, name);
        else LogUtils.Error("fb GetMyInfo Error");
    }

    public void BindFaceBook() => Bind();
    public void SwitchFaceBook() => Switch();
    public void UnBindFaceBook() => UnBind();

    protected override void Bind() => Request(Binding);

    protected override void Switch()
    {
        LogUtils.Debug("[account] SwitchFaceBook");
        Request(Switching);
    }

    protected override void UnBind()
    {
        if (UserId != null) Send(ClientRequestId.UNBIND_PLATFORMM);
    }

    /// <summary>Does nothing, but scripts of other worlds may call it without naming an event.</summary>
    public void LogAppEvent() { }

    public void LogAppEvent(string name, string contentId, string description = "") => Service.LogEvent(name,
        new Dictionary<string, string> { ["fb_content_id"] = contentId, ["fb_description"] = description, ["fb_success"] = "1" });

    public void Share() => Service.ShareLink(Prefs.GetString(LinkSetting, DefaultLink), "", "", answer =>
    {
        if (answer.Cancelled || !string.IsNullOrEmpty(answer.Error))
        {
            LogUtils.Debug("ShareLink Error: " + answer.Error);
            return;
        }
        LogUtils.Debug("ShareLink success!");
        ShareRewardMgr.Instance.GetShareReward();
    });

    /// <summary>Posts the last photo of the screen, if there is one.</summary>
    public void UploadPhoto()
    {
        if (Data.hardwareCameraManager.OrNull()?.EncodeCapture() is { } png)
            Service.PostFile("me/photos", "image", "Nerirn2ScreenShop.png", png);
    }

    public void SharePhoto() => UploadPhoto();
}
