using Jq.ConfigGen;
using Mox.GUI;
using Mox.Lua;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Ui;

/// <summary>Somebody else's message box, which only sends the message's event when the player agrees.</summary>
public sealed class PlainMessageBoxTests : PlayedTests
{
    const uint DryCreek = 23000104;

    public PlainMessageBoxTests() => ScriptState.Current!.RunText("""
        local Box = require 'Mox/GUI/Panel/MessageBox'
        OwnTell = Box.Tell
        Box.Tell = function(asked, confirmed)
          Agreement = asked.event
          if confirmed and asked.event then Messages.SendMessage(asked.event) end
        end
        """);

    [Fact]
    public void The_player_can_reconnect_and_log_out()
    {
        game.WalkIn();
        game.TakeOver();
        // A late answer doesn't cut the new connection.
        ScriptState.Current!.RunText("Messages.SendMessage(Agreement)");
        Assert.True(Data.tcpClient.Connected);
        game.Click("Hud/Menu/Options");
        game.Click("Settings/LogOut");
        game.Click("MessageBox/Yes");
        game.Find("Login");
    }

    /// <summary>
    /// Letters open messages; the lower-case ones share an event. The other steps are what happens to the message in front. "-A" means that A was declined,
    /// which only our own box reports.
    /// </summary>
    [Theory]
    [InlineData("A B yes yes", "B A", "B A")]
    [InlineData("A B no yes", "A", "-B A")]
    [InlineData("A A yes A yes", "A A", "A A")]
    [InlineData("A escape B yes", "B", "-A B")]
    [InlineData("A close B yes", "B", "B")]
    [InlineData("a close b yes", "b", "b")]
    [InlineData("a close a yes B yes", "a B", "a B")]
    public void Each_answer_counts_once_and_for_the_message_in_front(string steps, string plain, string own)
    {
        game.Until("the login screen", () => Scenes.Find("Login/Card/Enter") != null);
        Assert.Equal(plain, Answers());
        ScriptState.Current!.RunText("require('Mox/GUI/Panel/MessageBox').Tell = OwnTell");
        Assert.Equal(own, Answers());

        string Answers()
        {
            List<string> answers = [];
            foreach (var step in steps.Split(' '))
                if (step == "close") PanelManager.Close(PanelId.MESSAGE);
                else if (step == "escape") game.Press(Key.Escape);
                else if (step is "yes" or "no") game.Click(step == "yes" ? "MessageBox/Yes" : "MessageBox/No");
                else Open(step, answers);
            return string.Join(' ', answers);
        }

        static void Open(string name, List<string> answers) => new MessageBox("", name)
        {
            No = "No", Event = char.IsLower(name[0]) ? EventConstants.MESSAGE_ON_CLOSE_TIMING_RAID_TIP : null, Answered = agreed => answers.Add(agreed ? name : $"-{name}"),
        }.Show();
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
