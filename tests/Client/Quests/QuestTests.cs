extern alias server;
using Jq.Game;
using Mox.Engine;
using Mox.Network;
using Nerrin.Client.Tests.Gathering;
using request;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Quests;

public sealed class QuestTests : PlayedTests
{
    const uint Bert = 101, Firewood = 60005101, Wolf = 60005102, Daily = 60005110, Berries = 60005111, Hearths = 60005112, Together = 60005120;
    const int Wood = 1001, Berry = 1701, Roast = 1706, LoneWolf = 10702003, Bloater = 10702004, Hazecat = 10716101;
    const string FirewoodDone = """ "Saved": { "Journal": { "Quests": [ { "Id": 60005101, "IsHandedIn": true } ] } } """;

    static QuestStateC State(uint quest) => PlayerQuestDataMgr.Instance.StateOf(quest);
    int Roasts => game.Ask((world, me) => world.Get<Bags>().Count(me, Roast));

    void Gather(int item, int count) => game.OnServer((world, me) => world.Announce(new ResourceGathered(me, 0, [new ItemCount(item, count)])));

    void AskInVain(uint quest)
    {
        PlayedGame.Data.SendData(new IdReq { id = (int)quest }, ClientRequestId.LOCAL_QUESTS);
        game.UntilFault("Command Id: 7104");
    }

    void Talk(params int[] answers)
    {
        game.TalkTo(Bert);
        game.ReadOn();
        foreach (var answer in answers)
        {
            game.Click($"Dialog/Option{answer}");
            game.ReadOn();
        }
        game.Play(0.3);
    }

    [Fact]
    public void The_hero_steps_back_to_talk()
    {
        game.WalkIn();
        game.Until("Bert", () => GameMgr.Instance.NpcMgr.FindMgr[Bert]?.Value is { CanUseRes: true });
        var he = GameMgr.Instance.NpcMgr.FindMgr[Bert]!.Value;
        PlayedGame.Data.myPlayerUnit!.LocalPosition = he.LocalPosition + new Vector3(0.1f, 0, 0.1f);
        Mox.Units.Npc.NpcHelper.ShowNormalNpcDialog(Bert);
        Assert.InRange(Vector3.Distance(he.LocalPosition, PlayedGame.Data.myPlayerUnit.LocalPosition), 0.85f, 0.95f);
    }

    [Fact]
    public void Wolves_killed_just_before_accepting_the_foxs_quest_count()
    {
        const uint Den = 60005571, WhiteWolf = 10717101;
        game.Prepare("""{ "RaidId": 23000171, "Hero": { "level": 6 } }""");
        game.WalkIn();
        game.OnServer((world, me) =>
        {
            foreach (var wolf in Creatures.In(me.Place).OfType<Creature>().Where(one => one.Kind == WhiteWolf).ToArray()) world.Get<Fights>().Wound(Fights.Of(me), wolf, 1000);
        });
        PlayedGame.Data.SendData(new IdReq { id = (int)Den }, ClientRequestId.LOCAL_QUESTS);
        game.Play(0.5);
        Assert.Equal([2], game.Ask((_, me) => me.Account.Saved<Journal>().Quests.Single(quest => quest.Id == Den).Counts));
    }

    [Fact]
    public void A_quests_blessing_begins_when_it_is_handed_in_and_survives_a_disconnection()
    {
        const uint Sisters = 60005501;
        game.Prepare($$"""{ "Hero": { "level": 2 }, "Saved": { "Journal": { "Quests": [ { "Id": {{Sisters}}, "Counts": [1, 1, 1] } ] } } }""");
        game.WalkIn();
        game.Play(0.5);
        var speed = Driver.Hero.Speed;
        PlayedGame.Data.SendData(new IdReq { id = (int)Sisters }, ClientRequestId.LOCAL_QUESTS);
        game.Until("the hero to be faster", () => Driver.Hero.Speed > speed * 1.3f);
        game.LogInAgain();
        game.Until("the hero to be faster again", () => Driver.Hero.Speed > speed * 1.3f);
        game.Play(60);
        Assert.Equal(speed, Driver.Hero.Speed);
    }

