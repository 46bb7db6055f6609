using System;
using System.Globalization;
using System.IO;
using System.Net;
using Mox;
using Mox.Constants;
using Mox.Engine;
using Mox.Language;
using Nerrin.Driving;
using Nerrin.Engine;
using Nerrin.Server;

namespace Nerrin;

/// <summary>
/// Runs the local server in whichever of this player's windows was opened first. When that window closes, another takes over. The program that runs
/// the server holds a lock on its world, so that another program on the same port isn't mistaken for a server to join.
/// </summary>
sealed class ServerHost : IDisposable
{
    /// <summary>Tries to start a server while the game has no connection, since the program that ran it may have ended.</summary>
    sealed class Watcher : Component
    {
        const float Interval = 1;

        [NotData] public ServerHost Host = null!;
        double next;

        public override void FrameStep()
        {
            if (Host.Server != null || GameDataMgr.Instance.tcpClient.Connected || Clock.RealNow < next) return;
            next = Clock.RealNow + Interval;
            try
            {
                if (Host.TryStart()) GameDataMgr.Instance.NoteTakeover();
            }
            catch (NotKeptException e)
            {
                // The hero is now as the old server saved him, and anything that he went on to do would be lost.
                MoxMain.Instance.Enabled = Enabled = false;
                MoxMain.FailStart(e);
            }
        }
    }

    const int PortsTried = 20;

    /// <summary>How long the end of the program may be delayed. Windows waits for five seconds after a console has been closed.</summary>
    static readonly TimeSpan LongestSave = TimeSpan.FromSeconds(4);

    readonly ServerOptions? options;
    FileStream? hold;

    public ServerHost(Options asked, Lockstep? lockstep = null)
    {
        var (host, port) = (asked.Server?.Host, asked.Server?.Port ?? asked.Port);
        var address = host ?? Prefs.GetString(PlayerPrefsKeyConstants.LoginIP);
        var isOwn = host == null && address == MoxMain.Loopback;
        // Our own server has a separate name, since the requested port may belong to someone else's, which has other players.
        (MoxMain.GivenServer, MoxMain.FoundDamage) = (new(host, port, $"{(isOwn ? "own" : address)}:{port}"), null);
        if (!isOwn) return;
        options = new ServerOptions
        {
            Port = asked.Port,
            Clock = Clock.Wall,
            Rules = GameRules.FromTables(asked.World),
            StateFile = StateFile(asked.Port),
            Announcement = asked.Announcement,
            Download = asked.Download,
            BreakAfter = asked.BreakAfter,
            Log = Log.Info,
        };
        options = lockstep?.Fit(options) ?? options;
        Window.Killed += Save;
        MoxMain.HasGuests = () => Server?.HasOthers(GameDataMgr.Instance.LoginUid) == true;
        // If nothing can be written, the lock would seem to be taken.
        Storage.Prepare(Path.GetDirectoryName(PortFile)!);
        if (TryStart()) return;
        Log.Info($"there's already a server on port {MoxMain.GivenServer?.Port}: joining it");
        var watcher = new SceneObject("ServerHost");
        watcher.KeepAcrossScenes();
        watcher.AddComponent<Watcher>().Host = this;
    }

    internal static string StateFile(int port) => Path.Combine(Options.Home, "server", $"{port}.db");

    /// <summary>The server in this program; null while another program runs it.</summary>
    public GameServer? Server { get; private set; }

    string PortFile => Path.ChangeExtension(options!.StateFile!, "port");

    /// <summary>Starts the server. Returns false if another game is serving this world; its port is then known.</summary>
    bool TryStart()
    {
        var lockFile = Path.ChangeExtension(PortFile, "lock");
        try { hold ??= new FileStream(lockFile, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None); }
        catch (UnauthorizedAccessException e) { throw NotKeptException.Of(e, lockFile); }
        catch (IOException)
        {
            Join(File.Exists(PortFile) && int.TryParse(File.ReadAllText(PortFile), CultureInfo.InvariantCulture, out var port) ? port : options!.Port);
            return false;
        }
        try { return Serve(); }
        catch
        {
            // While this window shows the reason, other windows have to find out for themselves. They must neither wait for this window's server, nor
            // open the save at the same time.
            Server?.Dispose();
            hold.Dispose();
            (Server, hold) = (null, null);
            throw;
        }
    }

    bool Serve()
    {
        // Windows reserves ports in blocks of a hundred. So if all these ports are taken, the system chooses one, which is what 0 asks for.
        var last = Math.Min(options!.Port + PortsTried, IPEndPoint.MaxPort);
        for (var port = options.Port; ; port = port < last ? port + 1 : 0)
        {
            try { Server = GameServer.Start(options with { Port = port }); }
            catch (PortTakenException e) when (port != 0)
            {
                // If another window were using the same data folder, the lock would have shown it. So this is someone else's server, and must not be
                // joined: its world has other players.
                Log.Info(e.IsReserved ? $"port {port} is reserved by the system: trying another"
                    : $"port {port} is held by another program, or by a game that keeps its data in another folder: trying another one; --server {MoxMain.Loopback}:{port} would join that game");
                continue;
            }
            catch (SaveException e) { throw new NotKeptException(LanguageString.GetLangDefault($"{(int)e.Fault}"), e.File, e); }
            MoxMain.FoundDamage = Server.Damage is { } damage ? (damage.Aside, damage.Since) : null;
            File.WriteAllText(PortFile, Server.Port.ToString(CultureInfo.InvariantCulture));
            Join(Server.Port);
            return true;
        }
    }

    static void Join(int port)
    {
        MoxMain.GivenServer = MoxMain.GivenServer! with { Port = port };
        // The game reads the port when it starts. If this server takes over later, the running game has to be given the new port.
        if (MoxMain.Instance != null) MoxMain.Instance.InitIPAndPort();
    }

    void Save() => Server?.Save(LongestSave);

    public void Dispose()
    {
        Server?.Dispose();
        hold?.Dispose();
        Window.Killed -= Save;
    }
}
