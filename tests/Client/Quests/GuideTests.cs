extern alias server;
using System.Text.Json.Nodes;
using System.Threading.Tasks;
using Jq.ConfigGen;
using Mox.Controller;
using Mox.GUI;
using Mox.Network;
using Mox.Tutorial;
using Nerrin.Client.Tests.Gathering;
using request;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Quests;

public sealed class GuideTests : PlayedTests
{
    const int TalkToBert = 12700001, TakeAxe = 12700084, CutWood = 12700007, MakeHat = 12700005, BuildWall = 12700012, Travel = 12700013, Fight = 12700019, TakeRest = 12705202, GoBack = 12700011,
        FetchMoonflower = 12700110, ReachLevel = 12700100, SendDog = 12700101, LetDogDig = 12700003, SetUpBerryBed = 12700008, MeetSpirits = 12700109, AllDone = 12700199, Hollow = 23000201, DryCreek = 23000104;
    const int HatLesson = 12800012, Roast = 1706, Axe = 2701, Hat = 2703, Wall = 40011, Bed = 4105, BerryBed = 10030003, DogHouse = 10030061, DogBasket = 10030012, Shed = 40701;
    const int Map = 23000002, CountedByScripts = 9;

    static GuideData? Step => GuideController.Instance.GetCurrentGuideData();
    int Roasts => game.Ask((world, me) => world.Get<Bags>().Count(me, Roast));

    void BeginAt(int step)
    {
        game.Prepare($$"""{ "Saved": { "Guide": { "Step": {{step}} } } }""");
        game.WalkIn();
    }

    void Send<T>(T request, ClientRequestId command) where T : class
    {
        PlayedGame.Data.SendData(request, command);
        game.Play(0.1);
    }

    [Fact]
    public void The_arrows_lead_to_Bert_even_after_the_scene_has_reloaded()
    {
        game.BeNewcomer();
        game.WalkIn();
        game.UntilText("W A S D", "NoviceCollectionPanel");
        Assert.Equal(TalkToBert, (int)game.Account("Saved.Guide.Step")!);
        game.LogInAgain();
        var line = game.Find("lineGo");
        var bert = Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[101u]!.Value;
        var end = line.Transform.ToWorld(line.GetComponent<MeshRenderer>()!.Mesh!.Positions[^2]);
        Assert.InRange(Vector3.Distance(end, bert.LocalPosition), 0, 0.4f);
    }

    [Fact]
    public void Clicking_the_goal_repeats_its_hint_and_clicking_the_hand_means_Bert()
    {
        game.BeNewcomer();
        game.WalkIn();
        game.UntilText("W A S D", "NoviceCollectionPanel");
        game.Click("NoviceCollectionPanel/Head");
        game.Until("the hint again", () => Scenes.FindAll<Mox.GUI.BubbleMsg.BubbleMsg>().Any(said => said.label!.Text.Contains("W A S D")));
        game.Play(1);
        game.Click(Driver.PlaceOf(game.Find("GuideHand/Hand")));
        game.Find("Dialog");
    }

    [Theory]
    [InlineData("", "he still needs your help")]
    [InlineData(""", "Journal": { "Quests": [ { "Id": 60005101, "Counts": [3] } ] }""", "once you've done what he asks")]
    [InlineData(""", "Journal": { "Quests": [ { "Id": 60005101, "Counts": [6] } ] }""", "there's a reward")]
    public void The_goal_promises_a_reward_only_when_Bert_has_it_ready(string journal, string words)
    {
        game.Prepare($$"""{ "Saved": { "Guide": { "Step": {{GoBack}} }{{journal}} } }""");
        game.WalkIn();
        game.UntilText(words, "NoviceCollectionPanel");
    }

    /// <summary>The hero is at home, and only this piece of furniture stands there.</summary>
    [Theory]
    [InlineData(SendDog, "", 0, "craft this: Dog house", DogHouse)]
    [InlineData(SendDog, "10030061,1", 0, "set this up: Dog house", 0)]
    [InlineData(SendDog, "", DogBasket, "upgrade your dog basket", 0)]
    [InlineData(SendDog, "", DogHouse, "by its dog house", 0)]
    [InlineData(LetDogDig, "", 0, "craft this: Dog house", DogHouse)]
    [InlineData(LetDogDig, "", DogBasket, "upgrade your dog basket", 0)]
    [InlineData(LetDogDig, "", DogHouse, "choose Dry Creek", 0)]
    [InlineData(TakeRest, "", 0, "craft this: Bed", Bed)]
    [InlineData(TakeRest, "4105,1", 0, "set this up: Bed", 0)]
    [InlineData(TakeRest, "", Bed, "by the bed", 0)]
    [InlineData(SetUpBerryBed, "", 0, "craft this: Berry bed", BerryBed)]
    [InlineData(SetUpBerryBed, "1001,2000", 0, "craft this: Berry bed", BerryBed)]
    [InlineData(SetUpBerryBed, "10030003,1", 0, "drag it from Furniture", 0)]
    [InlineData(CutWood, "", 0, "craft this: Axe", Axe)]
    [InlineData(MeetSpirits, "", 0, "Shaman drops them", 0)]
    [InlineData(MeetSpirits, "1542,1", 0, "choose Moonlit Hollow", 0)]
    public void The_goal_names_what_the_player_has_to_do_first(int step, string bag, int furniture, string words, int toMake)
    {
        var home = furniture == 0 ? "" : $$"""{ "furnitureId": 9, "unitId": 5000000009, "itemId": {{furniture}}, "x": 4, "z": -4, "hp": -1 }""";
        game.Prepare($$"""{ "Hero": { "level": 5 }, "Saved": { "Guide": { "Step": {{step}} }, "Bag": { "Items": "{{bag}}" }, "House": { "Furniture": [{{home}}] } } }""");
        game.WalkIn();
        game.UntilText(words, "NoviceCollectionPanel");
        Assert.Equal(toMake, Goal.ToMake);
    }

