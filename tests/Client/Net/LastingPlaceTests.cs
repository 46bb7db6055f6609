extern alias server;
using System.IO;
using System.Threading.Tasks;
using Jq.ConfigGen;
using Microsoft.Data.Sqlite;
using Mox.Manager;
using Mox.Network;
using request;
using server::Nerrin.Server;
using Data = Mox.Engine.GameDataMgr;

namespace Nerrin.Client.Tests.Net;

/// <summary>What a place remembers while its player looks at the map, and after the server has restarted, for example because the window was closed.</summary>
public sealed class LastingPlaceTests : PlayedTests
{
    const int Home = 23000001, Hollow = 23000201, DryCreek = 23000104, Water = 1704;

    (uint Kind, float Hp, float X)[] Living() => game.Ask((_, me) =>
        Creatures.In(me.Place).OfType<Creature>().Where(one => one.IsAlive).Select(one => (one.Kind, one.Hp, one.Position.X)).Order().ToArray());

    /// <summary>Waits on the test's own thread, which is the game's.</summary>
    static Peer Enter(GameServer server, long uid) => Task.Run(() => Peer.Enter(server.Port, uid)).GetAwaiter().GetResult();

    [Fact]
    public void Killed_enemies_stay_dead_after_a_restart_and_the_kills_before_it_still_count()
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

    [Theory]
    [InlineData(Home)]
    [InlineData(Hollow)]
    [InlineData(DryCreek)]
    public void Looking_at_the_map_returns_a_player_to_his_spot_but_walking_out_returns_him_to_the_edge(int raid)
    {
        game.WalkIn();
        if (raid != Home) game.TravelTo((uint)raid);
        game.OnServer((world, me) =>
        {
            foreach (var creature in Creatures.In(me.Place).OfType<Creature>().Take(1)) world.Get<Fights>().Wound(Fights.Of(me), creature, 1000);
        });
        game.Hold(Key.W, 0.6);
        game.Play(0.5);
        var (left, spot) = (Living().Length, Spot());
        Assert.True(Vector2.Distance(Entrance(), spot) > 1);
        Look();
        Assert.Equal((left, spot), (Living().Length, Spot()));
        // After that time other creatures have taken the place of the dead, but only where players meet.
        Look(seconds: 700);
        Assert.Equal((raid == DryCreek ? Living().Length : left, spot), (Living().Length, Spot()));
        var since = Since();
        RaidManager.Instance.TryEnterRaid(RaidConfig.World);
        game.UntilHome();
        game.Skip(700);
        game.LogInAgain();
        Assert.Equal((raid, since, spot), ((int)Data.Instance.CurrentRaidId, Since(), Spot()));

        game.OnServer((_, me) => (me.Account.X, me.Account.Z) = (0.5f, 1.5f - me.Place.Raid.Field));
        game.LogInAgain();
        game.HoldUntil(Key.S, "the map", () => Data.Instance.CurrentRaidId == RaidConfig.World);
        game.UntilHome();
        RaidManager.Instance.TryEnterRaid((uint)raid);
        game.UntilHome();
        Assert.Equal(since, Since());
        Assert.InRange(Vector2.Distance(Spot(), game.Ask((_, me) => new Vector2(0.5f, -me.Place.Raid.Field))), 2, 4);

        void Look(double seconds = 0)
        {
            RaidManager.Instance.TryEnterRaid(RaidConfig.World);
            game.UntilHome();
            if (seconds > 0) game.Skip(seconds);
            RaidManager.Instance.TryEnterRaid((uint)raid);
            game.UntilHome();
        }
        long Since() => game.Ask((_, me) => me.Place.Since);
        Vector2 Spot() => game.Ask((_, me) => me.Position);
        Vector2 Entrance() => game.Ask((_, me) => new Vector2(me.Place.Raid.X, me.Place.Raid.Z));
    }

