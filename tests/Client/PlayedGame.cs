extern alias server;
using System.Collections.Concurrent;
using System.IO;
using System.Text.Json.Nodes;
using Jq.ConfigGen;
using Mox;
using Mox.Engine;
using Mox.Network;
using request;
using server::Nerrin.Server;

namespace Nerrin.Client.Tests;

/// <summary>
/// The whole client without a window, playing the shipped world on a server of its own. Time passes for both only with the frames.
/// <see cref="Driver"/> does the looking and pressing.
/// </summary>
sealed class PlayedGame : Driver, IDisposable
{
    public static readonly string Shipped = Path.Combine(AppContext.BaseDirectory, "world");
    public static readonly GameRules Rules = GameRules.FromTables(Shipped);

    readonly string folder = Directory.CreateTempSubdirectory("nerrin").FullName;
    readonly List<string> faults = [];
    GameServer server;
    int arrivals;

    readonly GameRules rules;
    readonly string world;

    /// <param name="rules">The server's rules, if they are not those of the shipped world.</param>
    /// <param name="world">The client's world, if it is not the shipped one.</param>
    public PlayedGame(GameRules? rules = null, string? world = null)
    {
        this.rules = rules ?? Rules;
        this.world = world ?? Shipped;
        // Nothing from an earlier test may reach this one, not even the game of a test whose constructor has thrown.
        Current?.End();
        Boot.TakeDown();
        Log.Written += Listen;
        Current = this;
        Lockstep = new Lockstep(() => server);
        server = StartServer();
        StartClient();
    }

    public static PlayedGame? Current { get; private set; }

    // Repeated here, since "using static" doesn't import inherited members.
    public static new float FrameSeconds => Driver.FrameSeconds;
    public static new GameDataMgr Data => Driver.Data;

    public override GameServer Server => server;
    public Lockstep Lockstep { get; }
    public ConcurrentQueue<string> ServerLog { get; } = [];

    protected override string Circumstances => $"; faults: {string.Join("; ", faults)}; server: {string.Join("; ", ServerLog)}";

    public override void Frame(float seconds) => GameLoop.RunFrame(seconds);

    /// <summary>As it is once the server has handled everything that the client has sent.</summary>
    public override JsonNode? Account(string path = "")
    {
        Lockstep.Settle();
        return base.Account(path);
    }

    /// <summary>Reads or changes anything on the server, on the world's thread: <c>Ask((world, me) => world.Get&lt;Bags&gt;().Count(me, 1001))</c>.</summary>
    public T Ask<T>(Func<World, Player, T> question)
    {
        Lockstep.Settle();
        return server.World.Ask(() => question(server.World, server.World.Find(Data.LoginUid)!));
    }

    /// <summary>The same without an answer; the client knows of the change when this returns.</summary>
    public void OnServer(Action<World, Player> change)
    {
        Ask((world, me) =>
        {
            change(world, me);
            return true;
        });
        Frame();
    }

    /// <summary>Ends both programs, and starts them again from their files that many seconds later. The player has yet to log in.</summary>
    /// <param name="isKilled">Whether the client ends without a word to anybody.</param>
    public void Restart(double secondsAway = 0, bool isKilled = false)
    {
        Lockstep.Settle();
        if (!isKilled) GameLoop.TellQuit();
        Data.ClearConnect();
        Lockstep.Settle();
        Boot.TakeDown();
        server.Dispose();
        Lockstep.Time.Turn(secondsAway);
        server = StartServer();
        StartClient();
    }

    GameServer StartServer() =>
        GameServer.Start(Lockstep.Fit(new() { Port = 0, Rules = rules, StateFile = Path.Combine(folder, "server.db"), Log = ServerLog.Enqueue }));

    void StartClient()
    {
        Lockstep.TakeClient();
        Boot.Prepare(Path.Combine(folder, "profile"), world);
        MoxMain.GivenServer = new("127.0.0.1", server.Port, "own");
        Boot.OpenFirstScene();
        Until("the start", () => NetworkManager.Instance != null);
        EventConstants.MESSAGE_ON_CLOSE_LOADING.Listen(_ => arrivals++);
    }

