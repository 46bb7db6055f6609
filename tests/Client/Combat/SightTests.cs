/*
 * Checks what the player sees when units fall into the sinkhole, when a shaman is targeted or
 * dies, when the hero is hurt or dead, and when graphics are low. The constructor destroys the
 * other units, so that effects and locks belong to those a test adds. Tests start an event by key,
 * cast, push message or server call, then wait for each visible stage in the order in which it
 * happens. Values needed for comparison, such as the rim position or the blur spread, are taken
 * before the event changes them.
 */
extern alias server;

using Jq.ConfigGen;
using JqClient.Engine;
using Mox.Network;
using Mox.Effect;
using Mox.Engine;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.Combat.Ring;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Combat;

/// <summary>How the hollow's creatures and its sinkhole change a unit's look and the picture.</summary>
public sealed class SightTests : IDisposable
{
    const uint Soul = 53765403;

    readonly Ring ring = new();
    PlayedGame Game => ring.Game;
    public void Dispose() => ring.Dispose();

    public SightTests()
    {
        foreach (var other in Data.playerUnits.GetUnits().Where(unit => unit != Hero).ToArray()) other.DestroyUnit(false);
    }

    static Vector3 Hole => Scenes.Find("Sinkhole")!.Transform.Position;
    static T OnCamera<T>() where T : Component => Data.MainCamera!.GetComponent<T>()!;
    static void StandAt(Vector3 place) => Hero.LocalPosition = Hero.ServerSyncPosition = place;

    [Fact]
    public void An_enemy_kicked_into_the_sinkhole_leaves_ghosts_and_fades_back_in()
    {
        // The hero stands 5.4 m from the hole's centre and the foe 1.2 m nearer, at 4.2 m, so the
        // kick drives it towards the hole.
        StandAt(Hole + new Vector3(5.4f, 0, 0));
        var foe = ring.Add(Shambler, 1.2f, -90);
        var (rim, body) = (foe.LocalPosition, foe.ModelSlot!.rendererList[0]);
        Game.Until("the lock", () => Data.AutoCheckLockUnitId == foe.Pid);
        Game.Press((Key)'3');
        Game.Until("the fall", () => foe.PlayerObj.LocalScale.X < 0.1f);
        Assert.True(Vector3.Distance(foe.LocalPosition, Hole) < 2 && !foe.CanBeLocked);
        // The list of ghosts is kept, so that the end of the test can check that these very
        // objects are gone.
        var ghosts = Assert.Single(ModleMotionBlur.Instance.effectList).clones;
        Assert.InRange(ghosts.Count, 3, 4);

        // Catches the fade halfway: by now the foe must be back at the rim in full size and
        // lockable, though still partly transparent.
        Game.Until("a faint shape", () => body.SharedMaterials[0].Color.A is > 0.2f and < 0.8f);
        Assert.Equal((rim, Vector3.One, true), (foe.LocalPosition, foe.PlayerObj.LocalScale, foe.CanBeLocked));
        Game.Until("his own look", () => !foe.EffectSwitchAlplaShader);
        Assert.Equal((1, true), (body.SharedMaterials[0].Color.A, body.CastsShadow));
        Assert.DoesNotContain(ghosts, ghost => ghost.Alive());
        // The client's health must agree with the server's after the fall.
        Assert.Equal(foe.ClientData.Hp, ring.ServerHp(foe));
    }

    [Fact]
    public void An_enemy_kicked_at_the_rim_falls_in()
    {
        // The second number is the foe's distance from the hole's centre, as the hero stands 1.2 m
        // further out on the same line and looks inwards.
        foreach (var (degrees, metres) in ((float, float)[])[(0, 3.9f), (72, 4.5f), (144, 3.9f), (216, 4.5f)])
        {
            StandAt(Hole + Angles.Direction(degrees) * (metres + 1.2f));
            var foe = ring.Add(Shambler, 1.2f, degrees + 180);
            Game.Until("the lock", () => Data.AutoCheckLockUnitId == foe.Pid);
            // The kick is used once per direction, so its cooldown has to be cleared for the next
            // one.
            Data.ClearAllSkillCd();
            // A foe whose blow an earlier stagger has stopped falls like the others.
            if (metres > 4) foe.StateMachine.HasLostBlow = true;
            Game.Press((Key)'3');
            Game.Until($"the fall at {degrees} degrees", () => foe.PlayerObj.LocalScale.X < 0.5f, 2);
            // The fallen foe is removed before the next is added, so the lock can't stay with it.
            foe.DestroyUnit(false);
            Game.Play(1);
        }
    }

