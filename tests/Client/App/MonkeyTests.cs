using Jq.ConfigGen;
using Mox.Network;

namespace Nerrin.Client.Tests.App;

/// <summary>Keys and clicks by chance, with cut lines and restarts among them. NERRIN_SEED tries others than the usual ones.</summary>
public sealed class MonkeyTests : IDisposable
{
    const double Minutes = 6;
    const uint QuietHollow = 23000201, DryCreek = 23000104, WalledGarden = 23005201;

    static readonly Key[] Walking = [Key.W, Key.A, Key.S, Key.D, Key.Space, Key.E];
    static readonly Key[] AllKeys = [.. Enum.GetValues<Key>().Where(key => key != Key.None), (Key)'1', (Key)'2', (Key)'3'];
    static readonly string[] Words = ["", " ", "0", "-1", "99999999999", "[ff0000]red[-]", "{0}%s", "山の家", new('w', 500)];

    readonly PlayedGame game = new();
    readonly List<string> faults = [];
    readonly Queue<string> deeds = [];
    Random dice = null!;

    public MonkeyTests() => Log.Written += Listen;

    public void Dispose()
    {
        Log.Written -= Listen;
        game.TakeFaults();
        game.Dispose();
    }

    /// <summary>A refusal is an answer, and a cut line is meant.</summary>
    void Listen(LogLevel level, string text, Exception? e)
    {
        if (level == LogLevel.Error && !text.StartsWith("Command Id:", StringComparison.Ordinal))
            faults.Add($"{text} {e}\n  after {string.Join(", ", deeds)}");
    }

    [Theory]
    [InlineData(1, "home")]
    [InlineData(2, "map")]
    [InlineData(3, "hollow")]
    [InlineData(4, "creek")]
    [InlineData(5, "guide")]
    [InlineData(6, "garden")]
    public void Nothing_breaks_and_the_hero_can_walk_again(int seed, string place)
    {
        if (int.TryParse(Environment.GetEnvironmentVariable("NERRIN_SEED"), out var other)) seed += other;
        dice = new Random(seed);
        game.Prepare("""{ "Hero": { "level": 6 }, "Saved": { "Bag": { "Items": "1001,40;1002,20;1000002" } } }""");
        if (place == "guide") game.BeNewcomer();
        game.WalkIn();
        if (place == "map") Enter(RaidConfig.World);
        else if (place is not ("home" or "guide")) game.TravelTo(place switch { "hollow" => QuietHollow, "creek" => DryCreek, _ => WalledGarden });

        for (var played = 0.0; played < Minutes * 60 && faults.Count < 5;)
        {
            var before = Clock.RealNow;
            Act();
            played += Math.Clamp(Clock.RealNow - before, 0, 3);
        }
        faults.AddRange(game.ServerLog.Where(line => line.Contains("Exception", StringComparison.Ordinal)));
        Assert.True(faults.Count == 0, $"seed {seed}: {string.Join("\n", faults)}");

        GetOutOfEverything();
        Assert.True(CanWalk(), $"seed {seed}: he is stuck after {string.Join(", ", deeds)}; it says {string.Join(" | ", Labels())}");
    }

    void Act()
    {
        if (Scenes.Find("Login") != null && dice.Next(4) == 0) Do("log-in", game.LogIn);
        switch (dice.Next(1000))
        {
            case < 2:
                Do("restart", () => game.Restart(dice.Next(100_000)));
                game.LogIn();
                break;
            case < 8: Do("cut", () => game.Server.Drop(Driver.Data.LoginUid)); break;
            case < 14:
                // A scene that takes minutes to load is given up, and rightly logged.
                game.Play(3);
                if (Scenes.Find("Loading") == null) Do("a while", () => game.Skip(dice.Next(10, 600)));
                break;
            case < 200:
                var held = Any(Walking);
                Do($"hold {held}", () => game.Hold(held, dice.NextDouble() * 2));
                break;
            case < 380:
                var key = Any(AllKeys);
                Do($"{key}", () => game.Press(key));
                break;
            case < 460: Do("tap", () => game.Click(Anywhere())); break;
            case < 560:
                game.Grab(dice.Next(2) == 0 ? Anywhere() : AnyWidget().Point);
                Do("drag", () => game.MoveMouse(Anywhere()));
                game.Drop();
                break;
            default:
                var (name, point) = AnyWidget();
                Do(name, () => game.Click(point));
                break;
        }
        if (Keys.Typing && dice.Next(2) == 0) Do("words", () => game.Type(Any(Words)));
        game.Play(dice.NextDouble() * dice.NextDouble() * 0.6);
    }

    void Do(string deed, Action action)
    {
        deeds.Enqueue(deed);
        if (deeds.Count > 10) deeds.Dequeue();
        action();
    }

    T Any<T>(IReadOnlyList<T> all) => all[dice.Next(all.Count)];
    Vector2 Anywhere() => new(dice.Next(Screen.Width), dice.Next(Screen.Height));

    /// <summary>One that is not covered, if there is any.</summary>
    (string Name, Vector2 Point) AnyWidget()
    {
        var open = Scenes.FindAll<TouchArea>().Where(area => area.ActiveAndEnabled).ToArray();
        dice.Shuffle(open);
        foreach (var area in open)
            if (Driver.PlaceOf(area.Object) is var point && WidgetEvents.Hit(point) == area.Object) return (area.Object.Path, point);
        return ("tap", Anywhere());
    }

    static IEnumerable<string> Labels() => Scenes.FindAll<Label>().Where(label => label.ActiveAndEnabled).Select(label => label.Text);

    /// <summary>Without a restart, which would heal anything.</summary>
    void GetOutOfEverything()
    {
        game.Play(5);
        if (Scenes.Find("Login") != null) game.WalkIn();
        if (Driver.Data.CurrentRaidId == RaidConfig.World)
        {
            game.Skip(3600);
            game.Server.MarchPace = double.PositiveInfinity;
            Driver.Data.SendData(new request.WorldMoveReq { toRaidId = (int)RaidConfig.Home, toRaidType = 2 }, ClientRequestId.SCENE_MOVE_TO_RAID);
            Enter(RaidConfig.Home);
        }
    }

    void Enter(uint raid)
    {
        Driver.Data.SendData(new request.EnterRaidReq { raidId = (int)raid }, ClientRequestId.SCENE_ENTER_RAID);
        game.Play(5);
    }

    /// <summary>As a player would try it: by closing, confirming and waiting.</summary>
    bool CanWalk()
    {
        for (var attempt = 0; attempt < 200; attempt++)
        {
            if (Scenes.Find("Login") != null) game.WalkIn();
            if (Driver.Data.myPlayerUnit is { CanUseRes: true, IsDead: false } hero)
            {
                var (from, raid) = (hero.LocalPosition, Driver.Data.CurrentRaidId);
                game.Hold(Walking[attempt % 4], 0.5);
                if (raid != Driver.Data.CurrentRaidId || hero.PlayerObj.Alive() && Vector3.Distance(from, hero.LocalPosition) > 0.5f) return true;
            }
            if (attempt % 5 == 0) game.Press(Key.Escape);
            else game.Click(AnyWidget().Point);
            game.Play(1);
        }
        return false;
    }
}
