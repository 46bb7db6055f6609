using Jq.ConfigGen;
using JqClient.Actions;
using Mox.Actions;
using Mox.Engine;
using Mox.GUI;
using static Mox.Utils.GuiUtils;
using static Nerrin.Client.Tests.Combat.Ring;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Combat;

/// <summary>How units cast, including casts that no row of the shipped world uses.</summary>
public sealed class CastTests : IDisposable
{
    readonly Ring ring = new();
    PlayedGame Game => ring.Game;
    public void Dispose() => ring.Dispose();

    static CastActionStateData Cast(BaseUnit unit, float seconds, bool hidesUi = false)
    {
        var cast = new CastActionStateData(unit.Pid) { ActionTime = seconds };
        cast.StateData.IsHideUi = cast.StateData.IsTouchCast = hidesUi;
        return cast;
    }

    static BeAttackData Hurt(float seconds) => new() { ActionTime = seconds, NoControlTime = seconds };

    [Fact]
    public void The_interface_comes_back_however_a_cast_ends()
    {
        var other = ring.Add(Shambler, 3);
        (BaseUnit Caster, float Seconds, Action End)[] ways =
        [
            (Hero, 0.01f, () => { }),
            (Hero, 0.3f, () => Game.Play(0.4)),
            (Hero, 5, () => Hero.CancelAndBroadCastActionState(true, false)),
            (other, 5, () => other.CastHurtState(Hurt(0.2f))),
            (other, 5, () => other.DestroyUnit(false)),
        ];
        foreach (var (caster, seconds, end) in ways)
        {
            caster.CastActionState(Cast(caster, seconds, hidesUi: true), false);
            Assert.Equal(seconds > 0.1f, GuiMgr.Instance.UIVisibaleMode != UIVisibleMode.ALL);
            end();
            Assert.Equal((UIVisibleMode.ALL, Jq.Game.TouchCastType.None), (GuiMgr.Instance.UIVisibaleMode, Data.touchCast));
        }
    }

    [Theory]
    [InlineData('2', true)]
    [InlineData('3', false)]
    public void The_hero_turns_gradually_for_a_frost_bolt_but_at_once_for_a_kick(char key, bool isGradual)
    {
        var victim = ring.Add(Shaman, 2, 170);
        Game.Press((Key)key);
        Game.Until("a cast", () => Casting != 0, 1);
        Assert.Equal(isGradual, Hero.LocalEulerAngles.Y < 100);
        Game.Until("a hit", () => Lost(victim) > 0, 1);
        Assert.InRange(Hero.LocalEulerAngles.Y, 160, 171);
    }

    [Fact]
    public void A_cast_replaces_a_stagger_and_clears_the_queued_skill()
    {
        Hero.CastHurtState(Hurt(0.2f));
        Hero.CastActionState(Cast(Hero, 1), false);
        Game.Play(0.5);
        Assert.True(Hero.State.InSkill());

        (Hero.State.CacheActionState, Hero.State.CacheActionStateTriggerIndex) = (Cleave, 20);
        Hero.CastActionState(Cast(Hero, 1), false);
        Assert.DoesNotContain(Cleave, ring.Watch(1.2));
    }

    [Fact]
    public void Cancelling_spares_the_casts_it_is_told_to_spare()
    {
        var cast = Cast(Hero, 1);
        (cast.serverPushSkill, cast.StateData.NoBreakTime) = (true, 1);
        Hero.CastActionState(cast, false);
        Hero.CancelActionState(1, false, false, false);
        Hero.CancelAndBroadCastActionState(false, false);
        Assert.Same(cast, Hero.State.ActionStateData);
        Hero.CancelActionState(2, false, false, false);
        Assert.Null(Hero.State.ActionStateData);
    }

    [Fact]
    public void A_whirl_of_the_club_leads_on_to_a_second_blow_unless_the_hero_walks_off()
    {
        const uint Pound = 51940030;
        ring.Wield(Club);
        var victim = ring.Add(Bloater, 1.2f);
        Game.Press(Key.Space);
        Assert.Equal([Whirl, Pound], ring.Watch(2.5));
        Assert.Equal(victim.ClientData.Hp, ring.ServerHp(victim));
        Game.Press(Key.Space);
        Game.Play(0.3);
        Game.Holding(Key.S, () => Assert.DoesNotContain(Pound, ring.Watch(2)));
    }

    [Fact]
    public void Pressing_a_skills_key_again_continues_its_series()
    {
        var kick = SkillConfig.GetConfig(Kick)!;
        (kick.TriggerSkillId, kick.TriggerKey, kick.TriggerStartFrame, kick.TriggerEndFrame, kick.CompleteTrigger) = ([Cleave], ["3"], [3], [12], [1]);
        ring.Add(Bloater, 1.2f);
        Game.Press((Key)'3');
        Game.Until("a kick", () => Casting == Kick, 1);
        Game.Play(0.2);
        Game.Press((Key)'3');
        Game.Until("the next of its series", () => Casting == Cleave, 1);
    }