    [Theory]
    [InlineData("time")]
    [InlineData("a disconnection")]
    public void The_bloater_throbs_and_slams_the_dazed_hero_into_the_sinkhole(string end)
    {
        var rim = Hole + new Vector3(4.2f, 0, 0);
        StandAt(rim);
        // The hero looks away from the hole and the bloater stands in front of him, so the blow
        // throws him back into it.
        Hero.SetFacing(90);
        var (focus, bloater) = (OnCamera<DepthOfField>(), ring.Add(Bloater, 1.4f, 90));
        var (boil, spread) = (bloater.ModelSlot!.rendererList[1].Transform, focus.MaxBlurSpread);
        bloater.lockTargetId = Hero.Pid;
        FightManager.ClientCastSkill(bloater.Pid, bloater.enemyConfig!.CommonAttack, default, default, true, 0, true);
        Game.Until("a swollen boil", () => boil.LocalScale.X > 2);
        Game.Until("the daze", () => focus.Enabled && focus.MaxBlurSpread > spread);
        Game.Until("the fall", () => Hero.PlayerObj.LocalScale.X < 0.3f);
        // By the time he has shrunk in the fall, the daze and the swelling must both be over, with
        // the blur spread back at its first value.
        Assert.Equal((false, spread, Vector3.One), (focus.Enabled, focus.MaxBlurSpread, boil.LocalScale));

        // The login comes in the middle of the fall, to show that nothing of it sticks to the
        // hero: the wait below needs him movable, lockable, unhurt and opaque.
        if (end == "a disconnection") Game.LogInAgain();
        Game.Until("the hero to be free", () => Hero.State.CanMove(false) && !Hero.State.InHurt() && Hero.CanBeLocked && !Hero.EffectSwitchAlplaShader);
        Assert.Equal(Vector3.One, Hero.PlayerObj.LocalScale);
        // Only without a new login must he be back at exactly the spot where he was struck.
        if (end == "time") Assert.Equal(rim, Hero.LocalPosition);
    }

    [Fact]
    public void A_targeted_shaman_shows_his_reach_and_his_soul_flies_at_the_camera()
    {
        var shaman = ring.Add(Shaman, 3);
        // The marker's name contains the unit's id, so this finds the circle of this shaman.
        var marker = Game.Find($"observeRange{shaman.Pid}/PlayerProjector").Transform;
        StandAt(Hero.LocalPosition - Vector3.UnitX);
        Game.Play(0.1);
        Assert.InRange(Vector3.Distance(marker.Position, shaman.LocalPosition), 0.05f, 0.2f);
        // The scale is a diameter, twice the skill's range: a range of 4 would give 8. It is
        // compared to two decimals.
        Assert.Equal(2 * SkillConfig.GetConfig(Hex)!.Range, marker.Scale.X, 2);

        Data.pushDelegate.OnSyncUnitDead(new map.S2C_syncUnitDead { theDeadId = (long)shaman.Pid, killerId = (long)Hero.Pid });
        var soul = Assert.Single(BaseEffectMgr._effectList, effect => effect.TemplateId == Soul);
        Game.Until("the soul on the camera", () => soul.Carrier?.Parent == Data.MainCamera!.Transform);
        Assert.False(marker.Object.ActiveInHierarchy);
        // The carrier is held separately, so its return to the cache layer can be followed
        // whatever the effect does with its own reference.
        var carrier = soul.Carrier!;
        Game.Until("its end", () => carrier.Parent == BaseEffectMgr.cacheLayer!.Transform);
    }

    [Fact]
    public void Low_health_reddens_the_edges_death_blurs_all_but_the_hero_and_the_wild_has_no_blue_cover()
    {
        var (blur, redraw, cover) = (OnCamera<Blur>(), OnCamera<CameraExtendRenderModel>(), Data.CameraEffectController!.blueCover!);
        var edges = OnCamera<CameraTextrueEffect>();
        Game.OnServer((world, me) => world.Get<Fights>().Harm(me, 75));
        Assert.False(edges.BloodEnable);
        // The first harm of 75 leaves the edges clear, and 10 more reddens them, so the limit lies
        // between the two.
        Game.OnServer((world, me) => world.Get<Fights>().Harm(me, 10));
        Game.Until("red edges", () => edges is { Enabled: true, BloodEnable: true, fadeValue: > 0.3f });
        Game.OnServer((world, me) => world.Get<Fights>().Harm(me, 500));
        Game.Find("Death/Revive");
        // Death replaces the red edges with the blur, and the redraw panel then belongs to the
        // death window.
        Assert.False(edges.Enabled);
        Assert.Equal((true, "Death", true), (blur.Enabled, redraw.panel?.Name, cover.ActiveSelf));
        Game.Click("Death/Revive");
        Game.UntilHome();
        Assert.Equal((false, null, true), (blur.Enabled, redraw.panel, cover.ActiveSelf));

        Data.SendData(new request.EnterRaidReq { raidId = (int)RaidConfig.World }, ClientRequestId.SCENE_ENTER_RAID);
        Game.UntilHome();
        // The cover was active after the revival at home, so this shows that entering the world
        // switches it off.
        Assert.False(cover.ActiveSelf);
    }

    [Fact]
    public void With_low_graphics_the_hero_has_a_simple_blob_shadow()
    {
        Assert.Null(Scenes.Find("ShadowPlane"));
        // The quality is static and would outlive this test, so it is remembered here and put back
        // in the finally block even if an assertion fails.
        var quality = GameMgr.graphicQuality;
        try
        {
            GameMgr.graphicQuality = GraphicQuality.Low;
            // Travelling after the change brings the hero into a new place under the low setting,
            // where the blob replaces his cast shadow.
            Game.TravelTo(RaidConfig.Home);
            Game.Until("a dark blot", () => Hero.planeMaterial?.GetColor("_TintColor").A > 0.5f);
            Assert.Single(Hero.ModelSlot!.Transform.Children, part => part.Name == Hero.shadowPlane!.Name);
            Assert.Equal((true, false), (Hero.shadowPlane!.ActiveInHierarchy, Hero.ModelSlot.rendererList[0].CastsShadow));
        }
        finally { GameMgr.graphicQuality = quality; }
        // After a new login with the former quality he casts a real shadow again and the blob is
        // switched off.
        Game.LogInAgain();
        Game.Until("his shadow", () => Hero.CanUseRes && Hero.ModelSlot!.rendererList[0].CastsShadow && !Hero.shadowPlane!.ActiveSelf);
    }
}
