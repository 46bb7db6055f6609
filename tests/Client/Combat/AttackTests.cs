extern alias server;
using Jq.ConfigGen;
using Mox.Engine;
using Mox.GUI;
using Mox.Projectors;
using static Nerrin.Client.Tests.Combat.Ring;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Combat;

/// <summary>The fight's buttons and keys.</summary>
public sealed class AttackTests : IDisposable
{
    const uint Stranger = 10707001, Hare = 10702008, Imp = 10702006;
    const int Blade = 2501, Staff = 2503;

    readonly Ring ring = new();
    PlayedGame Game => ring.Game;
    public void Dispose() => ring.Dispose();

    static bool Shows(ProjectorManager? marker) => marker?.projectorRes is { ActiveInHierarchy: true };

    [Fact]
    public void A_tap_swings_once_and_holding_chains_all_three_swings()
    {
        var victim = ring.Add(Shaman, 1.4f, 90);
        var blow = Hero.GetAttack() - victim.GetDefense();
        Game.Press(Key.Space);
        Assert.Equal([Sword], ring.Watch(1.5));
        Assert.Equal(blow, Lost(victim));
        Assert.Equal(90, Hero.LocalEulerAngles.Y, 1f);

        victim.LocalPosition = Hero.LocalPosition + Vector3.UnitX;
        victim.ForceStopUnitMove();
        Game.Holding(Key.Space, () => Assert.Equal([Sword, Backhand, Cleave, Sword], ring.Watch(2.1).Take(4)));
        Game.Play(1);
        Assert.Equal(victim.ClientData.Hp, ring.ServerHp(victim));
        Assert.True(Lost(victim) >= 4 * blow);
        Assert.DoesNotContain(Game.ServerLog, line => line.Contains("reports", StringComparison.Ordinal));
    }

    [Fact]
    public void The_hero_counts_as_casting_until_the_last_swing_of_a_series_is_over()
    {
        ring.Add(Shaman, 1.4f);
        Game.Holding(Key.Space, () =>
        {
            Game.Until("the second swing", () => Casting == Backhand);
            for (; Casting == Backhand; Game.Frame()) Assert.True(Hero.StateMachine.HasState(UnitStateConfig.TwoDimRow.CastSkill));
        });
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void One_press_sends_the_hero_to_the_ringed_target_unless_the_player_steers(bool sneaks)
    {
        var far = ring.Add(Shambler, 5);
        if (sneaks) Game.Press(Key.C);
        Game.Play(0.3);
        Game.Press(Key.Space);
        Game.Play(0.3);
        Game.Hold(Key.S, 0.2);
        Assert.Empty(ring.Watch(1.5));
        Assert.Equal((far.Pid, 0f, sneaks), (Data.AutoCheckLockUnitId, Lost(far), Hero.StateMachine.HasState(UnitStateConfig.TwoDimRow.Sneak)));

        Game.Press(Key.Space);
        Game.Until("a blow", () => Lost(far) > 0, 5);
        Assert.Equal([Sword], ring.Watch(1.5));

        far.LocalPosition = Hero.LocalPosition + Vector3.UnitX * (GameConfig.MoveAttackRange + 1);
        far.ForceStopUnitMove();
        Game.Play(0.1);
        Assert.NotEqual(far.Pid, Data.AutoCheckLockUnitId);
    }

    [Theory]
    [InlineData("window")]
    [InlineData("bush")]
    public void The_hero_stops_approaching_a_target_when_the_player_does_something_else(string next)
    {
        if (next == "bush") Game.Approach("Berry bush");
        var far = ring.Add(Shambler, 5);
        Game.Play(0.3);
        Game.Press(Key.Space);
        Game.Play(0.2);
        Assert.True(Mox.Engine.Doing.Now is Striking);
        if (next == "window") Game.Press(Key.I);
        else Game.Hold(Key.E, 0.3);
        // The window opens a frame or two after the press.
        Game.Play(0.1);
        Assert.False(Mox.Engine.Doing.Now is Striking);
        Assert.Empty(ring.Watch(3));
        Assert.Equal(0, Lost(far));
    }

    [Theory]
    [InlineData(Blade)]
    [InlineData(Club)]
    [InlineData(Staff)]
    public void Walking_interrupts_a_held_attack_after_the_swing_and_stopping_resumes_it(int weapon)
    {
        ring.Wield(weapon);
        var victim = ring.Add(Shaman, 1.4f);
        var longest = FightManager.NormalSkill!.Cooldown + 0.2;
        Game.Holding(Key.Space, () =>
        {
            Game.Until("a blow", () => Lost(victim) > 0, 3);
            Game.Holding(Key.S, () =>
            {
                Game.Until("the hero to walk off", () => Hero.State.IsMove && !Hero.State.InSkill(), longest);
                Assert.Empty(ring.Watch(0.5));
            });
            Assert.NotEmpty(ring.Watch(longest));
        });
    }

    [Theory]
    [InlineData("stick")]
    [InlineData("button")]
    public void With_the_mouse_too_the_later_press_wins(string held)
    {
        var victim = ring.Add(Shaman, 1.4f);
        var stick = GuiMgr.Instance.uiRoot!.ToPixels(GuiMgr.Instance.staticJoystick!.Transform.Position);
        if (held == "button") Game.Grab(Game.Reach("Hud/Attack"));
        else Keys.Feed(Key.Space, true);
        Game.Until("a blow", () => Lost(victim) > 0, 3);
        if (held == "button") Keys.Feed(Key.S, true);
        else
        {
            Game.Grab(stick);
            Game.MoveMouse(stick - new Vector2(0, 60));
        }
        Game.Until("the hero to walk off", () => Hero.State.IsMove && !Hero.State.InSkill(), 1);
        Assert.Empty(ring.Watch(0.5));
    }

    [Theory]
    [InlineData(0, "walks first")]
    [InlineData(0, "strikes first")]
    [InlineData(Blade, "walks first")]
    [InlineData(Blade, "strikes first")]
    [InlineData(Blade, "sneaks")]
    [InlineData(Blade, "in a fight")]
    [InlineData(Club, "walks first")]
    [InlineData(Club, "strikes first")]
    [InlineData(Staff, "walks first")]
    [InlineData(Staff, "strikes first")]
    public void Walking_interrupts_a_swing_at_nobody(int weapon, string way)
    {
        ring.Wield(weapon);
        if (way == "sneaks") Game.Press(Key.C);
        if (way == "in a fight") ring.Add(Shaman, 8).StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Fight);
        Game.Play(1);
        var (first, second) = way == "strikes first" ? (Key.Space, Key.S) : (Key.S, Key.Space);
        Game.Holding(first, () =>
        {
            Game.Play(0.1);
            var at = Hero.LocalPosition;
            var stands = 0;
            Game.Holding(second, () =>
            {
                Game.Frame();
                Game.Frame();
                Assert.True(Hero.State.InSkill());
                for (var left = 0.7; left > 0; left -= FrameSeconds)
                {
                    var last = Hero.LocalPosition;
                    Game.Frame();
                    if (Vector3.Distance(last, Hero.LocalPosition) < 0.01f) stands++;
                }
            });
            Assert.True(Vector3.Distance(at, Hero.LocalPosition) > 0.5f * Hero.ClientData.Speed && stands < 3, $"{Vector3.Distance(at, Hero.LocalPosition)} m, still for {stands} frames, speed {Hero.ClientData.Speed}");
        });
    }

    [Theory]
    [InlineData(Blade, 90)]
    [InlineData(Blade, -90)]
    [InlineData(Club, 90)]
    public void With_another_hero_beside_him_the_hero_approaches_from_his_own_side(int weapon, float otherAt)
    {
        ring.Wield(weapon);
        var (foe, from) = (ring.Add(Shaman, 5), Hero.LocalPosition);
        var other = ring.AddStranger(Stranger, 0.3f, otherAt);
        Game.Play(0.1);
        Game.Press(Key.Space);
        for (var left = 3.0; Lost(foe) == 0 && left > 0; left -= FrameSeconds)
        {
            // The other hero is heading there too.
            other.LocalPosition = Hero.LocalPosition with { X = from.X + MathF.Sign(otherAt) * 0.3f };
            Game.Frame();
        }
        Assert.True(Lost(foe) > 0);
        Assert.True((from.X - Hero.LocalPosition.X) * MathF.Sign(otherAt) > 0.3f, $"{from} {Hero.LocalPosition}");
    }

