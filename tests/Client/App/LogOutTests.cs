extern alias server;
using Jq.ConfigGen;
using static Nerrin.Client.Tests.PlayedGame;
using Server = server::Nerrin.Server;

namespace Nerrin.Client.Tests.App;

public sealed class LogOutTests : PlayedTests
{
    const uint DryCreek = 23000104, QuietHollow = 23000201, WalledGarden = 23005201;

    /// <summary>The interface goes at once, but the place's managers and their timers live until the next scene.</summary>
    [Theory]
    [InlineData(DryCreek)]
    [InlineData(QuietHollow)]
    [InlineData(WalledGarden)]
    public void Nothing_of_a_place_troubles_the_login_screen(uint place)
    {
        game.WalkIn();
        game.TravelTo(place);
        game.Play(12);
        // How to leave: he is told at his first outing.
        game.Press(Key.Enter);
        LogOut();
        game.Play(10);
        // As the scripts may say on arrival, before there is an interface again.
        Mox.Utils.GuiUtils.ShowMessage(MessageConfig.OutAttack);
        game.WalkIn();
        Assert.Equal(place, Data.CurrentRaidId);
    }
    /// <summary>The client protects him in the first place after every log-in, and tells the server when that is over.</summary>
    [Fact]
    public void After_the_next_log_in_he_is_safe_for_a_moment_only()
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
    public void Who_logs_out_before_he_was_greeted_is_safe_only_for_a_moment_afterwards()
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
    public void Who_comes_home_from_the_wild_is_safe_for_a_moment()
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

    /// <summary>He has left his place, and nothing happens there while he waits.</summary>
    [Fact]
    public void Who_waits_for_another_servers_answer_after_a_log_out_is_not_thrown_out()
    {
        game.WalkIn();
        LogOut();
        game.Line.Stall(700);
        game.LogIn();
        game.Until("the line", () => Data.tcpClient.Connected);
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
