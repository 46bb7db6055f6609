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
/// The local server runs in whichever of this player's windows was opened first. When that window closes, another one takes over.
/// Whoever runs it holds a lock on its world, so that a port held by a stranger is not taken for a server to join.
/// </summary>
sealed class ServerHost : IDisposable
{
    /// <summary>Tries to start a server while the game has no connection, since the program that ran the server may have ended.</summary>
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
                // The hero is as the ended server has saved him, and whatever he went on to do would be lost.
                MoxMain.Instance.Enabled = Enabled = false;
                MoxMain.FailStart(e);
            }
        }
    }

    const int PortsTried = 20;

    /// <summary>How long the end of the program may be held up. Windows waits for five seconds when a console has been closed.</summary>
    static readonly TimeSpan LongestSave = TimeSpan.FromSeconds(4);

    readonly ServerOptions? options;
    FileStream? hold;

    public ServerHost(Options asked, Lockstep? lockstep = null)
    {
        var (host, port) = (asked.Server?.Host, asked.Server?.Port ?? asked.Port);
        var address = host ?? Prefs.GetString(PlayerPrefsKeyConstants.LoginIP);
        var isOwn = host == null && address == MoxMain.Loopback;
        // The own server has a name apart, since at the port that was asked for there may be a stranger's, which has other players.
        (MoxMain.GivenServer, MoxMain.FoundDamage) = ((host, port, $"{(isOwn ? "own" : address)}:{port}"), null);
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
        // Where nothing can be written, the lock would seem to be held.
        Storage.Prepare(Path.GetDirectoryName(PortFile)!);
        if (TryStart()) return;
        Log.Info($"there is a server on port {MoxMain.GivenServer?.Port} already: joining it");
        var watcher = new SceneObject("ServerHost");
        watcher.KeepAcrossScenes();
        watcher.AddComponent<Watcher>().Host = this;
    }

    internal static string StateFile(int port) => Path.Combine(Options.Home, "server", $"{port}.db");

    /// <summary>The server in this program; null while another program runs it.</summary>
    public GameServer? Server { get; private set; }

    string PortFile => Path.ChangeExtension(options!.StateFile!, "port");

    /// <summary>Starts the server. Returns false when another game serves this world; its port is known then.</summary>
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
            // While this window shows why, others have to find out for themselves: they must neither wait for its server, nor open the save beside it.
            Server?.Dispose();
            hold.Dispose();
            (Server, hold) = (null, null);
            throw;
        }
    }

    bool Serve()
    {
        // Windows reserves ports in blocks of a hundred. So after the last try the system chooses one, which is what 0 asks for.
        var last = Math.Min(options!.Port + PortsTried, IPEndPoint.MaxPort);
        for (var port = options.Port; ; port = port < last ? port + 1 : 0)
        {
            try { Server = GameServer.Start(options with { Port = port }); }
            catch (PortTakenException e) when (port != 0)
            {
                // Whoever plays from the same folder of data has been found by the lock. A stranger's server must not be joined: his world has other players.
                Log.Info(e.IsReserved ? $"port {port} is reserved by the system: trying another one"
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
        MoxMain.GivenServer = MoxMain.GivenServer!.Value with { Port = port };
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
