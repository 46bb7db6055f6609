/*
 * Plays the client through fights, walks, lessons and logouts, and checks when windows may open or
 * must close, and what the keys do meanwhile. The fighting tests put the hero in the hollow with
 * BeginInTheHollow or BeginBeforeTheSentry, provoke the sentry with StepUp and end the fight with
 * Defeat. Others report a blow straight to FightManager, with no enemy involved. Saved state goes
 * in through game.Prepare and has to be there before game.WalkIn. Shows asks whether a node is in
 * the scene at this moment, and game.OnServer and game.Ask reach into the server's own state.
 */
extern alias server;
using Mox.Controller;
using Mox.GUI;
using Mox.Tutorial;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Hud;

/// <summary>What interrupts the player, and what his keys do in the meantime.</summary>
public sealed class CalmTests : PlayedTests
{
    const int Sentry = 10702001, Dog = 10700009, HatLesson = 12800012;
    const uint Bert = 101;

    /// <summary>
    /// Looks once and runs no frame, so a false result means only that the node is not there yet.
    /// Tests that expect a window to come use game.Find or game.Until.
    /// </summary>
    static bool Shows(string name) => Scenes.Find(name) != null;

    /// <summary>Goes to the sentry of Quiet Hollow, and waits until it strikes.</summary>
    void BeStruck()
    {
        BeginBeforeTheSentry();
        StepUp();
    }

    /// <summary>
    /// Needs the sentry to be known to the client already. The hero is set down 1.5 units from it,
    /// and his health is read before another frame runs, so that the very first loss ends the wait.
    /// </summary>
    void StepUp()
    {
        Driver.Hero.LocalPosition = Data.GetEnemyByCfgId(Sentry)!.LocalPosition + new Vector3(0, 0, -1.5f);
        var before = Driver.Hero.ClientData.Hp;
        game.Until("a blow", () => Driver.Hero.ClientData.Hp < before);
    }

    /// <summary>
    /// The pattern also accepts a sentry that is no longer listed, because null does not match it
    /// either. Without that, a body cleared away between two checks would leave the wait hanging.
    /// </summary>
    void Defeat() => game.HoldUntil(Key.Space, "his death", () => Data.GetEnemyByCfgId(Sentry) is not { IsDead: false }, 60);

