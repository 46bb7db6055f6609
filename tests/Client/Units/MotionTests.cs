using Nerrin.Play;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Units;

/// <summary>Nobody jumps or skates. Every play watches out for that, too.</summary>
public sealed class MotionTests : PlayedTests
{
    const uint Rummage = 5803;

    /// <summary>What the watch has noticed by the time the condition holds.</summary>
    string? Watch(Func<bool> isOver, Key? held = null, double seconds = Patience)
    {
        var watch = new MotionWatch();
        if (held is { } key) game.HoldUntil(key, "the end", IsOver, seconds);
        else game.Until("the end", IsOver, seconds);
        return watch.Found;

        bool IsOver()
        {
            watch.Look();
            return watch.Found != null || isOver();
        }
    }

    static Func<bool> After(double seconds)
    {
        var end = Clock.Time + seconds;
        return () => Clock.Time >= end;
    }

    [Fact]
    public void A_play_notices_a_jump_and_a_hero_who_glides_without_a_step()
    {
        game.WalkIn();
        Assert.Null(Watch(After(2), Key.D));

        // A crate is searched with the whole body, legs and all.
        Hero.AnimationControl.Play(Rummage, controlSpeed: false, 0.1f, noCrossFade: false, isAttackTarget: false);
        Assert.Contains("skated", Watch(After(2), Key.A));

        Hero.AnimationControl.FadeOut(Rummage, 0.1f, timeOver: false);
        game.Play(1);
        var frame = 0;
        Assert.Contains("jumped 0.40 m", Watch(() =>
        {
            if (++frame == 5) Hero.LocalPosition += Vector3.UnitX * 0.4f;
            return frame > 10;
        }));
    }

    [Fact]
    public void Someone_who_strikes_before_he_has_landed_is_seen_falling()
    {
        game.WalkIn();
        Hero.Move(new(Hero.Pid) { Type = JqClient.Move.BaseSkillMoveData.Arc, EndPos = Hero.LocalPosition + Vector3.UnitX, HitHeight = 1, AllTime = 1 }, true);
        game.Play(0.5);
        Assert.InRange(Hero.LocalPosition.Y, 0.9f, 1);
        var height = Hero.ModelBox!.Transform.Position.Y;
        var isOver = After(0.5);
        Assert.Null(Watch(() =>
        {
            if (Hero.Motor.MoveData != null) Mox.Engine.FightManager.DoActionState(Hero.Pid, Hero.userHeroData!.BareHandedSkill, default, Hero.LocalPosition, false, 0, true);
            return isOver();
        }));
        Assert.Equal((0, 0), (Hero.LocalPosition.Y, Hero.ModelBox.Transform.Position.Y));
        Assert.True(height > 0.9f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Two_who_stand_inside_each_other_are_eased_apart_when_one_of_them_walks(bool isHero)
    {
        game.WalkIn();
        var bert = Mox.Engine.GameMgr.Instance.NpcMgr.FindMgr[101u]!.Single();
        game.Until("Old Bert", () => bert.CanUseRes);
        // The watch overlooks the first step after an arrival.
        Step();
        game.Play(0.2);

        Hero.LocalPosition = bert.LocalPosition + Data.MainCamera!.Transform.Right * 0.1f;
        game.Frame();
        if (!isHero) Step();
        Assert.Null(Watch(After(0.5), isHero ? Key.D : null));
        Assert.True(Vector3.Distance(Hero.LocalPosition, bert.LocalPosition) >= Hero.BodyRadius + bert.BodyRadius - 0.01f);

        void Step()
        {
            if (isHero) game.Hold(Key.S, 0.2);
            else bert.UpdateMoveData(true, bert.LocalPosition.X - 1, bert.LocalPosition.Z, 0);
        }
    }
}
