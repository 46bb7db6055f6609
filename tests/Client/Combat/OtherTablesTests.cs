/*
 * Changes single values in the loaded configuration tables, mostly a range to zero or a weight to
 * a large number, and checks that selecting, hitting and staggering still work. Each test gets its
 * own Ring, which brings the hero to the hollow and removes the local creatures before the test
 * body starts. The test then places an enemy, triggers one attack by key, by direct cast or by
 * hurt script, and reads the result from the client's units.
 */
extern alias server;
using Jq.ConfigGen;
using Mox.Engine;
using server::Nerrin.Server;
using ZrServerScriptBase;
using static Nerrin.Client.Tests.Combat.Ring;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Combat;

/// <summary>Fights with tables that set what ours leave out, or leave out what ours set.</summary>
public sealed class OtherTablesTests : IDisposable
{
    readonly Ring ring = new();
    PlayedGame Game => ring.Game;

    public void Dispose() => ring.Dispose();

    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void Tab_finds_only_enemies_within_the_selection_range(uint clickRange)
    {
        GameConfig.ClickCastRange = clickRange;
        // One enemy stands 0.4 m inside the selection range and the other 1 m outside. A second
        // press would move on to the far one if it counted, so both presses must give the near
        // one.
        var near = ring.Add(Shambler, GameConfig.SelectRange - 0.4f, 20);
        ring.Add(Shambler, GameConfig.SelectRange + 1, -20);
        for (var presses = 0; presses < 2; presses++)
        {
            Game.Press(Key.Tab);
            Game.Play(0.5);
            Assert.Equal(near.Pid, Data.MouseClickTargetId);
        }
    }

    [Theory]
    [InlineData(1.5f, 0.4f, 0.3f)] // the aiming circle of a player's skill
    [InlineData(0, 5, 0)]
    public void An_enemys_blow_hits_within_its_range_or_anywhere_if_it_has_none(float range, float step, float circle)
    {
        // The foe starts 1.2 m away and the hero steps back after the cast has begun. In the first
        // case he ends at 1.6 m, more than the range of 1.5 alone; in the second at 6.2 m, with a
        // range of 0.
        var foe = ring.Add(Bloater, 1.2f);
        var slam = SkillConfig.GetConfig(foe.enemyConfig!.CommonAttack)!;
        (slam.Range, slam.EffectArea) = (range, circle);
        foe.lockTargetId = Hero.Pid;
        FightManager.ClientCastSkill(foe.Pid, slam.Id, default, default, true, 0, true);
        Hero.LocalPosition = Hero.ServerSyncPosition = Hero.LocalPosition - Vector3.UnitZ * step;
        Game.Play(2);
        Assert.True(Lost(Hero) > 0);
    }

    [Fact]
    public void A_skill_without_a_range_strikes_its_target_however_far_away()
    {
        SkillConfig.GetConfig(Kick)!.Range = 0;
        var foe = ring.Add(Shambler, 8);
        foe.OnHit();
        Game.Press((Key)'3');
        Game.Until("the kick", () => Lost(foe) > 0, 2);
        // The distance is checked after the hit, so a hero who had walked up to the foe before
        // kicking would fail here.
        Assert.True(Hero.DistanceTo(foe) > 7);
    }

    [Fact]
    public void Spirits_from_a_card_without_a_range_find_the_enemy()
    {
        const uint callWisps = 51945401;
        SkillConfig.GetConfig(callWisps)!.Range = 0;
        // The client's Lua scripts have their own copy of the skill row, so the range must be
        // zeroed there as well as in the C# table.
        Driving.Driver.Lua($"rawset(Config.Skill[{callWisps}], 'Range', 0)");
        var foe = ring.Add(Shambler, 5);
        Game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(1541, 1)));
        Game.Find("Hud/Skill4");
        Game.Press((Key)'4');
        Game.Until("a spirit's touch", () => Lost(foe) > 0, 5);
    }

    [Fact]
    public void A_blow_can_stagger_even_the_heaviest_creature()
    {
        var foe = ring.Add(Shambler, 1.2f);
        foe.enemyConfig!.Mass = 60;
        // The hurt script runs directly, without a cast, and the stagger state is read at once,
        // with no frame played in between.
        ServerScriptMgr.DoAction($"{ServerScriptMgr.HurtScript}{Kick}", Hero, foe, Kick);
        Assert.True(foe.StateMachine.HasState(UnitStateConfig.TwoDimRow.StiffS));
    }
}
