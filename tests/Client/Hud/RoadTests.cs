using Mox.Build;
using Mox.Engine;
using Mox.GUI;
using Nerrin.Client.Tests.Gathering;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Hud;

using Doing = Mox.Engine.Doing;

/// <summary>How the player gets out of each thing that can come between him and his hero, and what a press that began earlier belongs to.</summary>
public sealed class RoadTests : PlayedTests
{
    const uint Hollow = 23000201, Garden = 23005201;
    const int Bed = 4105, HatLesson = 12800012;

    static bool Shows(string name) => Scenes.Find(name) != null;

    void Begin(string account = "{}")
    {
        game.Prepare(account);
        game.WalkIn();
        game.Reach("BagButton");
        game.Play(1);
    }

    void Expect(string what, Func<bool> condition) => game.Until(what, condition, 1);

    [Theory]
    [InlineData(Key.W, "a step")]
    [InlineData(Key.Space, "a swing")]
    [InlineData(Key.I, "the bag")]
    [InlineData(Key.M, "the map")]
    [InlineData(Key.T, "Auto")]
    [InlineData(Key.E, "an end")]
    [InlineData(Key.Escape, "an end")]
    public void Any_key_leads_out_of_the_falling_fire(Key key, string to)
    {
        Begin("""{ "RaidId": 23000201, "Saved": { "Bag": { "Items": "1542,1" } } }""");
        FightManager.NoteBlow();
        game.Press((Key)'5');
        game.Until("the fire", () => Doing.Now is Conjuring);
        game.Play(3);
        Assert.True(Doing.Now is Conjuring);
        game.Holding(key, () => Expect(to, () => Doing.Now is not Conjuring && to switch
        {
            "a step" => Driver.Hero.State.IsMove,
            "a swing" => Driver.Hero.State.InSkill() || Doing.Now is Striking,
            "the bag" => Shows("Bag/Window"),
            "the map" => Data.IsLeaveScene || Data.CurrentRaidId != Hollow,
            "Auto" => Doing.Now is AutoPlay,
            _ => true,
        }));
    }

    [Theory]
    [InlineData(Key.Space)]
    [InlineData(Key.Escape)]
    public void Interrupting_the_falling_fire_leaves_the_hero_free_for_what_follows(Key end)
    {
        Begin("""{ "RaidId": 23000201, "Saved": { "Bag": { "Items": "1542,1" } } }""");
        game.Press((Key)'5');
        game.Until("the fire", () => Doing.Now is Conjuring);
        game.Play(3);
        game.Press(end);
        game.Play(0.2);
        game.Press(Key.Space);
        game.Press(Key.C);
        game.Until("a crouching hero", () => Driver.Hero.StateMachine.HasState(Jq.ConfigGen.UnitStateConfig.TwoDimRow.Sneak), 1.5);
    }

    [Theory]
    [InlineData(Key.Escape)]
    [InlineData(Key.S)]
    public void Escape_or_a_step_declines_a_question_that_can_be_declined(Key key)
    {
        Begin();
        PanelManager.CheckShow(PanelId.SYSTEMSETTING);
        game.Click("Settings/LogOut");
        game.Find("MessageBox");
        game.Play(0.6);
        game.Press(key);
        Expect("the game", () => !Shows("MessageBox") && Data.myPlayerUnit != null);
    }

    [Fact]
    public void A_question_whose_answers_both_do_something_has_to_be_answered()
    {
        Begin();
        GuiUtils.ShowReconnectMessage();
        game.Find("MessageBox");
        game.Play(0.6);
        game.Press(Key.Escape);
        Assert.True(Shows("MessageBox") && game.Find("MessageBox/Yes").GetComponent<Beckons>()!.IsPlaying);
    }

    [Fact]
    public void Tapping_Escape_on_ends_Auto_even_if_the_first_taps_closed_a_window()
    {
        Begin();
        game.Press(Key.T);
        game.Press(Key.I);
        game.Find("Bag/Window");
        game.Play(0.5);
        for (var i = 0; i < 5; i++)
        {
            game.Press(Key.Escape);
            game.Play(0.3);
        }
        Assert.Equal((false, false, false), (Shows("Bag/Window"), Doing.IsOnAuto, GameLoop.QuitAsked));
    }

