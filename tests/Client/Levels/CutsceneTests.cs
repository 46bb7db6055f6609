using Mox.Cutscenes;
using Spline = Mox.Cutscenes.Curve;

namespace Nerrin.Client.Tests.Levels;

public sealed class CutsceneTests : IDisposable
{
    public sealed class Ear : Component
    {
        [NotData] public List<int> Heard = [];
        public void Hear(int what) => Heard.Add(what < 0 ? throw new InvalidOperationException("broken") : what);
    }

    readonly Ear ear;
    readonly Nerrin.Engine.Camera camera;

    public CutsceneTests()
    {
        GameLoop.Reset();
        ear = new SceneObject("ear").AddComponent<Ear>();
        camera = new SceneObject("eye").AddComponent<Nerrin.Engine.Camera>();
    }

    public void Dispose() => Mox.Boot.TakeDown();

    /// <summary>Each event reports its own second.</summary>
    Cutscene Make(float length, params int[] eventTimes)
    {
        var cutscene = new SceneObject("cutscene").AddComponent<Cutscene>();
        cutscene.curves = [null, new CurveClip { length = length, activeCamera = camera }];
        cutscene.events = [.. eventTimes.Select(time => new EventClip
        {
            startTime = time, target = ear.Object, component = ear, targetFunction = "Hear", param = [new() { isInt = true, intValue = time }],
        })];
        return cutscene;
    }

    static void Play(float seconds)
    {
        for (var i = 0; i < MathF.Round(seconds / 0.02f); i++) GameLoop.RunFrame(0.02f);
    }

    static void Escape()
    {
        Keys.Feed(Key.Escape, true);
        Road.MakeRoom(Key.Escape);
        Play(0.02f);
        Keys.Feed(Key.Escape, false);
    }

    [Fact]
    public void Events_fire_once_per_play_whatever_an_earlier_one_does_and_none_fire_after_the_end()
    {
        var cutscene = Make(1, -1, 0, 1, 2);
        (cutscene.loop, cutscene.loopCount) = (true, 3);
        var faults = 0;
        void Count(LogLevel level, string text, Exception? e) => faults += level == LogLevel.Error ? 1 : 0;
        Log.Written += Count;
        try { Play(5); }
        finally { Log.Written -= Count; }
        Assert.Equal([0, 1, 0, 1, 0, 1], ear.Heard);
        Assert.Equal(3, faults);
        Assert.False(cutscene.Alive());
    }

    [Theory]
    [InlineData(2, 8, new[] { 1, 4 }, true)]
    [InlineData(6, 8, new[] { 1, 4, 7 }, false)]
    [InlineData(2, 0, new[] { 1 }, true)]
    public void Escape_skips_to_the_mark_or_else_to_the_end_and_works_only_once(float at, float noMoveTime, int[] heard, bool goesOn)
    {
        var cutscene = Make(8, 1, 4, 7);
        (cutscene.CanESC, cutscene.ESC_Time, cutscene.noMoveTime, cutscene.autoDestroy) = (true, 5, noMoveTime, false);
        Play(at);
        Escape();
        Escape();
        Assert.Equal(heard, ear.Heard);
        Assert.Equal((goesOn, goesOn), (cutscene.Alive(), camera.Enabled));
    }

    [Fact]
    public void Stopping_a_clip_halfway_switches_its_camera_off()
    {
        var cutscene = Make(8);
        cutscene.autoDestroy = false;
        Play(1);
        Assert.Equal((true, 90), (camera.Enabled, camera.Depth));
        cutscene.Stop();
        Assert.False(camera.Enabled);
    }

    [Theory]
    [InlineData(new float[] { 3 }, 0.7f, 3, 0)]
    [InlineData(new float[] { 0, 10 }, 0.5f, 5, 10)]
    [InlineData(new float[] { 0, 1, 10 }, 0.5f, 1, 10)]
    [InlineData(new float[] { 2, 4, 10 }, 7, 10, 8)]
    public void A_path_runs_through_its_points_even_before_its_first_frame(float[] points, float along, float x, float length)
    {
        var path = new SceneObject("path").AddComponent<Spline>();
        foreach (var point in points) new SceneObject("", path.Transform).Transform.Position = Vector3.UnitX * point;
        Assert.Equal(x, path.GetPosition(along).X, 3);
        Assert.Equal(length, path.GetLength(), 3);
    }

    [Fact]
    public void Bars_and_texts_run_in_real_time_and_a_middle_text_is_typed_after_a_subtitle()
    {
        var (bars, words) = (new SceneObject("bars").AddComponent<Action_ShowBg>(), new SceneObject("words").AddComponent<Action_ShowText>());
        Clock.TimeScale = 0;
        bars.SetBg(1);
        words.SetTextValue("below", 0, 0);
        words.SetTextValue("middle", 1, 0.4f);
        Play(1);
        Assert.InRange(Scenes.Find("TopBar")!.GetComponent<Widget>()!.Height, 49, 51);
        Assert.Equal(("below", int.MaxValue, "middle", 2),
            (words.GetBottomTextFiled().Text, words.GetBottomTextFiled().Typed, words.GetCenterTextFiled().Text, words.GetCenterTextFiled().Typed));
        Play(2);
        Assert.Equal(100, Scenes.Find("TopBar")!.GetComponent<Widget>()!.Height);
        Assert.Equal("middle".Length, words.GetCenterTextFiled().Typed);

        bars.Object.Destroy();
        Play(0.04f);
        Assert.Null(Scenes.Find("TopBar"));
    }
}
