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
        game.Click("Hud/Menu/Options");
        game.Click("Settings/LogOut");
        game.Click("MessageBox/Yes");
        game.Find("Login");
        game.Play(10);
        // As the scripts may say on arrival, before there is an interface again.
        Mox.Utils.GuiUtils.ShowMessage(Jq.ConfigGen.MessageConfig.OutAttack);
        game.WalkIn();
        Assert.Equal(place, PlayedGame.Data.CurrentRaidId);
    }
}