    [Fact]
    public void A_key_held_since_before_build_mode_moves_neither_the_map_nor_the_view_and_then_walks_on()
    {
        Begin();
        game.Holding(Key.W, () =>
        {
            game.Play(0.3);
            game.Press(Key.B);
            game.Until("build mode", () => BuildModeMgr.Instance.InBuildMode);
            game.Play(1);
            var view = Data.cameraManager!.moveOffPosition;
            game.Play(1);
            Assert.Equal(view, Data.cameraManager.moveOffPosition);
            game.Press(Key.B);
            game.Until("the hero to walk on", () => Driver.Hero.State.IsMove, 3);
        });
        game.Play(1);
        game.Press(Key.B);
        game.Play(1);
        var before = Data.cameraManager!.moveOffPosition;
        game.Hold(Key.W, 0.5);
        Assert.NotEqual(before, Data.cameraManager.moveOffPosition);
    }

    [Fact]
    public void Holding_the_stick_with_the_mouse_does_not_move_the_hero_while_the_bag_is_open()
    {
        Begin();
        game.Grab(game.Reach("Joystick/Thumb"));
        game.MoveMouse(RawInput.Pointer + new Vector2(0, 80));
        Expect("the hero to walk", () => Driver.Hero.State.IsMove);
        game.Press(Key.I);
        game.Find("Bag/Window");
        game.Play(0.3);
        Assert.False(Driver.Hero.State.IsMove);
        game.Press(Key.I);
        Expect("the hero to walk on", () => Driver.Hero.State.IsMove);
        game.Drop();
    }

    [Theory]
    [InlineData(Key.E, "")]
    [InlineData(Key.Enter, "")]
    [InlineData(Key.Space, "a swing")]
    public void Any_key_gets_the_hero_out_of_bed(Key key, string also)
    {
        Begin();
        game.StandAt(new(0.2f, 0, 4.2f));
        FurnitureMgr.Instance.GetFurnitureByItemId(Bed)!.DoFunction();
        game.Until("the hero to rest", () => Doing.Now is Resting);
        game.Play(2);
        game.Press(key);
        Expect("the end of the rest", () => Doing.Now is not Resting && (also == "" || Driver.Hero.State.InSkill() || Doing.Now is Striking));
        game.Play(0.6);
        Assert.False(Doing.Now is Resting);
    }

    [Fact]
    public void A_click_during_a_cutscene_does_nothing_in_the_hidden_world()
    {
        Begin($$"""{ "RaidId": {{Garden}} }""");
        var chosen = CurrentTarget.Chosen;
        Cutscene.Play("garden");
        game.Play(0.5);
        Assert.True(Cutscene.HoldsHero);
        for (var x = 100; x < Screen.Width; x += 150) game.Click(new Vector2(x, Screen.Height / 2f));
        Assert.Equal((chosen, true), (CurrentTarget.Chosen, Doing.Now is null));
    }

    [Fact]
    public void Escape_just_after_a_camera_flight_does_not_ask_about_quitting()
    {
        Begin();
        Data.cameraManager!.SetCameraMove(0.3f, 0.3f, 0.3f, true, Driver.Hero.LocalPosition + Vector3.UnitX * 3, Mox.Share.CameraFocusEvent.UIHideType.HIDE, true, true);
        Assert.NotNull(CameraManager.Flight.LeftBy());
        game.Until("its end", () => CameraManager.Flight.LeftBy() == null);
        game.Play(0.1);
        game.Press(Key.Escape);
        game.Play(0.5);
        Assert.False(Shows("MessageBox"));
    }

    [Fact]
    public void Escape_opens_the_question_about_quitting_even_while_a_place_is_loading()
    {
        Begin();
        game.Press(Key.M);
        game.Until("the loading screen", () => PanelManager.IsPanelOpened(PanelId.SWITCHLOADING));
        // An earlier press is still meant for the place that the hero is leaving.
        game.Play(Sight.Moment);
        Assert.True(PanelManager.IsPanelOpened(PanelId.SWITCHLOADING));
        game.Press(Key.Escape);
        game.Find("MessageBox", 1);
    }
}
