extern alias server;
using System.Collections.Concurrent;
using System.Text.Json.Nodes;
using System.Threading.Tasks;
using common;
using map;
using Mox.Network;
using request;
using response;
using server::Jq.ConfigGen;
using server::Nerrin.Server;
using static Mox.Constants.ServerErrorCode;
using static Mox.Network.ClientRequestId;
using Queues = server::Nerrin.Server.Queues;

namespace Nerrin.Client.Tests.Net;

/// <summary>Clients that cheat, on the server of the shipped world. Its clock stands still between their requests.</summary>
public sealed class DishonestTests : IDisposable
{
    const int DryCreek = 23000104, QuietHollow = 23000201, Barrow = 23005301, Sentry = 10702001, Hare = 10702008;
    const int Wood = 1001, Berries = 1705, Roast = 1706, Sword = 51940001, Bolt = 51940015, WispsTouch = 51940024, Bite = 51940002, Grasp = 51940021, Cards = 1541;
    const long Cheat = 7, Friend = 8, Fellow = 9;

    readonly Hourglass clock = new();
    readonly ConcurrentQueue<string> log = [];
    readonly GameServer server;

    public DishonestTests() => server = GameServer.Start(new() { Port = 0, Rules = PlayedGame.Rules, Clock = clock, Seed = 1, Log = log.Enqueue });

    public void Dispose() => server.Dispose();

    void Pass(double seconds)
    {
        for (var end = clock.Now.AddSeconds(seconds); clock.Now < end;)
        {
            clock.Now += PlayedGame.Rules.PushInterval;
            server.World.Tick();
        }
    }

    T Ask<T>(Func<World, T> question) => server.World.Ask(() => question(server.World));
    T Ask<T>(long uid, Func<World, Player, T> question) => Ask(world => question(world, world.Find(uid)!));
    int Count(long uid, int item) => Ask(uid, (world, player) => world.Get<Bags>().Count(player, item));

    /// <summary>Logs in a player who already stands in that place.</summary>
    async Task<Peer> Come(long uid, int raid, string saved = "{}", float x = 0, float z = 0)
    {
        server.PatchAccount(uid, new() { ["RaidId"] = raid, ["X"] = x, ["Z"] = z, ["Saved"] = JsonNode.Parse(saved) });
        var peer = await Peer.Enter(server.Port, uid);
        await Settle(peer);
        return peer;
    }

    /// <summary>Returns once the server has handled everything that the peer has sent.</summary>
    static async Task Settle(Peer peer)
    {
        await peer.Send(SYSTEM_NOTICE, new IntInfo());
        await peer.Expect<TitleAndContent>(SYSTEM_NOTICE);
    }

    static async Task Tell<T>(Peer peer, ClientRequestId command, T request)
    {
        await peer.Send(command, request);
        await Settle(peer);
    }

    /// <summary>Lets others strike this player from now on, as if he had been there for a while.</summary>
    void Expose(long uid) => Ask(uid, (world, player) =>
    {
        world.Get<Shelter>().Leave(player);
        return true;
    });

    static FightInfo Blow(long attacker, int skill, long target, bool kills = false) =>
        new() { attUnitId = attacker, skillId = skill, ext = { new FightInfoExt { targetId = target, sneakCrit = 1, pos = kills ? "0,0,0" : "" } } };

    long Unit(int kind) => Ask(Cheat, (_, me) => Creatures.In(me.Place).OfType<Creature>().First(one => one.IsAlive && one.Row.Id == kind).Id);
    float Hp(long unit) => Ask(Cheat, (_, me) => Fights.Find(me.Place, unit)!.Hp);

    [Fact]
    public async Task Logging_in_again_resets_no_cooldown_no_hunger_and_no_rest()
    {
        var meal = new UseItemReq { item = { new ItemSpec { itemId = Berries, itemCount = 1 } } };
        using var first = await Come(Cheat, PlayedGame.Rules.Home.Id, $$"""
            { "Bag": { "Items": "{{Berries}},5" }, "Fatigue": { "Spent": 50, "RestedAt": {{clock.Now.ToUnixTimeSeconds()}} },
              "Kennel": { "Pet": { "petId": 10700009, "hunger": 50, "hp": 80, "state": 2 } } }
            """);
        await Tell(first, USE_ITEM, meal);
        const int LinesAtOnce = 5;
        for (var i = 0; i < LinesAtOnce; i++) await Tell(first, SEND_CHAT_MESSAGE, new StringParam { param = $"line {i}" });
        Assert.Equal(4, Count(Cheat, Berries));
        using (var again = await Peer.Enter(server.Port, Cheat))
        {
            await again.Send(USE_ITEM, meal);
            Assert.Equal(INVALID_STATE, (Mox.Constants.ServerErrorCode)await again.Status(USE_ITEM));
            await again.Send(SEND_CHAT_MESSAGE, new StringParam { param = "one more" });
            Assert.Equal(7101, await again.Status(SEND_CHAT_MESSAGE));
        }
        // The hero gets hungrier every 40 seconds, his dog every 60, and a point of energy takes 30.
        for (var i = 0; i < 4; i++)
        {
            using var again = await Peer.Enter(server.Port, Cheat);
            Pass(16);
        }
        Assert.Equal((99, 49, 52), Ask(world => world.FindAccount(Cheat)! is var me
            ? (me.Hero.hunger, me.Saved<Kennel>().Pet!.hunger, world.Get<Energy>().Of(me).actionEnergy) : default));
    }