    [Fact]
    public void An_aimed_skill_does_not_continue_another_skills_series()
    {
        var kick = SkillConfig.GetConfig(Kick)!;
        (kick.TriggerSkillId, kick.TriggerKey, kick.TriggerStartFrame, kick.TriggerEndFrame, kick.CompleteTrigger) = ([Cleave], ["0"], [3], [12], [1]);
        ring.Add(Bloater, 1.2f);
        Game.Press((Key)'3');
        Game.Until("a kick", () => Casting == Kick, 1);
        Game.Play(0.2);
        FightManager.PressSkill(Kick, 0, null);
        Assert.DoesNotContain(Cleave, ring.Watch(1.5));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Some_skills_strike_where_the_stick_points_rather_than_at_the_enemy(bool followsStick)
    {
        var kick = SkillConfig.GetConfig(Kick)!;
        kick.ChangeDir = kick.KeyChangeDir = followsStick;
        ring.Add(Bloater, 1.4f);
        Game.Hold(Key.D, 0.1);
        var way = Angles.Heading(Hero.State.KeyDownDirection);
        Game.Press((Key)'3');
        Game.Until("a kick", () => Casting == Kick, 1);
        Assert.Equal(followsStick, MathF.Abs(Angles.Turn(way, Hero.LocalEulerAngles.Y)) < 5);
    }

    [Fact]
    public void A_buffs_actions_play_in_order()
    {
        const uint Gulp = 601, Entrance = 2801;
        BuffConfig.GetConfig(Gulp)!.BuffAction = [Entrance, ActionTypes.Idle, Entrance];
        var seconds = 2 * Hero.AnimationControl.GetAnimationTime(Entrance) + 1;
        FightManager.PlayBuffAction(Hero.Pid, seconds, Gulp, SkillConfig.BuffActionState);
        Assert.Equal([Entrance, ActionTypes.Idle, Entrance], Played(seconds + 0.5));
    }

    [Fact]
    public void A_skill_plays_only_one_of_its_actions_even_if_its_row_has_several_times()
    {
        uint[] punches = [3012, 3013];
        var kick = SkillConfig.GetConfig(Kick)!;
        (kick.ActionId, kick.ActionListTime, kick.ActionTime) = (punches, [0.3f, 0.3f, 0.3f], 0.9f);
        Hero.PlayNextActionState(Kick, Hero.Pid, 0, clientPlay: true);
        Assert.Single(Played(1));
    }

    /// <summary>The actions that the hero's casts play in that time.</summary>
    List<uint> Played(double seconds)
    {
        List<uint> played = [];
        for (var left = seconds; left > 0; left -= FrameSeconds)
        {
            if (Hero.State.ActionStateData is { NowActionId: var now } && (played.Count == 0 || played[^1] != now)) played.Add(now);
            Game.Frame();
        }
        return played;
    }

    [Fact]
    public void Zero_length_casts_that_chain_take_one_frame_each()
    {
        var row = SkillConfig.GetConfig(Backhand)!;
        var (next, time) = (row.NextSkillId, row.ActionTime);
        (row.NextSkillId, row.ActionTime) = ([Backhand], 0);
        try
        {
            Hero.PlayNextActionState(Backhand, Hero.Pid, 0, clientPlay: true);
            Assert.InRange(ring.Watch(1).Length, 15, 50);
        }
        finally { (row.NextSkillId, row.ActionTime) = (next, time); }
    }

    [Fact]
    public void A_hit_pause_lengthens_a_swing_which_then_regains_its_speed()
    {
        FightManager.DoActionState(Hero.Pid, Cleave, default, default, false, 0, true);
        var pace = Hero.State.PauseAnimationSpeed;
        Game.Play(0.2);
        Hero.AddSkillPause(0.2f, 0, true);
        Game.Play(0.1);
        Assert.Equal(0, Hero.State.PauseAnimationSpeed);
        Game.Play(SkillConfig.GetConfig(Cleave)!.Cooldown - 0.2);
        Assert.Equal((Cleave, pace), (Casting, Hero.State.PauseAnimationSpeed));
        Game.Play(0.2);
        Assert.Equal(ActionStates.None, Hero.State.ActionStateId);
    }

    [Theory]
    [InlineData(9u, 0f, 1, false)]
    [InlineData(10u, 0f, 1, true)]
    [InlineData(21u, 0f, 1, false)]
    [InlineData(35u, 0.5f, 1, true)]
    [InlineData(36u, 0.5f, 1, false)]
    [InlineData(15u, 0f, 2, false)]
    public void A_combo_window_is_open_only_within_its_frames(uint frame, float pause, int starts, bool isOpen)
    {
        var cast = Cast(Hero, 2);
        (cast.StateData.TriggerStartFrame, cast.StateData.TriggerEndFrame) = (starts == 1 ? [10] : [10, 10], [20]);
        Hero.CastActionState(cast, false);
        (Hero.State.TriggerIndex, Hero.State.PauseAnimationNormalTime) = (frame, pause);
        Assert.Equal(isOpen, FightManager.checkSkillTrigger(Hero.State, 0));
        Assert.False(FightManager.checkSkillTrigger(Hero.State, 1));
    }
}
