extern alias server;
using System.IO;
using System.Text.Json.Nodes;
using System.Threading.Tasks;
using common;
using map;
using Microsoft.Data.Sqlite;
using Mox.Network;
using request;
using response;
using server::Nerrin.Server;
using static Mox.Network.ClientRequestId;

namespace Nerrin.Client.Tests.Net;

/// <summary>What is left of players' last actions when they log out at once and the server is killed. Reading an account counts as using it, so the tests read only after the save.</summary>
public sealed class LastDeedTests : IDisposable
{
    const int DryCreek = 23000104, Wood = 1001, Berries = 1701, Chest = 1, Bench = 3;

    const string Rich = """
        { "Bag": { "Items": "1001,130;1002,50;1701,8;1702,30;4101,1", "FreeGold": 500 }, "Fatigue": { "Spent": 50, "RestedAt": 1893477600 }, "Kennel": { "Pet": { "petId": 10700009, "hunger": 50, "hp": 10, "state": 2 } },
          "House": { "FurnitureMade": 95, "Furniture": [ { "furnitureId": 1, "unitId": 5000000001, "itemId": 4101, "x": 2, "z": 3, "hp": -1 },
            { "furnitureId": 2, "unitId": 5000000002, "itemId": 10030049, "x": 4, "z": -2, "hp": -1 }, { "furnitureId": 3, "unitId": 5000000003, "itemId": 4103, "x": 4, "z": -4, "hp": -1 } ] } }
        """;

    static readonly (ClientRequestId Command, object Request)[] deeds =
    [
        (SCENE_MOVE_END, new MoveActionEnd { x = 2, z = 1 }),
        (DELETE_ITEM, new UseItemReq { item = { Of(Wood, 100) }, optType = 1 }),
        (USE_ITEM, new UseItemReq { item = { Of(Berries, 1) } }),
        (PUTON_EQUIPMENT, new EquipReq { heroId = PlayedGame.Rules.HeroId, equipmentId = Berries, position = 8 }),
        (OPERATE_USERBOX_ITEM, new MoveItemReq { item = { Of(Wood, 5) }, itemTo = Chest }),
        (WORK_BENCH_ACT, new WorkbenchReq { furnitureId = Bench, actionType = 1, inItem1 = "1001,4" }),
        (FURNITURE_RETRIEVE, new IntInfo { value = Chest }),
        (BUILDING_PLACE, new PlaceBuildingReq { itemId = 40001, x = 4, z = -5 }),
        (BLUEPRINT_OPT, new ItemReq { item = Of(7002, 2) }),
        (PAY_DIAMONDS, new IntInfo { value = 6211 }),
        (EXCHANGE_ITEM, new ExChangeItemReq { shopId = 1, commodityId = 1 }),
        (GAIN_ENGRY_BY_TUTORIAL, new IntInfo()),
        (CHANGE_USER_NAME, new BuildingReq { stringParam = new() { param = "Ada" } }),
        (BIND_PLATFORMM, new BindAccountReq { pf = "GP", pfId = "ada" }),
        (SHARE_REWARD, new IntInfo()),
        (CMD_GET_ADS_REWARD, new IntInfo()),
        (SEVEN_DAY_REWARD, new IntInfo()),
        (CHANGE_PET_NAME, new StringList { stringList = { "", "Rex" } }),
        (CHANGE_PET_ACT, new ChangePetActReq { petId = 10700009, actionType = 1 }),
        (CLAN_CREATE, new ClanReq { clanName = "Ravens" }),
    ];

    readonly string folder = Directory.CreateTempSubdirectory("nerrin").FullName;
    GameServer server;
    int copies;

    public LastDeedTests() => server = Start();

