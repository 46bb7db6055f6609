using System.Collections.Concurrent;
using System.Diagnostics;
using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Text.Json.Nodes;
using System.Threading;
using System.Threading.Tasks;

namespace Nerrin.Server;

/// <summary>The place where a hero stands. The angle is in degrees.</summary>
public readonly record struct Standing(int RaidId, float X, float Z, float Angle, bool IsOnline);

/// <summary>
/// Thrown when the port isn't available. Either another program is using it, most likely another running game whose server can be joined,
/// or the system has reserved it.
/// </summary>
public sealed class PortTakenException(int port, SocketException inner) : IOException($"port {port} is taken", inner)
{
    public int Port => port;

    /// <summary>Whether the system has reserved the port, so that no game can be joined there.</summary>
    public bool IsReserved => inner.SocketErrorCode == SocketError.AccessDenied;
}

/// <summary>The local game server. It listens on this machine only. All members may be called from any thread.</summary>
public sealed class GameServer : IDisposable
{
    /// <summary>How often all changes are saved. A crash may cost a player at most five seconds of play; the other three allow for a slow disk.</summary>
    static readonly TimeSpan SaveInterval = TimeSpan.FromSeconds(2);

    /// <summary>How long the server waits after it couldn't let a client in, for example because the system has no free sockets.</summary>
    static readonly TimeSpan AcceptPause = TimeSpan.FromSeconds(0.5);

    readonly ServerOptions options;
    readonly World world;
    volatile Socket? listener;
    ITimer[] timers = [];

    /// <summary>Held during a tick and during a save. The server stops only between them, since another program may then use the file.</summary>
    readonly Lock ticking = new(), saving = new();

    /// <summary>The server's ends of all connections, by the client's port.</summary>
    readonly ConcurrentDictionary<int, Mox.Network.LineEnd> lines = [];

