using Jq.ConfigGen;
using Mox.Engine;
using ZrServerScriptAuto;
using ZrServerScriptBase;
using static Nerrin.Client.Tests.Combat.Ring;
using static Nerrin.Driving.Driver;
using State = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Nerrin.Client.Tests.Combat;

public sealed class DamageTests : IDisposable
{
    readonly Ring ring = new();
    public void Dispose() => ring.Dispose();

    static void Run(uint script, BaseUnit by, BaseUnit? at, uint row) => ServerScriptMgr.DoAction($"Skill_Skill__HurtAction_cs__{script}", by, at, row);

    [Fact]
    public void Each_damage_script_does_its_own_damage_and_no_other_skill_has_one()
    {
        // The shaman does 10 damage with his weapon and 24 by magic. The bloater's defence against these is 2 and 0.
        var (attacker, victim) = (ring.Add(Shaman, 3), ring.Add(Bloater, 4.1f));
        attacker.SetFacing(0);
        (int[] Scripts, float Damage)[] table =
        [
            ([1, 2, 3, 4, 5, 7, 8, 10, 11, 12, 14, 17, 18, 24, 25, 27, 28, 29, 33, 34, 35, 36, 41, 44, 45], 8),
            ([15, 16, 19, 20, 21, 26, 37, 42], 24),
            ([22, 23], 1.6f),
            ([30], 5.2f),
            ([38], 2.4f),
            ([39], 10.4f),
            ([32], 4.8f),
            ([6, 9, 13, 31], 0),
        ];
        foreach (var (scripts, damage) in table)
            foreach (var script in scripts)
            {
                victim.ClientData.Hp = victim.ClientData.MaxHp;
                Run(51940000 + (uint)script, attacker, victim, Bite);
                Assert.Equal((script, damage), (script, MathF.Round(Lost(victim), 3)));
            }
        Assert.Equal(39, ConfigScriptAuto.ActionDic.Count);
    }

    [Fact]
    public void An_area_attack_hits_everyone_standing_in_it()
    {
        BaseUnit[] units = [ring.Add(Bloater, 1.8f, 180), ring.Add(Bloater, 1.9f), ring.Add(Bloater, 5.5f, 110), ring.Add(Bloater, 3, -130), ring.Add(Bloater, 5.6f, 60)];
        Run(FlameFan, Hero, null, FlameFan);
        Assert.Equal([false, true, true, false, false], units.Select(unit => Lost(unit) > 0));
        var before = units.Select(Lost).ToArray();
        ring.Arm(Club);
        Run(Whirl, Hero, null, Whirl);
        Assert.Equal([true, false, false, false, false], units.Select((unit, i) => Lost(unit) > before[i]));
        Assert.All(units, unit => Assert.Equal(unit.ClientData.Hp, ring.ServerHp(unit)));
    }

    [Fact]
    public void A_blow_while_sneaking_does_triple_damage_once_and_ends_the_sneaking()
    {
        var victim = ring.Add(Bloater, 1.5f);
        var plain = Hero.GetAttack() - victim.GetDefense();
        ring.Game.Press(Key.C);
        Assert.True(Hero.StateMachine.HasState(State.Sneak));
        ring.Game.Press(Key.Space);
        ring.Game.Play(1.5);
        Assert.Equal(3 * plain, Lost(victim));
        Assert.False(Hero.StateMachine.HasState(State.Sneak));

        ring.Game.Press(Key.C);
        Run(Sword, Hero, victim, Sword);
        Assert.Equal(4 * plain, Lost(victim));
        Assert.Equal(victim.ClientData.Hp, ring.ServerHp(victim));
    }

