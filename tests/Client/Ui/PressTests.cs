using Mox.GUI;
using Mox.Lua;
using Nerrin.Driving;

namespace Nerrin.Client.Tests.Ui;

/// <summary>A window that the player hasn't asked for must not take a press that he meant for the game.</summary>
public sealed class PressTests : PlayedTests
{
    static bool Shows(string name) => Scenes.Find(name) != null;

    /// <summary>All windows that open by themselves and cover the game, each with its example data. New windows are included automatically.</summary>
    static IEnumerable<(string Name, PanelId Id, object? Data)> Unasked()
    {
        var panels = (ScriptTable)ScriptState.Current!.Require("Mox/Generated/Panels")!;
        for (var i = 1; panels[i] is ScriptTable panel; i++)
        {
            if (panel["waitsFor"] == null || panel["covers"] == null) continue;
            var data = panel["example"] is string example ? ScriptState.Current.RunText("return " + example) : null;
            yield return ((string)panel["template"]!, Enum.Parse<PanelId>($"{panel["id"]}"), data is [var only] ? only : data);
        }
    }

    [Fact]
    public void A_window_that_opens_by_itself_waits_for_idle_hands_and_gives_way_to_a_press_that_comes_too_soon()
    {
        // A dog that still needs a name.
        game.Prepare("""{ "Saved": { "Kennel": { "Pet": { "petId": 10700009, "hp": 80, "hunger": 50, "state": 2 } } } }""");
        game.WalkIn();
        game.Reach("BagButton");
        List<string> wrong = [];
        foreach (var (name, id, data) in Unasked().ToArray())
        {
            game.Holding(Key.W, () =>
            {
                PanelManager.ShowWhenCalm(id, data);
                game.Play(1);
                Expect(!Shows(name), "opens while the hero is walking");
            });
            game.Find(name);
            game.Press(Key.I);
            game.Play(0.3);
            Expect(Shows("Bag") && !Shows(name), "takes the key of the bag");
            if (Shows("Bag")) game.Press(Key.I);
            game.Find(name);
            game.Press(Key.Space);
            game.Play(0.1);
            game.Press(Key.E);
            game.Play(0.6);
            Expect(Shows(name), "goes unread");
            PanelManager.Close(id);
            game.Play(1);

            void Expect(bool isSo, string what)
            {
                if (!isSo) wrong.Add($"{name} {what}");
            }
        }
        Assert.Empty(wrong);
    }

    [Theory]
    [InlineData("ChatButton", "ChatWindow")]
    [InlineData("BagButton", "Bag")]
    public void A_click_just_as_a_notice_appears_reaches_what_the_player_saw(string button, string window)
    {
        game.WalkIn();
        var place = game.Reach(button);
        Mox.Controller.GuideController.Instance.ShowMessage("1000266", "1001854");
        game.Find("MessageBox");
        game.Click(place);
        game.Find(window);
        Assert.False(Shows("MessageBox"));
        game.Press(Key.Escape);
        game.Find("MessageBox");
    }

    [Fact]
    public void A_question_that_cannot_wait_ignores_clicks_until_the_player_can_have_seen_it()
    {
        game.WalkIn();
        GuiUtils.ShowReconnectMessage();
        var no = Driver.PlaceOf(game.Find("MessageBox/No"));
        game.Play(0.2);
        game.Click(no);
        game.Play(0.2);
        Assert.True(Shows("MessageBox"));
        game.Play(0.2);
        game.Click(no);
        game.Find("Login/Card");
    }
}