    [Theory]
    [InlineData(90)]
    [InlineData(140)]
    [InlineData(180)]
    [InlineData(220)]
    public void Heroes_who_attack_the_same_enemy_do_not_hide_each_other(float side)
    {
        var foe = ring.Add(Shaman, 5);
        var from = foe.LocalPosition + Angles.Direction(side) * 4.5f;
        Gathering.Wild.StandAt(Game, from);
        var other = ring.AddStranger(Stranger, 0.8f, side + 60);
        other.ClientData.Speed = Hero.ClientData.Speed;
        var distance = FightManager.NormalSkill!.Range;
        Game.HoldUntil(Key.Space, "both to stand at the enemy", () =>
        {
            var way = Formation.PlaceFor(other, foe, distance) - other.LocalPosition;
            if (other.DistanceTo(foe) > distance) other.UpdateMoveData(true, other.LocalPosition.X + way.X, other.LocalPosition.Z + way.Z, Angles.Heading(way));
            else if (!other.Stands) other.ForceStopUnitMove();
            return Lost(foe) > 0 && other.Stands;
        }, 4);
        var (apart, right) = (other.LocalPosition - Hero.LocalPosition, Vector3.Normalize(Data.MainCamera!.Transform.Right with { Y = 0 }));
        var aside = MathF.Abs(Vector3.Dot(apart, right));
        Assert.True(aside > 0.5f || apart.Length() > 2, $"{aside} m beside each other, {apart.Length()} m apart");
    }

    [Fact]
    public void With_another_hero_beside_him_the_hero_stays_between_the_walls()
    {
        const float ToWall = 1.3f, Post = 0.3f;
        ring.Wield(Staff);
        var (foe, from) = (ring.Add(Shaman, 10), Hero.LocalPosition);
        for (var i = 0; i < 80; i++)
        {
            var post = from + new Vector3((i % 2 * 2 - 1) * (ToWall + Post), 0, i / 2 * Post - 1);
            Mox.Manager.Collision.CollisionManager.Instance.AddStaticElement(900_000u + (uint)i, 0, post.X, post.Z, 0, 0, 0, 0, Post, 0, 0, 0, false);
        }
        var other = ring.AddStranger(Stranger, 0.4f, 90);
        Game.Play(0.1);
        Game.Press(Key.Tab);
        Game.HoldUntil(Key.Space, "a blow", () =>
        {
            other.LocalPosition = Hero.LocalPosition with { X = from.X + 0.4f };
            Assert.InRange(MathF.Abs(Hero.LocalPosition.X - from.X), 0, ToWall);
            return Lost(foe) > 0;
        }, 4);
    }

    [Theory]
    [InlineData(1.4f, Key.A)]
    [InlineData(3.5f, Key.A)]
    [InlineData(2.5f, Key.S)]
    public void An_attack_while_walking_lands(float metres, Key way)
    {
        var victim = ring.Add(Shaman, metres);
        Game.Holding(way, () => Game.Holding(Key.Space, () => Game.Until("a blow", () => Lost(victim) > 0, 1)));
    }

    [Theory]
    [InlineData(Key.Space, Key.W, true)]
    [InlineData(Key.W, Key.Space, true)]
    [InlineData(Key.S, Key.Space, false)]
    public void While_the_button_is_held_the_hero_strikes_what_he_is_steered_into_and_walks_away_from_the_rest(Key first, Key second, bool strikes)
    {
        var victim = ring.Add(Shaman, 1.4f);
        Game.Holding(first, () => Game.Holding(second, () =>
        {
            Game.Until("a blow", () => Lost(victim) > 0, 1);
            Game.Play(0.6);
            var lost = Lost(victim);
            Game.Play(1.2);
            Assert.Equal((strikes, !strikes), (Lost(victim) > lost, Hero.DistanceTo(victim) > 3));
        }));
    }

    [Theory]
    [InlineData(Key.W, true)]
    [InlineData(Key.S, false)]
    public void A_walking_key_pressed_right_after_the_attack_leads_to_the_enemy_or_away_but_not_to_a_swing_at_the_air(Key way, bool strikes)
    {
        var victim = ring.Add(Shaman, 2.8f);
        Game.Play(0.1);
        Game.Press(Key.Space);
        Game.Holding(way, () => Assert.Equal(strikes ? [Sword] : [], ring.Watch(0.8)));
        Assert.Equal(strikes, Lost(victim) > 0);
    }

    [Theory]
    [InlineData(Blade)]
    [InlineData(Club)]
    [InlineData(Staff)]
    public void While_the_button_is_held_the_hero_hits_an_enemy_that_he_circles(int weapon)
    {
        ring.Wield(weapon);
        var victim = ring.Add(Shaman, 1.6f);
        victim.ClientData.Hp = victim.ClientData.MaxHp = 5000;
        Game.OnServer((_, me) => server::Nerrin.Server.Fights.Find(me.Place, (long)victim.Pid)!.Hp = 5000);
        var (start, end, blows) = (Hero.LocalPosition, Clock.Time + 6, new HashSet<float>());
        Game.Holding(Key.Space, () => Game.WalkTo(() =>
        {
            blows.Add(Lost(victim));
            var at = Angles.Heading(Hero.LocalPosition - victim.LocalPosition);
            return Clock.Time > end ? Hero.LocalPosition : victim.LocalPosition + Angles.Direction(at + 20) * 1.7f;
        }, 0.01f));
        Assert.True(blows.Count > 3 && Vector3.Distance(start, Hero.LocalPosition) > 1, $"{blows.Count - 1} blows, {Vector3.Distance(start, Hero.LocalPosition)} m");
    }

