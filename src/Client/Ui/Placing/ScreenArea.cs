using System.Linq;

namespace Mox.GUI.HUD;

/// <summary>A rectangle of the screen, in pixels.</summary>
readonly record struct ScreenArea(Vector2 Low, Vector2 High)
{
    const float Gap = 6;

    public static ScreenArea Of(Transform space, Vector2 min, Vector2 max) => new(PanelSpace.ToScreen(space, min), PanelSpace.ToScreen(space, max));

    public ScreenArea Within(float width)
    {
        var way = new Vector2(Math.Max(0, Gap - Low.X) + Math.Min(0, width - Gap - High.X), 0);
        return new(Low + way, High + way);
    }

    public bool Meets(ScreenArea other) => Low.X < other.High.X && other.Low.X < High.X && Low.Y < other.High.Y && other.Low.Y < High.Y;

    /// <summary>The shortest way that doesn't lead off the screen.</summary>
    public ScreenArea Beside(ScreenArea thing)
    {
        var (low, high) = (Low, High);
        Vector2[] ways =
        [
            new(0, thing.Low.Y - Gap - high.Y), new(0, thing.High.Y + Gap - low.Y), new(thing.Low.X - Gap - high.X, 0), new(thing.High.X + Gap - low.X, 0),
        ];
        var way = ways.Where(way => low.X + way.X >= 0 && low.Y + way.Y >= 0 && high.X + way.X <= Screen.Width && high.Y + way.Y <= Screen.Height)
            .DefaultIfEmpty().MinBy(way => way.LengthSquared());
        return new(low + way, high + way);
    }
}
