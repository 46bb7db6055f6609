using Mox.Constants;
using Jq.ConfigGen;
using Mox.GUI;
using Nerrin.Client.Tests.Gathering;
using Nerrin.Driving;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Ui;

/// <summary>Windows that open by themselves say only what is true at that time and in that place.</summary>
public sealed class UnaskedTests : PlayedTests
{
    const uint Field = 23000104;
    const int Fighting = 8;
    const string WayOut = "walk past its edge";

    void Enter(uint raid)
    {
        Data.SendData(new request.EnterRaidReq { raidId = (int)raid }, Mox.Network.ClientRequestId.SCENE_ENTER_RAID);
        game.UntilHome();
    }

    static bool Shows(string name) => Scenes.Find(name) != null;

    [Fact]
    public void The_way_out_of_a_field_is_explained_in_a_field_until_it_has_been_read_there()
    {
        game.Prepare($$"""{ "RaidId": {{Field}} }""");
        game.LogIn();
        // The hero keeps walking, so the notice waits, and he leaves before it can open.
        game.Holding(Key.S, game.UntilHome);
        game.Pacify();
        Enter(RaidConfig.World);
        Enter(Field);
        game.UntilText(WayOut, "MessageBox");
        Enter(RaidConfig.World);
        game.Play(2);
        Assert.DoesNotContain(WayOut, Driver.Text("MessageBox") ?? "");
        Assert.Equal(0, Prefs.GetInt(PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2));
    }

    [Fact]
    public void The_dead_at_the_door_are_no_longer_announced_once_the_last_of_them_has_died()
    {
        game.Prepare("""{ "Saved": { "Guide": { "Step": 12705201 } } }""");
        game.WalkIn();
        game.Until("the dead", () => Data.playerUnits.GetUnits().Exists(unit => unit is EnemyUnit { CanUseRes: true }));
        Mox.Engine.FightManager.NoteBlow();
        Mox.Engine.GameDataMgr.CheckHomeZombieLogic();
        Assert.Equal(0, Warnings());
        game.Find("ZombieWarning");
        Assert.Equal(1, Warnings());
        Mox.Engine.FightManager.NoteBlow();
        game.Until("a free view", () => !Shows("ZombieWarning"));
        foreach (var enemy in Data.playerUnits.GetUnits().OfType<EnemyUnit>()) enemy.IsDead = true;
        game.Play(6);
        Assert.False(Shows("ZombieWarning"));

        // Only warnings that the player has seen count towards the few that explain the dead to him.
        static int Warnings() => Prefs.GetInt($"homezombie_{Data.myId}");
    }

    /// <summary>The player can't have seen it yet.</summary>
    [Fact]
    public void A_conversation_that_begins_by_itself_still_comes_if_Escape_is_pressed_while_it_loads()
    {
        game.WalkIn();
        game.Reach("BagButton");
        GuiUtils.ShowDialogWhenCalm(52021);
        game.Until("the dialogue to load", static () => PanelManager.IsLoading(PanelId.DIALOG));
        game.Press(Key.Escape);
        game.Find("Dialog");
    }

    [Fact]
    public void A_panel_that_failed_to_open_by_itself_belongs_to_the_player_when_he_opens_it()
    {
        game.WalkIn();
        var hasFailed = false;
        Unasked.Instance.Ask(PanelId.MESSAGE, null, () =>
        {
            hasFailed = true;
            throw new InvalidOperationException("a broken script");
        });
        game.Until("its failure", () => hasFailed);
        new MessageBox("Notice", "The player has asked for this.").Show();
        game.Find("MessageBox");
        Assert.False(Unasked.Instance.Shows);
        Assert.Single(game.TakeFaults());
    }

    [Fact]
    public void The_countdown_to_maintenance_shows_the_minutes_left_and_disappears_if_it_is_called_off()
    {
        game.WalkIn();
        var bubbles = GuiMgr.Instance.bubbleMsgPanel!;
        game.Holding(Key.S, () =>
        {
            bubbles.RegisterShutdownNotice((int)Data.GetClientSeconds() + 65, true);
            game.Play(6);
        });
        game.UntilText("0 min 5", "MessageBox");
        bubbles.RegisterShutdownNotice(-2, false);
        game.Until("its end", () => !Shows("MessageBox"));
    }

