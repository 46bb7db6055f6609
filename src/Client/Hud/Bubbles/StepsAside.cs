namespace Mox.GUI.BubbleMsg;

/// <summary>Moves the group of short texts on its object away from everything that the player has to read or press.</summary>
public sealed class StepsAside : Component
{
    /// <summary>The group's position while the screen is upright; zero if it is the same as on a wide screen.</summary>
    public Vector3 upright;
    /// <summary>How far most of the group's texts extend to the left and right.</summary>
    public Vector2 reach = new(-250, 250);
    /// <summary>How far most of the group's texts extend above and below their position.</summary>
    public float height = 25, depth = 25;
    /// <summary>Whether the group also avoids frames with speech.</summary>
    public bool heedsWords;

    Vector3? home;

    /// <summary>Whether the group had to move, and is now over a window's title, where there is room for only one line.</summary>
    [NotData] public bool IsAside { get; private set; }

    public override void FrameStep()
    {
        home ??= Transform.LocalPosition;
        var place = upright != Vector3.Zero && GuiMgr.Instance.isScreenVertical ? upright : home.Value;
        var lowest = depth + SecondLine;
        IsAside = false;
        // The place that is clear of one frame may lie on another, so each frame is checked twice.
        for (var look = 0; look < 2; look++)
            foreach (var kept in KeepsClear.Shown)
            {
                if (!Avoids(kept) || kept.WayOut(Transform.Parent!, place, reach, height, lowest) is not { } free) continue;
                IsAside |= free.Y != place.Y;
                place = free;
            }
        if (place != Transform.LocalPosition) Transform.LocalPosition = place;
    }

    /// <summary>How much lower the group extends while it shows two lines.</summary>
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

    bool Avoids(KeepsClear kept) => (heedsWords || !kept.words) && !kept.IsLeaving;

    /// <summary>Whether a text that is moved up to this place would cover something there, too.</summary>
    internal bool IsTaken(Vector3 place) => KeepsClear.Shown.Any(kept => Avoids(kept) && kept.WayOut(Transform, place, reach, height, depth) != null);
}

/// <summary>Marks a button, or the frame of a window, a piece of advice or speech, that short texts must not cover.</summary>
public sealed class KeepsClear : Component
{
    /// <summary>
    /// Gap: how far above or below the frame texts are placed. OnTitle: how far below its upper edge a line is placed when it has to cover the title. Beside:
    /// how far to the right of the frame texts begin.
    /// </summary>
    const float Gap = 19, OnTitle = 38, Beside = 40, HalfLine = 25;

    internal static HashSet<KeepsClear> Shown { get; } = [];

    /// <summary>Whether this frame holds speech. Such frames come and go over the game, and only some texts avoid them.</summary>
    public bool words;

    internal bool IsLeaving => Object.GetComponentInParent<Panel>() is { Leaving: true };

    public override void OnEnable() => Shown.Add(this);
    public override void OnDisable() => Shown.Remove(this);

    /// <summary>Where a group of texts has to move so that it doesn't cover the frame; null if it doesn't cover it.</summary>
    internal Vector3? WayOut(Transform space, Vector3 place, Vector2 reach, float height, float depth)
    {
        if (GetComponent<Widget>() is not { Alpha: > 0, Height: > 0 } frame || UIRoot.All is not [var root, ..]) return null;
        var min = space.ToLocal(Transform.ToWorld(new Vector3(frame.Rectangle.Min, 0)));
        var max = space.ToLocal(Transform.ToWorld(new Vector3(frame.Rectangle.Max, 0)));
        // This frame belongs to something that can't be seen.
        if (HUD.ScreenArea.IsAway(min.Z)) return null;
        if (place.Y < min.Y - HalfLine || place.Y > max.Y + depth || place.X + reach.Y < min.X || place.X + reach.X > max.X) return null;
        // A window on the left, such as the chat, has the hero's health above it, and room beside it.
        if (!words && max.X < place.X) return place with { X = max.X + Beside - reach.X };
        var highest = Edge(1) - height;
        var y = max.Y + Gap + HalfLine < highest ? Math.Min(max.Y + Gap + depth, highest)
            : min.Y - Gap - HalfLine - height > Edge(-1) ? min.Y - Gap - height : Math.Min(max.Y - OnTitle, highest);
        // Texts aren't moved sideways over a narrow frame, which may be at the edge of the screen, where there is no room above its middle.
        return new Vector3(words || max.X - min.X < reach.Y - reach.X ? place.X : (min.X + max.X) / 2, y, place.Z);

        float Edge(int side) => space.ToLocal(new Vector3(root.Center.X, root.Center.Y + side * root.ActiveHeight / 2, 0)).Y;
    }
}
