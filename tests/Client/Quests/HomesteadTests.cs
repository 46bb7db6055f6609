extern alias server;
using Mox.Build;
using Mox.Controller;
using Nerrin.Client.Tests.Gathering;
using response;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Quests;

/// <summary>The guide's last steps, at home, where Mara comes in person.</summary>
public sealed class HomesteadTests : PlayedTests
{
    const int Travel = 12700013, Defend = 12705201, Greet = 12705203, SetUpChest = 12700010, LayOut = 12705204, Build = 12705205, End = 12700099;
    const int MaraId = 14900001, Prowler = 10702007, Shed = 1000002;
    const uint OldProwler = 10705603;
    const string Goal = "NoviceCollectionPanel";

    static NpcUnit? Mara => Driver.Data.GetNpcUnitByStaticId(MaraId);
    static bool IsWaving => Mara!.PlayerObj.Object.GetComponentInChildren<AnimationPlayer>()!.IsPlaying("wave");
    static Vector3 At(float x, float z) => new(x, 0, z);

    void BeginAt(int step, string bag = "")
    {
        game.Prepare($$"""{ "Saved": { "Guide": { "Step": {{step}} }, "Bag": { "Items": "{{bag}}" } } }""");
        game.WalkIn();
        game.Until("Mara", () => Mara is { CanUseRes: true });
    }

    void UntilStep(int step) => game.Until($"step {step}", () => (int)game.Account("Saved.Guide.Step")! == step);

    void Walk(params Vector3[] way) => Array.ForEach(way, place => game.WalkTo(place));

    void UntilLineLeadsTo(Vector3 place) => game.Until("the line to lead there", () =>
        Scenes.Find("lineGo")?.GetComponentInParent<GuideLineBase>() is { } line && Vector3.Distance(line.GetEndPos(), place) < 0.1f);

    void TalkToMara(int answer = 0)
    {
        game.WalkTo(() => Mara!.LocalPosition, 1);
        game.Until("Mara to be in reach", () => GatherMgr.Instance.CurrentNPCId != 0);
        game.Click("Hud/Use");
        game.UntilText("Mara", "Dialog");
        game.ReadOn();
        if (answer == 0) return;
        game.Click($"Dialog/Option{answer}");
        game.ReadOn();
    }

    void Set(string ware, Vector3 place)
    {
        game.Grab(game.Reach($"BuildList/{ware}"));
        game.MoveMouse(Driver.OnScreen(place));
        game.Drop();
        game.Play(0.2);
    }

    /// <summary>Tries to set a piece down on the well, so it returns to the bag.</summary>
    void LiftInVain(int step)
    {
        Set("Ware1", At(7.9f, -5.3f));
        game.Play(2);
        Assert.Equal(step, (int)game.Account("Saved.Guide.Step")!);
    }

    [Fact]
    public void Getting_the_goal_to_defend_home_while_there_brings_the_prowler()
    {
        const int BeatSentry = 12700019, Sentry = 10702001;
        BeginAt(BeatSentry);
        game.OnServer((world, me) => world.Announce(new EnemyKilled(me, Sentry, 0, System.Numerics.Vector2.Zero)));
        UntilStep(Defend);
        game.Until("the prowler", () => Driver.Data.playerUnits.GetUnits().Exists(unit => unit is EnemyUnit { CanUseRes: true }));
    }

