/*
 * Plays hurried input in the real game and checks that each press acts on one thing only: a
 * window, a question, a conversation or the world. Most tests start with Begin, which loads an
 * account and waits for the HUD, then use Tap or TapUntil to press keys at set intervals. The
 * pauses between presses are the heart of each test: a short one must make the press count as a
 * leftover of the last thing, and a pause of about 0.6 seconds must make it count as meant.
 */
extern alias server;
using Mox.GUI;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Hud;

/// <summary>Every press belongs to one thing, even when the player is in a hurry.</summary>
public sealed class KeyOwnerTests : PlayedTests
{
    const int Wood = 1001, Fibre = 1702, Hat = 2703, Pack = 2704, PackRecipe = 7004, Bed = 4105;
    const uint Hollow = 23000201, Garden = 23005201;

    /// <summary>How long the title of a place shows after an arrival.</summary>
    const double TitleSeconds = 5;

    /// <summary>
    /// Asks only whether the object is in the scene, so a window that is still fading out counts as
    /// shown.
    /// </summary>
    static bool Shows(string name) => Scenes.Find(name) != null;

    void Tap(Key key, int times = 1)
    {
        // Each press is followed by 0.08 seconds of play, so six taps spread over at least half a
        // second instead of falling into one frame.
        for (var i = 0; i < times; i++)
        {
            game.Press(key);
            game.Play(0.08);
        }
    }

    void Begin(string account = "{}")
    {
        // The account has to be prepared before the hero walks in. Waiting for the bag button and
        // one more second keeps the arrival itself from disturbing the first key.
        game.Prepare(account);
        game.WalkIn();
        game.Reach("BagButton");
        game.Play(1);
    }

    [Fact]
    public void Hasty_Escapes_close_what_is_open_and_only_two_more_quit_the_game()
    {
        Begin();
        Tap(Key.I);
        game.Find("Bag/Window");
        new MessageBox("Notice", "It rains.").Show();
        game.Find("MessageBox");
        Tap(Key.Escape, 6);
        // Six presses are more than the notice and the bag need; the spare ones must not add up to
        // quitting.
        Assert.Equal((false, false), (Shows("Bag/Window"), GameLoop.QuitAsked));
        // The last Escape may have opened the question about quitting, which the player has to read before he can answer.
        game.Play(0.6);
        if (Shows("MessageBox")) Tap(Key.Escape);

        // The title of the place has to be gone first; then one Escape asks the question and the
        // next one answers it with yes.
        game.Play(TitleSeconds);
        Tap(Key.Escape);
        game.Find("MessageBox");
        Tap(Key.Escape);
        Assert.True(GameLoop.QuitAsked);
    }

    [Fact]
    public void Two_quick_Escapes_also_quit_at_a_low_frame_rate()
    {
        Begin();
        game.Play(TitleSeconds);
        for (var i = 0; i < 2; i++)
        {
            // The key is up again before the frame begins.
            Keys.Feed(Key.Escape, true);
            Keys.NoteUp(Key.Escape);
            // One long frame of 0.2 seconds sees a key that is already up, so a check of which
            // keys are down at this moment would miss both presses.
            game.Frame(0.2f);
        }
        Assert.True(GameLoop.QuitAsked);
    }

    [Fact]
    public void At_a_very_low_frame_rate_hasty_Escapes_that_close_a_window_do_not_quit()
    {
        Begin();
        Tap(Key.I);
        game.Find("Bag/Window");
        for (var i = 0; i < 8; i++)
        {
            Keys.Feed(Key.Escape, true);
            Keys.NoteUp(Key.Escape);
            // The presses lie 0.75 seconds of game time apart, longer than the 0.6 that is enough
            // elsewhere, yet at one frame each they must still count as hasty. All eight together
            // may close the bag but not quit.
            game.Frame(0.75f);
        }
        Assert.Equal((false, false), (Shows("Bag/Window"), GameLoop.QuitAsked));
    }

