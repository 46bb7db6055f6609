using System.Threading.Tasks;
using Jq.ConfigGen;
using Mox.GUI.BubbleMsg;
using Mox.Network;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Net;

public sealed class LoginTests : PlayedTests
{
    static bool Shows(string name) => Scenes.Find(name) != null;

    [Fact]
    public void The_hero_comes_home_and_returns_after_the_server_was_away()
    {
        game.TakeFaults();
        game.WalkIn();
        var uid = Data.LoginUid;
        Assert.True(uid > 0);
        Assert.Equal((ulong)uid, Data.myPlayerUnit!.Pid);
        Assert.True(game.Server.Where(uid)!.Value.IsOnline);

        game.Server.Stop();
        game.Until("the loss of the connection", () => !Data.tcpClient.Connected);
        game.Until("the reconnect", () => Data.IsReconnect);
        Assert.Contains(Scenes.FindAll<BubbleMsg>(), bubble => bubble.label!.Text == "The connection to the server was lost.");
        game.Server.Restart();
        game.UntilHome();
        Assert.Equal((uid, false), (Data.LoginUid, Data.IsReconnect));
        Assert.Empty(game.TakeFaults());
    }

    [Fact]
    public void After_a_long_outage_the_game_reconnects_even_while_its_question_is_open()
    {
        game.WalkIn();
        game.Server.Stop();
        game.Until("the question", () => Shows("MessageBox"), 40);
        for (var second = 0; second < 30; second++)
        {
            game.Play(1);
            Assert.Equal((true, false), (Shows("MessageBox"), Shows("Waiting")));
        }
        game.Server.Restart();
        game.UntilHome();
        Assert.Equal((false, false), (Shows("MessageBox"), Data.IsReconnect));

        // The next outage starts afresh: the player sees that the game is trying, and isn't asked at once.
        game.Server.Stop();
        game.Until("the next try", () => Shows("Waiting"));
        Assert.False(Shows("MessageBox"));
    }

    [Fact]
    public void Losing_the_server_while_a_scene_loads_requests_nothing_and_loads_the_scene_again()
    {
        var asked = 0;
        EventConstants.MESSAGE_START_LOAD_GATHER_GRASS.Listen(_ => asked++);
        game.LogIn();
        game.Until("the loading screen", () => Scenes.Find("Loading") != null);
        game.Server.Stop();
        Data.CheckNet(false);
        game.Play(1);
        game.Server.Restart();
        game.UntilHome();
        Assert.Equal(1, asked);
    }

    [Fact]
    public void A_typed_player_ID_is_remembered_once_the_server_has_accepted_it()
    {
        game.Server.PatchAccount(77, []);
        Data.SetLoginUid("77");
        Assert.Equal("", Prefs.GetString(PlayerPrefsKeyConstants.GameUserId));
        game.WalkIn();
        Data.LoginUid = 0;
        Data.InitLoginUid();
        Assert.Equal(77, Data.LoginUid);
    }

    /// <summary>Our own scripts attach it before each login.</summary>
    [Fact]
    public void Scripts_that_attach_the_connection_only_once_can_log_in_again_after_a_logout()
    {
        game.WalkIn();
        Data.LogOut();
        game.Find("Login");
        Data.Login(true, false);
        game.UntilHome();
    }

    [Fact]
    public async Task A_client_thrown_out_by_another_login_stays_out_until_the_player_returns()
    {
        game.WalkIn();
        using (var other = await Peer.Enter(game.Server.Port, Data.LoginUid))
        {
            game.Until("the disconnection", () => Data.kickedByOthers);
            game.Play(20);
            Assert.False(Data.tcpClient.Connected);
            var box = Scenes.Find("MessageBox/Window/Text")!.GetComponent<Label>()!;
            Assert.Equal("Someone else has logged in with your account.", box.Text);
        }
        game.LogIn();
        GameLoop.RunFrame(0.02f);
        Assert.False(Data.IsReconnect, "the client's own attempt got in the way of the player's");
        game.UntilHome();
        Assert.False(Data.kickedByOthers);
    }

