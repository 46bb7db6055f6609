extern alias server;
using System.IO;
using common;
using Jq.ConfigGen;
using Mox.Facebook;
using Mox.GooglePlay;
using Mox.GUI;
using Mox.Network;
using Mox.Push;
using request;
using static Nerrin.Client.Tests.PlayedGame;
using Server = server::Nerrin.Server;

namespace Nerrin.Client.Tests.Accounts;

/// <summary>Linked accounts, sharing and notifications, from their windows to the server's file.</summary>
public sealed class AccountTests : PlayedTests
{
    static AccountManager Accounts => AccountManager.Instance;
    static string Listed => string.Join(' ', Accounts.m_AccountDatas.Select(account => $"{account.pf}:{account.pfID}"));
    static long Gold => Data.myProfile!.freeGold;

    void Bind(string tag, int person)
    {
        Accounts.OnRequestBind(tag);
        game.Click($"OutsideScreen/Choice{person}");
        game.Play(0.2);
    }

    void ComeAs(long uid)
    {
        game.Restart();
        Data.UpdateCacheUid(uid);
        game.WalkIn();
    }

    [Theory]
    [InlineData("facebook")]
    [InlineData("GP")]
    public void A_linked_account_leads_to_one_player_and_can_be_unlinked_on_a_later_day(string tag)
    {
        game.WalkIn();
        Bind(tag, 1);
        Assert.Equal(($"{tag}:pretend-1", false, null), (Listed, Accounts.m_IsBinding, Accounts.m_TargetPf));
        Accounts.OnRequestSwitch(tag);
        game.UntilText("You're already signed in with this account");

        ComeAs(2);
        Bind(tag, 1);
        game.UntilFault("Error Code: 7201");
        game.UntilText("linked to another player");
        Assert.Equal("", Listed);
        // Nor can the player take it from its owner.
        Data.SendData(new BindAccountReq { pf = tag, pfId = "pretend-1" }, ClientRequestId.UNBIND_PLATFORMM);
        Accounts.OnRequestSwitch(tag);
        game.UntilText("You've switched accounts");
        game.Click("MessageBox/Yes");
        Assert.True(GameLoop.QuitAsked);

        game.Restart();
        game.WalkIn();
        Assert.Equal((1ul, $"{tag}:pretend-1"), (Data.myId, Listed));
        Accounts.OnRequestUnBind(tag);
        game.Until("the account to be unlinked", () => Listed == "");
        Accounts.OnRequestSwitch(tag);
        game.Click("OutsideScreen/Choice1");
        game.UntilFault("Error Code: 7203");
        Assert.Equal(1, Data.LoginUid);
    }

    [Fact]
    public void The_next_player_to_log_in_inherits_no_sign_in_and_no_notification()
    {
        game.WalkIn();
        Bind("facebook", 1);
        Bind("GP", 2);
        PushMgr.Instance.PushNotification(900, 100, 90, "for the first", "");
        Data.UpdateCacheUid(2);
        game.WalkIn();
        Assert.Equal(("", null, null), (Listed, FacebookMgr.Instance.UserId, GooglePlayGameMgr.Instance.UserId));
        game.Skip(200);
        Assert.Empty(NotificationTray.Instance.Due());
        // The first player's own notifications wait for him.
        Data.UpdateCacheUid(1);
        game.WalkIn();
        Assert.Contains(NotificationTray.Instance.Due(), note => note.Text == "for the first");
    }

    /// <summary>A machine that only records what it is asked to show on the desktop.</summary>
    sealed class Desktop : List<string>, Platform.IMachine
    {
        public string Model => "";
        public string System => "";
        public string Language => "en-US";
        public string Country => "";
        public void Notify(string text) => Add(text);
    }

    [Fact]
    public void A_player_in_another_window_is_notified_once_on_the_desktop_and_finds_the_news_when_he_is_back()
    {
        var (machine, desktop) = (Platform.Machine, new Desktop());
        game.WalkIn();
        game.OnServer((world, me) => me.Account.Saved<Server.Siege>().NextAt = (int)world.Now.ToUnixTimeSeconds() + 100);
        game.LogInAgain();
        Platform.Machine = desktop;
        try
        {
            PushMgr.Instance.PushNotification(900, 10, 90, "seen", "");
            game.Skip(12);
            GameLoop.TellFocus(false);
            game.Skip(100);
            Assert.Equal(["The dead are at your gate!"], desktop);
            GameLoop.TellFocus(true);
            Assert.Contains(NotificationTray.Instance.Due(), note => note.Text == "The dead are at your gate!");
            game.Until("the news to be read", () => NotificationTray.Instance.Due().Count == 0);
        }
        finally { Platform.Machine = machine; }
    }

