extern alias server;
using System.Threading.Tasks;
using common;
using Jq.ConfigGen;
using Mox.Build;
using Mox.GUI;
using Mox.Lua;
using Mox.Network;
using Nerrin.Client.Tests.Gathering;
using Nerrin.Client.Tests.Net;
using request;
using response;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Building;

/// <summary>The first house of a new player: 3 by 3 cells behind a door at (1, 0), with a fence to its left.</summary>
public sealed class HouseTests : PlayedTests
{
    const int Floor = 40001, Wall = 40011, Fence = 40031;
    const uint DryCreek = 23000104;

    public HouseTests() => game.WalkIn();

    static BuildingManager House => BuildingManager.Instance;
    static PlayerUnit Hero => Data.myPlayerUnit!;

    /// <summary>Walks as the stick would make the hero walk, for up to four seconds or until he is there.</summary>
    static void Walk(PlayerUnit unit, float x, float z, float frame = 0.02f)
    {
        for (var left = 4f; left > 0; left -= frame)
        {
            var way = new Vector3(x, 0, z) - unit.LocalPosition;
            if (way.Length() < 0.05f) break;
            var next = unit.LocalPosition + way * Math.Min(1, 1 / way.Length());
            unit.UpdateMoveData(true, next.X, next.Z, BaseUnitUtils.GetAngleYByDirection(way));
            unit.OnUpdate(frame);
        }
        unit.ForceStopUnitMove();
    }

    [Theory]
    [InlineData(0.02f)]
    [InlineData(0.1f)] // after a hitch
    public void Walls_stop_the_hero_and_the_door_opens_for_him(float frame)
    {
        var door = Assert.IsType<BuildingDoor>(House.GetBuildingByGrid(1, 1, BUILDING_SIDE.FRONT));
        Hero.LocalPosition = new Vector3(-1, 0, -3);
        Walk(Hero, -1, 3, frame);
        Assert.Equal(-0.15f - Hero.BodyRadius, Hero.LocalPosition.Z, 2);
        Assert.False(door.IsOpen);

        Walk(Hero, 0.8f, -1, frame);
        Walk(Hero, 0.8f, 1.5f, frame);
        Assert.True(door.IsOpen);
        Assert.Equal(1.5f, Hero.LocalPosition.Z, 1);

        // While he is at home, it also opens for a guest.
        var guest = new PlayerUnit(new ClientUnitData(99, "Guest") { Type = Jq.Game.EntityType.Player, position = new Vector3(1, 0, -1) }, null, new PlayerUnitStateMachine(99));
        Data.AddPlayerUnit(99, guest);
        Walk(Hero, 9, 5, frame);
        Assert.True(door.IsOpen);
        Assert.Equal(4 - 0.15f - Hero.BodyRadius, Hero.LocalPosition.X, 2);
    }

    [Theory]
    [InlineData(Wall, "struck_wood")]
    [InlineData(40013, "struck_stone")]
    public void Chips_of_the_right_material_fly_from_a_wall_that_is_struck(int kind, string effect)
    {
        var wall = House.GetBuildingByGrid(0, 1, BUILDING_SIDE.FRONT)!;
        wall.GetBuildingData.itemId = kind;
        Data.pushDelegate.OnReceiveAttackTarget(new map.S2C_unitAttacked { actorId = (long)Hero.Pid, targetId = wall.GetGlobalId(), damage = 5 });
        game.Until("the chips", () => Scenes.FindAll<ParticleSystem>().Any(chips => chips.Object.Path.Contains(effect, StringComparison.Ordinal)), 2);
    }

