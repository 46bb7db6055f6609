extern alias server;
using System.Text.Json.Nodes;
using System.Threading.Tasks;
using Jq.ConfigGen;
using map;
using Mox.Network;
using Nerrin.Client.Tests.Gathering;
using Nerrin.Client.Tests.Net;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;
using EnemyConfig = server::Jq.ConfigGen.EnemyConfig;
using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Nerrin.Client.Tests.WorldMap;

/// <summary>Looking at the map isn't leaving. The hero leaves a place when he sets out.</summary>
public sealed class LookTests : PlayedTests
{
    const uint DryCreek = 23000104, QuietHollow = 23000201, Shambler = 10700001, Shaman = 10702005, FlameFan = 51940018;
    const long Rival = 50;

    static PlayerUnit Hero => Data.myPlayerUnit!;
    static bool SeesMap => Data.CurrentRaidId == RaidConfig.World;

    void Begin(uint raid)
    {
        Prefs.SetInt(PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        game.Prepare($$"""{ "RaidId": {{raid}}, "Z": -10 }""");
        game.WalkIn();
        game.Reach("Use");
        game.Pacify();
        game.OnServer((world, me) => world.Get<Shelter>().Leave(me));
    }

    /// <summary>Opens the map, or closes it.</summary>
    void PressMap()
    {
        var was = SeesMap;
        game.Press(Key.M);
        game.Until("another view", () => SeesMap != was && !Data.IsLeaveScene);
        game.UntilHome();
    }

    /// <summary>Fights other players for that many seconds, and tries to look at the map again and again.</summary>
    /// <returns>The health that the hero has lost.</returns>
    async Task<int> Fight(double seconds, double every, Func<Task> aside)
    {
        var (lost, last, next) = (0f, 0f, Clock.Time + every);
        for (var end = Clock.Time + seconds; Clock.Time < end;)
        {
            await aside();
            var looks = every > 0 && (SeesMap || Clock.Time >= next);
            if (looks) next = Clock.Time + every;
            game.Press(looks ? Key.M : Key.Space);
            lost += game.Ask((_, me) =>
            {
                var hp = Fights.Of(me).Hp;
                var loss = Math.Max(0, last - hp);
                last = Fights.Of(me).Hp = hp < 50 ? 100 : hp;
                return loss;
            });
        }
        return (int)lost;
    }

    [Fact]
    public async Task In_a_duel_nobody_gains_or_loses_by_looking_at_the_map()
    {
        Begin(DryCreek);
        var spot = game.Ask((_, me) => me.Position);
        game.Server.PatchAccount(Rival, new JsonObject { ["RaidId"] = DryCreek, ["X"] = spot.X + 1, ["Z"] = spot.Y });
        using var rival = await Peer.Enter(game.Server.Port, Rival);
        game.Until("the rival", () => Data.GetPlayerUnit(Rival) is { CanUseRes: true });
        game.OnServer((world, _) => world.Get<Shelter>().Leave(world.Find(Rival)!));
        var (swing, frame, given) = ((int)Data.GetCurrentNormalSkill(), 0, 0f);
        async Task Strike()
        {
            if (frame++ % 8 == 0) await rival.Send(ClientRequestId.SCENE_CAST_COMMON_ATTACK, new C2S_castNormalAttack { targetId = (long)Data.myId, skillId = swing });
            given += game.Ask((world, me) =>
            {
                var loss = 100 - Fights.Of(world.Find(Rival)!).Hp;
                Fights.Of(world.Find(Rival)!).Hp = 100;
                // The rival is put back beside the hero, since each blow pushes one of them away.
                (world.Find(Rival)!.Account.X, world.Find(Rival)!.Account.Z) = (me.Account.X + 1, me.Account.Z);
                return loss;
            });
        }
        var taken = await Fight(20, 0, Strike);
        var struck = given;
        foreach (var every in new[] { 0.5, 4 })
        {
            given = 0;
            Assert.True(await Fight(20, every, Strike) > taken * 0.8);
            Assert.True(given < struck * 1.2);
        }
    }

    [Theory]
    [InlineData(Shambler, 3)]
    [InlineData(Shaman, 1)]
    public void Alone_the_hero_neither_gains_nor_loses_by_looking_at_the_map(uint kind, int foes)
    {
        Begin(QuietHollow);
        Keys.Feed(Key.Space, true);
        var (taken, given) = Meet(every: 0);
        Assert.True(taken > 50 && given > 200);
        var (takenThen, givenThen) = Meet(every: 1);
        Assert.InRange(takenThen / taken, 0.6, 1.6);
        Assert.InRange(givenThen / given, 0.75, 1.4);

        // Fights for half a minute of the place's own time, which stands still while the player looks at the map.
        (float Taken, float Given) Meet(double every)
        {
            var (taken, given, next, health) = (0f, 0f, every, new Dictionary<long, float>());
            for (var left = 30.0; left > 0;)
            {
                game.OnServer((world, me) =>
                {
                    var hero = Fights.Of(me);
                    taken += Loss(hero);
                    foreach (var creature in Creatures.In(me.Place)) given += Loss(creature);
                    if (Mox.Engine.Interruption.IsAway) return;
                    for (var i = Creatures.In(me.Place).Count(creature => creature.IsAlive); i < foes; i++)
                        world.Get<Creatures>().Add(me.Place, EnemyConfig.GetConfig(kind)!, me.Position + new Vector2(i - 1, 3), 180);
                    if (hero.Hp < 60) Data.myPlayerUnit!.ClientData.Hp = health[hero.Id] = hero.Hp = 100;
                });
                if (!Mox.Engine.Interruption.IsAway) (left, next) = (left - FrameSeconds, next - FrameSeconds);
                if (every == 0 || Data.IsLeaveScene || !SeesMap && next > 0) continue;
                next = every;
                game.Press(Key.M);
                game.Play(0.1);
            }
            return (taken, given);

            float Loss(Fighter fighter)
            {
                var loss = Math.Max(0, health.GetValueOrDefault(fighter.Id, fighter.Hp) - fighter.Hp);
                health[fighter.Id] = fighter.Hp;
                return loss;
            }
        }
    }

    [Theory]
    [InlineData(DryCreek)]
    [InlineData(QuietHollow)]
    public void After_a_look_at_the_map_the_hero_goes_on_as_if_nothing_had_happened(uint raid)
    {
        Begin(raid);
        game.Press(Key.C);
        game.Play(0.5);
        Data.UpdateSkillCd(FlameFan);
        game.Frame();
        var (rest, began) = (Data.GetSkillCooldown(FlameFan), Clock.Time);
        PressMap();
        game.Play(7);
        PressMap();
        // Where the hero is alone time has stood still, so his cooldown hasn't run on.
        Assert.Equal(rest - (raid == DryCreek ? Clock.Time - began : 0), Data.GetSkillCooldown(FlameFan), 0.3);
        game.Until("sneaking", () => Hero.StateMachine.HasState(States.Sneak), 1);

        game.Press(Key.T);
        game.Play(0.5);
        PressMap();
        PressMap();
        game.Until("Auto", () => Data.IsInAuto, 1);
    }

    [Fact]
    public void After_a_long_stalled_connection_the_hero_can_strike_at_once()
    {
        Begin(QuietHollow);
        Keys.Feed(Key.Space, true);
        game.Play(1);
        game.Line.Stall(25);
        game.Until("the disconnection", () => Mox.Engine.Interruption.IsAway);
        var stroke = Data.GetCurrentNormalSkill();
        var rest = Data.GetSkillCooldown(stroke);
        // The hero keeps swinging at nobody.
        game.Until("his return", () => !Mox.Engine.Interruption.IsAway, 30);
        Assert.True(Data.GetSkillCooldown(stroke) <= Math.Max(0, rest));
    }

    [Fact]
    public void Staggering_limping_and_a_lost_blow_survive_a_look_at_the_map()
    {
        Begin(QuietHollow);
        game.OnServer((world, me) => world.Get<Creatures>().Add(me.Place, EnemyConfig.GetConfig(Shambler)!, me.Position + new Vector2(0, 6), 180));
        game.Until("the enemy", () => Enemy() != null);
        var frost = BuffConfig.LeftBy(HurtEffectConfig.All.First(row => row.LeavesBuff != 0).Id)!.Id;
        foreach (var unit in new BaseUnit[] { Hero, Enemy()! }) new Mox.Engine.Poise(Helpless: 0.5f, IsNext: true, unit == Hero ? [] : [(frost, Hero.Pid, 1.5f)], []).GiveBack(unit);
        PressMap();
        game.Play(2);
        PressMap();
        foreach (var unit in new BaseUnit[] { Hero, Enemy()! }) Assert.Equal((true, true), (unit.StateMachine.HasState(States.StiffS), unit.StateMachine.HasLostBlow));
        game.Play(0.6);
        foreach (var unit in new BaseUnit[] { Hero, Enemy()! }) Assert.False(unit.StateMachine.HasState(States.StiffS));
        Assert.True(Enemy()!.BuffedPace < 1);
        game.Play(1);
        Assert.Equal(1, Enemy()!.BuffedPace);

        static EnemyUnit? Enemy() => Data.playerUnits.GetUnits().OfType<EnemyUnit>().FirstOrDefault();
    }

    [Theory]
    [InlineData(100)]
    [InlineData(1)]
    public async Task A_blow_on_its_way_hits_a_hero_who_sets_out_once_and_stops_him_only_if_he_dies(int health)
    {
        Begin(DryCreek);
        var spot = game.Ask((_, me) => me.Position);
        game.Server.PatchAccount(Rival, new JsonObject { ["RaidId"] = DryCreek, ["X"] = spot.X + 1, ["Z"] = spot.Y });
        using var rival = await Peer.Enter(game.Server.Port, Rival);
        PressMap();
        var swing = Data.GetCurrentNormalSkill();
        game.OnServer((world, me) =>
        {
            Fights.Of(me).Hp = health;
            world.Get<Casts>().Begin(Fights.Of(world.Find(Rival)!), server::Jq.ConfigGen.SkillConfig.GetConfig(swing)!, Fights.Of(me));
        });
        Data.SendData(new request.WorldMoveReq { toRaidId = (int)QuietHollow, toRaidType = 2 }, ClientRequestId.SCENE_MOVE_TO_RAID);
        if (health == 1) game.UntilFault("Your hero is dead");
        game.Play(2);
        var (hp, place) = game.Ask((_, me) => (Fights.Of(me).Hp, me.Raid.Id));
        if (health == 1) Assert.Equal((0f, (int)DryCreek), (hp, place));
        else Assert.Equal((true, RaidConfig.World, RaidConfig.World), (hp is > 50 and < 100, (uint)place, Data.CurrentRaidId));
    }

    [Theory]
    [InlineData(4, true)]
    [InlineData(12, false)]
    public async Task After_a_short_look_at_the_map_the_rival_is_still_the_target_unless_the_quarrel_is_over(double seconds, bool isOpen)
    {
        Begin(DryCreek);
        var spot = game.Ask((_, me) => me.Position);
        game.Server.PatchAccount(Rival, new JsonObject { ["RaidId"] = DryCreek, ["X"] = spot.X + 3, ["Z"] = spot.Y });
        using var rival = await Peer.Enter(game.Server.Port, Rival);
        game.Until("the rival", () => Data.GetPlayerUnit(Rival) is { CanUseRes: true });
        Mox.Engine.CurrentTarget.Pick(Data.GetPlayerUnit(Rival)!);
        game.OnServer((world, me) => world.Get<Quarrels>().Renew(Fights.Of(me), Fights.Of(world.Find(Rival)!)));
        PressMap();
        game.Play(seconds);
        PressMap();
        game.Play(1);
        Assert.Equal((isOpen ? Rival : null, isOpen), ((long?)Mox.Engine.CurrentTarget.Person?.Pid, game.Ask((world, me) => world.Get<Quarrels>().IsBetween(Fights.Of(me), Fights.Of(world.Find(Rival)!)))));
    }

    [Theory]
    [InlineData(DryCreek)]
    [InlineData(QuietHollow)]
    public void Among_players_a_hero_under_attack_cannot_look_at_the_map_but_can_leave(uint raid)
    {
        const string Refusal = "You can't open the map while under attack";
        Begin(raid);
        game.OnServer((world, me) => world.Get<Creatures>().Add(me.Place, EnemyConfig.GetConfig(Shambler)!, me.Position + new Vector2(0, 1), 180));
        BeStruck();
        if (raid == QuietHollow)
        {
            PressMap();
            return;
        }
        game.Press(Key.M);
        Assert.False(Mox.Engine.Interruption.IsAway);
        game.UntilText(Refusal, seconds: 1);
        // The server also refuses the map if a client asks for it anyway.
        BeStruck();
        RaidManager.Instance.TryEnterRaid(RaidConfig.World);
        game.UntilFault(Refusal);
        Assert.False(SeesMap || Data.IsLeaveScene);
        BeStruck();
        game.StandAt(Field.WayOut!.Value * 1.05f);
        game.UntilHome();
        Assert.Equal((RaidConfig.World, (int)RaidConfig.World), (Data.CurrentRaidId, game.Ask((_, me) => me.Raid.Id)));

        void BeStruck()
        {
            var health = Hero.ClientData.Hp;
            game.Until("a blow", () => Hero.ClientData.Hp < health);
        }
    }

    [Fact]
    public async Task A_lull_in_a_duel_does_not_allow_a_look_at_the_map_either()
    {
        Begin(DryCreek);
        var spot = game.Ask((_, me) => me.Position);
        game.Server.PatchAccount(Rival, new JsonObject { ["RaidId"] = DryCreek, ["X"] = spot.X + 3, ["Z"] = spot.Y });
        using var rival = await Peer.Enter(game.Server.Port, Rival);
        game.OnServer((world, me) => world.Get<Quarrels>().Renew(Fights.Of(world.Find(Rival)!), Fights.Of(me)));
        game.Play(7);
        game.Press(Key.M);
        game.UntilFault("You can't open the map while under attack");
        game.Play(4);
        PressMap();
    }

    [Fact]
    public void Only_an_enemy_that_was_already_hunting_the_hero_closes_the_map_and_it_hits_him_only_once()
    {
        Begin(DryCreek);
        PressMap();
        game.OnServer((world, me) => world.Get<Creatures>().Add(me.Place, EnemyConfig.GetConfig(Shambler)!, me.Position + new Vector2(0, 1), 180));
        game.Play(10);
        Assert.True(SeesMap);
        game.OnServer((_, me) => Casts.Rouse(Creatures.In(me.Place).OfType<Creature>().First(creature => creature.IsAlive), Fights.Of(me)));
        game.UntilText("Map closed. Attacked by: Shambler");
        var health = game.Ask((_, me) => Fights.Of(me).Hp);
        // The hero's client hasn't seen that blow, but the server refuses the map because of it.
        game.Press(Key.M);
        game.UntilFault("You can't open the map while under attack");
        Assert.Equal((DryCreek, false), (Data.CurrentRaidId, Mox.Engine.Interruption.IsAway));
        game.Play(4);
        Assert.Equal(health, game.Ask((_, me) => Fights.Of(me).Hp));
        game.HoldUntil(Key.Space, "a blow", () => Mox.Engine.Doing.Now is Mox.Engine.Striking);
    }

    [Theory]
    [InlineData("hunger")]
    [InlineData("a blow")]
    public async Task Dying_while_looking_at_the_map_shows_the_death_and_its_cause(string by)
    {
        Begin(DryCreek);
        PressMap();
        game.Server.PatchAccount(Rival, new JsonObject { ["RaidId"] = DryCreek });
        using var rival = await Peer.Enter(game.Server.Port, Rival);
        game.OnServer((world, me) =>
        {
            if (by == "hunger") (me.Hero.hunger, me.Hero.thirst, me.Hero.hp) = (0, 0, 1);
            else world.Get<Fights>().Wound(Fights.Of(world.Find(Rival)!), Fights.Of(me), 1000);
        });
        game.Until("the hero's place", () => !SeesMap, 60);
        game.Find("Death/Revive");
        if (by == "a blow") game.UntilText(Data.GetPlayerUnit(Rival)!.ClientData.Name!, "Death/Cause");
        game.Click("Death/Revive");
        game.UntilHome();
        Assert.Equal((RaidConfig.Home, false), (Data.CurrentRaidId, Hero.IsDead));
    }

    [Fact]
    public void Broken_things_stay_broken_until_the_hero_has_been_elsewhere()
    {
        Begin(QuietHollow);
        Scenes.Find("Breakables/crate1")!.GetComponent<Mox.Share.BreakableObjects>()!.BrokenObj();
        PressMap();
        PressMap();
        Assert.Null(Scenes.Find("Breakables/crate1"));
        game.StandAt(Field.WayOut!.Value * 1.05f);
        game.UntilHome();
        PressMap();
        Assert.Null(Scenes.Find("Breakables/crate1"));
        game.TravelTo(RaidConfig.Home);
        game.TravelTo(QuietHollow);
        Assert.NotNull(Scenes.Find("Breakables/crate1"));
    }

    [Fact]
    public void If_the_server_does_not_say_when_a_place_began_it_is_set_up_again()
    {
        Begin(QuietHollow);
        game.Server.IsPlain = true;
        game.LogInAgain();
        Scenes.Find("Breakables/crate1")!.GetComponent<Mox.Share.BreakableObjects>()!.BrokenObj();
        PressMap();
        PressMap();
        Assert.NotNull(Scenes.Find("Breakables/crate1"));
    }

    [Theory]
    [InlineData("a look at the map")]
    [InlineData("a disconnection")]
    public void Loot_that_had_no_room_stays_on_the_ground_after(string meanwhile)
    {
        const int Hide = 1707;
        Begin(QuietHollow);
        game.OnServer((world, me) =>
        {
            while (world.Get<Bags>().TryGive(me, Goods.Of(1001, 50))) { }
            while (world.Get<Bags>().TryGive(me, Goods.Of(1001))) { }
            world.Get<Loots>().Drop(me, [new ItemCount(Hide, 2)], me.Position);
        });
        if (meanwhile == "a disconnection") game.LogInAgain();
        else
        {
            PressMap();
            game.Skip(600);
            PressMap();
        }
        game.Until("the hides", () => Mox.Manager.DropMgr.Instance.OnGround.Any(), 2);
    }

    [Fact]
    public void Entering_the_place_where_the_hero_already_is_changes_nothing()
    {
        Begin(QuietHollow);
        var before = game.Ask((_, me) => (me.Place.Since, me.Position));
        game.Play(1);
        for (var i = 0; i < 2; i++)
        {
            Data.SendData(new request.EnterRaidReq { raidId = (int)QuietHollow }, ClientRequestId.SCENE_ENTER_RAID);
            game.UntilHome();
        }
        Assert.Equal(before, game.Ask((_, me) => (me.Place.Since, me.Position)));
    }

    [Fact]
    public async Task The_hero_returns_to_his_place_even_if_it_has_filled_up()
    {
        Begin(DryCreek);
        PressMap();
        List<Peer> others = [];
        try
        {
            // A player who reconnects finds his spot, even if somebody else has taken the last free one.
            for (var uid = Rival; uid < Rival + 8; uid++)
            {
                game.Server.PatchAccount(uid, new JsonObject { ["RaidId"] = DryCreek, ["X"] = uid - Rival, ["Z"] = 20 });
                others.Add(await Peer.Enter(game.Server.Port, uid));
            }
            PressMap();
            Assert.Equal(DryCreek, Data.CurrentRaidId);
        }
        finally { others.ForEach(peer => peer.Dispose()); }
    }

    [Fact]
    public void A_round_that_ends_during_a_look_at_the_map_sends_the_hero_out()
    {
        Begin(DryCreek);
        PressMap();
        game.Skip(3600);
        game.UntilText("The round is over");
        game.Play(1);
        Assert.True(SeesMap);
        PressMap();
        Assert.True(game.Ask((world, me) => me.Place.Raid.Id == DryCreek && world.Get<Shelter>().Covers(me)));
    }

    [Fact]
    public void The_dead_who_reach_his_home_during_a_look_at_the_map_give_the_hero_time()
    {
        game.Prepare("""{ "Saved": { "Siege": { "NextAt": 2000000000 } } }""");
        game.WalkIn();
        game.Reach("Use");
        RaidManager.Instance.TryEnterRaid(RaidConfig.World);
        game.UntilHome();
        game.OnServer((world, me) => me.Account.Saved<Siege>().NextAt = (int)world.Now.ToUnixTimeSeconds() + 1);
        game.Play(5);
        RaidManager.Instance.TryEnterRaid(RaidConfig.Home);
        game.UntilHome();
        game.UntilText("The dead are at your door");
        var health = Hero.ClientData.Hp;
        game.Play(3);
        Assert.Equal(health, Hero.ClientData.Hp);
    }

    [Fact]
    public void If_the_server_ends_during_a_look_at_the_map_the_hero_is_back_where_he_stood()
    {
        Begin(QuietHollow);
        var before = game.Ask((_, me) => (me.Place.Since, me.Position));
        PressMap();
        game.Restart(secondsAway: 5);
        game.WalkIn();
        Assert.Equal(before, game.Ask((_, me) => (me.Place.Since, me.Position)));
    }
}