    [Fact]
    public void Full_energy_is_announced_only_to_players_who_were_away()
    {
        game.WalkIn();
        static bool IsNews() => NotificationTray.Instance.Due().Exists(note => note.Id == PushConfig.ENERGY_FULL);
        void Spend() => game.OnServer((world, me) => world.Get<Server.Energy>().Spend(me, 5));
        Spend();
        game.Skip(6 * PlayedGame.Rules.RestTime);
        Assert.False(IsNews());
        Spend();
        game.Restart(2 * PlayedGame.Rules.RestTime);
        Assert.False(IsNews());
        game.WalkIn();
        game.Restart(4 * PlayedGame.Rules.RestTime);
        Assert.True(IsNews());
    }

    [Fact]
    public void The_connection_is_kept_only_while_the_player_is_in_an_outside_screen()
    {
        game.WalkIn();
        Accounts.OnRequestBind("facebook");
        game.Play(35);
        Assert.True(Data.tcpClient.Connected && Data.pauseGame);
        game.Click("OutsideScreen/Cancel");
        game.Play(0.2);
        Assert.Equal((false, false, ""), (Accounts.m_IsBinding, Data.pauseGame, Listed));

        // This is set when the disconnection falls due.
        GameLoop.TellPause(true);
        Accounts.m_IsBinding = true;
        game.Play(31);
        Assert.True(Data.tcpClient.Connected);
        GameLoop.TellPause(false);

        Accounts.OnRequestBind("unknown");
        GameLoop.TellPause(true);
        game.Play(31);
        Assert.False(Data.tcpClient.Connected);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(-4)]
    public void Switching_to_no_player_counts_as_a_failure(long uid)
    {
        game.WalkIn();
        var planned = Prefs.GetString("Notifications");
        Push(Data.requestDelegate.OnReceiveAccountSwitchCallback, new LongInfo { value = uid });
        game.Play(0.5);
        Assert.Null(Scenes.Find("MessageBox"));
        Assert.Equal(planned, Prefs.GetString("Notifications"));
    }

    [Fact]
    public void Sharing_is_rewarded_once_per_interval()
    {
        game.WalkIn();
        var before = Gold;
        void Share(string button)
        {
            FacebookMgr.Instance.Share();
            game.Click("OutsideScreen/" + button);
            game.Play(0.2);
        }
        Share("Cancel");
        Assert.Equal(before, Gold);
        Share("Choice1");
        Share("Choice1");
        Assert.Equal(before + 20, Gold);
        Data.SendData(new IntInfo(), ClientRequestId.SHARE_REWARD);
        game.UntilFault("Error Code: 7204");

        game.Restart(86000);
        game.WalkIn();
        Assert.False(ShareRewardMgr.Instance.CheckRewardTime());
        game.Skip(401);
        Share("Choice1");
        Assert.Equal(before + 40, Gold);
    }

    [Theory]
    [InlineData(-1, false, true)]
    [InlineData(-1, true, false)]
    [InlineData(0, true, true)]
    [InlineData(int.MaxValue, true, false)]
    public void The_sharing_reward_is_due_after_its_interval_even_an_extreme_one(int interval, bool wasRewarded, bool isDue)
    {
        game.WalkIn();
        var shipped = GameConfig.ShareRewardRefreshTime;
        GameConfig.ShareRewardRefreshTime = interval;
        ShareRewardMgr.Instance.TimeShareRewardTs = wasRewarded ? (int)Data.GetClientSeconds() - 5 : 0;
        var due = ShareRewardMgr.Instance.CheckRewardTime();
        GameConfig.ShareRewardRefreshTime = shipped;
        Assert.Equal(isDue, due);
    }

    [Fact]
    public void A_post_with_an_ID_is_rewarded_and_a_broken_profile_links_nothing()
    {
        game.WalkIn();
        var before = Gold;
        var network = new Canned();
        Platform.SocialNetwork = network;
        foreach (var (answer, fault) in new (SocialAnswer, string)[]
        {
            (new(Error: ""), "Error"), (new(Cancelled: true), "Cancelled"), (new(Values: new Dictionary<string, object?> { ["id"] = "7" }), "Error"),
        })
        {
            network.Answer = answer;
            FacebookMgr.Instance.Login();
            game.UntilFault("fb GetMyInfo " + fault);
        }
        network.Answer = new(Error: "down");
        FacebookMgr.Instance.Share();
        game.Play(0.2);
        Assert.Equal((before, ""), (Gold, Listed));
        network.Answer = new(PostId: "12");
        FacebookMgr.Instance.Share();
        game.Until("the reward", () => Gold > before);
    }

