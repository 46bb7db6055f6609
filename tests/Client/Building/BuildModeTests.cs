extern alias server;
using Mox.Build;
using Mox.Game;
using Mox.GUI;
using Mox.GUI.BubbleMsg;
using Nerrin.Client.Tests.Gathering;
using MsgType = Mox.GUI.BubbleMsg.BubbleMsgPanel.MsgType;
using Server = server::Nerrin.Server;

namespace Nerrin.Client.Tests.Building;

public sealed class BuildModeTests : PlayedTests
{
    const int Floor = 40001, Wall = 40011, Shed = 40701, Workbench = 4103, Wood = 1001, Basket = 10030012, Cauldron = 5307, DogHouse = 10030061, PigeonBox = 10030014;

    static BuildModeMgr Mode => BuildModeMgr.Instance;
    static BuildingManager House => BuildingManager.Instance;
    static BuildingBlueprintMgr Drawings => BuildingBlueprintMgr.Instance;

    public BuildModeTests()
    {
        game.Prepare("""{ "Saved": { "Bag": { "Items": "1001,3;1000002" } } }""");
        game.WalkIn();
        game.WalkTo(new Vector3(5.2f, 0, -10.6f));
        Open();
    }

    void Open()
    {
        game.Press(Key.B);
        game.Until("the list", () => Mode.InBuildMode && Scenes.Find("BuildList/Ware1") != null);
        game.Play(0.6);
    }

    void DragOver(int ware, float x, float z)
    {
        game.Grab(game.Reach($"BuildList/Ware{ware}"));
        game.MoveMouse(Driver.OnScreen(new Vector3(x, 0, z)));
    }

    void DragOut(int ware, float x, float z)
    {
        DragOver(ware, x, z);
        game.Drop();
        game.Play(0.2);
    }

    [Fact]
    public void Logging_out_ends_it_without_a_fault()
    {
        PlayedGame.Data.LogOut();
        game.Find("Login");
    }

    [Theory]
    [InlineData(1, 7.9f, -5.3f, "can't go here")] // the well
    [InlineData(2, 9, -9.8f, "can't go here")] // a wall without a floor
    public void A_forbidden_spot_is_explained_and_costs_nothing(int ware, float x, float z, string tip)
    {
        var before = game.Account("Saved.House")!.ToJsonString();
        DragOut(ware, x, z);
        game.UntilText(tip);
        Assert.Equal(before, game.Account("Saved.House")!.ToJsonString());
        Assert.Equal(3, PlayerItemManager.Instance.GetItem(Wood)!.m_ItemTotalCount);
        Assert.Null(PlayedGame.Data.FurnitureLayer.Transform.FindChild("0"));
    }

    /// <summary>Some people can't tell the red from the green of the grass.</summary>
    [Theory]
    [InlineData(1, 7.9f, -5.3f, true)] // the well
    [InlineData(1, 9, -9, false)]
    [InlineData(2, 9, -9.8f, false)] // an edge is no cell
    public void A_cell_that_cannot_be_built_on_has_a_white_cross(int ware, float x, float z, bool hasCross)
    {
        DragOver(ware, x, z);
        game.Play(0.2);
        Assert.Equal(hasCross, game.Find("HeldGround").GetComponent<MeshRenderer>()!.Mesh!.Colors.Contains(Color.White));
    }

    [Fact]
    public void A_floor_announced_by_a_push_before_the_answer_is_laid_only_once()
    {
        game.Server.IsPlain = true;
        game.LogInAgain();
        Open();
        var next = game.Ask((_, me) => me.Account.Saved<Server.House>().Pieces.Max(piece => piece.buildingId)) + 1;
        game.Line.Stall(1);
        DragOut(1, 9, -9);
        game.OnServer((_, me) => me.Send(Mox.Network.ServerPushId.BUILDING_INFO,
            new response.PlayerBuilding { buildingId = next, unitId = Server.UnitIds.OfPiece(next), itemId = Floor, level = 1, x = 5, z = -4, hp = -1 }));
        game.Play(2);
        Assert.Equal((10, 0), (House.GetBuildingCount(Floor), House.OnTheirWay.Count()));
    }