    [Fact]
    public void A_quest_can_be_declined_and_accepted_keeps_its_count_over_a_restart_and_pays_once()
    {
        game.WalkIn();
        game.UntilText("!", "QuestMark");
        Talk(2);
        Assert.Equal(QuestStateC.Acceptable, State(Firewood));
        Talk(1);
        Gather(Wood, 4);
        var before = Roasts;
        AskInVain(Firewood);
        Assert.Equal((QuestStateC.Working, before), (State(Firewood), Roasts));

        game.Restart();
        game.WalkIn();
        game.UntilText("4/6", "Quests");
        Gather(Wood, 3);
        game.UntilText("?", "QuestMark");
        Talk();
        AskInVain(Firewood);
        Assert.Equal((QuestStateC.Commited, before + 1), (State(Firewood), Roasts));
        Assert.Null(Scenes.Find("Quests"));
    }

    [Fact]
    public void Leaving_a_conversation_agrees_only_to_what_has_been_answered()
    {
        game.WalkIn();
        Leave();
        Assert.Equal(QuestStateC.Acceptable, State(Firewood));
        Leave("Dialog/Option1");
        Assert.Equal(QuestStateC.Working, State(Firewood));
        Gather(Wood, 6);
        Leave();
        Assert.Equal(QuestStateC.Finish, State(Firewood));
        // Once Bert's thanks have been read to the end, Escape hands the quest in as well.
        game.TalkTo(Bert);
        game.Until("all that Bert says", () => Mox.GUI.GuiMgr.Instance.dialogPanel!.nextViewGo!.ActiveSelf);
        game.Press(Key.Escape);
        game.Until("the reward", () => State(Firewood) == QuestStateC.Commited);

        void Leave(params string[] answers)
        {
            game.TalkTo(Bert);
            foreach (var answer in answers)
            {
                game.ReadOn();
                game.Click(answer);
            }
            game.Play(0.6);
            game.Press(Key.Escape);
            game.Play(0.3);
            Assert.Null(Scenes.Find("Dialog/View"));
        }
    }

    [Fact]
    public void The_next_quest_waits_for_its_level_and_is_then_one_of_several_choices()
    {
        game.Prepare($"{{ {FirewoodDone} }}");
        game.WalkIn();
        AskInVain(Wolf);
        Assert.Equal((QuestStateC.UnAcceptable, QuestStateC.Acceptable), (State(Wolf), State(Daily)));

        game.OnServer((world, me) => world.Get<Heroes>().GainExp(me, 50));
        Assert.Equal(QuestStateC.Acceptable, State(Wolf));
        PanelManager.Close(Mox.GUI.PanelId.LEVEL_UP_PANEL);
        game.TalkTo(Bert);
        game.UntilText("A howl in the Hollow", "Dialog/Option1");
        game.Click("Dialog/Option1");
        game.ReadOn();
        game.Play(0.1);
        game.OnServer((world, me) => world.Get<server::Nerrin.Server.Quests>().Advance(me, server::Jq.ConfigGen.QuestConfig.GetConfig(Daily)!));
        Assert.Equal((QuestStateC.Working, QuestStateC.Working), (State(Wolf), State(Berries)));
        game.OnServer((world, me) => world.Announce(new EnemyKilled(me, LoneWolf, 0, Vector2.Zero)));
        Assert.Equal(QuestStateC.Finish, State(Wolf));
    }

    [Fact]
    public void A_running_quest_blocks_its_rival_and_keeps_its_targets_active_even_after_logging_in_again()
    {
        const uint Target = 900;
        // The store keeps the rows that it had at login; everything else reads them again in each scene.
        Jq.ConfigGen.QuestConfig.GetConfig(Firewood)!.ConflictQuest = Wolf;
        game.WalkIn();
        Jq.ConfigGen.QuestConfig.GetConfig(Firewood)!.TargetNpcId = [Target];
        var npcs = Mox.Engine.GameMgr.Instance.NpcMgr.QuestMgr;
        Talk(1);
        QuestJournal.Instance.LoginReceive(new() { userQuest = { new() { questId = (int)Firewood, state = (int)QuestState.Working } } });
        Assert.Equal((QuestStateC.ConflictQuest, true), (State(Wolf), npcs.IsNpcActive(Target)));
        Gather(Wood, 6);
        Assert.False(npcs.IsNpcActive(Target));
        PlayerQuestDataMgr.Instance.ClearQuestLineState(Firewood);
        Assert.Equal(QuestStateC.UnAcceptable, State(Wolf));
    }

