namespace Nerrin.Engine;

/// <summary>One painted layer of a sprite.</summary>
sealed record ShapeLayer(ShapeOutline Outline, Color Top, Color Bottom, float Stroke, float Blur, bool Cut)
{
    readonly (Vector2 Min, Vector2 Max) bounds = Outline.Bounds;

    /// <summary>Paints over a row of pixels.</summary>
    /// <param name="share">The row's distance from the top, as a share of the sprite's height.</param>
    /// <param name="pixel">The size of a pixel in the outline's units.</param>
    /// <param name="distances">Room for as many numbers as there are pixels.</param>
    public void Paint(Span<Color> row, in PixelRow points, float share, float pixel, Span<float> distances)
    {
        var paint = Color.Lerp(Top, Bottom, share);
        var soft = Math.Max(Blur, pixel);
        // A little farther than the paint extends from the outline, so that rounding can't matter.
        var reach = (Stroke + soft) * 0.51f + 0.1f;
        var isInReach = points.Y > bounds.Min.Y - reach && points.Y < bounds.Max.Y + reach;
        var from = isInReach ? Math.Clamp(points.At(bounds.Min.X - reach), 0, row.Length) : row.Length;
        var to = isInReach ? Math.Clamp(points.At(bounds.Max.X + reach) + 1, from, row.Length) : row.Length;
        PassBy(row[..from], paint);
        PassBy(row[to..], paint);

        Outline.Measure(points with { First = from }, reach, distances[from..to]);
        // Most pixels look like the one before them.
        var (below, cover, mixed) = (Color.Clear, -1f, Color.Clear);
        for (var i = from; i < to; i++)
        {
            var next = Cover(distances[i], soft);
            if (next != cover || row[i].AsVector != below.AsVector) mixed = Mix(below = row[i], paint, cover = next);
            row[i] = mixed;
        }
    }

    /// <summary>How much of a point is covered with paint, from 0 to 1.</summary>
    float Cover(float distance, float soft)
    {
        if (Stroke > 0) distance = MathF.Abs(distance) - Stroke / 2;
        var cover = Math.Clamp(0.5f - distance / soft, 0, 1);
        return Blur > 0 ? cover * cover * (3 - 2 * cover) : cover;
    }

    Color Mix(Color below, Color paint, float cover)
    {
        if (Cut) return below.WithAlpha(below.A * (1 - cover));
        var a = paint.A * cover;
        var alpha = a + below.A * (1 - a);
        // An empty point keeps the paint's colour, so that smoothing at the rim does not darken it.
        if (alpha <= 0) return below.A > 0 || cover > 0 ? below : paint.WithAlpha(0);
        return Color.Lerp(below, paint, a / alpha).WithAlpha(alpha);
    }

    /// <summary>Does the same as <see cref="Mix"/> for pixels that no paint reaches, only faster.</summary>
    void PassBy(Span<Color> row, Color paint)
    {
        if (Cut) return;
        foreach (ref var color in row) if (color.A <= 0) color = paint.WithAlpha(0);
    }
}
