extern alias server;
using System.Diagnostics;
using System.Globalization;
using System.IO;
using System.Text.Json.Nodes;
using Mox.Engine;
using Nerrin.Client.Tests.Gathering;
using Nerrin.Driving;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.WorldMap;

/// <summary>A duel between two real clients. The rival is the program itself, in a window of its own, and does nothing but strike.</summary>
public sealed class DuelTests : PlayedTests
{
    const uint DryCreek = 23000104;
    const int Sword = 2501;
    /// <summary>How many seconds the hero strikes before he does something else.</summary>
    const double Stretch = 3;

    /// <summary>How long each fight lasts; DUEL_SECONDS=300 plays longer ones.</summary>
    static readonly double Seconds = double.Parse(Environment.GetEnvironmentVariable("DUEL_SECONDS") ?? "40", CultureInfo.InvariantCulture);

    readonly string home = Directory.CreateTempSubdirectory("duel").FullName;
    long rival;

    [Fact]
    public void Stepping_over_the_edge_and_back_in_a_duel_gains_nothing()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") != null, "the program needs an X display");
        MeetRival();
        var ways = 0;
        var (taken, given) = Fight(() =>
        {
            var turns = false;
            game.StandAt(Field.WayOut!.Value * 1.05f);
            return () =>
            {
                if (!turns && RaidUtils.CheckInWorldRaid(Data.CurrentRaidId) && !Data.IsLeaveScene)
                {
                    RaidManager.Instance.TryEnterRaid(DryCreek);
                    turns = true;
                }
                if (!turns || Interruption.IsAway) return false;
                ways++;
                Strike();
                return true;
            };
        });
        // The same fight again, but the hero stays in the place.
        var (takenThen, givenThen) = Fight(() => () => true);
        TestContext.Current.TestOutputHelper?.WriteLine($"{ways} times: {taken} blows taken and {given} given; without leaving, {takenThen} and {givenThen}");
        Assert.InRange(given, 1, givenThen);
        Assert.InRange(given / (double)taken, 0, givenThen / (double)takenThen * 1.25);
    }

    static void Strike()
    {
        Keys.Feed(Key.Space, true);
        RawInput.Strike(Key.Space);
    }

    /// <param name="pause">Starts something else after each stretch of striking, and returns a check for whether that is over.</param>
    (int Taken, int Given) Fight(Func<Func<bool>> pause)
    {
        var (taken, given, next) = (0, 0, Stretch);
        Func<bool>? isOver = null;
        game.OnServer((world, me) =>
        {
            foreach (var player in new[] { me, world.Find(rival)! }) Arm(world, player);
        });
        Strike();
        for (var end = Clock.Time + Seconds; Clock.Time < end;)
        {
            game.OnServer((world, me) =>
            {
                if (Struck(me)) taken++;
                if (Struck(world.Find(rival)!)) given++;
            });
            if (isOver == null && (next -= FrameSeconds) <= 0) isOver = pause();
            else if (isOver?.Invoke() == true) (isOver, next) = (null, Stretch);
        }
        return (taken, given);

        // Gives the player a sword that lasts through the longest fight.
        static void Arm(World world, Player player)
        {
            var sword = Bags.Of(player).Make(Sword, durability: 100000);
            Bags.Tell(player, made: [sword]);
            Outfit.Set(player.Hero, Outfit.Weapon, sword);
            world.Get<Heroes>().Tell(player);
        }

        static bool Struck(Player player)
        {
            var isStruck = Fights.Of(player).Hp < 100;
            Fights.Of(player).Hp = player.Hero.hunger = player.Hero.thirst = 100;
            return isStruck;
        }
    }

    /// <summary>The rival comes to Dry Creek by himself, and strikes first.</summary>
    void MeetRival()
    {
        Prefs.SetInt(PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        game.Prepare(new JsonObject { ["RaidId"] = DryCreek, ["X"] = 1, ["Z"] = -38 });
        game.WalkIn();
        game.Reach("Use");
        game.Pacify();
        game.Server.MarchPace = double.PositiveInfinity;
        game.Lockstep.Follower = new Follower(StartRival);
        game.Until("the rival", () => Other != null, 120);
        rival = (long)Other!.Pid;
        game.Until("his first blow", () => game.Ask((world, me) =>
        {
            world.Get<Shelter>().Leave(me);
            return Fights.Of(me).Hp < 100;
        }), 60);
        Other!.OnHit();
    }

    Process StartRival(string leader)
    {
        var program = Process.Start(new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Nerrin"),
        [
            "--server", $"127.0.0.1:{game.Server.Port}", "--profile", "rival", "--play", Repo.File("tests/play/parts/duellist.play"), "--leader", leader, "--size", "160x90", "--shots", home,
        ]) { Environment = { ["XDG_DATA_HOME"] = home }, RedirectStandardOutput = true })!;
        // The program's output isn't needed, but it would stop if nobody read it.
        program.BeginOutputReadLine();
        return program;
    }

    static PlayerUnit? Other => Data.playerUnits.GetUnits().OfType<PlayerUnit>().FirstOrDefault(unit => unit != Data.myPlayerUnit && unit.CanUseRes);

    public override void Dispose()
    {
        game.Lockstep.Follower?.Dispose();
        base.Dispose();
        Directory.Delete(home, recursive: true);
    }
}
