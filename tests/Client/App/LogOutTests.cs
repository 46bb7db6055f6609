extern alias server;
using Jq.ConfigGen;
using static Nerrin.Client.Tests.PlayedGame;
using Server = server::Nerrin.Server;

namespace Nerrin.Client.Tests.App;

public sealed class LogOutTests : PlayedTests
{
    const uint DryCreek = 23000104, QuietHollow = 23000201, WalledGarden = 23005201;

    /// <summary>The interface goes at once, but the place's managers and their timers live on until the next scene.</summary>
    [Theory]
    [InlineData(DryCreek)]
    [InlineData(QuietHollow)]
    [InlineData(WalledGarden)]
    public void Nothing_from_a_place_disturbs_the_login_screen(uint place)
    {
        game.WalkIn();
        game.TravelTo(place);
        game.Play(12);
        // The player is told how to leave on his first outing.
        game.Press(Key.Enter);
        LogOut();
        game.Play(10);
        // Scripts may say this on arrival, before there is an interface again.
        Mox.Utils.GuiUtils.ShowMessage(MessageConfig.OutAttack);
        game.WalkIn();
        Assert.Equal(place, Data.CurrentRaidId);
    }
    /// <summary>The client protects the hero in the first place after every login, and tells the server when that is over.</summary>
    [Fact]
    public void After_the_next_login_the_hero_is_safe_for_only_a_moment()
    {
        game.WalkIn();
        LogOut();
        game.LogIn();
        game.UntilHome();
        Assert.True(LoginOpenPanelsManager.IsSheltered);
        game.Play(FightRule.Look + 1);
        Assert.False(LoginOpenPanelsManager.IsSheltered);
        Assert.False(game.Ask((world, me) => world.Get<Server.Shelter>().Covers(me)));
    }

    [Fact]
    public void Logging_out_before_the_greeting_does_not_prolong_the_heros_safety_afterwards()
    {
        const double Day = 86400;
        game.WalkIn();
        game.Restart(Day);
        game.LogIn();
        game.UntilHome();
        Assert.NotNull(LoginOpenPanelsManager.Instance.Awaited);
        Data.LogOut();
        game.Find("Login");
        game.LogIn();
        game.UntilHome();
        Assert.Null(LoginOpenPanelsManager.Instance.Awaited);
        game.Play(FightRule.Look + 1);
        Assert.False(game.Ask((world, me) => world.Get<Server.Shelter>().Covers(me)));
    }

    [Fact]
    public void A_hero_who_comes_home_from_the_wild_is_safe_for_a_moment()
    {
        game.WalkIn();
        game.TravelTo(23000201);
        game.TravelTo(RaidConfig.Home);
        Assert.True(LoginOpenPanelsManager.IsSheltered);
        Assert.True(IsSheltered());
        game.Play(FightRule.Look + 1);
        Assert.False(LoginOpenPanelsManager.IsSheltered);
        Assert.False(IsSheltered());

        bool IsSheltered() => game.Ask((world, me) => world.Get<Server.Shelter>().Covers(me));
    }

    /// <summary>The player has left his place, and nothing happens there while he waits.</summary>
    [Fact]
    public void A_player_waiting_for_another_servers_answer_after_a_logout_is_not_disconnected()
    {
        game.WalkIn();
        LogOut();
        game.Line.Stall(700);
        game.LogIn();
        game.Until("the connection", () => Data.tcpClient.Connected);
        game.LeaveAlone(610);
        Assert.True(Data.tcpClient.Connected);
    }

    void LogOut()
    {
        game.Click("Hud/Menu/Options");
        game.Click("Settings/LogOut");
        game.Click("MessageBox/Yes");
        game.Find("Login");
    }
}
