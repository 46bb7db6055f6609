extern alias server;
using Jq.ConfigGen;
using Mox.Controller;
using Mox.Tutorial;
using Nerrin.Client.Tests.Gathering;

namespace Nerrin.Client.Tests.Quests;

/// <summary>Bert's crate, and the tutorials for which the demo has no rows: the tests add some to the loaded ones.</summary>
public sealed class TutorialTests : PlayedTests
{
    const int TakeAxe = 12700084, Lesson = 12805700, OnlyStep = 5700, Hat = 2703, Axe = 2701;
    const string Words = "Mind this";

    static int? Running => TutorialSystem.Instance.TutorialLogic?.TutorialID;

    /// <summary>The client and the scripts each have their own tables.</summary>
    static void AddTutorial(int id, string controls = "", eClickModel model = eClickModel.AnyWhere)
    {
        ConfigLoader.TutorialConfigCache![(uint)id] = new() { Id = (uint)id, Index = $"-1;{OnlyStep};" };
        Driver.Lua($"rawset(Config, 'Tutorial', {{ [{id}] = {{ GuideId = 0 }} }})");
        Driver.Lua($"rawset(Config, 'TutorialStep', {{ [{OnlyStep}] = {{ ControlName = '{controls}', CompleteModel = '{(int)model}', Description = '{Words}', PointDirect = 0 }} }})");
    }

    void GoToStep(uint id, uint type, string goal)
    {
        ConfigLoader.GuideConfigCache![id] = new() { Id = id, Type = type, CompCond = goal };
        Driver.Lua($"rawset(Config, 'Guide', setmetatable({{ [{id}] = {{ TriggerRaidId = 0, Rank = 0 }} }}, {{ __index = Config.Guide }}))");
        GuideController.Instance.OnLogin((int)id);
        GuideController.Instance.UpdateAndCheckState();
    }

    void ReadAndDismiss(int tutorial)
    {
        game.UntilText(Words, "Tutorial");
        Assert.Equal(tutorial, Running);
        // An earlier click is meant for the game.
        game.Play(0.5);
        game.Click(new Vector2(600, 100));
        GuideController.Instance.UpdateAndCheckState();
        GatherMgr.Instance.OnPlayerMove(Driver.Hero.LocalPosition);
        Assert.Null(Running);
    }

    [Theory]
    [InlineData("holds")]
    [InlineData("skips")]
    public void At_the_first_crate_the_player_is_shown_once_how_to_empty_it(string way)
    {
        game.Prepare($$"""{ "Saved": { "Guide": { "Step": {{TakeAxe}} } } }""");
        game.WalkIn();
        game.WalkTo(new Vector3(2.6f, 0, -6.6f));
        game.HoldUntil(Key.A, "the crate", () => Running != null);
        game.Find("Tutorial/Hole1");
        if (way == "skips") game.Press(Key.Escape);
        game.Play(0.2);
        game.HoldUntil(Key.E, "the next lesson", () => Driver.Text("Tutorial")?.Contains("Take it all") == true);
        // Before that, the lesson would light up the ground behind the window.
        Assert.Equal(1, Scenes.Find("Crate")!.GetComponent<Panel>()!.Alpha);
        game.Play(0.5);
        Assert.Equal((0, false), (game.Ask((world, me) => world.Get<server::Nerrin.Server.Bags>().Count(me, Axe)), GatherMgr.Instance.IsPressingGatherBtn));
        game.Press(Key.E);
        game.UntilText("Cut wood", "NoviceCollectionPanel");
        Assert.Null(Running);
    }

    [Fact]
    public void The_lesson_about_the_Use_button_waits_while_the_button_means_something_else()
    {
        game.Prepare($$"""{ "Saved": { "Guide": { "Step": {{TakeAxe}} } } }""");
        game.WalkIn();
        var crate = Driver.Resource("Old Bert's tools")._objTransform!.Position;
        var bike = Driver.Data.GetPlayerUnit((ulong)VehicleManager.Instance.GetVehicleByDBId(1)!.actorId)!.LocalPosition;
        // The hero walks past the crate, and stops at the motorbike.
        game.Holding(Key.A, () =>
        {
            game.StandAt(crate - Vector3.UnitZ);
            game.Until("the lesson to begin", () => Running != null);
            game.StandAt(bike - Vector3.UnitZ);
        });
        game.Play(5);
        Assert.Equal("", Driver.Text("Tutorial"));
        game.StandAt(crate - Vector3.UnitZ);
        game.UntilText("shows what's in reach", "Tutorial");
    }