    [Theory]
    [InlineData(Home)]
    [InlineData(Hollow)]
    public void After_a_crash_the_dead_stay_dead_and_a_players_loot_still_lies_there(int raid)
    {
        const int Plank = 1703, Prowler = 10702007;
        var spot = new Vector2(0, 15);
        game.WalkIn();
        if (raid != Home) game.TravelTo((uint)raid);
        game.OnServer((world, me) =>
        {
            for (var more = 0; more < 2; more++) world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Prowler)!, new(0, 20));
            world.Get<Fights>().Wound(Fights.Of(me), Creatures.In(me.Place)[0], 1000);
            world.Get<Loots>().Drop(me, [new ItemCount(Plank, 2)], spot);
        });
        var (left, uid) = (Living().Length, Data.Instance.LoginUid);
        using var heir = Crash();
        using var peer = Enter(heir, uid);
        Assert.Equal((left, true), heir.World.Ask(() =>
        {
            var me = heir.World.Find(uid)!;
            return (Creatures.In(me.Place).Count(one => one is Creature { IsAlive: true }), heir.World.Get<Loots>().Lies(me, Plank, spot));
        }));
    }

    /// <summary>The round there has ended, or the place has closed in the meantime.</summary>
    [Theory]
    [InlineData(DryCreek, 30)]
    [InlineData(Hollow, 700)]
    public void After_a_crash_a_players_loot_still_lies_there_even_if_the_place_has_closed(int raid, double secondsAway)
    {
        const int Plank = 1703;
        var spot = new Vector2(0, 15);
        game.Prepare($$"""{ "RaidId": {{raid}} }""");
        game.WalkIn();
        game.OnServer((world, me) =>
        {
            world.Saved<Rounds>().Begun[DryCreek] = new(0, (int)world.Now.ToUnixTimeSeconds() + 20);
            world.Get<Loots>().Drop(me, [new ItemCount(Plank, 2)], spot);
        });
        var uid = Data.Instance.LoginUid;
        using var heir = Crash(secondsAway);
        heir.World.Tick();
        using var peer = Enter(heir, uid);
        Assert.True(heir.World.Ask(() => heir.World.Get<Loots>().Lies(heir.World.Find(uid)!, Plank, spot)));
    }

    /// <summary>Starts another server from what the game's own one has saved by now, that many seconds later.</summary>
    GameServer Crash(double secondsAway = 0)
    {
        var copy = Path.Combine(Storage.Folder, "crashed.db");
        Assert.True(game.Server.World.Save());
        using (var file = new SqliteConnection($"Data Source={Path.Combine(Storage.Folder, "..", "server.db")};Pooling=False"))
        {
            file.Open();
            using var command = file.CreateCommand();
            command.CommandText = "VACUUM INTO $copy";
            command.Parameters.AddWithValue("$copy", copy);
            command.ExecuteNonQuery();
        }

        game.Lockstep.Time.Turn(secondsAway);
        return GameServer.Start(game.Lockstep.Fit(new() { Port = 0, Rules = PlayedGame.Rules, StateFile = copy, Log = _ => { } }));
    }

    /// <summary>The player set out from home before the game ended, so his home has waited for him.</summary>
    [Fact]
    public void Turning_back_after_quitting_on_the_road_warns_of_the_dead_at_home_and_gives_a_moment_of_peace()
    {
        const uint Prowler = 10702007;
        game.WalkIn();
        game.OnServer((world, me) => world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Prowler)!, new(2, -20)));
        void Enter(uint raid)
        {
            Data.Instance.SendData(new EnterRaidReq { raidId = (int)raid }, ClientRequestId.SCENE_ENTER_RAID);
            game.UntilHome();
        }
        Enter(RaidConfig.World);
        Data.Instance.SendData(new WorldMoveReq { toRaidId = DryCreek, toRaidType = 2 }, ClientRequestId.SCENE_MOVE_TO_RAID);
        game.Until("a march", () => game.Ask((_, me) => me.Raid.Id == RaidConfig.World));
        game.Restart(secondsAway: 30);
        game.LogIn();
        game.UntilHome();
        Enter(RaidConfig.Home);
        Assert.True(LoginOpenPanelsManager.IsSheltered);
        game.UntilText("The dead are at your door");
    }

    [Fact]
    public void A_round_ends_when_the_map_said_it_would()
    {
        game.WalkIn();
        game.Server.Put(50, DryCreek);
        int End()
        {
            using var visitor = Enter(game.Server, 50);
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

    /// <summary>At the end of a round its place closes, even if the server has been restarted and nobody has come back yet.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_player_who_is_away_when_a_round_ends_finds_a_new_place(bool restarts)
    {
        game.Prepare($$"""{ "RaidId": {{DryCreek}} }""");
        game.WalkIn();
        var since = game.Ask((_, me) => me.Place.Since);
        game.OnServer((world, _) => world.Saved<Rounds>().Begun[DryCreek] = new(0, (int)world.Now.ToUnixTimeSeconds() + 20));
        if (restarts) game.Restart(secondsAway: 10);
        else Data.Instance.LogOut();
        game.Skip(30);
        game.WalkIn();
        Assert.Equal((DryCreek, true), game.Ask((_, me) => (me.Raid.Id, me.Place.Since > since)));
    }
}
