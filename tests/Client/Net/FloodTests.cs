extern alias server;
using System.Collections.Concurrent;
using System.ComponentModel.DataAnnotations;
using System.Diagnostics;
using System.IO;
using System.Reflection;
using System.Threading;
using System.Threading.Tasks;
using common;
using Mox.Network;
using ProtoBuf;
using ProtoBuf.Meta;
using response;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests.Net;

/// <summary>One client sends as much as it can, in real time; another plays beside it.</summary>
public sealed class FloodTests : IDisposable
{
    const int DryCreek = 23000104;
    const long Neighbour = 1, Pest = 2, Strangers = 1000;

    /// <summary>Some numbers that a server takes for IDs, counts and choices.</summary>
    static readonly long[] Numbers = [1, 2, 3, 0, -1, 1001, Pest, 23000104, int.MaxValue];

    readonly ConcurrentQueue<string> log = [];
    readonly GameServer server;
    int turn;

    public FloodTests()
    {
        server = GameServer.Start(new() { Port = 0, Rules = PlayedGame.Rules, Seed = 1, Log = log.Enqueue });
        foreach (var uid in new[] { Neighbour, Pest }) server.Put(uid, DryCreek);
    }

    public void Dispose() => server.Dispose();

    /// <summary>How many seconds the neighbour waits for the answer to a small request.</summary>
    static async Task<double> Ask(Peer neighbour)
    {
        var asked = Stopwatch.GetTimestamp();
        await neighbour.Send(ClientRequestId.SYSTEM_NOTICE, new IntInfo());
        await neighbour.Expect<TitleAndContent>(ClientRequestId.SYSTEM_NOTICE);
        return Stopwatch.GetElapsedTime(asked).TotalSeconds;
    }

    static async Task<List<double>> AskUntil(Peer neighbour, CancellationToken end)
    {
        List<double> waits = [];
        while (!end.IsCancellationRequested)
        {
            waits.Add(await Ask(neighbour));
            await Task.Delay(20, CancellationToken.None);
        }
        return waits;
    }

    static void AssertPrompt(List<double> waits)
    {
        waits.Sort();
        // The machine may be busy with something else for moments: other tests run beside this one. A server that is held up answers one in twenty late.
        Assert.True(waits[waits.Count * 95 / 100] < 0.5 && waits[^1] < 2, $"{waits.Count} answers took up to {string.Join(", ", waits.TakeLast(5))} seconds");
    }

    [Fact]
    public async Task A_neighbour_is_answered_within_half_a_second_whatever_another_client_sends()
    {
        for (var uid = Strangers; uid < Strangers + 3000; uid++) server.PatchAccount(uid, []);
        var frames = server.World.Requests.SelectMany(request => Frames((short)request.Id, request.Record)).ToArray();
        using var neighbour = await Peer.Enter(server.Port, Neighbour);
        using var time = CancellationTokenSource.CreateLinkedTokenSource(TestContext.Current.CancellationToken);
        time.CancelAfter(TimeSpan.FromSeconds(10));
        var flood = Task.Run(() => Flood(frames, time.Token), CancellationToken.None);
        var waits = await AskUntil(neighbour, time.Token);
        await flood;
        Assert.True(turn > frames.Length, $"only {turn} of {frames.Length} requests were sent");
        AssertPrompt(waits);
        Assert.DoesNotContain(log, line => line.Contains("Exception", StringComparison.Ordinal));
    }

    [Fact]
    public async Task Players_whose_requests_take_long_wait_for_each_other_and_nobody_else_waits_for_them()
    {
        const ClientRequestId Dear = (ClientRequestId)950;
        server.World.Serve((server::Mox.Network.ClientRequestId)Dear, _ => Thread.Sleep(100));
        using var neighbour = await Peer.Enter(server.Port, Neighbour);
        List<Peer> pests = [];
        for (var uid = Strangers; uid < Strangers + 20; uid++) pests.Add(await Peer.Enter(server.Port, uid));
        foreach (var pest in pests)
            for (var i = 0; i < 50; i++) await pest.Send(Dear, new IntInfo());
        List<double> waits = [];
        while (waits.Count < 15) waits.Add(await Ask(neighbour));
        pests.ForEach(pest => pest.Dispose());
        waits.Sort();
        Assert.True(waits[7] < 0.4, $"answers took {string.Join(", ", waits)} seconds");
    }

