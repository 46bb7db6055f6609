/*
 * Checks targeting, the reach of blows and the throw that follows them, in the real game loop.
 * Every test starts with the hero alone, places creatures through the Ring at chosen distances and
 * angles, and then moves the hero by setting his position. Attacks come from held keys, from
 * FightManager.ClientCastSkill or straight from a hurt script, which needs no cast. Results are
 * read from lost health, the locked unit's id and the distances between bodies.
 */
using Jq.ConfigGen;
using Mox.Engine;
using Mox.Manager.Collision;
using static Nerrin.Client.Tests.Combat.Ring;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Combat;

/// <summary>Which units a blow hits, and how far it throws them.</summary>
public sealed class ReachTests : IDisposable
{
    const uint Stranger = 10707001, Imp = 10702006;

    readonly Ring ring = new();
    PlayedGame Game => ring.Game;

    public ReachTests() => Clear();
    public void Dispose() => ring.Dispose();

    /// <summary>
    /// Takes out the units other than the hero. The list is copied first, because destroying units
    /// while enumerating them could disturb the enumeration, and each body is removed from the
    /// collision manager so that it can't block later movement.
    /// </summary>
    static void Clear()
    {
        foreach (var other in Data.playerUnits.GetUnits().OfType<BaseUnit>().Where(unit => unit != Hero).ToArray())
        {
            CollisionManager.Instance.RemoveMoveUnit(other.Pid);
            other.DestroyUnit(false);
        }
    }

    static void StandAt(float x, float z, float looking)
    {
        Hero.LocalPosition = Hero.ServerSyncPosition = new Vector3(x, 0, z);
        Hero.SetFacing(looking);
    }

    /// <summary>
    /// Runs each aggressive kind of enemy against one weapon, or bare hands for 0, and compares the
    /// number of casts with the number of hits worked out from lost health.
    /// </summary>
    [Theory]
    [InlineData(2501)]
    [InlineData(2502)]
    [InlineData(2503)]
    [InlineData(0)]
    public void Every_swing_of_a_held_attack_lands_whatever_the_enemy(int weapon)
    {
        const int Club = 2502;
        ring.Wield(weapon);
        foreach (var kind in Enumerable.Range(0, EnemyConfig.count).Select(ConfigLoader.GetEnemyConfigByIndex).Where(row => row.ClientBehaviourTreeName == "Enemy_Aggressive"))
        {
            // Every second swing of the club only shakes the ground.
            if (weapon == Club && GeneralModelConfig.GetConfig(kind.GeneralModelId)!.IsFlyModel) continue;
            Clear();
            StandAt(0, -7, looking: 0);
            // Until then, a press would still be meant for the last victim.
            Game.Play(1);
            var victim = ring.Add(kind.Id, 2.2f);
            // Plenty of health keeps the victim alive, so each hit shows up in full in the loss.
            victim.ClientData.Hp = victim.ClientData.MaxHp = 5000;
            var casts = 0;
            Game.Holding(Key.Space, () => casts = ring.Watch(2.5).Length);
            Game.Play(2);
            var skill = SkillConfig.GetConfig(Data.GetCurrentNormalSkill())!;
            // The damage of one hit is attack minus defence, magical for attack type 2 and
            // physical otherwise. If a hit takes 40 and the victim has lost 120, then 3 landed;
            // with 3 casts, 3 or 4 hits would pass.
            var blow = skill.AttackType == 2 ? Hero.GetMagicAttack() - victim.GetMagicDefense() : Hero.GetAttack() - victim.GetDefense();
            // One more swing may have been on its way when the key was released.
            var landed = (int)MathF.Round(Lost(victim) / blow);
            Assert.True(casts > 1 && landed >= casts && landed <= casts + 1, $"{landed} of {casts} swings hit {kind.Id}");
        }
    }

