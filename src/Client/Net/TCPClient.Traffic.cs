using System.Net;
using System.Net.Sockets;
using System.Threading;
using System.Threading.Tasks;
using static Mox.Network.SocketConnectEventArgs;

namespace Mox.Network;

// Connects, receives and sends, on threads of the connection.
partial class TCPClient
{
    async Task Run(Link own, string host, int port)
    {
        try
        {
            var addresses = await Dns.GetHostAddressesAsync(host).ConfigureAwait(false);
            if (!await Open(own, addresses, port).ConfigureAwait(false)) return;
        }
        catch (Exception e)
        {
            if (!Close(own)) return;
            Log.Warning($"no connection to {host}:{port}: {e.Message}");
            Tell(NetSocketTypes.SOCKET_CONN, ConnectFail);
            return;
        }
        Tell(NetSocketTypes.SOCKET_CONN, Success);
        own.End.Port = ((IPEndPoint)own.Socket!.LocalEndPoint!).Port;
        await Receive(own).ConfigureAwait(false);
        own.Socket!.Dispose();
    }

    /// <summary>Tries the addresses one after the other. False if the attempt was given up in the meantime.</summary>
    async Task<bool> Open(Link own, IPAddress[] addresses, int port)
    {
        for (var i = 0; ; i++)
        {
            Log.Debug($"ip:{addresses[i]}");
            var socket = new Socket(addresses[i].AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            if (!Advance(own, LinkState.Connecting, socket)) return false;
            try
            {
                await socket.ConnectAsync(addresses[i], port).ConfigureAwait(false);
                return Advance(own, LinkState.Connected, socket);
            }
            catch (SocketException) when (i + 1 < addresses.Length)
            {
                socket.Dispose();
            }
        }
    }

    async Task Receive(Link own)
    {
        var buffer = new byte[(int)TCPCmdPacketSize.RECV_MAX_SIZE];
        try
        {
            while (true)
            {
                var count = await own.Socket!.ReceiveAsync(buffer).ConfigureAwait(false);
                if (own.State == LinkState.Closed) return;
                if (count == 0) break;
                Take(own, buffer, count);
                if (!own.HasHeard) own.Timer!.Dispose();
                own.HasHeard = true;
                own.End.Taken += count;
            }
        }
        catch (Exception e) when (own.State == LinkState.Closed && e is SocketException or ObjectDisposedException) { return; }
        catch (SocketException e)
        {
            Log.Warning($"Receive null, {e.SocketErrorCode}");
        }
        catch (Exception e)
        {
            Log.Error("the received data could not be handled", e);
            Tell(NetSocketTypes.SOCKET_RECV, Failed);
        }
        Carry(own, outwards: false, () => CloseAndTell(own));
    }

    void Take(Link own, byte[] buffer, int count)
    {
        // If the bytes are delayed on purpose, they need an array of their own, since the next ones are read into the same buffer.
        if (Wire != null) buffer = buffer[..count];
        Carry(own, outwards: false, () =>
        {
            Interlocked.Add(ref snTotalRecvCount, count);
            if (!Assemble(own, buffer, count)) CloseAndTell(own);
        });
    }

    /// <summary>Puts messages together from the received bytes. False if the bytes make no sense.</summary>
    static bool Assemble(Link own, byte[] buffer, int count)
    {
        for (var at = 0; at < count;)
        {
            at = own.Assembler.WriteData(buffer, at, count - at);
            if (own.State == LinkState.Closed) return true;
            if (at >= 0) continue;
            Log.Warning($"the server announced a message of {own.Assembler.PacketDataSize} bytes: closing the connection");
            return false;
        }
        return true;
    }

    async Task Send(Link own, Socket socket, TCPOutPacket packet)
    {
        try
        {
            await socket.SendAsync(packet.PacketBytes.AsMemory()).ConfigureAwait(false);
            packet.ReleasePacket();
        }
        catch (Exception e) when (own.State == LinkState.Closed && e is SocketException or ObjectDisposedException) { }
        catch (SocketException e)
        {
            Log.Debug($"SendFail==>{e.SocketErrorCode}");
            CloseAndTell(own);
        }
        catch (Exception e)
        {
            Log.Error("sending failed", e);
            Tell(NetSocketTypes.SOCKET_SEND, Failed);
        }
    }
}
