extern alias server;
using System;
using System.Numerics;
using System.Text.Json.Nodes;
using System.Threading.Tasks;
using Jq.ConfigGen;
using map;
using Mox.Network;
using Mox.Units;
using server::Nerrin.Server;
using Xunit;
using static Nerrin.Client.Tests.PlayedGame;
using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Nerrin.Client.Tests.Net;

/// <summary>Dry Creek, where the server fights.</summary>
public sealed class SharedFightTests : IDisposable
{
    const uint DryCreek = 23000104, Shambler = 10700001;
    const long Rival = 50;

    readonly PlayedGame game = new();

    public SharedFightTests()
    {
        game.WalkIn();
        game.TravelTo(DryCreek);
    }

    public void Dispose() => game.Dispose();

    static PlayerUnit Hero => Data.myPlayerUnit!;
    static uint Swing => Data.GetCurrentNormalSkill();
    static C2S_castNormalAttack Attack(ulong target) => new() { targetId = (long)target, skillId = (int)Swing };
    static void Strike(BaseUnit target) => Data.SendData(Attack(target.Pid), ClientRequestId.SCENE_CAST_COMMON_ATTACK);

    float OnServer(BaseUnit unit) => game.Ask((_, me) => Fights.Find(me.Place, (long)unit.Pid)!.Hp);

    /// <summary>So many metres east of the hero.</summary>
    BaseUnit Meet(float metres, float looking)
    {
        var id = game.Ask((world, me) =>
            world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Shambler)!, me.Position + new Vector2(metres, 0), looking).Id);
        game.Until("shambler", () => Data.GetPlayerUnit((ulong)id) is { CanUseRes: true });
        return Data.GetPlayerUnit((ulong)id)!;
    }

    [Fact]
    public void A_creature_comes_and_bites_until_it_is_killed_and_both_sides_count_alike()
    {
        var outOfReach = Meet(30, looking: 90);
        Strike(outOfReach);
        var shambler = Meet(-6, looking: 90);
        game.Until("bite", () => Hero.ClientData.Hp < 100);
        Assert.Equal((92, 92, 40), (Hero.ClientData.Hp, OnServer(Hero), outOfReach.ClientData.Hp));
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

    [Fact]
    public void Who_sneaks_up_from_behind_is_not_seen_and_strikes_harder_once()
    {
        Hero.OnChangeCurSneakState();
        game.Until("sneaking", () => Hero.StateMachine.HasState(States.Sneak));
        var shambler = Meet(1.5f, looking: 90);
        Strike(shambler);
        game.Until("blow", () => shambler.ClientData.Hp < 40);
        Assert.Equal(Math.Max(0, 40 - Hero.GetAttack() * SkillConfig.GetConfig(Swing)!.SneakAttack), shambler.ClientData.Hp);
        Assert.False(Hero.StateMachine.HasState(States.Sneak));
    }

    [Fact]
    public async Task A_rival_kills_no_faster_than_he_can_swing_and_the_dead_wakes_at_home()
    {
        game.Server.PatchAccount(Rival, new JsonObject { ["RaidId"] = DryCreek, ["X"] = 1, ["Z"] = -40 });
        using var rival = await Peer.Enter(game.Server.Port, Rival);
        game.Until("rival", () => Data.GetPlayerUnit(Rival) is { CanUseRes: true });
        var damage = game.Ask((world, _) => Fights.Of(world.Find(Rival)!).Attack(isMagic: false));

        for (var i = 0; i < 50; i++) await rival.Send(ClientRequestId.SCENE_CAST_COMMON_ATTACK, Attack(Data.myId));
        game.Play(1);
        Assert.InRange(100 - Hero.ClientData.Hp, damage, 3 * damage);

        for (var blows = 0; blows < 30 && !Hero.IsDead; blows++)
        {
            var at = Hero.LocalPosition;
            await rival.Send(ClientRequestId.SCENE_MOVE_END, new MoveActionEnd { x = at.X + 1, z = at.Z });
            await rival.Send(ClientRequestId.SCENE_CAST_COMMON_ATTACK, Attack(Data.myId));
            game.Play(1);
        }
        Assert.True(Hero.IsDead && Hero.StateMachine.HasState(States.DeadS));
        game.UntilText($"{Data.GetPlayerUnit(Rival)!.ClientData.Name} killed ");
        Strike(Data.GetPlayerUnit(Rival)!);
        game.Play(1);
        Assert.Equal(100, OnServer(Data.GetPlayerUnit(Rival)!));

        Mox.Manager.HeroMgr.Instance.SendReviveMessage();
        game.UntilHome();
        Assert.Equal((RaidConfig.Home, 100, 1), (Data.CurrentRaidId, Hero.ClientData.Hp, (int)game.Account("Saved.DeathCounts.Killed")!));
    }
}
