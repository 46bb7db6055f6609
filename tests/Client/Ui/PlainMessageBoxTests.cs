using Jq.ConfigGen;
using Mox.Lua;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Ui;

/// <summary>Somebody else's message box, which only sends the message's event when the player agrees.</summary>
public sealed class PlainMessageBoxTests : PlayedTests
{
    const uint DryCreek = 23000104;

    public PlainMessageBoxTests() => ScriptState.Current!.RunText("""
        require('Mox/GUI/Panel/MessageBox').Tell = function(asked, confirmed)
          if confirmed and asked.event then Messages.SendMessage(asked.event) end
        end
        """);

    [Fact]
    public void The_player_can_reconnect_and_log_out()
    {
        game.WalkIn();
        game.TakeOver();
        // A late answer doesn't cut the new connection.
        EventConstants.MESSAGE_AGREED.Send();
        Assert.True(Data.tcpClient.Connected);
        game.Click("Hud/Menu/Options");
        game.Click("Settings/LogOut");
        game.Click("MessageBox/Yes");
        game.Find("Login");
    }

    [Fact]
    public void News_that_the_player_has_read_does_not_come_again()
    {
        game.WalkIn();
        Prefs.SetInt("player_first_goto_world", 1);
        game.TravelTo(DryCreek);
        Read("walk past its edge");
        Enter(RaidConfig.World);
        Read("Quiet Hollow is open to you");
        foreach (var place in new[] { DryCreek, RaidConfig.World })
        {
            Enter(place);
            game.Play(4);
            Assert.Null(Scenes.Find("MessageBox"));
        }

        void Read(string news)
        {
            game.UntilText(news, "MessageBox");
            game.Click("MessageBox/Yes");
        }

        void Enter(uint place)
        {
            Data.SendData(new request.EnterRaidReq { raidId = (int)place }, Mox.Network.ClientRequestId.SCENE_ENTER_RAID);
            game.UntilHome();
        }
    }
}
