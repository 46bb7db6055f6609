extern alias server;
using System.Text.Json.Nodes;
using System.Threading.Tasks;
using Jq.ConfigGen;
using map;
using Mox.Network;
using Nerrin.Client.Tests.Gathering;
using Nerrin.Client.Tests.Net;
using request;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.WorldMap;

/// <summary>A hero has left a place once he has entered another one. Until then it waits for him.</summary>
public sealed class TurningTests : PlayedTests
{
    const uint Home = 23000001, DryCreek = 23000104, QuietHollow = 23000201, Garden = 23005201;
    const long Rival = 50;

    void Begin(uint raid)
    {
        Prefs.SetInt(PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        game.Prepare($$"""{ "RaidId": {{raid}}, "X": 2, "Z": -8 }""");
        game.WalkIn();
        game.Reach("Use");
    }

    void Enter(uint raid)
    {
        Data.SendData(new EnterRaidReq { raidId = (int)raid }, ClientRequestId.SCENE_ENTER_RAID);
        game.UntilHome();
    }

    void Leave(string way)
    {
        if (way == "over the edge")
        {
            game.StandAt(Field.WayOut!.Value * 1.05f);
            game.UntilHome();
            return;
        }
        Enter(RaidConfig.World);
        Data.SendData(new WorldMoveReq { toRaidId = (int)(Data.LastRaidId == RaidConfig.Home ? DryCreek : RaidConfig.Home), toRaidType = 2 }, ClientRequestId.SCENE_MOVE_TO_RAID);
        game.Until("a march", () => game.Ask((_, me) => me.Raid.Id == RaidConfig.World));
    }

    /// <summary>What would differ in a new copy of the place: when it began, and which creatures live there, with their health.</summary>
    string Place() => game.Ask((_, me) => $"{me.Place.Since} {string.Join(' ', Creatures.In(me.Place).Where(one => one.IsAlive).Select(one => $"{one.Id}:{one.Hp}"))}");

    [Theory]
    [InlineData(Garden, "set out", 1)]
    [InlineData(Garden, "over the edge", 3600)]
    [InlineData(QuietHollow, "set out", 5)]
    [InlineData(DryCreek, "over the edge", 1)]
    [InlineData(Home, "set out", 60)]
    public void Turning_back_finds_the_place_as_it_was_left(uint raid, string way, double seconds)
    {
        Begin(raid);
        game.OnServer((world, me) =>
        {
            world.Get<Shelter>().Leave(me);
            foreach (var creature in Creatures.In(me.Place).OfType<Creature>().Where(one => one.Row.RebirthTime == 0).ToArray()) world.Get<Fights>().Wound(Fights.Of(me), creature, creature.Hp / 2);
            if (Creatures.In(me.Place).OfType<Creature>().FirstOrDefault() is { } one) world.Get<Fights>().Wound(Fights.Of(me), one, 1000);
        });
        var (before, spot) = (Place(), game.Ask((_, me) => me.Position));
        Leave(way);
        game.Skip(seconds);
        Enter(raid);
        if (raid != DryCreek) Assert.Equal(before, Place());
        Assert.False(game.Ask((world, me) => world.Get<Shelter>().Covers(me)));
        if (way == "set out") Assert.Equal(spot, game.Ask((_, me) => me.Position));
        game.Play(2);
        Assert.Equal(raid, Data.CurrentRaidId);
    }

    [Fact]
    public void After_visiting_another_place_or_dying_on_the_road_the_hero_arrives_afresh()
    {
        Begin(QuietHollow);
        var since = game.Ask((_, me) => me.Place.Since);
        Leave("set out");
        Enter(RaidConfig.Home);
        Assert.True(game.Ask((world, me) => world.Places.Count == 1 && world.Get<Shelter>().Covers(me)));
        game.OnServer((world, me) => world.Get<Shelter>().Leave(me));
        Leave("set out");
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        game.Play(1);
        Data.SendData(new common.IntInfo(), ClientRequestId.SCENE_ASK_REVIVE);
        game.UntilHome();
        Assert.Equal((true, new Vector2(Rules.Home.X, Rules.Home.Z)), game.Ask((world, me) => (world.Get<Shelter>().Covers(me), me.Position)));
    }

    [Theory]
    [InlineData("fights beside a friend", "Dry Creek")]
    [InlineData("stands beside a friend", "Home")]
    [InlineData("fights with the other", "Home")]
    public async Task After_fleeing_a_fight_that_a_friend_is_still_in_the_map_offers_the_way_back(string deed, string card)
    {
        const int RestAtHome = 12705202;
        Prefs.SetInt(PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        game.Prepare($$"""{ "RaidId": {{DryCreek}}, "X": 2, "Z": -8, "Saved": { "Guide": { "Step": {{RestAtHome}} } } }""");
        game.WalkIn();
        game.Pacify();
        game.Server.PatchAccount(Rival, new JsonObject { ["RaidId"] = DryCreek, ["X"] = 3, ["Z"] = -8 });
        using var other = await Peer.Enter(game.Server.Port, Rival);
        game.Until("the other", () => Data.GetPlayerUnit(Rival) is { CanUseRes: true });
        if (deed == "fights with the other") game.OnServer((world, me) => world.Get<Quarrels>().Renew(Fights.Of(me), Fights.Of(world.Find(Rival)!)));
        game.Play(0.5);
        if (deed != "stands beside a friend") Mox.Engine.FightManager.NoteBlow();
        Leave("over the edge");
        game.Until("the card", () => Driver.Text("WorldHud/Card/Title") is { Length: > 0 });
        Assert.Equal(card, Driver.Text("WorldHud/Card/Title"));
    }

    /// <summary>The real client, with Space held, against a rival who strikes whenever he can. DUEL_SECONDS=300 plays a longer duel.</summary>
    [Fact]
    public async Task In_a_duel_nobody_gains_by_leaving_and_turning_back()
    {
        var seconds = double.Parse(System.Environment.GetEnvironmentVariable("DUEL_SECONDS") ?? "20", System.Globalization.CultureInfo.InvariantCulture);
        Begin(DryCreek);
        game.Pacify();
        game.Server.PatchAccount(Rival, new JsonObject { ["RaidId"] = DryCreek, ["X"] = 3, ["Z"] = -8 });
        using var rival = await Peer.Enter(game.Server.Port, Rival);
        game.Until("the rival", () => Data.GetPlayerUnit(Rival) is { CanUseRes: true });
        game.OnServer((world, me) =>
        {
            foreach (var player in new[] { me, world.Find(Rival)! })
            {
                world.Get<Shelter>().Leave(player);
                // Both swords last through the longest fight.
                Outfit.Set(player.Hero, Outfit.Weapon, Bags.Of(player).Make(2501, durability: 100000));
                world.Get<Heroes>().Tell(player);
            }
            world.Get<Quarrels>().Renew(Fights.Of(me), Fights.Of(world.Find(Rival)!));
        });
        var swing = (int)Data.GetCurrentNormalSkill();
        var stays = await Fight(turns: false);
        var turns = await Fight(turns: true);
        TestContext.Current.TestOutputHelper?.WriteLine($"{stays} and {turns}");
        Assert.True(stays.Taken > 0 && stays.Given > 0);
        Assert.InRange(turns.Taken / turns.Given, stays.Taken / stays.Given * 0.8, double.MaxValue);

        async Task<(double Taken, double Given)> Fight(bool turns)
        {
            var (taken, given, next, frame) = (0.0, 0.0, 3.0, 0);
            Keys.Feed(Key.Space, true);
            for (var end = Clock.Time + seconds; Clock.Time < end;)
            {
                game.Frame();
                var isOpen = game.Ask((world, me) =>
                {
                    var (hero, other) = (Fights.Of(me), Fights.Of(world.Find(Rival)!));
                    (taken, given) = (taken + 100 - hero.Hp, given + 100 - other.Hp);
                    (hero.Hp, other.Hp) = (100, 100);
                    if (me.Place != other.Place) return false;
                    other.Position = hero.Position + new Vector2(1, 0);
                    return me.HasArrived && world.Get<Quarrels>().IsBetween(hero, other);
                });
                if (isOpen && frame++ % 8 == 0) await rival.Send(ClientRequestId.SCENE_CAST_COMMON_ATTACK, new C2S_castNormalAttack { targetId = (long)Data.myId, skillId = swing });
                if (!turns || (next -= FrameSeconds) > 0) continue;
                next = 3;
                Leave("over the edge");
                Enter(DryCreek);
            }
            Keys.Feed(Key.Space, false);
            return (taken, given);
        }
    }
}