    GameServer(ServerOptions options)
    {
        this.options = options;
        // The port is taken before the file is opened, since a server that holds the port may be using that file.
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

    /// <summary>What was wrong with the file at the start; null when it was sound.</summary>
    public Damage? Damage => world.Store.Damage;

    /// <exception cref="PortTakenException"/>
    /// <exception cref="SaveException"/>
    public static GameServer Start(ServerOptions options) => new(options);

    /// <summary>Ends all connections and saves. Can safely be called twice.</summary>
    public void Stop()
    {
        if (Interlocked.Exchange(ref listener, null) is not { } socket) return;
        var began = Stopwatch.GetTimestamp();
        foreach (var timer in timers) timer.Dispose();
        lock (ticking)
            lock (saving) world.End();
        // The port is freed last: another program may be waiting to take it over, and will read the file then.
        socket.Dispose();
        Log($"stopped within {Stopwatch.GetElapsedTime(began).TotalMilliseconds:F0} ms");
    }

    /// <summary>Listens again on the same port.</summary>
    public void Restart()
    {
        Stop();
        listener = Listen(Port);
        Run();
    }

    public void Dispose() => Stop();

    /// <summary>Saves all changes at once, for a program that is about to be ended. Waits no longer than the given time, since the world's turn may hang.</summary>
    public void Save(TimeSpan patience)
    {
        var last = new Thread(() =>
        {
            lock (saving)
            {
                // By stopping, the server has saved everything.
                if (listener == null) return;
                Try(Save);
                Try(world.Store.KeepCopy);
                // Others have kept playing while the copy was written.
                Try(Save);
            }
        }) { IsBackground = true };
        last.Start();
        last.Join(patience);
    }

    void Save() => world.Save();

    /// <summary>Whether anybody but that player is online.</summary>
    public bool HasOthers(long uid) => world.Ask(() => world.Players.Any(player => player.Uid != uid));

    /// <summary>Cuts a player's connection, as if the network had failed.</summary>
    public bool Drop(long uid) => world.Ask(() =>
    {
        var player = world.Find(uid);
        player?.Session.Abort("the line was cut");
        return player != null;
    });

    public Standing? Where(long uid) => world.Ask<Standing?>(() => world.FindAccount(uid) is { } account
        ? new Standing(account.RaidId, account.X, account.Z, account.Angle, world.Find(uid) != null)
        : null);

    /// <summary>Everything that is saved of an account, as it is now; null if there is no such account.</summary>
    public JsonObject? ReadAccount(long uid) => world.Ask(() => world.ReadAccount(uid));

    /// <summary>Writes values over those of an account that isn't logged in. A new account is created first.</summary>
    public void PatchAccount(long uid, JsonObject patch) => world.Ask(() => world.PatchAccount(uid, patch));

    /// <summary>Moves a player to the entrance of that raid, if it exists, for his next log-in. 0 stands for a new player. Returns the player's ID.</summary>
    public long Put(long uid, uint raidId) => world.Ask(() =>
    {
        var account = world.PatchAccount(uid == 0 ? world.Store.NewUid() : uid, []);
        if (world.Get<Neighbors>().FindRaid(account, (int)raidId) is { } raid) account.PutAtEntrance(raid);
        return account.Uid;
    });

    /// <summary>The bytes sent to and received from the client on that port; null unless it is connected or just being disconnected.</summary>
    public (long Sent, long Taken, bool IsClosed)? Traffic(int clientPort) =>
        lines.GetValueOrDefault(clientPort) is { IsOver: false } end && end.Taken is var taken ? (end.Sent, taken, end.IsClosed) : null;

    /// <summary>For tests that reach into a feature; only within <see cref="World.Ask"/>.</summary>
    internal World World => world;

    /// <summary>The speed of marches over the map, as a multiple of the usual one; infinity ends them at once. For tests and scripted play.</summary>
    public double MarchPace { set => world.Ask(() => world.MarchPace = value); }

    /// <summary>Whether new connections get nothing beyond the protocol. For tests and scripted play.</summary>
    public bool IsPlain { set => world.Ask(() => world.IsPlain = value); }

    /// <summary>Sets the announcement that players read when they log in.</summary>
    public void Announce(string text) => world.Ask(() => world.Get<Notices>().Announcement = text);

    /// <summary>Counts down to a break for maintenance.</summary>
    public void PlanBreak(TimeSpan wait) => world.Ask(() =>
    {
        world.Get<Notices>().PlanBreak(wait);
        return true;
    });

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
            if (e.SocketErrorCode is SocketError.AddressAlreadyInUse or SocketError.AccessDenied) throw new PortTakenException(port, e);
            throw;
        }
    }

    void Run()
    {
        // Saving goes by the real clock, since it guards against crashes.
        timers = [Every(options.Rules.PushInterval, options.Clock, ticking, world.Tick), Every(SaveInterval, TimeProvider.System, saving, Save)];
        _ = Accept(listener!);
        Log($"listening on port {Port}");
    }

    async Task Accept(Socket socket)
    {
        while (true)
        {
            Socket client;
            try { client = await socket.AcceptAsync(); }
            catch (Exception) when (listener != socket) { return; }
            catch (Exception e)
            {
                Log($"no client can connect: {e.Message}");
                await Task.Delay(AcceptPause);
                continue;
            }
            try
            {
                client.NoDelay = true;
                var session = new Session(client, world);
                world.Join(session);
                if (listener != socket) session.Abort("the server stopped");
                lines[session.End.Port] = session.End;
                _ = session.Run().ContinueWith(_ => lines.TryRemove(new(session.End.Port, session.End)), TaskScheduler.Default);
            }
            catch (Exception e)
            {
                client.Dispose();
                if (listener != socket) return;
                Log($"a client failed to connect: {e.Message}");
            }
        }
    }

    /// <param name="atWork">Held while the work is done.</param>
    ITimer Every(TimeSpan interval, TimeProvider clock, Lock atWork, Action work) => clock.CreateTimer(_ =>
    {
        // While the world's turn hangs, those waiting for it must not use up all threads: the signal that ends the program needs one.
        if (!atWork.TryEnter()) return;
        if (listener != null) Try(work);
        atWork.Exit();
    }, null, interval, interval);

    void Try(Action work)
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

    void Log(string line) => options.Log($"server: {line}");
}
