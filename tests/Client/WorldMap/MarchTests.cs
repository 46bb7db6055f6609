extern alias server;
using System.Threading.Tasks;
using common;
using Jq.ConfigGen;
using map;
using Mox.Network;
using Nerrin.Client.Tests.Net;
using request;
using response;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.WorldMap;

/// <summary>Marches as the server decides them: 20 seconds at a run, 40 at a walk.</summary>
public sealed class MarchTests : IDisposable
{
    const int Home = 5, Map = 6, Creek = 7, Lake = 8, Pass = 9, Reach = 10, Glade = 11, Peak = 12, FirstHome = 13, SecondHome = 14, Run = 1, Walk = 2;
    const short NotPossible = 1004, TooTired = 6, LevelTooLow = 1204, PlaceIsFull = 5301, LacksGear = 5304, TooFarOnFoot = 5305;

    readonly ShiftedClock clock = new();
    readonly GameServer server;

    public MarchTests() => server = GameServer.Start(new()
    {
        Port = 0, Clock = clock, Log = _ => { },
        Rules = new()
        {
            Raids = [new(Home), new(Map), new(Creek, IsPublic: true), new(Lake, IsPublic: true), new(Pass) { Gear = 1951 }, new(Reach) { IsRiddenTo = true },
                new(Peak) { Level = 2 }, new(Glade, IsPublic: true) { RoundTime = 1000, Room = 1 },
                new(FirstHome) { Neighbor = 1 }, new(SecondHome) { Neighbor = 2 }], MapId = Map, Energy = 30, RestTime = 1000,
            Road = (from, to, part) => from == to ? null : new server::Jq.ConfigGen.MarchCost((int)(20 * part), (int)(20 * part), (int)(40 * part), 0, 0),
        },
    });

    public void Dispose() => server.Dispose();

    async Task<Peer> OnMap(long uid)
    {
        var peer = await Peer.Enter(server.Port, uid);
        await peer.Send(ClientRequestId.SCENE_ENTER_RAID, new EnterRaidReq { raidId = Map });
        Assert.Equal((Map, Home), await peer.Expect<S2C_sceneInfo>(ServerPushId.ENTER_SCENE) is var scene ? (scene.raidId, scene.lastRaidId) : default);
        return peer;
    }

    static Task SetOut(Peer peer, int raid, int pace) => peer.Send(ClientRequestId.SCENE_MOVE_TO_RAID, new WorldMoveReq { toRaidId = raid, toRaidType = pace });

    [Theory]
    [InlineData(Pass, LacksGear)]
    [InlineData(Reach, TooFarOnFoot)]
    [InlineData(Peak, LevelTooLow)]
    public async Task Nobody_sets_out_without_what_the_journey_needs(int raid, short refusal)
    {
        using var peer = await OnMap(1);
        await SetOut(peer, raid, Walk);
        Assert.Equal(refusal, await peer.Status(ClientRequestId.SCENE_MOVE_TO_RAID));
    }

    [Fact]
    public async Task Only_a_player_who_has_arrived_may_enter_and_running_costs_energy()
    {
        using var peer = await OnMap(1);
        await peer.Send(ClientRequestId.SCENE_ENTER_RAID, new EnterRaidReq { raidId = Creek });
        Assert.Equal(NotPossible, await peer.Status(ClientRequestId.SCENE_ENTER_RAID));

        await SetOut(peer, Creek, Run);
        var march = await peer.Expect<WorldMoveResp>(ServerPushId.SYNC_MOVE_TO_RAID);
        Assert.Equal((Home, Creek, 20), (march.fromRaidId, march.toRaidId, march.endTime - march.startTime));
        Assert.Equal(10, (await peer.Expect<EnergyInfo>(ServerPushId.ENERGY_PUSH)).actionEnergy);

        // Halfway, the player stops running.
        clock.Shift += TimeSpan.FromSeconds(10);
        await SetOut(peer, Home, Walk);
        Assert.Equal(NotPossible, await peer.Status(ClientRequestId.SCENE_MOVE_TO_RAID));
        await SetOut(peer, Creek, Walk);
        var slower = await peer.Expect<WorldMoveResp>(ServerPushId.SYNC_MOVE_TO_RAID);
        Assert.InRange(slower.endTime - march.endTime, 8, 11);
        Assert.InRange(slower.endTime - slower.startTime, 37, 42);

        clock.Shift += TimeSpan.FromSeconds(21);
        await peer.Send(ClientRequestId.SCENE_ENTER_RAID, new EnterRaidReq { raidId = Creek });
        Assert.Equal(Creek, (await peer.Expect<S2C_sceneInfo>(ServerPushId.ENTER_SCENE)).raidId);
        await peer.Send(ClientRequestId.SCENE_ENTER_RAID, new EnterRaidReq { raidId = Map });
        Assert.Equal(Creek, (await peer.Expect<S2C_sceneInfo>(ServerPushId.ENTER_SCENE)).lastRaidId);
        await SetOut(peer, Home, Run);
        Assert.Equal(TooTired, await peer.Status(ClientRequestId.SCENE_MOVE_TO_RAID));
    }

