extern alias server;
using System.Text.Json.Nodes;
using System.Threading.Tasks;
using Jq.ConfigGen;
using map;
using Mox.Network;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;
using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Nerrin.Client.Tests.Net;

/// <summary>Fights in Dry Creek, where the server decides them.</summary>
public sealed class SharedFightTests : PlayedTests
{
    const uint DryCreek = 23000104, Shambler = 10700001, Hazecat = 10716101;
    const long Rival = 50;

    public SharedFightTests()
    {
        game.WalkIn();
        game.TravelTo(DryCreek);
        // Otherwise no creature would notice the hero yet.
        game.OnServer((world, me) => world.Get<Shelter>().Leave(me));
    }

    static PlayerUnit Hero => Data.myPlayerUnit!;
    static uint Swing => Data.GetCurrentNormalSkill();
    static C2S_castNormalAttack Attack(ulong target) => new() { targetId = (long)target, skillId = (int)Swing };
    static void Strike(BaseUnit target) => Data.SendData(Attack(target.Pid), ClientRequestId.SCENE_CAST_COMMON_ATTACK);

    float OnServer(BaseUnit unit) => game.Ask((_, me) => Fights.Find(me.Place, (long)unit.Pid)!.Hp);

    /// <summary>Adds a creature that many metres east of the hero.</summary>
    BaseUnit Meet(float metres, float looking, uint kind = Shambler)
    {
        var id = game.Ask((world, me) =>
            world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(kind)!, me.Position + new Vector2(metres, 0), looking).Id);
        game.Until("the creature", () => Data.GetPlayerUnit((ulong)id) is { CanUseRes: true });
        return Data.GetPlayerUnit((ulong)id)!;
    }

    [Fact]
    public void A_creature_comes_and_bites_until_it_is_killed_and_client_and_server_agree_on_the_health()
    {
        const int HideTrousers = 2822, Legs = 3;
        var trousers = game.Ask((world, me) =>
        {
            var piece = Bags.Of(me).Make(HideTrousers, durability: 100);
            Bags.Tell(me, made: [piece]);
            Outfit.Set(me.Hero, Legs, piece);
            world.Get<Heroes>().Tell(me);
            return piece;
        });
        var outOfReach = Meet(30, looking: 90);
        Strike(outOfReach);
        var shambler = Meet(-6, looking: 90);
        game.Until("a bite", () => Hero.ClientData.Hp < 100);
        // The trousers take two points off the bite, and wear.
        Assert.Equal((94, 94, 40, 99), (Hero.ClientData.Hp, OnServer(Hero), outOfReach.ClientData.Hp, game.Ask((_, _) => trousers.durability)));
        Assert.True(shambler.StateMachine.HasState(States.FightS));

        for (var blows = 0; blows < 12 && !shambler.IsDead; blows++)
        {
            Strike(shambler);
            game.Play(1.2);
            Assert.Equal((OnServer(shambler), OnServer(Hero)), (shambler.ClientData.Hp, Hero.ClientData.Hp));
        }
        Assert.True(shambler.IsDead);
        Assert.Equal(18, Hero.userHeroData!.heroExp);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Sneaking_up_from_behind_stays_unnoticed_and_makes_the_first_blow_stronger_unless_the_creature_is_in_a_fight(bool isInFight)
    {
        Hero.OnChangeCurSneakState();
        game.Until("the hero to sneak", () => Hero.StateMachine.HasState(States.Sneak));
        var shambler = Meet(1.5f, looking: 90);
        game.OnServer((_, me) => ((Creature)Fights.Find(me.Place, (long)shambler.Pid)!).IsRoused = isInFight);
        Strike(shambler);
        game.Until("the blow", () => shambler.ClientData.Hp < 40);
        Assert.Equal(Math.Max(0, 40 - Hero.GetAttack() * (isInFight ? 1 : SkillConfig.GetConfig(Swing)!.SneakAttack)), shambler.ClientData.Hp);
        Assert.False(Hero.StateMachine.HasState(States.Sneak));
    }

    [Fact]
    public void A_creature_hit_by_frost_comes_more_slowly()
    {
        const uint frostBolt = 51940019;
        var shambler = Meet(8, looking: 90);
        float Way()
        {
            Vector2 Place() => game.Ask((_, me) => Fights.Find(me.Place, (long)shambler.Pid)!.Position);
            var from = Place();
            game.Play(1);
            return Vector2.Distance(from, Place());
        }
        Data.SendData(new C2S_castNormalAttack { targetId = (long)shambler.Pid, skillId = (int)frostBolt }, ClientRequestId.SCENE_CAST_COMMON_ATTACK);
        game.Until("the blow", () => shambler.ClientData.Hp < shambler.ClientData.MaxHp);
        game.Until("its end", () => !shambler.StateMachine.HasState(States.StiffS));
        var limping = Way();
        game.OnServer((_, me) => Fights.Find(me.Place, (long)shambler.Pid)!.Position = me.Position + new Vector2(8, 0));
        game.Play(1);
        Assert.InRange(limping / Way(), 0.6f, 0.8f);
    }

    [Fact]
    public void A_creature_gives_up_a_hero_who_is_far_away()
    {
        var shambler = Meet(6, looking: 270);
        Creature OnServer(server::Nerrin.Server.Player me) => (Creature)Fights.Find(me.Place, (long)shambler.Pid)!;
        game.Until("the hunt", () => game.Ask((_, me) => OnServer(me).Foe != null));
        game.OnServer((_, me) => OnServer(me).Position = me.Position + new Vector2(20, 0));
        game.Until("its end", () => game.Ask((_, me) => OnServer(me).Foe == null), 1);
    }

    /// <summary>For tables that leave out "LeaveViewRadius", and give each creature its weight in kilograms.</summary>
    [Fact]
    public void A_creature_without_a_view_limit_keeps_its_target_and_any_blow_staggers_it()
    {
        const uint frostBolt = 51940019;
        var shambler = Meet(9, looking: 90);
        Creature OnServer(server::Nerrin.Server.Player me) => (Creature)Fights.Find(me.Place, (long)shambler.Pid)!;
        var row = game.Ask((_, me) => OnServer(me).Row);
        var senses = server::Jq.ConfigGen.EnemyAIConfig.GetConfig(row.BehaviourId)!;
        var (mass, limit) = (row.Mass, senses.LeaveViewRadius);
        (row.Mass, senses.LeaveViewRadius) = (60, 0);
        try
        {
            Data.SendData(new C2S_castNormalAttack { targetId = (long)shambler.Pid, skillId = (int)frostBolt }, ClientRequestId.SCENE_CAST_COMMON_ATTACK);
            game.Until("the blow", () => shambler.StateMachine.HasState(States.StiffS));
            game.Until("its end", () => !shambler.StateMachine.HasState(States.StiffS));
            game.Play(0.5);
            Assert.True(game.Ask((_, me) => OnServer(me).Foe == Fights.Of(me)));
        }
        // The next test uses the same tables.
        finally { (row.Mass, senses.LeaveViewRadius) = (mass, limit); }
    }

    [Fact]
    public void After_its_bite_a_hazecat_cannot_be_seen_or_struck_until_it_comes_again()
    {
        const uint flameFan = 51940018;
        var cat = Meet(-2, looking: 90, Hazecat);
        game.Until("the cat to vanish", () => cat.State.Invisible);
        var whole = cat.ClientData.MaxHp;
        Assert.Equal((true, whole), (Hero.ClientData.Hp < 100, OnServer(cat)));
        Assert.DoesNotContain(cat, Data.GetNearUnits(Hero.LocalPosition, 20, 0));
        Strike(cat);
        game.Play(0.8);
        Assert.Equal((true, whole), (cat.State.Invisible, OnServer(cat)));

        game.Until("the cat to reappear", () => !cat.State.Invisible);
        game.Until("the second bite", () => cat.State.Invisible);
        game.OnServer((world, me) => (Fights.Of(me).Angle, Fights.Find(me.Place, (long)cat.Pid)!.Position) = (90, me.Position + new Vector2(1.5f, 0)));
        Data.SendData(new C2S_castNormalAttack { skillId = (int)flameFan }, ClientRequestId.SCENE_CAST_COMMON_ATTACK);
        game.Until("a sweep that finds it", () => OnServer(cat) < whole);
        game.Until("the cat to reappear", () => !cat.State.Invisible);
    }

    [Fact]
    public void Stepping_out_of_a_hazecats_ring_avoids_its_bite_and_keeps_it_in_sight()
    {
        game.Click("MessageBox/Yes");
        game.Until("the hero to be free", () => Hero.State.CanMove(false));
        var cat = Meet(-2, looking: 90, Hazecat);
        game.Until("its ring", () => cat.State.ActionStateData != null);
        game.Play(0.4);
        game.Hold(Key.D, 0.5);
        game.Play(0.4);
        Assert.Equal((100, false), (Hero.ClientData.Hp, cat.State.Invisible));
    }

    [Fact]
    public async Task A_rival_kills_no_faster_than_he_can_swing_and_his_victim_wakes_at_home()
    {
        game.Server.PatchAccount(Rival, new JsonObject { ["RaidId"] = DryCreek, ["X"] = 1, ["Z"] = -40 });
        using var rival = await Peer.Enter(game.Server.Port, Rival);
        game.Until("the rival", () => Data.GetPlayerUnit(Rival) is { CanUseRes: true });
        var damage = game.Ask((world, _) =>
        {
            world.Find(Rival)!.Hero.level = 4;
            return Fights.Of(world.Find(Rival)!).Attack(isMagic: false) / 2;
        });

        for (var i = 0; i < 50; i++) await rival.Send(ClientRequestId.SCENE_CAST_COMMON_ATTACK, Attack(Data.myId));
        game.Play(1);
        Assert.InRange(100 - Hero.ClientData.Hp, damage, 3 * damage);

        var blows = 0;
        for (; blows < 30 && !Hero.IsDead; blows++)
        {
            var at = Hero.LocalPosition;
            await rival.Send(ClientRequestId.SCENE_MOVE_END, new MoveActionEnd { x = at.X + 1, z = at.Z });
            await rival.Send(ClientRequestId.SCENE_CAST_COMMON_ATTACK, Attack(Data.myId));
            game.Play(1);
        }
        Assert.True(Hero.IsDead && Hero.StateMachine.HasState(States.DeadS));
        Assert.True(blows >= 8, $"a beginner falls after {blows} more blows of a hero of level 4");
        game.UntilText($"{Data.GetPlayerUnit(Rival)!.ClientData.Name} killed ");
        Strike(Data.GetPlayerUnit(Rival)!);
        game.Play(1);
        Assert.Equal(100, OnServer(Data.GetPlayerUnit(Rival)!));

        Mox.Manager.HeroMgr.Instance.SendReviveMessage();
        game.UntilHome();
        Assert.Equal((RaidConfig.Home, 100, 1), (Data.CurrentRaidId, Hero.ClientData.Hp, (int)game.Account("Saved.DeathCounts.Killed")!));
    }

    async Task<Peer> MeetRival(float x, float z, int hp)
    {
        game.Server.PatchAccount(Rival, new JsonObject { ["RaidId"] = DryCreek, ["X"] = x, ["Z"] = z });
        var rival = await Peer.Enter(game.Server.Port, Rival);
        game.Until("the rival", () => Data.GetPlayerUnit(Rival) is { CanUseRes: true });
        game.OnServer((world, _) =>
        {
            // The rival has only just arrived, so nobody could hurt him yet.
            world.Get<Shelter>().Leave(world.Find(Rival)!);
            Fights.Of(world.Find(Rival)!).Hp = hp;
        });
        return rival;
    }

    [Fact]
    public async Task A_held_attack_deals_as_many_blows_over_a_slow_connection()
    {
        game.Click("MessageBox/Yes");
        game.Until("the hero to be free", () => Hero.State.CanMove(false));
        using var rival = await MeetRival(Hero.LocalPosition.X + 1.2f, Hero.LocalPosition.Z, 5000);
        Data.GetPlayerUnit(Rival)!.OnHit();
        game.Press(Key.Space);
        game.Play(2);
        float Deal(int delay)
        {
            game.Line.Delay(0);
            game.OnServer((world, me) => Fights.Of(world.Find(Rival)!).Position = Fights.Of(me).Position + Vector2.UnitX);
            var other = Data.GetPlayerUnit(Rival)!;
            other.ForceStopUnitMove();
            other.LocalPosition = other.ServerSyncPosition = Hero.LocalPosition + Vector3.UnitX;
            game.Line.Delay(delay);
            var before = OnServer(Data.GetPlayerUnit(Rival)!);
            game.Holding(Key.Space, () => game.Play(6));
            game.Play(2);
            return (before - OnServer(Data.GetPlayerUnit(Rival)!)) / (Hero.GetAttack() / 2);
        }
        var blows = Deal(0);
        Assert.InRange(blows, 9, 13);
        Assert.InRange(Deal(150), blows - 1, blows + 1);
        Assert.InRange(Deal(300), blows - 1, blows + 1);
    }

    [Fact]
    public async Task A_blow_throws_a_walking_hero_from_where_he_is_and_not_from_where_he_was()
    {
        game.Click("MessageBox/Yes");
        game.Until("the hero to be free", () => Hero.State.CanMove(false));
        using var rival = await MeetRival(Hero.LocalPosition.X + 1.2f, Hero.LocalPosition.Z, 100);
        game.Line.Delay(300);
        game.Play(1);
        var (last, worst) = (Hero.LocalPosition, 0f);
        game.Holding(Key.W, () =>
        {
            for (var frame = 0; frame < 200; frame++)
            {
                if (frame % 50 == 20) game.Ask((world, me) =>
                {
                    var (attacker, victim) = (Fights.Of(world.Find(Rival)!), Fights.Of(me));
                    attacker.Position = victim.Position + Vector2.UnitX;
                    world.Get<Casts>().Begin(attacker, server::Jq.ConfigGen.SkillConfig.GetConfig(Swing)!, victim);
                    return true;
                });
                game.Frame();
                worst = Math.Max(worst, Vector3.Distance(Hero.LocalPosition, last));
                last = Hero.LocalPosition;
            }
        });
        Assert.True(Hero.ClientData.Hp < 100);
        Assert.InRange(worst, 0, 0.2f);
        game.Line.Delay(0);
        game.Play(1);
        // The last throw may have gone on for a moment.
        last = Hero.LocalPosition;
        Assert.True(Vector2.Distance(new(last.X, last.Z), game.Ask((_, me) => me.Position)) < 0.1f, $"{last} {game.Ask((_, me) => me.Position)}");
    }
}
