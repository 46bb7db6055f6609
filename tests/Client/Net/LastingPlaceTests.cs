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
    const int DryCreek = 23000104;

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
