using System.Linq;

namespace Mox.GUI.HUD;

/// <summary>A name over the map steps aside from the buttons and panels that lie over both; its line goes meanwhile.</summary>
public sealed class MakesWay : Component
{
    const float Gap = 6;
    /// <summary>Away from one it may come to lie under the next.</summary>
    const int Tries = 4;

    /// <summary>What lies over the map: the same for all names of a frame.</summary>
    static readonly List<Area> things = [];
    static long listedAt = -1;

    public SceneObject label = null!, leader = null!;
    Vector3? home;

    public override void LateStep()
    {
        if (label.GetComponent<Widget>() is not { } widget || GuiMgr.panelCache[(int)PanelId.WorldHUD] is not { ActiveInHierarchy: true } hud) return;
        var place = label.Transform;
        place.LocalPosition = home ??= place.LocalPosition;
        var (min, max) = widget.Rectangle;
        var own = Area.Of(place, min, max);
        var pin = PanelSpace.ToScreen(Transform, Vector2.Zero);
        // Of a place at the screen's edge the whole name shows.
        var at = pin.X > 0 && pin.X < Screen.Width ? own.Within(Screen.Width) : own;
        if (listedAt != Clock.Frame) List(hud);
        for (var i = 0; i < Tries && things.FindIndex(at.Meets) is >= 0 and var met; i++) at = at.Beside(things[met]);
        leader.SetActive(at.Low.Y == own.Low.Y && pin.X > at.Low.X && pin.X < at.High.X);
        if (at != own) place.LocalPosition += PanelSpace.OfScreen(Transform, at.Low) - PanelSpace.OfScreen(Transform, own.Low);
    }

    static void List(SceneObject hud)
    {
        listedAt = Clock.Frame;
        things.Clear();
        foreach (var area in hud.GetComponentsInChildren<TouchArea>())
            if (area.GetComponent<Widget>() is { Rectangle: var (min, max) }) things.Add(Area.Of(area.Transform, min, max));
    }

    /// <summary>A rectangle of the screen, in pixels.</summary>
    readonly record struct Area(Vector2 Low, Vector2 High)
    {
        public static Area Of(Transform space, Vector2 min, Vector2 max) => new(PanelSpace.ToScreen(space, min), PanelSpace.ToScreen(space, max));

        public Area Within(float width)
        {
            var way = new Vector2(Math.Max(0, Gap - Low.X) + Math.Min(0, width - Gap - High.X), 0);
            return new(Low + way, High + way);
        }

        public bool Meets(Area other) => Low.X < other.High.X && other.Low.X < High.X && Low.Y < other.High.Y && other.Low.Y < High.Y;

        /// <summary>The shortest way that doesn't lead off the screen.</summary>
        public Area Beside(Area thing)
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
}
