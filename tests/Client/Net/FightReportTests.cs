/*
 * Checks how the server judges fights by playing a client against it and comparing the two sides.
 * Most tests send a blow report, either handwritten through `Report` and `At` or caused by key
 * presses, and then read the outcome from the server with `game.Ask` or from the client's `Data`.
 * Others change server state directly with `game.OnServer` and watch what reaches the client. Unit
 * ids come from the client's data, so a unit must have arrived there before a test can name it,
 * and an id taken before a trip or respawn may no longer fit.
 */
extern alias server;
using common;
using Jq.ConfigGen;
using Mox.Build;
using Mox.Network;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Net;

/// <summary>What the server makes of the blows that a client reports from Quiet Hollow.</summary>
public sealed class FightReportTests : PlayedTests
{
    const uint QuietHollow = 23000201;
    const int Sentry = 10702001, Hare = 10702008, Prowler = 10702007, Shaman = 10702005, Bite = 51940002;
    const int Sword = 2501, Club = 2502, Staff = 2503;
    const double Seconds = 40;

    /// <summary>
    /// xUnit builds a new instance for each test case, so this walk into Quiet Hollow precedes
    /// every one of them, including those that go home at once.
    /// </summary>
    public FightReportTests()
    {
        game.WalkIn();
        game.TravelTo(QuietHollow);
    }

    static PlayerUnit Hero => Data.myPlayerUnit!;
    static long Me => (long)Data.myId;
    /// <summary>
    /// Looked up anew on each use because the normal skill can change with the weapon; a test that
    /// needs a steady value keeps a copy.
    /// </summary>
    static SkillConfig Swing => SkillConfig.GetConfig(Data.GetCurrentNormalSkill())!;
    /// <summary>
    /// Fails with a null reference if the client knows no enemy of this kind, so wait for the enemy
    /// first when it has only just been added.
    /// </summary>
    static long Id(int kind) => (long)Data.playerUnits.GetEnemyByCfgId(kind)!.Pid;

    /// <summary>
    /// Reads the server's figure, not the client's copy. The unit must be in the hero's present
    /// place, otherwise the lookup gives null and the test fails.
    /// </summary>
    float Hp(long id) => game.Ask((_, me) => Fights.Find(me.Place, id)!.Hp);

    /// <summary>
    /// Sends whatever it is given, with no check on the client's side, so a test can claim a
    /// foreign attacker, a wrong skill or no targets at all.
    /// </summary>
    static void Report(long attacker, uint skill, params FightInfoExt[] hits)
    {
        var report = new FightInfo { attUnitId = attacker, skillId = (int)skill };
        report.ext.AddRange(hits);
        Data.SendData(report, ClientRequestId.FIGHT_INFO);
    }

    /// <summary>
    /// A filled `pos` is how a report claims that the blow killed its target; an empty one claims
    /// only a hit.
    /// </summary>
    static FightInfoExt At(long target, float sneak = 1, int type = 0, bool kills = false) =>
        new() { targetId = target, sneakCrit = sneak, atkType = type, pos = kills ? "1.5,0,2" : "" };

    [Fact]
    public void Impossible_blows_change_nothing_and_a_flood_of_blows_is_soon_ignored()
    {
        var (sentry, hare) = (Id(Sentry), Id(Hare));
        // Each of these eight reports has something wrong with it: the skill, the sneak factor,
        // the attack type, the number of targets or the attacker. One shared check suffices, since
        // any accepted blow would pull the sentry below 40.
        Report(Me, Bite, At(sentry));
        Report(Me, 1234, At(sentry));
        Report(Me, Swing.Id, At(sentry, sneak: 50));
        Report(Me, Swing.Id, At(sentry, sneak: float.NaN));
        Report(Me, Swing.Id, At(sentry, type: 1));
        Report(Me, Swing.Id, At(sentry), At(hare));
        Report(hare, Bite, At(sentry));
        Report(77, Bite, At(sentry));
        Assert.Equal(40, Hp(sentry));

        Report(Me, Swing.Id, At(sentry));
        var left = 40 - Hero.GetAttack();
        Assert.Equal(left, Hp(sentry));
        // Sent straight after the accepted blow with no frame played between, this one must leave
        // the health where it was.
        Report(Me, Swing.Id, At(sentry, Swing.SneakAttack));
        Assert.Equal(left, Hp(sentry));

        // The hundred reports name no target and so can hurt nobody. They only use up the server's
        // patience, after which even a proper blow must leave the hare at its full 10.
        for (var i = 0; i < 100; i++) Report(Me, Swing.Id);
        Report(Me, Swing.Id, At(hare));
        Assert.Equal(10, Hp(hare));
    }

