extern alias server;
using Jq.ConfigGen;
using JqClient.Utils;
using Mox.Engine;
using Mox.Network;
using Nerrin.Client.Tests.Gathering;
using request;
using static Nerrin.Driving.Driver;
using Server = server::Nerrin.Server;

namespace Nerrin.Client.Tests.Units;

public sealed class ParkingTests : PlayedTests
{
    const uint DryCreek = 23000104;

    static BaseUnit? Motorbike => Data.GetPlayerUnit((ulong)VehicleManager.Instance.GetVehicleByDBId(1)!.actorId);

    public ParkingTests()
    {
        game.Prepare("""{ "Saved": { "Garage": { "Vehicle": { "gasoline": 25 } } } }""");
        game.WalkIn();
    }

    [Theory]
    [InlineData("gets off in front of his house")]
    [InlineData("looks at the map after that")]
    [InlineData("comes back to where it is parked")]
    public void The_hero_stands_beside_his_motorbike_when_he(string does)
    {
        game.Until("a motorbike", () => Motorbike is { CanUseRes: true });
        var parkingPlace = Motorbike!.LocalPosition;
        Hero.RideOnRequest(Motorbike.Pid);
        game.Until("the hero to ride", () => Hero.IsRideOn);
        if (does.StartsWith("looks", StringComparison.Ordinal)) game.TravelTo(DryCreek);
        else game.StandAt(new(-2.1f, 0, -3.5f));
        game.Hold(Key.W, 1.5);
        game.Hold(Key.D, 0.15);
        game.Press(Key.E);
        game.Until("the hero to get off", () => !Hero.IsRideOn);

        if (does.StartsWith("looks", StringComparison.Ordinal))
        {
            foreach (var raid in new[] { RaidConfig.World, DryCreek })
            {
                Data.SendData(new EnterRaidReq { raidId = (int)raid }, ClientRequestId.SCENE_ENTER_RAID);
                game.UntilHome();
            }
        }
        else if (does.StartsWith("comes", StringComparison.Ordinal))
        {
            game.StandAt(parkingPlace);
            game.Play(1);
            game.Restart();
            game.WalkIn();
        }
        game.Until("a motorbike", () => Motorbike is { CanUseRes: true });
        Assert.InRange(BaseUnitUtils.GetXZDistance(Hero.LocalPosition, Motorbike!.LocalPosition), Hero.BodyRadius + Motorbike.BodyRadius - 0.01f, 2);
    }

    [Fact]
    public void The_hero_gets_off_to_his_left_even_if_somebody_stands_on_his_right()
    {
        game.Until("a motorbike", () => Motorbike is { CanUseRes: true });
        Hero.RideOnRequest(Motorbike!.Pid);
        game.Until("the hero to ride", () => Hero.IsRideOn);
        const ulong OldBert = 4000000101;
        game.Until("Old Bert", () => Data.GetPlayerUnit(OldBert) is { CanUseRes: true });
        var way = Hero.LocalEulerAngles.Y;
        game.StandAt(Data.GetPlayerUnit(OldBert)!.LocalPosition - Angles.Direction(way + 90));
        game.Press(Key.E);
        game.Until("the hero to get off", () => !Hero.IsRideOn);
        Assert.Equal(way, Hero.LocalEulerAngles.Y, 1f);
    }

    [Fact]
    public void The_parked_motorbike_stays_where_it_is_when_the_hero_leans_against_it()
    {
        game.Until("a motorbike", () => Motorbike is { CanUseRes: true });
        var parked = Motorbike!.LocalPosition;
        game.StandAt(parked + new Vector3(0, 0, -2));
        game.Play(1);
        game.OnServer((_, me) => (me.Account.X, me.Account.Z) = (parked.X, parked.Z - 0.89f));
        game.LogInAgain();
        game.Until("a motorbike", () => Motorbike is { CanUseRes: true });
        Assert.Equal(parked, Motorbike!.LocalPosition);
    }

    [Theory]
    [InlineData(-3, -3, false)]
    [InlineData(-3, -3, true)]
    [InlineData(5, -9, false)]
    public void The_motorbike_can_still_be_clicked_and_ridden_away_after_a_dog_house_has_been_set_up_there(float x, float z, bool comesBack)
    {
        const int DogHouse = 10030061;
        game.Until("a motorbike", () => Motorbike is { CanUseRes: true });
        if (x > 0)
        {
            Hero.RideOnRequest(Motorbike!.Pid);
            game.Until("the hero to ride", () => Hero.IsRideOn);
            game.StandAt(new(x, 0, z));
            game.Press(Key.E);
            game.Until("the hero to get off", () => !Hero.IsRideOn);
        }
        game.WalkTo(new Vector3(3, 0, -6));
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(DogHouse)));
        game.Press(Key.B);
        game.Click("BuildList/Furniture");
        game.Play(0.6);
        game.Grab(game.Reach("BuildList/Ware1"));
        game.MoveMouse(OnScreen(new Vector3(x, 0, z)));
        game.Drop();
        game.Until("the dog house", () => FurnitureMgr.Instance.GetFurnitureByItemId(DogHouse) != null);
        game.Press(Key.B);
        game.Play(1);
        if (comesBack) game.LogInAgain();
        game.Until("a motorbike", () => Motorbike is { CanUseRes: true });

        game.Click(Motorbike!.LocalPosition + Vector3.UnitY * 0.4f);
        game.Click("Motor/Ride");
        game.Until("the hero to ride", () => Hero.IsRideOn);
        var start = Hero.LocalPosition;
        game.Hold(Key.S, 1);
        Assert.InRange(BaseUnitUtils.GetXZDistance(Hero.LocalPosition, start), 3, 20);
    }
}
