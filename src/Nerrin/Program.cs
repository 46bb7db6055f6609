using System;
using System.IO;
using Mox;
using Nerrin.Engine;
using Nerrin.Play;
using Nerrin.Server;

namespace Nerrin;

static class Program
{
    static int Main(string[] args)
    {
        Options options;
        try { options = Options.Read(args); }
        catch (FormatException e)
        {
            Console.Error.WriteLine(e.Message);
            return 2;
        }
        if (options.WantsHelp)
        {
            Console.WriteLine(Options.Help);
            return 0;
        }
        return Run(options);
    }

    static int Run(Options options)
    {
        if (options.Verbose) Log.Lowest = LogLevel.Debug;
        var clock = Clock.RealNow;
        Boot.Prepare(options.ProfileFolder, options.World);
        if (!Window.Open("Nerrin", options.Size.Width, options.Size.Height)) return 1;
        Log.Info($"window: {Clock.RealNow - clock:F1} s");

        Exception? fault = null;
        void Fail(Exception e) => FaultScreen.Show((fault = e).Message);
        MoxMain.StartUpFailed += Fail;
        GameServer? server = null;
        try
        {
            server = StartServer(options);
            Boot.OpenFirstScene();
        }
        catch (Exception e)
        {
            Log.Error("the local server can't start", e);
            Fail(e);
        }
        var play = options.Play == null ? null : new Player(options.Play, options.Shots, server);
        Window.Run();
        Boot.TakeDown();
        server?.Dispose();
        return play?.Report() ?? (fault == null ? 0 : 1);
    }

    /// <summary>None when the player named another, or when one runs already: then that one is joined.</summary>
    static GameServer? StartServer(Options options)
    {
        MoxMain.GivenServer = options.Server ?? ("127.0.0.1", options.Port);
        if (options.Server != null) return null;
        try
        {
            return GameServer.Start(new ServerOptions
            {
                Port = options.Port,
                Rules = GameRules.FromTables(options.World),
                StateFile = Path.Combine(Options.Home, "server", $"{options.Port}.json"),
                Log = Log.Info,
            });
        }
        catch (PortTakenException)
        {
            Log.Info($"there is a server on port {options.Port} already: joining it");
            return null;
        }
    }
}