    [Fact]
    public void A_visit_counts_on_arrival()
    {
        const uint OverTheWall = 60005202, WalledGarden = 23005201;
        game.Prepare("""{ "Saved": { "Journal": { "Quests": [ { "Id": 60005202 } ] } } }""");
        game.WalkIn();
        Assert.Equal(QuestStateC.Working, State(OverTheWall));
        game.TravelTo(WalledGarden);
        game.Until("the quest to be done", () => State(OverTheWall) == QuestStateC.Finish);

        game.OnServer((_, me) => me.Account.Saved<Journal>().Quests = [new() { Id = 60005201, IsHandedIn = true }]);
        game.LogInAgain();
        PlayedGame.Data.SendData(new IdReq { id = (int)OverTheWall }, ClientRequestId.LOCAL_QUESTS);
        game.UntilText("Tell Old Bert", "Hud/Quests");
    }

    [Fact]
    public void A_quest_about_grass_continues_wherever_grass_grows()
    {
        const uint DryCreek = 23000104, Roof = 60005115;
        game.WalkIn();
        game.TravelTo(DryCreek);
        QuestJournal.Instance.LoginReceive(new() { userQuest = { new() { questId = (int)Roof, state = (int)QuestState.Working } } });
        Assert.Equal((QuestStateC.Working, 0u), (State(Roof), Mox.Units.QuestWay.Show(Roof)));
    }

    [Fact]
    public void A_gathered_item_counts_for_every_quest_that_asks_for_it()
    {
        const uint DryCreek = 23000104;
        game.Prepare("""{ "Saved": { "Kennel": { "Pet": { "petId": 10700009, "name": "Rex", "hp": 80, "hunger": 90, "state": 2 } } } }""");
        game.WalkIn();
        var quests = (from row in Jq.ConfigGen.QuestConfig.All
                      from need in Jq.ConfigGen.QuestNeeds.Of(row).Index()
                      where need.Item.Type == Jq.ConfigGen.QuestNeedType.Counter && Jq.ConfigGen.ItemConfig.GetConfig(need.Item.Id) != null
                      select (row.Id, need.Index, Item: (int)need.Item.Id, need.Item.Wanted)).ToArray();
        game.OnServer((world, me) =>
        {
            world.Get<Bags>().Give(me, Goods.Parse("2701,1;2702,1"));
            me.Account.Saved<Journal>().Quests = [.. quests.Select(quest => new Journal.Entry { Id = quest.Id })];
        });
        var had = quests.Select(quest => Has(quest.Item)).ToArray();
        GatherAll();
        game.TravelTo(DryCreek);
        game.Pacify();
        GatherAll();
        foreach (var (quest, before) in quests.Zip(had))
        {
            var gained = Has(quest.Item) - before;
            Assert.True(gained > 0, $"nothing that grows gives what quest {quest.Id} asks for");
            Assert.Equal((quest.Id, Math.Min(quest.Wanted, gained)),
                (quest.Id, game.Ask((_, me) => me.Account.Saved<Journal>().Quests.Single(entry => entry.Id == quest.Id).Counts[quest.Index])));
        }

        int Has(int item) => game.Ask((world, me) => world.Get<Bags>().Count(me, item));

        // One of each kind that grows here.
        void GatherAll()
        {
            game.Reach("Use");
            foreach (var name in Mox.Manager.GatherMgr.Instance.ResDicValues.Where(Grows).Select(res => res.resource.Row!.Name).Distinct().ToArray())
                Cut(Driver.Resource(name!)._objTransform!.Position);
            Cut(Mox.Manager.CutGrassMgr.Instance.NearestGrass(Driver.Hero.LocalPosition, 100)!.Value);
        }

        bool Grows(Mox.Gather.GatherRes res) => res.CanOpt() && quests.Any(quest => res.resource.Row is { Type: not 3 } row && row.GatherDrop?.Contains($"{quest.Item},") == true);

        void Cut(Vector3 place)
        {
            var before = quests.Sum(quest => Has(quest.Item));
            game.StandAt(place - Vector3.UnitZ);
            game.HoldUntil(Key.E, $"something gathered at {place}", () => quests.Sum(quest => Has(quest.Item)) > before);
        }
    }

