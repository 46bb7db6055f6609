extern alias client;
extern alias server;
using System;
using System.Collections.Generic;
using System.Diagnostics;
using System.IO;
using System.Linq;
using client::JqClient.Utils;
using client::Mox;
using client::Mox.Constants;
using client::Mox.Controller;
using client::Mox.Engine;
using client::Mox.Manager;
using client::Mox.Network;
using client::Mox.Units;
using client::request;
using Nerrin.Driving;
using Nerrin.Engine;
using server::Nerrin.Server;
using ServerEnemies = server::Jq.ConfigGen.EnemyConfig;

namespace Nerrin.Bench;

/// <summary>The real client, with scripts and HUD, in Quiet Hollow (or at home) on its own server. Nobody dies there.</summary>
sealed class Arena : Driver, IDisposable
{
    const int WorldMap = 23000002, QuietHollow = 23000201, Shambler = 10702002, BeatShamblers = 12700019;
    const float Unkillable = 1e6f;

    readonly string folder = Directory.CreateTempSubdirectory("nerrin").FullName;
    readonly Lockstep lockstep;
    readonly List<ulong> enemies = [];
    (long Time, long Bytes) begun;
    (double Milliseconds, long Bytes) last;
    int arrivals;

    public Arena(bool staysHome = false)
    {
        // Only the frames that are measured are drawn.
        Window.SkipsDrawing = true;
        // These listeners come inside the lockstep's own, so that waiting for the server isn't counted.
        GameLoop.FrameEnded += End;
        lockstep = new Lockstep(() => Server);
        GameLoop.FrameBegins += Begin;
        var world = Path.Combine(TableBench.Root, "artifacts/world");
        Server = GameServer.Start(lockstep.Fit(
            new() { Port = 0, Rules = GameRules.FromTables(world), StateFile = Path.Combine(folder, "server.db"), Log = _ => { } }));
        lockstep.TakeClient();
        Boot.Prepare(Path.Combine(folder, "profile"), world);
        MoxMain.GivenServer = new("127.0.0.1", Server.Port, "");
        Boot.OpenFirstScene();
        Until("start", () => NetworkManager.Instance != null);
        EventConstants.MESSAGE_ON_CLOSE_LOADING.Listen(_ => arrivals++);
        LogIn();
        // Most players have a goal on the HUD.
        GuideController.Instance.OnLogin(BeatShamblers);
        if (!staysHome) Travel();
    }

    public override GameServer Server { get; }
    public IEnumerable<BaseUnit> Enemies => enemies.Select(id => Data.GetPlayerUnit(id)!);

    public override void Frame(float seconds) => GameLoop.RunFrame(seconds);

    void Begin(float seconds) => begun = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());
    void End() => last = (Stopwatch.GetElapsedTime(begun.Time).TotalMilliseconds, GC.GetAllocatedBytesForCurrentThread() - begun.Bytes);

    void LogIn()
    {
        Server.MarchPace = double.PositiveInfinity;
        Data.InitLoginUid();
        Data.SetClientConnect();
        Data.Login(true, false);
        Until("arrival at home", () => arrivals == 1);
    }

    void Travel()
    {
        Data.SendData(new EnterRaidReq { raidId = WorldMap }, ClientRequestId.SCENE_ENTER_RAID);
        Until("arrival on the map", () => arrivals == 2);
        Data.SendData(new WorldMoveReq { toRaidId = QuietHollow, toRaidType = 2 }, ClientRequestId.SCENE_MOVE_TO_RAID);
        Data.SendData(new EnterRaidReq { raidId = QuietHollow }, ClientRequestId.SCENE_ENTER_RAID);
        Until("arrival in the hollow", () => arrivals == 3);
        Play(3);
        // The notice that greets newcomers would keep keys from reaching the HUD.
        if (Scenes.Find("MessageBox") != null) Click("MessageBox/Window/Yes");
        Play(1);
    }

    /// <summary>Adds shamblers in a spiral around the hero, or removes the last ones, until there are this many. They all go for him.</summary>
    public void Fill(int count)
    {
        lockstep.Settle();
        var middle = Hero.LocalPosition;
        Server.World.Ask(() =>
        {
            var me = Server.World.Find(Data.LoginUid)!;
            Fights.Of(me).Hp = Unkillable;
            var surplus = enemies.Skip(count).ToHashSet();
            foreach (var creature in Creatures.In(me.Place).Where(creature => surplus.Contains((ulong)creature.Id))) creature.GoesAt = DateTimeOffset.MinValue;
            for (var i = enemies.Count; i < count; i++)
            {
                var at = middle + Angles.Direction(137.5f * i) * (1.5f + 0.45f * MathF.Sqrt(i));
                var creature = Server.World.Get<Creatures>().Add(me.Place, ServerEnemies.GetConfig(Shambler)!, new(at.X, at.Z));
                creature.Hp = Unkillable;
                enemies.Add((ulong)creature.Id);
            }
            return true;
        });
        Until("end of the others", () => enemies.Skip(count).All(id => Data.GetPlayerUnit(id) == null));
        enemies.RemoveRange(count, enemies.Count - count);
        Until(() =>
        {
            Hero.ClientData.Hp = Hero.ClientData.MaxHp = Unkillable;
            // This happens at once, since the hero keeps striking while the last enemies load.
            foreach (var enemy in Enemies) enemy?.ClientData.Hp = enemy.ClientData.MaxHp = Unkillable;
            return Enemies.All(enemy => enemy is { CanUseRes: true });
        }, () => $"{Enemies.Count(enemy => enemy is { CanUseRes: true })} of {count} enemies stand; raid {Data.CurrentRaidId}, dead: {Hero.IsDead}", 120);
        foreach (var enemy in Enemies) enemy.SetAttacker(Hero);
    }

    /// <summary>Plays some frames. The time is that of the quicker ones, since anything else that the machine does only adds to it.</summary>
    /// <param name="draws">Without drawing, only the game's own work is measured.</param>
    public (double Milliseconds, long UsualBytes, long MeanBytes) Measure(int frames = 100, bool draws = true)
    {
        var all = new (double Milliseconds, long Bytes)[frames];
        Window.SkipsDrawing = !draws;
        // The first frames ever drawn compile the shaders and upload everything. In the game, the loading screen hides that.
        for (var i = 0; i < frames; i++) Frame();
        for (var i = 0; i < frames; i++)
        {
            Frame();
            all[i] = last;
        }
        Window.SkipsDrawing = true;
        if (Hero.IsDead) throw new PlayException("the hero has died: this wasn't a fight");
        return (all.Select(f => f.Milliseconds).Order().ElementAt(frames / 10),
            all.Select(f => f.Bytes).Order().ElementAt(frames / 2), all.Sum(f => f.Bytes) / frames);
    }

    public void Dispose()
    {
        GameLoop.FrameBegins -= Begin;
        GameLoop.FrameEnded -= End;
        Window.SkipsDrawing = false;
        lockstep.Dispose();
        Boot.TakeDown();
        Server.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
