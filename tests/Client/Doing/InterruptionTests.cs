/*
 * Starts something in a played game, interrupts it, and checks what is left of it. Most tests go
 * through Begin, then interrupt the hero with a new login, a restart or harm dealt directly on the
 * server, and finally wait for a condition or compare the state after some time. Tests that need a
 * particular save call Prepare before the hero walks in, because the save is what he starts from.
 * The client's state is read through Data, Hero and the managers, while OnServer and Ask run code
 * against the server's world.
 */
extern alias server;
using Mox.GUI;
using Mox.Units;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;
using static Nerrin.Driving.Driver;
using State = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Nerrin.Client.Tests.Doing;

/// <summary>Anything interrupted by a disconnection, a raid or a death goes on afterwards, or the player is told that it has ended.</summary>
public sealed class InterruptionTests : PlayedTests
{
    /// <summary>
    /// Brings the hero to the point where he can act, then waits out the limit on reconnecting.
    /// Without that wait, a test that disconnects at once would spend part of its own time limit on
    /// the delay. Tests with their own save call Prepare before this.
    /// </summary>
    void Begin()
    {
        game.WalkIn();
        game.Reach("Use");
        // The client reconnects at most every three seconds, counted from its start.
        game.Play(3);
    }

    [Fact]
    public void Auto_goes_on_after_a_disconnection()
    {
        Begin();
        game.Press(Key.T);
        game.Until("Auto", () => Data.IsInAuto);
        game.Play(1);
        game.LogInAgain();
        game.Play(1);
        Assert.True(Data.IsInAuto);
    }

    [Fact]
    public void The_hero_still_sneaks_after_a_disconnection()
    {
        Begin();
        game.Press(Key.C);
        game.Play(0.5);
        Assert.True(Hero.StateMachine.HasState(State.Sneak));
        game.LogInAgain();
        game.Play(0.5);
        Assert.True(Hero.StateMachine.HasState(State.Sneak));
    }

    [Fact]
    public void The_hero_goes_on_gathering_after_a_disconnection()
    {
        Begin();
        var bush = Resource("Berry bush").resource.globalId;
        GatherMgr.Instance.GatherFromAfar(bush);
        game.Play(0.5);
        game.LogInAgain();
        // The pattern fails both for a bush that has no health left and for one that is no longer
        // known, so either counts as gathered.
        game.Until("the berries", () => GatherMgr.Instance.GetGatherResByGlobalId(bush) is not { resource.hp: > 0 });
    }

    [Fact]
    public void After_a_disconnection_the_hero_still_walks_up_to_somebody_he_was_heading_for()
    {
        Begin();
        game.WalkTo(new Vector3(3, 0, -8));
        TouchPickMgr.Instance.OnHitNpc(Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[101u]!.Value.Pid);
        // He must be on his way but not there yet when the connection goes. The dialogue can then
        // come only from an errand that outlived the new login.
        game.Play(0.3);
        game.LogInAgain();
        game.UntilText("Old Bert", "Dialog");
    }

    [Fact]
    public void A_disconnection_does_not_interrupt_typing()
    {
        Begin();
        game.Press(Key.Enter);
        game.Find("ChatWindow/Field");
        game.Type("see you ");
        game.Server.Drop(Data.LoginUid);
        // B opens build mode when nobody is typing. Pressing it sixty times while the client
        // reconnects would therefore show any moment at which the chat lost the keyboard: a letter
        // would be missing from the text, or build mode would be on.
        for (var i = 0; i < 60; i++)
        {
            game.Press(Key.B);
            game.Type("b");
        }
        game.Reach("Hud/Auto");
        game.Type(" soon");
        Assert.Equal($"see you {new string('b', 60)} soon", Scenes.Find("ChatWindow/Field")!.GetComponent<InputField>()!.Value);
        Assert.False(Mox.Build.BuildModeMgr.Instance.InBuildMode);
    }