    [Fact]
    public void The_daily_quest_comes_once_a_day()
    {
        game.Prepare($"{{ {FirewoodDone} }}");
        game.WalkIn();
        Talk();
        Assert.DoesNotContain(Scenes.FindAll<Label>(), label => label is { Text: "Quest complete", ActiveAndEnabled: true });
        Gather(Berry, 6);
        Talk();
        game.UntilText("Quest complete");
        game.UntilText("+40 experience", "Quest/Reward");
        game.LogInAgain();
        Assert.Equal((QuestStateC.Commited, QuestStateC.Commited), (State(Daily), State(Berries)));

        // The friends' quest waits for its reward, and the player is still offered a chore.
        game.OnServer((_, me) => me.Account.Saved<Journal>().Quests.Add(new() { Id = Together, Counts = [9] }));
        game.Restart(secondsAway: 86400);
        game.WalkIn();
        Assert.Equal((QuestStateC.Finish, QuestStateC.Acceptable, QuestStateC.UnAcceptable), (State(Together), State(Daily), State(Berries)));
        Talk(2);
        Assert.Equal((QuestStateC.Finish, QuestStateC.UnAcceptable, QuestStateC.Working), (State(Together), State(Berries), State(Hearths)));
    }

    [Fact]
    public void A_finished_chore_waits_past_midnight_and_is_still_paid()
    {
        game.Prepare($"{{ {FirewoodDone} }}");
        game.WalkIn();
        Talk();
        Gather(Berry, 6);
        game.Skip(86400);
        game.Play(1);
        Assert.Equal(QuestStateC.Finish, State(Berries));
        game.LogInAgain();
        Assert.Equal(QuestStateC.Finish, State(Berries));
        Talk();
        game.UntilText("+40 experience", "Quest/Reward");
        Assert.Equal((QuestStateC.Commited, QuestStateC.Commited), (State(Daily), State(Berries)));
    }

