/*
 * Checks who gets a key or a click when several things could: a button, the window over it, the
 * world behind or a cutscene. Begin loads an account given as JSON, walks in and waits for the
 * HUD; a test then covers the scene with something, sends input and looks at the windows, the
 * hero's state or GameLoop.QuitAsked. The pauses are part of the cases: 0.1 seconds makes two
 * presses a quick pair, while 0.6 keeps them apart. The Escape helper counts its frames itself, so
 * that such gaps hold at a chosen frame rate.
 */
extern alias server;
using Jq.ConfigGen;
using Mox.Engine;
using Mox.GUI;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Hud;

using Doing = Mox.Engine.Doing;

/// <summary>What a press does when it could mean something behind a window, a cutscene or another obstacle. Keys and clicks are treated alike.</summary>
public sealed class BehindWindowTests : PlayedTests
{
    const uint Hollow = 23000201, Garden = 23005201;
    const int Berries = 1701, Bed = 4105;

    static bool Shows(string name) => Scenes.Find(name) != null;
    /// <summary>
    /// A stack that is gone counts as 0, so a comparison with an earlier value also works when the
    /// last berry has been eaten.
    /// </summary>
    static int Food => (int)(Mox.Game.PlayerItemManager.Instance.GetItem(Berries)?.m_ItemCount ?? 0);
    static bool Asks => Shows("MessageBox");

    /// <summary>
    /// The default hero is hungry and carries eight berries, so that Q has something to do. An
    /// account passed in replaces all of this, so a test that gives "{}" can't count on hunger or
    /// food.
    /// </summary>
    void Begin(string account = """{ "Hero": { "hunger": 20 }, "Saved": { "Bag": { "Items": "1701,8" } } }""")
    {
        game.Prepare(account);
        game.WalkIn();
        game.Reach("BagButton");
        // A button that has only just appeared may ignore a click, so the tests start a second
        // after the bag button can be reached.
        game.Play(1);
    }

    [Theory]
    [InlineData(Key.Q, true, "eats")]
    [InlineData(Key.Tab, true, "is told")]
    [InlineData(Key.C, false, "sneaks")]
    [InlineData(Key.I, false, "bag")]
    [InlineData(Key.K, false, "nothing else")]
    public void Buttons_behind_the_recipes_respond_alike_to_key_and_click(Key key, bool stays, string does)
    {
        Begin();
        // The window hides none of these buttons.
        Screen.Resize(1800, 720);
        // The button is found by the name of the key it stands for, so that the key and the click
        // below are two ways to press the same thing.
        var button = Scenes.FindAll<KeyTwin>().Find(twin => twin.Names == $"{key}")!.Object;
        foreach (var press in (Action[])[() => game.Press(key), () => game.Click(Driver.PlaceOf(button))])
        {
            game.Press(Key.K);
            game.Find("Recipes/Window");
            game.Play(0.6);
            // Both values are kept because a change is what counts. The first pass can leave the
            // hero sneaking, and the second then has to end it, which is still a "sneaks".
            var (food, sneaks) = (Food, Sneaks);
            press();
            game.Play(0.6);
            // The first sign that fits names the outcome, in this order: food eaten, sneaking
            // changed, bag open, message shown. K closes its own window and leaves none of them,
            // which gives (false, "nothing else").
            Assert.Equal((stays, does), (Shows("Recipes/Window"), Food < food ? "eats" : Sneaks != sneaks ? "sneaks" : Shows("Bag/Window") ? "bag" : IsTold ? "is told" : "nothing else"));
            game.Press(Key.Escape);
            // The long pause lets a message from this pass fade. IsTold accepts any bubble that
            // has a label, so an old one would count for the next press.
            game.Play(10);
        }
    }

    static bool Sneaks => Driver.Hero.StateMachine.HasState(UnitStateConfig.TwoDimRow.Sneak);
    static bool IsTold => Scenes.FindAll<Mox.GUI.BubbleMsg.BubbleMsg>().Exists(text => text.label != null);