    [Fact]
    public void The_goal_does_not_ask_for_an_axe_that_the_hero_has_equipped()
    {
        BeginAt(CutWood);
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(Axe)));
        game.UntilText("two chops", "NoviceCollectionPanel");
        var (hero, axe) = (HeroMgr.Instance.MainHero!, Mox.Game.PlayerItemManager.Instance.GetItem(Axe)!.m_EquipUUID);
        HeroMgr.Instance.PutonEquipment(hero.heroId, 6, axe, 0, 0);
        game.Until("the axe in his hand", () => hero.equipSlot6 == axe);
        game.Play(1);
        game.UntilText("two chops", "NoviceCollectionPanel");
    }

    [Fact]
    public void The_goal_and_its_arrows_lead_to_the_shaman_until_the_hero_has_a_card()
    {
        const int Card = 1541, Shaman = 10702005;
        game.Prepare($$"""{ "Hero": { "level": 5 }, "Saved": { "Guide": { "Step": {{MeetSpirits}} } } }""");
        game.WalkIn();
        Assert.Equal((uint)Hollow, Goal.RaidId);
        game.TravelTo(Hollow);
        game.UntilText("Beat his imps first", "NoviceCollectionPanel");
        game.Until("arrows to the shaman", () => GuideLineMgr.Instance.GoalPlace == PlayedGame.Data.GetEnemyByCfgId(Shaman)!.LocalPosition);
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(Card)));
        game.UntilText("choose Moonlit Hollow", "NoviceCollectionPanel");
        Assert.Equal((uint)Jq.ConfigGen.RaidConfig.LingRaid, Goal.RaidId);
    }

    [Fact]
    public void Calling_Bert_over_to_hand_in_a_quest_counts_as_going_back_to_him()
    {
        game.Prepare($$"""{ "X": 9, "Z": -13, "Saved": { "Guide": { "Step": {{GoBack}} }, "Journal": { "Quests": [ { "Id": 60005101, "Counts": [6] } ] } } }""");
        game.WalkIn();
        game.Click("Quests/Quest1/Call");
        game.ReadOn();
        game.Until("the next step", () => Step?.guideConfigId == MakeHat);
    }

    [Fact]
    public void A_goal_reached_early_is_still_shown_in_its_turn()
    {
        game.Prepare($$"""
            { "X": 9, "Z": -13, "Saved": { "Guide": { "Step": {{GoBack}}, "Done": { "{{MakeHat}}": 1 } }, "Journal": { "Quests": [ { "Id": 60005101, "Counts": [6] } ] } } }
            """);
        game.WalkIn();
        game.Click("Quests/Quest1/Call");
        game.ReadOn();
        game.Until("the next step", () => Step?.guideConfigId != GoBack);
        List<string> titles = [];
        for (var left = 7.0; left > 0; left -= PlayedGame.FrameSeconds)
        {
            game.Frame();
            if (Driver.Text("NoviceCollectionPanel/Title") is { } title && title != titles.LastOrDefault()) titles.Add(title);
        }
        Assert.Equal(["Go back to Old Bert", "Craft a straw hat", "Build a wall"], titles);
    }

    [Fact]
    public void A_hero_at_home_is_not_told_the_way_there_for_a_goal_he_has_already_reached()
    {
        const int SetUpChest = 12700010, Chest = 4101;
        game.Prepare($$"""{ "Saved": { "Guide": { "Step": {{SetUpChest}}, "Done": { "12705204": 1, "12705205": 1 } } } }""");
        game.WalkIn();
        game.Until("the goal", () => Step?.guideConfigId == SetUpChest);
        game.OnServer((world, me) => world.Announce(new FurniturePlaced(me, Chest)));
        HashSet<string> ways = [];
        for (var left = 7.0; left > 0; left -= PlayedGame.FrameSeconds)
        {
            game.Frame();
            if (Driver.Text("NoviceCollectionPanel/How") is { } way) ways.Add(way);
        }
        Assert.Contains(ways, way => way.Contains("Plans"));
        Assert.DoesNotContain(ways, way => way.Contains("choose Home"));
    }

    /// <summary>The well stands between the hero and Old Bert, and a wall of the house between him and his bed.</summary>
    [Theory]
    [InlineData(TalkToBert, 8.7f, -7.7f)]
    [InlineData(TakeRest, 5.5f, -1.5f)]
    public void The_arrows_lead_round_obstacles(int step, float x, float z)
    {
        game.Prepare(FormattableString.Invariant($$"""{ "X": {{x}}, "Z": {{z}}, "Saved": { "Guide": { "Step": {{step}} } } }"""));
        game.WalkIn();
        var line = game.Find("lineGo");
        var corners = line.GetComponent<MeshRenderer>()!.Mesh!.Positions;
        Assert.True(corners.Length > 4);
        // The last part ends in the goal itself.
        for (var part = 0; part < corners.Length - 4; part += 4)
            Assert.True(Mox.Manager.Collision.CollisionManager.Instance.IsFree(Driver.Hero, At(part, part + 3), At(part + 1, part + 2)));
        Assert.True(Mox.Build.Room.CanReach(At(corners.Length - 4, corners.Length - 1), At(corners.Length - 3, corners.Length - 2)));

        Vector3 At(int left, int right) => line.Transform.ToWorld((corners[left] + corners[right]) / 2) with { Y = 0 };
    }

    [Fact]
    public void Mara_appears_only_to_players_who_have_reached_her_step()
    {
        game.BeNewcomer();
        game.LogIn();
        game.Until("her model", () =>
        {
            var mara = PlayedGame.Data.GetNpcUnitByStaticId(GuideController.GuideNpc);
            Assert.False(mara is { PlayerObj.Object.ActiveInHierarchy: true, ModelBox: not null });
            return mara is { CanUseRes: true };
        });
    }

    void LoseThings(int raid, float x, float z)
    {
        game.OnServer((world, me) =>
        {
            var now = (int)world.Now.ToUnixTimeSeconds();
            world.Saved<Remains>().Bodies.Add(new() { Uid = me.Uid, RaidId = raid, X = x, Z = z, Start = now, End = now + 100_000, Items = [new(1001, 5)] });
        });
        game.LogInAgain();
    }

    [Fact]
    public void A_player_who_has_reached_every_goal_is_sent_to_his_lost_things()
    {
        BeginAt(AllDone);
        LoseThings(Hollow, 0, 0);
        game.UntilText("Fetch your things", "NoviceCollectionPanel");
        Assert.Equal((uint)Hollow, Goal.RaidId);
    }

    /// <summary>The shaman and his imps stand around -0.6 12.6.</summary>
    [Theory]
    [InlineData(3, -2, 9, "Beat the sentry")]
    [InlineData(3, 8, -13, "Fetch your things")]
    [InlineData(4, -2, 9, "Fetch your things")]
    public void Lost_things_nearby_become_the_goal_once_the_hero_is_strong_enough_for_the_enemies_there(int level, float x, float z, string goal)
    {
        game.Prepare($$"""{ "Hero": { "level": {{level}} }, "Saved": { "Guide": { "Step": {{Fight}} } } }""");
        game.WalkIn();
        LoseThings(Hollow, x, z);
        game.UntilText("Beat the sentry", "NoviceCollectionPanel");
        game.TravelTo(Hollow);
        game.Until("his things", () => GatherMgr.Instance.ResDicValues.Any(thing => thing.HoldsLostThings && thing._objTransform.Alive()));
        game.Play(1);
        game.UntilText(goal, "NoviceCollectionPanel");
    }

    [Fact]
    public void A_goal_to_fetch_something_is_reached_with_it_in_the_bag_and_its_reward_leaves_room_for_the_rest()
    {
        const int Moonflower = 5352;
        game.Prepare($$"""{ "RaidId": 23005201, "Hero": { "level": 4 }, "Saved": { "Guide": { "Step": {{FetchMoonflower}} } } }""");
        game.WalkIn();
        game.Click("Skip");
        game.Pacify();
        game.Click("MessageBox/Yes");
        var chest = Driver.Resource("The gardener's chest");
        game.StandAt(chest._objTransform!.Position - Vector3.UnitZ);
        game.Search("The gardener's chest");
        game.Play(2);
        Assert.Equal(0, Step!.owneNum);
        GatherMgr.Instance.SendPickUpResourceReq(chest.resource.globalId, 1, [new common.ItemSpec { itemId = Moonflower, itemCount = 1 }]);
        game.Play(2);
        Assert.Equal((1, FetchMoonflower), (Step.owneNum, (int)Step.guideConfigId));
        game.Click("Crate/TakeAll");
        game.UntilText("Street lamp");
        Assert.NotEqual(FetchMoonflower, (int)Step.guideConfigId);
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(true, true)]
    public async Task Emptying_the_carters_crate_moves_the_guide_on_even_if_a_friend_has_opened_it_first(bool hasTakenAll, bool isPlain)
    {
        const long Friend = 77;
        const int SearchCamp = 12700014;
        game.Prepare($$"""{ "RaidId": {{DryCreek}}, "Saved": { "Guide": { "Step": {{SearchCamp}} } } }""");
        game.Server.IsPlain = isPlain;
        game.WalkIn();
        game.Pacify();
        var supplies = Driver.Resource("Forgotten supplies").resource;
        game.Server.PatchAccount(Friend, new JsonObject { ["RaidId"] = DryCreek, ["X"] = supplies.x + 1, ["Z"] = supplies.z });
        using var friend = await Net.Peer.Enter(game.Server.Port, Friend);
        game.OnServer((world, me) =>
        {
            var (her, crate) = (world.Find(Friend)!, world.Get<Resources>().Find(me.Place, supplies.globalId)!);
            world.Get<Boxes>().Open(her, crate);
            if (hasTakenAll) world.Get<Resources>().Fill(her, crate, "");
        });
        game.StandAt(new(supplies.x, 0, supplies.z - 1));
        game.Search("Forgotten supplies");
        game.Play(2);
        game.Click("Crate/TakeAll");
        game.Until("the next step", () => Step?.guideConfigId == Fight, 6);
    }

    /// <summary>Another table may ask for anything that the client can count, even for something that the player did long ago.</summary>
    [Theory]
    [InlineData(GoalKind.Place, Hat, """{ "Hero": { "equipSlot1": 3000009, "equipSlot1ItemId": 2703 }, "Saved": { "Bag": { "Pieces": [ { "equipId": 3000009, "itemId": 2703, "durability": 600 } ] } } }""")]
    [InlineData(GoalKind.Place, 40031, """{ "Saved": { "House": { "Pieces": [ { "buildingId": 61, "unitId": 3000000061, "itemId": 40031, "x": 3, "z": -4, "side": 1, "level": 1, "hp": -1 } ] } } }""")]
    [InlineData(GoalKind.Place, BerryBed, """{ "Saved": { "House": { "Furniture": [ { "furnitureId": 9, "unitId": 5000000009, "itemId": 10030003, "x": 4, "z": -4, "hp": -1 } ] } } }""")]
    [InlineData(GoalKind.Place, Shed, """{ "Saved": { "Plans": { "LaidOut": [ { "buildingId": 1, "unitId": 4000000001, "itemId": 40701, "x": 3, "z": -5 } ] } } }""")]
    [InlineData(GoalKind.LayOut, Shed, """{ "Saved": { "Plans": { "LaidOut": [ { "buildingId": 1, "unitId": 4000000001, "itemId": 40701, "x": 3, "z": -5 } ] } } }""")]
    [InlineData(GoalKind.FinishPlan, Shed, """{ "Saved": { "Plans": { "LaidOut": [ { "buildingId": 1, "unitId": 4000000001, "itemId": 40701, "x": 3, "z": -5, "status": 1 } ], "EverFinished": [40701] } } }""")]
    [InlineData(GoalKind.Own, Shed, "{}")]
    [InlineData(GoalKind.Visit, Map, "{}")]
    [InlineData(CountedByScripts, 0, "{}")]
    public void Whatever_a_step_asks_for_its_reward_is_paid(uint kind, int thing, string account)
    {
        var rows = (Ours: GuideConfig.GetConfig(BuildWall)!, Servers: server::Jq.ConfigGen.GuideConfig.GetConfig(BuildWall)!);
        var (usualKind, usualGoal) = (rows.Servers.Type, rows.Servers.CompCond);
        try
        {
            rows.Ours.Type = rows.Servers.Type = kind;
            rows.Ours.CompCond = rows.Servers.CompCond = $"{thing},1";
            game.Prepare(account);
            BeginAt(BuildWall);
            if (kind == GoalKind.Visit) game.Press(Key.M);
            if (kind == CountedByScripts) Step!.owneNum = 1;
            GuideController.Instance.CheckState(null);
            game.Until("the reward", () => game.Ask((_, me) => me.Account.Saved<Guide>().Paid.Contains(BuildWall)), 5);
        }
        finally { (rows.Servers.Type, rows.Servers.CompCond) = (usualKind, usualGoal); }
    }

    [Fact]
    public void A_reward_that_did_not_fit_comes_even_if_the_player_made_room_by_giving_away_what_the_step_asked_for()
    {
        const int Moonflower = 5352, Stone = 1002;
        game.Prepare($$"""{ "Saved": { "Guide": { "NotesDeeds": true }, "Bag": { "Items": "{{Moonflower}},1;{{Stone}},1900" } } }""");
        BeginAt(FetchMoonflower);
        game.UntilFault("Command Id: 221");
        game.OnServer((world, me) => world.Get<Bags>().Pay(me, Goods.Of(Moonflower)));
        game.Play(1);
        game.OnServer((world, me) => world.Get<Bags>().Pay(me, Goods.Of(Stone, 900)));
        game.Until("the reward", () => game.Ask((_, me) => me.Account.Saved<Guide>().Paid.Contains(FetchMoonflower)), 5);
    }

    [Fact]
    public void An_owed_reward_leaves_room_made_beside_a_crate_for_the_crates_contents()
    {
        const int Stone = 1002, Hide = 1707, Lamp = 5353;
        game.Prepare($$"""{ "RaidId": {{DryCreek}}, "Saved": { "Guide": { "Step": {{AllDone}}, "Owed": [{{FetchMoonflower}}], "Seen": [{{FetchMoonflower}}], "NotesDeeds": true }, "Bag": { "Items": "5352,1;{{Stone}},1900" } } }""");
        game.WalkIn();
        game.Pacify();
        var crate = Driver.Resource("A trapper's crate");
        var beside = crate._objTransform!.Position - Vector3.UnitZ;
        game.StandAt(beside);
        game.Search("A trapper's crate");
        game.OnServer((world, me) => world.Get<Bags>().Pay(me, Goods.Of(Stone, 300)));
        game.Play(1);
        Assert.Equal((0, 0), (Count(Lamp), Count(Hide)));
        game.Click("Crate/TakeAll");
        game.Until("the hide", () => Count(Hide) == 3);
        game.OnServer((world, me) => world.Get<Bags>().Pay(me, Goods.Of(Stone, 200)));
        game.StandAt(beside - Vector3.UnitZ * 6);
        game.Until("the reward", () => Count(Lamp) == 2);

        int Count(int item) => game.Ask((world, me) => world.Get<Bags>().Count(me, item));
    }

    [Fact]
    public void A_step_done_behind_a_window_is_shown_later_and_its_count_survives_a_disconnection()
    {
        BeginAt(TakeAxe);
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT);
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(Axe)));
        Assert.Equal(CutWood, (int)game.Account("Saved.Guide.Step")!);
        game.Play(3);
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
        game.UntilText("Take Bert's axe", "NoviceCollectionPanel", 0.5);
        game.UntilText("Cut wood", "NoviceCollectionPanel");

        const int Tree = 10900802;
        game.OnServer((world, me) => world.Announce(new ResourceGathered(me, Tree, [])));
        game.LogInAgain();
        game.UntilText("1/2", "NoviceCollectionPanel");
    }

    /// <summary>The hero has walked off before his dog was done, and a friend's dog digs on. If that ended the step, it would bring no reward.</summary>
    [Fact]
    public void A_digging_step_ends_only_when_the_server_has_seen_the_heros_own_dog_dig()
    {
        game.Prepare($$"""{ "RaidId": {{DryCreek}}, "Saved": { "Guide": { "Step": {{LetDogDig}} } } }""");
        game.WalkIn();
        var burrow = Driver.Resource("Burrow").resource.globalId;
        GatherMgr.Instance.SendGatherReq(burrow);
        game.OnServer((world, me) => world.Get<Resources>().Strike(me.Place, world.Get<Resources>().Find(me.Place, burrow)!, 1));
        game.Play(3);
        Assert.Equal(LetDogDig, (int)Step!.guideConfigId);
    }

    [Fact]
    public void A_fighting_step_ends_only_with_blows_that_the_server_has_heard_of()
    {
        const int Sentry = 10702001;
        game.Prepare($$"""{ "RaidId": {{Hollow}}, "Saved": { "Guide": { "Step": {{Fight}} } } }""");
        game.WalkIn();
        game.OnServer((_, me) => Creatures.In(me.Place).OfType<Creature>().Single(one => one.Kind == Sentry).Hp = 1000);
        var sentry = PlayedGame.Data.GetEnemyByCfgId(Sentry)!;
        sentry.ClientData.Hp = 1;
        game.StandAt(sentry.LocalPosition - Vector3.UnitZ);
        game.HoldUntil(Key.Space, "the hero to win", () => sentry.IsDead);
        game.Play(3);
        Assert.Equal(Fight, (int)Step!.guideConfigId);
    }

    [Fact]
    public void Steps_done_behind_a_window_are_shown_in_order()
    {
        BeginAt(MakeHat);
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT);
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(Hat)));
        game.Until("the next step", () => Step?.guideConfigId == BuildWall);
        game.OnServer((world, me) => world.Announce(new PieceBuilt(me, Wall)));
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
        List<string?> done = [];
        for (var i = 0; i < 300; i++)
        {
            game.Frame();
            if (Scenes.Find("NoviceCollectionPanel/Sign")?.GetComponent<Sprite>() is { SpriteName: "Check" } && Driver.Text("NoviceCollectionPanel/Title") is var title && !done.Contains(title)) done.Add(title);
        }
        Assert.Equal(["Craft a straw hat", "Build a wall"], done);
    }

    [Fact]
    public void On_the_map_the_guide_welcomes_a_beginner_at_once_and_explains_travel_when_a_goal_needs_it()
    {
        void Hear(string words)
        {
            game.Press(Key.M);
            game.UntilText(words, "Talk/Window");
            game.HearTheGuide();
        }
        BeginAt(CutWood);
        Hear("So you found the way out");
        game.Play(2);
        Assert.NotEqual("Dry Creek", Driver.Text("WorldHud/Card/Title"));

        // The player travels before the guide has sent him out, so he hasn't heard the rest yet.
        game.TravelTo(Hollow);
        game.TravelTo(Jq.ConfigGen.RaidConfig.Home);
        game.OnServer((_, me) => me.Account.Saved<Guide>().Step = Travel);
        game.LogInAgain();
        Hear("Dry Creek is close");
        game.UntilText("Dry Creek", "WorldHud/Card");
    }

    [Fact]
    public void A_player_who_has_found_Dry_Creek_by_himself_is_not_sent_there_as_a_beginner()
    {
        BeginAt(CutWood);
        game.Press(Key.M);
        game.UntilText("So you found the way out", "Talk/Window");
        game.HearTheGuide();
        game.TravelTo(DryCreek);
        game.TravelTo(Jq.ConfigGen.RaidConfig.Home);
        game.OnServer((_, me) => me.Account.Saved<Guide>().Step = ReachLevel);
        game.LogInAgain();
        game.Press(Key.M);
        game.Play(5);
        Assert.Null(Scenes.Find("Talk/Window"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Advice_about_a_hat_waits_until_the_hero_is_back_from_the_map_and_still_has_it(bool keepsIt)
    {
        const string Advice = "Put on your straw hat";
        static bool IsAdvised() => Driver.Text("Bubbles")?.Contains(Advice, StringComparison.Ordinal) == true;
        Prefs.SetInt("player_first_goto_world", 1);
        BeginAt(MakeHat);
        game.Press(Key.K);
        game.Find("Tutorial/Hole1");
        game.Play(0.5);
        game.Press(Key.E);
        game.Until("the next step", () => Step?.guideConfigId == BuildWall);
        game.Play(0.2);
        game.Press(Key.M);
        game.Find("WorldHud");
        game.Play(3);
        Assert.False(IsAdvised());

        if (!keepsIt) game.OnServer((world, me) => world.Get<Bags>().Pay(me, Goods.Of(Hat)));
        RaidManager.Instance.TryEnterRaid(Jq.ConfigGen.RaidConfig.Home);
        game.UntilHome();
        if (keepsIt) game.Until("the advice", IsAdvised, 5);
        else game.Play(5);
        Assert.Equal(keepsIt, IsAdvised());
    }

    [Fact]
    public void The_server_keeps_the_order_of_steps_and_pays_once_even_if_nothing_was_claimed()
    {
        BeginAt(BuildWall);
        var before = Roasts;
        Send(new IdReq { id = Fight }, ClientRequestId.QUEST_PROGRESS);
        Send(new GainGuideRewardsReq { guideId = Fight }, ClientRequestId.CMD_COMMON_NPC_CHAT_GET_REWARD);
        Assert.Equal(2, game.TakeFaults().Length);
        Assert.Equal((BuildWall, before), ((int)game.Account("Saved.Guide.Step")!, Roasts));

        Send(new IdReq { id = Travel }, ClientRequestId.QUEST_PROGRESS);
        game.LogInAgain();
        // No wall has been built.
        Assert.Equal(before, Roasts);
        game.OnServer((world, me) => world.Announce(new PieceBuilt(me, Wall)));
        game.LogInAgain();
        Assert.Equal(before + 2, Roasts);
        Send(new GainGuideRewardsReq { guideId = BuildWall }, ClientRequestId.CMD_COMMON_NPC_CHAT_GET_REWARD);
        Assert.Equal(before + 2, Roasts);
    }

    [Fact]
    public void A_step_that_needs_two_cuts_still_needs_two_after_a_restart()
    {
        const int Tree = 10900802;
        void Cut() => game.OnServer((world, me) => world.Announce(new ResourceGathered(me, Tree, [])));

        BeginAt(CutWood);
        game.UntilText("0/2", "NoviceCollectionPanel");
        Cut();
        game.UntilText("1/2", "NoviceCollectionPanel");
        game.Restart();
        game.WalkIn();
        game.UntilText("1/2", "NoviceCollectionPanel");
        game.Play(3);
        Assert.Equal(CutWood, (int)game.Account("Saved.Guide.Step")!);
        Cut();
        game.Until("the next step", () => (int)game.Account("Saved.Guide.Step")! != CutWood);
    }

    [Fact]
    public void A_count_changed_by_a_script_shows_at_once()
    {
        BeginAt(CutWood);
        game.UntilText("0/2", "NoviceCollectionPanel");
        Step!.owneNum = 1;
        game.UntilText("1/2", "NoviceCollectionPanel", 0.5);
    }

    /// <summary>The size of the horde depends on the hero's level: four at level 9.</summary>
    [Fact]
    public void The_horde_is_announced_and_its_reward_appears_only_when_the_last_one_is_dead()
    {
        const int Horde = 12700106;
        static List<EnemyUnit> Dead() => [.. Driver.Data.playerUnits.GetUnits().OfType<EnemyUnit>().Where(unit => !unit.IsDead && unit.IsZombieType())];
        game.Prepare("""{ "Hero": { "level": 9 } }""");
        BeginAt(Horde);
        game.OnServer((_, me) => me.Account.Saved<Siege>().NextAt = 1);
        game.UntilText("The dead are at your door");
        game.Until("all four", () => Dead().Count == 4);

        while (Dead() is [var next, ..] left)
        {
            Assert.Equal(Horde, (int)game.Account("Saved.Guide.Step")!);
            game.OnServer((world, me) => world.Get<Creatures>().Bury((Creature)Creatures.In(me.Place).Single(dweller => dweller.Id == (long)next.Pid), me));
            next.IsDead = true;
            if (left.Count == 1) break;
            game.Play(12);
            Assert.Null(Scenes.Find("MessageBox"));
        }
        game.UntilText("Windmill", "MessageBox", 30);
        Assert.NotEqual(Horde, (int)game.Account("Saved.Guide.Step")!);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Visiting_the_neighbour_counts_once_the_basket_has_been_looked_into_or_found_empty(bool isEmpty)
    {
        const int Visit = 12700107;
        BeginAt(Visit);
        game.UntilText("choose Mara's home", "NoviceCollectionPanel");
        if (isEmpty) game.OnServer((world, _) => world.FindAccount(Neighbors.Mara)!.Saved<Basket>().EmptiedOn = DateOnly.FromDateTime(world.Now.LocalDateTime).DayNumber);
        game.TravelTo(Jq.ConfigGen.RaidConfig.neighbor1);
        if (!isEmpty)
        {
            game.UntilText("Look in the basket", "NoviceCollectionPanel");
            game.Find("lineGo");
            game.Play(3);
            Assert.Equal(Visit, (int)game.Account("Saved.Guide.Step")!);
            game.WalkTo(new Vector3(1, 0, -11.6f), 0.4f);
            game.Play(0.5);
            game.Press(Key.E);
        }
        game.Until("the next step", () => (int)game.Account("Saved.Guide.Step")! != Visit);
        game.Until("the basket to be empty", () => Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[811u] == null);
    }

    [Fact]
    public void A_player_with_a_clan_banner_is_not_told_to_set_one_up_and_cannot_make_another()
    {
        const int Join = 12700104, Banner = 10030049, BannerRecipe = 5304;
        game.Prepare("""{ "Hero": { "level": 6 }, "Saved": { "Bag": { "Items": "1001,10;1702,20;1707,5" }, "LearnedRecipes": { "Ids": [5304] } } }""");
        BeginAt(Join);
        game.UntilText("set up a clan banner", "NoviceCollectionPanel");
        game.OnServer((world, me) =>
        {
            Furnishings.SetUp(me.Account, new() { itemId = Banner, x = 4, z = -4 });
            world.Announce(new HomeChanged(me));
        });
        game.UntilText("to join or create one", "NoviceCollectionPanel");
        game.LogInAgain();
        PanelManager.CheckShow(PanelId.BLUEPRINT, BannerRecipe);
        game.UntilText("You can't have any more of this kind", "Recipes");
        Assert.False(game.Find("Recipes/Main").GetComponent<Button>()!.Usable);
        game.TravelTo(23000104);
        Assert.True(FurnitureMgr.Instance.HasAll(Banner));
        // Another server doesn't tell the client there what stands at home, so what it has seen counts.
        game.Server.IsPlain = true;
        game.LogInAgain();
        Assert.True(FurnitureMgr.Instance.HasAll(Banner));
        game.Restart();
        game.WalkIn();
        Assert.True(FurnitureMgr.Instance.HasAll(Banner));
    }

    [Fact]
    public void A_deed_done_before_its_step_counts_but_only_for_one_step()
    {
        const int Defend = 12705201, SendDog = 12700101, ReachLevel = 12700100, Shaman = 10702005;
        BeginAt(Defend);
        game.OnServer((world, me) => world.Announce(new EnemyKilled(me, Shaman, 0, Vector2.Zero)));
        game.OnServer((world, me) => world.Announce(new HomeDefended(me)));
        game.OnServer((_, me) => me.Account.Saved<Guide>().Step = SendDog);
        game.LogInAgain();
        game.OnServer((world, me) => world.Announce(new PetSetOut(me)));
        game.Until("the step after the shaman", () => (int)game.Account("Saved.Guide.Step")! == ReachLevel);

        const int Horde = 12700106;
        game.OnServer((_, me) => me.Account.Saved<Guide>().Step = Horde);
        game.LogInAgain();
        game.Play(3);
        Assert.Equal(Horde, (int)game.Account("Saved.Guide.Step")!);
    }

    [Theory]
    [InlineData(60005101, false)] // a quest
    [InlineData(TakeAxe, true)]
    [InlineData(AllDone, true)]
    public async Task A_new_account_can_start_only_at_a_step_of_the_guide_or_at_its_end(int id, bool isStep)
    {
        game.Server.PatchAccount(77, new JsonObject { ["Saved"] = new JsonObject { ["Guide"] = new JsonObject { ["Step"] = 0 } } });
        using var newcomer = await Net.Peer.Enter(game.Server.Port, 77);
        await newcomer.Send(ClientRequestId.QUEST_PROGRESS, new IdReq { id = id });
        game.Until("the step", () => game.Server.World.Ask(() => game.Server.World.FindAccount(77)!.Saved<Guide>().Step) == id || !isStep);
        game.Play(0.5);
        Assert.Equal(isStep ? id : 0, game.Server.World.Ask(() => game.Server.World.FindAccount(77)!.Saved<Guide>().Step));
    }

    [Fact]
    public void The_players_hero_carries_a_hidden_arrow()
    {
        game.WalkIn();
        game.Play(3);
        var arrow = Driver.Hero.NormalGuideDirection!;
        Assert.Equal((false, false, Driver.Hero.PlayerObj), (arrow.IsShow, arrow.IsDestroy, arrow.moveTarget!.Transform.Parent));
    }

    [Fact]
    public void In_the_Hollow_the_goal_shows_the_way_Mara_gives_advice_and_the_shaman_shouts_and_is_marked()
    {
        const int Sentry = 10702001, Shaman = 10702005;
        game.Prepare("""{ "RaidId": 23000201, "X": 0.5, "Z": -5 }""");
        Prefs.SetInt(Mox.Constants.PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        BeginAt(Fight);
        game.Find("lineGo");
        game.Click("NoviceCollectionPanel/Head");
        var way = Driver.Data.GetEnemyByCfgId(Sentry)!.LocalPosition - Driver.Hero.LocalPosition;
        var flash = (game.Find("far").Transform.Position - Driver.Hero.LocalPosition) with { Y = 0 };
        Assert.InRange(Vector3.Dot(Vector3.Normalize(way), Vector3.Normalize(flash)), 0.99f, 1.01f);
        game.UntilText("Keep low", "Calls/Friend");

        var shaman = Driver.Data.GetEnemyByCfgId(Shaman)!;
        Driver.Hero.LocalPosition = shaman.LocalPosition + new Vector3(0, 0, -4);
        game.Until("his mark", () => Scenes.FindAll<ParticleSystem>().Any(mark => mark is { Name: "mark", ActiveAndEnabled: true }
            && Vector3.Distance(mark.Transform.Position with { Y = 0 }, shaman.LocalPosition) < 0.7f));
        game.UntilText("Supper", "Calls/Foe");
        Assert.Equal(0, game.Find("Calls/Friend").GetComponent<Widget>()!.Alpha);
    }

    [Fact]
    public void A_faulty_end_action_affects_only_itself()
    {
        game.WalkIn();
        GuideController.Instance.GuideOverEvent("x;SetVisible;101,true|2;SetVisible|2;PlayAnimation;bert,1");
        Assert.Equal(3, game.TakeFaults().Length);
    }

    [Theory]
    [InlineData("skip")]
    [InlineData("lost connection")]
    [InlineData("window closed")]
    public void An_interrupted_tutorial_leaves_no_mask_and_never_returns(string way)
    {
        BeginAt(MakeHat);
        game.Find("Tutorial/Hole1");
        game.Click(Driver.PlaceOf(game.Find("Hud/Menu/Map")));
        game.Click("Tutorial/Hole1");
        game.UntilText("Craft it", "Tutorial");
        if (way == "skip") game.Press(Key.Escape);
        else if (way == "lost connection") game.LogInAgain();
        else PanelManager.Close(PanelId.BLUEPRINT);
        game.Until("the end", () => TutorialSystem.Instance.TutorialLogic == null);
        Assert.Null(Scenes.Find("Tutorial"));
        Assert.NotNull(Scenes.Find("Hud"));
        Assert.False(TutorialSystem.Instance.CheckCanTutorial(HatLesson));
    }

    [Theory]
    [InlineData("Tutorial/Hole1")]
    [InlineData("Dialog")]
    [InlineData("Flight")]
    public void Dying_in_a_tutorial_a_dialogue_or_a_cutscene_leaves_the_buttons_working_afterwards(string what)
    {
        const uint WalledGarden = 23005201, BertsOffer = 51001;
        BeginAt(what == "Tutorial/Hole1" ? MakeHat : Travel);
        if (what == "Dialog") GuiUtils.ShowDialog(BertsOffer);
        // The note for a first raid would ask for a click of its own.
        Prefs.SetInt(Mox.Constants.PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        if (what == "Flight") game.TravelTo(WalledGarden);
        game.Find(what);

        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        game.Until("the end of the cutscene", () => Scenes.Find("Flight") == null);
        game.Click("Death/Revive");
        game.Until("the hero to be revived", () => Driver.Data.myPlayerUnit is { CanUseRes: true, IsDead: false } && Scenes.Find("Loading") == null);
        game.Play(3);
        var from = Driver.Hero.LocalPosition;
        game.HoldUntil(Key.S, "a step", () => Vector3.Distance(from, Driver.Hero.LocalPosition) > 1);
        game.Click("Hud/Menu/BagButton");
        game.Find("Bag");
    }

    [Theory]
    [InlineData(eClickModel.Button, "outside", "cancel cancel")]
    [InlineData(eClickModel.AnyWhere, "outside", "submit")]
    [InlineData(eClickModel.Button, "hole", "click submit click submit")]
    [InlineData(eClickModel.Open, "hole", "click click")]
    [InlineData(eClickModel.Drag, "hole", "down up dragged down up dragged")]
    [InlineData(eClickModel.PressDown, "hole", "down submit down submit")]
    public void The_mask_passes_on_two_touches_according_to_its_model(eClickModel model, string where, string expected)
    {
        BeginAt(MakeHat);
        var (mask, control) = (game.Find("Tutorial/Mask").GetComponent<TutorialMask>()!, game.Find("Hud/Condition"));
        var heard = "";
        var listener = EventListener.Get(control);
        (listener.onClick, listener.onPress) = (_ => heard += " click", (_, down) => heard += down ? " down" : " up");
        mask.OnCancleEvent();
        mask.RegisterEvent(() => heard += " submit", () => heard += " cancel", () => heard += " dragged");
        mask.InitMasks((int)model, [control.Transform]);
        for (var i = 0; i < 2; i++) game.Click(where == "hole" ? Driver.PlaceOf(control) : new Vector2(600, 100));
        Assert.Equal(expected, heard.Trim());
    }

    [Fact]
    public void A_lessons_frame_is_as_large_as_its_row_says()
    {
        BeginAt(MakeHat);
        Driver.Lua("rawset(Config.TutorialStep[5101], 'ControlSize', '300;80')");
        var hole = game.Find("Tutorial/Hole1").GetComponent<Widget>()!;
        Assert.Equal(new Vector2(300, 80), hole.Size);
    }

    [Fact]
    public void A_lessons_frame_sits_on_its_button_even_if_the_window_has_only_just_opened()
    {
        BeginAt(MakeHat);
        game.Find("Tutorial/Hole1");
        game.Play(0.5);
        Keys.Feed(Key.K, true);
        game.Until("the lesson", () => Driver.Text("Tutorial/Advice")?.Contains("only takes fibre") == true);
        Assert.InRange(Vector2.Distance(Driver.PlaceOf(game.Find("Recipes/Main")), Driver.PlaceOf(game.Find("Tutorial/Hole1"))), 0, 1);
    }

    [Fact]
    public void A_tutorial_without_a_row_does_not_block_the_next()
    {
        game.WalkIn();
        TutorialSystem.Instance.InitTutorial(1);
        TutorialSystem.Instance.InitTutorial(HatLesson);
        game.Find("Tutorial/Hole1");
    }

    [Fact]
    public void The_hero_makes_remarks_but_not_behind_a_window_nor_again_within_the_cooldown()
    {
        const string Remark = "Did I hear a bark?";
        static bool IsSaid() => Scenes.FindAll<Label>().Any(label => label.ActiveAndEnabled && label.Text == Remark);
        game.WalkIn();
        game.Click("BagButton");
        game.Find("Bag/Window");
        ChatBubbleController.Instance.ShowChatBubble(Jq.ConfigGen.ChatConfig.DOGHINT);
        game.Play(0.5);
        Assert.False(IsSaid());
        game.Press(Key.Escape);
        game.Until("a free view", () => !WindowCover.Shows);
        ChatBubbleController.Instance.ShowChatBubble(Jq.ConfigGen.ChatConfig.DOGHINT);
        game.UntilText(Remark);
        game.Until("silence", () => !IsSaid());
        ChatBubbleController.Instance.ShowChatBubble(Jq.ConfigGen.ChatConfig.DOGHINT);
        game.Play(0.5);
        Assert.False(IsSaid());
        Assert.Equal([0, 1, 1, null], new[] { 29, 30, 59, 60 }.Select(roll => ChatBubbleController.Choose([30, 30], roll)));
    }

    [Theory]
    [InlineData(19, false)]
    [InlineData(30, true)]
    public void The_route_tip_runs_ahead_only_on_a_long_route(float metres, bool runs)
    {
        game.WalkIn();
        var tips = new Mox.Units.PlayerRouteTips();
        tips.Initialize();
        tips.OnUpdate();
        tips.TipsHandler([Vector3.Zero, new Vector3(metres, 0, 0)]);
        game.Play(1);
        Assert.Equal(runs, game.Find("route tip").Transform.LocalPosition.X > 8);
        game.Play(2);
        Assert.Equal(runs, Scenes.Find("route tip") == null);
    }

    [Fact]
    public void After_the_last_goal_the_player_hears_who_still_has_work()
    {
        game.Prepare("""{ "Hero": { "level": 6 }, "Saved": { "Guide": { "Step": 12700107, "Seen": [12700107] } } }""");
        game.WalkIn();
        game.UntilText("that's the end of my list", "Talk");
    }
}