    [Fact]
    public void Old_Bert_starts_beside_the_hero_and_does_not_chat_during_the_attack()
    {
        game.Prepare($$"""{ "X": 6.4, "Z": -0.8, "Saved": { "Guide": { "Step": {{Defend}} } } }""");
        game.WalkIn();
        game.Until("Bert", () => Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[101u]?.Value is { CanUseRes: true, hudController: not null });
        var bert = Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[101u]!.Value;
        Assert.InRange(Vector3.Distance(Driver.Hero.LocalPosition, bert.LocalPosition), 1, 10);

        game.Until("the prowler", () => Driver.Data.GetEnemyByCfgId(Prowler) != null);
        game.Play(0.1);
        void StandBesideHim() => Driver.Hero.LocalPosition = Driver.Hero.ServerSyncPosition = bert.LocalPosition - Vector3.UnitZ;
        for (var i = 0; i < 30; i++)
        {
            StandBesideHim();
            game.Play(0.1);
            Assert.Null(Scenes.Find("Speech"));
        }
        game.Pacify();
        StandBesideHim();
        game.Until("Bert to speak", () => Scenes.Find("Speech") != null);
    }

    [Fact]
    public void Clicking_Maras_or_the_dogs_name_means_her_or_the_dog()
    {
        game.Prepare("""
            {"Saved":{"Kennel":{"Pet":{"petId":10700009,"name":"Rex","hp":80,"hunger":50,"state":1}},
              "House":{"Furniture":[{"furnitureId":9,"unitId":5000000009,"itemId":10030061,"x":4,"z":-4,"hp":-1}]}}}
            """);
        BeginAt(12700103);
        // On its way to its house, the dog runs past others, and its name makes room for theirs.
        game.Play(2);
        game.Click(NameOf("Rex"));
        game.Find("Pet");
        game.Press(Key.Escape);
        game.Until("the yard", () => Scenes.Find("Pet") == null);
        game.Click(NameOf("Mara"));
        game.UntilText("Mara", "Dialog");

        static SceneObject NameOf(string who) => Scenes.FindAll<Label>().Single(label => label.Text == who && label.Transform.Parent?.Name == "Name").Transform.Parent!.Object;
    }

    [Fact]
    public void A_goal_for_the_dog_leads_to_the_dog_first()
    {
        const int Dig = 12700003;
        game.Prepare("""
            {"Saved":{"Kennel":{"Pet":{"petId":10700009,"name":"Rex","hp":80,"hunger":50,"state":1}},
              "House":{"Furniture":[{"furnitureId":9,"unitId":5000000009,"itemId":10030061,"x":4,"z":-4,"hp":-1}]}}}
            """);
        BeginAt(Dig);
        game.UntilText("First fetch your dog", Goal);
        UntilLineLeadsTo(Driver.Data.GetPlayerPet(Driver.Data.myId)!.LocalPosition);
        Assert.Equal(Jq.ConfigGen.RaidConfig.Home, GoalRaid);
        PetMgr.Instance.SendChangeStateMessage(0, (int)PET_STATE.Follow);
        game.UntilText("Dry Creek", Goal);
        Assert.NotEqual(Jq.ConfigGen.RaidConfig.Home, GoalRaid);

        const int Join = 1, Start = 2, Collect = 4, Pond = 6101, Rex = 10700009, LongEnough = 3600;
        void Ask(int action)
        {
            PetTaskMgr.Instance.SendPetTaskRequest(action, Pond, 0, Rex);
            game.Play(0.2);
        }
        Ask(Join);
        Ask(Start);
        game.UntilText("out exploring", Goal);
        game.Skip(LongEnough);
        game.UntilText("Collect", Goal);
        Ask(Collect);
        game.UntilText("Dry Creek", Goal);
    }

    static uint GoalRaid => Mox.Controller.Goal.RaidId;

    [Fact]
    public void No_call_announces_a_prowler_that_is_already_dead()
    {
        BeginAt(Defend);
        game.Press(Key.I);
        game.Find("Bag/Window");
        game.Play(4);
        game.OnServer((world, me) =>
        {
            foreach (var dead in Creatures.In(me.Place).OfType<Creature>().Where(one => one.Kind == Prowler).ToArray()) world.Get<Fights>().Wound(Fights.Of(me), dead, 1000);
        });
        game.Play(1);
        game.Press(Key.I);
        for (var end = Clock.Time + 6; Clock.Time < end; game.Frame()) Assert.NotEqual(1, Scenes.Find("Calls/Friend")?.GetComponent<Widget>()?.Alpha);
    }