    [Theory]
    [InlineData(Key.W, Key.Space, false)]
    [InlineData(Key.Space, Key.W, false)]
    [InlineData(Key.Space, Key.W, true)]
    public void While_the_button_is_held_the_hero_cuts_the_grass_that_he_is_steered_into(Key first, Key second, bool hasHareBeside)
    {
        var grass = Mox.Manager.CutGrassMgr.Instance;
        var (patch, patches) = (grass.NearestGrass(Hero.LocalPosition, 100)!.Value, grass.Patches.Count());
        Gathering.Wild.StandAt(Game, patch - Vector3.Normalize(Data.MainCamera!.Transform.Forward with { Y = 0 }) * 4.5f);
        if (hasHareBeside) ring.Add(Hare, 3, 90);
        Game.Play(0.3);
        Game.Holding(first, () => Game.Holding(second, () => Game.Until("a cut", () => grass.Patches.Count() < patches, 2)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void While_an_enemy_hides_in_the_middle_of_a_fight_the_hero_cuts_no_grass(bool walks)
    {
        var grass = Mox.Manager.CutGrassMgr.Instance;
        var (patch, patches) = (grass.NearestGrass(Hero.LocalPosition, 100)!.Value, grass.Patches.Count());
        Gathering.Wild.StandAt(Game, patch - Vector3.Normalize(Data.MainCamera!.Transform.Forward with { Y = 0 }) * 2.5f);
        var foe = ring.Add(Shaman, 1.4f, 180, thinks: true);
        Game.Holding(Key.Space, () =>
        {
            Game.Until("a fight", () => Lost(foe) > 0 && FightManager.IsHunted, 4);
            foe.State.Invisible = true;
            CurrentTarget.GiveRing(0);
            if (walks) Game.Hold(Key.W, 1);
            else Assert.NotEmpty(ring.Watch(2));
        });
        Assert.Equal(patches, grass.Patches.Count());
    }

    [Fact]
    public void While_an_enemy_hides_in_the_middle_of_a_fight_the_hero_wakes_no_other()
    {
        var (foe, sleeper) = (ring.Add(Shaman, 1.4f, thinks: true), ring.Add(Bloater, 5, 180));
        Game.Press(Key.Space);
        Game.Until("a fight", () => Lost(foe) > 0 && FightManager.IsHunted, 4);
        foe.StateMachine.AddState((uint)UnitStateConfig.TwoDimRow.InvisibleS);
        Assert.Equal((true, 0ul), (foe.State.Invisible, CurrentTarget.Ring));
        for (var taps = 0; taps < 6; taps++)
        {
            Game.Press(Key.Space);
            Game.Play(0.3);
            Assert.NotEqual(sleeper.Pid, CurrentTarget.Ring);
        }
        Assert.True(Hero.DistanceTo(sleeper) > 4);
    }

    [Fact]
    public void A_tap_near_a_hare_does_not_lead_the_hero_off_his_way()
    {
        Game.Holding(Key.W, () =>
        {
            Game.Play(0.1);
            var way = Walk();
            var hare = ring.Add(Hare, 2.5f, 90, thinks: true);
            Game.Until("the ring", () => CurrentTarget.Ring == hare.Pid);
            Game.Press(Key.Space);
            Game.Play(0.5);
            Assert.Equal(0, Vector3.Distance(way, Walk()), 0.2f);
        });

        Vector3 Walk()
        {
            var from = Hero.LocalPosition;
            Game.Play(0.3);
            return Hero.LocalPosition - from;
        }
    }

    [Fact]
    public void A_fight_lasts_as_long_as_the_hero_keeps_attacking()
    {
        var foe = ring.Add(Shaman, 1.4f);
        ZrServerScriptAuto.ConfigScriptAuto._.Attack(1, 0, foe, Hero, Bite, 0);
        Game.Play(0.5);
        Game.Holding(Key.Space, () => Game.Play(7));
        Assert.Equal((false, true), (foe.IsDead, Hero.ClientData.HasState((uint)UnitStateConfig.TwoDimRow.FightS)));
        Game.UntilText("The fight is over");
    }

    [Fact]
    public void A_fight_is_not_over_while_an_enemy_is_chasing_the_hero()
    {
        var hunter = ring.Add(Shambler, 1.2f, thinks: true);
        Game.Until("a bite", () => Hero.ClientData.Hp < Hero.ClientData.MaxHp);
        for (var second = 0; second < 7; second++)
        {
            Hero.LocalPosition = hunter.LocalPosition + Vector3.UnitX * (second % 2 == 0 ? 6 : -6);
            Game.Play(1);
            Assert.True(FightManager.IsInFight, $"peace after {second + 1} s");
        }
        hunter.PlayerObj.Object.GetComponent<Mox.AI.EnemyAgent>()!.DestroyNow();
        Game.UntilText("The fight is over");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_swing_ends_sneaking_whether_it_hits_or_not(bool hits)
    {
        if (hits) ring.Add(Shaman, 1.4f);
        Game.Press(Key.C);
        Game.Play(0.3);
        Game.Press(Key.Space);
        Assert.Equal([Sword], ring.Watch(1.5));
        Assert.False(Hero.StateMachine.HasState(UnitStateConfig.TwoDimRow.Sneak));
    }

    [Fact]
    public void Auto_ends_when_a_script_turns_the_attack_on()
    {
        Data.IsInAuto = true;
        Hero.State.OpenNormalAttack = true;
        Assert.True(Hero.State.OpenNormalAttack);
        Game.Play(0.1);
        Hero.State.OpenNormalAttack = false;
        Assert.False(Data.IsInAuto);
    }

    [Fact]
    public void An_enemy_is_targeted_before_a_nearer_hare()
    {
        var (foe, other, hare) = (ring.Add(Shambler, 3, -90), ring.Add(Bloater, 5, -60), ring.Add(Hare, 2, 90));
        Game.Play(0.1);
        Assert.Equal(foe.Pid, Data.AutoCheckLockUnitId);
        Game.Press(Key.Tab);
        Game.Play(0.1);
        Assert.Equal(other.Pid, Data.AutoCheckLockUnitId);
        Game.Click(hare.LocalPosition + Vector3.UnitY * 0.2f);
        Game.Play(0.1);
        Assert.Equal(hare.Pid, Data.AutoCheckLockUnitId);
    }

    [Theory]
    [InlineData(4.5f, 8.5f, 180, true)]
    [InlineData(5, 8.5f, 0, false)]
    public void Attacking_a_hare_does_not_lead_the_hero_to_enemies_that_have_not_noticed_him(float metres, float toFoe, float foeAt, bool isStruck)
    {
        var (hare, foe) = (ring.Add(Hare, metres), ring.Add(Shambler, toFoe, foeAt));
        Game.Play(0.1);
        Assert.Equal(hare.Pid, Data.AutoCheckLockUnitId);
        Game.Hold(Key.Space, 3);
        Assert.Equal((isStruck, 0f), (Lost(hare) > 0, Lost(foe)));
        Assert.True(Hero.DistanceTo(foe) > 6);
    }

    [Fact]
    public void A_target_chosen_with_Tab_stays_locked_even_if_another_is_nearer()
    {
        var (near, other) = (ring.Add(Shambler, 1.3f, -90), ring.Add(Bloater, 1.9f, 90));
        Game.Play(0.1);
        Assert.Equal(near.Pid, Data.AutoCheckLockUnitId);
        Game.Press(Key.Tab);
        Game.Play(GameConfig.SearchGapTime + 1);
        Game.UntilText("Bloater", "Hud/Target");
        Game.Press(Key.Space);
        Game.Play(0.5);
        Assert.Equal((false, true), (Lost(near) > 0, Lost(other) > 0));
    }

    [Fact]
    public void The_hero_goes_all_the_way_to_a_target_chosen_with_Tab()
    {
        var far = ring.Add(Shambler, GameConfig.SelectRange - 0.4f, 20);
        Game.Play(0.1);
        Assert.NotEqual(far.Pid, Data.AutoCheckLockUnitId);
        Game.Press(Key.Tab);
        Game.Play(0.5);
        Assert.Equal(far.Pid, Data.AutoCheckLockUnitId);
        Game.HoldUntil(Key.Space, "a blow", () => Lost(far) > 0, 6);
    }

    [Fact]
    public void Tab_cycles_through_the_enemies_on_screen()
    {
        var (near, far, _) = (ring.Add(Shambler, 14), ring.Add(Shambler, 16), ring.Add(Imp, 15, 180));
        foreach (var next in (BaseUnit[])[near, far, near])
        {
            Game.Press(Key.Tab);
            Game.Play(0.5);
            Assert.Equal((next.Pid, next.Pid), (Data.AutoCheckLockUnitId, Data.MouseClickTargetId));
        }
    }

    [Fact]
    public void Tab_picks_an_attacker_first_and_then_the_nearest_enemy()
    {
        var (biter, near, far) = (ring.Add(Shambler, 1.5f, -90, thinks: true), ring.Add(Shambler, 6, 20), ring.Add(Shambler, 7, 40));
        far.StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Fight);
        Game.Until("a bite", () => Lost(Hero) > 0);
        foreach (var next in new[] { biter, near, far, biter, near })
        {
            Game.Press(Key.Tab);
            Assert.Equal((next.Pid, next.Pid), (CurrentTarget.Ring, CurrentTarget.Picked));
        }
        Game.Play(GameConfig.SearchGapTime + 0.5);
        Game.Press(Key.Tab);
        Assert.Equal(biter.Pid, CurrentTarget.Ring);
    }

    [Fact]
    public void A_sneaking_hero_targets_the_enemy_beside_him_not_one_farther_ahead()
    {
        var (beside, _) = (ring.Add(Shaman, 1.6f, 110), ring.Add(Shaman, 6));
        Game.Press(Key.C);
        Game.Hold(Key.W, 0.2);
        Game.Play(0.5);
        Assert.Equal(beside.Pid, CurrentTarget.Ring);
    }

    [Fact]
    public void A_sneaking_hero_walks_up_to_his_victim_even_while_a_movement_key_is_held()
    {
        var (hare, victim) = (ring.Add(Hare, 3, 180), ring.Add(Shaman, 7));
        var blow = Hero.GetAttack() - victim.GetDefense();
        Game.Press(Key.C);
        Game.Holding(Key.W, () =>
        {
            Game.Until("the hero to get near", () => Hero.DistanceTo(victim) < 5, 3);
            Game.Press(Key.Space);
            Game.Until("a blow", () => Lost(victim) > 0, 3);
        });
        Assert.Equal((3 * blow, 0f), (Lost(victim), Lost(hare)));
    }

    [Fact]
    public void A_sneaking_hero_takes_the_victim_that_he_is_steered_into_by_surprise()
    {
        var victim = ring.Add(Shaman, 5);
        var blow = Hero.GetAttack() - victim.GetDefense();
        Game.Press(Key.C);
        Game.Holding(Key.Space, () => Game.Holding(Key.W, () => Game.Until("a blow", () => Lost(victim) > 0, 4)));
        Assert.Equal(3 * blow, Lost(victim));
    }

    [Theory]
    [InlineData('1', FlameFan)]
    [InlineData('2', FrostBolt)]
    public void Tapping_a_skill_at_nobody_does_not_waste_it_but_holding_it_casts_at_its_marker(char key, uint skill)
    {
        Game.Press((Key)key);
        Game.UntilText("No enemy within reach");
        Assert.Empty(ring.Watch(0.5));
        Assert.False(Data.IsSkillInCd(skill));
        Game.Hold((Key)key, 0.6);
        Assert.Equal([skill], ring.Watch(0.5));
    }

    [Theory]
    [InlineData(Blade)]
    [InlineData(Club)]
    public void A_click_on_grass_spares_the_sleeper_beside_it(int weapon)
    {
        ring.Wield(weapon);
        var grass = Mox.Manager.CutGrassMgr.Instance;
        var (patch, patches) = (grass.NearestGrass(Hero.LocalPosition, 100)!.Value, grass.Patches.Count());
        Gathering.Wild.StandAt(Game, patch - Vector3.UnitZ * 1.2f);
        var sleeper = ring.Add(Bloater, 1.5f, 60);
        Game.Play(0.3);
        Game.Click(patch + Vector3.UnitY * 0.2f);
        Game.Until("a cut", () => grass.Patches.Count() < patches, 3);
        Game.Play(0.5);
        Assert.Equal(0, Lost(sleeper));
    }

    [Theory]
    [InlineData("Auto")]
    [InlineData("a bush")]
    public void A_busy_hero_aims_at_empty_ground_if_the_key_is_held_and_carries_on_if_it_is_tapped(string work)
    {
        if (work == "Auto") Game.Press(Key.T);
        else Mox.Manager.GatherMgr.Instance.GatherFromAfar(Mox.Manager.GatherMgr.Instance.ResDicValues.First(res => res.CanOpt() && res.resource.type == 1).resource.globalId);
        Game.Play(0.3);
        var doing = Mox.Engine.Doing.Now;
        Assert.NotNull(doing);
        Game.Press((Key)'2');
        Game.UntilText("No enemy within reach");
        Assert.Equal(doing.GetType(), Mox.Engine.Doing.Now?.GetType());
        Game.Hold((Key)'2', 0.8);
        Assert.Equal([FrostBolt], ring.Watch(0.5));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_click_selects_a_distant_target(bool isStranger)
    {
        var far = isStranger ? (BaseUnit)ring.AddStranger(Stranger, 9, 20) : ring.Add(Shambler, 9, 20);
        ring.Add(Bloater, 4, 180);
        Game.Click(far.LocalPosition + Vector3.UnitY);
        Game.Play(0.5);
        if (isStranger) Game.Click(far.LocalPosition + Vector3.UnitY);
        Assert.Equal(far.Pid, Data.AutoCheckLockUnitId);
        Game.Press(Key.Space);
        Game.Until("a blow", () => Lost(far) > 0, 6);
    }

    [Fact]
    public void Clicking_a_creature_out_of_targeting_range_sends_the_hero_to_attack_it()
    {
        var far = ring.Add(Shambler, GameConfig.ClickCastRange + 3, 20);
        far.OnHit();
        Assert.Equal((0ul, 0ul), (Data.MouseClickTargetId, Data.AutoCheckLockUnitId));
        Game.Until("a blow", () => Lost(far) > 0, 10);
    }

    [Fact]
    public void Clicking_a_distant_stranger_says_he_is_too_far_away()
    {
        ring.AddStranger(Stranger, GameConfig.ClickCastRange + 3, 20).OnHit();
        Game.UntilText("Out of reach");
        Assert.Equal((0ul, 0ul), (Data.MouseClickTargetId, Data.AutoCheckLockUnitId));
    }

    [Fact]
    public void A_row_of_enemies_fighting_the_hero_does_not_force_a_long_detour()
    {
        const float Away = 2;
        var row = Enumerable.Range(-5, 11).Select(i => new Vector2(i * 0.8f, Away))
            .Select(at => ring.Add(Shambler, at.Length(), float.RadiansToDegrees(MathF.Atan2(at.X, at.Y)))).ToArray();
        var (from, to) = (Hero.LocalPosition, Hero.LocalPosition + Vector3.UnitZ * 4.5f);
        Assert.False(GoesThrough());
        foreach (var foe in row) foe.lockTargetId = Data.myId;
        Assert.True(GoesThrough());

        bool GoesThrough()
        {
            var (legs, turns) = (new HeroWalker(), (List<Vector3>?)null);
            Game.Until("a route", () => (turns = legs.TurnsBetween(from, to)) != null);
            var (at, length) = (from, 0f);
            foreach (var turn in turns!) (at, length) = (turn, length + Vector3.Distance(at, turn));
            return Vector3.Distance(at, to) < 1.2f && length < 8;
        }
    }

    [Fact]
    public void On_a_narrow_path_an_enemy_blocks_the_hero_only_briefly()
    {
        var ahead = Vector3.Normalize(Data.MainCamera!.Transform.Forward with { Y = 0 });
        var aside = new Vector3(ahead.Z, 0, -ahead.X);
        var foe = ring.Add(Shambler, 1, float.RadiansToDegrees(MathF.Atan2(ahead.X, ahead.Z)));
        var from = Hero.LocalPosition;
        float Past() => Vector3.Dot(Hero.LocalPosition - foe.LocalPosition, ahead);
        for (var i = 0; i < 24; i++)
        {
            var post = from + ahead * (i / 2 * 0.4f - 1) + aside * (i % 2 == 0 ? 0.7f : -0.7f);
            Mox.Manager.Collision.CollisionManager.Instance.AddStaticElement(900_000u + (uint)i, 0, post.X, post.Z, 0, 0, 0, 0, 0.2f, 0, 0, 0, false);
        }

        Game.Hold(Key.W, 0.5);
        Assert.InRange(Past(), -1, -0.5f);
        Game.Hold(Key.W, 1.5);
        Assert.True(Past() > 0.5f);
    }

    [Theory]
    [InlineData(Blade, "dies")]
    [InlineData(Club, "dies")]
    [InlineData(Staff, "dies")]
    [InlineData(Blade, "is left")]
    [InlineData(Club, "is left")]
    public void The_hero_finishes_his_swing_before_he_turns_to_the_next_enemy(int weapon, string first)
    {
        ring.Wield(weapon);
        var (foe, next) = (ring.Add(Shambler, 1.2f), ring.Add(Shaman, 1.4f, 180));
        next.StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Fight);
        Data.AutoCheckLockUnitId = foe.Pid;
        Game.Holding(Key.Space, () =>
        {
            Game.Until("the swing", () => first == "dies" ? foe.IsDead : Casting != 0, 20);
            if (first == "is left") CurrentTarget.Pick(next);
            for (var swing = Hero.State.ActionStateData; Hero.State.ActionStateData == swing; Game.Frame()) Assert.Equal(0, Hero.LocalEulerAngles.Y, 5f);
            Game.Until("a blow at the next", () => Lost(next) > 0, 3);
        });
    }

    [Fact]
    public void The_hero_drops_a_target_that_got_away_for_one_in_reach()
    {
        var (runner, near) = (ring.Add(Shambler, 1.3f), ring.Add(Bloater, 1.9f, 150));
        near.StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Fight);
        Data.AutoCheckLockUnitId = runner.Pid;
        Game.Holding(Key.Space, () =>
        {
            Game.Until("a blow", () => Lost(runner) > 0);
            runner.LocalPosition = runner.ServerSyncPosition = Hero.LocalPosition + Vector3.UnitZ * 6;
            runner.ForceStopUnitMove();
            Game.Until("a blow at the other", () => Lost(near) > 0, 3);
        });
    }

    [Theory]
    [InlineData(Blade, 5.5f, false)]
    [InlineData(Blade, 5.5f, true)]
    [InlineData(Blade, 1.4f, false)]
    [InlineData(Blade, 8, false)]
    [InlineData(Club, 5.5f, false)]
    [InlineData(Staff, 5.5f, false)]
    [InlineData(Staff, 5.5f, true)]
    public void A_held_attack_moves_on_only_to_enemies_that_are_fighting(int weapon, float metres, bool fights)
    {
        ring.Wield(weapon);
        var (foe, next) = (ring.Add(Shambler, 1.2f), ring.Add(Bloater, metres, 180));
        if (fights) next.StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Fight);
        Data.AutoCheckLockUnitId = foe.Pid;
        Game.Holding(Key.Space, () =>
        {
            Game.Until("his death", () => foe.IsDead, 20);
            Game.Play(3);
            Assert.Equal((fights, fights), (Lost(next) > 0, Data.AutoCheckLockUnitId == next.Pid));
        });
        Game.Play(2);
        next.LocalPosition = Hero.LocalPosition + Vector3.UnitZ * metres;
        Game.Play(0.1);
        Game.Press(Key.Space);
        Game.Until("a blow", () => Lost(next) > 0, 5);
    }

    [Theory]
    [InlineData(Blade, Key.W)]
    [InlineData(Staff, Key.W)]
    [InlineData(Staff, Key.Space)]
    public void A_held_attack_starts_with_the_enemy_the_player_walks_up_to(int weapon, Key first)
    {
        ring.Wield(weapon);
        var foe = ring.Add(Shambler, 12, Angles.Heading(Data.MainCamera!.Transform.Forward));
        Game.Holding(first, () => Game.Holding(first == Key.W ? Key.Space : Key.W, () => Game.Until("the hero to get near", () => Hero.DistanceTo(foe) < FightManager.NormalSkill!.Range + 0.5f, 5)));
        Game.Holding(Key.W, () => Game.Holding(Key.Space, () =>
        {
            Keys.Feed(Key.W, false);
            Game.Until("a blow", () => Lost(foe) > 0, 3);
        }));
    }

    [Theory]
    [InlineData(Blade)]
    [InlineData(Club)]
    public void While_the_key_is_held_the_hero_follows_a_clicked_target(int weapon)
    {
        ring.Wield(weapon);
        var runner = ring.AddStranger(Stranger, 5, 180);
        runner.OnHit();
        Game.Holding(Key.Space, () =>
        {
            for (var left = 6f; left > 0; left -= FrameSeconds)
            {
                // The runner circles the hero and slowly comes closer.
                runner.LocalPosition = Hero.LocalPosition + Angles.Direction(left * 40) * (2.6f + left / 4);
                Game.Frame();
                Assert.Equal((0u, runner.Pid), (Casting, Data.AutoCheckLockUnitId));
            }
            Game.Until("a blow", () => Lost(runner) > 0, 2);
        });
    }

    [Fact]
    public void Letting_go_on_the_way_to_the_next_enemy_stops_the_hero()
    {
        var (foe, next) = (ring.Add(Shambler, 1.2f), ring.Add(Shaman, 7));
        next.StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Fight);
        Data.AutoCheckLockUnitId = foe.Pid;
        Game.HoldUntil(Key.Space, "the hero to head for the next", () => foe.IsDead && Hero.State.IsMove && Casting == 0, 20);
        Game.Play(0.1);
        var at = Hero.LocalPosition;
        Assert.Empty(ring.Watch(3));
        Assert.Equal(at, Hero.LocalPosition);
    }