    /// <summary>Each wish is refused for one reason only, so it is granted once that reason is gone.</summary>
    [Fact]
    public async Task A_wish_that_breaks_a_single_rule_is_refused()
    {
        const int Learn = 1, PackRecipe = 7004, StaffRecipe = 7007, Plank = 1703, Can = 6102, FiveMinutes = 300;
        const int Damaged = 1, Upgraded = 2, Workbench = 3, Motorbike = 1, BoundChest = 4102, SetSlot = 2;
        const int Firewood = 60005101, Wolf = 60005102;
        server.PatchAccount(Cheat, new() { ["Hero"] = new JsonObject { ["level"] = 2 } });
        using var cheat = await Come(Cheat, PlayedGame.Rules.Home.Id, $$"""
            { "Bag": { "Items": "{{Berries}},1;{{Roast}},1;{{Wood}},50" }, "LearnedRecipes": { "Ids": [{{StaffRecipe}}] },
              "Journal": { "Quests": [ { "Id": {{Firewood}} } ] },
              "Garage": { "Vehicle": { "gasoline": 100, "bowl": "{{Can}},1" } },
              "House": { "FurnitureMade": 3, "Furniture": [ { "furnitureId": 1, "unitId": 5000000001, "itemId": 4101, "x": 2, "z": 3, "hp": 1 },
                { "furnitureId": 2, "unitId": 5000000002, "itemId": 4101, "x": 4, "z": -2, "hp": -1 },
                { "furnitureId": 3, "unitId": 5000000003, "itemId": 4103, "x": 4, "z": -4, "hp": -1, "outItem": "{{Plank}},1" } ] } }
            """);
        Task Eat(int food) => cheat.Send(USE_ITEM, new UseItemReq { item = { new ItemSpec { itemId = food, itemCount = 1 } } });
        Task TakeBack(int thing) => cheat.Send(FURNITURE_RETRIEVE, new IntInfo { value = thing });
        await Eat(Berries);
        int Upgrade(int thing) => Ask(Cheat, (world, me) => world.Get<Queues>().Begin(me, Queues.UpgradeBuilding, BoundChest, thing, FiveMinutes).qid);
        var (upgrade, longUpgrade, load) = (Upgrade(Upgraded), Upgrade(Workbench), 21);
        (string Wish, Mox.Constants.ServerErrorCode Why, Func<Task> Ask, Action<Player> Allow)[] cases =
        [
            ("a roast right after the berries", INVALID_STATE, () => Eat(Roast), _ => clock.Now = clock.Now.AddSeconds(1)),
            ("a recipe without enough points", BLUEPRINT_POINT_NOT_ENOUGH,
                () => cheat.Send(BLUEPRINT_OPT, new ItemReq { item = new ItemSpec { itemId = PackRecipe, itemCount = Learn } }), me => me.Hero.level++),
            ("a quest before the one it follows", INVALID_STATE,
                () => cheat.Send(LOCAL_QUESTS, new IdReq { id = Wolf }), me => me.Account.Saved<Journal>().Quests[0].IsHandedIn = true),
            ("a damaged chest", ACTION_ERROR, () => TakeBack(Damaged), me => Furnishings.Of(me.Account)[0].hp = -1),
            ("more than the workbench has made", ITEM_NOT_ENOUGH,
                () => cheat.Send(WORK_BENCH_ACT, new WorkbenchReq { furnitureId = Workbench, actionType = SetSlot, outItem = $"{Plank},2" }),
                me => Furnishings.Of(me.Account).Find(thing => thing.furnitureId == Workbench)!.outItem = $"{Plank},2"),
            ("fuel for a full tank", INVALID_STATE,
                () => cheat.Send(USE_ITEM, new UseItemReq { optType = Vehicles.Pack, itemSource = Motorbike }), me => me.Account.Saved<Garage>().Vehicle.gasoline--),
            ("more wood than the workbench has room for", CHEST_IS_FULL,
                () => cheat.Send(WORK_BENCH_ACT, new WorkbenchReq { furnitureId = Workbench, actionType = SetSlot, inItem1 = $"{Wood},{load}" }), _ => load--),
            ("a chest that is being upgraded", QUEUE_IS_FULL, () => TakeBack(Upgraded), me => Queues.Of(me).RemoveAll(job => job.qid == upgrade)),
            ("the end of an upgrade that takes five more minutes", QUEUE_IS_NOT_FREE_SPEED_UP,
                () => cheat.Send(QUEUE_FREE_SPEED_UP, new IntInfo { value = longUpgrade }), _ => clock.Now = clock.Now.AddSeconds(FiveMinutes)),
        ];
        foreach (var (wish, why, ask, allow) in cases)
        {
            Assert.Equal((wish, (short)why), (wish, await Refusal(ask)));
            Ask(Cheat, (_, me) => { allow(me); return true; });
            Assert.Equal((wish, 0), (wish, await Refusal(ask)));
        }

        async Task<short> Refusal(Func<Task> ask)
        {
            await ask();
            await cheat.Send(SYSTEM_NOTICE, new IntInfo());
            short refusal = 0;
            while (await cheat.Next() is var (command, status, _) && command != (int)SYSTEM_NOTICE) refusal = Math.Max(refusal, status);
            return refusal;
        }
    }

    [Fact]
    public async Task Disconnecting_does_not_dodge_a_blow_that_is_on_its_way()
    {
        using var rival = await Come(Friend, DryCreek, x: 1, z: -40);
        using (var cheat = await Come(Cheat, DryCreek, z: -40))
        {
            Expose(Cheat);
            await Tell(rival, SCENE_CAST_COMMON_ATTACK, new C2S_castNormalAttack { targetId = Cheat, skillId = Sword });
        }
        while (server.Where(Cheat)!.Value.IsOnline) await Task.Delay(5, TestContext.Current.CancellationToken);
        Assert.True(Ask(world => world.FindAccount(Cheat)!.Hero.hp) < 100);
    }

    [Fact]
    public async Task Disconnecting_in_a_duel_gives_no_protection_from_the_rival_afterwards()
    {
        using var rival = await Come(Friend, DryCreek, x: 1, z: -40);
        var blow = new C2S_castNormalAttack { targetId = Cheat, skillId = Sword };
        using (var cheat = await Come(Cheat, DryCreek, z: -40))
        {
            await Tell(rival, SCENE_CAST_COMMON_ATTACK, blow);
            Pass(3);
            Assert.Equal(100, Hp(Cheat));
            Expose(Cheat);
            await Tell(rival, SCENE_CAST_COMMON_ATTACK, blow);
        }
        while (server.Where(Cheat)!.Value.IsOnline) await Task.Delay(5, TestContext.Current.CancellationToken);
        Pass(5);
        using var again = await Peer.Enter(server.Port, Cheat);
        await Settle(again);
        Assert.True(Ask(Cheat, (world, me) => world.Get<Shelter>().Covers(me)));
        var before = Hp(Cheat);
        await Tell(rival, SCENE_CAST_COMMON_ATTACK, blow);
        Pass(1);
        Assert.True(Hp(Cheat) < before);
    }

    [Fact]
    public async Task Disconnecting_again_and_again_beside_an_enemy_does_not_avoid_its_blows()
    {
        using (await Come(Cheat, DryCreek, z: -40))
            Ask(Cheat, (world, me) => world.Get<Creatures>().Add(me.Place, EnemyConfig.GetConfig(Sentry)!, me.Position + new Vector2(2, 0)));
        for (var round = 0; round < 4; round++)
        {
            while (server.Where(Cheat)!.Value.IsOnline) await Task.Delay(5, TestContext.Current.CancellationToken);
            using var again = await Peer.Enter(server.Port, Cheat);
            await Settle(again);
            Pass(5);
        }
        Assert.True(Ask(world => world.FindAccount(Cheat)!.Hero.hp) < 100);
    }

