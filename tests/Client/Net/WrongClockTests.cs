extern alias server;
using System.IO;
using System.Text.Json;
using System.Text.RegularExpressions;
using common;
using Jq.ConfigGen;
using map;
using Mox.Network;
using request;
using server::Nerrin.Server;
using static Mox.Network.ClientRequestId;

namespace Nerrin.Client.Tests.Net;

/// <summary>The computer's clock has been a month ahead, and is set right while the game is closed.</summary>
public sealed partial class WrongClockTests
{
    const int Day = 86400, Month = 30 * Day, Dog = 10700009, Pond = 6101, DryCreek = 23000104, Garden = 23005201, Wood = 1001, Plank = 1703, MoonRoot = 1603;
    const int Chest = 1, Bed = 2, Bench = 3;

    const string Rich = """
        { "Hero": { "level": 9 }, "Saved": {
          "Bag": { "FreeGold": 5000 }, "Kennel": { "Pet": { "petId": 10700009, "hunger": 100, "hp": 80, "state": 2 } },
          "House": { "FurnitureMade": 95, "Furniture": [ { "furnitureId": 1, "unitId": 5000000001, "itemId": 4101, "x": 2, "z": 3, "hp": -1 },
            { "furnitureId": 2, "unitId": 5000000002, "itemId": 4105, "x": 4, "z": -2, "hp": -1 }, { "furnitureId": 3, "unitId": 5000000003, "itemId": 4103, "x": 4, "z": -4, "hp": -1 },
            { "furnitureId": 4, "unitId": 5000000004, "itemId": 10030049, "x": -3, "z": -4, "hp": -1 } ] } } }
        """;

    /// <summary>Saved classes that aren't used here: they hold no time or, like the first three, need a friend, a clan's king or a real shop.</summary>
    static readonly string[] others =
    [
        "Basket", "HoardShare", "Ledger",
        "Bound", "ClanParting", "DuelRecord", "Explored", "FreeEnergy", "Learned", "LearnedRecipes", "Naming", "Neighborhood", "Owed", "Stored", "StoredPlans",
    ];

    static readonly (ClientRequestId Command, object Request)[] deeds =
    [
        (USE_ITEM, new UseItemReq { item = { Of(MoonRoot, 1) } }),
        (DELETE_ITEM, new UseItemReq { item = { Of(Wood, 1) }, optType = 1 }),
        (WORK_BENCH_ACT, new WorkbenchReq { furnitureId = Bench, actionType = 1, inItem1 = "1001,4" }),
        (FURNITURE_UPGRADE, new IntInfo { value = Chest }),
        (SCENE_FURNITURE_OPT, new FurnitureOptReq { furnitureId = Bed }),
        (PET_QUEST, new IntArrayInfo { array = { (int)PetTaskAction.Collect, Pond } }),
        (PET_QUEST, new IntArrayInfo { array = { (int)PetTaskAction.Join, Pond, Dog, 0 } }),
        (PET_QUEST, new IntArrayInfo { array = { (int)PetTaskAction.Start, Pond } }),
        (PET_QUEST, new IntArrayInfo { array = { (int)PetTaskAction.Recall, Pond } }),
        (PAY_DIAMONDS, new IntInfo { value = 6211 }),
        (SHARE_REWARD, new IntInfo()),
        (CMD_GET_ADS_REWARD, new IntInfo()),
        (SEVEN_DAY_REWARD, new IntInfo()),
        (CLAN_CREATE, new ClanReq { clanName = "Ravens" }),
        (CLAN_GET_REWARD, new IntInfo()),
        (SEND_CHAT_MESSAGE, new StringParam { param = "Hello" }),
    ];

    static ItemSpec Of(int item, int count) => new() { itemId = item, itemCount = count };

    [Fact]
    public void A_day_after_a_wrong_clock_is_corrected_everything_is_as_if_it_had_always_been_right()
    {
        var (right, wrong) = (Live(ahead: 0), Live(ahead: Month));
        var unused = SavedClasses().Where(type => right.GetValueOrDefault(type.Name, Untouched(type)) == Untouched(type)).Select(type => type.Name);
        var faults = unused.Except(others).Select(name => $"{name} is saved: use it here, or add it to the others if it holds no time")
            .Concat(wrong.Except(right).Select(state => $"{state.Key} is {state.Value}, and should be {right.GetValueOrDefault(state.Key)}")).ToArray();
        Assert.True(faults.Length == 0, string.Join('\n', faults));
    }

    static IEnumerable<Type> SavedClasses() =>
        from name in Directory.EnumerateFiles(Repo.File("src/Server"), "*.cs", SearchOption.AllDirectories)
            .SelectMany(file => Saved().Matches(File.ReadAllText(file))).Select(match => match.Groups[1].Value).Distinct()
        select Array.Find(typeof(World).Assembly.GetTypes(), type => type.Name == name);

    static string Untouched(Type type) => JsonSerializer.Serialize(Activator.CreateInstance(type), type, Store.Json);

    [GeneratedRegex(@"\bSaved<(\w\w+)>")]
    private static partial Regex Saved();

    /// <summary>What is saved after the player has done everything, the clock has been set right, and he has done everything again on the next day.</summary>
    static Dictionary<string, string> Live(int ahead)
    {
        using var game = new PlayedGame();
        game.Lockstep.Time.Turn(ahead);
        game.Prepare(Rich);
        DoAll(game);
        game.Restart(secondsAway: -ahead);
        game.WalkIn();
        game.Restart(secondsAway: Day);
        DoAll(game);
        Assert.True(game.Server.World.Save());
        // A state of the same name may also be saved with the world.
        return game.Ask((world, me) => world.ReadAccount(me.Uid)!["Saved"]!.AsObject().Concat(world.Store.World.Write()).GroupBy(state => state.Key)
            .ToDictionary(same => same.Key, same => string.Join(" ", same.Select(state => state.Value!.ToJsonString()))));
    }

    /// <summary>The hero dies first, since that ends the effect of what he has drunk.</summary>
    static void DoAll(PlayedGame game)
    {
        game.WalkIn();
        game.TravelTo(Garden);
        game.OnServer((world, me) => world.Get<Ambushes>().Lay(me, [new([new(Wood, 1)], me.Position, Radius: 0, Delay: 0)]));
        game.Play(1);
        game.TravelTo(DryCreek);
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        game.Click("Death/Revive");
        game.UntilHome();
        game.OnServer((world, me) =>
        {
            foreach (var item in new[] { Wood, Plank, 1002, MoonRoot }) world.Get<Bags>().Give(me, Goods.Of(item, 10));
            world.Get<Energy>().Spend(me, 5);
            world.Get<Spots>().Keep(me.Place, world.Get<Spots>().Of(me.Place).First(spot => spot.Regrows > 0), hp: 0);
        });
        foreach (var (command, request) in deeds)
        {
            Mox.Engine.GameDataMgr.Instance.SendData(request, command);
            game.Play(0.3);
        }
        // On the first day nobody is back from an expedition, and on the second the chest is as good as can be, and the clan is there.
        foreach (var refused in game.TakeFaults()) Assert.Matches(nameof(PET_QUEST) + "|" + nameof(FURNITURE_UPGRADE) + "|" + nameof(CLAN_CREATE), refused);
    }
}
