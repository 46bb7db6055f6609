extern alias server;
using Jq.ConfigGen;
using Mox.Build;
using Mox.Engine;
using Nerrin.Client.Tests.Gathering;
using request;
using server::Nerrin.Server;
using static Mox.Network.ClientRequestId;

namespace Nerrin.Client.Tests.Social;

/// <summary>The player visits somebody who is at home.</summary>
public sealed class VisitTests : SocialGame
{
    const int Friend = 50, Floor = 40001, Wall = 40011, Fence = 40031, Shower = 4106, Shed = 40701;

    static Dictionary<long, BuildingBase> Placed => FurnitureAndBuildingMgr.Instance._allFurnitureAndBuildings;

    static void TakeBack(Net.Peer host, int piece) => host.Send(BUILDING_RETRIEVE, new common.IntInfo { value = piece }).GetAwaiter().GetResult();

    [Fact]
    public void When_a_friend_builds_only_that_changes_and_the_guest_still_walks_to_what_he_has_clicked_to_repair()
    {
        var host = Other(Friend);
        var (fence, shower, plan) = game.Ask((world, me) =>
        {
            world.Get<Bags>().Give(me, Goods.Of(Wood, 20));
            var friend = world.Find(Friend)!;
            world.Get<Bags>().Give(friend, Goods.Of(Wood, 60));
            var fence = friend.Account.Saved<House>().Pieces.Last(piece => piece.itemId == Fence);
            fence.hp = 0;
            var plan = friend.Account.Saved<Plans>().Owned.Find(plan => plan.itemId == Shed)!;
            return (fence.unitId, Furnishings.SetUp(friend.Account, new() { itemId = Shower, x = 7, z = -9 }), plan.bluePrintsId);
        });
        game.TravelTo(RaidConfig.neighbor1);
        game.StandAt(new(9, 0, -6));
        var before = Placed.ToDictionary(thing => thing.Key, thing => (thing.Value, thing.Value.GetBuildingGO()));
        Assert.All(before.Values, thing => Assert.NotNull(thing.Item2));

        GatherMgr.Instance.UseFromAfar(fence);
        int Added() => Placed.Count - before.Count;
        void Changes<T>(Mox.Network.ClientRequestId command, T request, int added)
        {
            Send(host, command, request);
            for (var i = 0; i < 10; i++)
            {
                game.Frame();
                Assert.All(before, old => Assert.Equal(old.Value, (Placed[old.Key], Placed[old.Key].GetBuildingGO())));
                Assert.IsType<Errand>(Mox.Engine.Doing.Now);
            }
            Assert.Equal(added, Added());
        }
        Changes(BUILDING_PLACE, new PlaceBuildingReq { itemId = Floor, x = 4, z = -5 }, 1);
        Changes(BUILDING_PLACE, new PlaceBuildingReq { itemId = Wall, x = 4, z = -5, side = (int)BUILDING_SIDE.LEFT }, 2);
        Changes(FURNITURE_PLACE, new PlaceFurnitureReq { furnitureId = shower.furnitureId, x = 7, z = -8, rotation = 90 }, 2);
        Assert.Equal(90, Placed[shower.unitId].GetBuildingGO()!.Transform.LocalEulerAngles.Y, 1);
        var (floorId, wallId) = game.Ask((world, _) => world.Find(Friend)!.Account.Saved<House>().Pieces[^2..] is [var floor, var wall] ? (floor.buildingId, wall.buildingId) : default);
        Changes(BUILDING_PLACE, new PlaceBuildingReq { buildingId = wallId, x = 4, z = -5, side = (int)BUILDING_SIDE.BACK }, 2);
        Assert.Equal((0, wallId), (BuildingManager.Instance.GetPointSideBuildingId(4, -5, BUILDING_SIDE.LEFT), BuildingManager.Instance.GetPointSideBuildingId(4, -5, BUILDING_SIDE.BACK)));
        // The wall's number goes to the next piece.
        TakeBack(host, wallId);
        Changes(BUILDING_PLACE, new PlaceBuildingReq { itemId = Floor, x = 5, z = -5 }, 2);
        Assert.IsType<BuildingFloor>(BuildingManager.Instance.GetBuildingById(wallId));
        foreach (var id in new[] { floorId, wallId }) Changes(BUILDING_RETRIEVE, new common.IntInfo { value = id }, id == floorId ? 1 : 0);
        Changes(BULE_PRINTS_BUILDING_PLACE, new PlaceBluePrintsBuildingReq { itemId = plan, x = 3, z = -5 }, 1);
        Changes(BULE_PRINTS_BUILDING_RETRIEVE, new common.IntInfo { value = BuildingBlueprintMgr.Instance.GetCurBuildBlueprint()!.GetBuildingId() }, 0);
        game.UntilText("Repair it for");
    }