    [Fact]
    public void A_pack_that_is_too_strong_is_targeted_only_when_nothing_else_is_near()
    {
        var (imp, _, bloater) = (ring.Add(Imp, 3), ring.Add(Shaman, 6), ring.Add(Shambler, 5, 180));
        Game.Play(0.1);
        Assert.Equal(bloater.Pid, Data.AutoCheckLockUnitId);
        bloater.DestroyUnit(false);
        Game.Play(0.1);
        Assert.Equal(imp.Pid, Data.AutoCheckLockUnitId);
    }

    [Theory]
    [InlineData(Blade)]
    [InlineData(Staff)]
    public void A_stranger_can_be_challenged_beside_an_enemy_that_has_not_noticed_the_hero(int weapon)
    {
        ring.Wield(weapon);
        var (sleeper, stranger) = (ring.Add(Bloater, 5.5f), ring.AddStranger(Stranger, 3, 90));
        Game.Play(0.1);
        Game.Click(stranger.LocalPosition + Vector3.UnitY);
        Game.UntilText("To fight, click again");
        Game.Click(stranger.LocalPosition + Vector3.UnitY);
        Game.Play(1);
        Game.Click(stranger.LocalPosition + Vector3.UnitY);
        Game.Press(Key.Space);
        Game.Until("a blow", () => Lost(stranger) > 0, 4);
        Assert.Equal(0, Lost(sleeper));
    }