    [Fact]
    public void An_attacker_is_targeted_first_and_a_peaceful_stranger_only_when_chosen()
    {
        // The stranger stands nearer, at 1.2 m against 1.8 m, so a choice by distance alone would
        // pick him and fail the test.
        var (stranger, foe) = (ring.AddStranger(Stranger, 1.2f, 60), ring.Add(Imp, 1.8f, -60));
        foe.StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Fight);
        Game.Play(0.1);
        Assert.Equal(foe.Pid, Data.AutoCheckLockUnitId);
        // While an enemy fights him, neither Tab nor a click selects the stranger.
        Game.Press(Key.Tab);
        Assert.Equal(foe.Pid, Data.AutoCheckLockUnitId);
        stranger.OnHit();
        Assert.Equal(foe.Pid, Data.AutoCheckLockUnitId);

        Game.Holding(Key.Space, () =>
        {
            Game.Until("his death", () => foe.IsDead);
            // The key stays down for two more seconds after the death, to show that the attack
            // doesn't pass on to the stranger by itself.
            Game.Play(2);
            Assert.Equal((0ul, 0f), (Data.AutoCheckLockUnitId, Lost(stranger)));
        });
        // With the foe dead, the same click now selects the stranger, and the held attack must
        // take more than one blow's worth of health.
        stranger.OnHit();
        Game.Holding(Key.Space, () => Assert.True(ring.Watch(2).Length > 2));
        Assert.True(Lost(stranger) > Hero.GetAttack());
    }

    [Fact]
    public void A_lock_holds_exactly_as_far_as_it_is_acquired()
    {
        foreach (var kind in new[] { Shambler, Bloater, Shaman })
        {
            Clear();
            var foe = ring.Add(kind, 2);
            // Both calls walk through the same steps from 2 m, so the two distances can be
            // compared exactly. The kind is in the tuple only to name the failing creature.
            Assert.Equal((kind, Farthest(foe, isHeld: false)), (kind, Farthest(foe, isHeld: true)));
        }
    }

    /// <summary>
    /// Moves the foe away in steps of 0.05 m and returns the first distance at which it isn't
    /// locked after a frame. When held, the lock is set anew at each step with the search switched
    /// off, so only the rule for losing it counts; otherwise the search itself must find the foe.
    /// The loop ends only when the lock is gone.
    /// </summary>
    float Farthest(BaseUnit foe, bool isHeld)
    {
        for (var metres = 2f; ; metres += 0.05f)
        {
            foe.LocalPosition = Hero.LocalPosition + Vector3.UnitZ * metres;
            (Data.IsUseSmallCheckRange, Data.canCheckLockUnit) = (false, !isHeld);
            if (isHeld) Data.AutoCheckLockUnitId = foe.Pid;
            Game.Frame();
            if (Data.AutoCheckLockUnitId != foe.Pid) return metres;
        }
    }

    [Theory]
    [InlineData(Shaman, 3, 0.5f, true)]
    [InlineData(Shaman, 3, 1.3f, false)]
    [InlineData(Bloater, 1.2f, 0.5f, true)]
    [InlineData(Bloater, 1.2f, 2.5f, false)]
    public void A_blow_misses_a_hero_who_has_stepped_out_of_its_reach(uint kind, float metres, float step, bool isHit)
    {
        var foe = ring.Add(kind, metres, thinks: true);
        Game.Until("a swing", () => foe.State.ActionStateData != null);
        // Once the swing has begun the creature loses its mind, so it can neither follow the hero
        // nor strike again during the wait.
        foe.PlayerObj.Object.GetComponent<Mox.AI.EnemyAgent>()!.DestroyNow();
        // The step adds to the starting distance: for a bloater placed at 1.2 m, 0.5 more gives
        // 1.7 and a hit, while 2.5 more gives 3.7 and a miss.
        Hero.LocalPosition = Hero.ServerSyncPosition = Hero.LocalPosition - Vector3.UnitZ * step;
        Game.Play(2.2);
        Assert.Equal(isHit, Lost(Hero) > 0);
    }

    [Theory]
    [InlineData("the field's edge", 15.6f, 0, -90)]
    [InlineData("a stone", 0, 5.3f, 180)]
    [InlineData("the spring", 4.7f, -2, -90)]
    public void A_blow_does_not_throw_the_hero_over(string what, float x, float z, float looking)
    {
        StandAt(x, z, looking);
        // The bloater stands in front of the hero, so its blow throws him backwards, towards the
        // obstacle behind him.
        var bloater = ring.Add(Bloater, 1.3f, looking);
        bloater.lockTargetId = Hero.Pid;
        FightManager.ClientCastSkill(bloater.Pid, bloater.enemyConfig!.CommonAttack, default, default, true, 0, true);
        Game.Until("the blow", () => Lost(Hero) > 0);
        Game.Play(2);
        // Still being in the hollow shows that the throw didn't carry him out of the place.
        Assert.Equal((what, Hollow), (what, Data.CurrentRaidId));
        Assert.InRange(Vector3.Distance(new(x, 0, z), Hero.LocalPosition), 0, 0.5f);

        // In the other direction the hero flies the full distance. He counts as having struck meanwhile, so that a blow can throw him again.
        Hero.StateMachine.HasLostBlow = false;
        StandAt(x, z, looking + 180);
        // Now the bloater stands on the obstacle's side and throws him away from it. A throw of 1
        // to 1.6 m here proves that the obstacle, and not a weak blow, held him back before.
        bloater.LocalPosition = Hero.LocalPosition + Angles.Direction(looking + 180) * 0.1f;
        var before = Hero.LocalPosition;
        ZrServerScriptBase.ServerScriptMgr.DoAction($"Skill_Skill__HurtAction_cs__{bloater.enemyConfig.CommonAttack}", bloater, Hero, bloater.enemyConfig.CommonAttack);
        Game.Play(1);
        Assert.InRange(Vector3.Distance(before, Hero.LocalPosition), 1, 1.6f);
    }

    [Theory]
    [InlineData("", 0)]
    [InlineData("a wall", 0.3f)]
    [InlineData("a hole", 0.3f)]
    public void A_thrown_hero_lands_beside_others_but_not_in_what_is_there(string what, float aside)
    {
        const int Rectangle = 1;
        var from = new Vector3(0, 0, -7);
        StandAt(from.X, from.Z, looking: 0);
        var (bloater, other) = (ring.Add(Bloater, 1.3f), ring.Add(Shambler, 1.5f, 180));
        // The other body lies 1.5 m behind the hero, where the throw carries him. Set 0.3 m to the
        // right, it makes the left the shortest way out.
        other.LocalPosition = other.ServerSyncPosition = from + new Vector3(aside, 0, -1.5f);
        // The shortest way out of the other body leads into the wall, or into the hole.
        if (what == "a wall") CollisionManager.Instance.AddStaticElement(99, Rectangle, -0.6f, -8.5f, 0, 0, 0.2f, 3, 0, 0, 0, 0, false);
        if (what == "a hole")
        {
            var hole = new SceneObject("hole");
            // The hole's centre is at X -1.15 with a radius of 1, so its edge is at -0.15, just
            // left of the line along which the hero flies.
            hole.Transform.Position = new(-1.15f, 0, -8.5f);
            hole.AddComponent<Mox.Share.Sinkhole>().radius = 1;
        }
        bloater.lockTargetId = Hero.Pid;
        FightManager.ClientCastSkill(bloater.Pid, bloater.enemyConfig!.CommonAttack, default, default, true, 0, true);
        Game.Until("the blow", () => Lost(Hero) > 0);
        Game.Play(2);
        // The centres must be at least both radii apart, less 0.02 m of tolerance, so the bodies
        // don't overlap.
        Assert.InRange(Vector3.Distance(other.LocalPosition, Hero.LocalPosition), other.BodyRadius + Hero.BodyRadius - 0.02f, 2);
        Assert.InRange(Vector3.Distance(from, Hero.LocalPosition), 0.5f, 2.5f);
        // With a wall or a hole on the left he may end no further left than -0.2; without one he
        // may go as far as -1.
        Assert.InRange(Hero.LocalPosition.X, what == "" ? -1 : -0.2f, 2);
    }
}
