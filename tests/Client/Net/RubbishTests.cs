using System.Threading.Tasks;
using Mox.Network;

namespace Nerrin.Client.Tests.Net;

/// <summary>Empty, cut-off and random bodies under every id, in both directions.</summary>
public sealed class RubbishTests : PlayedTests
{
    static readonly long[] Numbers = [0, 1, 2, 3, 6, -1, -2, 1001, 40001, 1000002, 23000001, 23000201, int.MaxValue, int.MinValue, long.MaxValue];

    readonly Random dice = new(int.TryParse(Environment.GetEnvironmentVariable("NERRIN_SEED"), out var seed) ? seed : 1);

    public RubbishTests() => game.WalkIn();

    /// <summary>Mere noise seldom gets past the decoder, so most are well-formed records with strange values.</summary>
    IEnumerable<byte[]> Bodies(int records)
    {
        yield return [];
        yield return Record(2)[..^1];
        var noise = new byte[40];
        dice.NextBytes(noise);
        yield return noise;
        for (var i = 0; i < records; i++) yield return Record(2);
    }

    byte[] Record(int depth)
    {
        List<byte> bytes = [];
        for (var (field, last) = (1, dice.Next(1, 7)); field <= last; field++)
        {
            var kind = dice.Next(10);
            if (kind == 0) bytes.AddRange([(byte)(field << 3 | 5), .. BitConverter.GetBytes(dice.Next(2) == 0 ? float.NaN : 1e30f)]);
            else if (kind < 3 && depth > 0 && Record(depth - 1) is var inner) bytes.AddRange([(byte)(field << 3 | 2), .. Varint(inner.Length), .. inner]);
            else bytes.AddRange([(byte)(field << 3), .. Varint(Numbers[dice.Next(Numbers.Length)])]);
        }
        return [.. bytes];
    }

    static IEnumerable<byte> Varint(long value)
    {
        var rest = (ulong)value;
        for (; rest > 127; rest >>= 7) yield return (byte)(rest | 128);
        yield return (byte)rest;
    }

    void AssertHeWalks()
    {
        var from = PlayedGame.Hero.LocalPosition;
        game.HoldUntil(Key.S, "the hero to take a step", () => Vector3.Distance(from, PlayedGame.Hero.LocalPosition) > 0.5f);
    }

    [Fact]
    public async Task The_server_refuses_rubbish_without_a_fault_and_carries_on()
    {
        long uid = 100;
        foreach (var command in Enum.GetValues<ClientRequestId>())
        foreach (var body in Bodies(6))
        {
            // Each body gets a connection of its own, since many of them end it.
            using var peer = await Peer.Enter(game.Server.Port, uid + dice.Next(3));
            var frame = new byte[FrameHeader.RequestLength + body.Length];
            new FrameHeader((short)command, body.Length, 0).WriteRequest(frame);
            body.CopyTo(frame, FrameHeader.RequestLength);
            await peer.Write(frame);
            game.Lockstep.Settle();
            // Some of the rubbish may have asked for the map.
            if (command == ClientRequestId.SCENE_ENTER_RAID) uid += 3;
        }
        Assert.DoesNotContain(game.ServerLog, line => line.Contains("Exception", StringComparison.Ordinal));
        game.Restart();
        game.WalkIn();
        AssertHeWalks();
    }

    [Fact]
    public void After_rubbish_from_the_server_a_sound_login_gives_a_working_game()
    {
        var uid = PlayedGame.Data.LoginUid;
        foreach (var command in NetworkManager.Instance!.m_msgHandlers.Keys.Order().ToArray())
        {
            foreach (var body in Bodies(10))
                NetworkManager.Instance.ProcessSocketMessage(new SocketConnectEventArgs { CmdID = command, bytesData = [.. body, 0], bytesSize = body.Length });
            game.Play(0.1);
        }
        game.Play(10);
        game.TakeFaults();
        // Some of the rubbish was taken for the answer to a login.
        PlayedGame.Data.UpdateCacheUid(uid);
        game.LogInAgain();
        game.Play(3);
        // And some for news that asks the player something, one question after the other.
        while (Scenes.Find("MessageBox") != null)
        {
            PanelManager.Close(Mox.GUI.PanelId.MESSAGE);
            game.Play(1);
        }
        AssertHeWalks();
    }
}