    /// <summary>The first time, the windows are still loading when the next key comes; the second time they are there at once.</summary>
    [Theory]
    [InlineData(0.02f, 1)]
    [InlineData(0.12f, 1)]
    [InlineData(0.24f, 2)]
    public void Menu_keys_pressed_in_a_hurry_leave_one_view_with_no_other_over_it(float frame, int keysAtOnce)
    {
        string[] views = ["Bag/Window", "Recipes/Window", "Shop/Window", "BuildList"];
        Begin("{}");
        for (var times = 0; times < 2; times++)
        {
            foreach (var keys in new[] { Key.I, Key.K, Key.G, Key.B, Key.I, Key.K }.Chunk(keysAtOnce))
            {
                foreach (var key in keys)
                {
                    // Down and up are both fed before the next frame, so the keys of one chunk
                    // reach the game in the same frame.
                    Keys.Feed(key, true);
                    Keys.Feed(key, false);
                }
                // A chunk gets 0.12 seconds for each of its keys: six frames of 0.02, one of 0.12,
                // or one of 0.24 for a pair. The bound of 0.001 keeps a rounding remainder from
                // adding a frame.
                for (var left = 0.12f * keysAtOnce; left > 0.001f; left -= frame) game.Frame(frame);
            }
            game.Play(2);
            Assert.Single(views, Shows);
            game.Press(Key.Escape);
            game.Play(2);
            // A single Escape has to leave nothing open, so a view that was waiting beneath the
            // first would be found here.
            Assert.DoesNotContain(views, Shows);
        }
    }

    [Fact]
    public void A_double_click_on_the_bag_button_leaves_the_bag_open()
    {
        Begin();
        var button = game.Reach("BagButton");
        game.Click(button);
        game.Play(0.1);
        // Taken as a press of its own, this click would meet a bag that is already opening and
        // could close it again.
        game.Click(button);
        game.Play(1);
        Assert.True(Shows("Bag/Window"));
    }

    [Fact]
    public void A_double_click_on_the_settings_cross_does_not_reach_what_lies_behind()
    {
        Begin();
        PanelManager.CheckShow(PanelId.SYSTEMSETTING);
        var cross = game.Reach("Settings/Close");
        game.Play(0.6);
        game.Click(cross);
        game.Play(0.3);
        Assert.Null(Scenes.Find("Settings"));
        // Instead of clicking again, the test asks about the spot where the cross was. It passes
        // if that spot has just changed; otherwise nothing may be hit there and Sight must refuse
        // the click as well.
        Assert.True(WidgetEvents.HasJustChanged(cross) || WidgetEvents.Hit(cross) == null && !Sight.Allows(Key.None, cross, null));
    }

    [Fact]
    public void On_the_map_the_keys_of_a_card_behind_a_window_do_not_set_the_hero_off()
    {
        Begin("""{ "Hero": { "level": 6 } }""");
        game.Press(Key.M);
        game.UntilHome();
        game.Play(1);
        game.HearTheGuide();
        // The card is chosen through its Lua module, so it doesn't matter where the city lies on
        // the screen.
        Driver.Lua($"require('Mox/GUI/Hud/CityCard').Choose('{WorldMapMgr.Instance.GetWorldCityById((int)Hollow)!.Name}')");
        game.Find("WorldHud/Card/Walk");
        game.Press(Key.G);
        game.Find("Shop/Window");
        game.Play(0.6);
        foreach (var key in (Key[])[Key.Q, Key.R])
        {
            game.Press(key);
            game.Play(0.6);
            // Neither key may close the shop or start the march, although the card with its Walk
            // button is there behind the window.
            Assert.Equal((true, false), (Shows("Shop/Window"), WorldMapMgr.Instance.IsMarching));
        }
    }