    [Fact]
    public void Escapes_meant_for_a_window_that_a_blow_has_just_closed_do_not_quit()
    {
        Begin();
        Tap(Key.K);
        game.Find("Recipes/Window");
        // The fight closes the recipes, not the player. He may still press Escape for them 0.9
        // seconds later, and even two presses must then be spent without quitting.
        Mox.Engine.FightManager.NoteBlow();
        Unasked.YieldToFight();
        game.Play(0.9);
        Tap(Key.Escape, 2);
        Assert.Equal((false, false), (Shows("Recipes/Window"), GameLoop.QuitAsked));
    }

    [Fact]
    public void A_new_step_closes_windows_and_questions_but_a_key_already_held_does_not()
    {
        Begin();
        // W goes down before the bag opens and stays down, so it is no new step and must leave the
        // bag open a second later.
        Keys.Feed(Key.W, true);
        game.Play(0.3);
        Tap(Key.I);
        game.Find("Bag/Window");
        game.Play(1);
        Assert.True(Shows("Bag/Window"));
        new MessageBox("Question", "Is it raining?") { No = "No" }.Show();
        game.Find("MessageBox");
        // Gives the question time to be seen before the step that dismisses it.
        game.Play(0.6);

        var from = Driver.Hero.LocalPosition;
        game.Hold(Key.D, 0.5);
        Keys.ReleaseAll();
        // D is newly pressed, so it closes both the question and the bag, and the same press must
        // also move the hero rather than be used up.
        Assert.Equal((false, false), (Shows("MessageBox"), Shows("Bag/Window")));
        Assert.True(Vector3.Distance(from, Driver.Hero.LocalPosition) > 0.5f);
    }

    [Theory]
    [InlineData(Key.I, "Bag/Window")]
    [InlineData(Key.K, "Recipes/Window")]
    public void A_letter_meant_for_a_window_that_a_blow_has_closed_opens_it_only_after_a_moment(Key letter, string window)
    {
        Begin();
        Tap(letter);
        game.Find(window);
        game.Play(1);
        Unasked.YieldToFight();
        // The first letter comes 0.3 seconds after the window was closed and must be ignored, as
        // it was meant to close it. About 0.6 seconds after that, the same letter opens the window
        // as usual.
        game.Play(0.3);
        Tap(letter);
        game.Play(0.5);
        Assert.False(Shows(window));
        Tap(letter);
        game.Find(window);
    }

    [Fact]
    public void Two_Escapes_within_one_slow_frame_also_quit()
    {
        Begin();
        game.Play(TitleSeconds);
        // Two presses with a single release reach the game before one frame; they must be counted
        // as two and not merged into one. The second frame leaves room for the question to open
        // and be answered.
        Keys.NotePress(Key.Escape);
        Keys.NotePress(Key.Escape);
        Keys.NoteUp(Key.Escape);
        game.Frame(0.2f);
        game.Frame(0.2f);
        Assert.True(GameLoop.QuitAsked);
    }

    /// <summary>The keys come so quickly that the second goes down before anything opened by the first has loaded.</summary>
    [Theory]
    [InlineData(Key.Escape, 0, Key.M)]
    [InlineData(Key.Escape, 1, Key.M)]
    [InlineData(Key.M, 1, Key.Escape)]
    [InlineData(Key.M, 15, Key.Escape)]
    [InlineData(Key.Escape, 1, Key.I)]
    [InlineData(Key.I, 1, Key.Escape)]
    [InlineData(Key.Escape, 1, Key.W)]
    public void Escape_and_another_key_in_quick_succession_leave_no_question_about_quitting(Key first, int frames, Key second)
    {
        Begin();
        game.Play(TitleSeconds);
        Keys.Feed(first, true);
        Keys.Feed(first, false);
        // With 0 frames both keys reach the same frame; with 15 the first has had time to begin
        // opening something.
        for (var i = 0; i < frames; i++) game.Frame();
        game.Press(second);
        game.Play(2);
        // No box at all reads as an empty text and passes. Another message may be open; only the
        // question about quitting is ruled out.
        Assert.DoesNotContain("leave the game", Driver.Text("MessageBox") ?? "");
    }