    [Fact]
    public async Task Others_see_a_march_and_it_goes_on_while_nobody_is_watching()
    {
        using var other = await OnMap(2);
        using (var peer = await OnMap(1))
        {
            await SetOut(peer, Creek, Walk);
            var seen = Assert.Single((await other.Expect<OtherWorldMoveResp>(ServerPushId.SYNC_OTHER_MOVE_TO_RAID)).move);
            Assert.Equal((0, Creek, 1, "Survivor 1"), (seen.fromRaidId, seen.toRaidId, seen.uid, seen.uname));
        }
        clock.Shift += TimeSpan.FromSeconds(15);
        using (var again = await Peer.Connect(server.Port))
        {
            await again.LogIn(1);
            Assert.Equal(Creek, (await again.Expect<WorldMoveResp>(ServerPushId.SYNC_MOVE_TO_RAID)).toRaidId);
        }
        clock.Shift += TimeSpan.FromSeconds(30);
        using var late = await Peer.Connect(server.Port);
        await late.LogIn(1);
        Assert.Equal((Map, Creek), await late.Expect<S2C_sceneInfo>(ServerPushId.ENTER_SCENE) is var scene ? (scene.raidId, scene.lastRaidId) : default);
    }

    /// <summary>The traveller and the player who watches him are each other's first neighbours. The second neighbour of both is the same player.</summary>
    [Theory]
    [InlineData(Creek, Lake, 0, Lake, Creek)]
    [InlineData(Home, Lake, 0, Lake, FirstHome)]
    [InlineData(Lake, Home, Lake, 0, FirstHome)]
    [InlineData(Lake, FirstHome, 0, Home, Lake)]
    [InlineData(Lake, SecondHome, 0, SecondHome, Lake)]
    [InlineData(FirstHome, Lake, 0, Lake, Home)]
    [InlineData(Home, FirstHome, 0, Home, FirstHome)]
    [InlineData(FirstHome, Home, Home, 0, FirstHome)]
    [InlineData(SecondHome, FirstHome, 0, Home, SecondHome)]
    public async Task Other_players_see_where_a_march_begins_and_ends(int from, int to, int seenFrom, int seenTo, int otherEnd)
    {
        server.PatchAccount(1, new() { ["RaidId"] = from });
        server.PatchAccount(2, []);
        server.PatchAccount(3, []);
        using var watcher = await OnMap(2);
        using var traveller = await Peer.Enter(server.Port, 1);
        await traveller.Send(ClientRequestId.SCENE_ENTER_RAID, new EnterRaidReq { raidId = Map });
        foreach (var pace in new[] { Walk, Run })
        {
            await SetOut(traveller, to, pace);
            await Sees(watcher, pace);
        }
        using var late = await OnMap(2);
        await Sees(late, Run);

        async Task Sees(Peer peer, int pace)
        {
            var march = Assert.Single((await peer.Expect<OtherWorldMoveResp>(ServerPushId.SYNC_OTHER_MOVE_TO_RAID)).move);
            Assert.Equal((seenFrom, seenTo, otherEnd, pace), (march.fromRaidId, march.toRaidId, march.otherEndRaidId, march.toRaidType));
        }
    }

    /// <summary>A map only has room for two neighbours, so the fourth player's doesn't show the third one's home.</summary>
    [Fact]
    public async Task A_visit_to_a_home_that_is_not_on_the_map_is_not_shown()
    {
        server.PatchAccount(1, new() { ["RaidId"] = Lake });
        server.PatchAccount(2, []);
        server.PatchAccount(3, []);
        using var watcher = await OnMap(4);
        using var guest = await Peer.Enter(server.Port, 1);
        await guest.Send(ClientRequestId.SCENE_ENTER_RAID, new EnterRaidReq { raidId = Map });
        await SetOut(guest, SecondHome, Walk);
        await guest.Expect<WorldMoveResp>(ServerPushId.SYNC_MOVE_TO_RAID);
        using var other = await OnMap(2);
        await SetOut(other, Lake, Walk);
        Assert.Equal(2, Assert.Single((await watcher.Expect<OtherWorldMoveResp>(ServerPushId.SYNC_OTHER_MOVE_TO_RAID)).move).uid);
    }

    /// <summary>Otherwise friends who set out one after another could all end up there.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task A_full_place_keeps_the_spot_of_a_player_who_may_still_return(bool setsOut)
    {
        server.PatchAccount(1, new() { ["RaidId"] = Glade });
        using var other = await OnMap(2);
        await SetOut(other, Glade, Run);
        using (var peer = await Peer.Enter(server.Port, 1))
        {
            clock.Shift += TimeSpan.FromSeconds(21);
            Assert.Equal(PlaceIsFull, await Try(other, Glade));
            if (setsOut)
            {
                await Try(peer, Map);
                await SetOut(peer, Home, Walk);
                await peer.Expect<WorldMoveResp>(ServerPushId.SYNC_MOVE_TO_RAID);
                Assert.Equal(PlaceIsFull, await Try(other, Glade));
                Assert.Equal(0, await Try(peer, Glade));
            }
        }
        while (server.Where(1)!.Value.IsOnline) await Task.Delay(10, TestContext.Current.CancellationToken);
        Assert.Equal(PlaceIsFull, await Try(other, Glade));
        clock.Shift += TimeSpan.FromSeconds(610);
        using var late = await Peer.Enter(server.Port, 2);
        server.World.Tick();
        Assert.Equal(0, await Try(late, Glade));
    }

    /// <returns>Why the player can't go there, or 0 if he can.</returns>
    static async Task<short> Try(Peer peer, int raid)
    {
        await peer.Send(ClientRequestId.SCENE_ENTER_RAID, new EnterRaidReq { raidId = raid });
        while (true)
        {
            var (command, status, _) = await peer.Next();
            if (command is (int)ServerPushId.ENTER_SCENE or (int)ClientRequestId.SCENE_ENTER_RAID) return status;
        }
    }
}
