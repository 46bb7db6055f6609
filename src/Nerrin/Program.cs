using System;
using System.IO;
using Mox;
using Mox.Engine;
using Nerrin.Driving;
using Nerrin.Engine;
using Nerrin.Play;

namespace Nerrin;

static class Program
{
    static int Main(string[] args)
    {
        Platform.WriteNumbersAlike();
        var options = new Options();
        // Until there is a window, a box shows what goes wrong.
        Log.Written += ShowFault;
        try
        {
            options = Options.Read(args);
            if (options.WantsHelp)
            {
                Console.WriteLine(Options.Help);
                SystemBox.Show(options, Options.Help);
                return 0;
            }
            if (options.Verbose) Log.Lowest = LogLevel.Debug;
            // Without its fonts the window couldn't show any text.
            if (!Directory.Exists(Path.Combine(AppContext.BaseDirectory, "fonts"))) throw new DirectoryNotFoundException(AppContext.BaseDirectory);
            if (!Window.Open("Nerrin", options.Size.Width, options.Size.Height)) return 1;
        }
        catch (FormatException e)
        {
            Log.Error(e.Message);
            return 2;
        }
        catch (Exception e)
        {
            Log.Error(e is DllNotFoundException or DirectoryNotFoundException ? "Part of the game is missing: keep the program in its folder, with everything else in there" : "The game can't start", e);
            return 1;
        }
        Log.Written -= ShowFault;
        Window.SetIcon(Path.Combine(options.World, "icon.png"));
        Boot.CompileMessages();
        MoxMain.ShowsOpening = options.Play == null && options.Quick == null;
        return options.Play == null ? Run(options) : new Player(options).Run();

        void ShowFault(LogLevel level, string text, Exception? e)
        {
            if (level != LogLevel.Error) return;
            Log.Written -= ShowFault;
            SystemBox.Show(options, text, e?.Message ?? "");
        }
    }

    /// <param name="user">0 stands for this profile's own player on this server, or for a new one if it has none yet.</param>
    internal static void StartQuickly(ServerHost host, uint raid, long user)
    {
        if (user == 0) user = GameDataMgr.UidOnThisServer;
        ComeBack(raid, host.Server?.Put(user, raid) ?? user);
    }

    /// <summary>Logs the player in again, in the raid where he was before the world was repacked.</summary>
    internal static void ComeBack(uint raid, long user)
    {
        var start = new SceneObject("QuickStart").AddComponent<LoadMain>();
        start.raidId = raid;
        start.playerName = $"{user}";
    }

    internal static (uint Raid, long User) Place => (GameDataMgr.Instance.CurrentRaidId, GameDataMgr.Instance.LoginUid);

    /// <summary>Ends the game and its server. The window stays open, since another game may start in it.</summary>
    internal static void End(ServerHost? host, Lockstep? lockstep = null)
    {
        GameLoop.TellQuit();
        GameDataMgr.Instance.ClearConnect();
        lockstep?.Settle();
        Boot.TakeDown();
        host?.Dispose();
    }

    static int Run(Options options)
    {
        var hasFailed = false;
        (uint Raid, long User)? last = null;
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
            Log.Error(e.Message, e.InnerException ?? e);
            Fail(e);
        }
        using var hotReload = new HotReload(options);
        Window.Run(() => { if (hotReload.IsDone()) StartAgain(); });
        Boot.TakeDown();
        host?.Dispose();
        return hasFailed ? 1 : 0;

        void StartAgain()
        {
            // After a failed start there is no current raid, so the player returns to where he was before that.
            if (GameDataMgr.Instance.CurrentRaidId > 0) last = Place;
            End(host);
            hasFailed = false;
            Boot.Prepare(options.ProfileFolder, options.World);
            host = new ServerHost(options);
            if (last is var (raid, user)) ComeBack(raid, user);
            else Boot.OpenFirstScene();
        }

        void Fail(Exception e)
        {
            hasFailed = true;
            FaultScreen.Show(e);
        }
    }
}