    [Fact]
    public async Task A_player_who_asks_for_little_goes_next_even_if_one_of_his_requests_took_long()
    {
        var turns = new Turns();
        Turns.Share neighbour = new() { Used = 0 };
        // Players who have just logged in count as if they had asked for much.
        var pests = Enumerable.Range(0, 20).Select(_ => new Turns.Share()).ToArray();
        await turns.Take(new() { Used = 1 }, () => { }, CancellationToken.None);
        await turns.Take(neighbour, () => { }, CancellationToken.None);
        neighbour.Used += 0.1;
        ConcurrentQueue<Turns.Share> served = [];
        List<Task> asked = [];
        // All of them ask while another request is being handled.
        await turns.Take(new(), () => asked.AddRange(pests.Append(neighbour).Select(Ask)), CancellationToken.None);
        await Task.WhenAll(asked);
        Assert.Same(neighbour, served.First());

        Task Ask(Turns.Share share) => turns.Take(share, () => served.Enqueue(share), CancellationToken.None);
    }

    [Fact]
    public async Task Players_who_keep_logging_in_again_delay_neither_a_neighbour_nor_a_newcomer()
    {
        const ClientRequestId Dear = (ClientRequestId)950;
        server.World.Serve((server::Mox.Network.ClientRequestId)Dear, _ => Thread.Sleep(20));
        for (var uid = Strangers; uid < Strangers + 20; uid++) server.PatchAccount(uid, []);
        using var neighbour = await Peer.Enter(server.Port, Neighbour);
        using var time = CancellationTokenSource.CreateLinkedTokenSource(TestContext.Current.CancellationToken);
        time.CancelAfter(TimeSpan.FromSeconds(10));
        var pests = Enumerable.Range(0, 20).Select(pest => Task.Run(() => Pester(pest), CancellationToken.None)).ToArray();
        var newcomers = Task.Run(Arrive, CancellationToken.None);
        var waits = await AskUntil(neighbour, time.Token);
        await Task.WhenAll([newcomers, .. pests]);
        AssertPrompt(waits);

        // Every second connection waits for the answer to its login.
        async Task Pester(int pest)
        {
            while (!time.IsCancellationRequested)
            {
                using var peer = await Peer.Connect(server.Port);
                try
                {
                    await peer.Send(ClientRequestId.CMD_LOGIN_ON, new request.LoginReq { uid = Strangers + pest });
                    if (pest % 2 == 0) await peer.Expect<LoginResponse>(ClientRequestId.CMD_LOGIN_ON);
                    for (var i = 0; i < 10; i++) await peer.Send(Dear, new IntInfo());
                }
                catch (IOException) { }
            }
        }

        async Task Arrive()
        {
            while (!time.IsCancellationRequested)
                using (await Peer.Enter(server.Port, Pest)) await Task.Delay(100, CancellationToken.None);
        }
    }

    [Fact]
    public async Task Requests_beyond_a_fair_rate_wait_and_none_is_lost()
    {
        using var pest = await Peer.Enter(server.Port, Pest);
        var began = Stopwatch.GetTimestamp();
        var sending = Task.Run(async () =>
        {
            for (var i = 0; i < 1400; i++) await pest.Send(ClientRequestId.SYSTEM_NOTICE, new IntInfo());
        }, TestContext.Current.CancellationToken);
        for (var i = 0; i < 1400; i++) await pest.Expect<TitleAndContent>(ClientRequestId.SYSTEM_NOTICE);
        await sending;
        Assert.InRange(Stopwatch.GetElapsedTime(began).TotalSeconds, 2.5, 60);
    }

    [Fact]
    public async Task Connections_that_say_nothing_make_room_for_players()
    {
        var clock = new ShiftedClock();
        using var server = GameServer.Start(new() { Port = 0, Rules = PlayedGame.Rules, Clock = clock, Log = log.Enqueue });
        using var neighbour = await Peer.Enter(server.Port, Neighbour);
        List<Peer> silent = [];
        for (var i = 0; i < 250; i++) silent.Add(await Peer.Connect(server.Port));
        Assert.True(await silent[0].IsClosed());
        using var late = await Peer.Enter(server.Port, Pest);
        Assert.True(server.Where(Neighbour)!.Value.IsOnline);

        clock.Shift = TimeSpan.FromSeconds(11);
        Assert.True(await silent[^1].IsClosed());
        Assert.True(server.Where(Neighbour)!.Value.IsOnline && server.Where(Pest)!.Value.IsOnline);
        silent.ForEach(peer => peer.Dispose());
    }

