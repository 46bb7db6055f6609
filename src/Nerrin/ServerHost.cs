using System;
using System.IO;
using Mox;
using Mox.Constants;
using Mox.Engine;
using Nerrin.Driving;
using Nerrin.Engine;
using Nerrin.Server;

namespace Nerrin;

/// <summary>The local server, in this program or in another one that was first. When that one goes, this takes over.</summary>
sealed class ServerHost : IDisposable
{
    /// <summary>Tries the port for as long as the game is without a connection.</summary>
    sealed class Watcher : Component
    {
        const float Interval = 1;

        [NotData] public ServerHost Host = null!;
        double next;

        public override void FrameStep()
        {
            if (Host.Server != null || GameDataMgr.Instance.tcpClient.Connected || Clock.RealNow < next) return;
            next = Clock.RealNow + Interval;
            Host.TryStart();
        }
    }

    readonly ServerOptions? options;

    public ServerHost(Options asked, Lockstep? lockstep = null)
    {
        MoxMain.GivenServer = (asked.Server?.Host, asked.Server?.Port ?? asked.Port);
        if (asked.Server != null || Prefs.GetString(PlayerPrefsKeyConstants.LoginIP) != MoxMain.Loopback) return;
        options = new ServerOptions
        {
            Port = asked.Port,
            Rules = GameRules.FromTables(asked.World),
            StateFile = Path.Combine(Options.Home, "server", $"{asked.Port}.db"),
            Announcement = asked.Announcement,
            BreakAfter = asked.BreakAfter,
            Log = Log.Info,
        };
        options = lockstep?.Fit(options) ?? options;
        if (TryStart()) return;
        Log.Info($"there is a server on port {asked.Port} already: joining it");
        var watcher = new SceneObject("ServerHost");
        watcher.KeepAcrossScenes();
        watcher.AddComponent<Watcher>().Host = this;
    }

    /// <summary>Null while the game plays on somebody else's.</summary>
    public GameServer? Server { get; private set; }

    bool TryStart()
    {
        try { Server = GameServer.Start(options!); }
        catch (PortTakenException) { return false; }
        return true;
    }

    public void Dispose() => Server?.Dispose();
}