    [Fact]
    public void A_fight_ends_when_the_hero_leaves_the_place()
    {
        game.Prepare("""{ "RaidId": 23000201 }""");
        Prefs.SetInt(PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        game.WalkIn();
        Mox.Engine.FightManager.NoteBlow();
        game.Until("a fight", () => Driver.Hero.ClientData.HasState(Fighting));
        Enter(RaidConfig.Home);
        game.Play(0.1);
        Assert.False(Driver.Hero.ClientData.HasState(Fighting));
    }

    [Fact]
    public void A_notice_does_not_take_the_keys_from_an_open_window()
    {
        game.WalkIn();
        game.Click("BagButton");
        game.Find("Bag/Window");
        Mox.Controller.GuideController.Instance.ShowMessage("1000266", "1001854");
        game.Play(2);
        Assert.False(Shows("MessageBox"));
        game.Press(Key.Escape);
        game.Until("a free view", () => !Shows("Bag/Window"));
        game.Find("MessageBox");
    }

    [Fact]
    public void In_a_fight_the_question_about_quitting_does_not_prevent_an_attack()
    {
        game.Prepare("""{ "RaidId": 23000201 }""");
        Prefs.SetInt(PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        game.WalkIn();
        game.Play(1);
        Mox.Engine.FightManager.NoteBlow();
        game.Press(Key.Escape);
        game.Play(0.1);
        game.Press(Key.Escape);
        Assert.False(GameLoop.QuitAsked);
        game.Play(1);
        game.Press(Key.Escape);
        game.UntilText("leave the game?", "MessageBox");
        game.Press(Key.Space);
        game.Until("a swing", () => !Shows("MessageBox") && Driver.Hero.State.InSkill(), 1);
    }

    [Fact]
    public void An_unrequested_conversation_waits_while_the_player_looks_into_a_crate()
    {
        game.WalkIn();
        GuiUtils.ShowDialogWhenCalm(52021);
        game.Find("Dialog");
        GatherMgr.Instance.ResDicValues.First().ShowContents();
        game.Find("Crate");
        game.Until("a free view", () => !Shows("Dialog"));
        game.Press(Key.Escape);
        game.Until("the crate to close", () => !Shows("Crate"));
        game.Find("Dialog");
    }

    [Fact]
    public void A_crate_that_opens_after_build_mode_has_begun_stays_shut()
    {
        game.WalkIn();
        Mox.Build.BuildModeMgr.Instance.Enter();
        game.Play(1);
        var hud = GuiMgr.Instance.UIVisibaleMode;
        var crate = GatherMgr.Instance.ResDicValues.First();
        crate.ShowContents();
        game.Play(0.5);
        Assert.Equal((false, hud), (Shows("Crate"), GuiMgr.Instance.UIVisibaleMode));
    }

    [Fact]
    public void A_click_on_a_button_that_is_visible_beside_a_notice_counts_at_once()
    {
        game.Prepare($$"""{ "RaidId": {{Field}} }""");
        game.LogIn();
        game.UntilText(WayOut, "MessageBox");
        game.Play(1);
        game.Click(Driver.PlaceOf(game.Find("Quests/Quest1/Call")));
        game.Find("Dialog");
        game.ReadOn();
        game.UntilText("0/3", "Quests");
    }

    [Fact]
    public void A_letter_meant_for_the_game_is_not_typed_into_a_window_that_has_just_opened()
    {
        game.Prepare("""{ "Saved": { "Kennel": { "Pet": { "petId": 10700009, "hp": 100, "hunger": 90, "name": "" } } } }""");
        game.WalkIn();
        PanelManager.CheckShow(PanelId.CHANGE_PET_NAME);
        game.Until("the text field", () => Keys.Typing);
        Strike();
        Assert.Equal("", Name);
        game.Until("the text field again", () => Keys.Typing);
        Strike();
        Assert.Equal("", Name);
        game.Play(1);
        Strike();
        Assert.Equal("e", Name);

        void Strike()
        {
            RawInput.Type("e");
            game.Press(Key.E);
        }
    }

    static string? Name => Scenes.Find("PetName/Field")?.GetComponentsInChildren<InputField>()[0].Value ?? "";
}
