/*
 * Plays the guide, often against a server switched to plain, and checks which step comes next,
 * which rewards are announced and where the arrows point. BeginAt writes the save, chooses the
 * kind of server and walks in; Get, Visit and events raised on the server then meet the goals,
 * while Until waits for the number of the step that should follow. Many tests first overwrite rows
 * of the config tables, which has to happen before the hero walks in. The arrow tests wait for the
 * line to appear and then compare GoalPlace with the position of the thing it should lead to.
 */
extern alias server;
using Jq.ConfigGen;
using Mox.Controller;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Quests;

/// <summary>The guide on a server that says nothing beyond the protocol. Its first half is played in tests/play/guide.play.</summary>
public sealed class PlainGuideTests : PlayedTests
{
    const int BuildWall = 12700012, Travel = 12700013, AllDone = 12700199;
    const uint DryCreek = 23000104, Hollow = 23000201, SpiritsHollow = 23000202, Garden = 23005201, Pass = 23000171, UpperCreek = 23000161, Barrow = 23005301;
    const string Reward = "Your reward is in your bag";

    /// <summary>
    /// Null once no step is left, which is how the end of the guide shows on the client.
    /// </summary>
    static GuideData? Step => GuideController.Instance.GetCurrentGuideData();

    /// <summary>
    /// The text in more is pasted behind the Guide object inside Saved, so it must start with a
    /// comma. IsPlain is set before walking in, so that the whole session runs on one kind of
    /// server.
    /// </summary>
    void BeginAt(int step, string more = "", bool isPlain = true)
    {
        game.Prepare($$"""{ "Hero": { "level": 9, "hp": 300 }, "Saved": { "Guide": { "Step": {{step}} }{{more}} } }""");
        game.Server.IsPlain = isPlain;
        game.WalkIn();
    }

    /// <summary>
    /// A missing step is read as AllDone, so the end of the guide can be awaited like a numbered
    /// step: Until(AllDone) returns when Step is null.
    /// </summary>
    void Until(int step) => game.Until($"step {step}", () => (Step?.guideConfigId ?? AllDone) == step, 30);