    [Fact]
    public void Leaving_a_place_declines_an_open_question_and_keeps_the_news()
    {
        // Collects each answer given to the question, so the single false shows that it was
        // declined once, and not merely hidden.
        List<bool> answers = [];
        Begin();
        new MessageBox("Notice", "It rains.").Show();
        new MessageBox("Question", "Is it raining?") { No = "No", Answered = answers.Add }.Show();
        game.TravelTo(Hollow);
        // The notice asks nothing and so has to be on screen again after the arrival, where the
        // question is gone.
        game.UntilText("It rains.", "MessageBox");
        Assert.Equal([false], answers);
    }

    [Fact]
    public void One_Escape_ends_a_conversation()
    {
        Begin();
        game.TalkTo(101);
        game.Find("Dialog");
        Tap(Key.Escape);
        // Leaves time for a question about quitting to appear, in case the one Escape did more
        // than end the conversation.
        game.Play(0.5);
        Assert.Equal((false, false), (Shows("Dialog"), Shows("MessageBox")));
    }

    /// <summary>Taps of E right after a conversation has closed do nothing; later ones use what is beside the hero. Only talking to people needs a pause.</summary>
    [Fact]
    public void Tapping_E_on_after_a_conversation_soon_uses_what_is_nearby()
    {
        Begin("""{ "Saved": { "Guide": { "Step": 12700014 }, "Bag": { "Items": "2701,1" }, "Journal": { "Quests": [ { "Id": 60005101 } ] } } }""");
        // Puts the hero beside a tree, so that E has something to do the moment the conversation
        // is over.
        game.StandAt(Driver.Resource("Tree")._objTransform!.Position - Vector3.UnitZ * 1.4f);
        game.Play(0.5);
        GuiUtils.ShowDialog(52021);
        game.Find("Dialog");
        TapUntil("the end of the conversation", () => !Shows("Dialog"));
        var over = Clock.RealNow;
        TapUntil("the hero to gather", () => Mox.Engine.Doing.Now is Mox.Engine.Gathering);
        // TapUntil presses at once and then every 0.4 seconds. The tap at 0 must therefore do
        // nothing, and one at about 0.4 or 0.8 must start the gathering.
        Assert.InRange(Clock.RealNow - over, 0.4, 1);
    }

    [Fact]
    public void Tapping_through_a_conversation_agrees_to_nothing_before_the_answers_have_been_seen()
    {
        Begin();
        game.TalkTo(101);
        TapUntil("a choice", () => Shows("Dialog/Option1"));
        // The counter goes up each time the condition is asked, which happens once per check and
        // again after a press, so 200 is a number of checks and not of taps.
        var taps = 0;
        TapUntil("the end of the tapping", () => taps++ == 200);
        // After all that tapping the choice is still open and still beckoning. Only after a pause
        // of 0.6 seconds does a single E answer it.
        Assert.True(Shows("Dialog/Option1") && Scenes.Find("Dialog/Option1")!.GetComponent<Beckons>()!.IsPlaying);
        game.Play(0.6);
        game.Press(Key.E);
        game.Until("an answer", () => !Shows("Dialog/Option1"), 1);
    }

    [Fact]
    public void Tapping_E_on_after_a_window_opens_no_other_at_once()
    {
        BeginBesideMotorbike();
        GuiUtils.ShowDialog(52021);
        game.Find("Dialog");
        TapUntil("the end of the conversation", () => !Shows("Dialog"));
        var over = Clock.RealNow;
        TapUntil("the motorbike's window", () => Shows("Motor"));
        // The same limits as for gathering: the tap that follows the conversation directly is
        // dropped, and a later one within a second opens the motorbike's window.
        Assert.InRange(Clock.RealNow - over, 0.4, 1);
    }

