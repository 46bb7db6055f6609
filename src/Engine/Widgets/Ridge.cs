namespace Nerrin.Engine;

/// <summary>
/// A skyline: an area below a line of heights, fading from one colour at its top to another at its foot.
/// Two equal heights make a plain gradient.
/// </summary>
public sealed class Ridge : Widget
{
    /// <summary>The heights of the line at equal distances from left to right, as shares of the widget's height from 0 to 1.</summary>
    public float[] Heights = [1, 1];
    public Color Low = Color.White;
    /// <summary>
    /// The width after which the line repeats, so that trees keep their shape on a wide screen. If 0, it is stretched across the whole widget instead.
    /// </summary>
    public int Period;

    internal override void Paint(Brush brush)
    {
        if (Heights.Length < 2) return;
        var (min, max) = Rectangle;
        var step = (Period > 0 ? Period : max.X - min.X) / (Heights.Length - 1);
        if (step <= 0) return;
        // The repetition begins in the middle, so that a wider window shows more on both sides.
        var middle = Period > 0 ? (min.X + max.X) / 2 : min.X;
        var last = Heights.Length - 1;
        for (var i = (int)MathF.Floor((min.X - middle) / step); middle + i * step < max.X; i++)
        {
            var at = (i % last + last) % last;
            float left = middle + i * step, right = left + step;
            var (a, b) = (Heights[at], Heights[at + 1]);
            if (left < min.X) (a, left) = (a + (b - a) * (min.X - left) / step, min.X);
            if (right > max.X) (b, right) = (b + (a - b) * (right - max.X) / step, max.X);
            Vector2 from = new(left, float.Lerp(min.Y, max.Y, a)), to = new(right, float.Lerp(min.Y, max.Y, b));
            brush.Strip(from, to, min.Y, Color.Lerp(Low, Color, a), Color.Lerp(Low, Color, b), Low);
        }
    }
}