    [Fact]
    public void The_hero_beats_the_prowler_sleeps_and_finds_Mara_in_front_of_the_house()
    {
        BeginAt(Defend);
        Assert.False(Mara!.VisibleUnit);
        game.Until("her call", () => game.Find("Calls/Friend").GetComponent<Widget>()!.Alpha == 1);
        game.UntilText("Keep it off your walls", "Calls/Friend");
        Walk(At(-3.4f, -3.4f));
        game.HoldUntil(Key.Space, "the hero to win", () => GuideController.Instance.GetCurrentGuideData()?.guideConfigId != Defend, 60);
        var giver = game.Find("ExperienceNumber").GetComponent<Mox.GUI.HUD.TargetPosition>()!.target;
        Assert.NotSame(Driver.Hero.PlayerObj, giver);

        UntilLineLeadsTo(FurnitureMgr.Instance.GetFurnitureByItemId(4105)!.GetBuildingGO()!.Transform.Position);
        Walk(At(1, -3), At(1, -1.5f), At(1, 3), At(0.2f, 4.2f));
        game.Play(0.5);
        game.Press(Key.E);
        UntilStep(Greet);
        Assert.Equal((true, true), (Mara.VisibleUnit, IsWaving));
        UntilLineLeadsTo(Mara.LocalPosition);
        game.Find("GuideHand");
    }

    [Fact]
    public void At_level_seven_an_old_prowler_comes_and_counts_as_a_prowler()
    {
        game.Prepare("""{ "Hero": { "level": 7 } }""");
        BeginAt(Defend);
        var prowler = Driver.Data.GetEnemyByCfgId(Prowler)!;
        Assert.Equal((OldProwler, 90), (prowler.ClientData.SubType, prowler.ClientData.MaxHp));
        Walk(At(-3.4f, -3.4f));
        game.HoldUntil(Key.Space, "the hero to win", () => GuideController.Instance.GetCurrentGuideData()?.guideConfigId != Defend, 60);
    }

    [Fact]
    public void Mara_waves_until_she_is_greeted_and_then_helps_with_a_chest_and_a_shed()
    {
        BeginAt(Greet, $"1001,20;{Shed}");
        Assert.Equal((true, true), (Mara!.VisibleUnit, IsWaving));
        var waiting = Mara.LocalPosition;
        game.WalkTo(waiting, 2);
        game.Find("Greeting/Bubble");
        TalkToMara();
        game.Click("MessageBox/Window/Yes");
        Assert.False(IsWaving);
        Assert.Null(Scenes.Find("GuideHand"));

        game.Click("Tutorial/Hole1");
        game.UntilText("under Furniture", "Tutorial");
        game.Click("Tutorial/Hole1");
        game.Find("BuildList/Ware1/Chosen");
        game.Play(1);
        LiftInVain(SetUpChest);
        Set("Ware1", At(3, 3));
        UntilStep(LayOut);
        game.Press(Key.B);

        Walk(At(1, -4), At(4.6f, -6), At(5.2f, -10.6f));
        game.Until("Mara to stroll", () => Vector3.Distance(waiting, Mara.LocalPosition) > 0.3f, 120);
        game.Press(Key.B);
        game.UntilText("the spot Mara picked");
        game.Play(1);
        Vector3[] lot = [At(7, -9), At(9, -9), At(11, -9)];
        Assert.Equal(lot, Yard.RecommendedGround.Select(spot => spot.Middle));
        Assert.InRange(Vector2.Distance(Driver.OnScreen(At(9, -9)), new Vector2(Screen.Width, Screen.Height) / 2), 0, Screen.Height / 4f);
        LiftInVain(LayOut);
        game.Grab(game.Reach("BuildList/Ware1"));
        game.MoveMouse(Driver.OnScreen(At(9, -9)));
        game.Play(1);
        Assert.Equal(lot, Yard.RecommendedGround.Select(spot => spot.Middle));
        game.Drop();
        UntilStep(Build);
        game.Click("BuildList/House");
        Assert.NotNull(game.Find("BuildList/Ware1/Chosen"));
        foreach (var x in (float[])[7, 9, 11]) Set("Ware1", At(x, -9));
        game.Until("the missing material to be marked", () => Scenes.Find("BuildList/Ware1/Chosen") == null && Scenes.Find("BuildList/Ware2/Chosen") != null);
        foreach (var wall in (Vector3[])[At(7, -9.8f), At(11, -9.8f), At(6.2f, -9), At(11.8f, -9), At(7, -8.2f), At(9, -8.2f), At(11, -8.2f)]) Set("Ware2", wall);
        Assert.Null(Scenes.Find("Talk"));
        Set("Ware4", At(9, -9.8f));

        // Mara waits until the player has finished building.
        game.Play(1);
        Assert.Null(Scenes.Find("Talk"));
        game.Press(Key.B);
        game.UntilText("Old Bert will still have work for you.", "Talk");
        Assert.NotNull(game.Find("Talk/Face").GetComponent<Picture>()!.Texture);
        game.HearTheGuide();
        game.Until("the reward", () => game.Account("Saved.Guide.Paid")!.AsArray().Any(step => (int)step! == Build));
        game.Click("MessageBox/Window/Yes");
        game.UntilText("See the Walled Garden", Goal);
    }

