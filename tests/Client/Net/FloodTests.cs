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

/// <summary>One client sends as much as it can, in real time; another plays beside him.</summary>
public sealed class FloodTests : IDisposable
{
    const int DryCreek = 23000104;
    const long Neighbour = 1, Pest = 2, Strangers = 1000;

    /// <summary>Some that a server takes for ids, counts and choices.</summary>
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

    [Fact]
    public async Task Whatever_a_client_sends_his_neighbour_is_answered_within_half_a_second()
    {
        for (var uid = Strangers; uid < Strangers + 3000; uid++) server.PatchAccount(uid, []);
        var frames = server.World.Requests.SelectMany(request => Frames((short)request.Id, request.Record)).ToArray();
        using var neighbour = await Peer.Enter(server.Port, Neighbour);
        using var time = CancellationTokenSource.CreateLinkedTokenSource(TestContext.Current.CancellationToken);
        time.CancelAfter(TimeSpan.FromSeconds(10));
        var flood = Task.Run(() => Flood(frames, time.Token), CancellationToken.None);
        List<double> waits = [];
        while (!time.IsCancellationRequested)
        {
            var asked = Stopwatch.GetTimestamp();
            await neighbour.Send(ClientRequestId.SYSTEM_NOTICE, new IntInfo());
            await neighbour.Expect<TitleAndContent>(ClientRequestId.SYSTEM_NOTICE);
            waits.Add(Stopwatch.GetElapsedTime(asked).TotalSeconds);
            await Task.Delay(50, CancellationToken.None);
        }
        await flood;
        Assert.True(turn > frames.Length, $"only {turn} of {frames.Length} requests were sent");
        waits.Sort();
        // The machine may be busy with something else once.
        Assert.True(waits.Count > 50 && waits[^2] < 0.5, $"{waits.Count} answers took up to {string.Join(", ", waits.TakeLast(5))} seconds");
        Assert.DoesNotContain(log, line => line.Contains("Exception", StringComparison.Ordinal));
    }

    /// <summary>All that he has, in turn; thrown out, he comes back.</summary>
    async Task Flood(byte[][] frames, CancellationToken time)
    {
        while (!time.IsCancellationRequested)
        {
            using var pest = await Peer.Enter(server.Port, Pest);
            var reading = pest.IsClosed();
            try
            {
                while (!time.IsCancellationRequested && !reading.IsCompleted) await pest.Write(frames[turn++ % frames.Length]).WaitAsync(time);
            }
            catch (Exception e) when (e is IOException or OperationCanceledException) { }
            pest.Dispose();
            await reading;
        }
    }

    /// <summary>Its fields as long as they may be, longer, and as long as a message can be; each packed and not.</summary>
    static IEnumerable<byte[]> Frames(short command, Type? record)
    {
        foreach (var length in new[] { 1.0, 1.5, 1000 })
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

    static object Fill(Type type, double length)
    {
        var record = Activator.CreateInstance(type)!;
        foreach (var (index, member) in type.GetProperties().Where(member => member.IsDefined(typeof(ProtoMemberAttribute))).Index())
        {
            var most = (int)((member.GetCustomAttribute<MaxLengthAttribute>()?.Length ?? 0) * length);
            if (member.GetValue(record) is System.Collections.IList list)
            {
                var item = member.PropertyType.GetGenericArguments()[0];
                // A nested list would otherwise grow by the square.
                for (var i = 0; i < Math.Min(most, 20_000); i++) list.Add(Value(item, i, Math.Min(most, 200), 1));
            }
            else member.SetValue(record, Value(member.PropertyType, index, most, length));
        }
        return record;
    }

    static object? Value(Type type, int index, int letters, double length) =>
        type == typeof(string) ? string.Create(letters, index, (text, seed) => text.Fill((char)('a' + seed % 26)))
        : type == typeof(bool) ? true
        : type.IsPrimitive ? Convert.ChangeType(Numbers[index % Numbers.Length], type, null)
        : Fill(type, length);
}
