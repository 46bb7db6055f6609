extern alias server;
using Jq.ConfigGen;
using Mox.Network;
using Nerrin.Client.Tests.Gathering;
using request;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Pets;

public sealed class RideTests : PlayedTests
{
    const uint DryCreek = 23000104, Hollow = 23000201, Garden = 23005201, Starting = 51945302;

    static PlayerUnit Me => Data.myPlayerUnit!;
    static VehicleManager Vehicles => VehicleManager.Instance;
    static BaseUnit? Bike => Data.GetPlayerUnit((ulong)Vehicles.GetVehicleByDBId(1)!.actorId);

    void Mount()
    {
        game.WalkIn();
        game.Until("a bike", () => Bike is { CanUseRes: true });
        Vehicles.SendUseOilMessage(1);
        Me.RideOnRequest(Bike!.Pid);
        game.Until("the hero to ride", () => Me.IsRideOn);
    }

    float Way(double seconds)
    {
        var from = Me.LocalPosition;
        game.Hold(Key.S, seconds);
        game.Play(0.5);
        return Vector3.Distance(from, Me.LocalPosition);
    }

    void Die() => game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));

    void Revive()
    {
        Data.SendData(new map.C2S_askRevive(), ClientRequestId.SCENE_ASK_REVIVE);
        game.UntilHome();
    }

    [Fact]
    public void The_hero_rides_until_the_tank_is_empty_and_leaves_the_motorbike_where_it_stopped()
    {
        Mount();
        Assert.Equal((25, 1, 10), (Vehicles.GetVehicleOilByDBId(1), Vehicles.GetBowlItemByDBId(1)!.m_ItemCount, Me.ClientData.Speed));
        Assert.True(Way(0.4) > 2);
        Assert.False(Me.userHeroData!.CheckShowOilLackTip());
        game.OnServer((_, me) => me.Account.Saved<Garage>().Vehicle.gasoline = 2);
        game.Play(9);
        Assert.Equal(2, (int)game.Account("Saved.Garage.Vehicle.gasoline")!);
        for (var i = 0; i < 200 && !Me.IsLackOilToMove(); i++) game.Hold(i % 2 == 0 ? Key.W : Key.S, 0.3);
        Assert.True(Me.userHeroData.CheckShowOilLackTip());
        Assert.Equal(0, Way(0.5), 0.01);

        var stopped = Me.LocalPosition;
        game.Press(Key.E);
        game.Until("the hero to get off", () => !Me.IsRideOn);
        Assert.Equal(SkillConfig.VehicleOff, Me.State.ActionStateData?.StateData.Id);
        Assert.True(Way(0.5) > 1);
        Assert.Equal(0, Vector3.Distance(stopped, Bike!.LocalPosition), 0.3);
    }

    void Board(bool isSlow = false)
    {
        game.WalkIn();
        game.Until("a bike", () => Bike is { CanUseRes: true });
        game.WalkTo(new Vector3(-1.4f, 0, -2.6f));
        game.WalkToVehicle();
        game.Press(Key.E);
        game.Click("Motor/Feed");
        game.Click("Motor/Ride");
        game.Until("the hero to get on", () => Me.IsRideOn);
        if (isSlow) game.Frame(1);
        game.Until("the hero to be seated", () => Bike!.PlayerObj.Parent == Me.PlayerObj);
    }

    [Fact]
    public void Once_mounted_the_motorbike_moves_with_the_hero_and_getting_off_undoes_that()
    {
        Board();
        var (bike, model) = (Bike!, Me.ModelBox!.Transform);
        Assert.Equal(Starting, bike.State.ActionStateData?.StateData.Id);
        Assert.Same(bike.ModelSlot!.MountPoint, model.Parent);
        game.WalkTo(new Vector3(2, 0, -4), 1);
        Assert.True(Way(0.4) > 2);
        foreach (var carried in new[] { bike.PlayerObj, model })
        {
            Assert.Equal(0, Vector3.Distance(Me.LocalPosition, carried.Position), 0.05);
            Assert.Equal(1, Vector3.Dot(Me.PlayerObj.Forward, carried.Forward), 0.01);
        }

        var place = bike.LocalPosition;
        Me.ModelBox.SetActive(false);
        game.Press(Key.E);
        game.Until("the hero to get off", () => !Me.IsRideOn);
        Assert.True(Way(0.5) > 1);
        Assert.Equal((Data.UnitLayer.Transform, Me.PlayerObj, true), (bike.PlayerObj.Parent, model.Parent, Me.ModelBox.ActiveSelf));
        Assert.Equal(0, Vector3.Distance(place, bike.LocalPosition), 0.05);
    }

    /// <summary>His model moves to the saddle within a third of a second. In a slow frame, he may be seated before it has arrived.</summary>
    [Fact]
    public void A_slow_frame_while_the_hero_gets_on_does_not_leave_his_model_beside_him()
    {
        Board(isSlow: true);
        game.Press(Key.E);
        game.Until("the hero to get off", () => !Me.IsRideOn);
        game.Play(1);
        Assert.Equal(Vector3.Zero, Me.ModelBox!.Transform.LocalPosition);
    }

    [Fact]
    public void The_motorbike_waits_outside_a_place_where_it_is_not_allowed()
    {
        Board();
        game.TravelTo(Garden);
        game.Play(0.5);
        Assert.Equal((false, null), (Me.IsRideOn, Bike));
        Assert.Equal(5.6f, Me.ClientData.Speed);
        game.TravelTo(DryCreek);
        game.Until("the hero to ride", () => Me.IsRideOn);
    }

    [Fact]
    public void The_hero_arrives_riding_in_other_places_and_after_a_restart_but_not_after_dying()
    {
        Mount();
        game.TravelTo(DryCreek);
        game.Until("the hero to ride at the creek", () => Me.IsRideOn && Me.StateMachine.HasState(UnitStateConfig.TwoDimRow.Mount));
        game.Restart();
        game.WalkIn();
        game.Until("the hero to ride again", () => Me.IsRideOn);
        Die();
        Assert.False(Me.IsRideOn);
        Revive();
        game.Until("the bike at home", () => Bike is { CanUseRes: true });
        Assert.Equal((false, 5.6f), (Me.IsRideOn, Me.ClientData.Speed));
    }

    [Theory]
    [InlineData(true, 25, true)]
    [InlineData(true, 1, false)]
    [InlineData(false, 25, true)]
    public void A_ride_across_the_map_needs_fuel_and_at_home_the_motorbike_is_always_available(bool isAlong, int fuel, bool setsOut)
    {
        Mount();
        if (!isAlong) Me.RideOffRequest();
        game.OnServer((_, me) => me.Account.Saved<Garage>().Vehicle.gasoline = fuel);
        Data.SendData(new EnterRaidReq { raidId = (int)RaidConfig.World }, ClientRequestId.SCENE_ENTER_RAID);
        game.UntilHome();
        Assert.Equal(isAlong, Vehicles.CanWorldShowMotor());
        var costs = WorldMapMgr.Instance.GetGotoRaidUseInfo($"CITY_TYPE_RAID_{DryCreek}");
        var (cost, seconds) = (costs[3], costs[4]);
        Data.SendData(new WorldMoveReq { toRaidId = (int)DryCreek, toRaidType = 3 }, ClientRequestId.SCENE_MOVE_TO_RAID);
        game.Play(0.2);
        if (!setsOut) game.UntilFault("Error Code: 1004");
        Assert.Equal((setsOut, isAlong || setsOut), (WorldMapMgr.Instance.GetWorldMoveTargetID() == DryCreek, Vehicles.CanWorldShowMotor()));
        Assert.Equal(setsOut ? fuel - cost : fuel, (int)game.Account("Saved.Garage.Vehicle.gasoline")!);
        if (setsOut) Assert.InRange(game.Ask((_, me) => me.Account.Saved<Journey>().March is { } march ? march.endTime - march.startTime : 0), seconds - 1, seconds + 1);
    }

    [Fact]
    public void After_the_first_outing_the_map_offers_the_motorbike_at_home_even_with_an_empty_tank()
    {
        void GoToMap()
        {
            Data.SendData(new EnterRaidReq { raidId = (int)RaidConfig.World }, ClientRequestId.SCENE_ENTER_RAID);
            game.UntilHome();
        }

        game.WalkIn();
        GoToMap();
        Assert.False(Vehicles.OffersRide);
        game.TravelTo(DryCreek);
        game.TravelTo(RaidConfig.Home);
        GoToMap();
        Assert.True(Vehicles.OffersRide);
    }

    [Fact]
    public void A_player_who_left_the_motorbike_at_home_has_none_for_the_way_back()
    {
        Mount();
        game.OnServer((_, me) => me.Account.Saved<Garage>().IsAlong = true); // as after an outing
        Me.RideOffRequest();
        game.TravelTo(DryCreek);
        Data.SendData(new EnterRaidReq { raidId = (int)RaidConfig.World }, ClientRequestId.SCENE_ENTER_RAID);
        game.UntilHome();
        Assert.Equal(0, Vehicles.VehicleForMarch);
        Data.SendData(new WorldMoveReq { toRaidId = (int)RaidConfig.Home, toRaidType = 3 }, ClientRequestId.SCENE_MOVE_TO_RAID);
        game.UntilFault("Error Code: 1004");
    }

    [Theory]
    [InlineData(60, 5)]
    [InlineData(1200, 0)]
    public void Things_lost_on_dying_can_be_recovered_in_time(int secondsAway, int wood)
    {
        game.Prepare("""{ "Saved": { "Bag": { "Items": "1001,5;1701,2" } } }""");
        game.WalkIn();
        game.TravelTo(Hollow);
        game.Click("MessageBox/Yes");
        Die();
        Revive();
        // A pillar of light marks the things where they lie. The sign at home has none, or the player would look for them there.
        var sign = GatherMgr.Instance.homePickBodyGather!;
        game.Until("the sign", () => sign._objTransform.Alive());
        Assert.All(sign._objTransform!.Object.GetComponentsInChildren<Renderer>(), part => Assert.InRange(part.Bounds.Max.Y, 0, 2));
        Assert.Equal("1701,2", game.Account("Saved.Bag.Items")!.ToString());

        game.Skip(secondsAway);
        game.Play(2);
        Assert.Equal(secondsAway < 600, GatherMgr.Instance.homePickBodyGather != null);
        game.TravelTo(Hollow);
        if (wood > 0)
        {
            // A hero who comes for them by motorbike gets off beside them.
            var things = GatherMgr.Instance.ResDicValues.Single(res => res.resource.configId == GatherConfig.Corpse);
            game.Until("the things", () => things._objTransform.Alive());
            var beside = things._objTransform!.Position + new Vector3(1, 0, 0);
            GatherMgr.Instance.AddSceneEntityTransform(9, Me.PlayerObj, Usable.Vehicle, 3);
            Me.LocalPosition = beside;
            GatherMgr.Instance.CheckOpt(beside);
            Assert.Equal(things.resource.globalId, GatherMgr.Instance.CurrentGatherId);
            GatherMgr.Instance.RemoveSceneEntityTransform(9);
            game.Search("Lost things");
            game.Click("Crate/TakeAll");
            game.Until("the ground to be bare", () => Scenes.Find("Crate") == null);
        }
        Assert.DoesNotContain(GatherMgr.Instance.ResDicValues, res => res.resource.configId == GatherConfig.Corpse);
        Assert.Equal(wood, game.Ask((world, me) => world.Get<Bags>().Count(me, 1001)));
        Assert.Equal(0, PickBodyMgr.Instance.GetPickBodyDataCount());
    }

    /// <summary>The way into the garden beside the house is only as wide as a walker.</summary>
    [Theory]
    [InlineData(0.5f)]
    [InlineData(2)]
    [InlineData(3.4f)]
    public void A_hero_who_gets_off_in_the_fenced_garden_can_walk_out(float z)
    {
        Mount();
        game.WalkTo(new Vector3(-3, 0, -1), 0.3f);
        game.WalkTo(new Vector3(-2.5f, 0, z), 0.3f);
        game.Press(Key.E);
        game.Until("the hero to get off", () => !Me.IsRideOn);
        game.Play(1);
        game.WalkTo(new Vector3(-2.5f, 0, -2), 0.5f);
    }

    [Fact]
    public void A_rider_who_dies_falls_from_the_saddle_without_a_jump()
    {
        Board();
        game.Play(1);
        var hips = Me.ModelSlot!.downBody!;
        var (last, longest) = (hips.Position, 0f);
        Die();
        for (var frame = 0; frame < 50; frame++)
        {
            longest = Math.Max(longest, Vector3.Distance(last, hips.Position));
            last = hips.Position;
            game.Frame();
        }
        Assert.False(Me.IsRideOn);
        Assert.InRange(longest, 0, 0.3f);
    }

    [Fact]
    public void A_dialogue_cannot_take_a_riders_buttons()
    {
        Mount();
        game.Find("Hud");
        Mox.GUI.Dialog.DialogScript.Execute("OpenGuide(9)");
        Assert.NotNull(Scenes.Find("Hud"));
    }
}