    [Fact]
    public void Escape_skips_a_cutscene_even_with_a_window_open_beneath_it()
    {
        Begin($$"""{ "RaidId": {{Garden}} }""");
        // The Garden begins with a cutscene of its own. It has to be over first, or HoldsHero
        // could be true below without the one that the test plays.
        game.Until("the end of the cutscene", () => !Cutscene.HoldsHero);
        game.Play(1);
        game.Press(Key.I);
        game.Find("Bag/Window");
        Cutscene.Play("moonflower");
        game.Play(0.6);
        Assert.True(Cutscene.HoldsHero);
        game.Press(Key.Escape);
        game.Play(0.2);
        Assert.False(Cutscene.HoldsHero);
    }

    [Fact]
    public void Opening_the_chat_while_aiming_cancels_the_skill()
    {
        Begin($$"""{ "RaidId": {{Hollow}} }""");
        // The key goes down here and stays down while the chat opens, which keeps the hero aiming.
        Keys.Feed((Key)'1', true);
        game.Until("the marker", () => FightManager.CurrentSkillCircle != 0);
        game.Play(0.6);
        game.Press(Key.Enter);
        game.Until("the text field", () => Keys.Typing);
        game.Play(0.3);
        // Letting go is the moment when an aimed skill could still go off. With the chat open
        // there must be neither a skill under way nor a marker left.
        Keys.Feed((Key)'1', false);
        game.Play(0.6);
        Assert.Equal((false, 0u), (Driver.Hero.State.InSkill(), FightManager.CurrentSkillCircle));
    }

    [Fact]
    public void Q_still_eats_after_a_blow_has_closed_the_bag()
    {
        Begin();
        game.Press(Key.I);
        game.Find("Bag/Window");
        game.Play(0.6);
        // This is called directly, so the bag closes as it does for a blow, without an enemy
        // having to strike.
        Unasked.YieldToFight();
        game.Play(0.1);
        var food = Food;
        game.Press(Key.Q);
        game.Until("a bite", () => Food < food, 1);
    }

    [Theory]
    [InlineData(PanelId.CHANGE_NAME, "", false)]
    [InlineData(PanelId.CHANGE_NAME, "Ada", true)]
    [InlineData(PanelId.CHANGE_PET_NAME, "", false)]
    [InlineData(PanelId.CHANGE_PET_NAME, "Ada", true)]
    public void A_blow_closes_the_naming_window_unless_something_has_been_typed(PanelId window, string name, bool stays)
    {
        const PanelId Account = (PanelId)1720;
        Begin("""{ "Saved": { "Kennel": { "Pet": { "petId": 10700009, "hp": 100, "hunger": 90, "name": "Rex" } } } }""");
        PanelManager.CheckShow(Account);
        game.Find("Account");
        PanelManager.CheckShow(window);
        game.Until("the text field", () => Keys.Typing);
        game.Play(1);
        game.Type(name);
        // One frame lets the typed name arrive in the field before the blow asks whether there is
        // anything to lose.
        game.Frame();
        Unasked.YieldToFight();
        game.Play(0.5);
        Assert.Equal((false, stays), (PanelManager.IsPanelOpened(Account), PanelManager.IsPanelOpened(window)));
        var said = Driver.Text("Bubbles")!;
        Assert.Contains("You're under attack", said);
        // The warning about the attack comes in all four cases. The second message belongs to a
        // naming window that was closed, so it has to be missing when the typed name kept the
        // window open.
        Assert.Equal(!stays, said.Contains("no time for that now"));
    }

    [Theory]
    [InlineData("two Escapes")]
    [InlineData("a click on the ground")]
    public void The_hero_gets_out_of_bed_without_a_question_after(string press)
    {
        Begin();
        game.StandAt(new(0.2f, 0, 4.2f));
        FurnitureMgr.Instance.GetFurnitureByItemId(Bed)!.DoFunction();
        game.Until("the hero to rest", () => Doing.Now is Resting);
        game.Play(2);
        if (press == "two Escapes")
        {
            game.Press(Key.Escape);
            game.Play(0.1);
            // Two Escapes this close together quit the game when nothing is open. Here the first
            // is used up by getting out of bed, and the second must not bring up the question
            // about quitting.
            game.Press(Key.Escape);
        }
        else game.Click(new Vector2(640, 500));
        game.Play(0.3);
        Assert.Equal((false, false), (Doing.Now is Resting, Asks));
    }