    /// <summary>A letter is typed every fourth frame, so in one of these cases also in the very frame in which the death window opens.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Dying_while_chatting_keeps_the_chat_open_and_Enter_sends(int frames)
    {
        Begin();
        game.Press(Key.Enter);
        game.Find("ChatWindow/Field");
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 500));
        for (var i = 0; i < frames; i++) game.Frame();
        var line = "";
        // The letter is added to line after each round, so line holds exactly what was typed. The
        // loop runs until the death window has been there for 20 rounds, which puts letters
        // before, during and after its opening. The message sent must equal line, so a lost or
        // doubled letter fails the test.
        for (var seen = 0; seen < 20; line += 'e')
        {
            RawInput.Type("e");
            game.Press(Key.E);
            if (Scenes.Find("Death") != null) seen++;
        }
        game.Press(Key.Enter);
        game.Until("the message", () => Mox.Chat.ChatController.Instance!.All_Country_ChatData.Exists(said => said.Message == line), 1);
        Assert.True(Hero.IsDead);
    }

    [Fact]
    public void After_dying_while_chatting_one_Escape_closes_the_chat()
    {
        Begin();
        game.Press(Key.Enter);
        game.Find("ChatWindow/Field");
        game.Type("wait");
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 500));
        game.Until("the hero's death", () => Scenes.Find("Death") != null);
        // These letters come after the death window has opened, so the Escape that follows meets
        // both a chat in use and a death window. It has to close the chat at the first press.
        for (var letters = 0; letters < 6; letters++)
        {
            RawInput.Type("e");
            game.Press(Key.E);
            game.Play(0.1);
        }
        game.Press(Key.Escape);
        game.Until("the end of the chat", () => Scenes.Find("ChatWindow") == null, 0.5);
    }

    [Fact]
    public void Build_mode_goes_on_after_a_disconnection()
    {
        Begin();
        game.Press(Key.B);
        game.Find("BuildList/Ware1");
        game.Play(1);
        game.LogInAgain();
        game.Find("BuildList/Ware1");
        Assert.True(Mox.Build.BuildModeMgr.Instance.InBuildMode);
    }

    [Fact]
    public void A_conversation_starts_again_after_a_disconnection()
    {
        Begin();
        game.WalkTo("UnitLayer/Old Bert_4000000101", 1.4f);
        game.Play(0.3);
        game.Press(Key.E);
        game.UntilText("Old Bert", "Dialog");
        game.LogInAgain();
        game.UntilText("Old Bert", "Dialog");
    }

    [Fact]
    public void After_a_restart_the_hero_still_sneaks_the_typed_text_is_kept_and_the_player_reads_what_has_ended()
    {
        Begin();
        game.Press(Key.C);
        game.Play(0.5);
        game.Press(Key.Enter);
        game.Find("ChatWindow/Field");
        game.Type("see you");
        game.Play(0.1);
        game.Restart();
        game.WalkIn();
        game.Reach("Use");
        game.Play(0.5);
        Assert.True(Hero.StateMachine.HasState(State.Sneak));
        game.Press(Key.Enter);
        Assert.Equal("see you", game.Find("ChatWindow/Field").GetComponent<InputField>()!.Value);
        // The chat has to be closed before T is pressed, because keys pressed while typing go to
        // the text.
        game.Press(Key.Escape);
        game.Play(1);

        // The second half covers something that a restart does end. Auto is on when the game goes
        // down, and the player has to read that it stopped.
        game.Press(Key.T);
        game.Until("Auto", () => Data.IsInAuto);
        game.Play(0.1);
        game.Restart();
        game.WalkIn();
        game.UntilText("so you stopped what you were doing");
    }

    [Theory]
    [InlineData("a disconnection")]
    [InlineData("a takeover by another window")]
    public void Auto_goes_on_fighting_for_a_badly_hurt_hero_after(string interruption)
    {
        const int Sentry = 10702001;
        game.Prepare("""{ "RaidId": 23000201, "Hero": { "level": 6, "hp": 150 } }""");
        game.WalkIn();
        game.Until("the sentry", () => Data.GetEnemyByCfgId(Sentry) is { CanUseRes: true });
        game.StandAt(Data.GetEnemyByCfgId(Sentry)!.LocalPosition - Vector3.UnitZ * 1.5f);
        var health = Hero.ClientData.Hp;
        // Waiting for a blow makes sure that the fight is under way on both sides before Auto is
        // turned on and the hero is hurt further.
        game.Until("a blow", () => Hero.ClientData.Hp < health);
        game.Press(Key.T);
        // The harm is worked out from his health on the server at that moment: with 140 left it is
        // 98, which leaves 42. A fixed amount could kill him or hurt him too little, depending on
        // the blows he has already taken.
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, me.Hero.hp - 42));
        if (interruption == "a disconnection") game.LogInAgain();
        else game.TakeOver();
        Assert.DoesNotContain("The fight is over", string.Join(" ", Scenes.FindAll<Label>().Select(label => label.Text)), StringComparison.Ordinal);
        // A beaten sentry may already have been removed when this looks, so its absence counts as
        // a win too.
        game.Until("the hero to win", () => Data.GetEnemyByCfgId(Sentry) is null or { IsDead: true });
        Assert.Equal((true, false), (Data.IsInAuto, Hero.IsDead));
    }

    [Fact]
    public void A_rest_already_paid_for_still_heals_if_the_server_ended_meanwhile()
    {
        // The save describes a rest that was begun on item 4105 before this game started. His
        // health must climb from 40 to at least 90, and the item must go back to 0, which shows
        // that the rest has been settled in the account.
        game.Prepare("""{ "Hero": { "hp": 40 }, "Saved": { "RestTimes": { "Item": 4105 } } }""");
        game.WalkIn();
        game.Until("the hero's health", () => Hero.ClientData.Hp >= 90, 2);
        Assert.Equal(0, (int)game.Account("Saved.RestTimes.Item")!);
    }

    [Fact]
    public void The_hero_walks_on_after_a_long_conversation_on_the_way()
    {
        Begin();
        game.WalkTo(new Vector3(3, 0, -8));
        game.StandAt(new Vector3(-1, 0, -14));
        TouchPickMgr.Instance.OnHitNpc(Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[101u]!.Value.Pid);
        game.Play(0.3);
        GuiUtils.ShowDialog(52021);
        // The talk is kept open for fifteen seconds so that an errand which merely lasts through a
        // short pause isn't enough. After ReadOn he has to reach Old Bert without another click.
        game.Play(15);
        game.ReadOn();
        game.UntilText("Old Bert", "Dialog", 6);
    }

    [Fact]
    public void A_player_who_logs_in_while_the_dead_are_at_his_home_is_told_so()
    {
        Begin();
        // NextAt counts whole Unix seconds, and the current time loses its fraction before 1 is
        // added. At 10.7 seconds it becomes 11, so the dead are due within a second and not in the
        // past.
        game.OnServer((world, me) => me.Account.Saved<Siege>().NextAt = (int)world.Now.ToUnixTimeSeconds() + 1);
        game.Until("the dead", () => Data.GetEnemyByCfgId(10702007) != null);
        game.Restart();
        game.WalkIn();
        game.UntilText("The dead are at your door", null, 3);
    }

    [Fact]
    public void Auto_resumes_after_a_journey_but_not_after_a_step()
    {
        Begin();
        game.Press(Key.T);
        game.TravelTo(23000104);
        game.Until("Auto", () => Data.IsInAuto, 1);
        // A step by hand ends Auto, so the second journey begins without it. Only an Auto that was
        // on when the hero set out may come back on arrival.
        game.Hold(Key.S, 0.2);
        game.TravelTo(23000001);
        game.Play(0.5);
        Assert.False(Data.IsInAuto);
    }

    [Fact]
    public void The_next_player_reads_nothing_about_the_last_ones_death()
    {
        game.WalkIn();
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        // Which of the two flags is set depends on how he died, so either will do. They belong to
        // the client and not to a save, and must not carry over to the next login.
        game.Until("the hero's death", () => Data.IsFirstTimesKilledDead || Data.IsFirstTimesSelfDead);
        Data.LogOut();
        game.Find("Login/Card/Enter");
        // The next login uses another account in the same running client, which is how one
        // player's leftovers could reach another.
        Data.UpdateCacheUid(77);
        game.WalkIn();
        game.Play(2);
        Assert.Null(Scenes.Find("FirstDeath"));
    }

    [Fact]
    public void The_dead_who_come_while_the_hero_is_outdoors_at_home_are_announced_and_leave_him_time()
    {
        // The time is in Unix seconds and lies far ahead, so that no siege starts while Begin
        // runs. The test sets the real moment itself once the hero is in his place.
        game.Prepare("""{ "Saved": { "Siege": { "NextAt": 2000000000 } } }""");
        Begin();
        var spot = new Vector3(-5.3f, 0, -3.2f);
        game.StandAt(spot);
        game.OnServer((world, me) => me.Account.Saved<Siege>().NextAt = (int)world.Now.ToUnixTimeSeconds() + 1);
        game.Until("the dead", () => Data.GetEnemyByCfgId(10702007) != null);
        game.UntilText("The dead are at your door");
        var health = Hero.ClientData.Hp;
        // The distance is taken before the four seconds of play, so it tells where the dead came
        // in and not how far they have walked since.
        var near = Data.playerUnits.GetUnits().OfType<EnemyUnit>().Min(enemy => Vector3.Distance(enemy.LocalPosition, spot));
        game.Play(4);
        Assert.Equal(health, Hero.ClientData.Hp);
        Assert.InRange(near, 5, 15);
    }

    [Fact]
    public void A_respawning_enemy_does_not_appear_beside_a_hero_who_stands_in_its_place()
    {
        const int Sentry = 10702001;
        game.Prepare("""{ "RaidId": 23000201, "X": 0.5, "Z": -5 }""");
        game.WalkIn();
        var (first, post) = game.Ask((world, me) =>
        {
            var all = Creatures.In(me.Place).OfType<Creature>().ToArray();
            var sentry = all.First(creature => creature.Kind == Sentry);
            // The other creatures go at once and leave no successor. None of them can then disturb
            // the hero or be mistaken for the new sentry.
            foreach (var other in all) if (other != sentry) (other.GoesAt, other.Successor) = (world.Now, null);
            world.Get<Fights>().Kill(sentry, me.Uid, me);
            // This brings the removal of the body forward to two seconds from now. It has to
            // follow Kill, so that nothing set by the death replaces it.
            sentry.GoesAt = world.Now.AddSeconds(2);
            return (sentry.Id, sentry.Position);
        });
        // The server keeps positions on a flat plane, so its Y is the Z of the scene.
        game.StandAt(new Vector3(post.X, 0, post.Y));
        // The old sentry may still be known to the client, so the new one is recognised by being
        // alive and having a different id.
        game.Until("another sentry", () => Data.GetEnemyByCfgId(Sentry) is { IsDead: false } next && next.Pid != (ulong)first);
        Assert.InRange(Vector3.Distance(Hero.LocalPosition, Data.GetEnemyByCfgId(Sentry)!.LocalPosition), 5, 12);
    }

    [Fact]
    public void After_dying_in_bed_the_hero_can_sleep_there_again_at_once()
    {
        game.WalkIn();
        foreach (var (x, z) in new[] { (1f, -1f), (1f, 3f), (0.2f, 4.2f) }) game.WalkTo(new Vector3(x, 0, z));
        game.Play(0.5);
        game.Press(Key.E);
        game.Play(2);
        Assert.True(Hero.StateMachine.HasState(State.Sleep));
        game.DieAndWake();
        game.Play(1);
        Assert.Equal(0, FurnitureMgr.Instance.GetFurnitureByItemId(4105)!.GetCDLeftTime());
    }

    [Theory]
    [InlineData((int)PanelId.PET_HOUSE)]
    [InlineData((int)PanelId.MOTOR_BAG_PANEL)]
    public void No_window_stays_open_when_the_hero_dies(int window)
    {
        // The save includes a pet so that the pet's window has something to show. Both windows are
        // opened with the motorbike's actor id, which is simply an argument to CheckShow here.
        game.Prepare("""{ "Saved": { "Kennel": { "Pet": { "petId": 10700009, "name": "Rex", "hp": 80, "hunger": 50, "state": 2 } } } }""");
        Begin();
        PanelManager.CheckShow((PanelId)window, (ulong)VehicleManager.Instance.GetVehicleByDBId(1)!.actorId);
        game.Until("the window", () => PanelManager.IsPanelOpened((PanelId)window));
        game.Play(0.5);
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        game.Find("Death/Revive");
        game.Until("a free view", () => !PanelManager.IsPanelOpened((PanelId)window), 1);
    }

    [Fact]
    public void Dying_does_not_lose_the_message_being_typed()
    {
        Begin();
        game.Press(Key.Enter);
        game.Find("ChatWindow/Field");
        game.Type("help me at");
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        game.Click("Death/Revive");
        game.UntilHome();
        game.Reach("Use");
        game.Press(Key.Enter);
        game.Find("ChatWindow/Field");
        game.Type("!");
        Assert.Equal("help me at!", Scenes.Find("ChatWindow/Field")!.GetComponent<InputField>()!.Value);
        // Death keeps an unsent message, but Escape gives it up: the first reopening shows the old
        // text with the new mark added, and the one after Escape is empty.
        game.Press(Key.Escape);
        game.Until("its end", () => Scenes.Find("ChatWindow") == null);
        game.Press(Key.Enter);
        Assert.Equal("", game.Find("ChatWindow/Field").GetComponent<InputField>()!.Value);
    }
}