    public void Dispose()
    {
        server.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    static ItemSpec Of(int item, int count) => new() { itemId = item, itemCount = count };

    string StateFile => Path.Combine(folder, $"{copies}.db");

    GameServer Start() => GameServer.Start(new() { Port = 0, Rules = PlayedGame.Rules, StateFile = StateFile, Clock = new Hourglass(), Seed = 1, Log = _ => { } });

    T Ask<T>(Func<World, T> question) => server.World.Ask(() => question(server.World));

    static async Task Do(Peer peer, ClientRequestId command, object request)
    {
        await peer.Send(command, request);
        await peer.Send(SYSTEM_NOTICE, new IntInfo());
        await peer.Expect<TitleAndContent>(SYSTEM_NOTICE);
    }

    async Task LogOut(Peer peer, long uid)
    {
        peer.Dispose();
        while (Ask(world => world.Find(uid) != null)) await Task.Delay(1, TestContext.Current.CancellationToken);
    }

    /// <summary>Everything that players have and the world holds. Asking for an account counts as using it, and a save looks at the accounts that have been used.</summary>
    Dictionary<string, string> All() => Ask(world => world.Store.ByAge.Select(uid => (Owner: $"{uid}", States: world.ReadAccount(uid)!))
        .SelectMany(account => Named(account.Owner, account.States["Saved"]!.AsObject()).Append(new(account.Owner, Without(account.States, "Saved"))))
        .Concat(Named("world", world.Store.World.Write())).ToDictionary());

    static IEnumerable<KeyValuePair<string, string>> Named(string owner, JsonObject states) =>
        states.Select(state => KeyValuePair.Create($"{owner} {state.Key}", state.Value!.ToJsonString()));

    static string Without(JsonObject states, string name)
    {
        states.Remove(name);
        return states.ToJsonString();
    }

    /// <summary>The server saves once more and is killed. Another one goes on from its file, and finds everything as it was.</summary>
    Dictionary<string, string> SaveAndKill()
    {
        Assert.True(server.World.Save());
        using (var file = new SqliteConnection($"Data Source={StateFile};Pooling=False"))
        {
            file.Open();
            using var command = file.CreateCommand();
            command.CommandText = "VACUUM INTO $copy";
            copies++;
            command.Parameters.AddWithValue("$copy", StateFile);
            command.ExecuteNonQuery();
        }
        var had = All();
        server.Dispose();
        server = Start();
        var kept = All();
        Assert.Empty(had.Except(kept).Select(state => $"{state.Key}: {state.Value}, but the file has {kept.GetValueOrDefault(state.Key)}"));
        return kept;
    }

    void SaveForAnHour()
    {
        for (var i = 0; i <= 1802; i++) server.World.Save();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Every_action_is_kept_when_the_server_is_killed_after_the_next_save_or_has_long_forgotten_the_player(bool isKilled)
    {
        var peers = new Dictionary<long, Peer>();
        foreach (var uid in Enumerable.Range(1, deeds.Length))
        {
            server.PatchAccount(uid, new() { ["Hero"] = new JsonObject { ["hunger"] = 10, ["level"] = 9 }, ["Saved"] = JsonNode.Parse(Rich) });
            peers[uid] = await Peer.Enter(server.Port, uid);
        }
        var before = All();
        server.World.Save();
        foreach (var ((command, request), (uid, peer)) in deeds.Zip(peers))
        {
            await Do(peer, command, request);
            await LogOut(peer, uid);
        }
        if (!isKilled) SaveForAnHour();
        var after = isKilled ? SaveAndKill() : All();
        var changed = after.Except(before).Select(state => state.Key.Split(' ')).Where(key => key is not [_, "Absence"]).Select(key => key[0]).ToHashSet();
        Assert.Empty(deeds.Zip(peers.Keys).Where(deed => !changed.Contains($"{deed.Second}")).Select(deed => deed.First.Command));
    }

    [Fact]
    public void An_account_changed_without_a_request_is_not_forgotten_before_it_is_saved()
    {
        server.PatchAccount(7, []);
        var account = Ask(world => world.FindAccount(7)!);
        server.World.Save();
        server.World.Save();
        (account.Name, account.Saved<Bag>().FreeGold) = ("Ada", 77);
        SaveForAnHour();
        Assert.Equal(("Ada", 77, false), Ask(world => world.FindAccount(7)!) is var read ? (read.Name, read.Saved<Bag>().FreeGold, read == account) : default);
    }

    /// <summary>NERRIN_SEED draws other sequences.</summary>
    [Fact]
    public async Task Dropping_or_taking_things_and_leaving_neither_duplicates_nor_loses_any()
    {
        const int Players = 3, Each = 100;
        var dice = new Random(int.TryParse(Environment.GetEnvironmentVariable("NERRIN_SEED"), out var seed) ? seed : 1);
        for (var uid = 1; uid <= Players; uid++)
            server.PatchAccount(uid, new() { ["RaidId"] = DryCreek, ["Saved"] = JsonNode.Parse($$"""{ "Bag": { "Items": "{{Wood}},{{Each}}" } }""") });
        var peers = new Dictionary<long, Peer>();
        for (var i = 0; i < 200; i++)
        {
            var uid = dice.Next(1, Players + 1);
            if (!peers.TryGetValue(uid, out var peer)) peers[uid] = await Peer.Enter(server.Port, uid);
            else switch (dice.Next(10))
            {
                case < 3: await Do(peer, DELETE_ITEM, new UseItemReq { item = { Of(Wood, dice.Next(1, 50)) }, optType = 1 }); break;
                case < 6: await Do(peer, SCENE_PICK_LOOT, new LongArrayInfo { array = { Ask(world => world.Saved<Ground>().Gifts.Select(gift => gift.Id).LastOrDefault()) } }); break;
                case < 8:
                    peers.Remove(uid);
                    await LogOut(peer, uid);
                    break;
                case 8: server.World.Save(); break;
                default:
                    SaveAndKill();
                    foreach (var cut in peers.Values) cut.Dispose();
                    peers.Clear();
                    Assert.Equal(Players * Each, Ask(world => world.Saved<Ground>().Gifts.Sum(gift => gift.Count)
                        + world.Store.ByAge.Sum(owner => ItemText.Count(world.FindAccount(owner)!.Saved<Bag>().Items, Wood))));
                    break;
            }
        }
    }
}