    [Fact]
    public async Task A_player_who_registers_later_is_a_neighbour_at_the_next_look_at_the_map()
    {
        game.WalkIn();
        (await Peer.Enter(game.Server.Port, 2)).Dispose();
        game.TravelTo(RaidConfig.neighbor1);
        Assert.Equal("Survivor 2", WorldMapMgr.Instance.GetNeighborName(Data.CurrentRaidId));
        Assert.Same(HeroMgr.Instance.GetHero(Data.myProfile!.mainHeroId), Data.myPlayerUnit!.userHeroData);

        game.Server.PatchAccount(2, new() { ["Name"] = "Ada" });
        Data.SendData(new request.EnterRaidReq { raidId = (int)RaidConfig.World }, ClientRequestId.SCENE_ENTER_RAID);
        game.UntilHome();
        Assert.Equal("Ada", WorldMapMgr.Instance.GetNeighborName(RaidConfig.neighbor1));
    }

    [Fact]
    public void The_login_screen_stays_while_there_is_no_server_and_goes_on_when_there_is()
    {
        game.Until("the login screen", () => Scenes.Find("Login") != null);
        game.Server.Stop();
        game.LogIn();
        game.UntilText("Can't connect to the server.", "MessageBox", 40);
        Assert.NotNull(Scenes.Find("Login"));
        game.Server.Restart();
        game.UntilHome();
        Assert.Empty(game.TakeFaults());
    }

    [Theory]
    [InlineData(7, "There's no such player")]
    [InlineData(4242, "The server refused the login (reason 4242).")]
    public void A_refused_login_is_not_taken_for_an_empty_account_and_a_player_already_in_a_place_reads_why(int status, string why)
    {
        game.WalkIn();
        var profile = Data.myProfile;
        EventConstants.SHOW_WAITING_PANEL.Send();
        NetworkManager.Instance!.ProcessSocketMessage(new() { CmdID = (int)ClientRequestId.CMD_LOGIN_ON, ErrorCode = status, bytesData = new byte[100] });
        Assert.Contains($"Command Id: 1 Error Code: {status}", game.TakeFaults()[0]);
        Assert.Same(profile, Data.myProfile);
        game.UntilText(why, "MessageBox");
        game.Play(20);
        Assert.Equal((false, false), (Data.tcpClient.Connected, Shows("Waiting")));
        game.Click("MessageBox/Yes");
        game.UntilHome();
    }

    [Fact]
    public void A_refusal_during_a_reconnect_replaces_the_question_about_the_connection()
    {
        game.WalkIn();
        game.Server.Stop();
        game.Until("the question", () => Shows("MessageBox"), 40);
        Data.LoginUid = 5_000_000_000;
        game.Server.Restart();
        game.UntilText("There's no such player", "MessageBox");
        game.Play(20);
        Assert.False(Data.tcpClient.Connected);
        game.Click("MessageBox/Yes");
        game.UntilHome();
        game.TakeFaults();
    }

    [Fact]
    public void An_impossible_player_ID_is_explained_at_the_login_screen_and_the_player_can_start_afresh()
    {
        // The ID comes from another server.
        Data.UpdateCacheUid(5_000_000_000);
        game.Click("Login/Card/Enter");
        game.UntilText("There's no such player");
        game.Play(20);
        Assert.Equal((false, false, false), (Data.tcpClient.Connected, Shows("Waiting"), Shows("MessageBox")));
        Assert.Single(game.ServerLog, line => line.EndsWith(" connected", StringComparison.Ordinal));
        game.TakeFaults();
        game.Click("Login/Card/NewPlayer");
        game.Click("MessageBox/Yes");
        game.UntilHome();
        Assert.Equal(1, Data.LoginUid);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Enter_highlights_the_answers_to_the_question_about_a_new_player(bool hasPlayed)
    {
        if (hasPlayed)
        {
            game.WalkIn();
            Data.LogOut();
        }
        else Data.UpdateCacheUid(7);
        game.Click("Login/Card/NewPlayer");
        game.Reach("MessageBox/Yes");
        game.Press(Key.Enter);
        game.Play(0.3);
        Assert.Equal((true, true, ""), (Shows("MessageBox"), Scenes.Find("MessageBox/Yes")!.GetComponent<Mox.GUI.Beckons>()!.IsPlaying, Driver.Text("Bubbles") ?? ""));
    }

    [Fact]
    public void After_the_status_that_ends_the_game_the_client_no_longer_reconnects()
    {
        game.WalkIn();
        NetworkManager.Instance!.ProcessSocketMessage(new() { CmdID = (int)ClientRequestId.CMD_SPR_CLIENTHEART, ErrorCode = 112, bytesData = new byte[100] });
        game.Server.Drop(Data.LoginUid);
        game.Play(20);
        Assert.Equal((false, true), (Data.tcpClient.Connected, Shows("MessageBox")));
        game.TakeFaults();
    }
}