    /// <summary>This holds whatever has hidden the HUD, and however that ends.</summary>
    [Theory]
    [InlineData("the bed", false)]
    [InlineData("the bed", true)]
    [InlineData("falling fire", true)]
    [InlineData("the camera's flight", true)]
    public void A_click_presses_no_button_that_the_player_has_not_seen_yet(string cover, bool endsByItself)
    {
        Begin("""{ "Saved": { "Bag": { "Items": "1541,1;1542,1" } } }""");
        game.StandAt(new(0.2f, 0, 4.2f));
        // The button is looked up while it can still be seen, because the click below goes to its
        // place after the HUD has been hidden.
        var button = game.Reach("BagButton");
        if (cover == "the bed") FurnitureMgr.Instance.GetFurnitureByItemId(Bed)!.DoFunction();
        else if (cover == "falling fire") game.Press((Key)'5');
        else Data.cameraManager!.SetCameraMove(0.1f, 60, 0.1f, moveToTarget: false, new(5, 0, 0), Mox.Share.CameraFocusEvent.UIHideType.HIDE, moveBack: true, finalPath: false);
        game.Play(3.4);
        Assert.False(Shows("BagButton"));
        // The bed with endsByItself false is left alone here, so the click on the button's place
        // is itself what gets the hero up. In the other cases the cover has ended 0.1 seconds
        // before that click.
        if (cover == "the camera's flight") Data.cameraManager!.EndFlight();
        else if (endsByItself) Doing.Stop();
        game.Play(0.1);
        game.Click(button);
        game.Play(0.3);
        // The button is back, but the click came too soon after its return and must not have
        // opened the bag.
        Assert.Equal((true, false), (Shows("BagButton"), Shows("Bag")));
        // By now the player has seen the button.
        game.Play(0.5);
        game.Click(button);
        game.Find("Bag/Window", 1);
    }

    [Fact]
    public void Holding_E_never_starts_a_conversation()
    {
        const uint Bert = 101;
        Begin();
        var bert = GameMgr.Instance.NpcMgr.FindMgr[Bert]!.Value;
        game.StandAt(bert.LocalPosition + Vector3.UnitX * 8);
        game.Holding(Key.E, () =>
        {
            game.Play(0.1);
            // The hero arrives beside Bert with E already down, as if the player had been holding
            // it for something else.
            game.StandAt(bert.LocalPosition + Vector3.UnitX);
            game.Play(1);
            Assert.Equal((0UL, false), ((ulong)GatherMgr.Instance.CurrentNPCId, Shows("Dialog")));
        });
        // Once E is released, Bert is picked without another step. This shows that the hero stood
        // close enough, and that the held key was what kept the conversation away.
        game.Until("Bert", () => GatherMgr.Instance.CurrentNPCId != 0);
    }

    [Fact]
    public void Dying_while_typing_does_not_let_Enter_revive_the_hero()
    {
        Begin($$"""{ "RaidId": {{Hollow}} }""");
        game.Press(Key.Enter);
        game.Until("the text field", () => Keys.Typing);
        game.Type("hel");
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        TypeOn("the hero to die", () => Shows("Death/Revive"));
        var fallen = Clock.RealNow;
        // The typing runs on for a second after the death, so the Enter that follows belongs to a
        // player who is still writing.
        TypeOn("a second of typing", () => Clock.RealNow > fallen + 1);
        game.Press(Key.Enter);
        game.Play(1);
        // Enter brings the player's words back, so that he can send them.
        Assert.Equal((true, true), (Shows("Death/Revive"), Keys.Typing));
        // Escape first gives up the text field. Only then is E a command again instead of a
        // letter, and revives the hero.
        game.Press(Key.Escape);
        game.Play(1);
        game.Press(Key.E);
        game.UntilHome();

        // The condition of Until does the typing: each check presses P and plays 0.15 seconds, so
        // the letters keep coming for as long as the test waits.
        void TypeOn(string what, Func<bool> isOver) => game.Until(what, () =>
        {
            game.Press(Key.P);
            game.Play(0.15);
            return isOver();
        });
    }