    /// <summary>The client logs in again, but never says that it has loaded the place.</summary>
    [Fact]
    public async Task Setting_out_before_a_place_has_loaded_leaves_it_as_it_was()
    {
        const int Walk = 2;
        long since;
        using (await Come(Cheat, DryCreek, z: -30)) since = Ask(Cheat, (_, me) => me.Place.Since);
        while (server.Where(Cheat)!.Value.IsOnline) await Task.Delay(5, TestContext.Current.CancellationToken);
        Pass(5);
        using var again = await Peer.Connect(server.Port);
        await again.LogIn(Cheat);
        await Tell(again, SCENE_ENTER_RAID, new EnterRaidReq { raidId = PlayedGame.Rules.MapId });
        await Tell(again, SCENE_MOVE_TO_RAID, new WorldMoveReq { toRaidId = PlayedGame.Rules.Home.Id, toRaidType = Walk });
        Assert.Equal(PlayedGame.Rules.MapId, Ask(Cheat, (_, me) => me.Place.Raid.Id));
        await Tell(again, SCENE_ENTER_RAID, new EnterRaidReq { raidId = DryCreek });
        await Tell(again, SCENE_READY, new C2S_ready { raidId = DryCreek });
        Assert.Equal((DryCreek, since, -30f, false), Ask(Cheat, (world, me) => (me.Raid.Id, me.Place.Since, me.Position.Y, world.Get<Shelter>().Covers(me))));
    }

    /// <summary>The player comes back where he stood, with what he had, and as weak as he was.</summary>
    [Theory]
    [InlineData(5, false)]
    [InlineData(660, true)]
    public async Task Leaving_a_lost_duel_again_and_again_neither_gains_nor_loses_anything(double secondsAway, bool isForgotten)
    {
        using var rival = await Come(Friend, DryCreek, x: 1, z: -40);
        var cheat = await Come(Cheat, DryCreek, $$"""{ "Bag": { "Items": "{{Berries}},5" } }""", z: -40);
        for (var round = 0; round < 3; round++)
        {
            Expose(Cheat);
            Ask(Cheat, (_, me) => Fights.Of(me).Hp = 30);
            await Tell(rival, SCENE_CAST_COMMON_ATTACK, new C2S_castNormalAttack { targetId = Cheat, skillId = Sword });
            cheat.Dispose();
            while (server.Where(Cheat)!.Value.IsOnline) await Task.Delay(5, TestContext.Current.CancellationToken);
            var (hp, x) = Ask(world => (world.FindAccount(Cheat)!.Hero.hp, world.FindAccount(Cheat)!.X));
            Assert.InRange(hp, 1, 29);
            for (var away = 0.0; away < secondsAway; away += 30)
            {
                Pass(Math.Min(30, secondsAway));
                await Settle(rival);
            }
            cheat = await Peer.Enter(server.Port, Cheat);
            await Settle(cheat);
            Assert.Equal((hp, x, DryCreek, 5), Ask(Cheat, (world, me) => (me.Hero.hp, me.Account.X, me.Raid.Id, world.Get<Bags>().Count(me, Berries))));
            Assert.Equal(isForgotten, Ask(Cheat, (world, me) => world.Get<Shelter>().Covers(me, Fights.Of(world.Find(Friend)!))));
        }
        cheat.Dispose();
    }

    /// <summary>Random requests to move things, some of them valid. While the clock stands still, nothing is crafted or used up. NERRIN_SEED draws others.</summary>
    [Fact]
    public async Task Moving_things_anywhere_neither_duplicates_nor_loses_any()
    {
        const int Chest = 1, OtherChest = 2, Bench = 3, Pet = -2, Motorbike = 1;
        const string Rich = """
            { "Bag": { "Items": "1001,130;1002,5;1701,8;1703,9;1704,3;6102,4;4101,1;3000001;3000002", "PiecesMade": 4, "Pieces": [
                { "equipId": 3000001, "itemId": 2701, "durability": 9 }, { "equipId": 3000002, "itemId": 2703, "durability": 7 }, { "equipId": 3000003, "itemId": 2501, "durability": 5 } ] },
              "Kennel": { "Pet": { "petId": 10700009, "hunger": 50, "hp": 10, "state": 2 } },
              "House": { "FurnitureMade": 95, "Furniture": [ { "furnitureId": 1, "unitId": 5000000001, "itemId": 4101, "x": 2, "z": 3, "hp": -1 },
                { "furnitureId": 2, "unitId": 5000000002, "itemId": 4102, "x": 4, "z": -2, "hp": -1 }, { "furnitureId": 3, "unitId": 5000000003, "itemId": 4103, "x": 4, "z": -4, "hp": -1 } ] } }
            """;
        using var cheat = await Come(Cheat, PlayedGame.Rules.Home.Id, Rich);
        var dice = new Random(int.TryParse(Environment.GetEnvironmentVariable("NERRIN_SEED"), out var seed) ? seed : 1);
        T One<T>(params T[] of) => of[dice.Next(of.Length)];
        int Piece() => One([.. Ask(Cheat, (_, me) => Bags.Of(me).Pieces.Select(piece => piece.equipId)), 5]);
        ItemSpec Some() => new() { itemId = One(1001, 1002, 1701, 1703, 1704, 6102, 4101, 2701, Piece(), Piece(), Piece()), itemCount = One(1, 1, 1, 1, 2, 5, 100, 0, -1, int.MaxValue) };
        string Stack() => $"{One(1001, 1002, 1703)},{One(0, 1, 4, 20, -3, int.MaxValue)}";
        var before = All();
        for (var i = 0; i < 400; i++)
        {
            var hero = Ask(Cheat, (_, me) => me.Hero.heroId);
            var (store, operation) = One((Chest, 0), (Chest, 0), (OtherChest, 0), (Pet, 0), (Pet, 7), (Motorbike, 8), (Motorbike, 9), (Bags.OwnBag, 0), (99, 0));
            var move = new MoveItemReq { itemSource = store, optType = operation };
            if (dice.Next(2) == 0) (move.itemSource, move.itemTo) = (0, store);
            for (var more = One(1, 1, 1, 2, 3); more > 0; more--) move.item.Add(Some());
            var wear = new EquipReq { heroId = hero, equipmentId = Piece(), position = dice.Next(0, 9) };
            var work = new WorkbenchReq { furnitureId = Bench, actionType = dice.Next(1, 3), inItem1 = One("", Stack()), inItem2 = One("", "", Stack()), outItem = One("", "", "", Stack()) };
            await (dice.Next(9) switch
            {
                0 => Tell(cheat, DELETE_ITEM, new UseItemReq { item = { Some() }, optType = 1, heroId = One(0, 2) }),
                1 => Tell(cheat, SCENE_PICK_LOOT, new LongArrayInfo { array = { One([.. Ask(world => world.Saved<Ground>().Gifts.Select(gift => gift.Id)), 5L]) } }),
                2 => Tell(cheat, One(PUTON_EQUIPMENT, TAKEOFF_EQUIPMENT, SWAP_EQUIPMENT), wear),
                3 => Tell(cheat, WORK_BENCH_ACT, work),
                4 => Tell(cheat, FURNITURE_RETRIEVE, new IntInfo { value = dice.Next(OtherChest, 99) }),
                5 => Tell(cheat, FURNITURE_PLACE, new PlaceFurnitureReq { furnitureId = dice.Next(0, 9), itemId = One(4101, 4103, 1001), x = dice.Next(0, 7), z = dice.Next(-5, 4) }),
                _ => Tell(cheat, OPERATE_USERBOX_ITEM, move),
            });
            var after = All();
            Assert.True(before.Count == after.Count && !before.Except(after).Any(), $"{i}: {string.Join(" ", before.Except(after))} has become {string.Join(" ", after.Except(before))}");
        }

        Dictionary<string, int> All() => Ask(world =>
        {
            var all = Combinations.Possessions.In(server.ReadAccount(Cheat)!["Saved"]!);
            foreach (var gift in world.Saved<Ground>().Gifts) all[$"{gift.Item}"] = all.GetValueOrDefault($"{gift.Item}") + gift.Count;
            return all.Where(thing => thing.Value != 0).ToDictionary();
        });
    }