    [Fact]
    public void Tapping_E_on_after_a_clicked_conversation_means_the_same_villager_though_the_well_is_nearer()
    {
        Begin();
        game.StandAt(new(7.4f, 0, -3.8f));
        var bert = Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[101u]!.Value;
        // He walks a round, so the wait may be long; the hero stays put until Bert comes within
        // 3.5 of him.
        game.Until("Old Bert on his round", () => Vector3.Distance(bert.LocalPosition, Driver.Hero.LocalPosition) < 3.5f, 200);
        // Makes sure that something to gather is in reach as well, for otherwise E would have no
        // choice to make and the test would prove nothing.
        Assert.NotEqual(0, GatherMgr.Instance.CurrentGatherId);
        game.Click("UnitLayer/Old Bert_4000000101");
        TapUntil("a choice", () => Shows("Dialog/Option1"));
        game.Press(Key.Escape);
        game.Until("the end of the conversation", () => !Shows("Dialog"));
        game.Play(0.6);
        // Stops at either outcome, a conversation or gathering, so that a wrong choice fails at
        // the next assertion instead of running into the time limit.
        TapUntil("another conversation", () => Shows("Dialog") || Mox.Engine.Doing.Now is Mox.Engine.Gathering);
        Assert.True(Shows("Dialog"));
    }

    /// <summary>
    /// Waiting for the vehicle here leaves the tests with E already able to use it.
    /// </summary>
    void BeginBesideMotorbike()
    {
        Begin("""{ "Hero": { "level": 6 }, "Saved": { "Guide": { "Step": 12700110 } } }""");
        game.StandAt(new(-2.6f, 0, -2.6f));
        game.WalkToVehicle();
    }

    [Fact]
    public void E_talks_to_the_person_the_goal_names_rather_than_using_the_motorbike_nearby()
    {
        const uint Mara = 14900001;
        Begin("""{ "Saved": { "Guide": { "Step": 12705203 } } }""");
        game.StandAt(new(-2.6f, 0, -2.6f));
        game.WalkToVehicle();
        game.Until("Mara", () => Visitor() is { CanUseRes: true });
        // Sets her 1.2 behind the hero, so that she and the motorbike are both near.
        Visitor()!.LocalPosition = Driver.Hero.LocalPosition - Driver.Hero.Forward * 1.2f;
        // Works out again what E would act on, now that she has been moved by hand.
        GatherMgr.Instance.CheckOpt(Driver.Hero.LocalPosition);
        Assert.Equal(Visitor()!.Pid, GatherMgr.Instance.CurrentNPCId);

        // Searches anew at each call, as she may not have arrived yet; until then the result is
        // null.
        static BaseUnit? Visitor() => Data.playerUnits.GetUnits().OfType<BaseUnit>().FirstOrDefault(unit => unit.ClientData.SubType == Mara);
    }

    /// <summary>
    /// Presses E until the condition holds, at most once in 0.4 seconds of real time: a start at
    /// 10.0 gives presses at 10.0, 10.4 and 10.8. The condition is asked before a press, so nothing
    /// is pressed once it holds, and again after it, so that an immediate effect is noticed in the
    /// same check.
    /// </summary>
    void TapUntil(string what, Func<bool> condition)
    {
        const double BetweenTaps = 0.4;
        double next = Clock.RealNow;
        game.Until(what, () =>
        {
            if (condition()) return true;
            if (Clock.RealNow < next) return false;
            next = Clock.RealNow + BetweenTaps;
            game.Press(Key.E);
            return condition();
        });
    }

    [Fact]
    public void Far_from_enemies_the_hero_sneaks_as_soon_as_his_swing_is_over()
    {
        Begin();
        Tap(Key.Space);
        // Proves that C comes while the swing is still going on. The wish to sneak must then be
        // kept and carried out within 2 seconds, without a second press.
        Assert.True(Driver.Hero.State.InSkill());
        Tap(Key.C);
        game.Until("the hero to sneak", () => Driver.Hero.StateMachine.HasState(Jq.ConfigGen.UnitStateConfig.TwoDimRow.Sneak), 2);
    }

