using Mox.Manager;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Camera;

public sealed class WheelTests : PlayedTests
{
    const uint WalledGarden = 23005201;
    const float Usual = 23.25f;

    static CameraManager View => Data.cameraManager!;

    void Turn(float notches)
    {
        RawInput.Pointer = new(640, 300);
        RawInput.Wheel = notches;
        game.Play(0.4);
    }

    [Fact]
    public void The_view_zooms_within_its_limits_and_keeps_the_zoom_in_other_places_and_after_a_restart()
    {
        game.WalkIn();
        Turn(-5);
        Assert.Equal(Usual, View.cameraDistance);
        Turn(2);
        Assert.InRange(View.cameraDistance, 18, 22);
        Assert.NotEqual(11, Data.gameViewManager!.GetCurrentCameraDistance(2));
        Turn(50);
        Assert.Equal(11, View.cameraDistance);
        Assert.All([-1, 0, 2], index => Assert.Equal(11, Data.gameViewManager!.GetCurrentCameraDistance(index)));
        Turn(-3);
        var liked = View.cameraDistance;
        Assert.InRange(liked, 14, 20);
        Assert.Equal(liked, (Data.MainCamera!.Transform.Position - Data.myPlayerUnit!.LocalPosition).Length(), 0.5f);

        game.TravelTo(WalledGarden);
        Assert.Equal(liked, View.cameraDistance);
        game.Restart();
        game.LogIn();
        game.UntilHome();
        Assert.Equal(liked, View.cameraDistance);
    }

    [Fact]
    public void Build_mode_has_its_own_zoom_and_normal_play_gets_the_old_one_back()
    {
        game.WalkIn();
        Turn(50);
        void Press(string mode)
        {
            game.Press(Key.B);
            game.Play(1);
            Assert.Equal(mode == "build", Mox.Build.BuildModeMgr.Instance.InBuildMode);
        }
        Press("build");
        Assert.Equal(27, View.cameraDistance);
        Turn(2);
        var near = View.cameraDistance;
        Assert.InRange(near, 16, 26);
        Press("play");
        Assert.Equal(11, View.cameraDistance);
        Press("build");
        Assert.Equal(near, View.cameraDistance);
    }

    [Fact]
    public void Temporary_views_return_to_the_zoom_that_was_set_meanwhile()
    {
        game.WalkIn();
        View.CameraZoom(0, 0, 30, 0, 0, 0, 0, isLinear: false, saveData: true, relativeDistance: false, isResetCameraTween: false, null, false);
        game.Play(0.5);
        Turn(50);
        Assert.Equal(30 + 11 - Usual, View.cameraDistance, 2);
        View.ResetCameraTween(0.5f, 0);
        game.Play(1);
        Assert.Equal(11, View.cameraDistance, 2);

        View.fixedCameraDistance = Usual;
        View.InitAnotherTarget(Scenes.Find("jetty")!.Transform);
        game.Play(0.5);
        Assert.Equal(Usual, View.cameraDistance);
        View.InitAnotherTarget(null);
        game.Play(0.5);
        Assert.Equal(11, View.cameraDistance);
    }
}