    /// <summary>The player presses as fast as he can, and uses the skills on the hero's buttons in between.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(Sword)]
    [InlineData(Club)]
    [InlineData(Staff)]
    public void A_hero_strikes_no_faster_than_his_weapon_allows_whatever_his_client_claims(int weapon)
    {
        game.Pacify();
        game.OnServer((world, me) =>
        {
            Outfit.Set(me.Hero, Outfit.Weapon, weapon == 0 ? null : Bags.Of(me).Make(weapon, durability: 100000));
            world.Get<Heroes>().Tell(me);
            world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Sentry)!, me.Position + new System.Numerics.Vector2(0, 2), 180);
        });
        // `Id` and `Swing` below read the client's data, so the server's changes must have arrived
        // first.
        game.Until("the sentry", () => Data.playerUnits.GetEnemyByCfgId(Sentry) is { CanUseRes: true });
        var (foe, swing) = (Id(Sentry), Swing);
        Keys.Feed(Key.Space, true);
        var honest = Struck(() =>
        {
            foreach (var skill in "123") game.Press((Key)skill);
        });
        Keys.Feed(Key.Space, false);
        // Must be checked before the second run, which reports a blow on every frame and would
        // spoil a log meant to show only honest play.
        Assert.DoesNotContain(game.ServerLog, line => line.Contains("sooner", StringComparison.Ordinal));
        var lie = Struck(() => Report(Me, swing.Id, At(foe, type: weapon == Staff ? 1 : 0)));
        TestContext.Current.TestOutputHelper?.WriteLine($"{honest} and {lie}");
        // The lower bound proves that reports get through at all. With a cooldown of 1, the upper
        // bound is 56 / 0.95, about 58.9, so 58 blows pass and 59 fail.
        Assert.InRange(lie, 1, (Seconds + 16) / swing.Cooldown / 0.95);

        // Counts the frames in which the creature's health fell on the server, so two blows
        // landing in one frame count once. `last` starts at 0, which keeps the first pass from
        // counting.
        int Struck(Action press)
        {
            var (blows, last) = (0, 0f);
            for (var end = Clock.Time + Seconds; Clock.Time < end;)
            {
                press();
                game.Frame();
                // Health is topped up on both sides every frame, so that neither fighter dies and
                // cuts the count short.
                Data.GetPlayerUnit((ulong)foe)!.ClientData.Hp = Hero.ClientData.Hp = 100;
                game.OnServer((_, me) =>
                {
                    var creature = Fights.Find(me.Place, foe)!;
                    if (creature.Hp < last) blows++;
                    last = creature.Hp = 100000;
                    Fights.Of(me).Hp = 100;
                });
            }
            return blows;
        }
    }

    /// <summary>The client hasn't given up the connection yet, so all reported blows arrive at once when it works again.</summary>
    [Fact]
    public void Blows_held_up_by_a_slow_connection_all_count()
    {
        game.Pacify();
        game.OnServer((world, me) => world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Sentry)!, me.Position + new System.Numerics.Vector2(0, 1), 180).Hp = 1000);
        game.Until("the sentry", () => Data.playerUnits.GetEnemyByCfgId(Sentry) is { CanUseRes: true });
        var foe = Data.playerUnits.GetEnemyByCfgId(Sentry)!;
        // The client's copy starts from the same 1000 as the server's, otherwise the final
        // comparison would mean nothing.
        foe.ClientData.Hp = foe.ClientData.MaxHp = 1000;
        // Holding for 8 and playing for 3 makes 11, which outlasts the stall of 9 and leaves time
        // for the delayed reports to arrive.
        game.Line.Stall(9);
        game.Hold(Key.Space, 8);
        game.Play(3);
        // Without this, the equality below would also hold if hardly a blow had been struck.
        Assert.True(foe.ClientData.Hp < 900);
        Assert.Equal(foe.ClientData.Hp, Hp((long)foe.Pid));
    }

    /// <summary>The server had heard of the blow, but not yet that the sentry had died of it.</summary>
    [Fact]
    public void An_enemy_without_health_when_the_server_ended_still_leaves_loot()
    {
        var sentry = Id(Sentry);
        // Writes the zero directly, with no blow reported, so the sentry is without health but its
        // death has not been dealt with when the server restarts.
        game.OnServer((_, me) => Fights.Find(me.Place, sentry)!.Hp = 0);
        game.Restart();
        game.WalkIn();
        game.StandAt(Data.playerUnits.GetEnemyByCfgId(Sentry)!.LocalPosition - Vector3.UnitZ);
        game.HoldUntil(Key.Space, "his loot", () => Mox.Manager.DropMgr.Instance.OnGround.Any(), 5);
    }

    [Theory]
    [InlineData(3, 1)]
    [InlineData(5, 4)]
    [InlineData(9, 6)]
    public void A_stronger_hero_meets_stronger_enemies_of_the_same_kind(int level, int theirs)
    {
        // The hero already entered the hollow at his old level, so he has to leave and return
        // before the enemies are looked at. At level 5, for example, the sentry must be level 4
        // yet keep its kind.
        game.OnServer((_, me) => me.Hero.level = level);
        game.TravelTo(RaidConfig.Home);
        game.TravelTo(QuietHollow);
        var sentry = Id(Sentry);
        Assert.Equal((theirs, Sentry), game.Ask((_, me) => Fights.Find(me.Place, sentry) is Creature one ? (one.Row.Level, (int)one.Kind) : default));
    }

    [Fact]
    public void Only_an_earned_kill_gives_experience_and_the_dead_are_replaced()
    {
        var (sentry, hare) = (Id(Sentry), Id(Hare));
        // The sentry has 40 health, more than one blow takes, so the claimed kill earns nothing.
        // The sentry is still replaced later on.
        Report(Me, Swing.Id, At(sentry, kills: true));
        Assert.Equal(0, (long)game.Account("Hero.heroExp")!);
        Report(Me, Swing.Id, At(hare, kills: true));
        // Repeats the claim for a hare that is already dead; the total of 3 shows that it is paid
        // once.
        Report(Me, Swing.Id, At(hare, kills: true));
        game.Until("experience", () => Hero.userHeroData!.heroExp > 0);
        Assert.Equal(3, (long)game.Account("Hero.heroExp")!);

        game.Skip(EnemyConfig.GetConfig(Sentry)!.RebirthTime + 1);
        game.Until("another sentry", () => Data.playerUnits.GetEnemyByCfgId(Sentry) is { CanUseRes: true } other && (long)other.Pid != sentry);
        Assert.Null(Data.GetPlayerUnit((ulong)sentry));
        Assert.Equal(40, Hp(Id(Sentry)));
    }

    [Fact]
    public void An_enemy_beaten_by_the_heros_dog_counts_for_his_quest()
    {
        const int LoneWolf = 10702003;
        var wolf = Id(LoneWolf);
        game.OnServer((_, me) =>
        {
            me.Account.Saved<Journal>().Quests = [new() { Id = 60005102 }];
            // The right-hand side is evaluated before either assignment, so `LostToOthers` uses
            // the old health. A wolf with 20 would have 19 booked to others and 1 left for the
            // hero's blow.
            var creature = (Creature)Fights.Find(me.Place, wolf)!;
            (creature.LostToOthers, creature.Hp) = (creature.Hp - 1, 1);
        });
        Report(Me, Swing.Id, At(wolf, kills: true));
        // The kill advances the quest by one but brings no experience, as nearly all the damage
        // was done by others.
        Assert.Equal((0, 1), game.Ask((_, me) => ((int)me.Hero.heroExp, me.Account.Saved<Journal>().Quests[0].Counts[0])));
    }

    [Fact]
    public void The_hollows_boss_returns_only_after_the_hero_has_been_elsewhere()
    {
        Report(Me, Swing.Id, At(Id(Shaman), kills: true));
        game.Until("his death", () => Data.playerUnits.GetEnemyByCfgId(Shaman) == null);
        // A long wait alone must not bring him back, unlike the sentry, which returns after its
        // `RebirthTime`.
        game.Skip(600);
        game.Play(1);
        Assert.Null(Data.playerUnits.GetEnemyByCfgId(Shaman));
        game.TravelTo(RaidConfig.Home);
        game.TravelTo(QuietHollow);
        Assert.NotNull(Data.playerUnits.GetEnemyByCfgId(Shaman));
    }

    [Fact]
    public void A_new_level_restores_full_health()
    {
        game.OnServer((world, me) =>
        {
            world.Get<Fights>().Harm(me, 30.5f);
            world.Get<Heroes>().GainExp(me, 160);
        });
        // Of the 160 experience, 150 goes into levels and 10 remains. Health of 120 shows that the
        // 30.5 lost beforehand was restored.
        Assert.Equal((3, 10, 120), (Hero.userHeroData!.level, Hero.userHeroData.heroExp, Hero.ClientData.Hp));
    }

    [Fact]
    public void A_death_in_the_Ring_costs_nothing_and_does_not_count_as_one_in_the_wild()
    {
        game.OnServer((world, me) => world.Get<Places>().Enter(me, world.Rules.FindRaid((int)RaidConfig.Ladder)!));
        game.UntilHome();
        Assert.Equal((0, true), game.Ask((world, me) =>
        {
            // The bags are compared within the same server call as the death, and must not be
            // empty, since two empty bags would match without proving anything.
            var before = Bags.Of(me).Items;
            world.Get<Fights>().Harm(me, 1000);
            return (me.Account.Saved<DeathCounts>().InTheWild, before != "" && before == Bags.Of(me).Items);
        }));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_dead_wake_at_home_whether_they_ask_or_disconnect(bool losesLine)
    {
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        game.Until("the hero's death", () => Hero.IsDead);
        // The revival is asked for twice on purpose: the counts below must still be 1.
        if (losesLine) game.Server.Drop(Data.LoginUid);
        else for (var i = 0; i < 2; i++) HeroMgr.Instance.SendReviveMessage();
        game.UntilHome();
        game.Until("his death count", () => Data.RaidDeadCount == 1);
        Assert.Equal((RaidConfig.Home, false, 100, 1), (Data.CurrentRaidId, Hero.IsDead, Hero.ClientData.Hp, Data.SelfDeadCount));
        game.Play(1);
        Assert.True(Hero.State.CanMove(false));
    }

    [Fact]
    public void A_trap_expires_without_leaving_a_timer_and_is_set_again()
    {
        // Gives null when no trap is ready and throws when there are two, so the test also fails
        // if traps pile up.
        static TrapUnit? Trap() => Data.playerUnits.GetUnits().OfType<TrapUnit>().SingleOrDefault(trap => trap.CanUseRes);
        static int Timers() => TimeManager.Instance!.m_TimerList.Keys.Count(name => name.StartsWith("TRAP", StringComparison.Ordinal));
        game.Until("the trap", () => Trap() != null);
        var first = Trap()!;
        Assert.Equal(1, Timers());
        game.Skip(121);
        game.Until("its end", () => first.IsDead);
        // Checked as soon as the first trap is dead, because the next one brings a timer of its
        // own.
        Assert.Equal(0, Timers());
        game.Until("the next trap", () => Trap() is { IsDead: false } && Timers() == 1);
        game.TravelTo(RaidConfig.Home);
        Assert.Equal(0, Timers());
    }

    [Fact]
    public void A_prowler_comes_when_the_map_says_and_damages_a_wall_until_it_is_killed()
    {
        game.TravelTo(RaidConfig.Home);
        Assert.Null(Data.playerUnits.GetEnemyByCfgId(Prowler));
        game.OnServer((_, me) => me.Account.Saved<Siege>().NextAt = 1);

        // Throws if more than one piece needs repair, so the prowler's damage has to stay on a
        // single one.
        static BuildingBase? Worn() => FurnitureAndBuildingMgr.Instance._allFurnitureAndBuildings.Values.SingleOrDefault(piece => piece.NeedRepair());
        game.Until("a damaged wall", () => Worn() is { } wall && wall.GetHpMax() - wall.GetHp() >= 15);
        var (id, hp) = (Worn()!.GetGlobalId(), Worn()!.GetHp());
        Assert.Equal(hp, game.Ask((_, me) => me.Account.Saved<House>().Pieces.Single(piece => piece.unitId == id).hp));
        Assert.Equal(100, Hero.ClientData.Hp);

        var prowler = Id(Prowler);
        // Only the fourth blow, with `i` at 3, claims the kill.
        for (var i = 0; i < 4; i++) Report(Me, Swing.Id, At(prowler, kills: i == 3));
        game.Frame();
        // A fresh login makes the client take its state from the server again, showing that the
        // prowler's death and the wall's damage both lasted there.
        game.LogInAgain();
        Assert.Null(Data.playerUnits.GetEnemyByCfgId(Prowler));
        Assert.NotNull(Worn());
    }
}