    [Fact]
    public void A_card_that_the_map_opens_by_itself_sends_nobody_off_before_it_can_be_seen()
    {
        Begin("""{ "Hero": { "level": 6 }, "Saved": { "Journal": { "Quests": [ { "Id": 60005101, "IsHandedIn": true } ] } } }""");
        game.TravelTo(Hollow);
        game.Press(Key.M);
        game.UntilHome();
        game.Find("MessageBox");
        game.Play(1);
        // The press that closes the notice, and one that comes too late, aren't meant for the card that then opens.
        Tap(Key.E);
        game.Play(0.2);
        // This tap comes about 0.3 seconds after the notice was closed, before the player can have
        // taken in the card. The card must still be there and the hero still on the map.
        Tap(Key.E);
        game.Find("Card/Enter");
        Assert.Equal(Jq.ConfigGen.RaidConfig.World, Data.CurrentRaidId);

        WorldMapMgr.Hud("ChoosedOneWorldHud", WorldMapMgr.Instance.GetWorldCityById((int)Jq.ConfigGen.RaidConfig.Home)!.Name);
        game.Play(1);
        game.OnServer((world, _) => world.Get<Marches>().Pace = 1);
        // After a second in view the card may take the key, and a single E is enough to set out.
        game.Press(Key.E);
        game.Until("the march", () => WorldMapMgr.Instance.IsMarching);
        game.Play(1);
        // During a march Escape is answered with a question, which is all that is checked here.
        game.Press(Key.Escape);
        game.Find("MessageBox");
    }

    /// <param name="pause">Seconds between the taps.</param>
    [Theory]
    [InlineData(Key.E, 0.05)]
    [InlineData(Key.E, 0.3)]
    [InlineData(Key.Q, 0.3)]
    public void Tapping_on_as_the_map_opens_goes_nowhere_but_one_later_press_sets_out_for_the_place_shown(Key key, double pause)
    {
        Begin("""{ "Hero": { "level": 6 }, "Saved": { "Guide": { "Step": 12700099 } } }""");
        Prefs.SetInt("player_first_goto_world", 1);
        Tap(Key.M);
        // The step includes the 0.08 seconds that Tap plays itself, so the tapping lasts about 5
        // seconds for each pause: 39 taps at 0.05 and 14 at 0.3.
        for (var tapping = 0d; tapping < 5; tapping += pause + 0.08)
        {
            Tap(key);
            game.Play(pause);
        }
        // The map has opened, but none of the taps has sent the hero anywhere.
        Assert.Equal((Jq.ConfigGen.RaidConfig.World, false), (Data.CurrentRaidId, WorldMapMgr.Instance.IsMarching));
        game.OnServer((world, _) => world.Get<Marches>().Pace = 1);
        game.Click("MessageBox/Window/Yes");
        game.Until("the goal's card", () => Shows("WorldHud/Card/Run"));
        // The card has only just appeared, so this tap belongs to the tapping before it. The next
        // one, after 0.6 seconds without a press, is meant for the card.
        Tap(key);
        game.Play(0.6);
        Assert.False(WorldMapMgr.Instance.IsMarching);
        Tap(key);
        game.Until("the march", () => WorldMapMgr.Instance.IsMarching);
        Assert.Equal(Garden, (uint)WorldMapMgr.Instance.GetWorldMoveTargetID());
    }

    [Fact]
    public void After_leaving_a_field_by_its_edge_tapping_E_on_leads_back_in_only_after_a_pause()
    {
        Begin("""{ "Hero": { "level": 6 }, "RaidId": 23000201, "Saved": { "Guide": { "Step": 12700019 } } }""");
        Prefs.SetInt("player_first_goto_world", 1);
        Keys.Feed(Key.S, true);
        // Five per cent beyond the way out, with S held, the hero leaves the field.
        game.StandAt(Field.WayOut!.Value * 1.05f);
        game.Until("the map", () => Shows("WorldHud/Menu/Here"));
        // Fifteen taps of 0.38 seconds each keep on for almost 6 seconds without a longer gap, and
        // none may lead back into the field.
        for (var i = 0; i < 15; i++)
        {
            Tap(Key.E);
            game.Play(0.3);
        }
        Assert.Equal((Jq.ConfigGen.RaidConfig.World, false), (Data.CurrentRaidId, WorldMapMgr.Instance.IsMarching));
        // S has been down during all the tapping; it is let go before the card is awaited, and E
        // then gets its quiet 0.6 seconds.
        Keys.ReleaseAll();
        game.Until("the card of the field", () => Shows("WorldHud/Card/Enter"));
        game.Play(0.6);
        Tap(Key.E);
        game.Until("the field", () => Data.CurrentRaidId == Hollow);
    }