    [Fact]
    public void However_the_hero_runs_against_walls_and_corners_the_door_is_the_only_way_in_and_out()
    {
        var dice = new Random(1);
        var passages = 0;
        Vector3[] aims = [new(-2, 0, 0), new(4, 0, 0), new(-2, 0, 6), new(4, 0, 6), new(0, 0, 0), new(2, 0, 0), new(1, 0, -2), new(1, 0, 3)];
        for (var run = 0; run < 600; run++)
        {
            var aim = aims[dice.Next(aims.Length)] + new Vector3(dice.NextSingle() - 0.5f, 0, dice.NextSingle() - 0.5f) * 3;
            var frame = (run % 3) switch { 0 => 0.016f, 1 => 0.07f, _ => 0.5f };
            for (var step = 0; step < 20; step++)
            {
                var from = Hero.LocalPosition;
                var next = from + Vector3.Normalize(aim - from + new Vector3(0.001f, 0, 0)) * 2.5f; // twice as fast as he can
                Hero.UpdateMoveData(true, next.X, next.Z, 0);
                Hero.OnUpdate(frame);
                var to = Hero.LocalPosition;
                // The motorbike at the corner pushes him aside, but must not push him through a wall.
                var most = Vector3.Distance(from, new Vector3(-3.8f, 0, -1.5f)) < 2.5f ? 2 : 1.1f;
                Assert.True(Vector3.Distance(from, to) < most, $"he is thrown from {from} to {to}");
                if (IsInside(from) == IsInside(to)) continue;
                Assert.True(Vector3.Distance((from + to) / 2, new Vector3(1, 0, 0)) < 0.9f, $"he goes from {from} to {to}");
                passages++;
            }
        }
        Assert.True(passages > 10);

        static bool IsInside(Vector3 at) => at is { X: > -2 and < 4, Z: > 0 and < 6 };
    }

    [Fact]
    public void Floor_and_rug_hide_nothing_of_the_heros_boots()
    {
        const float Soles = 0.03f, Nap = 0.01f;
        foreach (var name in new[] { "floor", "rug" })
        {
            var laid = Scenes.FindAll<MeshRenderer>().First(part => part.Name == name && part.Mesh?.Name == name);
            Assert.InRange(laid.Bounds.Max.Y, 0.01f, Soles + Nap);
            // What casts a shadow counts as a wall, behind which he shines blue.
            Assert.False(laid.CastsShadow);
        }
    }

    [Fact]
    public void Scripts_can_ask_what_stands_and_what_an_upgrade_needs()
    {
        var wall = House.GetBuildingByGrid(0, 1, BUILDING_SIDE.FRONT)!;
        wall.ShowSelectEffect();
        wall.ShowCanOptEffect();
        wall.ShowCanOptEffect();
        game.Until("frame and ring", () => Scenes.Find("Furniture_select") != null && Scenes.Find("_canOptEffect") != null);
        ScriptState.Current!.RunText($$"""
            local house, id = Mox.Manager.BuildingManager.Instance, {{wall.GetBuildingId()}}
            local wall = house:GetBuildingById(id)
            assert(wall.Name == tostring(id) and wall:CanWork() and not wall:NeedRepair())
            assert(house:GetBuildingCountByType(3) == 1 and house:GetBuildingLevelUpNeedItemsCount(id) == 1)
            local item, count = house:GetBuildingLevelUpNeedItemByIndex(id, 1)
            assert(item == 1002 and count == 4)
            assert(house:GetBuildingLevelUpNeedItemByIndex(id, 0) == 0)
            assert(Mox.Build.BuildingBase.New():GetHpMax() == 1)
            """);
    }

    [Fact]
    public void Scripts_are_told_which_bars_are_for_the_house_and_a_plan_never_needs_repairs()
    {
        const int Bed = 4105;
        ScriptState.Current!.RunText("""
            local plates = require 'Mox/GUI/Hud/ThingPlates'
            plates.heard = {}
            function plates.AddBuildingHpHud(thing, isOfHouse) plates.heard[thing:GetItemId()] = isOfHouse end
            """);
        game.LogInAgain();
        var heard = (ScriptTable)Driver.Lua("require('Mox/GUI/Hud/ThingPlates').heard")!;
        Assert.Equal((true, false), (heard[Wall], heard[Bed]));
        // The row of a plan may have the same number as that of a wall.
        Assert.Null(new BuildingBlueprint(new() { buildingId = 1, itemId = Wall }).GetRepairNeedItems());
    }

