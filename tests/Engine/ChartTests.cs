/*
 * Tests Chart, which shows signs around a centre, inside a minimal UI of root, camera and panel
 * that the constructor builds. Shown places a single sign and asks the chart where it ended up.
 * The other test draws a full chart repeatedly and measures the memory this takes.
 */
using System;
using System.Numerics;
using Nerrin.Engine;
using Xunit;

namespace Nerrin.Engine.Tests;

public sealed class ChartTests : IDisposable
{
    readonly Chart chart;

    public ChartTests()
    {
        SpriteSheet.Default.Add("""{ "Dot": { "size": [20, 20], "layers": [ { "circle": [10, 10, 10] } ] } }""", "test");
        var root = new SceneObject("UIRoot");
        new SceneObject("Camera", root.Transform).AddComponent<Camera>().Near = -1000;
        root.AddComponent<UIRoot>();
        var ui = new SceneObject("UI", root.Transform.FindChild("Camera"));
        ui.AddComponent<Panel>();
        chart = new SceneObject("chart", ui.Transform).AddComponent<Chart>();
        (chart.Width, chart.Height, chart.Center, chart.Reach) = (200, 200, new(50, 50), 20);
    }

    public void Dispose() => GameLoop.Reset();

    [Theory]
    [InlineData(0)]
    [InlineData(-25)]
    [InlineData(90)]
    public void A_sign_marks_its_place_or_if_told_to_stay_the_direction_of_a_distant_one(float heading)
    {
        chart.Heading = heading;
        // The place (53, 46) minus the centre (50, 50) is (3, -4), a distance of 5 and well within
        // the reach of 20. The result is the same for every heading, so Find does not turn it.
        Assert.InRange(Vector2.Distance(new(3, -4), Shown(new(53, 46), stays: false)!.Value), 0, 0.01f);
        Assert.Null(Shown(new(50, 90), stays: false));
        // This place is 40 away, twice the reach. A sign that stays is pulled in along its
        // direction, so x remains 0 and y ends just inside 20.
        var far = Shown(new(50, 90), stays: true)!.Value;
        Assert.Equal(0, far.X, 0.01f);
        Assert.InRange(far.Y, 15, 20);
    }

    [Fact]
    public void Drawing_a_chart_allocates_nothing()
    {
        chart.Texture = new Texture(1, 1, new byte[4]);
        // The first rounds may allocate while code is compiled and buffers grow, so the smallest
        // of six rounds counts.
        var least = long.MaxValue;
        for (var round = 0; round < 6; round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 20; i++) Draw();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        Assert.Equal(0, least);

        void Draw()
        {
            chart.Clear();
            for (var i = 0; i < 40; i++) chart.Add("Dot", new(50, 40 + i / 2f), new(12), Color.White, turn: i, stays: true);
            Canvas.DrawFrame();
        }
    }

    Vector2? Shown(Vector2 place, bool stays)
    {
        // Without clearing, Find could return the sign of an earlier call.
        chart.Clear();
        chart.Add("Dot", place, new(12), Color.White, stays: stays);
        return chart.Find("Dot");
    }
}
