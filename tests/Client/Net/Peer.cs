using System.Net;
using System.Net.Sockets;
using System.Threading;
using System.Threading.Tasks;
using Mox.Network;
using response;

namespace Nerrin.Client.Tests.Net;

/// <summary>
/// A client that speaks only the protocol. Beside a <see cref="PlayedGame"/>, the next frame waits until the server has handled what the client has sent;
/// what the server sends after a delay comes only as frames pass, so play before you expect it.
/// </summary>
sealed class Peer : IDisposable
{
    readonly TcpClient tcp = new();
    readonly CancellationTokenSource patience = new(TimeSpan.FromMinutes(3));
    readonly LineEnd end = new();

    public static async Task<Peer> Connect(int port)
    {
        var peer = new Peer();
        await peer.tcp.ConnectAsync(IPAddress.Loopback, port, peer.patience.Token);
        peer.end.Port = ((IPEndPoint)peer.tcp.Client.LocalEndPoint!).Port;
        if (PlayedGame.Current is { } game && game.Server.Port == port) game.Lockstep.Watch(peer.end);
        return peer;
    }

    /// <summary>Connects, logs in and enters the place, and has then read everything that belongs to it.</summary>
    public static async Task<Peer> Enter(int port, long uid)
    {
        var peer = await Connect(port);
        await peer.LogIn(uid);
        await peer.Arrive();
        return peer;
    }

    public async Task<LoginResponse> LogIn(long uid)
    {
        await Send(ClientRequestId.CMD_LOGIN_ON, new request.LoginReq { uid = uid });
        return await Expect<LoginResponse>(ClientRequestId.CMD_LOGIN_ON);
    }

    /// <summary>Loads the place it is sent to, and returns who is there.</summary>
    public async Task<map.S2C_actorEnterScene> Arrive()
    {
        var scene = await Expect<map.S2C_sceneInfo>(ServerPushId.ENTER_SCENE);
        await Send(ClientRequestId.SCENE_READY, new map.C2S_ready { raidId = scene.raidId });
        return await Expect<map.S2C_actorEnterScene>(ServerPushId.ENTER_SCENE_ACTOR_LIST);
    }

    public Task Send<T>(ClientRequestId command, T record)
    {
        var body = DataHelper.ObjectToBytes(record, out var zipped);
        var frame = new byte[FrameHeader.RequestLength + body.Length];
        new FrameHeader((short)command, body.Length, zipped ? FrameHeader.Compressed : (byte)0).WriteRequest(frame);
        body.CopyTo(frame, FrameHeader.RequestLength);
        return Write(frame);
    }

    public Task Write(byte[] bytes)
    {
        end.Sent += bytes.Length;
        return tcp.GetStream().WriteAsync(bytes, patience.Token).AsTask();
    }

    public async Task<(int Command, short Status, byte[] Body)> Next()
    {
        var head = new byte[FrameHeader.ReplyLength];
        await tcp.GetStream().ReadExactlyAsync(head, patience.Token);
        var header = FrameHeader.ReadReply(head);
        var body = new byte[header.BodyLength];
        await tcp.GetStream().ReadExactlyAsync(body, patience.Token);
        return (header.Command, header.Status, body);
    }

    /// <summary>Skips whatever comes before it.</summary>
    public async Task<T> Expect<T>(Enum command) where T : class
    {
        while (true)
        {
            var (id, status, body) = await Next();
            if (id != Convert.ToInt32(command)) continue;
            Xunit.Assert.Equal(0, status);
            return DataHelper.BytesToObject<T>([.. body, 0], 0, body.Length)!;
        }
    }

    /// <summary>The status of the next answer to that command.</summary>
    public async Task<short> Status(ClientRequestId command)
    {
        while (true)
        {
            var (id, status, _) = await Next();
            if (id == (int)command) return status;
        }
    }

    /// <summary>Whether the login is answered, rather than the connection closed.</summary>
    public async Task<bool> IsLoggedIn()
    {
        try { return await Status(ClientRequestId.CMD_LOGIN_ON) == 0; }
        catch (System.IO.IOException) { return false; }
    }

    public async Task<bool> IsClosed()
    {
        try
        {
            while (true) await Next();
        }
        catch (Exception e) when (e is System.IO.IOException or InvalidOperationException) { return true; }
        catch (OperationCanceledException) { return false; }
    }

    public void Dispose()
    {
        tcp.Dispose();
        end.IsClosed = end.IsOver = true;
        patience.Dispose();
    }
}