    /// <summary>
    /// Each row takes away one means of travel: fuel 40 allows the ride, fuel 1 leaves running on
    /// 100 energy, and without energy only walking is left.
    /// </summary>
    [Theory]
    [InlineData(40, 100, "Ride")]
    [InlineData(1, 100, "Run")]
    [InlineData(1, 0, "Walk")]
    public void E_rides_if_the_fuel_lasts_runs_if_there_is_energy_and_otherwise_walks_to_the_chosen_place(int fuel, int energy, string way)
    {
        // With two dollar signs only doubled braces are filled in, so the single ones stay as part
        // of the JSON.
        Begin($$"""{ "Hero": { "level": 6 }, "Saved": { "Garage": { "Vehicle": { "gasoline": {{fuel}} } } } }""");
        Prefs.SetInt("player_first_goto_world", 1);
        Tap(Key.M);
        game.Click("MessageBox/Window/Yes");
        VehicleManager.Instance.MyCurrentVehicleDBId = VehicleManager.Instance.VehicleForMarch;
        (Data.energyInfo!.actionEnergy, Data.energyInfo.CurEnergy, Data.energyInfo.energyRestore) = (energy, energy, 3600);
        game.OnServer((world, _) => world.Get<Marches>().Pace = 1);
        WorldMapMgr.Hud("ChoosedOneWorldHud", WorldMapMgr.Instance.GetWorldCityById((int)Garden)!.Name);
        game.Play(1);
        // The letter must be shown on the expected button, so the player can see which way E will
        // take before he presses it.
        Assert.Equal("E", Scenes.Find($"WorldHud/Card/{way}/Key/Letter")!.GetComponent<Label>()!.Text);
        Tap(Key.E);
        game.Until("the march", () => WorldMapMgr.Instance.IsMarching);
    }

    [Fact]
    public void On_the_map_Enter_opens_the_chat_even_with_a_card_open_and_E_is_then_just_a_letter()
    {
        Begin("""{ "Hero": { "level": 6 } }""");
        Prefs.SetInt("player_first_goto_world", 1);
        Tap(Key.M);
        game.Click("MessageBox/Window/Yes");
        WorldMapMgr.Hud("ChoosedOneWorldHud", WorldMapMgr.Instance.GetWorldCityById((int)Hollow)!.Name);
        game.Play(1.5);
        // The card is open and would take E to set out. Once the chat field has opened, the same
        // key must go into the text and start no march.
        Tap(Key.Enter);
        game.Find("ChatWindow/Field");
        game.Play(1);
        Tap(Key.E);
        game.Play(1);
        Assert.False(WorldMapMgr.Instance.IsMarching);
    }

    [Fact]
    public void A_window_that_opens_by_itself_just_as_a_key_is_pressed_waits()
    {
        Begin();
        game.Play(TitleSeconds);
        Mox.Controller.GuideController.Instance.ShowMessage("1000266", "1001854");
        game.Find("MessageBox");
        // The key goes down right after the message was found. Aiming must work in spite of it,
        // and the message has to be there once the key is up.
        Keys.Feed((Key)'2', true);
        game.Play(0.5);
        Assert.True(IsAt("aim"));
        Keys.Feed((Key)'2', false);
        game.Find("MessageBox");
    }