    /// <summary>The number of the removed piece goes to the next one.</summary>
    [Fact]
    public void A_piece_the_host_removes_is_gone_even_if_another_guest_builds_at_the_same_moment()
    {
        const int Helper = 51;
        var (host, helper) = (Other(Friend), Other(Helper));
        var last = game.Ask((world, _) =>
        {
            var friend = world.Find(Friend)!.Account;
            friend.Saved<Plans>().LaidOut.Add(new() { buildingId = 1, unitId = UnitIds.OfDrawing(1), itemId = Shed, x = 3, z = -5 });
            return Buildings.SetUp(friend, Floor, 8, -9, 0).buildingId;
        });
        game.TravelTo(RaidConfig.neighbor1);
        var raid = game.Ask((world, _) =>
        {
            var guest = world.Find(Helper)!;
            world.Get<Bags>().Give(guest, Goods.Of(Wood, 20));
            var home = world.Rules.Raids.First(raid => world.Get<Neighbors>().Owner(guest.Account, raid) == Friend);
            world.Get<Places>().Enter(guest, home);
            return home.Id;
        });
        Send(helper, SCENE_READY, new map.C2S_ready { raidId = raid });
        TakeBack(host, last);
        // The host comes first. Without this, the server might hear the helper before him.
        game.Lockstep.Settle();
        Send(helper, LOCAL_HELP_BUILD, new common.IntInfo { value = 1 });
        game.Play(1);
        Assert.Equal((0, 3), (BuildingManager.Instance.GetPointSideBuildingId(8, -9, BUILDING_SIDE.BOTTOM), BuildingManager.Instance.GetBuildingById(last)!.GetBuildingData.x));
    }

    [Fact]
    public void On_a_server_that_lets_no_guest_help_only_the_owner_can_touch_ruins_and_plans()
    {
        Other(Friend);
        game.OnServer((world, me) =>
        {
            world.Get<Bags>().Give(me, Goods.Of(Wood, 20));
            var friend = world.Find(Friend)!.Account;
            Furnishings.SetUp(friend, new() { itemId = Shower, x = 7, z = -9 }).hp = 0;
            friend.Saved<Plans>().LaidOut.Add(new() { buildingId = 1, unitId = UnitIds.OfDrawing(1), itemId = Shed, x = 3, z = -5 });
        });
        game.Server.IsPlain = true;
        game.LogInAgain();
        Assert.Null(Scenes.Find("RankingsButton"));
        game.TravelTo(RaidConfig.neighbor1);
        var (plan, ruin) = (Placed.Values.OfType<BuildingBlueprint>().Single(), Placed.Values.OfType<Furniture>().Single(thing => thing.GetItemId() == Shower));
        game.Click("MessageBox/Yes");
        foreach (var answer in new Action[]
        {
            () => PressBeside(ruin),
            () => game.Click("RepairPlate/Back"),
            () => PressBeside(plan),
            () => game.Click(plan.PlaceNear(default)),
        })
        {
            game.Play(4);
            answer();
            game.UntilText("This belongs to Survivor 50", seconds: 1);
        }

        void PressBeside(BuildingBase thing)
        {
            game.WalkTo(thing.GetBuildingGO()!, 1.5f);
            game.Play(0.6);
            game.Press(Key.E);
        }
    }

    [Fact]
    public void A_friends_home_carries_his_current_name_and_changes_with_it()
    {
        var host = Other(Friend);
        game.TravelTo(RaidConfig.neighbor1);
        game.OnServer((world, _) => world.Get<Places>().SendToMap(world.Find(Friend)!));
        Rename("Jan");
        game.OnServer((world, _) => world.Get<Places>().Enter(world.Find(Friend)!, world.Rules.Home));
        Send(host, SCENE_READY, new map.C2S_ready { raidId = (int)RaidConfig.Home });
        ExpectOwner("Jan");
        Rename("Jon");
        ExpectOwner("Jon");

        void Rename(string name) => Send(host, CHANGE_USER_NAME, new BuildingReq { stringParam = new() { param = name } });

        void ExpectOwner(string name)
        {
            game.Until(name, () => GameDataMgr.Instance.GetPlayerUnit((ulong)Friend)?.ClientData.Name == name);
            GatherMgr.TellOwner();
            game.UntilText($"This belongs to {name}.", seconds: 1);
        }
    }

