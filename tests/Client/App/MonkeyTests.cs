using Mox.Network;

namespace Nerrin.Client.Tests.App;

/// <summary>
/// Random keys and clicks, with disconnections, restarts and resized windows among them. NERRIN_SEED=7 plays that seed instead, for half an hour;
/// the seed also decides the place.
/// </summary>
public sealed class MonkeyTests : IDisposable
{
    const uint Home = 23000001, World = 23000002;
    const double Usual = 4, Long = 30, LongestRound = 5;

    /// <summary>Everything that does something when it is used, and what is needed to create a clan.</summary>
    const string Possessions = """
        { "Hero": { "level": 6 }, "Saved": {
            "Bag": { "Items": "1001,40;1002,20;1531,1;1532,2;1541,1;1542,1;1601,2;1602,2;1603,2;6101,3;1000002", "FreeGold": 150 },
            "House": { "Furniture": [ { "furnitureId": 9, "unitId": 5000000009, "itemId": 10030049, "x": 5, "z": -4, "hp": -1 } ] } } }
        """;

    static readonly (string Name, uint Raid)[] Places =
    [
        ("home", Home), ("map", World), ("hollow", 23000201), ("creek", 23000104), ("guide", Home),
        ("garden", 23005201), ("upper creek", 23000161), ("barrow", 23005301), ("neighbour", 23000003),
    ];

    /// <summary>The last one is half a screen.</summary>
    static readonly (int Width, int Height)[] Shapes = [(1280, 720), (1440, 900), (960, 1080)];

    static readonly Key[] Walking = [Key.W, Key.A, Key.S, Key.D, Key.Space, Key.E];
    static readonly Key[] AllKeys = [.. Enum.GetValues<Key>().Where(key => key != Key.None)];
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

    static readonly string[] Refusals = ["Command Id:", "the box couldn't be opened"];

    /// <summary>A refusal is an answer, and disconnections are part of the test.</summary>
    void Listen(LogLevel level, string text, Exception? e)
    {
        if (level == LogLevel.Error && !Array.Exists(Refusals, start => text.StartsWith(start, StringComparison.Ordinal)))
            faults.Add($"{text} {e}\n  after {string.Join(", ", deeds)}");
    }

    public static TheoryData<int, string, double> Plays
    {
        get
        {
            if (int.TryParse(Environment.GetEnvironmentVariable("NERRIN_SEED"), out var seed)) return new() { { seed, Places[seed % Places.Length].Name, Long } };
            var all = new TheoryData<int, string, double>();
            for (var i = 0; i < Places.Length; i++) all.Add(i + 1, Places[i].Name, Usual);
            return all;
        }
    }

    [Theory]
    [MemberData(nameof(Plays))]
    public void Random_play_breaks_nothing_and_the_hero_can_still_walk(int seed, string place, double minutes)
    {
        dice = new Random(seed);
        Reshape();
        game.Prepare(Possessions);
        game.Server.PatchAccount(50, []);
        if (place == "guide") game.BeNewcomer();
        game.WalkIn();
        if (place == "barrow") ClanMgr.Instance.CreateClanRequest("Owls", "", "Open to all");
        var raid = Array.Find(Places, other => other.Name == place).Raid;

        for (var (left, isFirst) = (minutes, true); left > 0; left -= LongestRound, isFirst = false)
        {
            GoTo(raid);
            Assert.True(!isFirst || Driver.Data.CurrentRaidId == raid, $"the hero has not reached the {place}");
            PlayRound(Math.Min(left, LongestRound) * 60);
            faults.AddRange(game.ServerLog.Where(line => line.Contains("Exception", StringComparison.Ordinal)));
            Assert.True(faults.Count == 0, $"seed {seed}: {string.Join("\n", faults)}");

            GetOutOfEverything();
            Assert.True(CanWalk(), $"seed {seed}: the hero is stuck after {string.Join(", ", deeds)}; the screen says {string.Join(" | ", Labels())}");
        }
    }

    void PlayRound(double seconds)
    {
        while (seconds > 0 && faults.Count < 5)
        {
            var before = Clock.RealNow;
            Act();
            seconds -= Math.Clamp(Clock.RealNow - before, 0, 3);
        }
    }

    void Reshape()
    {
        var (width, height) = Any(Shapes);
        Screen.Resize(width, height);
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
                // A scene that takes minutes to load is given up, and that is rightly logged.
                game.Play(3);
                if (Scenes.Find("Loading") == null) Do("a while", () => game.Skip(dice.Next(10, 600)));
                break;
            case < 16: Do("another window", Reshape); break;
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

    /// <summary>A widget that is not covered, if there is one.</summary>
    (string Name, Vector2 Point) AnyWidget()
    {
        var open = Scenes.FindAll<TouchArea>().Where(area => area.ActiveAndEnabled).ToArray();
        dice.Shuffle(open);
        foreach (var area in open)
            if (Driver.PlaceOf(area.Object) is var point && WidgetEvents.Hit(point) == area.Object) return (area.Object.Path, point);
        return ("tap", Anywhere());
    }

    static IEnumerable<string> Labels() => Scenes.FindAll<Label>().Where(label => label.ActiveAndEnabled).Select(label => label.Text);

    /// <summary>Does so without a restart, which would cure anything.</summary>
    void GetOutOfEverything()
    {
        game.Play(5);
        if (Scenes.Find("Login") != null) game.WalkIn();
        if (Driver.Data.CurrentRaidId == World) GoTo(Home);
    }

    /// <summary>Goes there if the hero is allowed to, after all that he has done.</summary>
    void GoTo(uint raid)
    {
        if (Driver.Data.CurrentRaidId == raid) return;
        if (Driver.Data.CurrentRaidId != World) Enter(World);
        if (raid == World) return;
        // An earlier march is over by then.
        game.Skip(3600);
        game.Server.MarchPace = double.PositiveInfinity;
        Driver.Data.SendData(new request.WorldMoveReq { toRaidId = (int)raid, toRaidType = 2 }, ClientRequestId.SCENE_MOVE_TO_RAID);
        Enter(raid);
    }

    void Enter(uint raid)
    {
        Driver.Data.SendData(new request.EnterRaidReq { raidId = (int)raid }, ClientRequestId.SCENE_ENTER_RAID);
        game.Play(5);
    }

    /// <summary>Tries what a player would try: closing, confirming and waiting.</summary>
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
