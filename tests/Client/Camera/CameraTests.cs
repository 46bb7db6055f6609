using System;
using System.Numerics;
using JqClient.Utils;
using Mox.Engine;
using Mox.Manager;
using Nerrin.Client.Tests.Units;
using Nerrin.Engine;
using Xunit;

namespace Nerrin.Client.Tests.Camera;

public sealed class CameraTests : IDisposable
{
    readonly Stage stage = new();
    readonly Transform eye, hero = new SceneObject("hero").Transform;
    readonly CameraManager rig;

    public CameraTests()
    {
        var main = new SceneObject("Main Camera") { Tag = "MainCamera" };
        main.AddComponent<Engine.Camera>();
        eye = main.Transform;
        rig = GameDataMgr.Instance.cameraManager = new SceneObject("view").AddComponent<CameraManager>();
    }

    public void Dispose() => stage.Dispose();

    static void Near(Vector3 expected, Vector3 actual, float within = 0.01f) =>
        Assert.True(Vector3.Distance(expected, actual) <= within, $"{actual} instead of {expected}");

    [Fact]
    public void By_default_it_stands_behind_and_above_and_right_is_right()
    {
        rig.InitViewTarget(hero, true);
        Near(new Vector3(0, 8.485f, -8.485f), eye.Position);
        var view = Engine.Camera.Main!.ViewMatrix;
        Near(new Vector3(0, -0.545f, 11.988f), Vector3.Transform(Vector3.Zero, view), 0.02f);
        Assert.Equal(1, Vector3.Transform(Vector3.UnitX, view).X, 3);
    }

    [Fact]
    public void It_follows_smoothly_once_it_has_arrived_and_jumps_after_a_teleport()
    {
        rig.InitViewTarget(hero, true);
        GameLoop.RunFrame(0.1f);
        GameLoop.RunFrame(0.1f);
        var before = eye.Position;
        hero.Position = new Vector3(2, 0, 0);
        GameLoop.RunFrame(0.1f);
        Near(before + new Vector3(1, 0, 0), eye.Position);
        hero.Position = new Vector3(200, 0, 0);
        GameLoop.RunFrame(0.02f);
        Near(before + new Vector3(200, 0, 0), eye.Position);
    }

    [Theory]
    [InlineData(40, 31, 15)]
    [InlineData(2, 13.5f, 1)]
    [InlineData(12, 18.4f, 6)]
    [InlineData(0, 13.5f, 0)]
    public void Two_targets_set_distance_and_middle(float apart, float distance, float middle)
    {
        rig.InitViewTarget(hero, true);
        var other = new SceneObject("enemy").Transform;
        other.Position = new Vector3(apart, 0, 0);
        rig.InitAnotherTarget(other);
        var place = rig.SetCamera(true);
        Assert.Equal(distance, rig.cameraDistance, 2);
        Assert.Equal(middle, place.X - rig.getTargetOffsetByDistance(distance).X, 2);
        other.Object.DestroyNow();
        GameLoop.RunFrame(0.02f);
        Assert.Equal(CameraLockMode.None, rig.LockMode);
    }

    [Fact]
    public void A_free_view_stops_at_the_bounds_of_the_home()
    {
        rig.InitViewTarget(hero, true);
        rig.InitOnceTarget(hero);
        var still = eye.Position;
        rig.moveOffPosition = new Vector3(12, 0, 30) - still with { Y = 0 };
        GameLoop.RunFrame(0.02f);
        Near(new Vector3(9, still.Y, 21), eye.Position);
        Near(new Vector3(9, 0, 21) - still with { Y = 0 }, rig.moveOffPosition);
    }

    [Fact]
    public void A_tween_takes_the_short_way_round_and_ends_exactly()
    {
        rig.InitViewTarget(hero, true);
        rig.TweenCamera(20, 10, 45, 40, 0.5f, Vector3.Zero, false);
        for (var i = 0; i < 30; i++)
        {
            GameLoop.RunFrame(0.02f);
            Assert.True(rig.cameraHorizonAngle is >= 270 and <= 370 or -90, $"{rig.cameraHorizonAngle}");
        }
        Assert.Equal((370, 20, 40), (rig.cameraHorizonAngle, rig.cameraDistance, Engine.Camera.Main!.FieldOfView));
    }

    [Fact]
    public void A_zoom_that_stays_keeps_what_was_saved_before_the_first()
    {
        rig.InitViewTarget(hero, true);
        foreach (var distance in (float[])[20, 30])
        {
            rig.CameraZoom(0, 0, distance, 0, 0, 0, 0, false, true, false, false, null, false);
            for (var i = 0; i < 20; i++) GameLoop.RunFrame(0.02f);
            Assert.Equal(distance, rig.cameraDistance, 2);
        }
        rig.ResetCameraTween(0.5f, 0);
        for (var i = 0; i < 20; i++) GameLoop.RunFrame(0.02f);
        Assert.Equal(12, rig.cameraDistance, 2);
    }

    [Fact]
    public void A_shake_moves_the_view_and_leaves_no_trace()
    {
        rig.InitViewTarget(hero, true);
        GameLoop.RunFrame(0.02f);
        var (place, forward, up) = (eye.Position, eye.Forward, eye.Up);
        rig.CameraShake(5, 10, 0.1f, 0.2f, Vector3.One, Vector3.One);
        var farthest = 0f;
        for (var i = 0; i < 20; i++)
        {
            GameLoop.RunFrame(0.02f);
            farthest = Math.Max(farthest, Vector3.Distance(place, eye.Position));
        }
        Assert.True(farthest > 0.2f);
        Near(place, eye.Position);
        Near(forward + up, eye.Forward + eye.Up);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_shows_another_place_and_follows_again_even_when_cut_short(bool cutShort)
    {
        rig.InitViewTarget(hero, true);
        var home = eye.Position;
        rig.SetCameraMove(0.2f, 0.2f, 0.2f, true, new Vector3(10, 0, 0), Mox.Share.CameraFocusEvent.UIHideType.STAY_SHOW, true, false);
        for (var i = 0; i < 15; i++) GameLoop.RunFrame(0.02f);
        Near(home + new Vector3(10, 0, 0), eye.Position);
        Assert.Equal(CameraLockMode.Focus, rig.LockMode);
        if (cutShort) rig.StopCameraTween();
        for (var i = 0; i < 25; i++) GameLoop.RunFrame(0.02f);
        Assert.Equal(CameraLockMode.None, rig.LockMode);
        hero.Position = new Vector3(0, 0, 100);
        GameLoop.RunFrame(0.02f);
        Near(home + new Vector3(0, 0, 100), eye.Position);
    }

    [Fact]
    public void A_shake_under_way_leaves_a_new_still_view_alone()
    {
        rig.InitViewTarget(hero, true);
        rig.CameraShake(5, 10, 0.1f, 0.2f, Vector3.One, Vector3.One);
        GameLoop.RunFrame(0.1f);
        var place = new SceneObject("place").Transform;
        place.Position = new Vector3(5, 0, 5);
        rig.InitOnceTarget(place);
        var still = eye.Position;
        for (var i = 0; i < 20; i++) GameLoop.RunFrame(0.02f);
        Assert.Equal(still, eye.Position);
    }
}
