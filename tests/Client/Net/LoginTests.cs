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
    public void The_hero_comes_home_and_comes_back_when_the_server_does()
    {
        game.TakeFaults();
        game.WalkIn();
        var uid = Data.LoginUid;
        Assert.True(uid > 0);
        Assert.Equal((ulong)uid, Data.myPlayerUnit!.Pid);
        Assert.True(game.Server.Where(uid)!.Value.IsOnline);

        game.Server.Stop();
        game.Until("loss", () => !Data.tcpClient.Connected);
        game.Until("reconnect", () => Data.IsReconnect);
        Assert.Contains(Scenes.FindAll<BubbleMsg>(), bubble => bubble.label!.Text == "The connection to the server was lost.");
        game.Server.Restart();
        game.UntilHome();
        Assert.Equal((uid, false), (Data.LoginUid, Data.IsReconnect));
        Assert.Empty(game.TakeFaults());
    }

    [Fact]
    public void A_server_that_was_away_for_long_gets_its_player_back_though_he_was_asked_meanwhile()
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

        // The next loss is a new one: he sees that the game tries, and isn't asked at once.
        game.Server.Stop();
        game.Until("the next try", () => Shows("Waiting"));
        Assert.False(Shows("MessageBox"));
    }

    [Fact]
    public void A_scene_that_loads_when_the_server_is_lost_asks_for_nothing_and_comes_anew()
    {
        var asked = 0;
        EventConstants.MESSAGE_START_LOAD_GATHER_GRASS.Listen(_ => asked++);
        game.LogIn();
        game.Until("loading screen", () => Scenes.Find("Loading") != null);
        game.Server.Stop();
        Data.CheckNet(false);
        game.Play(1);
        game.Server.Restart();
        game.UntilHome();
        Assert.Equal(1, asked);
    }

    [Fact]
    public void A_typed_user_number_is_remembered_once_the_server_has_taken_it()
    {
        game.Server.PatchAccount(77, []);
        Data.SetLoginUid("77");
        Assert.Equal("", Prefs.GetString(PlayerPrefsKeyConstants.GameUserId));
        game.WalkIn();
        Data.LoginUid = 0;
        Data.InitLoginUid();
        Assert.Equal(77, Data.LoginUid);
    }

    [Fact]
    public async Task Thrown_out_by_another_login_the_client_stays_out_until_the_player_comes_back()
    {
        game.WalkIn();
        using (var other = await Peer.Enter(game.Server.Port, Data.LoginUid))
        {
            game.Until("end", () => Data.kickedByOthers);
            game.Play(20);
            Assert.False(Data.tcpClient.Connected);
            var box = Scenes.Find("MessageBox/Window/Text")!.GetComponent<Label>()!;
            Assert.Equal("Someone else has logged in with your account.", box.Text);
        }
        game.LogIn();
        GameLoop.RunFrame(0.02f);
        Assert.False(Data.IsReconnect, "the client's own try crossed the player's");
        game.UntilHome();
        Assert.False(Data.kickedByOthers);
    }

    [Fact]
    public async Task Who_registers_later_is_a_neighbour_at_the_next_look_at_the_map()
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
    public void Without_a_server_the_login_screen_stays_and_goes_on_when_there_is_one()
    {
        game.Until("login screen", () => Scenes.Find("Login") != null);
        game.Server.Stop();
        game.LogIn();
        game.Until("second try", () => Data.IsReconnect);
        Assert.NotNull(Scenes.Find("Login"));
        game.Server.Restart();
        game.UntilHome();
        Assert.Empty(game.TakeFaults());
    }

    [Theory]
    [InlineData(7, "There is no such player")]
    [InlineData(4242, "The server refused the log-in (reason 4242).")]
    public void A_refused_login_does_not_pass_for_an_empty_account_and_who_was_in_a_place_reads_why(int status, string why)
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
    public void A_refusal_during_a_reconnect_takes_the_place_of_the_question_about_the_line()
    {
        game.WalkIn();
        game.Server.Stop();
        game.Until("the question", () => Shows("MessageBox"), 40);
        Data.LoginUid = 5_000_000_000;
        game.Server.Restart();
        game.UntilText("There is no such player", "MessageBox");
        game.Play(20);
        Assert.False(Data.tcpClient.Connected);
        game.Click("MessageBox/Yes");
        game.UntilHome();
        game.TakeFaults();
    }

    [Fact]
    public void Whose_number_the_server_cannot_have_reads_that_at_the_login_screen_and_can_begin_anew()
    {
        // He has it from another server.
        Data.UpdateCacheUid(5_000_000_000);
        game.Click("Login/Card/Enter");
        game.UntilText("There is no such player");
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
    public void Enter_lights_up_the_answers_to_the_question_about_a_new_player(bool hasPlayed)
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
    public void After_the_status_that_ends_the_game_it_connects_no_more()
    {
        game.WalkIn();
        NetworkManager.Instance!.ProcessSocketMessage(new() { CmdID = (int)ClientRequestId.CMD_SPR_CLIENTHEART, ErrorCode = 112, bytesData = new byte[100] });
        game.Server.Drop(Data.LoginUid);
        game.Play(20);
        Assert.Equal((false, true), (Data.tcpClient.Connected, Shows("MessageBox")));
        game.TakeFaults();
    }
}
