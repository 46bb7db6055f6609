using System;
using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Threading;
using System.Threading.Tasks;

namespace Nerrin.Server;

/// <summary>Where a hero stands; the angle is in degrees.</summary>
public readonly record struct Standing(int RaidId, float X, float Z, float Angle, bool IsOnline);

/// <summary>The port is in use, most likely by the server of another running game, which can be joined.</summary>
public sealed class PortTakenException(int port, Exception inner) : IOException($"port {port} is taken", inner)
{
    public int Port => port;
}

/// <summary>The local game server. It listens on this machine only. All members may be called from any thread.</summary>
public sealed class GameServer : IDisposable
{
    static readonly TimeSpan SaveInterval = TimeSpan.FromSeconds(5);

    readonly ServerOptions options;
    readonly World world;
    volatile Socket? listener;
    PeriodicTimer[] timers = [];

    GameServer(ServerOptions options)
    {
        this.options = options;
        // The port first: whoever holds it may be using the same file.
        listener = Listen(options.Port);
        Port = ((IPEndPoint)listener.LocalEndPoint!).Port;
        try
        {
            world = new World(options, Log);
        }
        catch
        {
            listener.Dispose();
            throw;
        }
        Run();
    }

    public int Port { get; }

    /// <exception cref="PortTakenException"/>
    public static GameServer Start(ServerOptions options) => new(options);

    /// <summary>Ends all connections and saves. May be called twice.</summary>
    public void Stop()
    {
        if (Interlocked.Exchange(ref listener, null) is not { } socket) return;
        foreach (var timer in timers) timer.Dispose();
        world.End();
        // The port last: another program may be waiting to take it over, and will then read the file.
        socket.Dispose();
        Log("stopped");
    }

    /// <summary>Listens again on the same port.</summary>
    public void Restart()
    {
        Stop();
        listener = Listen(Port);
        Run();
    }

    public void Dispose() => Stop();

    /// <summary>Cuts a player's connection, as a failing line would.</summary>
    public bool Drop(long uid) => world.Ask(() =>
    {
        var player = world.Find(uid);
        player?.Session.Abort("the line was cut");
        return player != null;
    });

    public Standing? Where(long uid) => world.Ask<Standing?>(() => world.FindAccount(uid) is { } account
        ? new Standing(account.RaidId, account.X, account.Z, account.Angle, world.Find(uid) != null)
        : null);

    /// <summary>Lets marches over the map be over so many times sooner (infinity: at once), for tests and scripted play.</summary>
    public double MarchPace { set => world.Ask(() => world.MarchPace = value); }

    static Socket Listen(int port)
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        try
        {
            socket.Bind(new IPEndPoint(IPAddress.Loopback, port));
            socket.Listen();
            return socket;
        }
        catch (SocketException e)
        {
            socket.Dispose();
            if (e.SocketErrorCode == SocketError.AddressAlreadyInUse) throw new PortTakenException(port, e);
            throw;
        }
    }

    void Run()
    {
        timers = [Every(options.Rules.PushInterval, world.Tick), Every(SaveInterval, world.Save)];
        _ = Accept(listener!);
        Log($"listening on port {Port}");
    }

    async Task Accept(Socket socket)
    {
        while (true)
        {
            try
            {
                var client = await socket.AcceptAsync();
                client.NoDelay = true;
                var session = new Session(client, world);
                world.Join(session);
                if (listener != socket) session.Abort("the server stopped");
                // Not on this thread: a client that never stops talking must not keep the next one out.
                _ = Task.Run(session.Run);
            }
            catch (Exception) when (listener != socket) { return; }
            catch (Exception e) when (e is SocketException or IOException) { Log($"a client failed to connect: {e.Message}"); }
        }
    }

    PeriodicTimer Every(TimeSpan interval, Action work)
    {
        var timer = new PeriodicTimer(interval);
        _ = Repeat(timer, work);
        return timer;
    }

    async Task Repeat(PeriodicTimer timer, Action work)
    {
        while (await timer.WaitForNextTickAsync())
        {
            try
            {
                work();
            }
            catch (Exception e)
            {
                Log($"{work.Method.Name} failed: {e}");
            }
        }
    }

    void Log(string line) => options.Log($"server: {line}");
}
