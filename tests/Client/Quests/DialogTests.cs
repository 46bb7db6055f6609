using Jq.ConfigGen;
using Mox.GUI;
using Mox.GUI.Dialog;

namespace Nerrin.Client.Tests.Quests;

public sealed class DialogTextTests
{
    [Theory]
    [InlineData("aaaaaaaaaaaaaaaaaaaabbbbbbbbbbbbbbbbbbbbccccc", true, "aaaaaaaaaaaaaaaaaaaa|bbbbbbbbbbbbbbbbbbbb|ccccc")]
    [InlineData("aaaaaaaaaaaaaaaaaa[ff0000]bbcc[-]d", true, "aaaaaaaaaaaaaaaaaa[ff0000]bb|[ff0000]cc[-]d")]
    [InlineData("a line that is longer than twenty%0two", true, "a line that is longer than twenty|two")]
    [InlineData("Sir%1Madam", true, "Sir")]
    [InlineData("Sir%1Madam", false, "Madam")]
    public void A_text_breaks_into_lines(string text, bool isMale, string lines) => Assert.Equal(lines, string.Join('|', DialogLines.Of(text, isMale)));

    [Fact]
    public void Only_words_outside_quotes_become_calls() => Assert.Equal(
        "local o = Mox.GUI.Dialog.DialogScript\no.Log('Show Dialog 5')\no.ResetCamera(0.5, _x)", DialogScript.PreProcess("Log('Show Dialog 5')\nResetCamera(0.5, _x)"));
}

public sealed class DialogTests : IDisposable
{
    const uint First = 51001, Second = 51002, Choice = 51003, Praise = 51004, Closing = 10101;

    readonly PlayedGame game = new();

    public DialogTests() => game.WalkIn();
    public void Dispose() => game.Dispose();

    static uint Row => GuiMgr.Instance.dialogPanel?.dialogID ?? 0;
    static bool IsTyping => GuiMgr.Instance.dialogPanel!.contexMain.isShowAni;

    void Open(uint row)
    {
        GuiUtils.ShowDialog(row);
        game.Until("the dialogue", () => Row == row && IsTyping);
        // Nobody pressed a key to open it, so it ignores keys until the player can have seen it.
        game.Play(0.3);
    }

    [Fact]
    public void Tapping_E_in_a_hurry_agrees_to_nothing_but_after_a_pause_it_takes_the_first_answer()
    {
        Open(First);
        var asked = 0.0;
        game.Until("a choice", () =>
        {
            game.Press(Key.E);
            game.Play(0.3);
            if (asked == 0 && Scenes.Find("Dialog/Option1") != null) asked = Clock.RealNow;
            return asked > 0 && Clock.RealNow - asked > 0.9;
        });
        Assert.Equal((Choice, true), (Row, Scenes.Find("Dialog/Option1") != null));
        game.Play(1);
        game.Press(Key.E);
        Assert.Equal(Praise, Row);
    }

    [Theory]
    [InlineData(0.1)]
    [InlineData(3)]
    public void An_answers_consequence_follows_even_if_Escape_cuts_the_reply_short(double heard)
    {
        const uint Offers = 52011;
        Open(Offers);
        game.ReadOn();
        game.Play(0.6);
        game.Press((Key)'2');
        game.Play(heard);
        game.Press(Key.Escape);
        game.Find("Recipes/Window", 2);
        Assert.Equal(0u, Row);
    }

    void Swipe(float pixels)
    {
        game.Grab(new Vector2(600, 400));
        game.MoveMouse(new Vector2(600 - pixels, 400));
        game.Drop();
    }

    [Fact]
    public void One_tap_completes_the_text_the_next_moves_on_and_a_swipe_goes_back()
    {
        Open(First);
        Assert.Null(Scenes.Find("Hud"));
        game.Press(Key.E);
        Assert.Equal((First, false), (Row, IsTyping));
        game.Click(new Vector2(600, 400));
        Assert.Equal(Second, Row);
        Assert.Equal(PlayedGame.Data.myProfile!.name, Driver.Text("Dialog/Window/Name"));
        game.Until("the end of the text", () => !IsTyping);
        Swipe(61);
        Assert.Equal(First, Row);
        Assert.True(IsTyping);
    }

    [Theory]
    [InlineData(400u)]
    [InlineData(10u)]
    public void A_dialogue_plays_by_itself_up_to_a_choice_and_no_timer_outlives_its_row(uint roll)
    {
        GameConfig.DialogRoll = roll;
        Open(First);
        // However long the text takes to appear, there is time to read it.
        game.Until("the whole text", () => !IsTyping, 200);
        game.Play(6);
        Assert.Equal(First, Row);
        game.Until("the choice", () => Row == Choice, 400);
        game.Play(10);
        game.Press(Key.Space);
        Assert.Equal(Choice, Row);

        Open(Closing);
        game.Play(5);
        DialogScript.CloseDialog();
        game.Find("Hud");
        Open(First);
        game.Play(4);
        Assert.Equal(First, Row);
    }

    [Theory]
    [InlineData("arena")]
    [InlineData("lost connection")]
    public void The_interface_returns_however_a_dialogue_ends(string way)
    {
        Open(First);
        if (way == "arena") DialogScript.Execute("OpenArena()");
        else game.LogInAgain();
        game.Find("Hud");
        Assert.Equal(0u, Row);
        Assert.Null(Scenes.Find("Dialog"));
    }

    [Theory]
    [InlineData(2, false, false)]
    [InlineData(9, false, false)]
    [InlineData(6, true, true)]
    [InlineData(1, true, false)]
    public void OpenGuide_hides_the_buttons_or_forbids_skills(int type, bool showsHud, bool forbids)
    {
        game.Find("Hud");
        DialogScript.Execute($"OpenGuide({type})");
        Assert.Equal((showsHud, forbids), (Scenes.Find("Hud") != null, Driver.Hero.State.NoSkillTime > 90));
    }

    [Fact]
    public void A_faulty_action_is_named_in_the_log_and_a_sound_one_runs()
    {
        DialogScript.Execute("Dance(3)", 77);
        game.UntilFault("dialogue 77");
        DialogScript.Execute($"ShowPanelById({(int)PanelId.BLUEPRINT})");
        game.Until("the recipes", () => PanelManager.IsPanelOpened(PanelId.BLUEPRINT));
    }

    [Theory]
    [InlineData(1, "Good lad.", "lass")]
    [InlineData(2, "Good lass.", "lad")]
    public void Bert_addresses_the_hero_by_the_right_gender(uint sex, string said, string unsaid)
    {
        Jq.ConfigGen.JobConfig.GetConfig(1)!.Sex = sex;
        Jq.ConfigGen.DialogConfig.GetConfig(Praise)!.Message = "Good lad.%0My tools are in the crate.%1Good lass.%0My tools are in the crate.";
        Open(Praise);
        game.UntilText(said, "Dialog");
        game.UntilText("in the crate", "Dialog");
        Assert.DoesNotContain(unsaid, Driver.Text("Dialog"));
    }

    [Theory]
    [InlineData(First)]
    [InlineData(Second)]
    public void A_row_with_different_texts_for_each_job_is_skipped(uint row)
    {
        Jq.ConfigGen.DialogConfig.GetConfig(row)!.JobDialog = [Closing];
        GuiUtils.ShowDialog(First);
        game.Find("Dialog");
        game.ReadOn();
        Assert.Equal(Choice, Row);
        game.Click("Dialog/Option2");
        game.ReadOn();
        game.Find("Hud");
    }
}