    [Theory]
    [InlineData("his attacker disconnects")]
    [InlineData("he has fled")]
    [InlineData("he disconnects and dies")]
    public async Task A_returning_player_is_protected_from_his_attacker_even_if(string before)
    {
        var blow = new C2S_castNormalAttack { targetId = Friend, skillId = Sword };
        var (attacker, victim) = (await Come(Cheat, DryCreek, z: -40), await Come(Friend, DryCreek, x: 1, z: -40));
        Expose(Friend);
        await Tell(attacker, SCENE_CAST_COMMON_ATTACK, blow);
        Pass(1);
        Assert.True(Hp(Friend) < 100);
        if (before.Contains("disconnects", StringComparison.Ordinal))
        {
            var who = before.StartsWith("his", StringComparison.Ordinal) ? Cheat : Friend;
            (who == Cheat ? attacker : victim).Dispose();
            while (server.Where(who)!.Value.IsOnline) await Task.Delay(5, TestContext.Current.CancellationToken);
            var again = await Peer.Enter(server.Port, who);
            await Settle(again);
            if (who == Cheat) attacker = again;
            else victim = again;
        }
        Ask(Friend, (world, me) =>
        {
            if (before.EndsWith("dies", StringComparison.Ordinal)) world.Get<Fights>().Harm(me, 1000);
            Fights.Of(me).Hp = 100;
            return world.Get<Places>().Enter(me, world.Rules.Home) && world.Get<Places>().Enter(me, world.Rules.FindRaid(DryCreek)!);
        });
        await Tell(victim, SCENE_READY, new C2S_ready { raidId = DryCreek });
        await Tell(attacker, SCENE_CAST_COMMON_ATTACK, blow);
        Pass(1);
        Assert.Equal(100, Hp(Friend));
        Expose(Friend);
        await Tell(attacker, SCENE_CAST_COMMON_ATTACK, blow);
        Pass(1);
        Assert.True(Hp(Friend) < 100);
        attacker.Dispose();
        victim.Dispose();
    }

    /// <summary>The duel lasts five minutes. The rival holds Space, which only strikes somebody with whom he has an open quarrel.</summary>
    [Fact]
    public async Task Stepping_over_the_edge_and_back_in_a_duel_gains_nothing()
    {
        const int Duel = 300;
        using var cheat = await Come(Cheat, DryCreek, z: -40);
        using var rival = await Come(Friend, DryCreek, x: 1, z: -40);
        Expose(Friend);
        Expose(Cheat);
        await Tell(cheat, SCENE_CAST_COMMON_ATTACK, new C2S_castNormalAttack { targetId = Friend, skillId = Sword });
        Pass(1);
        var (taken, given) = (0f, 0f);
        for (var end = clock.Now.AddSeconds(Duel); clock.Now < end;)
        {
            Ask(Cheat, (_, me) => me.Account.Z = -me.Place.Raid.Field - 0.5f);
            foreach (var raid in new[] { PlayedGame.Rules.MapId, DryCreek })
            {
                await Tell(cheat, SCENE_ENTER_RAID, new EnterRaidReq { raidId = raid });
                await Tell(cheat, SCENE_READY, new C2S_ready { raidId = raid });
            }
            Ask(world =>
            {
                foreach (var (uid, x) in new[] { (Cheat, 0), (Friend, 1) })
                {
                    var hero = Fights.Of(world.Find(uid)!);
                    (hero.Hp, hero.Position) = (100, new(x, -40));
                }
                return true;
            });
            var isOpen = Ask(world => world.Get<Quarrels>().IsBetween(Fights.Of(world.Find(Cheat)!), Fights.Of(world.Find(Friend)!)));
            await Tell(rival, SCENE_CAST_COMMON_ATTACK, new C2S_castNormalAttack { targetId = isOpen ? Cheat : 0, skillId = Sword });
            Pass(0.6);
            await Tell(cheat, SCENE_CAST_COMMON_ATTACK, new C2S_castNormalAttack { targetId = Friend, skillId = Sword });
            Pass(0.6);
            (taken, given) = (taken + 100 - Hp(Cheat), given + 100 - Hp(Friend));
        }
        Assert.True(given > 0 && taken >= given, $"{taken} taken, {given} given");
    }

