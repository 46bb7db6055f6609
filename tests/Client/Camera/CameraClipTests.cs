using JqClient.Engine;
using Manager.Camera;
using Mox.Effect;
using Mox.Engine;
using Nerrin.Client.Tests.Units;

namespace Nerrin.Client.Tests.Camera;

/// <summary>Camera paths, shake clips, and overlays on the picture.</summary>
public sealed class CameraClipTests : IDisposable
{
    readonly Stage stage = new();
    readonly SceneObject main = new("Main Camera") { Tag = "MainCamera" };
    readonly CameraManager rig;
    readonly Vector3 home, aim;

    public CameraClipTests()
    {
        main.AddComponent<Engine.Camera>();
        rig = GameDataMgr.Instance.cameraManager = new SceneObject("view").AddComponent<CameraManager>();
        var hero = stage.Hero();
        hero.LocalPosition = hero.ServerSyncPosition = new Vector3(5, 0, 5);
        rig.InitViewTarget(hero.PlayerObj, true);
        stage.Run(0.2f);
        (home, aim) = (Eye.Position, Eye.Forward);
    }

    public void Dispose() => stage.Dispose();

    Transform Eye => main.Transform;
    bool IsHome => Vector3.Distance(home, Eye.Position) < 0.01f && Vector3.Distance(aim, Eye.Forward) < 0.001f;

    void Play(string clip, bool shake = false, CameraResetType back = CameraResetType.Instant, bool loop = false)
    {
        CoroutineMgr.Instance.StartCoroutine(
            rig.PlayCameraAnimation($"Res/Prefab/Animation/{clip}.anim", clip, Vector3.Zero, shake, back, 1, 1, loop, false, false, false, false));
        stage.Until(() => rig.animationPlaying || rig.shakeAnimationPlaying);
    }

    [Theory]
    [InlineData(CameraResetType.Instant, true, true)]
    [InlineData(CameraResetType.Tween, false, true)]
    [InlineData(CameraResetType.Clamp, false, false)]
    public void A_camera_path_starts_from_the_hero_and_returns_to_him_in_the_way_requested(CameraResetType back, bool homeAtOnce, bool homeLater)
    {
        Play("close_in", back: back);
        stage.Run(0.86f);
        var toHero = new Vector3(5, 0.9f, 5) - Eye.Position;
        Assert.Equal(12.6f, toHero.Length(), 0.3f);
        Assert.True(Vector3.Dot(Vector3.Normalize(toHero), Eye.Forward) > 0.999f && Eye.Up.Y > 0.8f);
        stage.Run(0.1f);
        Assert.Equal(homeAtOnce, IsHome);
        stage.Run(1.2f);
        Assert.Equal(homeLater, IsHome);
        rig.StopAllCameraAnimation();
        stage.Run(0.1f);
        Assert.True(IsHome);
    }

    [Theory]
    [InlineData("close_in", false, false)]
    [InlineData("close_in", false, true)]
    [InlineData("blast", true, false)]
    [InlineData("blast", true, true)]
    public void A_looping_clip_ends_when_it_is_stopped_or_its_carrier_goes(string clip, bool shake, bool carrierGoes)
    {
        Play(clip, shake, loop: true);
        stage.Run(2.16f);
        Assert.False(IsHome);
        if (carrierGoes) (shake ? rig.shakeAnimationObject : rig.animationObject)!.DestroyNow();
        else rig.StopCameraAnimation(clip, inCamera: false, stopAll: false);
        stage.Run(0.04f);
        Assert.True(IsHome);
    }

    [Fact]
    public void A_killing_blow_during_a_camera_path_leaves_the_view_as_it_was()
    {
        Play("close_in");
        stage.Run(0.5f);
        rig.EnemyDeathFocus(false);
        stage.Run(5);
        Assert.True(IsHome);
    }

    [Fact]
    public void A_view_changed_during_a_shake_is_correct_at_its_end()
    {
        rig.CameraShake(1, 10, 0.1f, 0.4f, Vector3.One, Vector3.One);
        stage.Run(0.1f);
        rig.cameraVerticalAngle = 70;
        stage.Run(2);
        var seen = Eye.Forward;
        rig.SetCamera(true);
        Assert.True(Vector3.Distance(seen, Eye.Forward) < 0.001f);
    }

    [Fact]
    public void The_effect_controller_turns_the_picture_grey_covers_it_and_copes_with_missing_effects()
    {
        var cover = main.AddComponent<CameraCoverEffect>();
        main.AddComponent<Grayscale>();
        var board = main.AddComponent<CameraEffectController>();
        board.UpdateCameraCover();
        board.grayScale!.Play(0, 1, 1);
        cover.Fade(0.2f, 0.2f, 0.2f);
        stage.Run(0.5f);
        cover.Fade(5, 5, 5);
        Assert.Equal(0.5f, ScreenEffects.Gray, 0.03f);
        Assert.InRange(cover.targetColor.A, 0.4f, 0.8f);
        board.grayScale.Play(0, 0.7f, 0);
        stage.Run(0.3f);
        Assert.Equal((0.7f, false), (ScreenEffects.Gray, cover.effectOn));
        board.grayScale.Enabled = false;
        Assert.Equal(0, ScreenEffects.Gray);
    }
}