    [Fact]
    public void Armour_always_lets_one_point_through_and_death_reports_ignore_the_system_language()
    {
        var (weak, victim) = (ring.Add(10702006, 2, 90), ring.Add(Shaman, 3));
        Assert.NotNull(ConfigScriptAuto._.Attack(1, 0, weak, victim, Bite, 1));
        Assert.Equal(1, Lost(victim));

        var own = System.Globalization.CultureInfo.CurrentCulture;
        System.Globalization.CultureInfo.CurrentCulture = new("") { NumberFormat = { NumberDecimalSeparator = "," } };
        weak.LocalPosition = new(1.5f, 0, -12.25f);
        try { Assert.Equal("1.5,0,-12.25", ConfigScriptAuto._.Attack(1, 100, victim, weak, Bite, 0)!.pos); }
        finally { System.Globalization.CultureInfo.CurrentCulture = own; }
        Assert.Null(ConfigScriptAuto._.Attack(1, 0, victim, weak, Bite, 0));
    }

    [Fact]
    public void An_enemy_whose_blow_was_stunned_isnt_stunned_again_before_its_next()
    {
        var biter = ring.Add(Bloater, 1.2f);
        biter.lockTargetId = Hero.Pid;
        void Bites() => FightManager.ClientCastSkill(biter.Pid, Bite, default, default, true, 0, false);
        bool IsStunned() => biter.StateMachine.HasState(State.StiffS);
        var stun = HurtEffectConfig.GetConfig(SkillConfig.GetConfig(Kick)!.HurtTemplate)!.HurtActionTime;
        ring.Game.Play(FightRule.Look);
        Bites();
        ring.Game.Play(0.2);
        Run(Kick, Hero, biter, Kick);
        ring.Game.Play(stun - 0.1);
        Run(Kick, Hero, biter, Kick);
        ring.Game.Play(0.2);
        Assert.Equal((false, 0f), (IsStunned(), Lost(Hero)));

        Bites();
        ring.Game.Play(0.2);
        Run(Kick, Hero, biter, Kick);
        Assert.False(IsStunned());
        ring.Game.Play(0.5);
        Assert.True(Lost(Hero) > 0);

        // The biter has struck, and recovers from that. A stun costs it no blow now, so a second stun lasts its whole time.
        Run(Kick, Hero, biter, Kick);
        ring.Game.Play(stun - 0.1);
        Run(Kick, Hero, biter, Kick);
        ring.Game.Play(stun - 0.1);
        Assert.True(IsStunned());
        ring.Game.Play(0.2);
        Assert.False(IsStunned());
    }

    [Fact]
    public void The_hero_gets_a_blow_in_however_often_he_is_kicked()
    {
        var foe = ring.Add(Bloater, 1.2f);
        ring.Game.Play(FightRule.Look);
        ring.Game.Holding(Key.Space, () =>
        {
            for (var left = 4.0; left > 0 && Lost(foe) == 0; left -= 0.2)
            {
                Hero.ClientData.Hp = Hero.ClientData.MaxHp;
                Run(Kick, foe, Hero, Kick);
                ring.Game.Play(0.2);
            }
        });
        Assert.True(Lost(foe) > 0);
    }

    [Fact]
    public void A_projectile_hurts_when_it_arrives()
    {
        var shooter = ring.Add(Shaman, 6, 90);
        var hex = SkillConfig.GetConfig(Hex)!;
        shooter.lockTargetId = Hero.Pid;
        FightManager.ClientCastSkill(shooter.Pid, Hex, default, default, true, 0, false);
        ring.Game.Play(hex.EffectTimes[0] + 6 / hex.FlySpeed - 0.06);
        Assert.Equal(0, Lost(Hero));
        ring.Game.Play(0.12);
        Assert.Equal(shooter.GetMagicAttack() - Hero.GetMagicDefense(), Lost(Hero));
        Assert.Equal(Hero.ClientData.Hp, ring.ServerHp(Hero));
    }

    [Fact]
    public void A_failing_script_is_named_in_the_log()
    {
        ServerScriptMgr.DoAction($"Skill_Skill__HurtAction_cs__{Sword}", new Mox.Build.BuildingBase(), Hero, Sword);
        ring.Game.UntilFault($"{Sword} failed");
    }
}
