namespace Mox.GUI.BubbleMsg;

/// <summary>Sits on a group of short texts, and moves it away from everything that the player has to read or press.</summary>
public sealed class StepsAside : Component
{
    /// <summary>Where the group is while the screen is upright; zero when it is at the same place as on a wide screen.</summary>
    public Vector3 upright;
    /// <summary>How far most of the group's texts reach to its left and to its right.</summary>
    public Vector2 reach = new(-250, 250);
    /// <summary>How far most of the group's texts reach above and below their place.</summary>
    public float height = 25, depth = 25;
    /// <summary>Whether the group also avoids the frames in which somebody speaks.</summary>
    public bool heedsWords;

    Vector3? home;

    /// <summary>Whether the group had to move, and lies over a window's title, where there is room for one line.</summary>
    [NotData] public bool IsAside { get; private set; }

    public override void FrameStep()
    {
        home ??= Transform.LocalPosition;
        var place = upright != Vector3.Zero && GuiMgr.Instance.isScreenVertical ? upright : home.Value;
        var lowest = depth + SecondLine;
        IsAside = false;
        // What has made room for one frame may lie on another then, so each is looked at twice.
        for (var look = 0; look < 2; look++)
            foreach (var kept in KeepsClear.Shown)
            {
                if (!Avoids(kept) || kept.WayOut(Transform.Parent!, place, reach, height, lowest) is not { } free) continue;
                IsAside |= free.Y != place.Y;
                place = free;
            }
        if (place != Transform.LocalPosition) Transform.LocalPosition = place;
    }

    /// <summary>How much lower the group reaches while two lines of it show.</summary>
    float SecondLine
    {
        get
        {
            var lowest = 0f;
            for (var i = 0; i < Transform.ChildCount; i++)
                if (Transform.GetChild(i).Object is { ActiveSelf: true } text && text.GetComponent<BubbleMsg>() is { } bubble) lowest = Math.Max(lowest, bubble.BelowFirstLine);
            return lowest;
        }
    }

    bool Avoids(KeepsClear kept) => !kept.hidesPlates && (heedsWords || !kept.words) && !kept.IsLeaving;

    /// <summary>Whether a text that is moved up to this place would cover something again.</summary>
    internal bool IsTaken(Vector3 place) => KeepsClear.Shown.Any(kept => Avoids(kept) && kept.WayOut(Transform, place, reach, height, depth) != null);
}

/// <summary>Sits on the frame of a window, of an advice, or of something that is said, or on a button: short texts must not cover it.</summary>
public sealed class KeepsClear : Component
{
    /// <summary>
    /// Gap: how far above or below the frame texts go. OnTitle: how far below its upper edge a line goes when it has to cover the title. Beside: how far to the
    /// right of the frame texts begin.
    /// </summary>
    const float Gap = 19, OnTitle = 38, Beside = 40, HalfLine = 25, Behind = 1000;

    internal static HashSet<KeepsClear> Shown { get; } = [];

    /// <summary>Whether somebody speaks in this frame. Such frames come and go over the game, and only some texts avoid them.</summary>
    public bool words;
    /// <summary>Whether a unit's name and health bar hide when this would cover them, as the ring over a crate does. Short texts stay where they are.</summary>
    public bool hidesPlates;

    internal bool IsLeaving => Object.GetComponentInParent<Panel>() is { Leaving: true };

    public override void OnEnable() => Shown.Add(this);
    public override void OnDisable() => Shown.Remove(this);

    HUD.ScreenArea? SaidIn => words ? Area : null;

    /// <summary>Where this frame shows on the screen.</summary>
    HUD.ScreenArea? Area => MathF.Abs(Transform.Position.Z) < Behind && GetComponent<Widget>() is { Alpha: > 0, Rectangle: var (min, max) }
        ? HUD.ScreenArea.Of(Transform, min, max) : null;

    /// <summary>Whether somebody speaks in a frame over that part of the screen.</summary>
    internal static bool IsSaidOver(HUD.ScreenArea area)
    {
        foreach (var kept in Shown) if (kept.SaidIn is { } said && area.Meets(said)) return true;
        return false;
    }

    internal static bool HidesPlate(HUD.ScreenArea plate)
    {
        foreach (var kept in Shown) if (kept is { hidesPlates: true, Area: { } area } && plate.Meets(area)) return true;
        return false;
    }

    /// <summary>Adds the areas in which somebody speaks, and the name of the place.</summary>
    internal static void AddSaid(List<HUD.ScreenArea> areas)
    {
        foreach (var kept in Shown) if (kept.SaidIn is { } said) areas.Add(said);
    }

    /// <summary>Where a group of texts has to go so that it doesn't cover the frame; null when it doesn't cover it.</summary>
    internal Vector3? WayOut(Transform space, Vector3 place, Vector2 reach, float height, float depth)
    {
        if (GetComponent<Widget>() is not { Alpha: > 0, Height: > 0 } frame || UIRoot.All is not [var root, ..]) return null;
        var min = space.ToLocal(Transform.ToWorld(new Vector3(frame.Rectangle.Min, 0)));
        var max = space.ToLocal(Transform.ToWorld(new Vector3(frame.Rectangle.Max, 0)));
        // This frame belongs to something that can't be seen, and waits far behind the middle of the screen.
        if (MathF.Abs(min.Z) > Behind) return null;
        if (place.Y < min.Y - HalfLine || place.Y > max.Y + depth || place.X + reach.Y < min.X || place.X + reach.X > max.X) return null;
        // Above a window at the left, such as the chat, lies the hero's health, and beside it there is room.
        if (!words && max.X < place.X) return place with { X = max.X + Beside - reach.X };
        var highest = Edge(1) - height;
        var y = max.Y + Gap + HalfLine < highest ? Math.Min(max.Y + Gap + depth, highest)
            : min.Y - Gap - HalfLine - height > Edge(-1) ? min.Y - Gap - height : Math.Min(max.Y - OnTitle, highest);
        // Over a narrow frame the texts aren't moved sideways: it may be at the edge of the screen, where they have no room above its middle.
        return new Vector3(words || max.X - min.X < reach.Y - reach.X ? place.X : (min.X + max.X) / 2, y, place.Z);

        float Edge(int side) => space.ToLocal(new Vector3(root.Center.X, root.Center.Y + side * root.ActiveHeight / 2, 0)).Y;
    }
}
