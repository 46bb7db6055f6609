/*
 * Plays fights in a Ring frame by frame and checks that the sounds of blows match the moments at
 * which health falls. Landings runs the frames and returns those moments, and the Ear gathers what
 * was heard meanwhile. Landings empties the Ear's record as it starts, so each check of the sounds
 * must come before the next call to it.
 */
using Jq.ConfigGen;
using Mox.Engine;
using Nerrin.Client.Tests.Assets;
using static Nerrin.Client.Tests.Combat.Ring;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Combat;

/// <summary>A blow is heard when it lands: neither before, nor twice, nor when it misses.</summary>
public sealed class BlowSoundTests : IDisposable
{
    const uint Wolf = 10702003, Imp = 10702006;

    readonly Ring ring = new();
    readonly Ear ear = new();

    public void Dispose()
    {
        ear.Dispose();
        ring.Dispose();
    }

    /// <summary>The moments at which the unit loses health. A loss may show one frame late.</summary>
    double[] Landings(BaseUnit victim, double seconds)
    {
        List<double> moments = [];
        var hp = victim.ClientData.Hp;
        ear.Heard.Clear();
        // Death ends the wait early, but the frame that killed has already been recorded by then,
        // so a killing blow counts as a landing too.
        for (var end = Clock.Time + seconds; Clock.Time < end && !victim.IsDead;)
        {
            ring.Game.Frame();
            // Compares with the frame before, not with the starting health: two blows in one frame
            // give one moment, and healing only moves the baseline.
            if (victim.ClientData.Hp < hp) moments.Add(Clock.Time);
            hp = victim.ClientData.Hp;
        }
        ring.Game.Frame();
        return [.. moments];
    }

    [Fact]
    public void Each_weapon_and_skill_is_heard_when_it_lands_even_when_it_kills()
    {
        foreach (var weapon in (int[])[0, 2501, 2502, 2503, 2504, 2531, 2701])
        {
            ring.Wield(weapon);
            var foe = ring.Add(Shambler, 1.3f);
            ring.Game.Play(0.5);
            double[] landings = [];
            ring.Game.Holding(Key.Space, () => landings = Landings(foe, 15));
            Assert.True(foe.IsDead);
            ear.Matches(landings, $"weapon {weapon}");
            ring.Game.Play(1);
        }
        foreach (var key in FriendlyFireTests.Skills)
        {
            var foe = ring.Add(Shambler, 1.6f);
            ring.Game.Play(0.5);
            ring.Game.Press((Key)key);
            ear.Matches(Landings(foe, 1), $"skill {key}");
            // A skill need not kill, so the foe is removed by hand; otherwise it would still stand
            // there when the next skill is tried.
            foe.DestroyUnit(false);
        }
    }

    [Fact]
    public void An_enemys_blow_is_heard_when_it_lands_but_not_when_the_hero_has_stepped_away()
    {
        foreach (var row in (uint[])[Shambler, Wolf, Bloater, Shaman, Imp])
        {
            var foe = ring.Add(row, 0.9f);
            ring.Game.Play(0.3);
            Strike();
            ear.Matches(Landings(Hero, 1.6), $"enemy {row}");

            var here = Hero.LocalPosition;
            Strike();
            // The step comes after the cast has begun, so the blow is already under way when its
            // target leaves.
            Hero.LocalPosition += new Vector3(8, 0, 0);
            Assert.Empty(Landings(Hero, 1.6));
            Assert.True(ear.Impacts.Length == 0, $"enemy {row} missed, yet was heard: {ear}");
            Hero.LocalPosition = here;
            foe.DestroyUnit(false);

            void Strike()
            {
                foe.lockTargetId = Hero.Pid;
                FightManager.ClientCastSkill(foe.Pid, EnemyConfig.GetConfig(row)!.CommonAttack, foe.LocalEulerAngles, foe.LocalPosition, true, 0, false);
            }
        }
    }
}