    /// <summary>Does what the login screen's button does.</summary>
    public void LogIn()
    {
        Data.InitLoginUid();
        Data.SetClientConnect();
        Data.Login(true, false);
    }

    /// <summary>Logs in, and returns once the hero stands at home and the loading screen has gone.</summary>
    public void WalkIn()
    {
        LogIn();
        UntilHome();
        CloseGreetings();
    }

    /// <summary>Cuts the connection and lets the client find its way back. This is also how it learns of new neighbours.</summary>
    public void LogInAgain()
    {
        Server.Drop(Data.LoginUid);
        UntilHome();
    }

    /// <summary>Another window logs in as the same player, who then takes his game back.</summary>
    public void TakeOver()
    {
        using (System.Threading.Tasks.Task.Run(() => Net.Peer.Enter(Server.Port, Data.LoginUid)).GetAwaiter().GetResult())
            Until("the news", () => Data.kickedByOthers);
        Until("the end of the cutscene", () => !Cutscene.HoldsHero);
        Play(1);
        RawInput.Left = false;
        Click("MessageBox/Yes");
        UntilHome();
    }

    public void UntilHome()
    {
        var before = arrivals;
        Until("the arrival", () => arrivals > before);
    }

    /// <summary>Travels across the map to a place, as fast as the scenes load.</summary>
    public void TravelTo(uint raid)
    {
        Server.MarchPace = double.PositiveInfinity;
        Data.SendData(new EnterRaidReq { raidId = (int)RaidConfig.World }, ClientRequestId.SCENE_ENTER_RAID);
        UntilHome();
        Data.SendData(new WorldMoveReq { toRaidId = (int)raid, toRaidType = 2 }, ClientRequestId.SCENE_MOVE_TO_RAID);
        Data.SendData(new EnterRaidReq { raidId = (int)raid }, ClientRequestId.SCENE_ENTER_RAID);
        UntilHome();
    }

    /// <summary>Types the text and clicks the widget so quickly afterwards that a slow machine sees both in one frame.</summary>
    public void TypeAndClick(string text, string name)
    {
        Until("the text field", () => Keys.Typing);
        var point = Reach(name);
        foreach (var letter in text)
        {
            var key = (Key)char.ToLowerInvariant(letter);
            RawInput.Type($"{letter}");
            RawInput.Strike(key);
            Keys.NotePress(key);
            Keys.NoteUp(key);
        }
        Click(point);
    }

    /// <summary>Handles the record as if the server had sent it.</summary>
    public static void Push<T>(Action<SocketConnectEventArgs> handler, T record) where T : class
    {
        var body = DataHelper.ObjectToBytes(record, out _);
        handler(new SocketConnectEventArgs { bytesData = body, bytesSize = body.Length });
    }

    /// <summary>Plays on until an error with these words is logged, and takes it.</summary>
    public void UntilFault(string words) => Until($"error '{words}'", () => faults.RemoveAll(fault => fault.Contains(words, StringComparison.Ordinal)) > 0);

    /// <summary>What has gone wrong since the last call. Errors that no test takes fail it.</summary>
    public string[] TakeFaults()
    {
        var all = faults.ToArray();
        faults.Clear();
        return all;
    }

    void Listen(LogLevel level, string text, Exception? e)
    {
        if (IsFault(level, text)) faults.Add($"{text} {e?.Message}");
    }

    void End()
    {
        Lockstep.Dispose();
        Line.Dispose();
        Current = null;
        Boot.TakeDown();
        Server.Dispose();
        Log.Written -= Listen;
        Directory.Delete(folder, recursive: true);
    }

    public void Dispose()
    {
        End();
        faults.AddRange(ServerLog.Where(line => line.Contains("kept from an earlier turn", StringComparison.Ordinal)));
        if (faults.Count > 0) Assert.Fail($"errors that the test did not expect: {string.Join("; ", faults)}");
    }
}