    [Theory]
    [InlineData("aim")]
    [InlineData("Auto")]
    [InlineData("rest")]
    [InlineData("errand")]
    [InlineData("fire")]
    public void Escape_ends_what_the_hero_is_doing_and_asks_nothing(string deed)
    {
        Begin("""{ "Saved": { "Bag": { "Items": "1542,1" } } }""");
        switch (deed)
        {
            // Aiming lasts only as long as the key is down, so this deed leaves it held; it is let
            // go after the Escapes.
            case "aim": Keys.Feed((Key)'2', true); break;
            case "Auto": Tap(Key.T); break;
            case "fire": Tap((Key)'5'); break;
            case "errand":
                game.StandAt(new Vector3(3, 0, -8));
                Mox.GUI.TouchPickMgr.Instance.OnHitNpc(Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[101u]!.Value.Pid);
                break;
            case "rest":
                game.StandAt(new Vector3(0.2f, 0, 4.2f));
                var bed = FurnitureMgr.Instance.GetFurnitureByItemId(Bed)!;
                // E acts on whatever is in reach, so the bed has to be chosen before the key is
                // pressed.
                game.Until("the bed", () => GatherMgr.Instance.CurrentOptFurnitureId == bed.GetBuildingId());
                Tap(Key.E);
                break;
        }
        game.Until(deed, () => IsAt(deed), 3);
        game.Play(0.3);
        // The deed must have lasted 0.3 seconds, or the Escapes would have nothing to end and the
        // test would pass without cause.
        Assert.True(IsAt(deed));
        // The first press ends the deed. The second comes at once and must not be taken as a wish
        // to quit.
        Tap(Key.Escape, 2);
        game.Play(0.5);
        Assert.Equal((false, false, false), (IsAt(deed), Shows("MessageBox"), GameLoop.QuitAsked));
        Keys.Feed((Key)'2', false);
        game.Play(0.5);
        var place = Driver.Hero.LocalPosition;
        game.Hold(Key.D, 0.5);
        // The hero must be free to walk again, not just out of the deed.
        Assert.True(Vector3.Distance(place, Driver.Hero.LocalPosition) > 0.5f);
    }

    /// <summary>
    /// Anything not named here is taken for resting, so a new deed needs its own arm or it will be
    /// checked as a rest.
    /// </summary>
    static bool IsAt(string deed) => deed switch
    {
        "aim" => Mox.Engine.FightManager.CurrentSkillCircle != 0,
        "Auto" => Data.IsInAuto,
        "fire" => Data.touchCast != 0,
        "errand" => Mox.Engine.Doing.Now is Mox.Engine.Errand,
        _ => Mox.Engine.Doing.Now is Mox.Engine.Resting,
    };

    [Fact]
    public void The_key_that_closed_a_window_opens_it_again_at_once()
    {
        Begin();
        foreach (var shows in new[] { true, false, true, false })
        {
            Tap(Key.I);
            game.Play(0.1);
            // Both signs must agree for the bag to count as open: the window in the scene and the
            // panel manager's own record. No pause is needed here, as the player closed the bag
            // himself with the same key.
            Assert.Equal(shows, Shows("Bag/Window") && PanelManager.IsPanelOpened(PanelId.BAG));
        }
    }

    /// <summary>
    /// Adds up the counts of all stacks, so eating one piece shows even if its stack remains.
    /// </summary>
    static int Carried() => Mox.Game.PlayerItemManager.Instance.CommonItems.Sum(item => item.m_ItemCount);

    [Theory]
    [InlineData(PanelId.SYSTEMSETTING, Key.I, "Bag/Window")]
    [InlineData(PanelId.MINI_MAP_VIEW, Key.K, "Recipes/Window")]
    [InlineData((PanelId)1710, Key.I, "Bag/Window")]
    public void A_menu_key_replaces_any_window_that_a_step_would_close(PanelId open, Key key, string window)
    {
        Begin("""{ "Hero": { "level": 6 } }""");
        PanelManager.CheckShow(open);
        // Waits until the window has its cross, by which time it can be closed.
        game.Until("the window", () => PanelManager.CrossOf(open) != null);
        game.Play(0.6);
        var carried = Carried();
        Tap(Key.Q);
        // Eating with the window open shows that Q still reaches the hero there; the menu key is
        // tried only after that.
        game.Until("a bite", () => Carried() < carried);
        Tap(key);
        game.Find(window);
        Assert.False(PanelManager.IsPanelOpened(open));
    }

