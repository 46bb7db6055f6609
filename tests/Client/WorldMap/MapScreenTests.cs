extern alias server;
using Jq.ConfigGen;
using JqClient.Engine;
using Mox.GUI;
using Mox.World;
using response;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.WorldMap;

/// <summary>How the map shows the server's news. Marches last hours here, and the tests turn the clock.</summary>
public sealed class MapScreenTests : PlayedTests
{
    const int DryCreek = 23000104, QuietHollow = 23000201, Ring = 23000181, Run = 1, Walk = 2, Ride = 3, Hour = 3600;

    public MapScreenTests()
    {
        Prefs.SetInt("player_first_goto_world", 1);
        game.WalkIn();
        GoToMap();
        // The tests count the lines on the map, and bring their own.
        Map.HomeEnemyNextTime = 0;
        Map.DestroyWorldZombieMoveLine();
        game.Frame();
    }

    static WorldMapMgr Map => WorldMapMgr.Instance;
    static int Home => (int)RaidConfig.Home;
    static int Now => (int)Data.GetClientSeconds();
    static Vector3 PlaceOf(int raid) => Map.GetWorldCityById(raid)!.cityTransform!.Position;
    static bool Shows(string path) => Scenes.Find(path) != null;
    static string? Text(string path) => Scenes.Find(path)?.GetComponent<Label>()?.Text;
    static void Click(string path) => WidgetEvents.Execute(Scenes.Find(path)!, "OnClick");
    static List<T> Lines<T>() where T : Component => Data.WorldLineLayer.GetComponentsInChildren<T>();

    static SceneObject[] Plates(string template) =>
        [.. GuiMgr.Instance.centerAnchor!.Children.Select(child => child.Object).Where(o => o.Name.StartsWith(template, StringComparison.Ordinal))];

    static string[] Texts(string template) => [.. Plates(template).SelectMany(p => p.GetComponentsInChildren<Label>()).Select(l => l.Text)];

    /// <summary>A march that is half over.</summary>
    static WorldMoveResp March(int from, int to, int pace, long player = 0) => new()
    {
        fromRaidId = from, toRaidId = to, toRaidType = pace, startTime = Now - Hour, endTime = Now + Hour, uid = player, uname = $"No. {player}",
    };

    void GoToMap()
    {
        RaidManager.Instance.TryEnterRaid(RaidConfig.World);
        game.UntilHome();
        game.Until("the names of the cities", () => Shows("WorldHud") && Texts("CityPlate").Contains("Dry Creek"));
    }

    void LogOut()
    {
        Data.LogOut();
        game.Until("the login screen", () => Shows("Login/Card/Enter"));
    }

    void CloseTip()
    {
        game.Until("the tip", () => Shows("MessageBox"));
        Click("MessageBox/Window/Yes");
        UntilSeen();
    }

