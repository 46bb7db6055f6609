extern alias server;
using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.IO;
using System.Threading;
using Jq.ConfigGen;
using JqClient.Utils;
using Mox;
using Mox.Constants;
using Mox.Engine;
using Mox.Manager;
using Mox.Network;
using Nerrin.Engine;
using request;
using server::Nerrin.Server;
using Xunit;

namespace Nerrin.Client.Tests;

/// <summary>The whole client without a window, playing the shipped world on a server of its own.</summary>
sealed class PlayedGame : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("nerrin").FullName;
    readonly List<string> faults = [];
    int arrivals;

    public PlayedGame()
    {
        Log.Written += Listen;
        var world = Path.Combine(AppContext.BaseDirectory, "world");
        Server = GameServer.Start(new() { Port = 0, Rules = GameRules.FromTables(world), StateFile = Path.Combine(folder, "server.json"), Log = ServerLog.Enqueue });
        Boot.Prepare(Path.Combine(folder, "profile"), world);
        MoxMain.GivenServer = ("127.0.0.1", Server.Port);
        Boot.OpenFirstScene();
        Until("start", () => NetworkManager.Instance != null);
        EventConstants.MESSAGE_ON_CLOSE_LOADING.Listen(_ => arrivals++);
    }

    public GameServer Server { get; }
    public ConcurrentQueue<string> ServerLog { get; } = [];
    public static GameDataMgr Data => GameDataMgr.Instance;

    /// <summary>As the button of the login screen does it.</summary>
    public void LogIn()
    {
        Data.SetClientConnect();
        Data.Login(true, false);
    }

    /// <summary>Until the hero stands at home and the loading screen has gone.</summary>
    public void WalkIn()
    {
        LogIn();
        UntilHome();
    }

    /// <summary>The line is cut, and the client finds its way back. That is how he learns of new neighbours.</summary>
    public void LogInAgain()
    {
        Server.Drop(Data.LoginUid);
        UntilHome();
    }

    public void UntilHome()
    {
        var before = arrivals;
        Until("arrival", () => arrivals > before);
    }

    /// <summary>Over the map to a place, as fast as the scenes load.</summary>
    public void TravelTo(uint raid)
    {
        Server.MarchPace = double.PositiveInfinity;
        Data.SendData(new EnterRaidReq { raidId = (int)RaidConfig.World }, ClientRequestId.SCENE_ENTER_RAID);
        UntilHome();
        Data.SendData(new WorldMoveReq { toRaidId = (int)raid, toRaidType = 2 }, ClientRequestId.SCENE_MOVE_TO_RAID);
        Data.SendData(new EnterRaidReq { raidId = (int)raid }, ClientRequestId.SCENE_ENTER_RAID);
        UntilHome();
    }

    /// <summary>As if the server had sent it.</summary>
    public static void Push<T>(Action<SocketConnectEventArgs> handler, T record) where T : class
    {
        var body = DataHelper.ObjectToBytes(record, out _);
        handler(new SocketConnectEventArgs { bytesData = body, bytesSize = body.Length });
    }

    /// <summary>Plays on until it is so.</summary>
    public void Until(string what, Func<bool> condition, double seconds = 20)
    {
        for (var latest = Clock.RealNow + seconds; !condition();)
        {
            if (Clock.RealNow > latest) Assert.Fail($"no {what} after {seconds} s; faults: {string.Join("; ", faults)}; server: {string.Join("; ", ServerLog)}");
            Thread.Sleep(5);
            GameLoop.RunFrame(0.02f);
        }
    }

    public void Play(double seconds)
    {
        var end = Clock.RealNow + seconds;
        Until("end of time", () => Clock.RealNow > end, seconds + 1);
    }

    /// <summary>One frame that lasts as long in the game as on the clock, for what must keep pace with the server. Returns its seconds.</summary>
    public static float RealFrame()
    {
        var start = Clock.RealNow;
        Thread.Sleep(15);
        var seconds = (float)Math.Min(Clock.RealNow - start, 0.1);
        GameLoop.RunFrame(seconds);
        return seconds;
    }

    /// <summary>Plays on until an error with these words is logged, and takes it.</summary>
    public void UntilFault(string words) => Until($"error '{words}'", () => faults.RemoveAll(fault => fault.Contains(words, StringComparison.Ordinal)) > 0);

    /// <summary>What went wrong since the last call. Errors that nobody takes fail the test.</summary>
    public string[] TakeFaults()
    {
        var all = faults.ToArray();
        faults.Clear();
        return all;
    }

    void Listen(LogLevel level, string text, Exception? e)
    {
        if (level == LogLevel.Error) faults.Add($"{text} {e?.Message}");
    }

    public void Dispose()
    {
        Boot.TakeDown();
        Server.Dispose();
        Log.Written -= Listen;
        Directory.Delete(folder, recursive: true);
        if (faults.Count > 0) Assert.Fail($"errors that the test did not expect: {string.Join("; ", faults)}");
    }
}
