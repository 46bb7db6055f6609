using System;
using System.IO;
using Mox;
using Nerrin.Engine;
using Nerrin.Play;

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
        if (options.Verbose) Log.Lowest = LogLevel.Debug;
        if (!Window.Open("Nerrin", options.Size.Width, options.Size.Height)) return 1;
        Window.SetIcon(Path.Combine(options.World, "icon.png"));
        MoxMain.ShowsLogo = options.Play == null && options.Quick == null;
        return options.Play == null ? Run(options) : new Player(options).Run();
    }

    internal static void StartQuickly(ServerHost host, uint raid, int user)
    {
        host.Server?.Put(user, raid);
        var start = new SceneObject("QuickStart").AddComponent<LoadMain>();
        start.raidId = raid;
        start.playerName = $"{user}";
    }

    static int Run(Options options)
    {
        var hasFailed = false;
        MoxMain.StartUpFailed += Fail;
        ServerHost? host = null;
        try
        {
            Boot.Prepare(options.ProfileFolder, options.World);
            host = new ServerHost(options);
            if (options.IsDeveloper) Boot.BecomeDeveloper();
            if (options.Quick is var (raid, user)) StartQuickly(host, raid, user);
            else Boot.OpenFirstScene();
        }
        catch (Exception e)
        {
            Log.Error("the game can't start", e);
            Fail(e);
        }
        Window.Run();
        Boot.TakeDown();
        host?.Dispose();
        return hasFailed ? 1 : 0;

        void Fail(Exception e)
        {
            hasFailed = true;
            FaultScreen.Show(e.Message);
        }
    }
}
