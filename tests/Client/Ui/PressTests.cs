using Mox.GUI;
using Mox.Lua;
using Nerrin.Driving;

namespace Nerrin.Client.Tests.Ui;

/// <summary>A window that the player hasn't asked for takes no press that he meant for the game.</summary>
public sealed class PressTests : PlayedTests
{
    static bool Shows(string name) => Scenes.Find(name) != null;

    /// <summary>All that open by themselves and cover the game, each with the data of its example. A new one is tried, too.</summary>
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
    public void What_opens_by_itself_waits_for_his_hands_and_makes_room_for_a_press_that_comes_too_soon()
    {
        // Whom he can name.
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
                Expect(!Shows(name), "opens while he walks");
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
    public void A_click_in_the_moment_in_which_a_notice_appears_is_one_on_what_he_saw(string button, string window)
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
    public void A_question_that_cannot_wait_hears_no_click_before_he_can_have_seen_it()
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