    /// <summary>
    /// State and preference are both set before WalkIn, which starts the game from them. The hero
    /// begins some way from the sentry, so a test can decide for itself when the fight starts.
    /// </summary>
    void BeginInTheHollow()
    {
        game.Prepare("""{ "RaidId": 23000201, "X": 0.5, "Z": -5, "Hero": { "level": 5 } }""");
        Prefs.SetInt(Mox.Constants.PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        game.WalkIn();
    }

    void BeginBeforeTheSentry()
    {
        BeginInTheHollow();
        // StepUp reads the sentry's position without a null check, so this wait makes sure that
        // the sentry has arrived and its model is ready.
        game.Until("the sentry", () => Data.GetEnemyByCfgId(Sentry) is { CanUseRes: true });
    }

    [Fact]
    public void Nothing_opens_by_itself_while_the_hero_is_under_attack()
    {
        BeStruck();
        // Three different ways of opening something are tried in the same fight, since each of
        // them has to hold back.
        GuideController.Instance.ShowMessage("1000266", "1001854");
        PanelManager.ShowWhenCalm(PanelId.NPC_CHATDIALOG, new object?[] { null, false, 48005101u, 14900001, 0u });
        GuiUtils.ShowDialogWhenCalm(52021);
        game.Play(0.5);
        Assert.Equal((false, false, false), (Shows("MessageBox"), Shows("Talk"), Shows("Dialog")));
        Defeat();
        // They then open one after the other, and the key that has won the fight closes none of them.
        game.Find("MessageBox");
        // The talk was asked for during the fight as well, but has to wait until the message box
        // has been answered.
        Assert.False(Shows("Talk"));
        game.Click("MessageBox/Yes");
        game.Find("Talk");
        game.Play(1);
        Assert.True(Shows("Talk"));
    }

    [Fact]
    public void Nothing_opens_by_itself_while_the_camera_shows_a_place()
    {
        game.WalkIn();
        game.Until("the end of the greeting", () => !NoticeUIMsgQueue.IsNamingPlace);
        game.Play(1);
        // Mara's answer to "Where would you build?"
        GuiUtils.ShowDialog(52012);
        GuideController.Instance.ShowMessage("1000266", "1001854");
        // LeftBy is null before the flight as well as after it. Without waiting for the start
        // first, the next wait could end at once and check nothing.
        game.Until("the flight", () => CameraManager.Flight.LeftBy() != null);
        game.Until("its end", () =>
        {
            Assert.False(Shows("MessageBox"));
            return CameraManager.Flight.LeftBy() == null;
        });
        game.Find("MessageBox");
    }

    [Fact]
    public void No_dialogue_opens_by_itself_while_the_hero_is_heading_for_an_enemy()
    {
        BeginBeforeTheSentry();
        var sentry = Data.GetEnemyByCfgId(Sentry)!;
        // At 13 units the hero needs time to get there, so the dialogue is asked for while he is
        // on his way and before any blow has been struck.
        game.StandAt(sentry.LocalPosition - 13 * Vector3.UnitZ);
        game.Play(1);
        game.Click(sentry.LocalPosition + Vector3.UnitY);
        GuiUtils.ShowDialogWhenCalm(52021);
        game.Play(3);
        Assert.False(Shows("Dialog"));
    }

    [Fact]
    public void A_window_that_opened_by_itself_closes_in_a_fight_and_returns_afterwards()
    {
        BeginInTheHollow();
        // Nothing is going on yet, so the window opens straight away. That makes it one that
        // opened by itself, which a fight may close and has to bring back.
        PanelManager.ShowWhenCalm(PanelId.NPC_CHATDIALOG, new object?[] { null, false, 48005101u, 14900001, 0u });
        game.Find("Talk");
        StepUp();
        game.Until("a free view", () => !Shows("Talk") && !WindowCover.Shows);
        Defeat();
        game.Find("Talk");
    }

    [Fact]
    public void No_notice_takes_the_keys_from_a_player_who_is_walking_or_being_hunted()
    {
        BeginBeforeTheSentry();
        // S is held for the whole block, so the notice is asked for while the hero is walking. It
        // may appear only after the key has been released.
        game.Holding(Key.S, () =>
        {
            game.Play(0.2);
            GuideController.Instance.ShowMessage("1000266", "1001854");
            game.Play(1);
            Assert.False(Shows("MessageBox"));
        });
        game.Find("MessageBox");

        var health = Driver.Hero.ClientData.Hp;
        // At 4 units the sentry hunts the hero but has not hit him yet. The unchanged health below
        // proves that the notice goes before the first blow, not because of it.
        Driver.Hero.LocalPosition = Data.GetEnemyByCfgId(Sentry)!.LocalPosition + new Vector3(0, 0, -4);
        game.Until("a free view", () => !Shows("MessageBox") && !WindowCover.Shows);
        Assert.Equal(health, Driver.Hero.ClientData.Hp);
        var place = Driver.Hero.LocalPosition;
        // Proves that the keys work again: half a second of walking must carry the hero more than
        // half a unit.
        game.Hold(Key.S, 0.5);
        Assert.True(Vector3.Distance(place, Driver.Hero.LocalPosition) > 0.5f);
    }

    [Theory]
    [InlineData(0.2, true)]
    [InlineData(2, false)]
    public void A_notice_closed_by_a_blow_returns_unless_the_player_has_had_time_to_read_it(double seen, bool comesAgain)
    {
        BeginBeforeTheSentry();
        GuideController.Instance.ShowMessage("1000266", "1001854");
        game.Find("MessageBox");
        game.Play(seen);
        // Reports a blow without an enemy, so the fight runs out by itself. The 6 seconds below
        // give it time to do so, and give the notice time to return. After 0.2 seconds on the
        // screen it must come back; after 2 seconds it counts as read.
        Mox.Engine.FightManager.NoteBlow();
        game.Until("a free view", () => !Shows("MessageBox"));
        game.Play(6);
        Assert.Equal(comesAgain, Shows("MessageBox"));
    }

    [Fact]
    public void The_attack_key_skips_nothing_that_the_guide_says()
    {
        game.WalkIn();
        // Space is tried in two ways: held down since before the talk opened, and then pressed
        // four separate times. Neither may move the talk on, whereas a single E closes it once the
        // text is complete.
        game.Holding(Key.Space, () =>
        {
            PanelManager.CheckShow(PanelId.NPC_CHATDIALOG, new object?[] { null, false, 48005101u, 14900001, 0u });
            game.Find("Talk/Window/Next");
            game.Play(1);
            Assert.True(Shows("Talk"));
        });
        for (var i = 0; i < 4; i++)
        {
            game.Play(1);
            game.Press(Key.Space);
        }
        Assert.True(Shows("Talk"));
        // Her words appear letter by letter, one each frame, so the first E shows the rest at once.
        game.Until("her last word", () => !Scenes.Find("Talk")!.GetComponent<DialogView>()!.isShowTextOneByOne);
        game.Press(Key.E);
        game.Until("the end", () => !Shows("Talk"));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void A_key_held_since_a_tip_was_open_strikes_the_enemy_that_attacks_meanwhile(int presses)
    {
        BeginInTheHollow();
        PanelManager.ShowWhenCalm(PanelId.NPC_CHATDIALOG, new object?[] { null, false, 48005101u, 14900001, 0u });
        game.Find("Talk/Window/Next");
        game.Play(0.5);
        // Runs presses - 1 times: not at all in the first case and once in the second, which adds
        // a separate tap before the key is held.
        for (var i = 1; i < presses; i++) game.Press(Key.Space);
        game.Play(0.1);
        game.Holding(Key.Space, () =>
        {
            game.Play(0.1);
            StepUp();
            game.Until("a free view", () => !Shows("Talk"));
            // True once the sentry has lost health, and also if it is dead or gone, since the
            // pattern then fails to match. The key has been down since the talk was open and must
            // not need pressing again.
            game.Until("the hero's swing", () => Data.GetEnemyByCfgId(Sentry) is not { IsDead: false, ClientData: var sentry } || sentry.Hp < sentry.MaxHp, 3);
        });
    }

    [Fact]
    public void A_window_opened_during_a_fight_stays_until_the_player_closes_it_and_he_can_then_act_at_once()
    {
        BeginBeforeTheSentry();
        game.Reach("BagButton");
        // The fight begins before the bag is opened. That is the difference from a window that is
        // already open when the first blow falls, which is closed.
        StepUp();
        game.Press(Key.I);
        game.Find("Bag/Window");
        var health = Driver.Hero.ClientData;
        // Brings the hero down to just over a fifth of his full health. With 100 of 100 the harm
        // is 100 - 20 - 1 = 79, which leaves 21. Even the next blow, at such low health, must not
        // close the bag.
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, health.Hp - health.MaxHp / 5 - 1));
        StepUp();
        Assert.True(Shows("Bag/Window"));
        game.Press(Key.Escape);
        // Space goes down right after Escape, so a pause in which the keys are ignored after
        // closing would use up part of the 2 seconds.
        game.Holding(Key.Space, () => game.Until("the hero's swing", () => Data.GetEnemyByCfgId(Sentry) is not { IsDead: false, ClientData: var sentry } || sentry.Hp < sentry.MaxHp, 2));
    }