    [Fact]
    public void A_window_closes_with_Escape_or_its_own_key_while_the_game_connects()
    {
        Begin();
        foreach (var key in (Key[])[Key.I, Key.Escape])
        {
            game.Press(Key.I);
            game.Find("Bag/Window");
            game.Play(0.6);
            EventConstants.SHOW_WAITING_PANEL.Send("Connecting…");
            game.Play(0.6);
            game.Press(key);
            game.Play(0.6);
            Assert.False(Shows("Bag/Window"));
            // The waiting panel has to go before the next pass, which would otherwise open the bag
            // beneath it.
            EventConstants.HIDE_WAITING_PANEL.Send();
        }
    }

    [Theory]
    [InlineData("home")]
    [InlineData("a notice")]
    [InlineData("the map")]
    public void Two_quick_Escapes_quit_the_game_when_nothing_is_open(string where)
    {
        Begin("{}");
        if (where == "the map")
        {
            game.Press(Key.M);
            game.UntilHome();
            game.HearTheGuide();
            game.Play(1);
            // This closes the card of the place that the current goal names.
            game.Press(Key.Escape);
        }
        // On the map an Escape has just closed the card. The pause keeps it from counting as the
        // first of the two below.
        game.Play(1);
        if (where == "a notice") GuiUtils.ShowNotice("3500001");
        game.Press(Key.Escape);
        game.Play(0.1);
        Assert.False(GameLoop.QuitAsked);
        game.Press(Key.Escape);
        Assert.True(GameLoop.QuitAsked);
    }

    /// <summary>Presses Escape, and plays on for that many seconds at that frame rate.</summary>
    void Escape(double seconds, int rate = 50)
    {
        // The key is down for one frame and up for the rest, Ceiling(seconds * rate) frames in
        // all. For 0.3 seconds that is 15 frames at a rate of 50, but 1.5 rounded up to 2 at a
        // rate of 5. Zero seconds still plays the frame with the press.
        Keys.Feed(Key.Escape, true);
        game.Frame(1f / rate);
        Keys.Feed(Key.Escape, false);
        for (var left = Math.Ceiling(seconds * rate) - 1; left > 0; left--) game.Frame(1f / rate);
    }

    [Theory]
    [InlineData(50)]
    [InlineData(30)]
    [InlineData(5)]
    public void Two_Escapes_within_a_third_of_a_second_quit_the_game_at_any_frame_rate(int rate)
    {
        Begin("{}");
        // At 5 frames a second the presses lie two frames apart, which is 0.4 seconds. They still
        // have to count as a quick pair, although at 50 frames the same gap is too long, as the
        // next test shows.
        Escape(0.3, rate);
        Escape(0, rate);
        Assert.True(GameLoop.QuitAsked);
    }

    [Fact]
    public void The_question_about_quitting_stays_until_the_player_can_have_read_it()
    {
        Begin("{}");
        // One Escape brings up the question when no second one follows quickly, so after 0.4
        // seconds it has only just appeared. The press at 0.4 must neither quit nor dismiss it;
        // the one at 0.7 dismisses it.
        Escape(0.4);
        Escape(0.3);
        Assert.Equal((true, false), (Asks, GameLoop.QuitAsked));
        Escape(0.3);
        Assert.Equal((false, false), (Asks, GameLoop.QuitAsked));
    }

