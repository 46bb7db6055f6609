extern alias server;
using System.Collections.Concurrent;
using System.IO;
using System.Threading;
using System.Threading.Tasks;
using common;
using map;
using Microsoft.Data.Sqlite;
using Mox.Network;
using request;
using server::Nerrin.Server;
using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Client.Tests.Net;

public sealed class GameServerTests : IDisposable
{
    const int Home = 5, HomeScene = 50, Arena = 7;

    static readonly GameRules Rules = new() { Raids = [new(Home, HomeScene, X: 3, Z: -4, Angle: 90), new(Arena, Edge: 50, IsPublic: true)] };

    readonly string folder = Directory.CreateTempSubdirectory("nerrin").FullName;
    readonly ConcurrentQueue<string> log = [];
    GameServer server;

    public GameServerTests() => server = Start();

    string StateFile => Path.Combine(folder, "state.db");

    GameServer Start(GameRules? rules = null, TimeProvider? clock = null, int port = 0) => GameServer.Start(new()
    {
        Port = port, Rules = rules ?? Rules, StateFile = StateFile, Log = log.Enqueue, Clock = clock ?? TimeProvider.System,
    });

    public void Dispose()
    {
        server.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task A_new_player_gets_an_account_and_a_home()
    {
        using var peer = await Peer.Connect(server.Port);
        Assert.Equal((int)ServerPushId.KNOWS_ADDITIONS, (await peer.Next()).Command);
        var login = await peer.LogIn(0);
        Assert.True(login.gameUid > 0);
        Assert.Contains(login.userHeroList, hero => hero.heroId == login.profile!.mainHeroId);

        var scene = await peer.Expect<S2C_sceneInfo>(ServerPushId.ENTER_SCENE);
        Assert.Equal((login.gameUid, 0, 3, -4, 90), (scene.actorId, scene.lastRaidId, scene.x, scene.y, scene.angle));

        // Only one of these is answered: after its pushes comes the answer to the last message.
        foreach (var id in new[] { Arena, Home, HomeScene }) await peer.Send(ClientRequestId.SCENE_READY, new C2S_ready { raidId = id });
        await peer.Send(ClientRequestId.SYSTEM_NOTICE, new IntInfo());
        foreach (var id in new[] { 10406, 10419, 10421, 10402, 809 }) Assert.Equal(id, (await peer.Next()).Command);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_plain_server_says_and_understands_nothing_beyond_the_protocol(bool isPlain)
    {
        server.IsPlain = isPlain;
        using var peer = await Peer.Connect(server.Port);
        // A mistyped number creates no new account, but only our server hears that it may be mistyped.
        await peer.Send(ClientRequestId.CMD_LOGIN_ON, new LoginReq { uid = 7, isTyped = true });
        Assert.Equal(isPlain ? (int)ClientRequestId.CMD_LOGIN_ON : (int)ServerPushId.KNOWS_ADDITIONS, (await peer.Next()).Command);
        if (!isPlain)
        {
            Assert.Equal((int)NOT_FIND_PLAYER, await peer.Status(ClientRequestId.CMD_LOGIN_ON));
            await peer.LogIn(7);
        }
        Assert.Equal(isPlain, (await peer.Expect<S2C_sceneInfo>(ServerPushId.ENTER_SCENE)).placeSince == 0);
    }

    [Fact]
    public async Task Players_in_one_place_see_each_other_come_walk_and_go()
    {
        using var first = await Peer.Enter(server.Port, 1);
        using var second = await Peer.Enter(server.Port, 2);
        foreach (var peer in new[] { first, second })
            await peer.Send(ClientRequestId.SCENE_ENTER_RAID, new EnterRaidReq { raidId = Arena });
        Assert.Empty((await first.Arrive()).units);
        Assert.Equal(1, Assert.Single((await second.Arrive()).units).actorId);
        var arrival = await first.Expect<S2C_actorEnterScene>(ServerPushId.ENTER_SCENE_ACTOR_LIST);
        Assert.Equal(2, Assert.Single(arrival.units).actorId);

        await second.Send(ClientRequestId.SCENE_MOVE, new C2S_moveAction { x = 5, y = 900, angle = 45, onMove = true });
        var step = await first.Expect<S2C_moveAction>(ServerPushId.SCENE_MOVE);
        Assert.Equal((2, 5, 50, 45, true), (step.actorId, step.x, step.y, step.angle, step.onMove));
        await second.Send(ClientRequestId.SCENE_MOVE_END, new MoveActionEnd { angle = 3e38f });
        Assert.InRange((await first.Expect<S2C_moveAction>(ServerPushId.SCENE_MOVE)).angle, -360, 360);
        await second.Send(ClientRequestId.SCENE_MOVE_END, new MoveActionEnd { x = 6, z = 7 });
        Assert.False((await first.Expect<S2C_moveAction>(ServerPushId.SCENE_MOVE)).onMove);

        Assert.True(server.Drop(2));
        Assert.Equal([2], (await first.Expect<S2C_actorLeaveScene>(ServerPushId.LEAVE_SCENE_ACTOR_LIST)).actorIds);
        Assert.Equal(new Standing(Arena, 6, 7, 0, false), server.Where(2));
    }

    [Fact]
    public async Task A_pet_comes_along_and_the_server_leads_it_where_players_meet()
    {
        server.Dispose();
        server = Start(Rules with { PetKind = 9, PetHp = 70, PetIds = 100 });
        using var peer = await Peer.Enter(server.Port, 1);
        await peer.Send(ClientRequestId.SCENE_ENTER_RAID, new EnterRaidReq { raidId = Arena });
        var dog = Assert.Single((await peer.Arrive()).units);
        Assert.Equal((101, 8, 9, 1, 70), (dog.actorId, dog.type, dog.configId, dog.mainPet!.uid, dog.mainPet.hp));

        await peer.Send(ClientRequestId.SCENE_MOVE, new C2S_moveAction { x = dog.x, y = dog.z + 10 });
        var step = await peer.Expect<S2C_moveAction>(ServerPushId.SCENE_MOVE);
        Assert.Equal((101, dog.x, dog.z + 8, 0, true), (step.actorId, step.x, step.y, step.angle, step.onMove));
    }

    [Fact]
    public async Task A_flood_of_steps_reaches_the_others_thinned_out_but_with_the_last_one()
    {
        using var watcher = await Peer.Enter(server.Port, 1);
        using var runner = await Peer.Enter(server.Port, 2);
        foreach (var peer in new[] { watcher, runner })
        {
            await peer.Send(ClientRequestId.SCENE_ENTER_RAID, new EnterRaidReq { raidId = Arena });
            await peer.Arrive();
        }
        for (var i = 0; i < 900; i++) await runner.Send(ClientRequestId.SCENE_MOVE, new C2S_moveAction { x = 1, onMove = true });
        await runner.Send(ClientRequestId.SCENE_MOVE_END, new MoveActionEnd { x = 2 });
        var heard = 1;
        while ((await watcher.Expect<S2C_moveAction>(ServerPushId.SCENE_MOVE)).x != 2) heard++;
        Assert.InRange(heard, 1, 300);
    }

    [Fact]
    public async Task Only_pieces_that_fit_and_are_paid_for_are_built()
    {
        const int Floor = 1, Wall = 2, Front = 1, Back = 3;
        server.Dispose();
        Placeable[] kinds =
        [
            new(Floor, PlaceableKind.Floor) { Born = [(0, 0, 0)] },
            new(Wall, PlaceableKind.Wall) { Born = [(0, 0, Front)] },
        ];
        server = Start(Rules with { Placeables = kinds.ToDictionary(kind => kind.Item) });
        using var peer = await Peer.Enter(server.Port, 1);
        foreach (var (request, answer) in new (object, ServerErrorCode)[]
        {
            (new IntInfo { value = 1 }, ACTION_ERROR), // the floor carries the wall
            (new IntInfo { value = 9 }, FURNITURE_NOT_EXIST),
            (new PlaceBuildingReq { itemId = Wall, side = Back }, ITEM_NOT_ENOUGH),
            (new PlaceBuildingReq { itemId = 77, side = Back }, ACTION_ERROR),
            (new PlaceBuildingReq { itemId = Wall, z = -1, side = Back }, FURNITURE_CANNOT_PLACE), // the same edge, from the other cell
            (new PlaceBuildingReq { buildingId = 2, x = 5, side = Back }, FURNITURE_CANNOT_PLACE), // no floor there
            (new PlaceBuildingReq { buildingId = 2, side = 5 }, FURNITURE_CANNOT_PLACE),
            (new IntInfo { value = 2 }, OK),
            (new PlaceBuildingReq { buildingId = 1, x = 11 }, FURNITURE_CANNOT_PLACE), // outside the yard
            (new PlaceBuildingReq { itemId = Wall, side = Back }, OK),
            (new PlaceBuildingReq { itemId = Wall, side = Front }, ITEM_NOT_ENOUGH),
        })
        {
            var command = request is IntInfo ? ClientRequestId.BUILDING_RETRIEVE : ClientRequestId.BUILDING_PLACE;
            await (request is IntInfo id ? peer.Send(command, id) : peer.Send(command, (PlaceBuildingReq)request));
            Assert.Equal(answer, (ServerErrorCode)await peer.Status(command));
        }
    }

    [Fact]
    public async Task A_second_login_throws_the_first_out()
    {
        using var first = await Peer.Enter(server.Port, 1);
        using var second = await Peer.Enter(server.Port, 1);
        Assert.Equal((2, (short)115, 0), await first.Next() is var (command, status, body) ? (command, status, body.Length) : default);
        Assert.True(await first.IsClosed());
        Assert.True(server.Where(1)!.Value.IsOnline);
    }

    [Theory]
    [InlineData(-1)]
    [InlineData(500_000_000)]
    public async Task An_impossible_player_ID_is_refused_and_the_next_one_accepted(long uid)
    {
        using var peer = await Peer.Connect(server.Port);
        await peer.Next();
        await peer.Send(ClientRequestId.CMD_LOGIN_ON, new LoginReq { uid = uid });
        Assert.Equal((1, (short)7), await peer.Next() is var (command, status, _) ? (command, status) : default);
        Assert.Equal(3, (await peer.LogIn(3)).gameUid);
    }

    [Fact]
    public async Task A_heros_position_survives_a_restart_of_the_server()
    {
        using (var peer = await Peer.Enter(server.Port, 1))
        {
            var positions = new PosInfoArray { array = { new() { unitId = 99, pos = "?" }, new() { unitId = 1, pos = "1.5,0,-2.25" } } };
            await peer.Send(ClientRequestId.CHANGE_POS, positions);
            await peer.Send(ClientRequestId.SYSTEM_NOTICE, new IntInfo());
            await peer.Expect<TitleAndContent>(ClientRequestId.SYSTEM_NOTICE);
        }
        server.Dispose();
        server = Start();
        Assert.Equal(new Standing(Home, 1.5f, -2.25f, 90, false), server.Where(1));
    }

    [Fact]
    public void The_shipped_world_has_a_home_to_start_in()
    {
        var rules = GameRules.FromTables(Path.Combine(AppContext.BaseDirectory, "world"));
        Assert.True(rules is { HeroHp: > 0, Home: { Id: > 0, IsPublic: false, Edge: > 1 } });
        Assert.True(rules.PushInterval > TimeSpan.Zero);
    }

    string[] Query(string sql)
    {
        using var file = new SqliteConnection($"Data Source={StateFile};Pooling=False");
        file.Open();
        using var command = file.CreateCommand();
        command.CommandText = sql;
        using var rows = command.ExecuteReader();
        var texts = new List<string>();
        while (rows.Read()) texts.Add(rows.GetString(0));
        return [.. texts];
    }

    [Fact]
    public async Task An_entry_of_the_wrong_type_affects_only_itself_and_stays_in_the_file()
    {
        foreach (var (uid, name) in new[] { (1, "Bob"), (2, "Ada"), (3, "Eve") }) server.PatchAccount(uid, new() { ["Name"] = name });
        server.Dispose();
        Query("""INSERT OR REPLACE INTO Entry VALUES (1, 'Bag', '{ "Items": 1234 }'), (1, 'Unknown', '[5678]')""");
        server = Start();
        using (var peer = await Peer.Connect(server.Port)) Assert.Equal("", (await peer.LogIn(1)).userHeroBag!.items);
        server.Dispose();
        Assert.Equal(["1234", "5678"], Query("SELECT Text FROM Entry WHERE Owner = 1 AND Name IN ('Bag.broken', 'Unknown') ORDER BY Name").Select(text => string.Concat(text.Where(char.IsDigit))));

        Query("UPDATE Entry SET Text = '{ \"Uid\": \"two\" }' WHERE Owner = 2 AND Name = 'Account'");
        server = Start();
        using (var peer = await Peer.Connect(server.Port)) Assert.Equal("Survivor 2", (await peer.LogIn(2)).profile!.name);
        using (var peer = await Peer.Connect(server.Port)) Assert.Equal("Eve", (await peer.LogIn(3)).profile!.name);
        server.Dispose();
        Assert.Single(Query("SELECT Text FROM Entry WHERE Owner = 2 AND Name = 'Account.broken'"));
    }

    [Fact]
    public async Task A_damaged_file_is_kept_and_a_new_one_begun()
    {
        foreach (var aside in new[] { ".broken", ".broken2" })
        {
            server.Dispose();
            File.WriteAllText(StateFile, $"no database {aside}");
            server = Start();
            Assert.Equal($"no database {aside}", File.ReadAllText(StateFile + aside));
            using var peer = await Peer.Enter(server.Port, 1);
        }
    }

    [Fact]
    public async Task Bad_packets_end_the_connection_with_a_reason()
    {
        var tooLong = new byte[13];
        new FrameHeader(1, FrameHeader.MaxBodyLength + 1).WriteRequest(tooLong);
        var garbled = Convert.FromHexString("BAFC000001000000000000000108");
        var cases = new (byte[] Bytes, string Reason)[]
        {
            (tooLong, "announces a message of 131072 bytes"),
            ([.. "GET / HTTP/1.1"u8], "does not speak"),
            (garbled, "CMD_LOGIN_ON cannot be read"),
        };
        foreach (var (bytes, reason) in cases)
        {
            using var peer = await Peer.Connect(server.Port);
            await peer.Write(bytes);
            Assert.True(await peer.IsClosed());
            Assert.Contains(log, line => line.Contains(reason, StringComparison.Ordinal));
        }
        using var sound = await Peer.Enter(server.Port, 1);
    }

    [Fact]
    public async Task A_step_reported_before_the_login_is_ignored()
    {
        using var peer = await Peer.Connect(server.Port);
        await peer.Send(ClientRequestId.SCENE_MOVE, new C2S_moveAction { onMove = true });
        Assert.Equal(1, (await peer.LogIn(1)).gameUid);
    }

    [Fact]
    public async Task A_silent_client_is_dropped()
    {
        var clock = new ShiftedClock();
        using var strict = Start(clock: clock);
        using var peer = await Peer.Enter(strict.Port, 1);
        clock.Shift = TimeSpan.FromSeconds(61);
        Assert.True(await peer.IsClosed());
        Assert.False(strict.Where(1)!.Value.IsOnline);
    }

    [Fact]
    public void While_the_world_hangs_a_last_save_gives_up_and_waiting_work_leaves_threads_for_others()
    {
        var clock = new Driving.TurnedClock();
        using var hanging = Start(clock: clock);
        hanging.World.Ask(() =>
        {
            hanging.Save(TimeSpan.FromSeconds(0.1));
            var ticks = Enumerable.Range(0, 5).Select(_ => Task.Run(() => clock.Turn(1))).ToArray();
            Assert.True(SpinWait.SpinUntil(() => ticks.Count(tick => tick.IsCompleted) == 4, TimeSpan.FromSeconds(20)));
            return true;
        });
    }

    [Fact]
    public async Task A_taken_port_is_reported_and_a_stopped_server_restarts_on_the_same_one()
    {
        Assert.Equal(server.Port, Assert.Throws<PortTakenException>(() => Start(port: server.Port)).Port);
        using var peer = await Peer.Enter(server.Port, 1);
        server.Stop();
        Assert.True(await peer.IsClosed());
        server.Restart();
        using var again = await Peer.Enter(server.Port, 1);
    }

    [Fact]
    public async Task A_program_that_waits_for_the_port_finds_everything_saved()
    {
        using var peer = await Peer.Enter(server.Port, 1);
        var stopping = new Thread(server.Stop);
        server.World.Ask(() =>
        {
            stopping.Start();
            // The server can't save before this turn has ended.
            Assert.True(SpinWait.SpinUntil(() => stopping.ThreadState.HasFlag(ThreadState.WaitSleepJoin), TimeSpan.FromSeconds(20)));
            return Assert.Throws<PortTakenException>(() => Start(port: server.Port));
        });
        stopping.Join();
        using var heir = Start(port: server.Port);
        Assert.NotNull(heir.Where(1));
    }
}