    [Fact]
    public async Task New_accounts_are_created_at_a_limited_rate_that_existing_players_do_not_feel()
    {
        var clock = new ShiftedClock();
        using var server = GameServer.Start(new() { Port = 0, Rules = PlayedGame.Rules, Clock = clock, Log = log.Enqueue });
        for (var made = 0; made < 100; made++)
        {
            using var newcomer = await Peer.Connect(server.Port);
            await newcomer.Send(ClientRequestId.CMD_LOGIN_ON, new request.LoginReq());
            if (!await newcomer.IsLoggedIn()) break;
            Assert.InRange(made, 0, 60);
        }
        using (var old = await Peer.Connect(server.Port)) await old.LogIn(1);
        clock.Shift = TimeSpan.FromMinutes(1.1);
        using var next = await Peer.Connect(server.Port);
        Assert.True((await next.LogIn(0)).gameUid > 1);
    }

    /// <summary>Sends all frames in turn, each as soon as the last has been handled. If the client is thrown out, it comes back.</summary>
    async Task Flood(byte[][] frames, CancellationToken time)
    {
        while (!time.IsCancellationRequested)
        {
            using var pest = await Peer.Enter(server.Port, Pest);
            try
            {
                while (!time.IsCancellationRequested)
                {
                    await pest.Write(frames[turn++ % frames.Length]);
                    await pest.Send(ClientRequestId.SYSTEM_NOTICE, new IntInfo());
                    await pest.Expect<TitleAndContent>(ClientRequestId.SYSTEM_NOTICE);
                }
            }
            catch (IOException) { }
        }
    }

    /// <summary>Fields as long as they may be, longer, and as long as a message can hold; each with and without compression.</summary>
    static IEnumerable<byte[]> Frames(short command, Type? record)
    {
        // The last is about as much as a body may hold once it is decompressed.
        foreach (var length in new Func<int, int>[] { most => most, most => most * 3 / 2, _ => DataHelper.MaxInflatedSize / Texts(record) * 9 / 10 })
        {
            using var plain = new MemoryStream();
            if (record != null) RuntimeTypeModel.Default.Serialize(plain, Fill(record, length));
            foreach (var body in new[] { plain.ToArray(), DataHelper.Compress(plain.ToArray()) })
            {
                if (body.Length > FrameHeader.MaxBodyLength) continue;
                var frame = new byte[FrameHeader.RequestLength + body.Length];
                new FrameHeader(command, body.Length).WriteRequest(frame);
                body.CopyTo(frame, FrameHeader.RequestLength);
                yield return frame;
            }
        }
    }

    static int Texts(Type? record) => Math.Max(1, record?.GetProperties().Count(member => member.PropertyType == typeof(string)) ?? 0);

    static object Fill(Type type, Func<int, int> length)
    {
        var record = Activator.CreateInstance(type)!;
        foreach (var (index, member) in type.GetProperties().Where(member => member.IsDefined(typeof(ProtoMemberAttribute))).Index())
        {
            var most = member.GetCustomAttribute<MaxLengthAttribute>()?.Length is { } said ? length(said) : 0;
            if (member.GetValue(record) is System.Collections.IList list)
            {
                var item = member.PropertyType.GetGenericArguments()[0];
                // The elements of a list stay short, or the size would grow with the square of the length.
                for (var i = 0; i < Math.Min(most, item.IsPrimitive ? 200_000 : 20_000); i++) list.Add(Value(item, i, 20, _ => 20));
            }
            else member.SetValue(record, Value(member.PropertyType, index, most, length));
        }
        return record;
    }

    static object? Value(Type type, int index, int letters, Func<int, int> length) =>
        type == typeof(string) ? new string('a', letters)
        : type == typeof(bool) ? true
        : type.IsPrimitive ? Convert.ChangeType(Numbers[index % Numbers.Length], type, null)
        : Fill(type, length);
}