    /// <summary>
    /// Here and in Visit, next is the step that must follow, not the one being completed.
    /// </summary>
    void Get(int item, int next)
    {
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(item)));
        Until(next);
    }

    void Visit(uint raid, int next)
    {
        game.TravelTo(raid);
        Until(next);
        game.Pacify();
    }

    void ReadNotices()
    {
        // The first notice gets three seconds to appear, later ones a second each. With two
        // notices that makes 3 seconds, a click, 1 second, a click, 1 second, and the loop ends.
        for (game.Play(3); Scenes.Find("MessageBox") != null; game.Play(1)) game.Click("MessageBox/Yes");
    }

    /// <summary>
    /// The thing must belong to the place already entered, since its position is read from the
    /// loaded object. One unit's distance puts the hero beside it instead of inside it.
    /// </summary>
    void StandAt(string thing)
    {
        ReadNotices();
        game.StandAt(Driver.Resource(thing)._objTransform!.Position - Vector3.UnitZ);
        game.Play(0.5);
    }

    [Fact]
    public void The_guide_goes_on_from_Maras_last_lesson_to_its_end()
    {
        const int Shaman = 10702005, BerryBed = 10030003, ClanBanner = 10030049;
        BeginAt(12700099, """
            , "Kennel": { "Pet": { "petId": 10700009, "name": "Rex", "hp": 80, "hunger": 90, "state": 2 } }, "Bag": { "FreeGold": 500, "Items": "1541,1" }
            """);
        Visit(Garden, 12700110);
        // The next step is about sending a dog out, which only our own server counts.
        Get(5352, 12700102);
        game.TravelTo(Hollow);
        ReadNotices();
        // Server and client each keep their own Hp for an enemy, so both are lowered to 1 to keep
        // the fight short.
        game.OnServer((_, me) =>
        {
            foreach (var dweller in Creatures.In(me.Place)) dweller.Hp = 1;
        });
        foreach (var enemy in Driver.Data.playerUnits.GetUnits().OfType<EnemyUnit>()) enemy.ClientData.Hp = 1;
        game.StandAt(Driver.Data.GetEnemyByCfgId(Shaman)!.LocalPosition - Vector3.UnitZ);
        game.HoldUntil(Key.Space, "the hero to win", () => Step?.guideConfigId == 12700109, 60);

        game.TravelTo(SpiritsHollow);
        game.Until("the spirit", () => GuideLineNpc.Find(1541) is { CanUseRes: true });
        game.WalkTo(() => GuideLineNpc.Find(1541)!.LocalPosition, 1.5f);
        game.Play(0.5);
        game.Press(Key.E);
        game.Find("Dialog");
        game.ReadOn();
        Until(12700003);

        game.TravelTo(DryCreek);
        game.Pacify();
        StandAt("Burrow");
        game.HoldUntil(Key.E, "the dog to dig something up", () => Step?.guideConfigId == 12700009);
        Get(2531, 12700016);
        Get(1531, 12700018);
        StandAt("The carter's strongbox");
        game.HoldUntil(Key.E, "the lid to open", () => Scenes.Find("Crate") != null);
        game.Click("Crate/TakeAll");
        Until(12700017);
        Get(BerryBed, 12700008);
        game.TravelTo(RaidConfig.Home);
        // Both pieces go straight into the account on the server, and just the berry bed is
        // announced. After the new login the client has to arrive at the next step from what the
        // server kept.
        game.OnServer((world, me) =>
        {
            Furnishings.SetUp(me.Account, new() { itemId = BerryBed, x = 4, z = -4 });
            Furnishings.SetUp(me.Account, new() { itemId = ClanBanner, x = 6, z = -4 });
            world.Announce(new FurniturePlaced(me, BerryBed));
        });
        game.LogInAgain();
        Until(12700113);

        Get(2561, 12700006);
        Get(1951, 12700114);
        Visit(Pass, 12700015);
        Get(2504, 12700103);
        Visit(UpperCreek, 12700108);
        Get(2921, 12700104);
        ClanMgr.Instance.CreateClanRequest("Owls", "We hoot at night", "On request");
        Until(12700105);
        // The steps about the horde and the neighbour's basket exist only on our own server, too.
        Visit(Barrow, AllDone);
        // Until has seen the end on the client only; this checks that the server saved it as well.
        Assert.Equal(AllDone, (int)game.Account("Saved.Guide.Step")!);
    }

    /// <summary>Bert offers a quest to every newcomer. Its number doesn't belong to the guide.</summary>
    [Fact]
    public void On_a_plain_server_people_offer_no_quests_and_talking_to_them_keeps_the_guide()
    {
        const int PickBerries = 12700002;
        BeginAt(12700001);
        Assert.Empty(PlayerQuestDataMgr.Instance.questInfos);
        game.WalkTo(() => GuideLineNpc.Find(101)!.LocalPosition, 1.5f);
        game.Play(0.5);
        game.Press(Key.E);
        game.ReadOn();
        Until(PickBerries);
        // A new login starts from the saved account, so the step below proves that the talk's
        // progress was stored and not merely remembered by the client.
        game.LogInAgain();
        Assert.Equal(PickBerries, (int)Step!.guideConfigId);
        Assert.Empty(game.Account("Saved.Journal.Quests")!.AsArray());
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(true, true)]
    [InlineData(false, true)]
    public void A_reward_is_announced_once_and_not_when_the_bag_is_full(bool isPlain, bool isFull)
    {
        const int Wall = 40011, Stone = 1002, Roast = 1706;
        BeginAt(BuildWall, isPlain: isPlain);
        // Each item is given until TryGive refuses it; the second kind takes up room that the
        // first could not use. Without isFull the loop condition fails before TryGive is called,
        // and the bag stays as it was.
        game.OnServer((world, me) =>
        {
            foreach (var item in (int[])[Stone, Roast])
                while (isFull && world.Get<Bags>().TryGive(me, Goods.Of(item))) { }
        });
        // The wall is reported twice, by the server's announcement and by the client's own count.
        // On either kind of server that must complete the step just once.
        game.OnServer((world, me) => world.Announce(new PieceBuilt(me, Wall)));
        GuideController.Instance.Count(GoalKind.Build, Wall);
        Until(Travel);
        // The guide moves on even with a full bag. The reward then shows up as a fault of command
        // 221, and five more seconds must bring no notice.
        if (isFull)
        {
            game.UntilFault("Command Id: 221");
            game.Play(5);
            Assert.Null(Scenes.Find("MessageBox"));
            return;
        }
        game.UntilText(Reward, "MessageBox");
        game.Click("MessageBox/Yes");
        // Time enough for a second notice to appear, if the double report had earned one.
        game.Play(5);
        Assert.Null(Scenes.Find("MessageBox"));
    }

    [Fact]
    public void Losing_the_connection_right_after_a_deed_costs_neither_the_step_nor_its_reward()
    {
        const int Wall = 40011;
        BeginAt(BuildWall);
        game.Play(3);
        game.OnServer((world, me) => world.Announce(new PieceBuilt(me, Wall)));
        GuideController.Instance.Count(GoalKind.Build, Wall);
        // The server stops directly after the deed, with no time played in between, so the client
        // has to keep the deed until the connection is back.
        game.Server.Stop();
        game.Play(5);
        // Nothing may be announced while no server has confirmed the reward.
        Assert.Null(Scenes.Find("MessageBox"));
        game.Server.Restart();
        game.UntilText(Reward, "MessageBox");
        // The notice alone would not show that the server has moved on, so its saved step is read
        // too.
        Assert.Equal(Travel, (int)game.Account("Saved.Guide.Step")!);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Each_visit_counts_once_whether_or_not_the_server_reports_it(bool isPlain)
    {
        // Each entry is a place and a number of visits, and one fulfilled entry is enough. The
        // arrival at Dry Creek counts 1 of 2; if it or the login there counted again, the step
        // would be over too early. The single visit to Hollow then completes the step, though Dry
        // Creek still stands at 1.
        GuideConfig.GetConfig(Travel)!.CompCond = $"{DryCreek},2;{Hollow},1";
        BeginAt(Travel, isPlain: isPlain);
        game.TravelTo(DryCreek);
        game.LogInAgain();
        game.Play(3);
        Assert.Equal((Travel, 1), ((int)Step!.guideConfigId, Step.owneNum));
        game.TravelTo(Hollow);
        game.Until("the next step", () => Step?.guideConfigId != Travel);
    }

    /// <summary>The table may name the place where the hero already is, and the scene may have no entrance.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Arrows_to_the_edge_lead_there_whatever_else_the_tables_say(bool hasEntrance)
    {
        const uint Home = 11200001;
        GuideConfig.GetConfig(Travel)!.TriggerRaidId = RaidConfig.Home;
        if (!hasEntrance) SceneConfig.GetConfig(Home)!.EnterPos = [];
        BeginAt(Travel);
        game.Find("lineGo");
        var end = GuideLineMgr.Instance.GoalPlace!.Value;
        // The larger coordinate equals half the edge just when the point lies on the border of a
        // square around the origin. With an edge of 40, both (20, 5) and (-3, -20) would pass.
        Assert.Equal(SceneConfig.GetConfig(Home)!.FieldEdge / 2, Math.Max(Math.Abs(end.X), Math.Abs(end.Z)));
    }

    /// <summary>
    /// The wrong place is planted twice, in the C# row before walking in and in the Lua table
    /// afterwards. The new Lua row is built while Config.Guide is still the old table, so its
    /// __index reaches the old row and supplies every field but TriggerRaidId. The replacement
    /// holds no other step, so the test must not leave this one.
    /// </summary>
    [Fact]
    public void A_goal_to_visit_a_place_leads_there_whatever_else_the_tables_say()
    {
        GuideConfig.GetConfig(Travel)!.TriggerRaidId = RaidConfig.Home;
        BeginAt(Travel);
        Assert.Equal(DryCreek, Goal.RaidId);
        // The scripts read the tables themselves.
        Driver.Lua($$"""
            rawset(Config, 'Guide', { [{{Travel}}] = setmetatable({ TriggerRaidId = {{RaidConfig.Home}} }, { __index = Config.Guide[{{Travel}}] }) })
            """);
        game.TravelTo(Hollow);
        game.UntilText("Choose it on the map", "NoviceCollectionPanel", 3);
    }

    /// <summary>An enemy's hide is as good a goal as the enemy himself.</summary>
    [Theory]
    [InlineData(GoalKind.Beat, "10702001,1")]
    [InlineData(GoalKind.Own, "1707,1")]
    public void The_arrows_lead_to_an_enemy_in_this_place_whatever_place_the_tables_name(uint kind, string goal)
    {
        const int Fight = 12700019;
        // The row names Home although the hero starts in Hollow. In the second case the goal is an
        // item, and the enemy has to be found through it.
        var row = GuideConfig.GetConfig(Fight)!;
        (row.TriggerRaidId, row.Type, row.CompCond) = (RaidConfig.Home, kind, goal);
        // BeginAt can add only to Saved, but RaidId stands beside it, so the save is written out
        // here.
        game.Prepare($$"""{ "RaidId": {{Hollow}}, "Saved": { "Guide": { "Step": {{Fight}} } } }""");
        game.WalkIn();
        game.Find("lineGo");
        Assert.Equal(Driver.Data.GetEnemyByCfgId(10702001)!.LocalPosition, GuideLineMgr.Instance.GoalPlace);
    }

    /// <summary>The item that the goal asks for may grow anywhere.</summary>
    [Fact]
    public void The_arrows_lead_to_a_resource_in_this_place_whatever_place_the_tables_name()
    {
        const int Fight = 12700019, Tree = 10900802;
        var row = GuideConfig.GetConfig(Fight)!;
        (row.TriggerRaidId, row.Type, row.CompCond, row.GuideArrowType, row.GuideArrowPara) = (RaidConfig.Home, GoalKind.Own, "1703,1", 3, Tree);
        game.Prepare($$"""{ "RaidId": {{Hollow}}, "Saved": { "Guide": { "Step": {{Fight}} } } }""");
        game.WalkIn();
        game.Find("lineGo");
        // Several resources can share one configId, so the place of any of them will do; the
        // nearest is not asked for.
        Assert.Contains(GuideLineMgr.Instance.GoalPlace, GatherMgr.Instance.ResDicValues.Where(res => res.resource.configId == Tree).Select(res => res._objTransform?.Position));
    }

    [Fact]
    public void The_arrows_lead_to_a_herb_in_this_place_whatever_place_the_tables_name()
    {
        const int Fight = 12700019, Moonwort = 801;
        var row = GuideConfig.GetConfig(Fight)!;
        (row.TriggerRaidId, row.Type, row.CompCond, row.GuideArrowType, row.GuideArrowPara) = (RaidConfig.Home, GoalKind.Gather, $"{Moonwort},1", 1, Moonwort);
        game.Prepare($$"""{ "RaidId": {{Hollow}}, "Saved": { "Guide": { "Step": {{Fight}} } } }""");
        game.WalkIn();
        game.Find("lineGo");
        // Unlike the tree, the herb is looked up among the NPCs, and its arrow type is 1 instead
        // of 3.
        Assert.Equal(Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[Moonwort]!.Value.LocalPosition, GuideLineMgr.Instance.GoalPlace);
    }

    [Fact]
    public void The_arrows_lead_to_furniture_in_this_place_whatever_place_the_tables_name()
    {
        // Nothing here places a bed, so the test relies on one standing in the home where the hero
        // begins.
        const int Rest = 12705202, Bed = 4105;
        GuideConfig.GetConfig(Rest)!.TriggerRaidId = Hollow;
        BeginAt(Rest);
        game.Find("lineGo");
        Assert.Equal(FurnitureMgr.Instance.GetFurnitureByItemId(Bed)!.GetBuildingGO()!.Transform.Position, GuideLineMgr.Instance.GoalPlace);
    }

    /// <summary>That person may be the one who knows the way.</summary>
    [Fact]
    public void For_a_goal_elsewhere_the_arrows_lead_to_the_person_whom_the_tables_name()
    {
        const int Bert = 101;
        var row = GuideConfig.GetConfig(Travel)!;
        (row.GuideArrowType, row.GuideArrowPara) = (1, Bert);
        BeginAt(Travel);
        game.Find("lineGo");
        // The goal keeps its own place, Dry Creek, while the arrows point to Bert: the two are
        // told apart.
        Assert.Equal((DryCreek, GuideLineNpc.Find(Bert)!.LocalPosition), (Goal.RaidId, GuideLineMgr.Instance.GoalPlace));
        game.Until("Bert on the map", () => game.Find("MiniMap/Land/Chart").GetComponent<Chart>()!.Find("MapGoal") != null);
    }

    [Theory]
    [InlineData("1542,1", "You need a card")]
    [InlineData("1001,1", "choose Moonlit Hollow")]
    public void A_player_without_a_card_is_led_to_an_enemy_that_drops_one_if_there_is_any(string loot, string told)
    {
        const int Shaman = 10702005, MeetSpirits = 12700109;
        // The save gives the hero no card. If the shaman drops item 1542, the goal text speaks of
        // the card; with 1001 as his loot it names the place to choose instead.
        LootConfig.GetConfig(Shaman)!.LootGround = loot;
        BeginAt(MeetSpirits, isPlain: false);
        game.UntilText(told, "Goal");
    }

    /// <summary>The last three goals are about things that exist only on our own server.</summary>
    [Fact]
    public void Skipped_steps_that_form_a_circle_end_the_guide()
    {
        const int Horde = 12700106, Neighbor = 12700107;
        // Closes the circle by pointing the later step back to the first. Skipping must notice
        // that it has come round, or it would never reach an end.
        GuideConfig.GetConfig(Neighbor)!.NextId = Horde;
        BeginAt(Horde);
        Assert.Null(Step);
        game.Play(3);
    }
}
