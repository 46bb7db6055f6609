extern alias server;
using System.Threading.Tasks;
using Jq.ConfigGen;
using Mox.Manager;
using Mox.Network;
using request;
using server::Nerrin.Server;
using Data = Mox.Engine.GameDataMgr;

namespace Nerrin.Client.Tests.Net;

/// <summary>What a place remembers when the server has ended, as with a closed window, and has started again.</summary>
public sealed class LastingPlaceTests : PlayedTests
{
    const int Hollow = 23000201, DryCreek = 23000104, Water = 1704;

    (uint Kind, float Hp, float X)[] Living() => game.Ask((_, me) =>
        Creatures.In(me.Place).OfType<Creature>().Where(one => one.IsAlive).Select(one => (one.Kind, one.Hp, one.Position.X)).Order().ToArray());

    [Fact]
    public void The_slain_stay_dead_and_the_next_kill_is_the_second()
    {
        game.WalkIn();
        game.TravelTo(Hollow);
        var all = Living();
        void Strike(int which, float damage) => game.OnServer((world, me) =>
            world.Get<Fights>().Wound(Fights.Of(me), Creatures.In(me.Place).OfType<Creature>().Where(one => one.IsAlive).ElementAt(which), damage));
        Strike(1, 5);
        Strike(0, 1000);
        var left = Living();
        var water = game.Ask((world, me) => world.Get<Bags>().Count(me, Water));

        game.Restart(secondsAway: 5);
        game.WalkIn();
        Assert.Equal(left, Living());
        Strike(0, 1000);
        Assert.Equal(water + 1, game.Ask((world, me) => world.Get<Bags>().Count(me, Water)));

        game.Restart(secondsAway: 700);
        game.WalkIn();
        Assert.Equal(all.Select(one => one.Kind), Living().Select(one => one.Kind));
    }

    [Fact]
    public void A_round_ends_when_the_map_has_said()
    {
        game.WalkIn();
        game.Server.Put(50, DryCreek);
        int End()
        {
            using var visitor = Task.Run(() => Peer.Enter(game.Server.Port, 50)).GetAwaiter().GetResult();
            if (Data.Instance.CurrentRaidId != RaidConfig.World)
            {
                Data.Instance.SendData(new EnterRaidReq { raidId = (int)RaidConfig.World }, ClientRequestId.SCENE_ENTER_RAID);
                game.UntilHome();
            }
            game.Until("the round", () => WorldMapMgr.Instance.GetRaidTimer(DryCreek) != null);
            return WorldMapMgr.Instance.GetRaidTimer(DryCreek)!.end;
        }
        var end = End();
        game.Restart(secondsAway: 900);
        game.WalkIn();
        Assert.Equal(end, End());
    }
}
