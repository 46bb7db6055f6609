using System;
using System.Numerics;
using Xunit;

namespace Nerrin.Engine.Tests;

/// <summary>The outlines that sprites are painted from.</summary>
public sealed class ShapeTests
{
    /// <summary>Far from an outline it doesn't matter how far, which saves most of the work. Near it, every pixel must look the same as without this shortcut.</summary>
    [Theory]
    [InlineData("M10 4 L44 9 L30 30 L52 47 L8 44 L20 24 Z M22 12 L36 12 L28 20 Z", true)]
    [InlineData("M5 50 C5 10 55 70 55 8 Q30 0 12 14", true)]
    [InlineData("M2 30 L58 24 M30 2 V58", false)]
    public void Only_distances_out_of_reach_are_rough(string path, bool filled)
    {
        var outline = new ShapeOutline.Path(path, filled);
        var (min, max) = outline.Bounds;
        Span<float> exact = stackalloc float[90], rough = stackalloc float[90];
        for (var y = 0.25f; y < 60; y += 0.5f)
        {
            var row = new PixelRow(y, 60 / 90f, First: 0);
            outline.Measure(row, 1000, exact);
            outline.Measure(row, 3, rough);
            for (var i = 0; i < exact.Length; i++)
            {
                if (MathF.Abs(exact[i]) <= 3) Assert.Equal(exact[i], rough[i]);
                else Assert.True(rough[i] * MathF.Sign(exact[i]) > 3, $"{row[i]} is {exact[i]} away, not {rough[i]}");
                var beside = Vector2.Max(min - row[i], row[i] - max);
                Assert.True(exact[i] >= Math.Max(beside.X, beside.Y), $"{row[i]} is outside the bounds");
            }
        }
    }
}
