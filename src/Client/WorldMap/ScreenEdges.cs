namespace Mox.Manager;

/// <summary>Finds where lines cross the edges of the screen. Points are in pixels from the lower left.</summary>
static class ScreenEdges
{
    /// <summary>Whether two lines cross, and where. Lines that only touch don't count.</summary>
    public static bool Cross(Vector2 a, Vector2 b, Vector2 c, Vector2 d, out Vector2 point)
    {
        point = default;
        float toC = Side(a, b, c), toD = Side(a, b, d);
        if (toC * toD >= 0) return false;
        float toA = Side(c, d, a), toB = toA + toC - toD;
        if (toA * toB >= 0) return false;
        point = a + toA / (toD - toC) * (b - a);
        return true;

        static float Side(Vector2 p, Vector2 q, Vector2 r) => (p.X - r.X) * (q.Y - r.Y) - (p.Y - r.Y) * (q.X - r.X);
    }

    /// <summary>The screen's edges: left, top, right, bottom. The lowest part of the screen can be left out.</summary>
    static (Vector2 From, Vector2 To)[] Of(Vector2 screen, float bottom) =>
    [
        (new(0, bottom), new(0, screen.Y)),
        (new(0, screen.Y), screen),
        (screen, new(screen.X, bottom)),
        (new(screen.X, bottom), new(0, bottom)),
    ];

    public static List<Vector2> Crossings(Vector2 from, Vector2 to, Vector2 screen)
    {
        var points = new List<Vector2>();
        foreach (var edge in Of(screen, 0))
            if (Cross(from, to, edge.From, edge.To, out var point)) points.Add(point);
        return points;
    }

    public static bool Holds(Vector2 point, Vector2 screen) =>
        point.X >= 0 && point.Y >= 0 && point.X <= screen.X && point.Y <= screen.Y;

    /// <summary>
    /// The position of the arrow to a target off the screen, relative to the screen's centre, and its angle clockwise from up. False if no arrow is needed.
    /// </summary>
    public static bool Arrow(Vector2 target, Vector2 screen, float bottom, out float angle, out Vector2 place)
    {
        angle = 0;
        place = Vector2.Zero;
        if (Holds(target, screen)) return false;
        var centre = screen / 2;
        foreach (var edge in Of(screen, bottom))
        {
            if (!Cross(target, centre, edge.From, edge.To, out var at)) continue;
            place = at - centre;
            angle = Angles.Wrap(MathF.Atan2(place.X, place.Y) * Angles.ToDegrees);
            return true;
        }
        return false;
    }
}
