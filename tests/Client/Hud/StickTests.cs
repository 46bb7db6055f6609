using Mox.GUI.Common;

namespace Nerrin.Client.Tests.Hud;

/// <summary>The thumb stick under real touches. A pixel is a UI unit here.</summary>
public sealed class StickTests : IDisposable
{
    static readonly Vector2 Middle = new(667, 375);

    readonly SimpleJoyStick stick;
    readonly List<string> told = [];
    Vector2 way;

    public StickTests()
    {
        GameLoop.Reset();
        Screen.Resize(1334, 750);
        var root = new SceneObject("UIRoot");
        new SceneObject("Camera", root.Transform).AddComponent<Nerrin.Engine.Camera>().Near = -10;
        root.AddComponent<UIRoot>();
        var go = new SceneObject("Stick", new SceneObject("Corner", root.Transform).Transform);
        go.AddComponent<TouchArea>().Radius = 300;
        stick = go.AddComponent<SimpleJoyStick>();
        stick.backGround = new SceneObject("Base", go.Transform).AddComponent<Sprite>();
        stick.thumb = new SceneObject("Thumb", stick.backGround.Transform).AddComponent<Sprite>();
        stick.onTouchStart += () => told.Add("press");
        stick.onMoveStart += () => told.Add("start");
        stick.onMove += to => way = to;
        stick.onMoveEnd += () => told.Add("end");
        stick.onTouchUp += () => told.Add("up");
    }

    public void Dispose() => GameLoop.Reset();

    static void Touch(int finger, TouchPhase phase, float x, float y)
    {
        Touches.Feed(finger, phase, Middle + new Vector2(x, y));
        GameLoop.RunFrame(1 / 60f);
    }

    [Fact]
    public void The_thumb_follows_one_finger_within_its_circle_and_past_the_dead_zone()
    {
        Touch(0, TouchPhase.Start, 20, 0);
        Touch(0, TouchPhase.Held, 34, 0);
        Assert.Equal(["press"], told);
        Touch(0, TouchPhase.Held, 35, 0);
        Assert.Equal(["press", "start"], told);

        Touch(0, TouchPhase.Held, 20, 500);
        Assert.Equal(Vector2.UnitY, way);
        Assert.Equal(new Vector3(0, 140, 0), stick.thumb!.Transform.LocalPosition);
        Touch(1, TouchPhase.Start, 0, 0);
        Touch(1, TouchPhase.End, 0, 0);
        Assert.Equal(2, told.Count);

        Touch(0, TouchPhase.Held, 20, 0);
        Touch(0, TouchPhase.End, 20, 0);
        Assert.Equal(["press", "start", "end", "up"], told);
        stick.DragEnd();
        Assert.Equal(4, told.Count);
    }

    [Fact]
    public void A_base_that_may_move_comes_to_the_finger_and_is_pulled_along()
    {
        stick.isDynamic = stick.isDragMove = true;
        Touch(0, TouchPhase.Start, 50, 0);
        Touch(0, TouchPhase.Held, 80, 0);
        Assert.Equal(new Vector3(50, 0, 0), stick.backGround!.Transform.LocalPosition);
        Touch(0, TouchPhase.Held, 290, 0);
        Assert.Equal((new Vector3(150, 0, 0), Vector2.UnitX), (stick.backGround.Transform.LocalPosition, way));
        stick.Object.SetActive(false);
        Assert.Equal((Vector3.Zero, "up"), (stick.backGround.Transform.LocalPosition, told[^1]));
    }

    [Fact]
    public void Resizing_the_window_does_not_move_the_thumb()
    {
        Touch(0, TouchPhase.Start, 0, 0);
        Touch(0, TouchPhase.Held, 0, 70);
        // As if the stick stood in a corner: the finger stays over the same widgets.
        Screen.Resize(1734, 750);
        stick.Transform.Parent!.LocalPosition = new Vector3(-200, 0, 0);
        Touch(0, TouchPhase.Held, 0, 72);
        Assert.Equal(new Vector2(0, 72 / 140f), way);
    }
}