    [Theory]
    [InlineData(-1)] // where the player drags the door
    [InlineData(1)] // where the door belongs
    public void A_door_in_the_players_hand_stays_shut_wherever_the_hero_stands(float x)
    {
        var door = Assert.IsType<BuildingDoor>(House.GetBuildingByGrid(1, 1, BUILDING_SIDE.FRONT));
        Hero.Put(new Vector3(x, 0, -1.5f));
        game.Play(0.5);
        Held.Of(door).MoveTo(new Vector3(-1, 0, 0.2f));
        game.Play(0.5);
        Assert.True(Vector3.Distance(Hero.LocalPosition, door.GetBuildingGO()!.Transform.Position) < 3);
        Assert.False(door.IsOpen);
        door.CancelBuild();
        game.Play(0.1);
        Assert.Equal(x > 0, door.IsOpen);
    }

    [Fact]
    public void The_roof_lifts_when_somebody_comes_in_and_needs_its_walls()
    {
        game.Until("a roof", HasRoof);
        Hero.LocalPosition = new Vector3(1, 0, 3);
        game.Until("a look inside", () => !HasRoof());
        Hero.LocalPosition = new Vector3(1, 0, -3);
        game.Until("the roof again", HasRoof);
        House.SendRetrieveBuilding(House.GetPointSideBuildingId(2, 3, BUILDING_SIDE.RIGHT));
        game.Until("an open house", () => !HasRoof());
        game.UntilText("The roof needs a wall here");
        Assert.Equal(new Vector3(4, 0, 5), game.Find("Gap").Transform.Position);
        House.SendRetrieveBuilding(House.GetPointSideBuildingId(2, 2, BUILDING_SIDE.RIGHT));
        game.Until("the note to go while the house is being rebuilt", () => Scenes.Find("Gap") == null && Driver.Text("GapPlate") == null);

        static bool HasRoof() => Scenes.Find("Roof/Tiles") != null;
    }

    /// <summary>On a slow machine, the walls are checked only about once a second. He walks past several times, so that they sink at different moments.</summary>
    [Theory]
    [InlineData(-2.6f)] // beside the house, which hides him for a while
    [InlineData(1)] // out through the door
    public void The_roof_comes_down_only_when_all_walls_stand(float x)
    {
        const float Frame = 0.1f, Speed = 4;
        for (var walk = 0; walk < 9; walk++)
        {
            for (var z = 4f; z > -6; z -= Speed * Frame)
            {
                Hero.LocalPosition = new Vector3(x, 0, z);
                game.Frame(Frame);
                var lowest = FurnitureAndBuildingMgr.Instance._allFurnitureAndBuildings.Values.OfType<BuildingWall>().Min(wall => wall.GetBuildingGO()!.Transform.LocalScale.Y);
                Assert.False(lowest < 0.5f && Scenes.Find("Roof/Tiles") is { Transform.LocalPosition.Y: < 0.1f }, $"at {z}, a wall has sunk to {lowest}");
            }
            game.Until("the roof again", () => Scenes.Find("Roof/Tiles") is { Transform.LocalPosition.Y: 0 });
        }
    }

    [Fact]
    public void Every_piece_taken_back_from_the_first_house_can_be_set_up_again() =>
        Assert.All(game.Ask((_, me) => me.Account.Saved<server::Nerrin.Server.House>().Pieces), piece => Assert.True(Yard.IsFree(piece.x, piece.z, (BUILDING_SIDE)piece.side)));

    /// <summary>Each cell with a floor is a room of its own, and scenery stands at many edges.</summary>
    [Fact]
    public void No_wall_is_reported_missing_where_scenery_leaves_no_room_for_one()
    {
        var (least, most) = (BuildingUtils.GetMinGrid(), BuildingUtils.GetMaxGrid());
        List<PlayerBuilding> pieces = [];
        HashSet<(int, int)> built = [];
        foreach (var (x, z) in new Block(least, least, most, most).Cells().Where(cell => Yard.IsFree(cell.X, cell.Z, BUILDING_SIDE.BOTTOM)))
        {
            Build(Floor, x, z, BUILDING_SIDE.BOTTOM);
            built.Add((x, z));
            foreach (var side in BuildingSides.Edges.Where(side => Yard.IsFree(x, z, side) && !built.Contains((x + side.StepX(), z + side.StepZ())))) Build(Wall, x, z, side);
        }
        House.SyncBuildingList(pieces);
        House.ShowAllBuilding();
        game.Play(1);
        Assert.Null(Scenes.Find("Gap"));

        void Build(int item, int x, int z, BUILDING_SIDE side) =>
            pieces.Add(new() { buildingId = 1000 + pieces.Count, unitId = 3000001000 + pieces.Count, itemId = item, level = 1, x = x, z = z, side = (int)side, hp = -1 });
    }