    [Theory]
    [InlineData("Tutorial/Hole1")]
    [InlineData("Hud/Menu/Build")]
    public void The_chest_lesson_does_not_ask_for_what_is_already_open(string way)
    {
        BeginAt(Greet);
        game.Press(Key.B);
        game.Click("BuildList/Furniture");
        game.Play(1);
        game.Press(Key.B);
        TalkToMara();
        game.Click("MessageBox/Window/Yes");
        game.Click(way);
        game.UntilText("Drag Mara's chest onto a floor", "BuildList");
        game.Play(1);
        Assert.Null(Scenes.Find("Tutorial/Advice"));
        Set("Ware1", At(3, 3));
        UntilStep(LayOut);
        game.UntilText("Click what's there to change it", "BuildList");
    }

    [Fact]
    public void Mara_steps_aside_for_furniture_placed_where_she_stands()
    {
        const int DogHouse = 10030061;
        BeginAt(Greet, $"{DogHouse},1");
        var before = Mara!.LocalPosition;
        Mox.Build.Furniture.Of(new response.UserFurniture { itemId = DogHouse, hp = -1, x = -1, z = -2 })!.DoBuild(0);
        game.Play(1);
        Assert.Equal(1, FurnitureMgr.Instance.GetFurnitureCount(DogHouse));
        Assert.InRange(Vector3.Distance(before, Mara.LocalPosition), 0.5f, 2.5f);
        Assert.True(HasRoom());

        game.LogInAgain();
        game.Until("Mara", () => Mara is { CanUseRes: true });
        game.Play(1);
        Assert.True(HasRoom());

        static bool HasRoom() => Mox.Manager.Collision.CollisionManager.Instance.IsFree(Mara!, Mara!.LocalPosition, Mara.LocalPosition);
    }

    [Fact]
    public void Maras_gifts_wait_for_room_in_a_full_bag()
    {
        BeginAt(Greet, "1001,2000");
        game.WalkTo(Mara!.LocalPosition, 2);
        TalkToMara();
        UntilStep(SetUpChest);
        game.UntilFault("Your bag is full");
        game.UntilText("Make room", Goal);
        game.OnServer((_, me) => Bags.Of(me).Items = "1001,20");
        game.Click("MessageBox/Window/Yes");
        game.UntilText("drag it from Furniture", Goal);
    }