    [Fact]
    public void A_stranger_still_hunting_the_hero_is_not_at_peace()
    {
        var stranger = ring.AddStranger(Stranger, 1.3f, 90, thinks: true);
        ZrServerScriptAuto.ConfigScriptAuto._.Attack(1, 0, Hero, stranger, Sword, 0);
        for (var second = 0; second < 7; second++)
        {
            Hero.LocalPosition = stranger.LocalPosition + Vector3.UnitX * (second % 2 == 0 ? 7 : -7);
            Game.Play(1);
            Assert.Equal((true, false, stranger.Pid), (FightManager.IsInFight, Foes.IsAtPeace(stranger), Data.AutoCheckLockUnitId));
        }
    }

    [Fact]
    public void Attack_presses_as_an_enemy_dies_spare_the_stranger_beside_it()
    {
        var (stranger, foe) = (ring.AddStranger(Stranger, 1.3f, 60), ring.Add(Shambler, 1.4f, -60));
        Game.Play(0.1);
        while (!foe.IsDead) Game.Hold(Key.Space, 0.14);
        for (var more = 0; more < 3; more++) Game.Hold(Key.Space, 0.1);
        Game.Play(1);
        Game.Press(Key.Space);
        Game.Play(1);
        Assert.Equal((0ul, 0f), (Data.AutoCheckLockUnitId, Lost(stranger)));
        Game.Press(Key.Tab);
        Game.UntilText("No enemy within reach");
        Game.Click(stranger.LocalPosition + Vector3.UnitY);
        Game.UntilText("To fight, click again");
        Game.Click(stranger.LocalPosition + Vector3.UnitY);
        Game.Press(Key.Space);
        Game.Until("a quarrel", () => Lost(stranger) > 0, 2);
    }