    [Fact]
    public void A_friends_grass_regrows_while_the_guest_watches()
    {
        var host = Other(Friend);
        Send(host, SCENE_READY, new map.C2S_ready { raidId = (int)RaidConfig.Home });
        var patches = game.Ask((world, _) =>
        {
            var (spots, home) = (world.Get<Spots>(), world.Find(Friend)!.Place);
            var cut = spots.Of(home).Where(spot => spot.Grass != 0).ToList();
            cut.ForEach(spot => spots.Keep(home, spot, hp: 0));
            return cut.Count;
        });
        game.TravelTo(RaidConfig.neighbor1);
        Assert.Empty(CutGrassMgr.Instance.Uncut);
        game.Skip(130);
        game.Until("new grass", () => CutGrassMgr.Instance.Uncut.Count() == patches, 3);
    }

    [Fact]
    public void Auto_and_a_click_say_who_owns_everything_and_a_stray_dog_does_not_count_as_a_thing()
    {
        var host = Other(Friend);
        Send(host, SCENE_READY, new map.C2S_ready { raidId = (int)RaidConfig.Home });
        game.TravelTo(RaidConfig.neighbor1);
        game.OnServer((world, _) => world.Get<server::Nerrin.Server.Pets>().NoteStray(world.Find(Friend)!, isThere: true));
        game.Until("the stray", () => GameDataMgr.Instance.GetPlayerPet(Friend) is { CanUseRes: true });
        GameDataMgr.Instance.GetPlayerPet(Friend)!.OnHit();
        game.UntilText("This dog only listens to Survivor 50");
        var grass = CutGrassMgr.Instance.Uncut.First().Position;
        game.StandAt(grass - Vector3.UnitZ * 3);
        game.Play(0.2);
        game.Click(grass + Vector3.UnitY * 0.2f);
        game.UntilText("This belongs to Survivor 50", seconds: 1);
        game.Press(Key.T);
        game.UntilText("This all belongs to Survivor 50", "Auto");
        // The text lies over the names of things, so it goes once the player has read it.
        game.Play(9);
        Assert.DoesNotContain("belongs", Driving.Driver.Text("Hud/Auto"));
        Assert.Contains("Idle", Driving.Driver.Text("Hud/Auto"));
    }

    [Fact]
    public void Doors_open_for_a_guest_while_his_friend_is_at_home_and_he_can_always_leave()
    {
        void Click(float z)
        {
            game.StandAt(new(1, 0, z));
            game.Play(1);
            game.Click(new System.Numerics.Vector3(1, z < 0 ? 1 : 0.1f, 0));
        }
        bool IsInside() => Mox.Build.Room.ClosesIn(Driving.Driver.Hero.LocalPosition);

        Other(Friend).Dispose();
        // A terrace in front of the door doesn't count as the inside.
        game.OnServer((world, _) => Buildings.SetUp(world.FindAccount(Friend)!, Floor, 1, 0, 0));
        game.TravelTo(RaidConfig.neighbor1);
        var door = Assert.IsType<BuildingDoor>(BuildingManager.Instance.GetBuildingByGrid(1, 1, BUILDING_SIDE.FRONT));
        Click(-3);
        game.UntilText("This belongs to", seconds: 1);
        var host = Other(Friend);
        game.Until("the host", () => BuildingManager.IsOwnerHere);
        foreach (var x in (float[])[9, 8]) Send(host, SCENE_MOVE_END, new map.MoveActionEnd { x = x, z = -9 });
        Click(-3);
        game.Until("the inside", () => IsInside() && !Driving.Driver.Hero.State.IsMove);
        // The notice says how to leave this place.
        game.Click("MessageBox/Yes");

        host.Dispose();
        game.Until("the host's leaving", () => !BuildingManager.IsOwnerHere);
        Click(3);
        var last = Driving.Driver.Hero.LocalPosition;
        game.Until("the yard", () =>
        {
            Assert.InRange(System.Numerics.Vector3.Distance(last, Driving.Driver.Hero.LocalPosition), 0, 0.3f);
            last = Driving.Driver.Hero.LocalPosition;
            return last.Z < -0.3f && !Driving.Driver.Hero.State.IsMove;
        });
        game.Hold(Key.W, 2);
        Assert.False(IsInside() || door.IsOpen);

        // The door also reacts while the hero stands still.
        game.StandAt(new(1, 0, -1));
        using var again = Other(Friend);
        game.Until("the open door", () => door.IsOpen);
        again.Dispose();
        game.Until("the shut door", () => !door.IsOpen);
    }

