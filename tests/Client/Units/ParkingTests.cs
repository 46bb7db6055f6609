using Jq.ConfigGen;
using JqClient.Utils;
using Mox.Engine;
using Mox.Network;
using Nerrin.Client.Tests.Gathering;
using request;
using static Nerrin.Driving.Driver;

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
    [InlineData("gets off before his house")]
    [InlineData("looks at the map after that")]
    [InlineData("comes back to where it is parked")]
    public void The_hero_stands_beside_his_motorbike_when_he(string does)
    {
        game.Until("a motorbike", () => Motorbike is { CanUseRes: true });
        var parkingPlace = Motorbike!.LocalPosition;
        Hero.RideOnRequest(Motorbike.Pid);
        game.Until("a rider", () => Hero.IsRideOn);
        if (does.StartsWith("looks", StringComparison.Ordinal)) game.TravelTo(DryCreek);
        else game.StandAt(new(-2.1f, 0, -3.5f));
        game.Hold(Key.W, 1.5);
        game.Hold(Key.D, 0.15);
        game.Press(Key.E);
        game.Until("a walker", () => !Hero.IsRideOn);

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
}