    [Fact]
    public void A_plan_laid_out_before_its_step_does_not_hold_up_the_guide()
    {
        BeginAt(Travel, $"{Shed}");
        Walk(At(4.6f, -6), At(5.2f, -10.6f));
        game.Press(Key.B);
        game.Click("BuildList/Plans");
        game.Play(1);
        Set("Ware1", At(9, -9));
        game.OnServer((_, me) => me.Account.Saved<Guide>().Step = LayOut);
        game.LogInAgain();
        UntilStep(Build);

        // The player is still in build mode; when he enters it again, the view starts at the plan.
        game.Play(1);
        game.Press(Key.B);
        game.Find("Hud/Menu/Build");
        game.StandAt(At(1, -3));
        game.Play(1);
        game.Press(Key.B);
        game.Find("BuildList");
        game.Play(1.5);
        Assert.InRange(Vector2.Distance(Driver.OnScreen(At(9, -9)), new Vector2(Screen.Width, Screen.Height) / 2), 0, Screen.Height / 4f);
    }

    [Theory]
    [InlineData(LayOut)]
    [InlineData(Build)]
    public void A_player_who_has_lost_the_plan_gets_one_more(int step)
    {
        BeginAt(step);
        game.Until("a plan", () => Mox.Game.PlayerItemManager.Instance.DrawingItems.Count == 1);
        game.LogInAgain();
        Assert.Single(Mox.Game.PlayerItemManager.Instance.DrawingItems);
        Assert.Equal(step, (int)game.Account("Saved.Guide.Step")!);
    }

    [Fact]
    public void Clicking_Mara_walks_the_hero_up_to_her_to_talk()
    {
        BeginAt(Greet);
        game.WalkTo(Mara!.LocalPosition, 5);
        game.Click(Mara.LocalPosition + Vector3.UnitY);
        Assert.Null(Scenes.Find("Dialog"));
        game.UntilText("Mara", "Dialog");
    }

    [Fact]
    public void Mara_stands_still_for_a_conversation_right_after_her_greeting()
    {
        BeginAt(Greet, $"{Shed}");
        TalkToMara();
        game.Click("MessageBox/Window/Yes");
        game.Click("Tutorial/Skip");
        TalkToMara();
        var place = Mara!.LocalPosition;
        game.Play(20);
        Assert.Equal(place, Mara.LocalPosition);
    }

    [Fact]
    public void Mara_shows_the_lot_and_then_gives_the_camera_and_buttons_back()
    {
        BeginAt(LayOut);
        TalkToMara(answer: 1);
        game.UntilText("a good spot");
        game.Play(0.5);
        Assert.Null(Scenes.Find("Hud"));
        Assert.True(ShowsTheLot());
        game.Find("Hud");
        Assert.False(ShowsTheLot());
    }

    [Fact]
    public void The_lot_moves_to_a_free_spot_if_something_stands_there()
    {
        BeginAt(LayOut);
        var lot = Scenes.Find("Rooms/Lot")!.Transform;
        game.Play(0.5);
        Assert.Equal(At(9, -9), lot.Position);
        // A hut to the south of the lot, whose walls leave no room for it.
        (int X, int Z, int Side)[] hut = [(5, -5, 0), (6, -5, 0), (5, -6, 0), (6, -6, 0), (5, -5, 3), (6, -5, 3), (6, -5, 2), (6, -6, 2), (5, -5, 4), (5, -6, 4)];
        BuildingManager.Instance.SyncBuildingList([.. hut.Select((part, i) => new PlayerBuilding
            { buildingId = 900 + i, unitId = 900 + i, itemId = part.Side == 0 ? 40001 : 40011, level = 1, x = part.X, z = part.Z, side = part.Side, hp = -1 })]);
        BuildingManager.Instance.ShowAllBuilding();
        game.Play(0.5);
        Assert.Equal(3, Yard.RecommendedGround.Count());
        Assert.All(Yard.RecommendedGround, spot =>
        {
            var (x, z) = BuildingUtils.GetGridPtFromHitPt(spot.Middle) is var cell ? ((int)cell.X, (int)cell.Z) : default;
            Assert.True(BuildingManager.Instance.IsPointSideEmpty(x, z, BUILDING_SIDE.BOTTOM));
            Assert.True(Yard.IsFree(x, z - 1, BUILDING_SIDE.BOTTOM), "Something grows in front of the door.");
            Assert.True(x > 2, "It lies on the path.");
        });
    }