    /// <summary>Friends who meet at somebody's home while he is away have nothing to defend there.</summary>
    [Fact]
    public void The_guides_goal_only_waits_for_the_waves_while_the_host_is_at_home()
    {
        const uint Together = 60005120;
        const int FirstJourney = 12700013, Guest = 51;
        var host = Other(Friend);
        game.OnServer((world, me) =>
        {
            me.Account.Saved<server::Nerrin.Server.Guide>().Step = FirstJourney;
            world.Get<server::Nerrin.Server.Quests>().Begin(me, Together);
        });
        Mox.Controller.GuideController.Instance.OnLogin(FirstJourney);
        game.TravelTo(RaidConfig.neighbor1);
        Receive(Guest);
        game.UntilText("First defend this home with your friend", "NoviceCollectionPanel");
        host.Dispose();
        game.UntilText("or walk down the path", "NoviceCollectionPanel");
        Assert.True(GameDataMgr.Instance.HasCompany);
    }

    [Fact]
    public void A_guest_can_leave_a_fenced_yard_through_its_gate_after_his_host_has_gone_but_not_return()
    {
        const int Gate = 40032;
        Other(Friend).Dispose();
        game.OnServer((world, _) =>
        {
            var friend = world.FindAccount(Friend)!;
            foreach (var side in BuildingSides.Edges) Buildings.SetUp(friend, side == BUILDING_SIDE.FRONT ? Gate : Fence, 5, -4, (int)side);
        });
        game.TravelTo(RaidConfig.neighbor1);
        game.Click("MessageBox/Yes");
        var gate = new System.Numerics.Vector3(9, 0.5f, -10);
        game.StandAt(new(9, 0, -9));
        game.Play(0.2);
        game.Click(gate);
        game.Until("the way out", () => Driving.Driver.Hero is { LocalPosition.Z: < -10.5f, State.IsMove: false });
        game.Click(gate);
        game.UntilText("This belongs to", seconds: 1);
    }

    [Fact]
    public void A_guest_can_leave_a_fenced_terrace_through_the_house_after_his_host_has_gone()
    {
        Other(Friend).Dispose();
        game.OnServer((world, _) =>
        {
            foreach (var side in (BUILDING_SIDE[])[BUILDING_SIDE.LEFT, BUILDING_SIDE.FRONT, BUILDING_SIDE.RIGHT]) Buildings.SetUp(world.FindAccount(Friend)!, Fence, 1, 0, (int)side);
        });
        game.TravelTo(RaidConfig.neighbor1);
        game.Click("MessageBox/Yes");
        game.StandAt(new(1, 0, -1));
        game.Hold(Key.W, 2);
        Assert.True(Mox.Build.Room.ClosesIn(Driving.Driver.Hero.LocalPosition));
    }

    [Fact]
    public void A_guests_own_stray_waits_at_home_for_him()
    {
        Other(Friend);
        game.OnServer((world, me) =>
        {
            me.Hero.level = (int)GameConfig.PetBtnUnlockLevel;
            world.Get<Heroes>().Tell(me);
        });
        game.TravelTo(RaidConfig.neighbor1);
        game.Play(1);
        Assert.Null(GameDataMgr.Instance.GetPlayerPet(GameDataMgr.Instance.myId));
        game.LogInAgain();
        game.Play(1);
        Assert.Equal((RaidConfig.neighbor1, null), (GameDataMgr.Instance.CurrentRaidId, GameDataMgr.Instance.GetPlayerPet(GameDataMgr.Instance.myId)));
        game.TravelTo(RaidConfig.Home);
        game.Until("the stray", () => GameDataMgr.Instance.GetPlayerPet(GameDataMgr.Instance.myId) is { CanUseRes: true });
    }
}