    [Theory]
    [InlineData(Blade, 5, 1.4f)]
    [InlineData(Blade, 8, 1.4f)]
    [InlineData(Club, 4, 1.2f)]
    [InlineData(Staff, 8, 6)]
    public void After_a_kill_the_next_press_leads_to_a_sleeping_enemy_unless_it_was_still_meant_for_the_dead_one(int weapon, float metres, float killAt)
    {
        ring.Wield(weapon);
        var (foe, next) = (ring.Add(Shambler, killAt), ring.Add(Bloater, metres, 180));
        Data.AutoCheckLockUnitId = foe.Pid;
        while (!foe.IsDead) Tap();
        for (var late = 0; late < 2; late++) Tap();
        for (var left = 2.0; left > 0; left -= FrameSeconds)
        {
            Game.Frame();
            Assert.Equal(0, Hero.LocalEulerAngles.Y, 5f);
        }
        Assert.Equal((0f, next.Pid), (Lost(next), CurrentTarget.Ring));
        Assert.True(Hero.DistanceTo(next) > metres - 1);
        Game.Press(Key.Space);
        Game.Until("a blow", () => Lost(next) > 0, 5);

        void Tap()
        {
            Game.Press(Key.Space);
            Game.Play(0.12);
        }
    }

    [Theory]
    [InlineData(Blade, 3, 2)]
    [InlineData(Blade, 8, 4)]
    [InlineData(Club, 8, 4)]
    [InlineData(Staff, 8, 4)]
    public void Steady_taps_lead_the_hero_from_one_enemy_to_the_next(int weapon, float metres, double seconds)
    {
        ring.Wield(weapon);
        var (foe, next) = (ring.Add(Shambler, 1.2f), ring.Add(Bloater, metres, 180));
        Data.AutoCheckLockUnitId = foe.Pid;
        while (!foe.IsDead) Tap();
        for (var end = Clock.Time + seconds; Lost(next) == 0 && Clock.Time < end;) Tap();
        Assert.True(Lost(next) > 0);

        void Tap()
        {
            Game.Press(Key.Space);
            Game.Play(0.14);
        }
    }