    /// <summary>In a fight the mouse goes on clicking while the other hand presses Escape.</summary>
    [Fact]
    public void A_click_that_was_meant_for_the_world_does_not_leave_the_game()
    {
        Begin("{}");
        Escape(0.6);
        var yes = Driver.PlaceOf(game.Find("MessageBox/Yes"));
        // The question was needed only for the place of its Yes button. This press dismisses it,
        // and the next one asks again.
        Escape(1);
        Escape(0.2);
        // Only 0.2 seconds after Escape, a click on that place can't be an answer yet. It must
        // leave the game running and the question open, while the same click 0.6 seconds later
        // quits.
        game.Click(yes);
        Assert.Equal((true, false), (Asks, GameLoop.QuitAsked));
        game.Play(0.6);
        game.Click(yes);
        Assert.True(GameLoop.QuitAsked);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void The_question_about_quitting_highlights_no_button(int times)
    {
        Begin("{}");
        // With 2, the question is dismissed and asked again, so a highlight that starts only on
        // the second showing is caught too.
        for (; times > 0; times--)
        {
            Escape(0.6);
            Assert.True(Asks);
            Assert.DoesNotContain(Scenes.FindAll<Beckons>(), static button => button.IsPlaying);
            Escape(0.6);
        }
    }

    [Theory]
    [InlineData(0.1)]
    [InlineData(0.2)]
    [InlineData(0.28)]
    public void Pressing_Escape_again_and_again_after_closing_a_window_does_not_quit_the_game(double seconds)
    {
        Begin("{}");
        game.Press(Key.K);
        game.Find("Recipes/Window");
        game.Play(0.6);
        // These gaps are all short enough to quit the game from a fresh start. Here the first
        // press closes the recipes, and none of the nineteen that follow may pair up into a
        // request to quit.
        for (var times = 0; times < 20; times++) Escape(seconds);
        Assert.False(GameLoop.QuitAsked);
    }

    [Fact]
    public void Two_quick_Escapes_right_after_a_window_has_closed_by_itself_do_nothing()
    {
        Begin();
        game.Press(Key.K);
        game.Find("Recipes/Window");
        game.Play(1);
        // The window goes without a key. An Escape 0.1 seconds later may still have been meant for
        // it, so neither that press nor a quick second one may ask or quit.
        PanelManager.Close(PanelId.BLUEPRINT);
        game.Play(0.1);
        game.Press(Key.Escape);
        game.Play(0.1);
        game.Press(Key.Escape);
        game.Play(0.3);
        Assert.Equal((false, false), (Asks, GameLoop.QuitAsked));
    }

    [Fact]
    public void A_script_can_stop_the_stick_from_moving_the_hero()
    {
        Begin();
        GuiMgr.Instance.screenJoystick!.IsScreenPanelShow = true;
        game.Holding(Key.W, () =>
        {
            game.Play(0.5);
            Assert.False(Driver.Hero.State.IsMove);
            // W has been down all along, so the hero has to set off as soon as the stick is free,
            // without a new press.
            GuiMgr.Instance.screenJoystick.IsScreenPanelShow = false;
            game.Until("the hero to walk", () => Driver.Hero.State.IsMove, 1);
        });
    }

    [Fact]
    public void When_a_script_ends_a_push_of_the_stick_the_hero_stands_until_the_next_one()
    {
        Begin();
        game.Holding(Key.W, () =>
        {
            game.Until("the hero to walk", () => Driver.Hero.State.IsMove, 1);
            // This ends the push while W is still down. Unlike in the test above, the held key
            // must not start it again; the hero walks only after W has been released and pressed
            // anew below.
            GuiMgr.Instance.screenJoystick!.IsOnMove = false;
            game.Play(0.5);
            Assert.False(GuiMgr.Instance.screenJoystick.IsOnMove || Driver.Hero.State.IsMove);
        });
        game.HoldUntil(Key.W, "the hero to walk", () => Driver.Hero.State.IsMove, 1);
    }

    [Theory]
    [InlineData("the ground")]
    [InlineData("the stick")]
    [InlineData("beside the stick")]
    public void A_click_that_goes_nowhere_shows_the_movement_keys(string where)
    {
        Begin();
        var stick = Driver.PlaceOf(Scenes.Find("Stick")!);
        // There is neither a bush nor a person beside the hero here.
        game.StandAt(new(5.2f, 0, -10.6f));
        game.Play(0.5);
        // The targets are a point on the ground two metres from the hero, the middle of the stick,
        // and a spot 110 to the right of it on the screen.
        game.Click(where == "the ground" ? Driver.OnScreen(Driver.Hero.LocalPosition + new Vector3(0, 0, -2)) : where == "the stick" ? stick : stick + new Vector2(110, 0));
        game.Play(0.1);
        Assert.True(Shows("Stick/Base/Keys"));
        // The stick's bright rim doesn't cover the letters of its keys.
        Assert.True(Scenes.Find("Stick/Base/Rim")!.Transform.SiblingIndex < Scenes.Find("Stick/Base/Keys")!.Transform.SiblingIndex);
        game.Play(1);
        Assert.False(Shows("Stick/Base/Keys"));
    }

    [Fact]
    public void The_stick_leaves_a_window_just_as_its_keys_do()
    {
        Begin();
        // On this wide screen the window leaves the stick uncovered, so the grab below lands on
        // the stick.
        Screen.Resize(1800, 720);
        game.Press(Key.K);
        game.Find("Recipes/Window");
        game.Play(0.6);
        var stick = Driver.PlaceOf(Scenes.Find("Stick")!);
        game.Grab(stick);
        // Pulling the stick away from its middle does what holding a movement key does: the hero
        // walks and the window closes.
        game.MoveMouse(stick + new Vector2(0, 50));
        game.Until("the hero to walk", () => Driver.Hero.State.IsMove, 1);
        game.Drop();
        game.Play(0.5);
        Assert.False(Shows("Recipes/Window"));
    }

    [Fact]
    public void Clicking_the_heros_bars_opens_the_bag_and_ignores_the_scenery_behind()
    {
        Begin();
        game.Click(Driver.PlaceOf(Scenes.Find("Hud/Status/Health")!));
        game.Find("Bag/Window", 1);
        // The click must not have started an action with something in the world behind the bars.
        Assert.Null(Doing.Now);
        game.Play(1);
        // The bars in the bag's window belong to the window, so a click on them doesn't close it.
        game.Click(Driver.PlaceOf(Scenes.Find("Vitals/Health")!));
        game.Play(0.5);
        Assert.True(Shows("Bag/Window"));
    }

    /// <summary>If a plate let clicks through, one beside its button would reach what lies behind it.</summary>
    [Fact]
    public void Plates_with_buttons_catch_every_click_on_them()
    {
        game.WalkIn();
        // Takes the HUD's buttons, hidden ones included, finds the plate that each lies on and
        // keeps the plates without a TouchArea. Buttons with no plate drop out, and Distinct names
        // a plate once even if it carries several buttons.
        var open = from button in Scenes.Find("Hud")!.GetComponentsInChildren<Button>(includeInactive: true)
            let plate = PlateOf(button.Transform)
            where plate != null && plate.Object.GetComponent<TouchArea>() == null
            select plate.Object.Path;
        Assert.Empty(open.Distinct());

        // Climbs from the button towards the root and returns the first transform with a direct
        // child named Back that shows the Plate sprite. That background lies beside the button or
        // its parents, so checking the ancestors alone would miss it. The result is null if the
        // root is passed without a match.
        static Transform? PlateOf(Transform part)
        {
            for (var above = part; above != null; above = above.Parent)
                if (above.Children.Any(child => child.Object is { Name: "Back" } back && back.GetComponent<Sprite>() is { SpriteName: "Plate" })) return above;
            return null;
        }
    }
}
