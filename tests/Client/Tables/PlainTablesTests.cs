extern alias packer;
extern alias server;
using System.Globalization;
using System.IO;
using System.Text.RegularExpressions;
using Jq.ConfigGen;
using Mox.Game;
using Mox.GUI;
using Mox.Lua;
using Nerrin.Client.Tests.Combat;
using packer::Nerrin.World;
using server::Nerrin.Server;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Tables;

/// <summary>
/// The client with somebody else's tables: without what the schema marks as our own additions and, for foreign tables, also without texts and
/// without the rows that only our own client and scripts refer to by number. The server has its own tables, which are ours.
/// </summary>
public sealed partial class PlainTablesTests : IDisposable
{
    const int Bert = 101, Berries = 1701, HasteDraught = 1601;
    const uint QuietHollow = 23000201, Corin = 10718101;

    /// <summary>The server mentions rows of these tables, so the client must have them.</summary>
    static readonly HashSet<string> shared =
        ["Action", "Building", "Enemy", "Furniture", "Gather", "GeneralModel", "Item", "NormalNpc", "Raid", "Scene", "TargetNpc", "Trap"];

    /// <summary>Two dialogues of the guide, a quest and a buff.</summary>
    static readonly uint[] namedByClient = [48000193, 48000194, 60005120, 1611];

    readonly string folder = Directory.CreateTempSubdirectory("nerrin-tables-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>Numbers in a script's comments don't count.</summary>
    [GeneratedRegex(@"(?<!--.*|[\w.])\d{3,9}(?![\w.])")]
    private static partial Regex Number { get; }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_newcomer_can_talk_gather_build_travel_and_fight(bool isForeign)
    {
        using var game = new PlayedGame(world: World(isForeign));
        game.Prepare("""{ "Saved": { "Guide": { "Step": 0 }, "Bag": { "Items": "1001,20" } } }""");
        game.WalkIn();
        ForgiveReminders(game);
        game.TalkTo(Bert);
        game.ReadOn();
        game.Click("Dialog/Option1");
        game.ReadOn();
        game.Approach("Berry bush");
        game.HoldUntil(Key.E, "berries", () => PlayerItemManager.Instance.GetItem(Berries) != null);

        game.WalkTo(new Vector3(4.6f, 0, -6));
        game.WalkTo(new Vector3(5.2f, 0, -10.6f));
        int Pieces() => game.Account("Saved.House.Pieces")!.AsArray().Count;
        var before = Pieces();
        game.Press(Key.B);
        game.Click("BuildList/House");
        game.Play(1);
        game.Grab(game.Reach("BuildList/Ware1"));
        game.MoveMouse(OnScreen(new(7, 0, -9)));
        game.Drop();
        game.Until("a floor", () => Pieces() > before);
        game.Press(Key.B);
        game.Play(1);

        game.Press(Key.M);
        game.UntilText("So you found the way out", "Talk");
        game.HearTheGuide();
        game.TravelTo(QuietHollow);
        game.CloseGreetings();
        game.WalkTo(new Vector3(-4.6f, 0, -3.4f));
        game.HoldUntil(Key.Space, "the hero to win", () => game.Account("Hero.heroExp")!.GetValue<int>() > 0, 40);
        game.TravelTo(RaidConfig.Home);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_hero_can_break_a_crate_drink_aim_a_skill_duel_die_and_go_shopping(bool isForeign)
    {
        using var ring = new Ring(World(isForeign));
        var game = ring.Game;
        var crate = Scenes.Find("Breakables/crate1")!.GetComponent<Mox.Share.BreakableObjects>()!;
        var hero = Data.myPlayerUnit!;
        var start = hero.LocalPosition;
        hero.LocalPosition = hero.ServerSyncPosition = crate.Transform.Position - new Vector3(1.3f, 0, 0);
        hero.SetFacing(90);
        game.HoldUntil(Key.Space, "a broken crate", () => crate.broken, 6);
        hero.LocalPosition = hero.ServerSyncPosition = start;

        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(HasteDraught, 1)));
        PlayerItemManager.Instance.UseSupplyItem(HasteDraught, Data.myProfile!.mainHeroId, 0, 0);
        game.Play(2);
        var rival = ring.AddStranger(Corin, 3, thinks: true);
        game.Holding((Key)'1', () => game.Play(0.5));
        game.Until("a blow", () => Ring.Lost(rival) > 0 || isForeign, 2);
        rival.ClientData.Hp = 10;
        rival.PlayerObj.Object.GetComponent<Mox.AI.RobotAgent>()!.Eat();
        Assert.True(rival.ClientData.Hp > 10);
        game.Play(5);

        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 500));
        game.Click("Death/Revive");
        game.UntilHome();
        game.CloseGreetings();
        game.Press(Key.G);
        game.Find("Shop/Entry1/Buy");
        ForgiveReminders(game);
    }

    /// <summary>Reminders without a text can't be scheduled. Any other error fails the test.</summary>
    static void ForgiveReminders(PlayedGame game) => Assert.All(game.TakeFaults(), fault => Assert.Contains("has no text", fault));

    [Fact]
    public void Every_window_opens_as_it_does_with_our_own_tables()
    {
        var usual = FaultsOfWindows(PlayedGame.Shipped);
        Assert.Equal(usual, FaultsOfWindows(World(isForeign: true)));
    }

    /// <summary>Some windows need a pet, a crate or something similar, and don't open with any tables.</summary>
    static List<string> FaultsOfWindows(string world)
    {
        using var game = new PlayedGame(world: world);
        game.WalkIn();
        game.TakeFaults();
        List<string> faults = [];
        var panels = (ScriptTable)ScriptState.Current!.Require("Mox/Generated/Panels")!;
        for (var i = 1; panels[i] is ScriptTable panel; i++)
        {
            var id = Enum.Parse<PanelId>(panel["id"]!.ToString()!);
            if (PanelManager.IsPanelOpened(id)) continue;
            try
            {
                var data = panel["example"] is string example ? ScriptState.Current!.RunText("return " + example) : null;
                PanelManager.CheckShow(id, data is [var only] ? only : data);
            }
            catch (ScriptException e) { faults.Add($"{id}: {e.Message}"); }
            game.Play(0.1);
            PanelManager.Close(id);
            game.Play(0.1);
            faults.AddRange(game.TakeFaults().Distinct().Select(fault => $"{id}: {fault}"));
        }
        return faults;
    }

    string World(bool isForeign)
    {
        var own = Directory.GetFiles(Repo.File("world/scripts"), "*.lua", SearchOption.AllDirectories).SelectMany(file => Number.Matches(File.ReadAllText(file)))
            .Select(number => uint.Parse(number.Value, CultureInfo.InvariantCulture)).Concat(namedByClient).ToHashSet();
        var job = new Job(Repo.File("world"), Repo.File("src/Tables/Tables.schema"), folder)
        {
            Lacks = (table, id) => isForeign && (table is "Language" or "MessageTips" or "Shop" || own.Contains(id) && !shared.Contains(table)),
        };
        TableStep.Run(job);
        Assert.Empty(job.Faults);
        // The scripts belong to the client, and look for the columns where our own files have them.
        Directory.Delete(Path.Combine(folder, "LuaScript"), recursive: true);
        foreach (var file in Directory.GetFiles(PlayedGame.Shipped, "*", SearchOption.AllDirectories))
        {
            var link = Path.Combine(folder, Path.GetRelativePath(PlayedGame.Shipped, file));
            Directory.CreateDirectory(Path.GetDirectoryName(link)!);
            if (!File.Exists(link)) File.CreateSymbolicLink(link, file);
        }
        return folder;
    }
}
