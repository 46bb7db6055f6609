/*
 * Plays a real hero in a Ring and checks his animation while he wields, strikes, sneaks and
 * changes weapons. xUnit makes a new instance for each test, so each gets its own ring, which
 * Dispose ends. The tests press keys through ring.Game, let frames pass, then read the client's
 * own animation slots, effects and bones through Hero.
 */
using JqClient.Actions;
using static Nerrin.Client.Tests.Combat.Ring;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Combat;

/// <summary>How the hero carries and swings what he holds.</summary>
public sealed class WeaponTests : IDisposable
{
    const int Sword = 2501, Axe = 2701, Torch = 2531;
    const uint FirstStroke = 3000;

    readonly Ring ring = new();
    public void Dispose() => ring.Dispose();

    /// <summary>
    /// A clip counts only when it has almost full weight. While it fades in or out at 0.9 or less
    /// this is false, so a wait for !Plays ends when the fading starts to show, not when the clip
    /// is gone.
    /// </summary>
    static bool Plays(string clip) => Hero.ModelSlot!.action![clip] is { Enabled: true, Weight: > 0.9f };

    [Fact]
    public void Each_weapon_has_its_own_swing_and_trail()
    {
        // Torch and sword share the clip "attack", so only the trail tells those two apart.
        foreach (var (weapon, clip, trail) in ((int, string, uint)[])[(Axe, "hew", 53740048), (Torch, "attack", 53740049), (Sword, "attack", 53740040)])
        {
            ring.Wield(weapon);
            ring.Game.Play(0.5);
            ring.Game.Press(Key.Space);
            var actions = Hero.AnimationControl.MainAnimation!;
            Assert.Equal(clip, actions.GetAnimationData(FirstStroke)!.OriginalAniName);
            ring.Game.Until($"{clip} of {weapon} and its trail", () => actions.CheckIsPlay(FirstStroke) && Hero.EffectList.Exists(effect => effect.TemplateId == trail), 0.5);
            ring.Game.Play(1.5);
        }
    }

    [Fact]
    public void A_club_rests_on_the_heros_shoulder_until_he_sneaks_or_puts_it_away()
    {
        Assert.False(Plays("shoulder"));
        ring.Wield(Club);
        ring.Game.Until("the club on his shoulder", () => Plays("shoulder"), 0.5);
        ring.Game.Press(Key.C);
        ring.Game.Until("the club to come down", () => !Plays("shoulder"), 1);
        ring.Game.Press(Key.C);
        ring.Game.Until("the club to go back up", () => Plays("shoulder"), 1);
        ring.Wield(0);
        ring.Game.Until("free hands", () => !Plays("shoulder"), 0.5);
    }

    [Fact]
    public void The_hero_moves_smoothly_from_a_blow_into_his_guard_and_into_a_crouch()
    {
        ring.Wield(0);
        ring.Add(Bloater, 1.5f);
        ring.Game.Press(Key.Space);
        ring.Game.Until("a punch", () => Casting != 0, 1);
        ring.Game.Until("its end", () => Casting == 0, 1);
        MovesSmoothly();

        ring.Game.Press((Key)'2');
        ring.Game.Until("the throw", () => Plays("throw"), 1);
        ring.Game.Press(Key.C);
        MovesSmoothly();

        ring.Game.Press(Key.C);
        ring.Game.Play(0.5);
        ring.Game.Press(Key.C);
        // This is what a change of weapons does.
        Hero.userHeroData!.UpdateActionEquipId();
        // The crouch has to survive the change of weapons: the hips may not jump, and the action
        // group must still be Sneak afterwards.
        MovesSmoothly();
        Assert.Equal(ActionGroups.Sneak, Hero.State.ActionGroupId);

        void MovesSmoothly()
        {
            const float Fastest = 3;
            var hips = Hero.ModelSlot!.downBody!;
            for (var end = Clock.Time + 0.8; Clock.Time < end;)
            {
                var before = hips.Position;
                ring.Game.Frame();
                // The limit is a speed turned into a distance per frame: with frames of 0.02
                // seconds, the hips may move at most 0.06. A pose that snaps instead of blending
                // exceeds it in a single frame.
                Assert.InRange(Vector3.Distance(before, hips.Position), 0, Fastest * FrameSeconds);
            }
        }
    }

    [Fact]
    public void Nothing_the_hero_carries_hides_him_like_a_wall()
    {
        // Inactive parts are included, so one that is switched on only later is checked as well.
        var carried = new[] { Hero.weaponObj!, Hero.bagObj! }.SelectMany(thing => thing.GetComponentsInChildren<MeshRenderer>(includeInactive: true));
        Assert.Empty(carried.Where(part => !part.HidesAll).Select(part => part.Object.Path));
    }
}