    [Fact]
    public void The_map_replaces_an_open_window_and_leads_to_the_recipes_and_back_home()
    {
        Begin("""{ "Hero": { "level": 6 }, "Saved": { "Guide": { "Step": 12700014 } } }""");
        Tap(Key.I);
        game.Find("Bag/Window");
        Tap(Key.M);
        game.Find("WorldHud/Menu/Map");
        game.Play(1.5);
        // Somebody may or may not start to talk at this point. Closing the panel if it is there
        // keeps the keys below for the map.
        if (Shows("Talk")) PanelManager.Close(PanelId.NPC_CHATDIALOG);
        game.Play(0.5);
        var ahead = Data.cameraManager!.moveOffPosition.Z;
        game.Hold(Key.W, 0.5);
        // On the map W moves the view and not the hero, so the camera's offset is compared.
        Assert.True(Data.cameraManager.moveOffPosition.Z > ahead + 1);
        Tap(Key.K);
        game.Find("Recipes/Window");
        game.Play(0.3);
        Tap(Key.M);
        // The same key that opened the map leaves it, even from the recipes, and the HUD of home
        // must be back as well.
        game.Until("home", () => Data.CurrentRaidId == Jq.ConfigGen.RaidConfig.Home && Shows("Hud/Menu/Map"));
    }

    [Fact]
    public void Dying_while_tapping_E_still_shows_what_has_happened()
    {
        Begin();
        Tap(Key.E, 3);
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        game.Find("Death/Revive");
        // Fifteen taps take at least 1.2 seconds, twice the pause used below. The wait must
        // therefore run from the last tap and not from the opening of the panel, or one of them
        // would revive the hero unseen.
        for (var i = 0; i < 15; i++) Tap(Key.E);
        Assert.True(Shows("Death/Revive"));
        game.Play(0.6);
        Tap(Key.E);
        game.Until("the hero to live", () => !Shows("Death/Revive"));
    }

    [Fact]
    public void Nothing_opens_over_the_message_being_typed()
    {
        Begin();
        Tap(Key.Enter);
        game.Find("ChatWindow/Field");
        game.Type("see you ");
        // The notice is to wait for a calm moment, and three seconds with an unfinished message in
        // the field are not one.
        new MessageBox("Notice", "It rains.").ShowWhenCalm();
        game.Play(3);
        Assert.False(Shows("MessageBox"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_double_click_learns_a_recipe_without_making_the_item(bool byKey)
    {
        Begin($$"""{ "Hero": { "level": 3 }, "Saved": { "Bag": { "Items": "{{Fibre}},60;{{Wood}},10" } } }""");
        PanelManager.CheckShow(PanelId.BLUEPRINT, PackRecipe);
        game.UntilText("Learn", "Recipes/Main");
        Twice("Recipes/Main", byKey);
        game.UntilText("Craft", "Recipes/Main");
        game.Play(1);
        // Learning turns the same button into Craft, so the second half of the double click could
        // have made the item. The count is asked of the server, where the bag is kept.
        Assert.Equal(0, game.Ask((world, me) => world.Get<Bags>().Count(me, Pack)));
        game.Click("Recipes/Main");
        game.Until("the item", () => game.Ask((world, me) => world.Get<Bags>().Count(me, Pack)) == 1);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_double_click_puts_the_hat_on_and_not_off_again(bool byKey)
    {
        // Gives the hero one hat in exchange for nothing, since a fresh account is not relied on
        // to have it.
        Begin();
        game.OnServer((world, me) => world.Get<Bags>().Trade(me, new Goods(), Goods.Of(Hat, 1)));
        Tap(Key.I);
        game.Click("Bag/Worn/Hat");
        game.UntilText("Equip", "Bag/Main");
        Twice("Bag/Main", byKey);
        game.Play(1);
        // The first click puts the hat on and turns the button to its opposite; the second must
        // not take it off. A later single click has to do so, which shows that the button isn't
        // simply dead.
        Assert.NotEqual(0, HeroMgr.Instance.MainHero!.equipSlot1);
        game.Click("Bag/Main");
        game.Until("a bare head", () => HeroMgr.Instance.MainHero!.equipSlot1 == 0);
    }

    void Twice(string button, bool byKey)
    {
        // Clicks the same spot both times rather than looking for the button again, just as a real
        // double click would, whatever the button has become by then.
        var place = game.Reach(button);
        for (var i = 0; i < 2; i++)
        {
            if (byKey) Tap(Key.E);
            else game.Click(place);
            // By key the two presses are about 0.18 seconds apart, counting the 0.08 that Tap
            // plays.
            game.Play(0.1);
        }
    }
}
