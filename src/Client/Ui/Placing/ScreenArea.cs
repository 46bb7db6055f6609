namespace Mox.GUI.HUD;

/// <summary>A rectangle of the screen, in pixels.</summary>
readonly record struct ScreenArea(Vector2 Low, Vector2 High)
{
    const float Gap = 6;

    public static ScreenArea Of(Transform space, Vector2 min, Vector2 max) => new(PanelSpace.ToScreen(space, min), PanelSpace.ToScreen(space, max));

    /// <summary>Whether something at that depth was moved out of sight, far behind everything that the interface's camera can see.</summary>
    public static bool IsAway(float depth) => MathF.Abs(depth) >= 1000;

    /// <summary>The area of the object's own widget; null while it isn't visible.</summary>
    public static ScreenArea? OfVisible(SceneObject thing) =>
        !IsAway(thing.Transform.Position.Z) && thing.GetComponent<Widget>() is { Alpha: > 0, Rectangle: var (min, max) } ? Of(thing.Transform, min, max) : null;

    /// <summary>Whether a visible part of the plate is at that point of the screen.</summary>
    public static bool IsAt(Vector2 screen, SceneObject plate)
    {
        foreach (var widget in plate.GetComponentsInChildren<Widget>())
            if (widget.Alpha > 0 && Of(widget.Transform, widget.Rectangle.Min, widget.Rectangle.Max).Holds(screen)) return true;
        return false;
    }

    public ScreenArea Within(float width)
    {
        var way = new Vector2(Math.Max(0, Gap - Low.X) + Math.Min(0, width - Gap - High.X), 0);
        return new(Low + way, High + way);
    }

    public bool Holds(Vector2 point) => Vector2.Clamp(point, Low, High) == point;

    public bool Meets(ScreenArea other) => Low.X < other.High.X && other.Low.X < High.X && Low.Y < other.High.Y && other.Low.Y < High.Y;

    public bool MeetsAny(List<ScreenArea> others)
    {
        foreach (var other in others)
            if (Meets(other)) return true;
        return false;
    }

    public bool LiesIn(ScreenArea other) => Low.X >= other.Low.X && Low.Y >= other.Low.Y && High.X <= other.High.X && High.Y <= other.High.Y;

    /// <summary>This area, moved sideways until it is clear of the things that it overlaps.</summary>
    public ScreenArea Beside(List<ScreenArea> things)
    {
        var at = this;
        foreach (var thing in things)
        {
            if (!at.Meets(thing)) continue;
            var (left, right) = (thing.Low.X - Gap - at.High.X, thing.High.X + Gap - at.Low.X);
            var way = new Vector2(-left < right ? left : right, 0);
            at = new(at.Low + way, at.High + way);
        }
        return at;
    }

    /// <summary>The nearest position where this area overlaps none of the others. If none is found after some tries, the area stays where it is.</summary>
    public ScreenArea ClearOf(List<ScreenArea> things)
    {
        const int Tries = 240;
        next.Clear();
        seen.Clear();
        next.Enqueue(this, 0);
        for (var i = 0; i < Tries && next.TryDequeue(out var at, out _); i++)
        {
            if (things.FindIndex(at.Meets) is not (>= 0 and var met)) return at;
            var thing = things[met];
            Try(at, new(0, thing.Low.Y - Gap - at.High.Y));
            Try(at, new(0, thing.High.Y + Gap - at.Low.Y));
            Try(at, new(thing.Low.X - Gap - at.High.X, 0));
            Try(at, new(thing.High.X + Gap - at.Low.X, 0));
        }
        return this;
    }

    static readonly PriorityQueue<ScreenArea, float> next = new();
    /// <summary>
    /// The positions that have been tried, in whole pixels. Without this list, the search could go back and forth between two obstacles for ever.
    /// </summary>
    static readonly HashSet<(int, int)> seen = [];
    /// <summary>Moves sideways count double, since a name beside its thing could be taken for a neighbour's.</summary>
    static readonly Vector2 sideways = new(2, 1);

    void Try(ScreenArea from, Vector2 way)
    {
        var (low, high) = (from.Low + way, from.High + way);
        // The area must not leave the screen. If it is partly outside already, it may stay so.
        if (low.X < Math.Min(0, Low.X) || low.Y < 0 || high.X > Math.Max(Screen.Width, High.X) || high.Y > Screen.Height) return;
        if (seen.Add(((int)MathF.Round(low.X), (int)MathF.Round(low.Y)))) next.Enqueue(new(low, high), ((low - Low) * sideways).LengthSquared());
    }
}
