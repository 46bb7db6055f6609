using Jq.ConfigGen;
using Mox.Engine;
using Mox.Lua;
using Nerrin.Client.Tests.Units;
using static Mox.Share.CameraFocusEvent;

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
    public void By_default_the_camera_stands_behind_and_above_the_hero_and_right_is_right()
    {
        rig.InitViewTarget(hero, true);
        Near(new Vector3(0, 8.485f, -8.485f), eye.Position);
        var view = Engine.Camera.Main!.ViewMatrix;
        Near(new Vector3(0, -0.545f, 11.988f), Vector3.Transform(Vector3.Zero, view), 0.02f);
        Assert.Equal(1, Vector3.Transform(Vector3.UnitX, view).X, 3);
    }

    [Fact]
    public void The_camera_follows_smoothly_once_it_has_arrived_and_jumps_after_a_teleport()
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
    public void Two_targets_set_the_cameras_distance_and_centre(float apart, float distance, float middle)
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
    public void A_lasting_zoom_keeps_the_view_saved_before_the_first_zoom()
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
    public void The_camera_shows_another_place_and_follows_the_hero_again_even_if_interrupted(bool cutShort)
    {
        rig.InitViewTarget(hero, true);
        var home = eye.Position;
        rig.SetCameraMove(0.2f, 0.2f, 0.2f, true, new Vector3(10, 0, 0), UIHideType.STAY_SHOW, true, false);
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
    public void A_shake_in_progress_does_not_disturb_a_new_still_view()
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

    [Fact]
    public void A_tiny_pan_far_from_the_origin_still_moves_the_view()
    {
        GameDataMgr.Instance.CurrentRaidId = RaidConfig.World;
        hero.Position = new Vector3(150, 0, 0);
        rig.InitViewTarget(hero, true);
        rig.InitOnceTarget(hero);
        rig.moveOffPosition = new Vector3(0.000001f, 0, 0);
        stage.Run(0.1f);
        Assert.NotEqual(Vector3.Zero, rig.moveOffPosition);

        rig.OnceModeCameraMove(new Vector3(400, 0, 0), 0, 0.2f);
        rig.OnceModeCameraMove(new Vector3(-50, 0, 0), 0, 0.2f); // refused
        stage.Run(0.3f);
        Assert.Equal((170, false), (eye.Position.X, rig.isOnceModeCameraMoving));
    }

    [Fact]
    public void No_interruption_leaves_the_view_frozen()
    {
        Action[] cases =
        [
            () => { rig.LookAtModeTweenReset(5); rig.StopCameraTween(); },
            () => rig.SetCameraMove(0, 0, 0, true, Vector3.One, UIHideType.NONE, true, false),
            () => { rig.SetCameraMove(1, 5, 1, true, Vector3.One, UIHideType.NONE, true, false); rig.Init(null); }, // another scene
            // Build mode, or sleep, ends while the last enemy is dying.
            () => { rig.InitOnceTarget(null); rig.SetCameraMove(0.1f, 0, 0, true, Vector3.One, UIHideType.NONE, true, false); rig.ExitOnceTargetMode(); stage.Run(0.2f); },
        ];
        rig.InitViewTarget(hero, true);
        foreach (var disturb in cases)
        {
            disturb();
            hero.Position += new Vector3(100, 0, 0);
            stage.Run(0.1f);
            Near(hero.Position + rig.getTargetOffsetByDistance(12), eye.Position);
        }
    }

    [Fact]
    public void A_script_can_move_the_camera_and_name_the_function_to_call_at_the_end()
    {
        rig.InitViewTarget(hero, true);
        ScriptState.Current!.RunText("""
            local rig = Mox.Engine.GameDataMgr.Instance.cameraManager
            rig.isOnceModeCameraMoving = true
            rig:CameraDistanceMove(12, 20, 0.1, 0.2, 21, 'OnOnceModeCameraMoveComplete')
            """);
        stage.Run(0.2f);
        Assert.Equal(16, rig.cameraDistance, 0.9f);
        stage.Run(0.2f);
        Assert.Equal((20, false), (rig.cameraDistance, rig.isOnceModeCameraMoving));
    }

    [Fact]
    public void An_upright_view_reads_its_own_columns_and_a_short_column_invalidates_the_row()
    {
        var view = rig.Object.AddComponent<GameViewManager>();
        var row = CameraParameterConfig.GetConfig(RaidConfig.GetConfig(RaidConfig.Home)!.CameraParameter)
            ?? CameraParameterConfig.GetConfig(CameraParameterConfig.Default)!;
        row.VsVerticalAngle[1] = 61;
        row.VsFov[1] = 62;
        row.VsDistance[1] = 63;
        view.ChangeOrientationForSimpleChat();
        stage.Run(0.2f);
        Assert.Equal((61, 62, row.CsDistance[1]), (rig.cameraVerticalAngle, rig.mainCamera!.FieldOfView, rig.cameraDistance));
        view.ResetOrientationFromSimpleChat();
        stage.Run(0.2f);
        Assert.Equal(row.CsFov[1], rig.mainCamera.FieldOfView);

        var (before, said) = (rig.cameraVerticalAngle, "");
        void Listen(LogLevel level, string text, Exception? e) => said += text;
        row.CsVerticalAngle = [10, 10];
        Log.Written += Listen;
        view.SetGameViewByRaid(0, false);
        Log.Written -= Listen;
        Assert.Contains("CameraParameterConfig.CsVerticalAngle Length is invalid", said);
        Assert.Equal(before, rig.cameraVerticalAngle);
    }

    [Fact]
    public void A_scene_switches_the_cameras_effects_even_after_a_cutscene_and_removes_its_blur_when_it_goes()
    {
        // A new manager takes the stored quality, so it starts first.
        _ = Mox.Engine.GameMgr.Instance;
        stage.Run(0.5f);
        Mox.Engine.GameMgr.graphicQuality = Mox.Engine.GraphicQuality.High;
        var bloom = eye.Object.AddComponent<Bloom>();
        var outline = eye.Object.AddComponent<EdgeDetection>();
        rig.SetDepthOfField(false, 0.5f, 20, 4, 2);
        var blur = eye.Object.GetComponent<DepthOfField>()!;
        var light = new SceneObject("light").AddComponent<Mox.Scene.LightSettings>();
        light.NeedDepthOfField = true;
        light.BloomIntensity = 9; // counts only with CustomBloom
        stage.Run(0.1f);
        Assert.Equal((true, false, 2.2f), (blur.Enabled, outline.Enabled, bloom.Intensity));

        var film = new SceneObject("film").AddComponent<Mox.Scene.LightSettings>();
        light.Object.SetActive(false);
        stage.Run(0.1f);
        Assert.False(blur.Enabled);
        film.Object.Destroy();
        light.Object.SetActive(true);
        stage.Run(0.1f);
        Assert.True(blur.Enabled);

        light.Object.DestroyNow();
        stage.Run(0.1f);
        Assert.Equal((false, 0), (blur.Enabled, eye.ChildCount));
    }
}