    static bool ShowsTheLot() => OffMiddle(At(9, -9)) < OffMiddle(Driver.Hero.LocalPosition);
    static float OffMiddle(Vector3 place) => Math.Abs(Driver.OnScreen(place).X - Screen.Width / 2);

    [Fact]
    public void Any_key_except_the_one_that_opened_it_leaves_the_view_of_the_lot_and_acts()
    {
        BeginAt(LayOut);
        TalkToMara();
        game.Play(0.6);
        game.Press(Key.E);
        game.Play(0.2);
        game.Press(Key.E);
        game.Play(1);
        Assert.True(ShowsTheLot());
        game.Press(Key.I);
        game.Find("Bag");
        game.Press(Key.I);
        game.Play(0.6);
        Assert.False(ShowsTheLot());
        for (var left = 4.0; left > 0; left -= 0.2)
        {
            game.Play(0.2);
            Assert.NotNull(Scenes.Find("Hud"));
        }
    }

    [Fact]
    public void Dying_while_the_lot_is_shown_returns_to_the_hero_and_shows_no_HUD_behind_the_death_window()
    {
        BeginAt(End);
        GuiUtils.ShowDialog(52012);
        game.Play(1.5);
        Assert.True(ShowsTheLot());
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        game.Play(0.6);
        Assert.False(ShowsTheLot());
        game.Find("Death");
        game.Play(3);
        Assert.Null(Scenes.Find("Hud"));
    }

    [Fact]
    public void Maras_race_is_offered_until_it_is_won()
    {
        BeginAt(End);
        TalkToMara(answer: 1);
        game.UntilText("Run!", "Calls/Friend");
        game.Play(2);
        Assert.Null(Scenes.Find("RaceMark"));
        // No window may open over the race.
        PanelManager.ShowWhenCalm(Mox.GUI.PanelId.NPC_CHATDIALOG, new object?[] { null, false, 48005201u, 1u, 0u });
        game.Play(4);
        Assert.False(PanelManager.IsPanelOpened(Mox.GUI.PanelId.NPC_CHATDIALOG));
        game.UntilText("The dead would have had you", "Calls/Friend");
        game.UntilText("A chest for your things", "Talk");
        game.Press(Key.Escape);
        game.Until("the end of her words", () => !PanelManager.IsPanelOpened(Mox.GUI.PanelId.NPC_CHATDIALOG));
        TalkToMara(answer: 1);
        Walk(At(1, -4), At(2, -11.2f), At(1, -4));
        game.WalkTo(() => Mara!.LocalPosition, 1);
        game.UntilText("Faster than the dead", "Calls/Friend");
        // Her advice has replaced the race.
        TalkToMara(answer: 1);
        game.Find("Recipes");
    }

    [Theory]
    [InlineData(Travel, false)]
    [InlineData(End, true)]
    public void The_dead_follow_a_kill_home_only_once_the_guide_has_mentioned_them(int step, bool come)
    {
        BeginAt(step);
        game.OnServer((_, me) => me.Account.Saved<Siege>().IsOn = true);
        game.LogInAgain();
        var map = WorldMapMgr.Instance;
        Assert.Equal((come, come, come), (Driver.Data.GetEnemyByCfgId(Prowler) != null, map.HomeEnemyArrived, map.HomeEnemyNextTime != 0));
    }
}