    [Fact]
    public void The_first_blow_of_a_fight_closes_an_open_window_and_says_why()
    {
        BeginBeforeTheSentry();
        game.Reach("BagButton");
        // Opened while it is still calm, so the blow that follows is the first of the fight.
        game.Press(Key.K);
        game.Find("Recipes/Window");
        StepUp();
        game.UntilText("You're under attack");
        game.Until("a free view", () => !Shows("Recipes") && !WindowCover.Shows, 0.5);
    }

    [Fact]
    public void A_fight_ends_a_dialogue_that_is_open_but_not_one_that_begins_later()
    {
        game.WalkIn();
        GuiUtils.ShowDialog(52021);
        game.Find("Dialog");
        Mox.Engine.FightManager.NoteBlow();
        game.Until("a free view", () => !Shows("Dialog"), 0.5);
        // The blow is still recent, so this dialogue begins during the fight. It was asked for
        // directly and not with ShowDialogWhenCalm, so it opens and must stay.
        GuiUtils.ShowDialog(52021);
        game.Find("Dialog");
        game.Play(0.5);
        Assert.True(Shows("Dialog"));
    }

    [Fact]
    public void E_is_for_the_dog_only_when_nothing_else_is_near()
    {
        // With two dollar signs only doubled braces insert a value, so the braces of the JSON can
        // stand as they are.
        game.Prepare($$"""{ "Saved": { "Kennel": { "Pet": { "petId": {{Dog}}, "name": "Rex", "hp": 80, "hunger": 50, "state": 2 } } } }""");
        game.WalkIn();
        game.WalkToPet();
        var bush = game.Approach("Berry bush");
        // The dog is put on the very spot where the hero stands, so it is nearer than the bush.
        // The bush must win all the same, and CheckOpt makes the choice again for the new
        // positions.
        Data.GetPlayerPet(Data.myId)!.LocalPosition = Driver.Hero.LocalPosition;
        game.Play(0.5);
        GatherMgr.Instance.CheckOpt(Driver.Hero.LocalPosition);
        Assert.Equal((bush.resource.globalId, 0ul), (GatherMgr.Instance.CurrentGatherId, GatherMgr.Instance.CurrentPetId));

        // People and things take turns by how near they are.
        game.WalkTo("UnitLayer/Old Bert_4000000101", 1.4f);
        Data.GetPlayerPet(Data.myId)!.LocalPosition = Driver.Hero.LocalPosition;
        GatherMgr.Instance.CheckOpt(Driver.Hero.LocalPosition);
        game.Play(0.2);
        game.Press(Key.E);
        game.Find("Dialog");
        Assert.False(Shows("Pet/Window"));

        // One press too many doesn't start the conversation again.
        for (var i = 0; i < 30 && Shows("Dialog"); i++)
        {
            // Without options E moves on; otherwise the highest numbered option is chosen. With
            // options 1 to 3, '0' + 3 gives the key for 3, since the digit keys have the values of
            // their characters.
            game.Press(Scenes.Find("Dialog/Option1") == null ? Key.E : (Key)('0' + Enumerable.Range(1, 9).Last(i => Scenes.Find($"Dialog/Option{i}") != null)));
            game.Play(0.15);
        }
        // This press comes straight after the closing one and has to be ignored. The same key a
        // good second later must start a new conversation, so E is blocked only briefly.
        game.Press(Key.E);
        game.Play(0.4);
        Assert.False(Shows("Dialog"));
        game.Play(1);
        game.Press(Key.E);
        game.Find("Dialog");
    }