    [Fact]
    public async Task A_hero_stays_where_he_stood_whatever_his_client_reports_from_the_map()
    {
        using var victim = await Come(Friend, DryCreek, x: 1, z: -40);
        using var cheat = await Come(Cheat, DryCreek, z: -40);
        Expose(Friend);
        await Tell(cheat, SCENE_ENTER_RAID, new EnterRaidReq { raidId = PlayedGame.Rules.MapId });
        await Tell(cheat, SCENE_READY, new C2S_ready { raidId = PlayedGame.Rules.MapId });
        for (var i = 0; i < 3; i++)
        {
            Pass(5);
            await Tell(cheat, SCENE_MOVE, new C2S_moveAction { x = 20, y = -11, onMove = true });
            await Tell(cheat, SCENE_MOVE_END, new MoveActionEnd { x = 20, z = -11 });
            await Tell(cheat, CHANGE_POS, new PosInfoArray { array = { new PosInfo { unitId = Cheat, pos = "20,0,-11" } } });
            await Tell(cheat, SCENE_CAST_COMMON_ATTACK, new C2S_castNormalAttack { targetId = Friend, skillId = Sword });
            Assert.Equal(new Vector2(0, -40), Ask(Cheat, (_, me) => me.Position));
        }
        await Tell(cheat, SCENE_ENTER_RAID, new EnterRaidReq { raidId = DryCreek });
        await Tell(cheat, SCENE_READY, new C2S_ready { raidId = DryCreek });
        await Tell(cheat, SCENE_MOVE_END, new MoveActionEnd { x = 20, z = -11 });
        Pass(1);
        Assert.Equal((new Vector2(0, -40), 100, false), Ask(Cheat, (world, me) => (me.Position, (int)Hp(Friend), world.Get<Shelter>().Covers(me))));
    }