    [Theory]
    [InlineData(1, Key.None)]
    [InlineData(1, Key.E)]
    [InlineData(2, Key.None)]
    [InlineData(2, Key.Q)]
    public void The_lesson_about_running_and_walking_lets_the_player_choose_either(int way, Key key)
    {
        const int Travel = 12700013, Walk = 2;
        game.Prepare($$"""{ "Saved": { "Guide": { "Step": {{Travel}} } } }""");
        game.WalkIn();
        game.Press(Key.M);
        game.Find("Talk");
        game.HearTheGuide();
        game.Until("the lesson", () => Driver.Text("Tutorial")?.Contains("Running costs energy", StringComparison.Ordinal) == true);
        game.Play(0.5);
        if (key == Key.None) game.Click($"Tutorial/Hole{way}");
        else game.Press(key);
        game.Click("PvpWarning/Window/Yes");
        game.Until("the march", () => WorldMapMgr.Instance.IsMarching);
        Assert.Null(Running);
        Assert.Equal(way == Walk, Scenes.FindAll<Mox.World.WorldMoveLineWalk>().Count > 0);
    }

    /// <summary>After the guide's last line, E means "Run". Next comes the warning that other players will be there.</summary>
    [Theory]
    [InlineData("""{ "Hero": { "level": 5 } }""", 0.12)]
    [InlineData("""{ "Hero": { "level": 5 } }""", 0.4)]
    [InlineData("""{ "Saved": { "Guide": { "Step": 12700013 } } }""", 0.8)]
    public void Tapping_E_through_everything_said_on_the_map_does_not_lead_to_other_players(string account, double pace)
    {
        game.Prepare(account);
        game.WalkIn();
        game.Press(Key.M);
        game.Find("Talk");
        game.Play(0.6);
        for (var begun = Clock.RealNow; Clock.RealNow < begun + 20; game.Play(pace)) game.Press(Key.E);
        Assert.True(Scenes.Find("PvpWarning/Yes")?.GetComponent<Mox.GUI.Beckons>() is { IsPlaying: true });
        Assert.Equal((RaidConfig.Home, false), ((uint)Driver.Data.LastRaidId, WorldMapMgr.Instance.IsMarching));
    }

    [Fact]
    public void A_player_who_opens_the_map_early_gets_the_lesson_about_running_later_and_only_once()
    {
        const int MakeHat = 12700005, Travel = 12700013;
        foreach (var (step, hears, isTaught) in new[] { (MakeHat, true, false), (MakeHat, false, false), (Travel, true, true), (Travel, false, false) })
        {
            game.Prepare($$"""{ "Saved": { "Guide": { "Step": {{step}} } } }""");
            game.WalkIn();
            game.Press(Key.M);
            game.UntilHome();
            if (hears)
            {
                game.Find("Talk");
                game.HearTheGuide();
            }
            game.Play(3);
            Assert.Equal((step, isTaught), (step, Driver.Text("Tutorial")?.Contains("Running costs energy", StringComparison.Ordinal) == true));
            if (isTaught) game.Press(Key.Escape);
            game.Play(1);
            game.Restart();
        }
    }