    [Fact]
    public void In_a_place_without_chat_typing_moves_nothing_and_Enter_says_why_and_keeps_the_text()
    {
        game.Prepare("""{ "RaidId": 23000201 }""");
        Prefs.SetInt(Mox.Constants.PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        game.WalkIn();
        game.Reach("ChatButton");
        game.Press(Key.Enter);
        var field = game.Find("ChatWindow/Field").GetComponent<InputField>()!;
        var place = Driver.Hero.LocalPosition;
        // Elsewhere these keys walk, open the bag, open the map and use things. Hold moves only
        // the keys and enters no text, so the letters follow separately with Type.
        foreach (var key in (Key[])[Key.S, Key.I, Key.M, Key.E]) game.Hold(key, 0.3);
        game.Type("sime");
        game.Press(Key.Enter);
        game.UntilText("You can't write from here", "Notices", seconds: 1);
        // All four are compared at once: the hero hasn't moved, the text is still in the field,
        // the bag is closed and the place is the same.
        Assert.Equal((place, "sime", false, 23000201u), (Driver.Hero.LocalPosition, field.Value, Shows("Bag/Window"), Data.CurrentRaidId));
    }

    [Fact]
    public void Being_struck_while_chatting_does_not_interrupt_the_typing()
    {
        // With a dovecote at home, the player can also write from the wild.
        game.Prepare("""
            { "RaidId": 23000201, "X": 0.5, "Z": -5, "Hero": { "level": 5 },
              "Saved": { "House": { "Furniture": [ { "furnitureId": 1, "unitId": 5000000001, "itemId": 10030015, "x": 4, "z": -4, "hp": -1 } ] } } }
            """);
        Prefs.SetInt(Mox.Constants.PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        game.WalkIn();
        game.Reach("ChatButton");
        game.Press(Key.Enter);
        var field = game.Find("ChatWindow/Field").GetComponent<InputField>()!;
        StepUp();
        game.Type("help");
        // Taken after the blow, so that the distance at the end measures only what the hero has
        // walked since.
        var place = Driver.Hero.LocalPosition;
        game.Play(2);
        game.Hold(Key.S, 0.3);
        game.Type("s!");
        // "help" and "s!" make one text, so the blow has neither emptied the field nor taken the
        // focus from it.
        Assert.Equal(("helps!", true), (field.Value, field.IsSelected));
        game.Press(Key.Escape);
        game.Until("the end of the chat", () => !Shows("ChatWindow"));
        game.Hold(Key.S, 0.5);
        Assert.True(Vector3.Distance(place, Driver.Hero.LocalPosition) > 0.5f);
    }

    [Fact]
    public void Opening_the_chat_right_after_a_fight_loses_no_letter()
    {
        game.WalkIn();
        game.Reach("ChatButton");
        Mox.Engine.FightManager.NoteBlow();
        game.Press(Key.Enter);
        var field = game.Find("ChatWindow/Field").GetComponent<InputField>()!;
        game.Play(2);
        game.Type("hello");
        // The fight must still be on at the end, otherwise the letters would have been typed in
        // peace and the test would prove nothing.
        Assert.Equal((true, "hello"), (Mox.Engine.FightManager.IsInFight, field.Value));
    }

    [Fact]
    public void Escape_also_closes_the_question_that_it_has_opened()
    {
        game.WalkIn();
        // The title of the place goes first.
        game.Play(5);
        game.Press(Key.Escape);
        game.UntilText("leave the game?", "MessageBox");
        game.Play(0.5);
        // The key that opened the question has to close it, and must count neither as a yes nor as
        // a request to open it again. The pause and the check of QuitAsked below cover both.
        game.Press(Key.Escape);
        game.Until("its end", () => !Shows("MessageBox"));
        game.Play(0.5);
        Assert.Equal((false, false), (Shows("MessageBox"), GameLoop.QuitAsked));
    }

    [Fact]
    public void Escape_during_a_photo_opens_no_question()
    {
        const PanelId Photo = PanelId.SHARE_PANEL;
        game.WalkIn();
        PanelManager.CheckShow(Photo);
        game.Find("Photo/Print");
        // Escape belongs to the photo here. The same press must not also reach the question
        // whether to leave the game.
        game.Press(Key.Escape);
        game.Until("its end", () => !Shows("Photo/Print"));
        Assert.False(Shows("MessageBox"));

        // Nor does an Escape just after the photo has closed by itself.
        PanelManager.CheckShow(Photo);
        game.Find("Photo/Print");
        game.Until("its end", () => !Shows("Photo/Print"));
        game.Press(Key.Escape);
        game.Play(0.3);
        Assert.False(Shows("MessageBox"));
    }

    [Fact]
    public void A_notice_closed_by_a_blow_leaves_an_open_question_alone()
    {
        BeginInTheHollow();
        GuiUtils.ShowReconnectMessage();
        game.Find("MessageBox");
        // Questions and notices use the same MessageBox node, so only the text can tell which of
        // them is open.
        var question = Driver.Text("MessageBox");
        GuideController.Instance.ShowMessage("1000266", "1001854");
        game.Play(0.3);
        StepUp();
        game.Play(0.3);
        Assert.Equal(question, Driver.Text("MessageBox"));
    }

    [Fact]
    public void A_notice_left_open_at_logout_does_not_block_later_ones()
    {
        game.WalkIn();
        GuideController.Instance.ShowMessage("1000266", "1001854");
        game.Find("MessageBox");
        Data.LogOut();
        game.Find("Login/Card");
        game.WalkIn();
        // The old notice may or may not come back after the second login. Both are accepted, as
        // long as the next one can open once the view is free.
        if (Shows("MessageBox")) game.Click("MessageBox/Yes");
        game.Until("a free view", () => !Shows("MessageBox"));
        GuideController.Instance.ShowMessage("1000266", "1001854");
        game.Find("MessageBox");
    }

    [Fact]
    public void Windows_waiting_for_a_calm_moment_do_not_open_after_logout()
    {
        game.WalkIn();
        PanelManager.CheckShow(PanelId.SEVEN_DAY_PANEL, "");
        game.Click("SevenDays/Window/Close");
        // The open bag keeps the moment from being calm, so the panel asked for next is still
        // waiting when the player logs out.
        game.Press(Key.I);
        game.Find("Bag");
        PanelManager.ShowWhenCalm(PanelId.SEVEN_DAY_PANEL, "");
        Data.LogOut();
        game.Find("Login/Card");
        Assert.Null(Scenes.Find("SevenDays"));
    }

    [Fact]
    public void The_hat_lesson_waits_for_its_control_and_its_last_step_can_be_done_by_key()
    {
        game.Prepare("""{ "Saved": { "Bag": { "Items": "1702,6" } } }""");
        game.WalkIn();
        game.Click("BagButton");
        game.Find("Bag/Window");
        TutorialSystem.Instance.InitTutorial(HatLesson);
        game.Play(6);
        // The lesson must be running but not visible: waiting behind the bag, not given up.
        Assert.Equal((false, true), (Shows("Tutorial/Lesson"), TutorialSystem.Instance.TutorialLogic != null));
        game.Press(Key.I);
        game.Click("Tutorial/Hole1");
        game.UntilText("Craft it", "Tutorial");
        game.Play(0.3);
        game.Press(Key.E);
        // Asks the server and not the bag window, so the hat must really have been made, and only
        // once.
        game.Until("the hat", () => game.Ask((world, me) => world.Get<Bags>().Count(me, 2703)) == 1);
    }

    [Fact]
    public void No_window_covers_the_way_back_to_life()
    {
        game.WalkIn();
        game.Reach("ChatButton");
        game.Press(Key.Enter);
        // The player has finished typing his message.
        game.Find("ChatWindow/Field").GetComponent<InputField>()!.IsSelected = false;
        GuideController.Instance.ShowMessage("1000266", "1001854");
        game.Find("MessageBox");
        // Far more harm than the hero has health, so he dies with both the chat and the notice
        // open. The two must give way without a click from the player.
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        game.Find("Death/Revive");
        game.Until("a free view", () => !Shows("ChatWindow") && !Shows("MessageBox"));
    }

    [Fact]
    public void Leaving_a_bush_early_does_not_count_as_picking_berries_whatever_is_found_next()
    {
        const int PickBerries = 12700002, Coin = 1;
        game.Prepare($$"""{ "Saved": { "Guide": { "Step": {{PickBerries}} } } }""");
        game.WalkIn();
        game.Approach("Berry bush");
        game.HoldUntil(Key.E, "the hero to gather", () => Driver.Hero.StateMachine.HasState(Jq.ConfigGen.UnitStateConfig.TwoDimRow.GatherS));
        // The hero is moved away as soon as he has begun to gather, so the bush yields nothing.
        Driver.Hero.LocalPosition += new Vector3(0, 0, -4);
        game.Play(2);
        Assert.Equal(PickBerries, (int)GuideController.Instance.GetCurrentGuideData()!.guideConfigId);
        // A gain that has nothing to do with the bush must not be taken for berries. The full name
        // is needed because Gathering alone would mean the test namespace of that name.
        game.OnServer((_, me) => server::Nerrin.Server.Gathering.ShowGain(me, Goods.Of(Coin, 1)));
        game.Play(2);
        Assert.Equal(PickBerries, (int)GuideController.Instance.GetCurrentGuideData()!.guideConfigId);
    }

    [Fact]
    public void A_reward_is_announced_only_when_it_is_in_the_bag()
    {
        const int BuildWall = 12700012, Wood = 1001;
        // So much wood leaves no room for the reward, and the server's refusal shows up as the
        // fault awaited below.
        game.Prepare($$"""{ "Saved": { "Guide": { "Step": {{BuildWall}}, "Seen": [ {{BuildWall}} ] }, "Bag": { "Items": "{{Wood}},4000" } } }""");
        game.WalkIn();
        game.UntilFault("Error Code");
        game.Play(1);
        Assert.False(Shows("MessageBox"));
        // Takes 3990 of the 4000 pieces away and gives nothing for them. With room in the bag the
        // reward can be handed over, and only then may it be announced.
        game.OnServer((world, me) => world.Get<Bags>().Trade(me, Goods.Of(Wood, 3990), new Goods()));
        game.UntilText("Your reward is in your bag", "MessageBox");
    }

    [Fact]
    public void Names_on_the_map_keep_clear_of_the_buttons()
    {
        game.Prepare("""{ "Hero": { "level": 6 }, "Saved": { "Guide": { "Step": 12700014 } } }""");
        game.WalkIn();
        game.Click("Hud/Menu/Map");
        game.Find("CityPlate/Row");
        game.Play(1);
        // A talk that has opened by itself could lie over the map and be hit in place of the
        // buttons.
        if (Shows("Talk")) PanelManager.Close(PanelId.NPC_CHATDIALOG);
        game.Play(0.2);
        var names = Scenes.FindAll<Mox.GUI.HUD.WorldLabel>();
        // Guards the loop below, which would pass without checking anything if there were no
        // names.
        Assert.True(names.Count > 3);
        foreach (var name in names)
        {
            var (min, max) = name.label.Rectangle;
            // Samples points along the diagonal of the name in steps of a tenth. A hit at any of
            // them means that something clickable lies there.
            for (var part = 0f; part <= 1; part += 0.1f)
                Assert.Null(WidgetEvents.Hit(PanelSpace.ToScreen(name.label.Transform, Vector2.Lerp(min, max, part))));
        }
    }

    [Fact]
    public void A_name_outside_the_screen_pushes_no_other_aside()
    {
        game.Prepare("""{ "Hero": { "level": 6 } }""");
        game.WalkIn();
        game.Click("Hud/Menu/Map");
        game.Find("CityPlate/Row");
        game.Find("WorldHud/Menu/Home");
        var eye = Data.MainCamera!;
        var names = Scenes.FindAll<Mox.GUI.HUD.WorldLabel>().FindAll(name => name.way == Mox.GUI.HUD.MakesRoom.ByMoving);
        // The names behind the camera and the one in front lie on the same line of sight. If the
        // sign of the depth were ignored, they would fall on the same point of the screen and seem
        // to collide.
        foreach (var name in names) Put(name, eye.Transform.Position - eye.Transform.Forward * 10);
        Put(names[^1], eye.Transform.Position + eye.Transform.Forward * 50);
        game.Play(0.2);
        Assert.True(names[^1].leader!.ActiveSelf);

        static void Put(Mox.GUI.HUD.WorldLabel name, Vector3 place)
        {
            var node = new SceneObject("place").Transform;
            // The height is taken off, so that the node's position plus targetHeight gives the
            // place asked for.
            node.Position = place - Vector3.UnitY * name.GetComponent<Mox.GUI.HUD.TargetPosition>()!.targetHeight;
            name.GetComponent<Mox.GUI.HUD.TargetPosition>()!.target = node;
        }
    }

    [Theory]
    [InlineData(Key.S), InlineData(Key.B)]
    public void Clicking_a_distant_villager_walks_the_hero_there_to_talk_unless_he_does_something_else(Key other)
    {
        game.WalkIn();
        game.WalkTo(new Vector3(3, 0, -8));
        ClickBert();
        game.Play(0.5);
        // Either walking by hand or starting to build must cancel the walk to the villager. The 5
        // seconds that follow would give him time to arrive if it did not.
        game.Hold(other, 0.2);
        game.Play(5);
        Assert.Null(Scenes.Find("Dialog"));
        // The second B leaves build mode again, so that the next click starts from the same state
        // in both cases.
        if (other == Key.B) game.Press(Key.B);
        game.Play(1);
        ClickBert();
        game.UntilText("Old Bert", "Dialog");
    }

    /// <summary>
    /// Calls the handler for a clicked villager directly, so neither the camera nor anything in
    /// front of him matters. Bert has to be loaded, because the lookup is not checked for null.
    /// </summary>
    static void ClickBert() => TouchPickMgr.Instance.OnHitNpc(Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[Bert]!.Value.Pid);

    [Fact]
    public void On_the_way_to_a_clicked_villager_the_Use_button_means_him()
    {
        game.WalkIn();
        game.Approach("Berry bush");
        ClickBert();
        game.Play(0.1);
        // The bush is still within reach at this moment, so without the click E would mean
        // gathering. The click has to take precedence over what is near.
        game.Press(Key.E);
        Assert.Equal(Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[Bert]!.Value.Pid, GatherMgr.Instance.CurrentNPCId);
        game.UntilText("Old Bert", "Dialog");
    }

    [Fact]
    public void A_lesson_lets_the_hero_arrive_first_and_then_highlights_what_to_press()
    {
        game.Prepare("""{ "Saved": { "Bag": { "Items": "1702,6" } } }""");
        game.WalkIn();
        game.WalkTo(new Vector3(3, 0, -8));
        ClickBert();
        // Begun while the hero is still walking. The dialogue has to come first, and the lesson
        // only after it has been closed.
        TutorialSystem.Instance.InitTutorial(HatLesson);
        game.Find("Dialog");
        game.ReadOn();
        // If the conversation ends in a choice, reading on does not close it, so Escape does.
        if (Shows("Dialog/Option1")) game.Press(Key.Escape);
        game.Find("Tutorial/Lesson");
        game.Play(1);
        game.Press(Key.D);
        Swells("Tutorial/Skip");
        Swells("Hud/RecipesButton");
        game.Press(Key.Escape);
        game.Until("the end of the lesson", () => !Shows("Tutorial/Lesson"));

        // Waits for the button to grow by more than 2 percent. The limit of 0.6 seconds ties the
        // swelling to the key press before it.
        void Swells(string button) => game.Until($"{button} to swell", () => Scenes.Find(button)!.Transform.LocalScale.X > 1.02f, 0.6);
    }

    [Fact]
    public void The_map_shows_the_current_goal_and_its_card_stays_away_once_closed()
    {
        game.Prepare("""{ "Hero": { "level": 5 }, "Saved": { "Guide": { "Step": 12700014 } } }""");
        Prefs.SetInt("player_first_goto_world", 1);
        game.WalkIn();
        game.Click("Hud/Menu/Map");
        game.UntilText("open to you", "MessageBox");
        game.Play(0.5);
        game.Press(Key.E);
        game.Until("a free view", () => !Shows("MessageBox"));
        game.Play(2);
        Assert.Equal("Dry Creek", Driver.Text("WorldHud/Card/Title"));
        game.Click("WorldHud/Card/Close");
        game.Play(4);
        // The place is checked too: the click on the card's close button must not have been taken
        // for a wish to travel.
        Assert.Equal((false, Jq.ConfigGen.RaidConfig.World), (Shows("WorldHud/Card"), Data.CurrentRaidId));
    }
}
