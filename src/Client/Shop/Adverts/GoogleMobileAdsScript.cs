using static Nerrin.Engine.Platform;

namespace Mox.GUI.GoogleMobileAds;

/// <summary>Shows adverts that earn the player a reward. When he closes one, the client requests the reward, and a countdown to the next advert begins.</summary>
public sealed class GoogleMobileAdsScript : Component
{
    const string ADS_REWARD_TICK_TIMER = "ADS_REWARD_TICK_TIMER", AppSetting = "ads_app_id", UnitSetting = "ads_unit_id";
    const int NoneOffered = -1;

    /// <summary>How many seconds the button stays locked if the server doesn't answer sooner.</summary>
    const int Provisional = 300;

    readonly Ticker ticker;
    IAdverts? rewardBasedVideo;
    int nextFreeTimestamp;
    bool hasFailed;
    /// <summary>Whether the player has asked for an advert that isn't loaded yet. He is only told about loading if so.</summary>
    bool isAwaited;

    /// <summary>The reward that the player has earned. The client requests it when he closes the advert.</summary>
    string type = "";
    double amount;

    public GoogleMobileAdsScript() => ticker = new(ADS_REWARD_TICK_TIMER, EventConstants.ADS_REWARD_TICK, OnTick);

    public static GoogleMobileAdsScript? Instance { get; private set; }

    static int Now => (int)Data.GetClientSeconds();

    /// <summary>When the player can watch the next advert, by the server's clock; -1 if there are none.</summary>
    public int NextFreeTimestamp
    {
        get => nextFreeTimestamp;
        set
        {
            nextFreeTimestamp = value;
            if (Now >= value) OnTick(null);
            else ticker.Start();
        }
    }

    public override void Start()
    {
        Instance = this;
        Singletons.OnReset(() => Instance = null);
        rewardBasedVideo = Adverts ?? new PretendAdverts();
        rewardBasedVideo.Init(Prefs.GetString(AppSetting), news => MainThread.Post(() => Hear(news)));
        LogUtils.Debug("MobileAds Initialize");
        RequestRewardBasedVideo();
    }

    /// <summary>The state of the button for adverts: 0 if there are none, 1 if the player can watch one, 2 if he has to wait.</summary>
    public int GetAdsBtnState() => nextFreeTimestamp == NoneOffered ? 0 : Now < nextFreeTimestamp ? 2 : 1;

    /// <summary>Shows the advert, or tries to load it again if that failed before.</summary>
    public void UserOptToWatchAd()
    {
        LogUtils.Debug("MobileAds UserOptToWatchAd");
        isAwaited = hasFailed;
        if (hasFailed) RequestRewardBasedVideo();
        else rewardBasedVideo?.Show();
    }

    void RequestRewardBasedVideo()
    {
        LogUtils.Debug("MobileAds RequestRewardBasedVideo");
        hasFailed = false;
        rewardBasedVideo?.Load(Prefs.GetString(UnitSetting));
    }

    void Hear(AdvertNews news)
    {
        switch (news.Step)
        {
            case AdvertStep.Loaded:
                Tell("Ads load sucess!");
                Note("Loaded");
                break;
            case AdvertStep.FailedToLoad:
                hasFailed = true;
                Tell("No ads are currently available");
                Note("FailedToLoad", $" with message: {news.Text}");
                break;
            case AdvertStep.Opening:
                AccountManager.Instance.m_IsBinding = true;
                Note("Opened");
                break;
            case AdvertStep.Started: Note("Started"); break;
            case AdvertStep.Rewarded:
                (type, amount) = (news.Text, news.Amount);
                Note("Rewarded", FormattableString.Invariant($" for {amount} {type}"));
                break;
            case AdvertStep.Closed:
                Note("Closed");
                HandleRewardBasedVideoClosed();
                break;
            case AdvertStep.LeavingApplication: Note("LeftApplication"); break;
        }

        void Tell(string text)
        {
            if (isAwaited) GuiMgr.Instance.bubbleMsgPanel?.LuaAddBillBoardMsg(text);
        }

        static void Note(string what, string more = "") => LogUtils.Debug($"MobileAds HandleRewardBasedVideo{what} event received{more}");
    }

    void HandleRewardBasedVideoClosed()
    {
        AccountManager.Instance.m_IsBinding = false;
        if (type != "" && amount > 0)
        {
            GetAdsRewardRequest(amount, type);
            (type, amount) = ("", 0);
        }
        RequestRewardBasedVideo();
    }

    void GetAdsRewardRequest(double count, string reward)
    {
        NextFreeTimestamp = Math.Max(nextFreeTimestamp, Now) + Provisional;
        Data.SendData(new AdsRewardReq { count = (int)count, reward = reward }, ClientRequestId.CMD_GET_ADS_REWARD);
    }

    void OnTick(Message? message)
    {
        var left = nextFreeTimestamp - Now;
        if (left <= 0) ticker.Stop();
        EventConstants.MESSAGE_REFRESH_ADS_STATE.Send(left > 0 ? TimeUtils.GetTimeSymbolDesc(left) : "");
    }
}