    void SetUpPigeonBox()
    {
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(new Server.ItemCount[] { new(Wood, 6), new(PigeonBox, 1) })));
        game.Click("BuildList/Furniture");
        DragOut(1, 9, -9);
        game.Until("the box", () => Mode.InHand is { IsNew: false });
    }

    [Fact]
    public void An_upgrade_says_how_long_it_takes_and_can_be_cancelled()
    {
        SetUpPigeonBox();
        game.Click("BuildMenu/Upgrade");
        game.UntilText("Ready in", "BuildMenu");
        Assert.Null(Scenes.Find("BuildMenu/Upgrade"));
        game.Find("BuildMenu/Cancel");
    }

    /// <summary>Other servers may write full hit points as a number, and use that time for when furniture can be used again.</summary>
    [Theory]
    [InlineData(-60)]
    [InlineData(60)]
    public void On_any_server_undamaged_furniture_can_be_upgraded_whenever_it_can_be_used_again(int seconds)
    {
        game.Server.IsPlain = true;
        game.LogInAgain();
        Open();
        SetUpPigeonBox();
        game.OnServer((world, me) =>
        {
            var box = me.Account.Saved<Server.House>().Furniture.Single(thing => thing.itemId == PigeonBox);
            (box.hp, box.nextStartTime) = ((int)Server.Furnishings.Row(PigeonBox)!.Durability, (int)world.Now.ToUnixTimeSeconds() + seconds);
            me.Send(Mox.Network.ServerPushId.FURNITURE_INFO, box);
        });
        game.Play(0.5);
        Assert.Null(Scenes.Find("BuildMenu/Busy"));
        game.Click("BuildMenu/Upgrade");
        game.Until("the upgrade to begin", () => game.Ask((_, me) => Server.Queues.Of(me).Count) == 1);
    }

    [Fact]
    public void Furniture_struck_without_damage_can_be_taken_back()
    {
        SetUpPigeonBox();
        game.OnServer((world, me) => world.Announce(new Server.StructureHit(me, Mode.InHand!.Thing.GetGlobalId(), Damage: 0)));
        game.Click("BuildMenu/TakeBack");
        game.Until("the box in the bag", () => PlayerItemManager.Instance.GetItem(PigeonBox) != null);
    }

    [Fact]
    public void A_piece_dragged_from_the_list_and_dropped_within_one_slow_frame_is_set_up()
    {
        game.Grab(game.Reach("BuildList/Ware1"));
        RawInput.Pointer = Driver.OnScreen(new Vector3(9, 0, -9));
        game.Drop();
        game.Until("the floor", () => House.GetBuildingCount(Floor) == 10);
    }

    [Fact]
    public void A_dragged_piece_lands_where_it_is_dropped_even_if_no_frame_has_seen_it_there()
    {
        game.Grab(game.Reach("BuildList/Ware1"));
        game.MoveMouse(Driver.OnScreen(new Vector3(7.9f, 0, -5.3f)));   // the well
        LetGoAt(9, -9);
        game.Until("the floor", () => House.GetBuildingByGrid(5, -4, BUILDING_SIDE.BOTTOM) is { IsNew: false });
        game.Play(0.6);
        game.Grab(Driver.OnScreen(new Vector3(9, 0, -9)));
        LetGoAt(11, -9);
        game.Until("the floor beside it", () => (int)game.Account("Saved.House.Pieces")!.AsArray()[^1]!["x"]! == 6);
        game.Play(0.6);
        game.Grab(game.Reach("BuildList/Ware1"));
        game.MoveMouse(Driver.OnScreen(new Vector3(9, 0, -9)));
        RawInput.Pointer = Driver.PlaceOf(game.Find("BuildList/Ware1"));
        game.Drop();
        game.Play(0.5);
        Assert.Equal((null, 10), (Mode.InHand, House.GetBuildingCount(Floor)));
        game.Grab(game.Reach("BuildList/Ware1"));
        game.MoveMouse(Driver.OnScreen(new Vector3(7, 0, -9)));
        RawInput.MovedSinceRelease = true;   // the pointer is already on its way to the next floor
        RawInput.Pointer = Driver.PlaceOf(game.Find("BuildList/Ware1"));
        game.Drop();
        game.Until("the floor that was left there", () => House.GetBuildingCount(Floor) == 11);

        void LetGoAt(float x, float z)
        {
            RawInput.Pointer = Driver.OnScreen(new Vector3(x, 0, z));
            game.Drop();
        }
    }

    [Fact]
    public void A_hand_quicker_than_the_frames_loses_no_floor()
    {
        var list = game.Reach("BuildList/Ware1");
        foreach (var x in new[] { 7f, 9, 11 })
        {
            // After the first floor the button goes up and down again between two frames.
            RawInput.PressedAnew = RawInput.Left;
            game.Grab(list);
            game.MoveMouse(Driver.OnScreen(new Vector3(x, 0, -9)));
        }
        game.Drop();
        game.Until("three floors", () => House.GetBuildingCount(Floor) == 12);
    }

    [Fact]
    public void Building_faster_than_the_server_answers_gets_all_that_can_be_paid_for_and_says_what_is_lacking()
    {
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(new Server.ItemCount[] { new(Wood, 1), new(Basket, 1), new(Cauldron, 1) })));
        game.Line.Delay(3000);
        Throw(1, 7, -9);
        Throw(1, 9, -9);
        Throw(2, 9, -9.8f); // a wall on a floor that the server hasn't laid yet
        Throw(1, 11, -9);
        game.UntilText("Not enough: Wood");
        game.Click("BuildList/Furniture");
        game.Play(0.6);
        Throw(1, 7, -11);
        Throw(2, 11, -11);
        Assert.Equal(9, game.Ask((_, me) => me.Account.Saved<Server.House>().Pieces.Count(piece => piece.itemId == Floor)));
        game.Line.Delay(0);
        game.Until("all", () => (House.GetBuildingCount(Floor), House.GetBuildingByGrid(5, -4, BUILDING_SIDE.FRONT)?.GetItemId()) == (11, Wall)
            && new[] { Basket, Cauldron }.All(item => FurnitureMgr.Instance.GetFurnitureByItemId(item) is { IsNew: false }));
        Assert.All([Wood, Basket, Cauldron], item => Assert.Null(PlayerItemManager.Instance.GetItem(item)));

        void Throw(int ware, float x, float z)
        {
            game.Grab(game.Reach($"BuildList/Ware{ware}"));
            game.MoveMouse(Driver.OnScreen(new Vector3(x, 0, z)));
            game.Drop();
        }
    }

    [Fact]
    public void Movement_keys_move_the_view_just_as_far_as_a_drag_and_a_held_piece_comes_along()
    {
        var from = Middle();
        game.Grab(game.Reach("BuildList/Ware1"));
        game.MoveMouse(Driver.OnScreen(new Vector3(9, 0, -9)));
        var held = Mode.InHand!.Ground.First().Middle;
        Keys.Feed(Key.W, true);
        Keys.Feed(Key.D, true);
        game.Play(0.5);
        var moved = Middle() - from;
        Assert.True(moved is { X: > 2, Z: > 2 });
        Assert.True(Vector3.Distance(held, Mode.InHand!.Ground.First().Middle) > 3);
        game.Play(8);
        var end = Middle();
        game.Play(0.5);
        Assert.True(Vector3.Distance(end, Middle()) < 0.1f);
        Keys.ReleaseAll();
        game.Drop();

        static Vector3 Middle() => Mode.GetFloorHitPt(new Vector3(Screen.Width / 2f, Screen.Height / 2f, 0));
    }

    [Fact]
    public void A_piece_only_just_picked_up_also_comes_along_when_the_keys_move_the_view()
    {
        DragOut(1, 9, -9);
        game.Until("its number", () => Mode.InHand is { IsNew: false });
        game.Play(0.6);
        game.Grab(Driver.OnScreen(new Vector3(9, 0, -9)));
        game.Hold(Key.S, 0.5);
        Assert.True(Mode.InHand!.Ground.First().Middle.Z < -10);
        game.Drop();
    }

    [Fact]
    public void R_turns_the_held_piece_or_says_why_not_and_E_leaves_it_there()
    {
        game.Press(Key.R);
        game.UntilText("Click what you want to turn");
        DragOut(1, 9, -9);
        DragOut(2, 9, -9.8f);
        game.Press(Key.R);
        game.UntilText("drag it to another edge");
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(Workbench, 1)));
        game.Until("the workbench", () => PlayerItemManager.Instance.GetItem(Workbench) != null);
        game.Press(Key.B);
        game.Until("the end of building", () => !Mode.InBuildMode);
        game.Play(1);
        Mode.Enter(Workbench);
        game.Until("the workbench in the hero's hand", () => Mode.HoldsNew);
        game.Play(1);
        Mode.InHand!.MoveTo(new Vector3(7.9f, 0, -5.3f));   // the well
        game.Press(Key.E);
        game.UntilText("can't go here");
        Mode.InHand!.MoveTo(new Vector3(7, 0, -9));
        game.Press(Key.R);
        game.Press(Key.E);
        game.Until("the bench", () => game.Ask((_, me) => me.Account.Saved<Server.House>().Furniture.Exists(f => f is { itemId: Workbench, rotation: 90 })));
    }

    [Theory]
    [InlineData(Key.E)]
    [InlineData(Key.B)]
    public void A_dragged_piece_stays_where_it_is_when_the_player_presses_E_or_leaves(Key key)
    {
        DragOver(1, 9, -9);
        game.Press(key);
        game.MoveMouse(Driver.OnScreen(new Vector3(11, 0, -9)));
        game.Drop();
        game.Until("the floor", () => House.GetBuildingByGrid(5, -4, BUILDING_SIDE.BOTTOM) is { IsNew: false });
        Assert.Equal(10, House.GetBuildingCount(Floor));
    }

    [Theory]
    [InlineData("BuildList/Ware3", 0)]
    [InlineData("BuildList/Ware3", 400)]
    [InlineData("BuildList/Done", 0)]
    public void A_piece_dropped_over_a_button_stays_where_it_was_last_seen(string button, int lag)
    {
        game.Line.Delay(lag);
        DragOut(1, 9, -9);
        if (lag == 0) game.Play(0.6);
        Assert.Equal(lag > 0, Mode.InHand!.IsNew);
        game.Grab(Driver.OnScreen(new Vector3(9, 0, -9)));
        game.MoveMouse(Driver.OnScreen(new Vector3(11, 0, -9)));
        game.MoveMouse(Driver.PlaceOf(game.Find(button)));
        var seen = BuildingUtils.GetGridPtFromHitPt(Mode.InHand!.At);
        Assert.True(Mode.InHand.Fits && seen != new Vector3(5, 0, -4));
        game.Drop();
        game.Play(2);
        Assert.True(Mode.InBuildMode);
        var floor = game.Account("Saved.House.Pieces")!.AsArray()[^1]!;
        Assert.Equal(seen, new Vector3((int)floor["x"]!, 0, (int)floor["z"]!));
    }

    [Fact]
    public void One_click_takes_a_piece_from_the_list_and_the_next_sets_it_up_swaps_it_or_says_why_not()
    {
        game.Click("BuildList/Ware5");
        game.Click("BuildList/Ware1");
        game.Click(new Vector3(7.9f, 0, -5.3f));   // the well
        game.UntilText("can't go here");
        game.Click(new Vector3(9, 0, -9));
        game.Until("the floor", () => House.GetBuildingByGrid(5, -4, BUILDING_SIDE.BOTTOM) is { IsNew: false });
        Assert.Equal(2, PlayerItemManager.Instance.GetItem(Wood)!.m_ItemTotalCount);
    }

    [Fact]
    public void The_view_follows_a_piece_that_finds_room_only_farther_away()
    {
        Vector3 pond = new(-10, 0, -3);
        PlayedGame.Data.cameraManager!.moveOffPosition = pond - PlayedGame.Data.myPlayerUnit!.LocalPosition;
        game.Play(0.5);
        game.Click("BuildList/Ware1");
        game.Play(1);
        Assert.NotEqual(pond, Mode.InHand!.At);
        Assert.InRange(Vector2.Distance(Driver.OnScreen(Mode.InHand.At), new Vector2(Screen.Width, Screen.Height) / 2), 0, Screen.Height / 4f);
    }

    [Fact]
    public void The_view_stays_when_a_piece_finds_no_room_around_it()
    {
        Vector3 garden = new(16, 0, -14);
        PlayedGame.Data.cameraManager!.moveOffPosition = garden - PlayedGame.Data.myPlayerUnit!.LocalPosition;
        game.Play(0.5);
        var view = PlayedGame.Data.cameraManager.moveOffPosition;
        game.Click("BuildList/Ware2");   // a wall, which needs a floor
        game.Play(1);
        Assert.Equal(view, PlayedGame.Data.cameraManager.moveOffPosition);
        Assert.InRange(Vector2.Distance(Driver.OnScreen(Mode.InHand!.At), new Vector2(Screen.Width, Screen.Height) / 2), 0, Screen.Height / 4f);
    }

    [Fact]
    public void A_click_beside_the_ground_sets_up_nothing()
    {
        game.Click("BuildList/Ware1");
        var before = Mode.InHand!.At;
        PlayedGame.Data.cameraManager!.moveOffPosition = new Vector3(1000, 0, 0);
        game.Play(2);
        game.Click(PlayedGame.Data.myPlayerUnit!.LocalPosition + new Vector3(1000, 0, 0));
        game.Play(0.5);
        Assert.Equal((true, before), (Mode.HoldsNew, Mode.InHand!.At));
    }

    [Fact]
    public void A_click_selects_what_stands_there_in_any_tab_and_clicking_a_person_shows_the_way_out()
    {
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(DogHouse)));
        DragOut(5, 7, -10.2f);
        game.Click("BuildList/Furniture");
        DragOut(1, 9, -9);
        game.Until("the dog house", () => Mode.InHand is { IsNew: false });
        game.Click("BuildList/House");
        Choose(FurnitureMgr.Instance.GetFurnitureByItemId(DogHouse)!, BUILD_MODE.BUILD_FURNITURE);
        game.Click("BuildList/Plans");
        Choose(House.GetBuildingByGrid(4, -4, BUILDING_SIDE.FRONT)!, BUILD_MODE.BUILD_BUILDING);
        DragOut(1, 11, -9);
        game.Click("BuildList/Furniture");
        Choose(House.GetBuildingByGrid(6, -4, BUILDING_SIDE.BOTTOM)!, BUILD_MODE.BUILD_BUILDING);

        game.Press(Key.B);
        game.Play(0.6);
        var bert = Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[101u]!.Value;
        game.StandAt(bert.LocalPosition - Vector3.UnitZ);
        Open();
        game.Click(bert.LocalPosition + Vector3.UnitY * 0.5f);
        Assert.True(game.Find("BuildList/Done").GetComponent<Beckons>()!.IsPlaying);
        Assert.Null(Scenes.Find("Dialog"));

        void Choose(BuildingBase thing, BUILD_MODE tab)
        {
            game.Click(thing.GetBuildingGO()!.Transform.Position + Vector3.UnitY * 0.3f);
            Assert.Equal((thing, tab), (Mode.InHand?.Thing, Mode.CurBuildMode));
            game.Find("BuildMenu");
        }
    }

    [Theory]
    [InlineData(Key.I, "Bag")]
    [InlineData(Key.M, "WorldHud")]
    public void Menu_keys_leave_build_mode(Key key, string window)
    {
        DragOut(1, 9, -9);
        game.Press(key);
        game.Find(window);
        Assert.False(Mode.InBuildMode);
    }

    [Fact]
    public void Escape_in_the_middle_of_a_drag_ends_only_the_drag()
    {
        game.Grab(game.Reach("BuildList/Ware1"));
        game.MoveMouse(Driver.OnScreen(new Vector3(9, 0, -9)));
        Assert.True(Mode.HoldsNew);
        game.Press(Key.Escape);
        game.MoveMouse(Driver.OnScreen(new Vector3(9, 0, -11)));
        game.Drop();
        game.Play(0.5);
        Assert.Equal((true, null, 9), (Mode.InBuildMode, Mode.InHand, House.GetBuildingCount(Floor)));
        game.Press(Key.Escape);
        game.Until("the end of building", () => !Mode.InBuildMode);
    }

    [Fact]
    public void A_fence_stops_the_hero_and_a_gate_opens_for_him_and_shuts_behind_him()
    {
        DragOut(5, 7, -10.2f);
        DragOut(6, 9, -10.2f);
        game.Press(Key.B);
        game.Until("the fence and the gate", () => House.GetBuildingByGrid(5, -4, BUILDING_SIDE.FRONT) != null && !Mode.InBuildMode);
        var gate = Assert.IsType<BuildingFence>(House.GetBuildingByGrid(5, -4, BUILDING_SIDE.FRONT));
        game.WalkTo(new Vector3(7, 0, -11.5f));
        game.Hold(Key.W, 0.5);
        Assert.True(Driver.Hero.LocalPosition.Z < -10);
        Assert.False(gate.IsOpen);
        game.WalkTo(new Vector3(9, 0, -11.5f));
        game.WalkTo(new Vector3(9, 0, -9));
        Assert.True(gate.IsOpen);
        game.WalkTo(new Vector3(9, 0, -7.5f));
        Assert.False(gate.IsOpen);
    }

    [Fact]
    public void Taking_back_a_floor_says_what_keeps_it_there()
    {
        DragOut(1, 9, -9);
        DragOut(2, 9, -9.8f);
        Mode.Choose(new HeldPiece(House.GetBuildingByGrid(5, -4, BUILDING_SIDE.BOTTOM)!));
        game.Click("BuildMenu/TakeBack");
        game.UntilText("First remove: Wooden wall");
    }

    [Fact]
    public void Nothing_is_built_over_Old_Bert()
    {
        var bert = Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[101u]!.Value.LocalPosition;
        DragOut(1, bert.X, bert.Z);
        game.UntilText("In the way: Old Bert");
        Assert.Equal(9, House.GetBuildingCount(Floor));
    }

    [Fact]
    public void A_wall_beside_Old_Bert_is_refused_for_lack_of_a_floor_not_because_of_him()
    {
        var bert = Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[101u]!.Value.LocalPosition;
        var (x, z) = BuildingUtils.GetGridPtFromHitPt(bert) is var cell ? ((int)cell.X, (int)cell.Z) : default;
        var edge = BuildingBlueprintMgr.Instance.GetCenterPosition(x, z, (int)BUILDING_SIDE.RIGHT);
        DragOut(2, edge.X - 0.1f, edge.Z);
        game.UntilText("can't go here");
    }

    [Fact]
    public void A_stone_wall_has_its_price_and_can_be_set_up_again_but_not_taken_back_in_ruins()
    {
        const int StoneWall = 40013;
        DragOut(1, 9, -9);
        DragOut(2, 9, -9.8f);
        game.Click("BuildMenu/Upgrade");
        game.UntilText("Not enough: Stone");
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(1002, 4)));
        game.Click("BuildMenu/Upgrade");
        game.Until("the stone wall", () => House.GetBuildingCount(StoneWall) == 1);
        Assert.Equal(0, game.Ask((world, me) => world.Get<Server.Bags>().Count(me, 1002)));
        game.Click("BuildMenu/TakeBack");
        game.UntilText("Stone wall", "BuildList/Ware7");
        DragOut(7, 9, -9.8f);
        game.Until("the stone wall again", () => House.GetBuildingCount(StoneWall) == 1);

        game.OnServer((world, me) =>
        {
            var wall = me.Account.Saved<Server.House>().Pieces.Single(piece => piece.itemId == StoneWall);
            world.Announce(new Server.StructureHit(me, wall.unitId, Damage: 1000));
            me.Send(Mox.Network.ServerPushId.BUILDING_INFO, wall);
        });
        game.Click("BuildMenu/TakeBack");
        game.UntilText("repair it first");
        House.SendRetrieveBuilding(House.GetBuildingByGrid(5, -4, BUILDING_SIDE.FRONT)!.GetBuildingId());
        game.UntilFault("Error Code");
        Assert.Equal(1, House.GetBuildingCount(StoneWall));
        DragOut(2, 9, -9.8f);
        game.UntilText("needs repair");
        game.Press(Key.B);
        game.Find("RepairPlate");
    }

    [Fact]
    public void The_first_blow_of_a_fight_ends_build_mode_and_returns_a_moved_piece()
    {
        DragOut(1, 9, -9);
        game.Play(0.6);
        game.Grab(Driver.OnScreen(new Vector3(9, 0, -9)));
        game.MoveMouse(Driver.OnScreen(new Vector3(11, 0, -9)));
        Strike();
        game.UntilText("You're under attack");
        game.Drop();
        // The player pressed B to leave, so it mustn't reopen build mode.
        game.Press(Key.B);
        game.Play(0.5);
        Assert.False(Mode.InBuildMode);
        Assert.NotNull(House.GetBuildingByGrid(5, -4, BUILDING_SIDE.BOTTOM));
        Assert.Equal(5, (int)game.Account("Saved.House.Pieces")!.AsArray()[^1]!["x"]!);

        // Building is allowed during the fight, too.
        Open();
        Strike();
        game.Play(0.5);
        Assert.True(Mode.InBuildMode);
        var foe = game.Ask((world, me) =>
            world.Get<Server.Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(10702007)!, me.Position + new System.Numerics.Vector2(0, -4)).Id);
        game.Until("one of the dead", () => PlayedGame.Data.GetPlayerUnit((ulong)foe) is { CanUseRes: true });
        game.HoldUntil(Key.Space, "a hit", () => PlayedGame.Data.GetPlayerUnit((ulong)foe)!.ClientData is var it && it.Hp < it.MaxHp);
    }

    /// <summary>A player who wants to leave a view just as a blow closes it reopens it with the same key, and then strikes at once.</summary>
    [Fact]
    public void Space_leaves_build_mode_and_strikes_even_while_the_view_is_still_opening()
    {
        game.OnServer((world, me) =>
            world.Get<Server.Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(10702007)!, me.Position + new System.Numerics.Vector2(0, -4)));
        Strike();
        game.UntilText("You're under attack");
        game.Play(0.6);
        game.Press(Key.B);
        Assert.True(Mode.InBuildMode);
        game.HoldUntil(Key.Space, "a hit", () => PlayedGame.Data.playerUnits.GetUnits().Exists(unit => unit is Mox.Units.EnemyUnit { ClientData: var it } && it.Hp < it.MaxHp), 2);
        Assert.False(Mode.InBuildMode);
    }

    [Fact]
    public void A_blow_ends_the_photo_view()
    {
        game.Click("BuildList/ShowOff");
        game.Until("a view without tools", () => Mode.EnterShareMode);
        Strike();
        game.Play(0.6);
        Assert.Equal((false, false, null), (Mode.InBuildMode, Mode.EnterShareMode, Scenes.Find("TileNode")));
    }

    static void Strike() => PlayedGame.Data.pushDelegate.OnReceiveAttackTarget(new map.S2C_unitAttacked
        { actorId = 5, targetId = (long)PlayedGame.Data.myId, damage = 1, currentHp = 90 });

    [Theory]
    [InlineData(960, 1080), InlineData(720, 1280)]
    public void Short_texts_do_not_cover_the_price_of_an_upgrade(int width, int height)
    {
        DragOut(1, 9, -9);
        Screen.Resize(width, height);
        var card = game.Find("BuildMenu/Card").GetComponent<Widget>()!;
        game.Play(0.5);
        GuiUtils.ShowFixedBubbleMsg("Not enough of this item", isError: true);
        AssertClear(MsgType.ERROR);
        GuiMgr.Instance.bubbleMsgPanel!.LuaAddBillBoardMsg("Place it on: Wooden floor");
        AssertClear(MsgType.BILLBOARD);

        void AssertClear(MsgType type)
        {
            game.Play(0.5);
            var text = Assert.Single(Scenes.FindAll<BubbleMsg>(), bubble => bubble.msgType == type).label!;
            Vector2 low = PanelSpace.ToScreen(text.Transform, text.Rectangle.Min), high = PanelSpace.ToScreen(text.Transform, text.Rectangle.Max);
            Assert.True(low.Y > PanelSpace.ToScreen(card.Transform, card.Rectangle.Max).Y);
            Assert.InRange(high.X, 0, width);
        }
    }

    [Theory]
    [InlineData(Key.Escape)]
    [InlineData(Key.B)]
    public void A_player_who_leaves_build_mode_can_return_at_once(Key way)
    {
        game.Press(way);
        game.Until("the end of building", () => !Mode.InBuildMode);
        game.Play(0.2);
        Open();
        game.Press(way);
        game.Until("the end of building", () => !Mode.InBuildMode);
    }

    [Fact]
    public void The_shelf_shows_as_much_as_fits_on_the_screen_and_leads_to_the_rest()
    {
        DragOut(1, 9, -9);
        int[] kinds = [4101, 4102, 4103, 4104, 4105, 4106, 4107, 4108, 5307, 10030012, 10030003];
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(kinds.Select(kind => new Server.ItemCount(kind, 1)))));
        game.Click("BuildList/Furniture");
        game.Until("a full shelf", () => Scenes.Find("BuildList/Ware8") != null);
        foreach (var part in (string[])["Earlier", "Ware1", "Ware8", "Later"]) Assert.InRange(Driver.PlaceOf(game.Find($"BuildList/{part}")).X, 20, Screen.Width - 20);
        Assert.Null(Scenes.Find("BuildList/Ware9"));
        game.Click("BuildList/Later");
        game.Until("the rest", () => Scenes.Find("BuildList/Ware4") == null);
        // The berry bed wants bare ground.
        DragOut(2, 9, -9);
        game.UntilText("Place it on: bare ground");
    }

    [Fact]
    public void A_used_up_item_leaves_its_slot_free_while_the_player_builds()
    {
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(new Server.ItemCount[] { new(10030012, 1), new(10030061, 1) })));
        game.Click("BuildList/Furniture");
        game.Play(0.6);
        var second = Driver.PlaceOf(game.Find("BuildList/Ware2"));
        DragOut(1, 9, -9);
        game.UntilText("None left", "BuildList/Ware1");
        Assert.Equal(second, Driver.PlaceOf(game.Find("BuildList/Ware2")));
        game.Click("BuildMenu/TakeBack");
        game.UntilText("1 in your bag", "BuildList/Ware1");
    }

    [Fact]
    public void The_player_reads_what_is_in_the_way_and_returns_to_his_last_tab()
    {
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(new Server.ItemCount[] { new(10030012, 1), new(10030061, 1) })));
        game.Click("BuildList/Furniture");
        DragOut(1, 9, -9);
        game.UntilText("None left", "BuildList/Ware1");
        DragOut(2, 9, -9);
        game.UntilText("In the way: ");
        game.Press(Key.B);
        game.Play(0.6);
        Open();
        game.UntilText("1 in your bag", "BuildList/Ware1");
    }

    [Fact]
    public void Chests_in_two_slots_of_the_bag_are_one_entry_in_the_list()
    {
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(4101, 6)));
        game.Click("BuildList/Furniture");
        game.UntilText("6 in your bag", "BuildList/Ware1");
        Assert.Null(Scenes.Find("BuildList/Ware2"));
        DragOut(1, 9, -9);
        game.UntilText("Place it on");
        game.UntilText("6 in your bag", "BuildList/Ware1");
    }

    [Fact]
    public void A_player_who_has_laid_out_his_plan_is_told_when_it_will_come_back()
    {
        game.Click("BuildList/Plans");
        DragOut(1, 9, -9);
        game.Press(Key.B);
        game.Play(0.6);
        game.Press(Key.B);
        game.Click("BuildList/Plans");
        game.UntilText("comes back here once none of it is left standing");
    }

    [Theory]
    [InlineData(Workbench, "BuildList/Furniture")]
    [InlineData(Shed, "BuildList/Plans")]
    public void Furniture_and_plans_can_be_set_up_straight_from_the_bag(int item, string tab)
    {
        game.Press(Key.B);
        game.Play(0.6);
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(Workbench)));
        game.Press(Key.I);
        var slot = PlayerItemManager.Instance.PackItems.FindIndex(stack => stack.m_ItemID == item) + 1;
        game.Click($"Bag/Slot{slot}");
        game.Click("Bag/Main");
        game.Until("the thing in the hero's hand", () => Mode.InHand is { IsNew: true, Fits: true } && Mode.InHand.Thing.GetItemId() == item);
        Assert.True(game.Find(tab).GetComponent<Toggle>()!.Value);
        game.Play(0.6);
        game.Click(Mode.InHand!.Thing.GetBuildingGO()!.Transform.Position + Vector3.UnitY * 0.3f);
        game.Until("its number", () => Mode.InHand is { IsNew: false });
    }

    [Fact]
    public void Furniture_in_hand_follows_clicks_and_stays_where_it_is_seen_when_the_player_leaves()
    {
        SetUpDogHouse();
        game.UntilText("In your hand", "BuildList/Ware1");
        var bert = Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[101u]!.Value.LocalPosition;
        var there = Mode.InHand!.At;
        game.Click(bert);
        game.UntilText("In the way: Old Bert");
        Assert.Equal(there, Mode.InHand!.At);
        DragOut(1, bert.X, bert.Z);
        Assert.True(Mode.HoldsNew);
        game.Click(new Vector3(9, 0, -9));
        game.Press(Key.B);
        game.Until("the dog house", () => game.Ask((_, me) => me.Account.Saved<Server.House>().Furniture.Exists(f => f is { itemId: DogHouse, x: 5, z: -4 })));
        game.Until("the end of building", () => !Mode.InBuildMode);
        game.Play(0.6);
        Assert.Null(PlayerItemManager.Instance.GetItem(DogHouse));
    }

    [Fact]
    public void A_plan_in_hand_can_also_be_dragged_from_its_card()
    {
        game.Press(Key.B);
        game.Play(0.6);
        ChooseInBag(Shed);
        game.Click("Bag/Main");
        game.Until("the plan in the hero's hand", () => Mode.HoldsNew);
        game.UntilText("In your hand", "BuildList/Ware1");
        game.Play(0.6);
        DragOut(1, 7.9f, -5.3f);   // the well
        game.UntilText("something's in the way");
        game.Play(0.6);
        DragOut(1, 9, -9);
        game.Until("the plan on the ground", () => Drawings.GetCurBuildBlueprint() is { IsNew: false } plan && Vector3.Distance(plan.GetCenterPositionByGrid(plan.CenterXZ), new(9, 0, -9)) < 1.5f,
            10);
    }

    [Fact]
    public void Furniture_that_cannot_stand_where_it_is_held_returns_to_the_bag_at_the_end()
    {
        SetUpDogHouse();
        game.Press(Key.Escape);
        game.UntilText("1 in your bag", "BuildList/Ware1");
        DragOver(1, 7.9f, -5.3f);   // the well
        game.Press(Key.B);
        game.UntilText("can't go here");
        game.Until("the end of building", () => !Mode.InBuildMode);
        Assert.Equal(1, PlayerItemManager.Instance.GetItem(DogHouse)!.m_ItemTotalCount);
    }

    void SetUpDogHouse()
    {
        game.Press(Key.B);
        game.Play(0.6);
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(DogHouse)));
        ChooseInBag(DogHouse);
        game.Click("Bag/Main");
        game.Until("the dog house in the hero's hand", () => Mode.HoldsNew);
        game.Play(0.6);
    }

    void ChooseInBag(int item)
    {
        game.Press(Key.I);
        game.Click($"Bag/Slot{PlayerItemManager.Instance.PackItems.FindIndex(stack => stack.m_ItemID == item) + 1}");
    }

    [Fact]
    public void In_the_wild_the_bag_stays_open_and_says_where_furniture_can_be_set_up()
    {
        game.Press(Key.B);
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(DogHouse)));
        game.TravelTo(23000201);
        game.Pacify();
        ChooseInBag(DogHouse);
        game.Click("Bag/Main");
        game.UntilText("You can set it up at home");
        game.Play(0.5);
        game.Find("Bag/Main");
    }

    [Fact]
    public void Damaged_furniture_can_be_repaired_but_not_upgraded()
    {
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(10030012)));
        game.Click("BuildList/Furniture");
        DragOut(1, 9, -9);
        game.Find("BuildMenu/Upgrade");
        game.OnServer((world, me) =>
        {
            var basket = me.Account.Saved<Server.House>().Furniture.Single(thing => thing.itemId == 10030012);
            world.Announce(new Server.StructureHit(me, basket.unitId, Damage: 10));
            me.Send(Mox.Network.ServerPushId.FURNITURE_INFO, basket);
        });
        game.Find("BuildMenu/Repair");
        Assert.Null(Scenes.Find("BuildMenu/Upgrade"));
    }

    [Fact]
    public void The_server_also_knows_the_scenery()
    {
        new BuildingFloor(new response.PlayerBuilding { itemId = Floor, hp = -1, x = 4, z = -2 }).DoBuild();
        game.UntilFault("Error Code: 1005");
        Assert.Equal(9, House.GetBuildingCount(Floor));
    }

    [Fact]
    public void A_turned_plan_counts_what_is_built_in_it_and_returns_to_the_bag()
    {
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(Wood)));
        game.Click("BuildList/Plans");
        DragOut(1, 9, -11);
        game.Press(Key.R);
        game.Until("the turn", () => Drawings.GetCurBuildBlueprint()?.LastRotation == 90);
        game.Click("BuildList/House");
        DragOut(1, 9, -13);
        // The next cell isn't in the plan. It has a floor, so a wall dragged to its edge is saved as that cell's, and must still count.
        DragOut(1, 7, -13);
        DragOut(2, 7.4f, -13);
        DragOut(2, 9.8f, -13);
        game.UntilText("Not enough: Wood");
        var plan = Drawings.GetCurBuildBlueprint()!;
        Assert.Equal([1, 1, 0], new[] { Floor, Wall, 40021 }.Select(item => plan.NeedConditions[item].OwnCnt));

        game.Click("BuildList/Plans");
        game.Click(new Vector3(9, 0.8f, -9));
        game.Click("BuildMenu/TakeBack");
        game.Until("the plan in the bag", () => PlayerItemManager.Instance.DrawingItems is [{ m_ItemID: Shed }]);
        Assert.Null(Drawings.GetCurBuildBlueprint());
    }

    [Fact]
    public void Outside_build_mode_a_plan_says_where_to_set_up_its_parts()
    {
        game.Click("BuildList/Plans");
        DragOut(1, 9, -11);
        game.Until("the plan on the ground", () => Drawings.GetCurBuildBlueprint() is { IsNew: false });
        game.Press(Key.B);
        game.Until("the end of build mode", () => !Mode.InBuildMode);
        game.WalkTo(() => new(9, 0, -13), 1);
        game.Play(1);
        game.Press(Key.E);
        game.UntilText("Add its parts in build mode.");
    }

    [Fact]
    public void Pieces_clicked_in_the_list_go_where_the_plan_lacks_them()
    {
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(Wood, 40)));
        game.Click("BuildList/Plans");
        DragOut(1, 9, -11);
        game.Until("the plan on the ground", () => Drawings.GetCurBuildBlueprint() is { IsNew: false });
        game.Click("BuildList/House");
        var plan = Drawings.GetCurBuildBlueprint()!;
        foreach (var (ware, item) in new[] { (1, Floor), (1, Floor), (2, Wall), (2, Wall) })
        {
            var stood = plan.NeedConditions[item].OwnCnt;
            game.Play(0.6);
            game.Click($"BuildList/Ware{ware}");
            game.Until("a piece in the hero's hand", () => Mode.HoldsNew);
            game.Play(0.6);
            game.Press(Key.E);
            game.Until("one more of the plan", () => plan.NeedConditions[item].OwnCnt == stood + 1, 3);
        }
    }

    [Fact]
    public void A_wall_dragged_onto_the_outline_of_a_missing_one_takes_its_place()
    {
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(Wood, 40)));
        game.Click("BuildList/Plans");
        DragOut(1, 9, -11);
        game.Until("the plan on the ground", () => Drawings.GetCurBuildBlueprint() is { IsNew: false });
        game.Click("BuildList/House");
        foreach (var x in new[] { 7f, 9, 11 }) DragOut(1, x, -11);
        game.Until("its floors", () => House.GetBuildingCount(Floor) == 12);
        foreach (var (cell, x) in new[] { (4, 7f), (5, 9), (6, 11) })
        {
            game.Play(0.6);
            game.Grab(game.Reach("BuildList/Ware2"));
            game.MoveMouse(Driver.OnScreen(new Vector3(x, 1.8f, -10)));
            Assert.True(Mode.InHand!.Fits);
            game.Drop();
            game.Until("the wall", () => House.GetBuildingByGrid(cell, -5, BUILDING_SIDE.BACK) is { IsNew: false }, 3);
        }
        // Behind a wall that already stands, the player can still read what another one needs.
        game.Play(0.6);
        DragOver(2, 9, -9);
        Assert.False(Mode.InHand!.Fits);
        game.Drop();
        game.UntilText("can't go here");
    }

    [Fact]
    public void A_plan_can_be_selected_in_every_tab_but_pieces_built_in_it_come_first()
    {
        game.Click("BuildList/Plans");
        DragOut(1, 9, -11);
        game.Until("the plan on the ground", () => Drawings.GetCurBuildBlueprint() is { IsNew: false });
        game.Click("BuildList/House");
        DragOut(1, 7, -11);
        game.Until("a floor in it", () => House.GetBuildingCount(Floor) == 10);
        foreach (var tab in new[] { "House", "Furniture" })
        {
            game.Click($"BuildList/{tab}");
            game.Click(new Vector3(7, 0, -11));
            Assert.IsType<BuildingFloor>(Mode.InHand?.Thing);
            game.Click($"BuildList/{tab}");
            Mode.PutDown();
            game.Click(new Vector3(11, 0, -11));
            Assert.Same(Drawings.GetCurBuildBlueprint(), Mode.InHand?.Thing);
            game.Find("BuildMenu/TakeBack");
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_plan_that_the_server_finishes_or_removes_leaves_the_hand(bool finished)
    {
        game.Click("BuildList/Plans");
        DragOut(1, 9, -11);
        game.Find("BuildMenu/Turn");
        var lying = Drawings.GetCurBuildBlueprint()!.BuidlingBlueprint;
        if (finished) Drawings.UpdateBlueprintBuildingInfo(new() { buildingId = lying.buildingId, unitId = lying.unitId, x = lying.x, z = lying.z, status = 1 });
        else Drawings.RemoveBlueprintBuildingInfo(lying.buildingId);
        Assert.Null(Mode.InHand);
        Assert.False(PanelManager.IsPanelOpened(Mox.GUI.PanelId.BUILDING_MENU));
    }

    [Fact]
    public void Disconnecting_in_the_middle_of_a_drag_drops_the_piece_and_building_goes_on()
    {
        game.Grab(game.Reach("BuildList/Ware1"));
        game.MoveMouse(Driver.OnScreen(new Vector3(9, 0, -9)));
        game.LogInAgain();
        game.Drop();
        game.Until("build mode", () => Mode.InBuildMode);
        Assert.Null(Mode.InHand);
        DragOut(1, 9, -9);
        Assert.Equal(10, House.GetBuildingCount(Floor));
    }

    [Fact]
    public void A_photo_shows_the_home_as_it_is_and_posting_it_earns_the_reward()
    {
        var gold = PlayedGame.Data.GetTotalGold();
        DragOut(1, 9, -9);
        game.Click("BuildList/ShowOff");
        game.Click(new Vector3(9, 0, -9));
        Assert.Equal((null, null, null), (Mode.InHand, Scenes.Find("TileNode"), Scenes.Find("BuildList/Shelf")));
        Mox.Manager.PanelManager.CheckShow(PanelId.FIRSTDEAD_MESSAGE, false);
        game.Find("FirstDeath");
        game.Click("BuildList/Snap");
        game.Until("nothing but the home", () => Scenes.Find("FirstDeath") == null);
        game.Find("Photo/Print");
        game.Click("FirstDeath/Close");
        game.Click("BuildList/Post");
        game.Click("OutsideScreen/Choice1");
        game.Until("the reward", () => PlayedGame.Data.GetTotalGold() > gold);
        game.Press(Key.Escape);
        game.Find("TileNode");

        game.Click("BuildList/ShowOff");
        game.LogInAgain();
        Open();
        Assert.False(Mode.EnterShareMode);
        game.Find("TileNode");
    }

    [Fact]
    public void A_photo_can_still_be_posted_after_returning_to_build_mode()
    {
        game.Click("BuildList/ShowOff");
        game.Click("BuildList/Snap");
        game.Find("Photo/Print");
        game.Until("its end", () => Scenes.Find("Photo/Print") == null);
        game.Click("BuildList/GoBack");
        game.Click("BuildList/Done");
        game.Until("the list to close", () => !Mode.InBuildMode);
        game.Play(0.6);
        Open();
        game.Click("BuildList/ShowOff");
        game.Click("BuildList/Post");
        game.Click("OutsideScreen/Choice1");
    }

    [Fact]
    public void B_leaves_the_photo_view_even_while_a_photo_is_shown()
    {
        game.Click("BuildList/ShowOff");
        game.Click("BuildList/Snap");
        game.Find("Photo/Print");
        game.Play(0.5);
        game.Press(Key.B);
        game.Until("the list", () => Scenes.Find("BuildList/Shelf") != null, 0.5);
        Assert.Equal((true, false, null), (Mode.InBuildMode, Mode.EnterShareMode, Scenes.Find("Photo/Print")));
        game.Click("BuildList/ShowOff");
        game.Click("BuildList/Post");
        game.Click("OutsideScreen/Choice1");
    }

    [Fact]
    public void A_house_built_from_a_plan_is_repaired_as_a_whole_or_not_at_all()
    {
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(Wood, 60)));
        game.Click("BuildList/Plans");
        DragOut(1, 9, -9);
        game.Click("BuildList/House");
        foreach (var (ware, x, z) in new (int, float, float)[]
        {
            (1, 7, -9), (1, 9, -9), (1, 11, -9), (2, 7, -9.8f), (2, 11, -9.8f), (2, 6.2f, -9), (2, 11.8f, -9), (2, 7, -8.2f), (2, 9, -8.2f), (2, 11, -8.2f), (4, 9, -9.8f),
        }) DragOut(ware, x, z);
        game.Until("a shed", () => Drawings.IsHasFinishBuildByItemId(Shed));
        game.OnServer((world, me) =>
        {
            foreach (var wall in me.Account.Saved<Server.House>().Pieces.Where(piece => piece.itemId == Wall).TakeLast(2).ToArray())
                world.Announce(new Server.StructureHit(me, wall.unitId, Damage: 60));
        });
        game.LogInAgain();
        Open();
        var plan = Assert.Single(Drawings.GetDamagedDrawings());
        var (price, held) = (plan.GetPartsRepairNeedItems()[Wood], PlayerItemManager.Instance.GetItem(Wood)!.m_ItemTotalCount);
        game.OnServer((world, me) => world.Get<Server.Bags>().Pay(me, Server.Goods.Of(Wood, held - price + 1)));
        Drawings.SendRepairDrawingBuilding(plan.GetBuildingId());
        game.UntilFault("Error Code: 1101");
        Assert.Equal(price, plan.GetPartsRepairNeedItems()[Wood]);

        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(Wood)));
        game.Click("BuildList/RepairAll1");
        game.Until("a whole shed", () => plan.DrawingState == DRAWING_STATE.STATE_FINISH && Scenes.Find("RepairAll1") == null);
        Assert.Null(PlayerItemManager.Instance.GetItem(Wood));

        // Once torn down, it frees its ground and can be built again.
        game.OnServer((world, me) =>
        {
            var pieces = me.Account.Saved<Server.House>().Pieces;
            pieces.RemoveRange(pieces.Count - 11, 11);
            world.Announce(new Server.HomeChanged(me));
        });
        Assert.Null(Drawings.GetDrawingById(plan.GetBuildingId()));
        Assert.Equal(Shed, Assert.Single(PlayerItemManager.Instance.DrawingItems).m_ItemID);
    }

    [Fact]
    public void A_plan_that_came_as_a_reward_can_be_laid_out()
    {
        game.OnServer((world, me) =>
        {
            Server.Drawings.TakeUse(me, 1000002);
            world.Get<Server.Bags>().Give(me, Server.Goods.Of(Shed));
        });
        game.Click("BuildList/Plans");
        DragOut(1, 9, -9);
        game.Until("the plan on the ground", () => game.Ask((_, me) => me.Account.Saved<Server.Plans>().LaidOut.Count) == 1, 2);
    }

    [Fact]
    public void A_plan_with_uses_left_stays_in_the_bag_and_gains_none_by_being_taken_back()
    {
        const int Owned = 1000002;
        game.OnServer((_, me) => me.Account.Saved<Server.Plans>().Owned[0].durability = 3);
        game.Click("BuildList/Plans");
        DragOut(1, 9, -9);
        Assert.Equal(2, Drawings.GetBuildingEquipById(Owned)!.durability);
        Driver.Data.SendData(new common.IntInfo { value = Drawings.GetCurBuildBlueprint()!.GetBuildingId() }, Mox.Network.ClientRequestId.BULE_PRINTS_BUILDING_RETRIEVE);
        game.Until("the use to be returned", () => Drawings.GetBuildingEquipById(Owned)!.durability == 3);
        Assert.Single(PlayerItemManager.Instance.DrawingItems);
    }
}