    /// <summary>The client shows the place only between two ticks. In that moment the hero could walk on.</summary>
    [Fact]
    public async Task Opening_the_map_again_and_again_does_not_hide_a_hero_from_enemies()
    {
        using var cheat = await Come(Cheat, DryCreek, z: -40);
        Expose(Cheat);
        await Tell(cheat, SCENE_ENTER_RAID, new EnterRaidReq { raidId = PlayedGame.Rules.MapId });
        Ask(Cheat, (world, me) => world.Get<Creatures>().Add(me.Place, EnemyConfig.GetConfig(Sentry)!, me.Position + new Vector2(2, 0)));
        for (var i = 0; i < 20; i++)
        {
            await Tell(cheat, SCENE_ENTER_RAID, new EnterRaidReq { raidId = DryCreek });
            await Tell(cheat, SCENE_READY, new C2S_ready { raidId = DryCreek });
            await Tell(cheat, SCENE_ENTER_RAID, new EnterRaidReq { raidId = PlayedGame.Rules.MapId });
            Pass(0.2);
        }
        Assert.True(Hp(Cheat) < 100);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Neither_opening_the_map_nor_asking_again_and_again_for_his_place_turns_a_heros_enemy_on_his_friend(bool opensMap)
    {
        using var cheat = await Come(Cheat, DryCreek, z: -40);
        using var friend = await Come(Friend, DryCreek, x: 1, z: -40);
        Expose(Cheat);
        Expose(Friend);
        Ask(Cheat, (world, me) =>
        {
            var sentry = world.Get<Creatures>().Add(me.Place, EnemyConfig.GetConfig(Sentry)!, me.Position + new Vector2(0.4f, 0));
            Casts.Rouse(sentry, Fights.Of(me));
            return true;
        });
        for (var i = 0; i < 50 && Hp(Cheat) + Hp(Friend) == 200; i++)
        {
            await Tell(cheat, SCENE_ENTER_RAID, new EnterRaidReq { raidId = opensMap ? PlayedGame.Rules.MapId : DryCreek });
            Pass(0.2);
        }
        Assert.Equal((true, 100f), (Hp(Cheat) < 100, Hp(Friend)));
    }

    [Fact]
    public async Task A_frozen_enemy_does_not_notice_a_hero_who_comes_back_from_the_map()
    {
        using var hero = await Come(Cheat, DryCreek, z: -40);
        Expose(Cheat);
        await Tell(hero, SCENE_ENTER_RAID, new EnterRaidReq { raidId = PlayedGame.Rules.MapId });
        var sentry = Ask(Cheat, (world, me) => world.Get<Creatures>().Add(me.Place, EnemyConfig.GetConfig(Sentry)!, me.Position + new Vector2(2, 0)));
        sentry.ReadyAt = clock.Now.AddSeconds(3);
        await Tell(hero, SCENE_ENTER_RAID, new EnterRaidReq { raidId = DryCreek });
        await Tell(hero, SCENE_READY, new C2S_ready { raidId = DryCreek });
        Assert.Null(sentry.Foe);
        Pass(4);
        Assert.Equal(Cheat, sentry.Foe?.Id);
    }

    [Fact]
    public async Task After_closing_a_heros_map_with_a_blow_a_rival_cannot_hurt_him_again_until_his_client_shows_the_place()
    {
        using var hero = await Come(Cheat, DryCreek, z: -40);
        using var rival = await Come(Friend, DryCreek, x: 1, z: -40);
        Expose(Cheat);
        Expose(Friend);
        await Tell(hero, SCENE_ENTER_RAID, new EnterRaidReq { raidId = PlayedGame.Rules.MapId });
        Assert.True(await Strike() > 0);
        Assert.Equal(0, await Strike());
        await Tell(hero, SCENE_READY, new C2S_ready { raidId = DryCreek });
        Assert.True(await Strike() > 0);
        // Asking for the place again doesn't bring that protection back.
        await Tell(hero, SCENE_ENTER_RAID, new EnterRaidReq { raidId = DryCreek });
        Assert.True(await Strike() > 0);

        async Task<float> Strike()
        {
            var health = Hp(Cheat);
            await Tell(rival, SCENE_CAST_COMMON_ATTACK, new C2S_castNormalAttack { targetId = Cheat, skillId = Sword });
            Pass(1);
            return health - Hp(Cheat);
        }
    }

    [Fact]
    public async Task Disconnecting_in_a_marked_area_does_not_avoid_the_blow_and_others_still_have_time_to_leave()
    {
        int Hp(long uid) => Ask(world => world.FindAccount(uid)!.Hero.hp);
        using var friend = await Come(Friend, DryCreek, x: 1, z: -40);
        using (var cheat = await Come(Cheat, DryCreek, z: -40))
            Ask(Cheat, (world, me) =>
            {
                world.Get<Shelter>().Leave(world.Find(Friend)!);
                world.Get<Shelter>().Leave(me);
                var far = world.Get<Creatures>().Add(me.Place, EnemyConfig.GetConfig(Sentry)!, me.Position + new Vector2(30, 0));
                world.Get<Casts>().Begin(far, SkillConfig.GetConfig(Grasp)!, Fights.Of(me));
                return true;
            });
        while (server.Where(Cheat)!.Value.IsOnline) await Task.Delay(5, TestContext.Current.CancellationToken);
        Assert.True(Hp(Cheat) < 100);
        Assert.Equal(100, Hp(Friend));
        Pass(2.2);
        Assert.True(Hp(Friend) < 100);
    }

    [Fact]
    public async Task A_corpse_lies_in_only_one_clans_place_and_each_day_brings_one_hoard()
    {
        const string Rich = """{ "Bag": { "FreeGold": 150 }, "House": { "Furniture": [ { "furnitureId": 9, "unitId": 5000000009, "itemId": 10030049, "x": 5, "z": -4, "hp": -1 } ] } }""";
        using var cheat = await Come(Cheat, PlayedGame.Rules.Home.Id, Rich);
        using var friend = await Come(Friend, PlayedGame.Rules.Home.Id, Rich);
        using var fellow = await Come(Fellow, PlayedGame.Rules.Home.Id, Rich);
        await Tell(cheat, CLAN_CREATE, new ClanReq { clanName = "Owls" });
        await Tell(friend, CLAN_CREATE, new ClanReq { clanName = "Reds" });
        await Tell(fellow, CLAN_APPLY, new ClanReq { value = 1 });
        foreach (var (peer, uid) in new[] { (cheat, Cheat), (friend, Friend), (fellow, Fellow) }) await Enter(peer, uid);

        // Both kings die, and the cheat gets his share of the first hoard.
        foreach (var place in Ask(world => world.Places.Where(place => place.Raid.IsForClans).ToArray()))
            Ask(world =>
            {
                world.Get<Fights>().Wound(Fights.Of(place.Players[0]), Creatures.In(place)[0], 10000);
                return true;
            });
        Assert.Equal(1, await Loot(cheat, Cheat));
        Ask(Cheat, (world, me) =>
        {
            world.Get<Bags>().Give(me, Goods.Of(Wood, 50));
            world.Get<Fights>().Harm(me, 1000);
            return true;
        });
        await Tell(cheat, SCENE_ASK_REVIVE, new IntInfo());
        await Tell(cheat, CLAN_QUIT, new IntInfo());
        await Tell(cheat, CLAN_APPLY, new ClanReq { value = 2 });
        await Enter(cheat, Cheat);
        Assert.Equal(0, await Loot(cheat, Cheat));
        Assert.Single(Ask(world => world.Places.Where(place => place.Raid.IsForClans).Where(place => Corpse(world, place, GatherConfig.Corpse) != null).ToArray()));
        // The last member dissolves the clan, and asks for the hoard before he has left its place.
        await Tell(fellow, CLAN_QUIT, new IntInfo());
        Assert.Equal(0, await Loot(fellow, Fellow));

        async Task Enter(Peer peer, long uid)
        {
            Ask(uid, (world, player) =>
            {
                world.Get<Places>().Enter(player, PlayedGame.Rules.FindRaid(Barrow)!);
                return true;
            });
            await peer.Send(SCENE_READY, new C2S_ready { raidId = Barrow });
            await Settle(peer);
        }

        async Task<int> Loot(Peer peer, long uid)
        {
            var box = Ask(uid, (world, me) =>
            {
                var box = Corpse(world, me.Place, GatherConfig.MonsterCorpse)!;
                (me.Account.X, me.Account.Z) = (box.Spot.At.X, box.Spot.At.Y);
                world.Get<Boxes>().Open(me, box);
                return box;
            });
            var item = ItemCount.Parse(box.Record.itemStr)[0].Item;
            var before = Count(uid, item);
            await Tell(peer, SCENE_RES_PICK_DROP, new PickUpResourceReq { globalId = box.Id, action = 1, item = { new ItemSpec { itemId = item, itemCount = 1 } } });
            return Count(uid, item) - before;
        }

        static Deposit? Corpse(World world, Place place, uint kind) =>
            Enumerable.Range(UnitIds.FirstGrowing, 5000).Select(id => world.Get<Resources>().Find(place, id)).FirstOrDefault(one => one is { Stands: true } && one.Record.configId == kind);
    }

    [Fact]
    public async Task Enemies_that_strike_each_other_give_no_experience_and_a_blow_needs_its_weapon_or_card()
    {
        using var cheat = await Come(Cheat, QuietHollow);
        var (sentry, hare) = (Unit(Sentry), Unit(Hare));
        foreach (var skill in new[] { Bolt, WispsTouch }) await Tell(cheat, FIGHT_INFO, Blow(Cheat, skill, hare));
        Assert.Equal(EnemyConfig.GetConfig(Hare)!.Hp, Hp(hare));

        var bite = (int)EnemyConfig.GetConfig(Sentry)!.CommonAttack;
        for (var i = 0; i < 10; i++) await cheat.Send(FIGHT_INFO, Blow(sentry, bite, hare, kills: i == 9));
        await Settle(cheat);
        Assert.Equal(0, Ask(Cheat, (_, me) => me.Hero.heroExp));

        // The card has three wisps, and each strikes once.
        Ask(Cheat, (world, me) =>
        {
            world.Get<Bags>().Give(me, Goods.Of(Cards));
            return true;
        });
        Ask(Cheat, (_, me) => Fights.Find(me.Place, sentry)!.Hp = 1000);
        for (var i = 0; i < 20; i++) await cheat.Send(FIGHT_INFO, Blow(Cheat, WispsTouch, sentry));
        await Settle(cheat);
        Assert.Equal(3, (1000 - Hp(sentry)) / (Ask(Cheat, (_, me) => Fights.Of(me).Attack(false)) - EnemyConfig.GetConfig(Sentry)!.PhyDef));
    }

    [Fact]
    public async Task A_death_at_home_does_not_count_as_a_duel()
    {
        using var friend = await Come(Friend, PlayedGame.Rules.Home.Id);
        using var cheat = await Come(Cheat, PlayedGame.Rules.Home.Id);
        await Tell(cheat, FIGHT_INFO, Blow(Friend, Sword, Cheat, kills: true));
        Assert.Equal((0, 0, 0), (Ask(Cheat, (_, me) => me.Hero.hp), Won(Cheat), Won(Friend)));

        int Won(long uid) => Ask(uid, (_, hero) => hero.Account.Saved<DuelRecord>().Won);
    }

    [Fact]
    public async Task Nobody_runs_faster_than_he_can_however_bad_his_connection()
    {
        using var cheat = await Come(Cheat, DryCreek, z: -40);
        Vector2 At() => Ask(Cheat, (_, me) => me.Position);
        async Task Step(float z) => await Tell(cheat, SCENE_MOVE, new C2S_moveAction { y = z, onMove = true });

        await cheat.Send(SCENE_MOVE, new C2S_moveAction { y = 20, onMove = true });
        Assert.Equal((-40, -40), (At().Y, (await cheat.Expect<S2C_forceStopMove>(ServerPushId.SYNC_FORCE_STOP)).z));
        // At normal speed the hero gets anywhere, even after the connection has stalled for six seconds.
        var speed = JobStateConfig.GetConfig(1)!.MoveSpeed;
        for (var i = 1; i <= 25; i++)
        {
            Pass(0.2);
            await Step(-40 + i * 0.2f * speed);
        }
        clock.Now += TimeSpan.FromSeconds(6);
        await Step(-40 + 11 * speed);
        Assert.Equal(-40 + 11 * speed, At().Y, 2);
        // At twice that speed he is put back sooner or later.
        var from = At().Y;
        for (var i = 1; i <= 50; i++)
        {
            Pass(0.2);
            await Step(from - i * 0.4f * speed);
        }
        Assert.InRange(from - At().Y, 0, 14 * speed);
        Assert.InRange(log.Count(line => line.Contains("moved faster than possible", StringComparison.Ordinal)), 2, 12);
    }

    [Fact]
    public async Task Pausing_eating_staggering_or_running_out_of_fuel_takes_nobody_farther()
    {
        const float InHand = 2 * 1.25f;
        var speed = JobStateConfig.GetConfig(1)!.MoveSpeed;
        using var cheat = await Come(Cheat, DryCreek, $$"""{ "Bag": { "Items": "{{Berries}},5" }, "Garage": { "IsAlong": true, "Vehicle": { "gasoline": 2 } } }""", z: -40);
        var at = new Vector2(0, -40);
        async Task<float> Step(float metres)
        {
            await Tell(cheat, SCENE_MOVE, new C2S_moveAction { x = at.X, y = at.Y + metres });
            var from = at;
            at = Ask(Cheat, (_, me) => me.Position);
            return Vector2.Distance(from, at);
        }

        await Tell(cheat, USE_ITEM, new UseItemReq { item = { new ItemSpec { itemId = Berries, itemCount = 1 } } });
        clock.Now += TimeSpan.FromSeconds(1.55);
        Assert.Equal(0, await Step(InHand * speed + 1));
        Assert.Equal(1, await Step(1));
        // The hero stands still for a long time, and his client says little.
        for (var i = 0; i < 20; i++)
        {
            clock.Now += TimeSpan.FromSeconds(1.6);
            await Settle(cheat);
        }
        Assert.Equal(0, await Step(InHand * speed + 1));

        Ask(Cheat, (world, me) =>
        {
            Fights.Set(Fights.Of(me), UnitStateConfig.TwoDimRow.StiffS, true);
            Fights.Of(me).SteadyAt = clock.Now.AddSeconds(0.7);
            return true;
        });
        Assert.Equal(0, await Step(1));
        Pass(1);
        Assert.Equal(1, await Step(1));

        // The client says that the hero stands still while he drives.
        await Tell(cheat, RIDE_VEHICLE, new IntArrayInfo { array = { 1, 1 } });
        var driven = 0f;
        for (var i = 0; i < 20; i++)
        {
            Pass(1);
            driven += await Step(i < 10 ? 8 : -8);
        }
        Assert.InRange(driven, 70, 90);
    }

    [Fact]
    public async Task The_time_before_mounting_or_dismounting_counts_as_walking()
    {
        using var cheat = await Come(Cheat, DryCreek, """{ "Garage": { "IsAlong": true, "Vehicle": { "gasoline": 100 } } }""", z: -40);
        Pass(4);
        clock.Now += TimeSpan.FromSeconds(2);
        // The hero mounts, gets off and mounts again at once, so he hasn't been riding yet.
        IntArrayInfo on = new() { array = { 1, 1 } }, off = new() { array = { 0 } };
        foreach (var ride in new[] { on, off, on }) await cheat.Send(RIDE_VEHICLE, ride);
        await Tell(cheat, SCENE_MOVE, new C2S_moveAction { y = 10 });
        Assert.Equal(-40, Ask(Cheat, (_, me) => me.Position.Y));
        // The hero rides on at full speed, even after the connection has stalled.
        clock.Now += TimeSpan.FromSeconds(4);
        await Tell(cheat, SCENE_MOVE, new C2S_moveAction { y = -5 });
        Assert.Equal(-5, Ask(Cheat, (_, me) => me.Position.Y));

        clock.Now += TimeSpan.FromSeconds(5);
        await cheat.Send(RIDE_VEHICLE, new IntArrayInfo { array = { 0 } });
        await Tell(cheat, SCENE_MOVE, new C2S_moveAction { y = 35 });
        Assert.Equal(-5, Ask(Cheat, (_, me) => me.Position.Y));
        await Tell(cheat, SCENE_MOVE, new C2S_moveAction { y = 20 });
        Assert.Equal(20, Ask(Cheat, (_, me) => me.Position.Y));
    }

    [Fact]
    public async Task Seven_idlers_cost_the_fighter_a_tenth_at_most_and_add_neither_experience_nor_loot()
    {
        using var fighter = await Come(Friend, DryCreek, z: -40);
        List<Peer> idlers = [];
        for (var i = 0; i < 7; i++) idlers.Add(await Come(20 + i, DryCreek, x: 2 * i - 6, z: -44));
        Expose(Friend);
        var foe = Ask(Friend, (world, he) =>
        {
            var foe = world.Get<Creatures>().Add(he.Place, EnemyConfig.GetConfig(Sentry)!, he.Position + new Vector2(0, 6));
            Casts.Rouse(foe, Fights.Of(he));
            return foe;
        });
        Pass(0.6);
        Ask(Friend, (world, he) =>
        {
            world.Get<Fights>().Wound(Fights.Of(he), foe, foe.Hp);
            return true;
        });
        var fighters = Ask(Friend, (_, he) => he.Hero.heroExp);
        Assert.InRange(fighters, foe.Exp * 0.9, foe.Exp);
        Assert.Equal(foe.Exp, fighters + Enumerable.Range(20, 7).Sum(uid => Ask(uid, (_, he) => he.Hero.heroExp)));
        Assert.Equal([Friend], Ask(Friend, (world, _) => world.Get<Gifts>().All.Select(loot => loot.For).Distinct().ToArray()));
        idlers.ForEach(peer => peer.Dispose());
    }

    [Fact]
    public async Task A_players_name_does_not_work_as_a_linked_account()
    {
        const int BoundToNobody = 7203;
        using var friend = await Come(Friend, PlayedGame.Rules.Home.Id);
        await Tell(friend, CHANGE_USER_NAME, new BuildingReq { stringParam = new StringParam { param = "Adaline" } });
        Assert.Equal("Adaline", Ask(Friend, (_, he) => he.Account.Name));
        using var cheat = await Come(Cheat, PlayedGame.Rules.Home.Id);
        await cheat.Send(SWITCH_ACCOUNT, new BindAccountReq { pf = "name", pfId = "ADALINE" });
        Assert.Equal(BoundToNobody, await cheat.Status(SWITCH_ACCOUNT));
    }

    [Fact]
    public async Task A_newcomer_is_left_in_peace_until_he_strikes()
    {
        using var cheat = await Come(Cheat, DryCreek, z: -40);
        var foe = Ask(Cheat, (world, me) => world.Get<Creatures>().Add(me.Place, EnemyConfig.GetConfig(Sentry)!, me.Position + Vector2.UnitX).Id);
        Pass(3);
        Assert.Equal(100, Ask(Cheat, (_, me) => me.Hero.hp));
        await Tell(cheat, SCENE_CAST_COMMON_ATTACK, new C2S_castNormalAttack { targetId = foe, skillId = Sword });
        Pass(4);
        Assert.NotEqual(100, Ask(Cheat, (_, me) => me.Hero.hp));
    }

    [Fact]
    public async Task Kicking_too_early_does_not_mean_kicking_more_often()
    {
        const int Kick = 51940004;
        var pause = SkillConfig.GetConfig(Kick)!.RestTime;
        using var friend = await Come(Friend, DryCreek, x: 1, z: -40);
        using var cheat = await Come(Cheat, DryCreek, z: -40);
        Expose(Friend);
        var kicks = 0;
        Ask(world =>
        {
            world.Listen<BlowDealt>(_ => kicks++);
            return true;
        });
        for (var passed = 0f; passed < 6 * pause - 0.5f; passed += 0.2f)
        {
            await Tell(cheat, SCENE_CAST_COMMON_ATTACK, new C2S_castNormalAttack { targetId = Friend, skillId = Kick });
            Ask(Friend, (_, he) => (Fights.Of(he).Hp, he.Account.X, he.Account.Z) = (100, 1, -40));
            Pass(0.2);
        }
        Assert.Equal(6, kicks);
    }

    [Fact]
    public async Task A_guide_reward_waits_until_its_task_is_done()
    {
        const int BuildWall = 12700012;
        using var cheat = await Come(Cheat, PlayedGame.Rules.Home.Id, """{ "Guide": { "Step": 0 } }""");
        await Tell(cheat, QUEST_PROGRESS, new IdReq { id = BuildWall });
        await cheat.Send(CMD_COMMON_NPC_CHAT_GET_REWARD, new GainGuideRewardsReq { guideId = BuildWall });
        Assert.Equal((int)INVALID_STATE, await cheat.Status(CMD_COMMON_NPC_CHAT_GET_REWARD));
        var before = Count(Cheat, Roast);
        Ask(Cheat, (world, me) =>
        {
            world.Announce(new PieceBuilt(me, 40011));
            return true;
        });
        Pass(0.2);
        Assert.Equal(before + 2, Count(Cheat, Roast));
    }

    /// <summary>The client never says that the guide goes on.</summary>
    [Theory]
    [InlineData(12705201)]
    [InlineData(12700106)]
    public async Task After_the_guides_fight_the_next_dead_come_only_a_day_later(int step)
    {
        const int Prowler = 10702007;
        using (var first = await Come(Cheat, PlayedGame.Rules.Home.Id, $$"""{ "Guide": { "Step": {{step}} } }"""))
        {
            await Stay(first);
            Assert.True(Beat() > 0);
        }
        foreach (var raid in new[] { PlayedGame.Rules.Home.Id, DryCreek, PlayedGame.Rules.Home.Id })
        {
            while (server.Where(Cheat)!.Value.IsOnline) await Task.Delay(5, TestContext.Current.CancellationToken);
            using var again = await Come(Cheat, raid);
            await Stay(again);
            Assert.Equal(0, Beat());
        }

        async Task Stay(Peer peer)
        {
            for (var minute = 0; minute < 6; minute++)
            {
                Pass(55);
                await Settle(peer);
            }
        }

        int Beat() => Ask(Cheat, (world, me) =>
        {
            var dead = Creatures.In(me.Place).OfType<Creature>().Where(one => one.IsAlive && one.Kind == Prowler).ToArray();
            foreach (var one in dead) world.Get<Fights>().Wound(Fights.Of(me), one, 10000);
            return dead.Length;
        });
    }

    [Fact]
    public async Task Nobody_can_slip_home_while_another_player_is_attacking_him()
    {
        using var rival = await Come(Friend, DryCreek, x: 1, z: -40);
        using var cheat = await Come(Cheat, DryCreek, z: -40);
        Expose(Cheat);
        await Tell(rival, SCENE_CAST_COMMON_ATTACK, new C2S_castNormalAttack { targetId = Cheat, skillId = Sword });
        Pass(1);
        foreach (var way in new[] { PlayedGame.Rules.MapId, PlayedGame.Rules.Home.Id })
        {
            await cheat.Send(SCENE_ENTER_RAID, new EnterRaidReq { raidId = way });
            Assert.Equal(5307, await cheat.Status(SCENE_ENTER_RAID));
        }
        Assert.Equal(DryCreek, Ask(Cheat, (_, me) => me.Place.Raid.Id));
    }

    [Fact]
    public async Task A_one_time_offer_is_sold_only_once()
    {
        const int GoodStart = 6241, Paid = 1, Overdue = 5;
        using var cheat = await Come(Cheat, PlayedGame.Rules.Home.Id);
        foreach (var (order, verdict) in new[] { ("A", Paid), ("B", Overdue), ("B", Overdue) })
        {
            await cheat.Send(PAYMENT_ANDROID, new PayAndroidReq
            {
                param = $$"""{"pretend":true,"orderId":"{{order}}","productId":"gift_1","exchangeId":{{GoodStart}},"uid":{{Cheat}}}""",
            });
            Assert.Equal(verdict, (await cheat.Expect<PayResponse>(ServerPushId.PAYMENT_RESPONSE)).result);
        }
        Assert.Equal(100, Ask(Cheat, (_, me) => Bags.Of(me).PaidGold));
    }
}