    [Theory]
    [InlineData("Escape")]
    [InlineData("a step")]
    [InlineData("a click on the ground")]
    [InlineData("an enemy attack")]
    public void A_peaceful_stranger_stays_targeted_until(string end)
    {
        var stranger = ring.AddStranger(Stranger, 3, 60);
        Game.Click(stranger.LocalPosition + Vector3.UnitY);
        Game.UntilText("To fight, click again");
        Game.Click(stranger.LocalPosition + Vector3.UnitY);
        Game.Play(1);
        Assert.Equal(stranger.Pid, Data.AutoCheckLockUnitId);
        if (end == "Escape") Game.Press(Key.Escape);
        else if (end == "a step") Game.Hold(Key.S, 0.1);
        else if (end == "a click on the ground") Game.Click(Hero.LocalPosition - Vector3.UnitX * 3);
        else ring.Add(Shambler, 3, 200).StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Fight);
        Game.Play(0.2);
        Assert.NotEqual(stranger.Pid, Data.AutoCheckLockUnitId);
        if (end == "an enemy attack")
        {
            stranger.OnHit();
            Game.UntilText("Deal with the enemy first");
        }
        Game.Hold(Key.Space, 2);
        Assert.Equal((0f, false), (Lost(stranger), PanelManager.IsPanelOpened(PanelId.MESSAGE)));
    }

    [Theory]
    [InlineData(4)]
    [InlineData(8)]
    public void Escape_drops_a_target_chosen_with_Tab_until_the_next_attack(float metres)
    {
        var foe = ring.Add(Shambler, metres);
        Game.Play(5);
        Game.Press(Key.Tab);
        Game.Until("a choice", () => CurrentTarget.Chosen == foe.Pid);
        Game.Press(Key.Escape);
        Game.Play(0.5);
        Assert.Equal((0ul, 0ul, false), (CurrentTarget.Chosen, CurrentTarget.Ring, PanelManager.IsPanelOpened(PanelId.MESSAGE)));
        Game.Press(Key.Space);
        Game.Until("a blow", () => Lost(foe) > 0, 5);
    }

    [Fact]
    public void Tab_ignores_hares_while_an_enemy_is_near()
    {
        var (hare, foe) = (ring.Add(Hare, 2, 40), ring.Add(Shambler, 4));
        Game.Play(0.5);
        for (var i = 0; i < 3; i++)
        {
            Game.Press(Key.Tab);
            Assert.Equal(foe.Pid, CurrentTarget.Ring);
        }
        Assert.False(hare.IsDead);
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(true, true)]
    [InlineData(false, false)]
    [InlineData(false, true)]
    public void Clicking_a_hat_or_a_name_selects_its_owner(bool isStranger, bool isName)
    {
        var far = isStranger ? (BaseUnit)ring.AddStranger(Stranger, 9, 20) : ring.Add(Shambler, 9, 20);
        Game.Play(1);
        if (isName) Game.Click(Driver.PlaceOf(Scenes.FindAll<Mox.GUI.HUD.TargetPosition>().Find(sign => sign.unit == far)!.Object));
        else Game.Click(far.LocalPosition + Vector3.UnitY * 1.95f);
        Game.Until("a choice", () => CurrentTarget.Chosen == far.Pid, 3);
    }

    [Fact]
    public void Holding_the_key_does_not_keep_firing_a_staff_at_nobody()
    {
        ring.Wield(Staff);
        var (from, crate) = (Hero.LocalPosition, Scenes.Find("Breakables/crate1")!.Transform.Position);
        Game.Holding(Key.Space, () =>
        {
            Assert.Single(ring.Watch(5));
            Gathering.Wild.StandAt(Game, crate - Vector3.Normalize(Data.MainCamera!.Transform.Forward with { Y = 0 }) * 4);
            Game.Holding(Key.W, () => Assert.Empty(ring.Watch(0.5)));
            Assert.Empty(ring.Watch(1));
            Gathering.Wild.StandAt(Game, from);
            var foe = ring.Add(Shambler, 6);
            foe.StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Fight);
            Game.Until("a hit", () => Lost(foe) > 0, 3);
        });
    }

    [Theory]
    [InlineData('1')]
    [InlineData('3')]
    public void A_tapped_skill_hits_an_attacker_if_the_locked_target_is_out_of_reach(char key)
    {
        var (locked, near) = (ring.Add(Bloater, 12), ring.Add(Shambler, 1.4f, 180));
        locked.OnHit();
        near.StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Fight);
        Game.Play(0.1);
        Game.Press((Key)key);
        Game.Until("a blow", () => Lost(near) > 0, 2);
    }

    [Fact]
    public void Holding_a_skill_key_aims_at_the_ground_under_the_mouse_and_releasing_it_casts_there()
    {
        var (locked, meant) = (ring.Add(Bloater, 2, -90), ring.Add(Bloater, 5, 70));
        locked.StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Fight);
        Game.Holding((Key)'2', () =>
        {
            Game.Play(0.1);
            Game.MoveMouse(OnScreen(meant.LocalPosition));
            Game.Play(0.1);
            // This also happens when a fight begins or the hero changes his weapon.
            FightManager.InitNormalSkillProjector();
            Assert.True(Shows(FightManager.Projector) && Shows(FightManager.SkillAreaProjector) && !Shows(FightManager.NormalSkillAreaProjector));
            Assert.Equal(0, JqClient.Utils.BaseUnitUtils.GetXZDistance(FightManager.Projector!.Target!.Transform.Position, meant.LocalPosition), 0.1f);
            Assert.Equal(0u, Casting);
        });
        Assert.Equal([FrostBolt], ring.Watch(1));
        Assert.Equal((false, true), (Lost(locked) > 0, Lost(meant) > 0));
        Assert.True(!Shows(FightManager.Projector) && !Shows(FightManager.SkillAreaProjector) && Shows(FightManager.NormalSkillAreaProjector));

        // The skill cools down; after that, a press without aiming goes for the locked enemy.
        Game.Press((Key)'2');
        Assert.Empty(ring.Watch(4));
        Game.Click("Hud/Skill2");
        Game.Play(1);
        Assert.True(Lost(locked) > 0);
    }

    [Theory]
    [InlineData(50, true)]
    [InlineData(200, false)]
    public void Dragging_a_skill_button_aims_it_and_dragging_too_far_cancels_it(float pull, bool casts)
    {
        var button = Game.Reach("Hud/Skill1");
        Game.Grab(button);
        Game.MoveMouse(button - new Vector2(pull, 0));
        Game.Play(0.2);
        Assert.True(Shows(FightManager.Projector));
        var tint = ((ProjectorFlow)FightManager.Projector!.bindScript!).renderMaterial!.GetColor("_TintColor");
        Assert.Equal(casts, tint != Color.Red);
        Game.Drop();
        Assert.Equal(casts ? [FlameFan] : [], ring.Watch(0.3));
        if (casts) Assert.Equal(0, Angles.Turn(Hero.LocalEulerAngles.Y, ScreenJoystick.Heading(-Vector2.UnitX, Data.cameraManager!.cameraHorizonAngle)), 2f);
        Assert.Equal(0u, FightManager.CurrentSkillCircle);
        Assert.NotEqual(Color.Red, ((ProjectorFlow)FightManager.NormalSkillAreaProjector!.bindScript!).renderMaterial!.GetColor("_TintColor"));
    }

    [Theory]
    [InlineData('1', FlameFan)]
    [InlineData('3', Kick)]
    public void Using_a_skill_during_Auto_does_not_end_it(char key, uint skill)
    {
        ring.Add(Shaman, 1.4f);
        Game.Press(Key.T);
        Game.Until("a swing", () => Hero.State.InSkill());
        Game.Press((Key)key);
        Assert.Contains(skill, ring.Watch(1.5));
        Assert.True(Data.IsInAuto);
        Assert.Contains(Sword, ring.Watch(2));
    }

    [Fact]
    public void Walking_while_aiming_ends_Auto_and_keeps_the_hero_walking()
    {
        ring.Add(Bloater, 5);
        Game.Press(Key.T);
        Game.Until("Auto", () => Data.IsInAuto);
        Game.Holding((Key)'2', () =>
        {
            Game.Play(0.3);
            Keys.Feed(Key.S, true);
            Game.Play(0.3);
        });
        Assert.Contains(FrostBolt, ring.Watch(1.5));
        var at = Hero.LocalPosition;
        Game.Play(0.5);
        Assert.Equal((false, true), (Data.IsInAuto, Hero.LocalPosition.Z < at.Z - 0.5f));
        Keys.Feed(Key.S, false);
    }

    [Theory]
    [InlineData('1')]
    [InlineData('3')]
    public void Auto_goes_on_when_the_enemy_gets_away_before_a_queued_skill_starts(char key)
    {
        var foe = ring.Add(Shaman, 1.4f);
        Game.Press(Key.T);
        Game.Until("a swing", () => Hero.State.InSkill());
        Hero.StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Stiff);
        Game.Press((Key)key);
        Game.Press((Key)key);
        Game.Play(0.2);
        foe.LocalPosition = foe.ServerSyncPosition = Hero.LocalPosition + Vector3.UnitZ * 6.5f;
        Hero.StateMachine.RemoveState(UnitStateConfig.TwoDimRow.StiffS);
        Game.Play(1);
        Assert.True(Data.IsInAuto);
    }

    [Theory]
    [InlineData('1', FlameFan)]
    [InlineData('2', FrostBolt)]
    [InlineData('3', Kick)]
    public void A_skill_tapped_while_the_hero_staggers_is_cast_afterwards(char key, uint skill)
    {
        ring.Add(Shaman, 1.4f);
        Hero.StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Stiff);
        Game.Press((Key)key);
        Assert.Empty(ring.Watch(0.4));
        Hero.StateMachine.RemoveState(UnitStateConfig.TwoDimRow.StiffS);
        Assert.Equal([skill], ring.Watch(1.5));
    }

    /// <summary>Custom tables may say anything about a state that only servers apply.</summary>
    [Fact]
    public void An_enemy_that_lost_a_blow_to_a_stagger_strikes_again()
    {
        UnitStateConfig.GetConfig((uint)UnitStateConfig.TwoDimRow.MianYinS)!.Skill = 0;
        var foe = ring.Add(Shambler, 1.2f, thinks: true);
        ZrServerScriptBase.ServerScriptMgr.DoAction($"Skill_Skill__HurtAction_cs__{Kick}", Hero, foe, Kick);
        Assert.True(foe.StateMachine.HasState(UnitStateConfig.TwoDimRow.StiffS) && foe.StateMachine.HasLostBlow);
        Game.Until("his next blow", () => Lost(Hero) > 0 && !foe.StateMachine.HasLostBlow, 10);
    }

    [Theory]
    [InlineData('1', FlameFan)]
    [InlineData('2', FrostBolt)]
    public void A_delayed_skill_aims_at_where_the_enemy_is_by_then(char key, uint skill)
    {
        var foe = ring.Add(Shaman, 4.5f);
        Game.Until("the ring", () => Data.AutoCheckLockUnitId == foe.Pid);
        Hero.StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Stiff);
        Game.Press((Key)key);
        Game.Play(0.2);
        // A blow has pushed the hero, and the foe has gone round him.
        Hero.LocalPosition += Vector3.UnitX * 0.8f;
        foe.LocalPosition = foe.ServerSyncPosition = Hero.LocalPosition - Vector3.UnitZ * 3;
        Hero.StateMachine.RemoveState(UnitStateConfig.TwoDimRow.StiffS);
        Assert.Equal([skill], ring.Watch(1.5));
        Assert.True(Lost(foe) > 0);
    }

    [Theory]
    [InlineData('1', FlameFan, 3)]
    [InlineData('2', FrostBolt, 8)]
    public void A_skill_aimed_while_the_hero_staggers_hits_its_spot_afterwards(char key, uint skill, float metres)
    {
        ring.Add(Shaman, 1.4f);
        var meant = ring.Add(Bloater, metres, 90);
        Hero.StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Stiff);
        Game.Holding((Key)key, () =>
        {
            Game.Play(0.1);
            Game.MoveMouse(OnScreen(meant.LocalPosition));
            Game.Play(0.1);
        });
        Game.Play(0.2);
        Hero.StateMachine.RemoveState(UnitStateConfig.TwoDimRow.StiffS);
        Assert.Equal([skill], ring.Watch(1.5));
        Assert.Equal(90, Hero.LocalEulerAngles.Y, 1f);
        Assert.True(Lost(meant) > 0);
    }

    [Fact]
    public void After_being_knocked_back_the_hero_steps_up_before_casting_at_the_aimed_spot()
    {
        var meant = ring.Add(Bloater, 8, 90);
        Hero.StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Stiff);
        Game.Holding((Key)'2', () =>
        {
            Game.Play(0.1);
            Game.MoveMouse(OnScreen(meant.LocalPosition));
            Game.Play(0.1);
        });
        Hero.LocalPosition = Hero.ServerSyncPosition = Hero.LocalPosition - Vector3.UnitX * 2.5f;
        Hero.StateMachine.RemoveState(UnitStateConfig.TwoDimRow.StiffS);
        Game.Until("the shot", () => Casting == FrostBolt);
        Assert.InRange(Vector3.Distance(Hero.LocalPosition, meant.LocalPosition), 8, 9.2f);
        Game.Until("its hit", () => Lost(meant) > 0, 1.5);
    }

    [Fact]
    public void Pressing_another_skill_replaces_the_one_being_aimed()
    {
        ring.Add(Shaman, 1.4f);
        Game.Holding((Key)'1', () =>
        {
            Game.Play(0.3);
            Game.Press((Key)'2');
            Assert.Equal([FrostBolt], ring.Watch(1));
        });
        Assert.Empty(ring.Watch(1));
    }

    [Fact]
    public void A_refused_skill_does_not_cancel_the_aim_of_another()
    {
        Game.Holding((Key)'1', () =>
        {
            Game.Play(0.3);
            Game.Press((Key)'2');
            Game.UntilText("No enemy within reach");
            Game.Play(0.3);
            Assert.True(Shows(FightManager.Projector));
        });
        Assert.Equal([FlameFan], ring.Watch(0.5));
    }

    [Theory]
    [InlineData('1', FlameFan, 7)]
    [InlineData('1', FlameFan, 3)]
    [InlineData('2', FrostBolt, 3)]
    public void A_held_skill_goes_where_its_marker_lies_even_if_a_hare_is_targeted(char key, uint skill, float metres)
    {
        var hare = ring.Add(Hare, metres, 90);
        Game.Until("the ring", () => Data.AutoCheckLockUnitId == hare.Pid);
        Game.Holding((Key)key, () =>
        {
            Game.Play(0.1);
            Game.MoveMouse(OnScreen(Hero.LocalPosition + Vector3.UnitZ * 4));
            Game.Play(0.1);
        });
        Assert.Equal([skill], ring.Watch(0.5));
        Assert.Equal(0, Angles.Turn(0, Hero.LocalEulerAngles.Y), 1f);
    }

    [Theory]
    [InlineData('1', 4, Bloater)]
    [InlineData('2', 7, Bloater)]
    [InlineData('1', 3, Hare)]
    [InlineData('2', 3, Hare)]
    public void A_skills_marker_stays_on_the_target_until_the_player_moves_it(char key, float metres, uint kind)
    {
        var target = ring.Add(kind, metres, 100);
        Game.Until("the ring", () => Data.AutoCheckLockUnitId == target.Pid);
        Game.Hold((Key)key, 0.8);
        Game.Until("a blow", () => Lost(target) > 0, 2);
    }

    [Fact]
    public void With_nobody_near_a_held_skill_goes_to_where_the_mouse_already_points()
    {
        Game.MoveMouse(OnScreen(Hero.LocalPosition + Vector3.UnitX * 4));
        Game.Play(1);
        Game.Hold((Key)'1', 0.8);
        Assert.Equal([FlameFan], ring.Watch(0.5));
        Assert.Equal(90, Hero.LocalEulerAngles.Y, 2f);
    }

    [Fact]
    public void A_held_skill_goes_for_an_enemy_that_comes_into_reach_meanwhile()
    {
        Game.MoveMouse(OnScreen(Hero.LocalPosition + Vector3.UnitX * 4));
        Game.Holding((Key)'1', () =>
        {
            Game.Play(0.8);
            var foe = ring.Add(Bloater, 3, -90);
            Game.Play(0.1);
            Keys.Feed((Key)'1', false);
            Game.Until("a blow", () => Lost(foe) > 0, 2);
        });
    }

    [Fact]
    public void Opening_a_window_cancels_aiming()
    {
        ring.Add(Bloater, 5, 70);
        Game.Holding((Key)'2', () =>
        {
            Game.Play(0.2);
            Game.Press(Key.I);
            Game.Until("the bag", () => WindowCover.Shows);
            Game.Play(0.2);
            Assert.False(Shows(FightManager.Projector));
        });
        Assert.Empty(ring.Watch(1));
    }

    [Fact]
    public void A_skill_interrupts_a_held_attack_and_is_not_interrupted_by_it()
    {
        var victim = ring.Add(Shaman, 1.4f);
        Game.Holding(Key.Space, () =>
        {
            Game.Until("the first hit", () => Lost(victim) > 0);
            Game.Press((Key)'3');
            Assert.Equal([Kick], ring.Watch(0.5));
            Assert.Contains(Sword, ring.Watch(0.5));
        });
    }

    [Theory]
    [InlineData('3', false)]
    [InlineData('1', false)]
    [InlineData(' ', true)]
    public void Aiming_a_skill_survives_the_end_of_the_previous_action(char before, bool isHeld)
    {
        var (near, meant) = (ring.Add(Shaman, 1.4f), ring.Add(Bloater, 5, 70));
        Game.Press((Key)before);
        if (isHeld) Keys.Feed((Key)before, true);
        Game.Play(0.2);
        Game.Holding((Key)'2', () =>
        {
            Game.Play(0.1);
            Game.MoveMouse(OnScreen(meant.LocalPosition));
            Game.Play(2);
            Assert.True(Shows(FightManager.Projector));
        });
        Assert.Contains(FrostBolt, ring.Watch(1));
        Keys.Feed((Key)before, false);
        Assert.Equal((true, true), (Lost(meant) > 0, Lost(near) > 0));
    }

    [Fact]
    public void The_hero_steps_closer_to_kick_an_enemy_already_in_sword_range()
    {
        var victim = ring.Add(Shambler, 2.8f);
        (Data.AutoCheckLockUnitId, Data.CanCheckLockUnit) = (victim.Pid, false);
        Game.Press((Key)'3');
        Assert.Equal([Kick], ring.Watch(1.5));
        Assert.True(Lost(victim) > 0);
    }

    [Fact]
    public void Kicking_with_nobody_in_reach_says_so_and_costs_nothing()
    {
        Game.Press((Key)'3');
        Game.UntilText("No enemy within reach");
        Assert.False(Data.IsSkillInCd(Kick));
    }

    [Theory]
    [InlineData('1', FlameFan, 4.5f, 7)]
    [InlineData('3', Kick, 2.4f, 5)]
    public void A_tapped_skill_that_would_fall_short_costs_nothing(char key, uint skill, float near, float far)
    {
        var victim = ring.Add(Shambler, far);
        (Data.AutoCheckLockUnitId, Data.CanCheckLockUnit) = (victim.Pid, false);
        Game.Press((Key)key);
        Game.UntilText("Out of reach: Sentry");
        Assert.False(Data.IsSkillInCd(skill));

        victim.LocalPosition = Hero.LocalPosition + Vector3.UnitZ * near;
        Data.AutoCheckLockUnitId = victim.Pid;
        Game.Press((Key)key);
        Assert.Equal([skill], ring.Watch(1.5));
    }

    [Theory]
    [InlineData("leaves")]
    [InlineData("dies")]
    [InlineData("loses the connection")]
    public void No_cast_or_aim_survives_when_the_hero(string way)
    {
        var victim = ring.Add(Shaman, 1.4f);
        Game.Holding(Key.Space, () =>
        {
            Game.Until("a queued swing", () => Hero.State.CacheActionState != 0);
            Keys.Feed((Key)'1', true);
            Game.Until("an aim", () => Shows(FightManager.Projector));
            if (way == "dies") ZrServerScriptAuto.ConfigScriptAuto._.Attack(1, 1000, victim, Hero, Bite, 0);
            else if (way == "leaves") Game.TravelTo(RaidConfig.Home);
            else Game.LogInAgain();
            // Once he is in a place again, the hero strikes as long as Space is held.
            if (way == "dies") Game.Play(0.1);
            else Game.Until("a new swing", () => Hero.State.InSkill());
            Keys.Feed((Key)'1', false);
        });
        if (way != "dies") Game.Until("the end of the swing", () => !Hero.State.InSkill());
        Assert.Empty(ring.Watch(1));
        Assert.Equal((0u, 0u, 0ul), (FightManager.CurrentSkillCircle, Hero.State.CacheActionState, Data.AutoFollowingUnitId));
        Assert.False(Hero.State.OpenNormalAttack || FightManager.IsInEmptyCastSkill || Shows(FightManager.Projector));
        Assert.False(Hero.StateMachine.HasState(UnitStateConfig.TwoDimRow.CastSkill));
        if (way == "dies") return;
        Game.Until("the hero to be free", () => Hero.State.CanMove(false));
        Game.Press(Key.Space);
        Assert.Equal([Sword], ring.Watch(3));
    }
}