    /// <summary>For example, because a friend has written where he is.</summary>
    [Fact]
    public void The_guide_does_not_distract_from_a_place_that_the_player_wants_to_see()
    {
        const int Travel = 12700013, UpperCreek = 23000161;
        game.Prepare($$"""{ "Saved": { "Guide": { "Step": {{Travel}} } } }""");
        game.WalkIn();
        PanelManager.CheckShow(Mox.GUI.PanelId.TIPS, $"<raid={UpperCreek}>");
        game.Click("About/Map");
        game.Find("Talk");
        var place = Driver.Text("WorldHud/Card/Title");
        game.HearTheGuide();
        game.Play(2);
        Assert.Equal((place, null), (Driver.Text("WorldHud/Card/Title"), Running));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_lesson_about_running_and_walking_does_not_prevent_riding(bool comesRiding)
    {
        const int Travel = 12700013;
        game.Prepare($$"""{ "Saved": { "Guide": { "Step": {{Travel}} }, "Garage": { "Vehicle": { "gasoline": 25 } } } }""");
        game.WalkIn();
        if (comesRiding)
        {
            Driver.Hero.RideOnRequest((ulong)VehicleManager.Instance.GetVehicleByDBId(1)!.actorId);
            game.Until("the hero to ride", () => Driver.Hero.IsRideOn);
        }
        game.Press(Key.M);
        game.Find("Talk");
        game.HearTheGuide();
        game.Play(2);
        game.Press(Key.R);
        game.Click("PvpWarning/Window/Yes");
        game.Until("the march", () => WorldMapMgr.Instance.IsMarching);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_the_first_journey_the_player_is_shown_how_to_enter_however_much_he_hurried(bool isCutOnHisWay)
    {
        const int Travel = 12700013, Run = 1, Walk = 2;
        static string Lesson() => Driver.Text("Tutorial") ?? "";
        var map = WorldMapMgr.Instance;
        game.Prepare($$"""{ "Saved": { "Guide": { "Step": {{Travel}} } } }""");
        game.WalkIn();
        game.Press(Key.M);
        game.Find("Talk");
        game.HearTheGuide();
        game.Until("the first lesson", () => Lesson().Contains("Running costs energy", StringComparison.Ordinal));
        game.Press(Key.Escape);

        map.BeginGoToRaid("CITY_TYPE_RAID_23000104", Walk);
        game.Click("PvpWarning/Window/Yes");
        game.Until("the march", () => map.IsMarching);
        game.Play(3);
        if (isCutOnHisWay)
        {
            game.LogInAgain();
            game.Click("MessageBox/Window/Yes");
            Assert.Equal((true, null), (map.IsMarching, Running));
        }
        map.ChangeGoToRaid(Run);
        game.Until("the arrival", () => !map.IsMarching, 300);
        game.Until("the second lesson", () => Lesson().Contains("You've arrived", StringComparison.Ordinal), 2);
        game.Play(1);
        game.Press(Key.E);
        game.UntilText("Search the carters' camp");
    }

    [Theory]
    [InlineData(12700006, 12800014)]
    [InlineData(12700009, 12800015)]
    [InlineData(12700015, 12800017)]
    [InlineData(12700017, 12800019)]
    public void A_crafting_step_starts_its_tutorial_with_the_last_material(uint step, int tutorial)
    {
        const int Fibre = 1702;
        game.Prepare($$"""{ "Saved": { "Bag": { "Items": "{{Fibre}},5" } } }""");
        game.WalkIn();
        AddTutorial(tutorial);
        GoToStep(step, 2, $"{Hat},1");
        Assert.Null(Running);
        game.OnServer((world, me) => world.Get<server::Nerrin.Server.Bags>().Give(me, server::Nerrin.Server.Goods.Of(Fibre)));
        ReadAndDismiss(tutorial);
    }

    [Fact]
    public void A_player_who_has_a_hat_is_not_taught_to_make_one()
    {
        const int Fibre = 1702, MakeHat = 12700006, HatTutorial = 12800014;
        game.WalkIn();
        AddTutorial(HatTutorial);
        game.OnServer((world, me) => world.Get<server::Nerrin.Server.Bags>().Give(me, server::Nerrin.Server.Goods.Parse($"{Hat},1;{Fibre},6")));
        game.Play(0.5);
        GoToStep(MakeHat, 2, $"{Hat},1");
        game.Play(3);
        Assert.Null(Running);
    }

    [Theory]
    [InlineData(12700003, 10900259, 12800010)]
    [InlineData(12700016, 10900272, 12800018)]
    [InlineData(12700018, 10900273, 12800020)]
    public void A_gathering_step_starts_its_tutorial_in_front_of_its_resource(uint step, int kind, int tutorial)
    {
        game.WalkIn();
        AddTutorial(tutorial);
        GoToStep(step, 1, $"{Axe},1");
        var bush = game.Approach("Berry bush").resource;
        Assert.Null(Running);
        (ConfigLoader.GatherConfigCache![(uint)kind], bush.configId) = (bush.Row!, kind);
        GuideController.Instance.UpdateAndCheckState();
        ReadAndDismiss(tutorial);
    }

    [Fact]
    public void One_tutorial_waits_at_a_spot_at_home()
    {
        const int AtTheSpot = 12800011;
        game.WalkIn();
        AddTutorial(AtTheSpot);
        GoToStep(12700008, 1, $"{Axe},1");
        game.StandAt(new Vector3(4.73f, 0, -2.8f));
        Assert.Null(Running);
        game.StandAt(new Vector3(4.73f, 0, -3));
        ReadAndDismiss(AtTheSpot);
    }

    [Theory]
    [InlineData(eClickModel.Unlock, true)]
    [InlineData(eClickModel.Buy, true)]
    [InlineData(eClickModel.Open, false)]
    public void A_click_in_the_second_hole_reaches_the_game_and_the_right_trigger_ends_the_tutorial(eClickModel model, bool ends)
    {
        game.WalkIn();
        AddTutorial(Lesson, "Hud/RecipesButton;Hud/Menu/BagButton", model);
        TutorialSystem.Instance.InitTutorial(Lesson);
        game.Click("Tutorial/Hole2");
        game.Find("Bag");
        TutorialSystem.Instance.OnTutorialTrigger(Lesson, OnlyStep + 1);
        Assert.Equal(ends, Running == null);
        TutorialSystem.Instance.OnTutorialTrigger(Lesson, OnlyStep);
        Assert.Null(Running);
    }

    [Fact]
    public void A_control_pressed_by_a_tutorial_is_released_at_its_end()
    {
        game.WalkIn();
        var heard = "";
        EventListener.Get(game.Find("Hud/Condition")).onPress = (_, down) => heard += down ? " down" : " up";
        AddTutorial(Lesson, "Hud/Condition", eClickModel.PressDown);
        TutorialSystem.Instance.InitTutorial(Lesson);
        game.Click("Tutorial/Hole1");
        game.Play(0.5);
        Assert.Equal((" down up", null), (heard, Running));
    }
}