    [Fact]
    public void Only_a_photo_that_has_been_taken_is_posted()
    {
        game.WalkIn();
        var file = Path.Combine(Storage.Folder, "Posted", "Nerirn2ScreenShop.png");
        FacebookMgr.Instance.UploadPhoto();
        Storage.Finish();
        Assert.False(File.Exists(file));
        Data.hardwareCameraManager!.CaptureScreen(0, 0, 40, 30);
        FacebookMgr.Instance.UploadPhoto();
        Storage.Finish();
        Assert.Equal(40, Texture.Decode(File.ReadAllBytes(file)).Width);
    }

    [Fact]
    public void A_notification_shows_in_the_game_or_at_the_next_start_and_its_click_is_reported_once()
    {
        game.WalkIn();
        PushMgr.Instance.Replace(PushConfig.ARRIVED, Data.GetClientSeconds() + 70);
        game.Skip(60);
        Assert.Null(Scenes.Find("Notification1"));
        game.UntilText("You've arrived", "Hud/Notifications");
        game.Until("its end", () => Scenes.Find("Notification1") == null);
        // The same notification shows again, and for as long as the first time.
        PushMgr.Instance.Replace(PushConfig.ARRIVED, Data.GetClientSeconds() + 70);
        game.Skip(60);
        game.UntilText("You've arrived", "Hud/Notifications");
        game.Play(3);
        game.Find("Hud/Notification1");

        game.Restart(86400);
        game.Click("Login/Notification1");
        game.WalkIn();
        game.LogInAgain();
        Assert.Single(game.ServerLog, line => line.Contains("came by notification ", StringComparison.Ordinal));

        // A notification that the player ignores isn't lost at the login.
        game.Restart(86400);
        game.WalkIn();
        game.Find("Hud/Notification1");
    }

    [Fact]
    public void A_reminder_of_an_offer_reaches_only_players_who_were_away_and_only_before_it_ends()
    {
        game.WalkIn();
        static bool IsNews() => NotificationTray.Instance.Due().Exists(note => note.Text.Contains("offer", StringComparison.Ordinal));
        PushMgr.Instance.CheckNewGiftPush(Data.GetClientSeconds() + 2000);
        // Players who are in the game get no reminder, nor do they at the next start.
        game.Skip(1500);
        Assert.False(IsNews());
        game.Restart();
        Assert.False(IsNews());
        game.WalkIn();
        PushMgr.Instance.CheckNewGiftPush(Data.GetClientSeconds() + 2000);
        game.Restart(1500);
        Assert.True(IsNews());
        game.Restart(1000);
        Assert.False(IsNews());
    }

    [Fact]
    public void The_login_lists_show_recent_players_and_leave_out_closed_servers()
    {
        game.WalkIn();
        ComeAs(7);
        game.Restart();
        game.Click("Login/Lists");
        game.Click("LoginLists/Zone2");
        Assert.True(game.Find("LoginLists/Server1").GetComponent<LoginServer>()!.IsOutOfVersion);
        Assert.False(game.Find("LoginLists/Play").GetComponent<Button>()!.Usable);
        game.Click("LoginLists/Zone1");
        Assert.Equal("Guest zone 1", Driver.Text("LoginLists/Zone1"));
        game.Click("Jobs/Place1/Job");
        game.Click("Jobs/Place1/Job");
        Assert.Equal(94, game.Find("Jobs/Place1/Job").Transform.LocalPosition.X);
        game.Click("LoginLists/Player2");
        game.Click("LoginLists/Play");
        game.UntilHome();
        Assert.Equal(1ul, Data.myId);
    }

    /// <summary>A logged-in network that gives the same answer to everything.</summary>
    sealed class Canned : Platform.ISocialNetwork
    {
        public SocialAnswer Answer { get; set; } = new();
        public bool IsInitialized => true;
        public bool IsLoggedIn => true;
        public string? UserId => "7";

        public void Init(Action done, Action<bool> gameShown) { }
        public void ActivateApp() { }
        public void LogIn(string[] permissions, Action answered) { }
        public void Get(string path, IReadOnlyDictionary<string, string> form, Action<SocialAnswer> answered) => answered(Answer);
        public void PostFile(string path, string field, string fileName, byte[] content) { }
        public void ShareLink(string link, string title, string description, Action<SocialAnswer> answered) => answered(Answer);
        public void LogEvent(string name, IReadOnlyDictionary<string, string> parameters) { }
    }
}