    /// <summary>Waits until the map stands still, and the player has had time to see that.</summary>
    void UntilSeen()
    {
        game.Until("the end of the flight", () => !Data.cameraManager!.isOnceModeCameraMoving);
        game.Play(Sight.Moment + 0.1);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_places_card_says_what_has_been_cleared_only_if_the_server_reports_it(bool isPlain)
    {
        game.Server.IsPlain = isPlain;
        game.LogInAgain();
        GoToMap();
        Driver.Lua($"require('Mox/GUI/Hud/CityCard').Choose('{Map.GetWorldCityById(DryCreek)!.Name}')");
        game.Until("the card", () => Text("WorldHud/Card/Title") == "Dry Creek");
        Assert.Equal(!isPlain, Shows("WorldHud/Card/Chapter"));
    }

    [Fact]
    public void The_players_march_is_drawn_by_the_clock_and_ends_at_the_gate()
    {
        List<object?> told = [];
        EventConstants.MESSAGE_START_MOVE_TO_RAID.Listen(m => told.Add(m.Body));
        EventConstants.MESSAGE_END_MOVE_TO_RAID.Listen(m => told.Add(m.Body));
        var wholeWay = Map.GetGotoRaidUseInfo(Map.GetWorldCityById(DryCreek)!.Name)[0];

        Map.HandleWorldMovePush(March(Home, DryCreek, Ride));
        Map.HandleWorldMovePush(new WorldMoveResp { toRaidId = Home });
        Assert.Equal((WorldMoveLineType.WorldMoveLineTypeMotor, DryCreek), (Lines<WorldMoveLine>().Single().lineType, Map.GetWorldMoveTargetID()));
        Assert.False(Shows("WorldHud/Journey/Run"));

        Map.HandleWorldMovePush(March(Home, DryCreek, Walk));
        Assert.IsType<WorldMoveLineWalk>(Lines<WorldMoveLine>().Single());
        var halfway = (PlaceOf(Home) + PlaceOf(DryCreek)) / 2 + new Vector3(0, 2, 0);
        Assert.InRange(Vector3.Distance(halfway, Scenes.Find("_hudTarget")!.Transform.Position), 0, 0.5f);
        Assert.InRange(Map.GetGotoRaidLeftEnergy(""), wholeWay / 2 - 1, wholeWay / 2 + 1);
        Assert.Equal("Destination: Dry Creek", Text("WorldHud/Journey/Text"));
        Click("WorldHud/Menu/Home");
        Assert.Equal((true, false), (Shows("WorldHud/Card"), Shows("WorldHud/Card/Enter")));

        Data.ServerDeltaTime += Hour / 2;
        GameLoop.RunFrame(0.02f);
        var farther = Vector3.Lerp(PlaceOf(Home), PlaceOf(DryCreek), 0.75f) + new Vector3(0, 2, 0);
        Assert.InRange(Vector3.Distance(farther, Scenes.Find("_hudTarget")!.Transform.Position), 0, 0.5f);

        Data.ServerDeltaTime += Hour / 2;
        game.Until("the arrival", () => Data.LastRaidId == DryCreek);
        Assert.Equal([DryCreek, DryCreek, (uint)DryCreek], told);
        Assert.Equal(("Dry Creek", true, false), (Text("WorldHud/Card/Title"), Shows("WorldHud/Card/Enter"), Shows("WorldHud/Journey")));
        Assert.Empty(Lines<WorldMoveLine>());
    }

    [Fact]
    public void A_ride_takes_as_long_as_promised_even_if_a_slow_login_has_set_the_clock_back()
    {
        var now = Now;
        Data.ServerDeltaTime -= 4;
        Map.HandleWorldMovePush(new() { fromRaidId = Home, toRaidId = DryCreek, toRaidType = Ride, startTime = now, endTime = now + 5 });
        Assert.InRange(Lines<WorldMoveLine>().Single().endTs - Data.GetClientSeconds(), 4, 5);
    }

    [Theory]
    [InlineData(false, QuietHollow)]
    [InlineData(true, 23000001)]
    public void On_a_new_device_the_guide_greets_only_players_who_have_never_been_out(bool speaks, int entered)
    {
        CloseTip();
        Prefs.SetInt("player_first_goto_world", 0);
        RaidManager.Instance.HandleTracks([new() { raidId = entered }, new() { raidId = (int)RaidConfig.World }]);
        Map.checkGuide();
        game.Play(4);
        Assert.Equal(speaks, Shows("Talk/Window"));
    }

    [Fact]
    public void Only_a_player_who_quits_on_the_way_is_notified_of_his_arrival()
    {
        Map.HandleWorldMovePush(March(Home, DryCreek, Walk));
        LogOut();
        game.Restart(Hour + 10);
        Assert.Single(Mox.Push.NotificationTray.Instance.Due());

        game.WalkIn();
        Mox.Push.NotificationTray.Instance.Dismiss(Mox.Push.NotificationTray.Instance.Due().Single());
        GoToMap();
        Map.HandleWorldMovePush(March(Home, DryCreek, Walk));
        RaidManager.Instance.TryEnterRaid(RaidConfig.Home);
        game.UntilHome();
        game.Skip(Hour + 10);
        Assert.Empty(Mox.Push.NotificationTray.Instance.Due());
    }

    [Fact]
    public void Other_players_come_from_homes_around_a_place_until_it_is_full()
    {
        var capacity = (int)RaidConfig.GetConfig(DryCreek)!.Weight;
        var over = March(0, DryCreek, Run, player: 98);
        over.endTime = Now - 1;
        Map.HandleOtherWorldMoveLinePush([over, .. Enumerable.Range(1, capacity + 2).Select(player => March(0, DryCreek, Run, player))]);
        Map.HandleOtherWorldMoveLinePush([March(DryCreek, 0, Walk, player: 2), March(Home, DryCreek, Run, player: 99)]);
        game.UntilFault("needs either a fromRaidId or a toRaidId");

        var lines = Lines<OtherWorldMoveLine>();
        Assert.Equal(Enumerable.Range(1, capacity - 1), lines.Select(line => (int)line.playerId));
        // The second of eight lives a quarter turn from the player's home, and is on his way back.
        var spoke = PlaceOf(Home) - PlaceOf(DryCreek);
        var hisHome = PlaceOf(DryCreek) + new Vector3(-spoke.Z, spoke.Y + 2, spoke.X);
        Assert.InRange(Vector3.Distance(hisHome, Assert.IsType<OtherWorldMoveLineWalk>(lines[1]).endPos), 0, 0.01f);
        game.Until("a plate for each", () => Plates("MarchPlate").Length == lines.Count);

        Data.ServerDeltaTime += Hour;
        game.Until("their arrival", () => Lines<OtherWorldMoveLine>().Count == 0 && Plates("MarchPlate").Length == 0);
    }

    [Fact]
    public void A_march_to_any_place_is_drawn_and_a_friends_from_where_he_is_to_where_he_goes()
    {
        const int Friend = 7, Stranger = 8;
        var above = new Vector3(0, 2, 0);
        RaidManager.Instance.TryEnterRaid(RaidConfig.Home);
        game.UntilHome();
        Map.AddNeighbor([new() { uid = Friend, name = "Bo", bindRaidId = (int)RaidConfig.neighbor1 }]);
        GoToMap();
        var places = Enumerable.Range(0, RaidConfig.count).Select(row => (int)ConfigLoader.GetRaidConfigByIndex(row).Id)
            .Where(raid => raid != Home && raid != RaidConfig.neighbor1 && Map.GetWorldCityById(raid) != null).ToList();
        Assert.Contains(QuietHollow, places);
        Map.HandleOtherWorldMoveLinePush([.. places.SelectMany(raid => new[] { March(0, raid, Run, Stranger), March(0, raid, Run, Friend) })]);
        foreach (var raid in places)
        {
            Assert.Single(Lines<OtherWorldMoveLine>(), line => line.toRaidId == raid && line.playerId == Stranger);
            var friends = Lines<OtherWorldMoveLine>().Single(line => line.toRaidId == raid && line.playerId == Friend);
            Assert.Equal(PlaceOf((int)RaidConfig.neighbor1) + above, friends.startPos);
        }

        var hisHome = (int)RaidConfig.neighbor1;
        foreach (var (from, to, otherEnd) in new[] { (0, DryCreek, QuietHollow), (DryCreek, 0, Home), (0, Home, hisHome), (Home, 0, hisHome) })
        {
            var march = March(from, to, Run, Friend);
            march.otherEndRaidId = otherEnd;
            Map.HandleOtherWorldMoveLinePush([march]);
            var line = Lines<OtherWorldMoveLine>().Single(line => (line.fromRaidId, line.toRaidId, line.playerId) == (from, to, Friend));
            Assert.Equal((PlaceOf(from == 0 ? otherEnd : from) + above, PlaceOf(to == 0 ? otherEnd : to) + above), (line.startPos, line.endPos));
        }
    }

    [Fact]
    public void Zoomed_out_a_name_stays_near_its_place_or_hides()
    {
        CloseTip();
        Map.QuickMoveToCity(Map.GetWorldCityById(QuietHollow)!.Name);
        Data.MainCamera!.FieldOfView = Map.WorldMapScaleMax;
        game.Play(0.3);
        var names = Plates("CityPlate").Select(plate => plate.GetComponent<Mox.GUI.HUD.WorldLabel>()!).ToArray();
        var seen = names.Where(name => name.Area != null).ToArray();
        Assert.InRange(seen.Length, 4, names.Length - 1);
        Assert.All(seen, name =>
        {
            var ((low, high), place) = (name.Area!.Value, PanelSpace.ToScreen(name.Transform, Vector2.Zero));
            Assert.InRange(Vector2.Distance(Vector2.Clamp(place, low, high), place), 0, 3 * (high.Y - low.Y));
        });
    }

    [Theory]
    [InlineData(0, -15)]
    [InlineData(10, -5)]
    public void A_name_moves_below_the_buttons_that_cover_its_place(float x, float z)
    {
        CloseTip();
        Click("WorldHud/Card/Close");
        Data.cameraManager!.moveOffPosition = new Vector3(x, 0, z);
        game.Until("the arrow toward the cart", () => Shows("WorldHud/Arrows/Cart"));
        game.Play(1);
        Assert.NotNull(NameOver("Dry Creek").Area);
    }

    static Mox.GUI.HUD.WorldLabel NameOver(string place) =>
        Plates("CityPlate").Single(plate => plate.GetComponentsInChildren<Label>(true).Any(label => label.Text == place)).GetComponent<Mox.GUI.HUD.WorldLabel>()!;

    [Fact]
    public void The_names_of_the_goal_and_of_the_place_with_lost_things_never_hide_or_cover_others()
    {
        const int Garden = 23005201;
        CloseTip();
        PickBodyMgr.Instance.SyncPickBodyInfoResponse([new() { raidId = QuietHollow, start = Now, end = Now + Hour }]);
        Driver.Lua($"require('Mox/GUI/Hud/CityPlates').SetGoal({Garden})");
        Data.MainCamera!.FieldOfView = Map.WorldMapScaleMax;
        game.Play(1.5);
        Assert.All(["The Walled Garden", "Quiet Hollow"], name => Assert.NotNull(NameOver(name).Area));

        Data.cameraManager!.moveOffPosition = new Vector3(10, 0, -5);
        Data.MainCamera!.FieldOfView = 56;
        game.Play(1.5);
        var names = Plates("CityPlate").Select(plate => plate.GetComponent<Mox.GUI.HUD.WorldLabel>()!.Area).OfType<Mox.GUI.HUD.ScreenArea>().ToArray();
        Assert.DoesNotContain(names, name => names.Any(other => other != name && other.Meets(name)));
    }

    [Fact]
    public void The_dead_take_a_day_to_reach_the_players_home()
    {
        Map.HomeEnemyNextTime = Now + 6 * Hour;
        Map.CreateWorldHud();
        Assert.Equal(0.75f, Lines<ZombieWorldMoveLine>().Single().Progress(Now), 0.01f);
        game.Until("the plate of the dead", () => Plates("MarchPlate").Length == 1);

        Data.ServerDeltaTime += 6 * Hour;
        game.Until("the warning", () => Texts("CityPlate").Contains("The dead are here!") && Plates("MarchPlate").Length == 0);
    }

    [Fact]
    public void A_place_that_is_open_for_a_limited_time_is_announced_once_and_closes()
    {
        CloseTip();
        Assert.Equal("Quiet Hollow", Text("WorldHud/Card/Title"));
        Assert.True(RaidManager.Instance.CanEnterRaid(QuietHollow));
        EventConstants.MESSAGE_ON_CLOSE_LOADING.Send();
        Assert.False(Shows("MessageBox"));

        Map.HandleRaidTimingList([new common.Timer { id = DryCreek, para1 = "3", end = Now + Hour }]);
        game.Until("the count of visitors", () => Texts("CityPlate").Any(text => text.StartsWith("3/8", StringComparison.Ordinal)));

        Data.SyncTime(Map.worldTimingRaidList.Single().end + Hour);
        Assert.False(RaidManager.Instance.CanEnterRaid(QuietHollow));
        game.Until("the place to close", () => Texts("CityPlate").Contains("Closed"));
        Assert.Null(Map.GetRaidTimer(DryCreek));
    }

    [Fact]
    public void An_announcement_that_was_not_read_comes_again_at_the_next_visit()
    {
        RaidManager.Instance.TryEnterRaid(RaidConfig.Home);
        game.UntilHome();
        GoToMap();
        CloseTip();
        Assert.Equal("Quiet Hollow", Text("WorldHud/Card/Title"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_place_opened_by_the_heros_level_is_news_only_until_he_has_been_there(bool hasBeenThere)
    {
        const int UpperCreek = 23000161;
        CloseTip();
        game.OnServer((_, me) =>
        {
            me.Hero.level = 6;
            if (hasBeenThere) me.Account.Saved<server::Nerrin.Server.Journey>().Entered.Add(UpperCreek);
        });
        RaidManager.Instance.TryEnterRaid(RaidConfig.Home);
        game.UntilHome();
        GoToMap();
        game.Play(4);
        Assert.Equal(!hasBeenThere, Shows("MessageBox"));
    }

    [Fact]
    public void On_arrival_the_first_E_closes_an_open_announcement_and_the_next_one_enters_the_place()
    {
        RaidManager.Instance.TryEnterRaid(RaidConfig.Home);
        game.UntilHome();
        game.OnServer((world, me) =>
        {
            world.Get<server::Nerrin.Server.Marches>().Pace = 5;
            me.Account.Saved<server::Nerrin.Server.Journey>().ArriveAt(DryCreek);
        });
        GoToMap();
        Click("WorldHud/Menu/Home");
        Click("WorldHud/Card/Run");
        game.Until("the news", () => Shows("MessageBox"));
        game.Until("the arrival", () => Shows("WorldHud/Card/Enter"));
        for (var press = 0; press < 2; press++)
        {
            game.Play(1);
            game.Press(Key.E);
        }
        game.Until("home", () => Data.CurrentRaidId == RaidConfig.Home, 3);
    }

    [Fact]
    public void Tapping_E_through_an_announcement_does_not_send_the_hero_there()
    {
        game.Until("the news", () => Shows("MessageBox"));
        game.Play(1);
        for (var press = 0; press < 8; press++)
        {
            game.Press(Key.E);
            game.Play(0.35);
        }
        Assert.Equal((false, false), (Shows("MessageBox"), Map.IsMarching));
        game.Until("its card", () => Text("WorldHud/Card/Title") == "Quiet Hollow");
    }

    [Fact]
    public void A_place_that_reopens_at_midnight_stays_open_for_a_player_who_is_looking_at_the_map()
    {
        CloseTip();
        var end = Map.worldTimingRaidList.Single().end;
        game.Lockstep.Time.Turn(end - Now - 1);
        Data.ServerDeltaTime += end - Now - 1;
        game.Play(4);
        Assert.True(Now > end);
        Assert.True(RaidManager.Instance.CanEnterRaid(QuietHollow));
        Assert.DoesNotContain("Closed", Texts("CityPlate"));
    }

    [Fact]
    public void A_click_selects_the_place_that_was_there_before_the_map_moved_on()
    {
        CloseTip();
        var creek = Vector2.Zero;
        foreach (var raid in new[] { DryCreek, QuietHollow })
        {
            game.Play(1);
            creek = Driver.OnScreen(PlaceOf(DryCreek));
            Map.QuickMoveToCity(Map.GetWorldCityById(raid)!.Name);
            game.Until("the end of the flight", () => !Data.cameraManager!.isOnceModeCameraMoving);
        }
        game.Click(creek);
        Assert.Equal("Dry Creek", Text("WorldHud/Card/Title"));
    }

    /// <summary>A place is selected by a box, which mustn't cover the places behind it.</summary>
    [Fact]
    public void A_click_on_a_model_hardly_ever_selects_another_place()
    {
        RaidManager.Instance.TryEnterRaid(RaidConfig.Home);
        game.UntilHome();
        Map.AddNeighbor([new() { uid = 7, name = "Bo", bindRaidId = (int)RaidConfig.neighbor1 }, new() { uid = 8, name = "Mara", bindRaidId = (int)RaidConfig.neighbor1 + 1 }]);
        GoToMap();
        game.Play(1);
        var boxes = Data.WorldCityLayer.GetComponentsInChildren<BoxCollider>();
        var models = boxes.SelectMany(box => box.Object.GetComponentsInChildren<MeshRenderer>()).Select(part => part.Object.AddComponent<MeshCollider>()).ToArray();
        var seen = (from x in Enumerable.Range(0, 80) from y in Enumerable.Range(0, 45) select Data.MainCamera!.ScreenRay(new(16 * x, 16 * y)))
            .Select(ray => (Model: Place(models, ray), Box: Place(boxes, ray))).Where(hit => hit is { Model: not null, Box: not null }).ToArray();
        Assert.InRange(seen.Count(hit => hit.Model != hit.Box), 0, seen.Length / 20);

        static Transform? Place(IEnumerable<Collider> all, Ray ray)
        {
            var hits = all.Select(one => one.Raycast(ray, 1000, out var hit) ? hit : default).Where(hit => hit.Collider != null).ToArray();
            if (hits.Length == 0) return null;
            var node = hits.MinBy(hit => hit.Distance).Transform;
            while (node.Parent != Data.WorldCityLayer.Transform) node = node.Parent!;
            return node;
        }
    }

    [Fact]
    public void A_click_on_a_place_highlights_nothing_else()
    {
        CloseTip();
        foreach (var raid in new[] { DryCreek, Home, DryCreek })
        {
            game.Click(Driver.OnScreen(PlaceOf(raid)));
            game.Play(0.2);
            Assert.DoesNotContain(Scenes.FindAll<Beckons>(), static button => button.IsPlaying);
            UntilSeen();
        }
    }

    /// <summary>The card of the current goal opens by itself, and covers a neighbour's home.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.3)]
    public void A_place_clicked_as_soon_as_the_map_opens_wins_over_the_card_of_the_goal(double after)
    {
        const int GoalAtDryCreek = 12700014, Neighbour = 23000003;
        CloseTip();
        game.OnServer((_, me) => me.Account.Saved<server::Nerrin.Server.Guide>().Step = GoalAtDryCreek);
        game.LogInAgain();
        game.Play(2);
        game.Press(Key.M);
        game.Until("the card of the goal", () => Data.CurrentRaidId == RaidConfig.World && Text("WorldHud/Card/Title") == "Dry Creek");
        game.Play(after);
        var at = Driver.OnScreen(PlaceOf(Neighbour));
        Assert.Contains("WorldHud/Card", WidgetEvents.Hit(at)?.Path);
        Touches.Feed(0, TouchPhase.Start, at);
        game.Frame();
        Touches.Feed(0, TouchPhase.End, at);
        game.Play(2);
        Assert.Equal("Mara's home", Text("WorldHud/Card/Title"));
    }

    [Theory]
    [InlineData(0.3)]
    [InlineData(2)]
    public void A_click_beside_a_notice_that_opened_by_itself_reaches_the_map_and_closes_the_notice_if_it_was_seen(double after)
    {
        game.Until("the notice", () => Shows("MessageBox"));
        game.Play(after);
        game.Click(Driver.OnScreen(PlaceOf(DryCreek)));
        Assert.Equal("Dry Creek", Text("WorldHud/Card/Title"));
        game.Play(2);
        Assert.Equal(after < Sight.Moment, Shows("MessageBox"));
    }

    [Fact]
    public void A_shaky_tap_still_selects_and_the_wheel_stops_at_its_limits()
    {
        CloseTip();
        Map.QuickMoveToHome();
        game.Until("the end of the flight", () => !Data.cameraManager!.isOnceModeCameraMoving);
        var eye = Data.MainCamera!;

        Swipe(new Vector2(5, Screen.Height / 2f), pixels: 30);
        Assert.True(Shows("WorldHud/Card"));
        Swipe(new Vector2(5, Screen.Height / 2f), pixels: 29);
        Assert.False(Shows("WorldHud/Card"));

        foreach (var (notches, limit) in new[] { (100, GameConfig.WorldMapScaleMin), (-100, GameConfig.WorldMapScaleMax) })
        {
            RawInput.Wheel = notches;
            GameLoop.RunFrame(0.02f);
            Assert.Equal(limit, eye.FieldOfView);
        }

        static void Swipe(Vector2 from, float pixels)
        {
            Touches.Feed(0, TouchPhase.Start, from);
            Touches.Feed(0, TouchPhase.End, from + new Vector2(pixels, 0));
            GameLoop.RunFrame(0.02f);
        }
    }

    [Fact]
    public void Zoomed_out_a_tap_on_the_end_of_a_label_selects_its_place()
    {
        CloseTip();
        game.Until("the labels", () => Texts("CityPlate").Contains("Dry Creek") && !Data.cameraManager!.isOnceModeCameraMoving);
        Click("WorldHud/Menu/Home");
        Click("WorldHud/Card/Close");
        RawInput.Wheel = -100;
        game.Until("the widest view", () => Data.MainCamera!.FieldOfView == GameConfig.WorldMapScaleMax);
        UntilSeen();
        GameLoop.RunFrame(0.02f);
        var name = Plates("CityPlate").SelectMany(p => p.GetComponentsInChildren<Label>()).First(label => label.Text == "Dry Creek");
        var point = GuiMgr.Instance.uiRoot!.ToPixels(name.Transform.Position + new Vector3(name.Width / 2f, 0, 0));
        Touches.Feed(0, TouchPhase.Start, point);
        Touches.Feed(0, TouchPhase.End, point);
        GameLoop.RunFrame(0.02f);
        Assert.Equal("Dry Creek", Text("WorldHud/Card/Title"));
    }

    [Fact]
    public void After_the_card_is_closed_E_opens_the_card_of_the_heros_place_and_then_enters()
    {
        CloseTip();
        game.Until("the first card", () => Shows("WorldHud/Card"));
        Click("WorldHud/Card/Close");
        game.Play(0.1);
        game.Press(Key.E);
        Assert.True(Shows("WorldHud/Card/Ways/Enter"));
        UntilSeen();
        game.Press(Key.E);
        game.Until("the hero's place", () => Data.CurrentRaidId == RaidConfig.Home);
    }

    [Fact]
    public void A_tap_on_a_name_selects_the_place_it_names()
    {
        CloseTip();
        Click("WorldHud/Card/Close");
        game.Play(0.5);
        foreach (var plate in Plates("CityPlate"))
        {
            var label = plate.GetComponent<Mox.GUI.HUD.WorldLabel>()!.label;
            var point = PanelSpace.ToScreen(label.Transform, (label.Rectangle.Min + label.Rectangle.Max) / 2);
            if (plate.Transform.LocalPosition.Z != 0 || Vector2.Clamp(point, Vector2.Zero, new(Screen.Width, Screen.Height)) != point) continue;
            Touches.Feed(0, TouchPhase.Start, point);
            Touches.Feed(0, TouchPhase.End, point);
            GameLoop.RunFrame(0.02f);
            Assert.Equal(plate.Transform.FindChild("Row/Name")!.Object.GetComponent<Label>()!.Text, Text("WorldHud/Card/Title"));
            Click("WorldHud/Card/Close");
            UntilSeen();
        }
    }

    [Fact]
    public void The_text_below_a_marker_at_the_edge_shows_in_full()
    {
        Map.HomeEnemyNextTime = Now + 6 * Hour;
        Map.CreateWorldHud();
        game.Until("the plate of the dead", () => Plates("MarchPlate").Length == 1);
        var plate = Plates("MarchPlate")[0];
        var marker = new SceneObject("marker").Transform;
        marker.Position = Data.MainCamera!.ScreenRay(new Vector2(20, 300)).At(50);
        plate.GetComponent<Mox.GUI.HUD.TargetPosition>()!.target = marker;
        game.Play(0.1);
        var tag = plate.Transform.FindChild("Marker/Tag")!;
        Assert.InRange(PanelSpace.ToScreen(tag, tag.Object.GetComponent<Widget>()!.Rectangle.Min).X, 1, 20);
    }

    [Fact]
    public void A_marker_that_a_panel_would_cover_moves_beside_it()
    {
        static Mox.GUI.HUD.ScreenArea Area(Widget widget) => Mox.GUI.HUD.ScreenArea.Of(widget.Transform, widget.Rectangle.Min, widget.Rectangle.Max);

        Map.HomeEnemyNextTime = Now + 6 * Hour;
        Map.CreateWorldHud();
        game.Until("the plate of the dead", () => Plates("MarchPlate").Length == 1);
        var energy = Area(game.Find("WorldHud/Energy").GetComponent<Widget>()!);
        var marker = new SceneObject("marker").Transform;
        marker.Position = Data.MainCamera!.ScreenRay((energy.Low + energy.High) / 2).At(50);
        var plate = Plates("MarchPlate")[0];
        plate.GetComponent<Mox.GUI.HUD.TargetPosition>()!.target = marker;
        game.Play(0.5);
        Assert.False(Area(plate.Transform.FindChild("Marker")!.Object.GetComponent<Widget>()!).Meets(energy));
    }

    [Fact]
    public void A_home_named_in_the_chat_is_found_by_its_owner()
    {
        const int Friend = 7;
        RaidManager.Instance.TryEnterRaid(RaidConfig.Home);
        game.UntilHome();
        // A player who has only just joined isn't on the map yet.
        PanelManager.CheckShow(PanelId.TIPS, $"<home={Friend} Bo>");
        game.UntilText("Look for this home on your map", "About");
        Map.AddNeighbor([new() { uid = Friend, name = "Bo", bindRaidId = (int)RaidConfig.neighbor1 }]);
        game.UntilText("Show on the map", "About");
        game.Click("About/Map");
        game.UntilText("Bo's home", "WorldHud/Card/Title");
        CloseTip();
        foreach (var (link, title) in new[] { ($"<home={Friend} Bo>", "Bo's home"), ($"<home={Data.myId} Me>", "Home") })
        {
            PanelManager.CheckShow(PanelId.TIPS, link);
            game.UntilText(title, "WorldHud/Card/Title");
        }
        PanelManager.CheckShow(PanelId.TIPS, "<home=9 Cy>");
        game.UntilText("no room for this home", "About");
        game.UntilText("Cy's home", "About");
    }

    [Fact]
    public void The_arrow_towards_home_sits_at_the_edge_in_a_window_of_any_shape()
    {
        Screen.Resize(1600, 500);
        Scenes.Find("PanBounds")!.SetActive(false);
        Data.cameraManager!.moveOffPosition = new Vector3(150, 0, 0);
        game.Until("the arrow", () => Shows("WorldHud/Arrows/Home"));
        var arrow = GuiMgr.Instance.uiRoot!.ToPixels(Scenes.Find("WorldHud/Arrows/Home")!.Transform.Position);
        Assert.InRange(arrow.X, 10, 60);
    }

    [Theory]
    [InlineData(-150, 0)]
    [InlineData(0, -150)]
    [InlineData(120, 120)]
    public void No_arrow_covers_another(float x, float z)
    {
        CloseTip();
        Data.LastRaidId = Ring;
        Scenes.Find("PanBounds")!.SetActive(false);
        Data.cameraManager!.moveOffPosition = new Vector3(x, 0, z);
        game.Until("an arrow", () => Arrows().Count > 0);
        game.Play(1.5);
        var places = Arrows();
        Assert.True(places.Count is 1 or 2, $"{places.Count} show");
        Assert.True(places.Count == 1 || Vector3.Distance(places[0], places[1]) > 70);

        static List<Vector3> Arrows() =>
            Scenes.Find("WorldHud/Arrows")!.GetComponentsInChildren<Button>().FindAll(arrow => arrow.Object.ActiveInHierarchy).ConvertAll(arrow => arrow.Transform.LocalPosition);
    }

    [Fact]
    public void However_fast_E_is_pressed_the_player_is_warned_once_and_sets_out_once()
    {
        CloseTip();
        // As over a real network, the answer arrives after the next press.
        game.Line.Delay(150);
        foreach (var gap in new[] { 0, 3, 8, 20 })
        {
            Prefs.DeleteKey($"worldPvpWaringPanel{DryCreek}_{Data.myId}");
            game.OnServer((_, me) => me.Account.Saved<server::Nerrin.Server.Journey>().ArriveAt(Home));
            GoToMap();
            WorldMapMgr.Hud("ChoosedOneWorldHud", Map.GetWorldCityById(DryCreek)!.Name);
            Assert.True(Shows("WorldHud/Card/Run"));
            UntilSeen();
            for (var press = 0; press < 8; press++)
            {
                game.Press(Key.E);
                for (var frame = 0; frame < gap; frame++) game.Frame();
            }
            game.Play(1);
            Assert.Equal((gap, -1), (gap, Map.GetWorldMoveTargetID()));
            game.Click("PvpWarning/Yes");
            game.Play(1);
            Assert.DoesNotContain(Scenes.FindAll<Label>(), label => label.Text.Contains("can't do that", StringComparison.Ordinal));
            Assert.Equal((gap, DryCreek, false), (gap, Map.GetWorldMoveTargetID(), Shows("PvpWarning")));
        }
    }

    [Fact]
    public void The_question_about_setting_out_stays_while_the_player_writes_a_message()
    {
        CloseTip();
        WorldMapMgr.Hud("ChoosedOneWorldHud", Map.GetWorldCityById(DryCreek)!.Name);
        UntilSeen();
        game.Press(Key.E);
        game.Press(Key.Enter);
        game.Until("the chat", () => Keys.Typing);
        game.Type("On my way");
        game.Press(Key.Enter);
        game.UntilText("On my way", "ChatWindow");
        game.Press(Key.Escape);
        game.Play(0.6);
        game.Click("PvpWarning/Yes");
        game.Until("the march", () => Map.GetWorldMoveTargetID() == DryCreek);
    }

    /// <summary>The place's card opens on arrival, and an E would enter.</summary>
    [Fact]
    public void A_player_who_is_typing_on_arrival_goes_on_typing_beside_the_card()
    {
        CloseTip();
        Map.HandleWorldMovePush(new() { fromRaidId = Home, toRaidId = DryCreek, toRaidType = Walk, startTime = Now, endTime = Now + 2 });
        game.Press(Key.Enter);
        game.Until("the chat", () => Keys.Typing);
        game.Play(0.6);
        var typed = "";
        for (; typed.Length < 80; typed += "e")
        {
            RawInput.Type("e");
            Keys.Feed(Key.E, false);
            Keys.Feed(Key.E, true);
            RawInput.Strike(Key.E);
            game.Frame();
        }
        Assert.Equal(("Dry Creek", typed), (Text("WorldHud/Card/Title"), game.Find("ChatWindow/Field").GetComponent<InputField>()!.Value));
        var (chat, card) = (game.Find("ChatWindow/Window").GetComponent<Widget>()!, game.Find("WorldHud/Card").GetComponent<Widget>()!);
        Assert.True(PanelSpace.ToScreen(chat.Transform, chat.Rectangle.Max).X < PanelSpace.ToScreen(card.Transform, card.Rectangle.Min).X);
    }

    [Fact]
    public void Without_energy_the_player_is_told_to_walk()
    {
        Data.energyInfo!.actionEnergy = Data.energyInfo.CurEnergy = 0;
        Data.energyInfo.energyRestore = Hour;
        game.Click(Driver.OnScreen(PlaceOf(DryCreek)));
        Click("WorldHud/Card/Run");
        game.Until("the advice", () => Scenes.Find("Bubbles")!.GetComponentsInChildren<Label>().Any(label => label.Text.Contains("Walk")));
        Assert.False(Shows("PvpWarning"));
    }

    [Fact]
    public void Energy_restored_by_resting_is_counted_once()
    {
        // Otherwise the server's next message, which comes with a run, would be announced as a gain.
        var told = (int)Data.GetClientSeconds() - 20 * Hour - Hour / 2;
        Data.energyInfo = new() { actionEnergy = 10, energyMax = 100, energySyncTime = told, energyRestore = Hour, energyRestorePoint = 1 };
        EventConstants.PLAYER_ENERGY_CHANGE.Send();
        Assert.Equal(30, Data.energyInfo.CurEnergy);
    }

    [Fact]
    public void The_map_cannot_be_dragged_beyond_the_land()
    {
        var camera = Data.cameraManager!;
        camera.moveOffPosition = new Vector3(-150, 0, -150);
        game.Until("the map to stop", () => camera.moveOffPosition.X > -150);
        var bounds = Scenes.Find("PanBounds")!.GetComponent<PanBounds>()!;
        Assert.InRange(Vector2.Distance(bounds.Min, new Vector2(camera.moveOffPosition.X, camera.moveOffPosition.Z)), 0, 0.1f);
    }

    [Fact]
    public void The_map_works_again_after_a_logout_on_it()
    {
        CloseTip();
        Map.HandleWorldMovePush(March(Home, DryCreek, Walk));
        Click("WorldHud/Menu/Home");
        LogOut();
        game.WalkIn();
        GoToMap();
        Assert.False(Shows("WorldHud/Journey"));
        Click("WorldHud/Menu/Home");
        Assert.True(Shows("WorldHud/Card/Enter"));
    }

    [Fact]
    public void The_chat_is_ready_on_the_map_even_if_it_was_put_away_before()
    {
        RaidManager.Instance.TryEnterRaid(RaidConfig.Home);
        game.UntilHome();
        GuiMgr.panelCache.Destroy((int)PanelId.CHAT_MAIN);
        GoToMap();
        Assert.NotNull(GuiMgr.panelCache[(int)PanelId.CHAT_MAIN]);
    }
}
