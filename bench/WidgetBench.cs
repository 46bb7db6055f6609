using System;
using System.Diagnostics;
using System.IO;
using System.Linq;
using System.Numerics;
using Nerrin.Engine;

namespace Nerrin.Bench;

/// <summary>
/// What a full screen of 500 widgets costs: layout, hit tests and putting them on the canvas. Needs no display; the card's part is only a few calls.
/// </summary>
static class WidgetBench
{
    const double Frame = 1000 / 60.0;

    public static void Run()
    {
        AssetStore.Root = Path.Combine(TableBench.Root, "artifacts/world");
        var root = new SceneObject("UIRoot");
        var camera = new SceneObject("Camera", root.Transform).AddComponent<Camera>();
        camera.Near = -1000;
        root.AddComponent<UIRoot>();
        var panel = new SceneObject("UI", camera.Transform);
        panel.AddComponent<Panel>();
        for (var i = 0; i < 250; i++)
        {
            var o = new SceneObject("item", panel.Transform);
            o.Transform.LocalPosition = new Vector3(i % 25 * 50 - 600, i / 25 * 60 - 300, 0);
            var sprite = o.AddComponent<Sprite>();
            (sprite.SpriteName, sprite.Width, sprite.Height) = (SpriteSheet.Default.Shapes.First().Name, 46, 56);
            o.AddComponent<TouchArea>();
            new SceneObject("count", o.Transform).AddComponent<Label>().Text = $"{i}";
        }
        RawInput.Pointer = new Vector2(Screen.Width, Screen.Height) / 2;
        var best = double.MaxValue;
        for (var i = 0; i < 500; i++)
        {
            var from = Stopwatch.GetTimestamp();
            GameLoop.RunFrame(1 / 60f);
            best = Math.Min(best, Stopwatch.GetElapsedTime(from).TotalMilliseconds);
        }
        Console.WriteLine($"  500 widgets take {best / Frame:P1} of a frame at 60 Hz (aim: under 10 %)");
        GameLoop.Reset();
    }
}