    [Fact]
    public void Bert_called_over_in_the_wild_offers_his_next_quest_once_no_enemy_is_near()
    {
        const int Sentry = 10702001;
        game.Prepare("""{ "RaidId": 23000201, "Hero": { "level": 3 }, "Saved": { "Journal": { "Quests": [ { "Id": 60005101, "IsHandedIn": true }, { "Id": 60005102 } ] } } }""");
        game.WalkIn();
        game.Click("MessageBox/Yes");
        game.Pacify();
        game.OnServer((world, me) => world.Announce(new EnemyKilled(me, LoneWolf, 0, Vector2.Zero)));
        // The sentry looks the other way, so it doesn't see the hero.
        var sentry = game.Ask((world, me) => world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Sentry)!, me.Position + new Vector2(0, 9), 0));
        game.Click("Quests/Quest1/Call");
        game.ReadOn();
        game.Until("its end", () => State(Wolf) == QuestStateC.Commited);
        game.Play(5);
        Assert.Equal((false, null), (FightManager.IsHunted, Scenes.Find("Dialog")));
        game.OnServer((world, me) => (sentry.GoesAt, sentry.Successor) = (DateTime.MinValue, null));
        game.Until("Bert to speak again", () => Scenes.Find("Dialog") != null);
    }

    [Fact]
    public void The_gardener_asks_about_his_hares_only_after_Bert_has_finished()
    {
        game.Prepare("""{ "RaidId": 23005201, "Hero": { "level": 3 }, "Saved": { "Journal": { "Quests": [ { "Id": 60005101, "IsHandedIn": true }, { "Id": 60005102 } ] } } }""");
        game.WalkIn();
        PlayedGame.Data.gameProfile.isAutoPlayDialog = false;
        game.Click("Skip");
        game.Click("MessageBox/Yes");
        game.OnServer((world, me) => world.Announce(new EnemyKilled(me, LoneWolf, 0, Vector2.Zero)));
        Mox.Share.RoomMgr.Instance.Find("Hares")!.EnterRoom();
        game.UntilText("Count the hares");
        game.Click("Quests/Quest1/Call");
        game.UntilText("nothing howls any more", "Dialog");
        game.Play(12);
        game.ReadOn();
        game.Until("the quest's end", () => State(Wolf) == QuestStateC.Commited);
        game.UntilText("How many were there?", "Dialog");
    }

    [Fact]
    public void The_daily_chore_can_be_handed_in_from_afar_with_its_button()
    {
        game.Prepare($"{{ {FirewoodDone} }}");
        game.WalkIn();
        Talk();
        game.UntilText("0/6", "Quests");
        Assert.Null(Scenes.Find("Quests/Quest1/Call"));
        game.WalkTo(new Vector3(3, 0, -8));
        Gather(Berry, 6);
        var hunter = game.Ask((world, me) => world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Bloater)!, me.Position + Vector2.UnitY, 180));
        game.Until("his blow", () => FightManager.IsHunted);
        game.Click("Quests/Quest1/Call");
        game.UntilText("Not with an enemy so close");
        game.OnServer((world, me) => (hunter.GoesAt, hunter.Successor) = (DateTime.MinValue, null));
        game.Until("peace", () => !FightManager.IsHunted);
        game.Click("Quests/Quest1/Call");
        game.UntilText("nicely", "Dialog");
        game.ReadOn();
        game.Until("its end", () => State(Berries) == QuestStateC.Commited && Scenes.Find("Quests") == null);
    }

    [Fact]
    public void The_main_quest_stays_above_one_that_has_progressed_since()
    {
        game.Prepare("""{ "RaidId": 23000201, "Saved": { "Journal": { "Quests": [ { "Id": 60005101, "IsHandedIn": true }, { "Id": 60005102 }, { "Id": 60005502 } ] } } }""");
        game.WalkIn();
        game.OnServer((world, me) => world.Announce(new EnemyKilled(me, Bloater, 0, Vector2.Zero)));
        game.UntilText("Tell Old Bert", "Quests/Quest2");
        game.UntilText("A howl in the Hollow", "Quests/Quest1");
    }

    [Fact]
    public void The_quest_list_keeps_its_order_after_a_login_and_in_another_language()
    {
        const uint ShamblersForTheFire = 60005402, HidesForBert = 60005503;
        game.Prepare($$"""{ "RaidId": 23000104, "Hero": { "level": 6 }, "Saved": { "Journal": { "Quests": [ { "Id": {{ShamblersForTheFire}} } ] } } }""");
        game.WalkIn();
        game.Click("MessageBox/Yes");
        game.Pacify();
        game.OnServer((world, me) => world.Get<server::Nerrin.Server.Quests>().Begin(me, HidesForBert));
        game.UntilText("0/3", "Quests");
        var order = Names();
        game.LogInAgain();
        game.UntilText("0/3", "Quests");
        Assert.Equal(order, Names());
        Mox.Manager.LanguageMgr.Instance.SetLanguage("Español");
        game.Play(0.5);
        Mox.Manager.LanguageMgr.Instance.SetLanguage("English");
        game.Play(0.5);
        Assert.Equal(order, Names());

        string[] Names() => [.. new[] { "Quest1", "Quest2" }.Select(quest => game.Find($"Quests/{quest}/Name").GetComponent<Label>()!.ShownText)];
    }

    [Fact]
    public void The_quest_list_shows_what_can_be_done_here_and_leaves_everything_else_its_size()
    {
        game.Prepare("""
            { "Hero": { "level": 6, "equipSlot8": 1601 }, "Saved": { "Bag": { "Items": "1601,1" }, "Journal": { "Quests": [
              { "Id": 60005101, "Counts": [6] }, { "Id": 60005102, "Counts": [1] }, { "Id": 60005502, "Counts": [1] }, { "Id": 60005503, "Counts": [3] },
              { "Id": 60005201 }, { "Id": 60005202 }, { "Id": 60005401 }, { "Id": 60005402 } ] } } }
            """);
        game.WalkIn();
        game.UntilText("More quests: 6", "Quests/More");
        game.Press(Key.Q);
        game.Find("Buffs/Buff1");
        Assert.Equal(1, Scenes.Find("Hud/Left")!.Transform.LocalScale.X);
        game.Click("Quests/More");
        game.Click("Quests/More");
        game.UntilText("Click each one at Dry Creek", "Quests");
        // A quest that progresses shows at once.
        game.OnServer((world, me) => world.Announce(new EnemyKilled(me, Hazecat, 0, Vector2.Zero)));
        game.UntilText("Beat hazecats  1/3", "Quests/List");
    }

    /// <summary>Changes the row that the store has kept since the login, too.</summary>
    static void MakeRemote(uint quest, uint mode)
    {
        foreach (var row in new[] { Jq.ConfigGen.QuestConfig.GetConfig(quest)!, PlayerQuestDataMgr.Instance.Find(quest)!.Row })
            row.RemoteAccpetAbled = row.RemoteSumibtAbled = mode;
    }

    [Theory]
    [InlineData(2)]
    [InlineData(4)]
    public void A_remote_quest_is_offered_and_handed_in_without_a_visit(uint mode)
    {
        game.Prepare($"{{ {FirewoodDone} }}");
        game.WalkIn();
        MakeRemote(Wolf, mode);
        game.OnServer((world, me) => world.Get<Heroes>().GainExp(me, 50));
        game.Until("the new level", () => PanelManager.IsPanelOpened(Mox.GUI.PanelId.LEVEL_UP_PANEL));
        PanelManager.Close(Mox.GUI.PanelId.LEVEL_UP_PANEL);
        Hear(QuestStateC.Working);
        game.OnServer((world, me) => world.Announce(new EnemyKilled(me, LoneWolf, 0, Vector2.Zero)));
        Hear(QuestStateC.Commited);

        void Hear(QuestStateC outcome)
        {
            if (mode == 2) game.Click("Quests/Quest1/Call");
            game.Find("Dialog");
            game.ReadOn();
            game.Until($"{outcome}", () => State(Wolf) == outcome);
        }
    }

    [Theory]
    [InlineData(3, 0)]
    [InlineData(4, 1)]
    public void A_finished_quest_does_not_speak_up_again_when_another_one_progresses(uint mode, int dialogues)
    {
        game.Prepare("""{ "Saved": { "Journal": { "Quests": [ { "Id": 60005101 }, { "Id": 60005102 } ] } } }""");
        game.WalkIn();
        MakeRemote(Wolf, mode);
        var opened = 0;
        Mox.Constants.EventConstants.DIALOG_SHOW.Listen(_ => opened++);
        game.OnServer((world, me) => world.Announce(new EnemyKilled(me, LoneWolf, 0, Vector2.Zero)));
        game.Play(1);
        Mox.GUI.Dialog.DialogScript.CloseDialog();
        Gather(Wood, 1);
        Assert.Equal((dialogues, QuestStateC.Finish), (opened, State(Wolf)));
    }

    [Fact]
    public void A_dialogue_that_opens_by_itself_at_login_leaves_the_player_his_buttons()
    {
        game.Prepare("""{ "Saved": { "Journal": { "Quests": [ { "Id": 60005101, "Counts": [6] } ] } } }""");
        Jq.ConfigGen.QuestConfig.GetConfig(Firewood)!.RemoteSumibtAbled = 4;
        game.WalkIn();
        game.UntilText("Dry and well split", "Dialog");
        game.ReadOn();
        game.Until("its end", () => State(Firewood) == QuestStateC.Commited);
        game.Find("Hud");
    }

    [Fact]
    public void A_quest_to_talk_is_done_after_one_talk_and_a_handed_in_quest_can_be_given_again()
    {
        game.WalkIn();
        var store = PlayerQuestDataMgr.Instance;
        static QuestNeed Talks(uint count) => new() { NeedType = (int)Jq.ConfigGen.QuestNeedType.Dialog, NeedId = Bert, NeedCount = count };
        store.OnQuestAccept(new Quest { QuestId = Firewood, State = (int)QuestState.Working, QuestNeedArray = [Talks(0)] });
        game.UntilText("0/1", "Quests");
        store.OnQuestNeedUpdate(new() { [Firewood] = Talks(1) });
        game.UntilText("?", "QuestMark");
        store.OnQuestCommit(Firewood);
        Assert.Equal(QuestStateC.Acceptable, State(Daily));
        store.ClearAllCommitQuest();
        Assert.Equal((QuestStateC.Acceptable, QuestStateC.UnAcceptable), (State(Firewood), State(Daily)));
    }
}