    [Fact]
    public void Ruined_walls_say_that_the_roof_is_gone_until_one_offer_repairs_them_all()
    {
        game.OnServer((world, me) =>
        {
            world.Get<server::Nerrin.Server.Bags>().Give(me, server::Nerrin.Server.Goods.Of(1001, 20));
            foreach (var wall in me.Account.Saved<server::Nerrin.Server.House>().Pieces.Where(piece => piece.itemId is Wall or Fence).ToArray())
            {
                world.Announce(new server::Nerrin.Server.StructureHit(me, wall.unitId, Damage: 1000));
                me.Send(ServerPushId.BUILDING_INFO, wall);
            }
        });
        game.UntilText("The roof needs a wall here");
        game.Click("RepairPlate/Back");
        game.UntilText("12 things here are damaged. Repair them all for 19 wood?");
        game.Click("MessageBox/Window/Yes");
        game.Until("the house to be whole", () => FurnitureAndBuildingMgr.Instance.HarmedCount == 0 && Scenes.Find("Gap") == null && Scenes.Find("Roof/Tiles") != null);
        Assert.Equal(1, Mox.Game.PlayerItemManager.Instance.GetItem(1001)!.m_ItemTotalCount);
    }

    [Theory]
    [InlineData(1, "Repair it for")]
    [InlineData(3, "3 things here are damaged")]
    public void The_player_is_told_if_a_friend_repairs_something_while_he_reads_the_offer(int harmed, string offer)
    {
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(1001, 20)));
        var fence = Set(hp: 0);
        game.Until("the damage", () => FurnitureAndBuildingMgr.Instance.HarmedCount == harmed);
        GatherMgr.Instance.UseFromAfar(fence);
        game.UntilText(offer);
        Set(hp: -1);
        game.Until("the repair", () => FurnitureAndBuildingMgr.Instance.HarmedCount == 0);
        game.Play(0.6);
        game.Press(Key.E);
        game.UntilText("Already repaired");

        long Set(int hp) => game.Ask((_, me) =>
        {
            var fences = me.Account.Saved<server::Nerrin.Server.House>().Pieces.Where(piece => piece.itemId == Fence).Take(harmed).ToArray();
            foreach (var piece in fences)
            {
                piece.hp = hp;
                me.Send(ServerPushId.BUILDING_INFO, piece);
            }
            return fences[0].unitId;
        });
    }

    [Fact]
    public void A_hut_built_by_the_player_has_a_roof_while_it_is_closed()
    {
        const int FirstId = 900;
        (int X, BUILDING_SIDE Side)[] edges =
        [
            (3, BUILDING_SIDE.LEFT), (3, BUILDING_SIDE.FRONT), (4, BUILDING_SIDE.FRONT), (3, BUILDING_SIDE.BACK), (4, BUILDING_SIDE.BACK), (4, BUILDING_SIDE.RIGHT),
        ];
        game.Play(0.5);
        Assert.Null(Straw()); // the first house has its tiles
        House.SyncBuildingList([.. Enumerable.Range(0, edges.Length).Select(wall => Piece(wall, hp: -1))]);
        House.ShowAllBuilding();
        game.Until("a roof", () => Straw() != null);
        Assert.Equal(new Vector3(6, 0, -11), Straw()!.Transform.Position);
        Hero.LocalPosition = new Vector3(7, 0, -11);
        game.Until("a look inside", () => Straw() == null);
        Hero.LocalPosition = new Vector3(1, 0, -3);
        game.Until("the roof again", () => Straw() != null);
        House.UpdateBuilding(Piece(2, hp: 0));
        game.Until("an open hut", () => Straw() == null);
        House.UpdateBuilding(Piece(2, hp: -1));
        game.Until("the roof after the repair", () => Straw() != null);

        static SceneObject? Straw() => Scenes.Find("Straw");
        PlayerBuilding Piece(int wall, int hp) => new()
        {
            buildingId = FirstId + wall, unitId = FirstId + wall, itemId = Wall, level = 1, x = edges[wall].X, z = -5, side = (int)edges[wall].Side, hp = hp,
        };
    }

    [Fact]
    public void An_L_shaped_room_is_covered_completely()
    {
        (int X, int Z, BUILDING_SIDE Side)[] edges =
        [
            (3, -5, BUILDING_SIDE.LEFT), (3, -5, BUILDING_SIDE.FRONT), (4, -5, BUILDING_SIDE.FRONT), (4, -5, BUILDING_SIDE.RIGHT), (4, -5, BUILDING_SIDE.BACK),
            (3, -4, BUILDING_SIDE.RIGHT), (3, -4, BUILDING_SIDE.BACK), (3, -4, BUILDING_SIDE.LEFT),
        ];
        game.Play(0.5);
        House.SyncBuildingList([.. edges.Select((edge, i) => new PlayerBuilding
        {
            buildingId = 900 + i, unitId = 900 + i, itemId = Wall, level = 1, x = edge.X, z = edge.Z, side = (int)edge.Side, hp = -1,
        })]);
        House.ShowAllBuilding();
        game.Until("two roofs", () => Scenes.FindAll<Roof>().Count(roof => roof.Model!.ActiveInHierarchy && roof.Model.Name == "Straw") == 2);
        // Standing in one part shows the whole room.
        Hero.LocalPosition = new Vector3(5, 0, -7);
        game.Until("a look inside", () => Scenes.Find("Straw") == null);
    }

    [Fact]
    public void In_a_small_hut_the_near_wall_sinks_and_the_far_one_stays()
    {
        House.SyncBuildingList([.. Enumerable.Range((int)BUILDING_SIDE.FRONT, 4).Select(side => new PlayerBuilding
        {
            buildingId = 900 + side, unitId = 900 + side, itemId = Wall, level = 1, x = 5, z = -4, side = side, hp = -1,
        })]);
        House.ShowAllBuilding();
        Hero.LocalPosition = new Vector3(9, 0, -9);
        game.Until("a look inside", () => Height(BUILDING_SIDE.FRONT) < 0.2f);
        game.Play(1);
        Assert.Equal(1, Height(BUILDING_SIDE.BACK));

        static float Height(BUILDING_SIDE side) => House.GetBuildingByGrid(5, -4, side)?.GetBuildingGO()?.Transform.LocalScale.Y ?? 1;
    }

    [Fact]
    public void An_empty_shed_keeps_its_roof_and_walls_when_the_hero_passes_even_with_a_bush_behind_it()
    {
        (int X, BUILDING_SIDE Side)[] edges =
        [
            (3, BUILDING_SIDE.LEFT), (5, BUILDING_SIDE.RIGHT), .. Enumerable.Range(3, 3).SelectMany(x => new[] { (x, BUILDING_SIDE.FRONT), (x, BUILDING_SIDE.BACK) }),
        ];
        House.SyncBuildingList([.. edges.Select((edge, i) => new PlayerBuilding
        {
            buildingId = 900 + i, unitId = 900 + i, itemId = Wall, level = 1, x = edge.X, z = -5, side = (int)edge.Side, hp = -1,
        })]);
        House.ShowAllBuilding();
        foreach (var (x, z) in new[] { (4.8f, -12.8f), (3, -12), (2, -7) })
        {
            Hero.LocalPosition = new Vector3(x, 0, z);
            game.Play(1.5);
            var low = edges.Where(edge => House.GetBuildingByGrid(edge.X, -5, edge.Side)!.GetBuildingGO()!.Transform.LocalScale.Y < 1);
            Assert.True(!low.Any() && Scenes.Find("Straw") != null, $"from {x}, {z}: {string.Join(", ", low)} sank, roof: {Scenes.Find("Straw") != null}");
        }
        // The hero is visible behind it.
        Hero.LocalPosition = new Vector3(7, 0, -9.2f);
        game.Until("a lifted roof", () => Scenes.Find("Straw") == null);
    }

    [Fact]
    public void In_a_hut_with_a_wall_missing_the_player_can_see_his_chest()
    {
        const int Chest = 4101;
        (int X, BUILDING_SIDE Side)[] pieces =
        [
            .. from x in Enumerable.Range(3, 3) from side in new[] { BUILDING_SIDE.BOTTOM, BUILDING_SIDE.FRONT, BUILDING_SIDE.BACK } select (x, side), (3, BUILDING_SIDE.LEFT),
        ];
        game.Restart();
        var house = pieces.Select((piece, i) => $$"""
            { "buildingId": {{900 + i}}, "unitId": {{5000000900 + i}}, "itemId": {{(piece.Side == BUILDING_SIDE.BOTTOM ? Floor : Wall)}}, "level": 1, "x": {{piece.X}}, "z": -5, "side": {{(int)piece.Side}}, "hp": -1 }
            """);
        game.Prepare($$"""
            { "X": 9, "Z": -11, "Saved": { "House": { "Pieces": [ {{string.Join(", ", house)}} ],
              "Furniture": [ { "furnitureId": 7, "unitId": 5000000007, "itemId": {{Chest}}, "x": 3, "z": -5, "hp": -1 } ] } } }
            """);
        game.WalkIn();
        game.Until("a look at the chest", () => House.GetBuildingByGrid(3, -5, BUILDING_SIDE.FRONT)?.GetBuildingGO()?.Transform.LocalScale.Y < 0.2f);
    }

    [Theory]
    [InlineData("well", 0.85f)]
    [InlineData("woodpile", 0.45f)]
    public void Scenery_stops_the_hero_even_after_a_journey(string name, float reach)
    {
        game.TravelTo(23000104);
        game.TravelTo(RaidConfig.Home);
        var thing = Scenes.Find(name)!.Transform.Position;
        Hero.LocalPosition = thing + new Vector3(1.5f, 0, 0);
        Walk(Hero, thing.X, thing.Z);
        Assert.Equal(reach + Hero.BodyRadius, Vector3.Distance(thing, Hero.LocalPosition), 0.05f);
    }

    [Fact]
    public void Pieces_can_be_moved_taken_back_and_set_up_again_as_the_server_allows()
    {
        var fence = House.GetBuildingByGrid(-2, 1, BUILDING_SIDE.FRONT)!;
        var (id, fences) = (fence.GetBuildingId(), House.GetBuildingCount(Fence));

        fence.SetPosition(-5, 5, BUILDING_SIDE.BACK);
        fence.CheckSave();
        game.Until("the move", () => House.GetPointSideBuildingId(-5, 6, BUILDING_SIDE.FRONT) == id);
        Assert.True(House.IsPointSideEmpty(-2, 1, BUILDING_SIDE.FRONT));

        // Past the client's own checks: onto a wall.
        fence.SetPosition(0, 1, BUILDING_SIDE.FRONT);
        fence.ChangeDataForServer();
        House.SendPlaceBuilding(fence.GetBuildingData);
        game.Until("the refusal", () => fence.GetBuildingData.x == -5);
        game.UntilFault("Error Code: 1005");
        Assert.Equal(new Vector3(-11, 0, 10), fence.GetBuildingGO()!.Transform.Position);

        House.SendRetrieveBuilding(id);
        game.Until("the piece to be taken back", () => House.GetBuildingById(id) == null);
        Assert.Null(FurnitureAndBuildingMgr.Instance.GetBuilding(fence.GetGlobalId()));
        var again = new BuildingFence(new PlayerBuilding { itemId = Fence, hp = -1, x = 5, z = -4, side = 1 });
        again.DoBuild();
        // Dropped once more before the answer: that must not ask again.
        again.DoBuild();
        game.Until("the piece to be built", () => !again.IsNew);
        Assert.Equal(fences, House.GetBuildingCount(Fence));
        Assert.Same(again, House.GetBuildingByGrid(5, -5, BUILDING_SIDE.BACK));

        // The bag is empty now.
        new BuildingFence(new PlayerBuilding { itemId = Fence, hp = -1, x = 6, z = -4, side = 1 }).DoBuild();
        game.UntilFault("Error Code: 1101");
        Assert.Equal(fences, House.GetBuildingCount(Fence));
    }

    [Fact]
    public void A_ruined_wall_can_be_walked_over_until_it_is_repaired()
    {
        var wall = House.GetBuildingByGrid(0, 1, BUILDING_SIDE.FRONT)!;
        foreach (var (hp, state) in new[] { (200, 1), (101, 2), (100, 3), (-5, 3), (0, 4), (-1, 1) })
            Assert.Equal((BUILDING_STATE)state, wall.GetBuildingStateByHp(hp));

        Hurt(60);
        Assert.Equal(2, Assert.Single(wall.GetRepairNeedItems()!).Value);
        Assert.Equal(2, GatherMgr.Instance.GetEntityTypeById(wall.GetGlobalId()));
        Hurt(0);
        game.Until("the wall to fall into ruin", () => wall.GetBuildingGO()?.GetComponentInChildren<BoxCollider>()?.Size.Y < 1);
        Hero.LocalPosition = new Vector3(-1, 0, -3);
        Walk(Hero, -1, 3);
        Assert.Equal(3, Hero.LocalPosition.Z, 1);
        Hurt(-1);
        Assert.Null(wall.GetRepairNeedItems());
        Assert.Equal(0, GatherMgr.Instance.GetEntityTypeById(wall.GetGlobalId()));
        Walk(Hero, -1, -3);
        Assert.Equal(0.15f + Hero.BodyRadius, Hero.LocalPosition.Z, 2);
        Assert.Empty(game.TakeFaults());

        void Hurt(int hp) => House.UpdateBuilding(new PlayerBuilding
        {
            buildingId = wall.GetBuildingId(), unitId = wall.GetGlobalId(), itemId = Wall, level = 1, x = 0, z = 1, side = 1, hp = hp,
        });
    }

    [Fact]
    public void Beyond_the_edge_of_the_yard_the_hero_leaves_for_the_world()
    {
        Walk(Hero, 1, -21);
        Assert.Equal(RaidConfig.Home, Data.CurrentRaidId);
        Walk(Hero, 1, -22.9f);
        game.Until("the journey", () => Data.CurrentRaidId == RaidConfig.World);
    }

    [Fact]
    public void A_line_marks_the_edge_of_a_field_when_the_hero_comes_near()
    {
        game.TravelTo(DryCreek);
        var gather = GatherMgr.Instance;
        var lastQuiet = gather.GetFieldLengthHalf() - (float)GameConfig.GridLength;
        game.Until("a line", () => Data.HomeLineLayer.Transform.ChildCount > 0);
        foreach (var (x, shows) in new[] { (lastQuiet, false), (lastQuiet + 0.1f, true), (gather.GetFieldEdgeHalf(), true), (0, false) })
        {
            gather.OnPlayerMove(new Vector3(-x, 0, 0));
            Assert.Equal(shows, Data.HomeLineLayer.ActiveSelf);
        }
        Assert.True(GuiMgr.Instance.uiTrans!.Object.ActiveSelf); // the edge itself is inside
        gather.OnPlayerMove(new Vector3(0, 0, gather.GetFieldEdgeHalf() + 0.1f));
        game.Until("the journey", () => Data.CurrentRaidId == RaidConfig.World);
    }

    [Fact]
    public void A_refused_journey_gives_the_interface_back()
    {
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.FRONT);
        RaidManager.Instance.AskEnterRaid(1);
        game.Until("the interface", () => GuiMgr.Instance.uiTrans!.Object.ActiveSelf);
        game.UntilFault("Error Code: 1902");
    }

    [Fact]
    public void A_player_who_has_no_floor_yet_is_asked_before_he_leaves()
    {
        GameConfig.OutSideRequirement = [];
        Hero.LocalPosition = new Vector3(1, 0, -20);
        Walk(Hero, 1, -22.9f);
        game.Until("the question", () => Scenes.Find("Question/Window/Yes") != null);
        Assert.Equal(RaidConfig.Home, Data.CurrentRaidId);
        WidgetEvents.Execute(Scenes.Find("Question/Window/Yes")!, "OnClick");
        game.Until("the journey", () => Data.CurrentRaidId == RaidConfig.World);
    }

    [Fact]
    public async Task A_visitor_finds_what_the_owner_has_built_and_a_door_that_keeps_him_out()
    {
        using (var owner = await Peer.Enter(game.Server.Port, 50))
        {
            await owner.Send(ClientRequestId.BUILDING_RETRIEVE, new IntInfo { value = House.GetPointSideBuildingId(-2, 1, BUILDING_SIDE.FRONT) });
            await owner.Expect<IntInfo>(ClientRequestId.BUILDING_RETRIEVE);
        }
        game.LogInAgain();
        game.TravelTo(RaidConfig.neighbor1);
        Assert.True(House.IsPointSideEmpty(-2, 1, BUILDING_SIDE.FRONT));
        Assert.False(House.IsPointSideEmpty(-2, 1, BUILDING_SIDE.LEFT));
        Walk(Hero, 1, -2);
        Walk(Hero, 1, 2);
        Assert.Equal(-0.15f - Hero.BodyRadius, Hero.LocalPosition.Z, 2);
        Assert.False(((BuildingDoor)House.GetBuildingByGrid(1, 1, BUILDING_SIDE.FRONT)!).IsOpen);
    }

    [Fact]
    public async Task A_guest_steps_aside_where_his_host_sets_up_a_fence()
    {
        using var owner = await Peer.Enter(game.Server.Port, 50);
        game.LogInAgain();
        game.TravelTo(RaidConfig.neighbor1);
        game.StandAt(new Vector3(10, 0, -9));
        game.OnServer((world, _) => world.Get<Bags>().Give(world.Find(50)!, Goods.Of(1001, 9)));
        await owner.Send(ClientRequestId.BUILDING_PLACE, new PlaceBuildingReq { itemId = Fence, x = 5, z = -4, side = (int)BUILDING_SIDE.RIGHT });
        game.Until("the fence", () => !House.IsPointSideEmpty(5, -4, BUILDING_SIDE.RIGHT));
        game.Play(1);
        Assert.NotInRange(Hero.LocalPosition.X, 9.75f, 10.25f);
        Assert.Equal(Hero.LocalPosition.X, game.Ask((_, me) => me.Position.X), 1);
    }

    [Fact]
    public void Each_kind_of_piece_can_stand_only_where_it_belongs()
    {
        Mox.Build.Building New(int item) => item switch
        {
            Floor => new BuildingFloor(new PlayerBuilding { itemId = item, hp = -1 }),
            Wall => new BuildingWall(new PlayerBuilding { itemId = item, hp = -1 }),
            _ => new BuildingFence(new PlayerBuilding { itemId = item, hp = -1 }),
        };
        foreach (var (item, x, z, side, fits) in new[]
        {
            (Floor, 1, 2, 0, false), (Floor, 1, 0, 0, true), (Floor, 11, 0, 0, false),
            (Floor, -1, 0, 0, false), // the motorbike's place
            (Wall, 1, 2, 2, true), (Wall, 1, 1, 1, false), (Wall, 1, 0, 3, false), (Wall, 3, 2, 4, false), (Wall, 3, 2, 2, false),
            (Fence, 3, 2, 2, false), (Fence, 5, -4, 2, true), (Fence, 4, -4, 4, true), (Fence, 12, 0, 4, false),
        })
            Assert.True(fits == New(item).CheckCanPlace(x, z, (BUILDING_SIDE)side), $"{item} at {x}, {z}, side {side}");
        var floor = House.GetBuildingByGrid(1, 2, BUILDING_SIDE.BOTTOM)!;
        Assert.False(floor.CheckCanPlace(-4, -4, BUILDING_SIDE.BOTTOM)); // the rug lies on it
        FurnitureMgr.Instance.RemoveFromMap();
        Assert.True(floor.CheckCanPlace(-4, -4, BUILDING_SIDE.BOTTOM));
        Assert.False(House.GetBuildingByGrid(0, 1, BUILDING_SIDE.BOTTOM)!.CheckCanPlace(-4, -4, BUILDING_SIDE.BOTTOM));
    }
}
