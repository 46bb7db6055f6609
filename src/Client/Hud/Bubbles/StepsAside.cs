namespace Mox.GUI.BubbleMsg;

/// <summary>On a group of short texts: they leave what the player reads or presses clear, in every shape of the screen.</summary>
public sealed class StepsAside : Component
{
    /// <summary>Where the group stands on an upright screen; all zero: where it stands on a wide one.</summary>
    public Vector3 upright;
    /// <summary>How far most of its texts run, from the group to the left and to the right.</summary>
    public Vector2 reach = new(-250, 250);
    /// <summary>Also what somebody says is left clear.</summary>
    public bool heedsWords;

    Vector3? home;

    /// <summary>It lies over a window's title, where there is room for one line.</summary>
    [NotData] public bool IsAside { get; private set; }

    public override void FrameStep()
    {
        home ??= Transform.LocalPosition;
        var place = upright != Vector3.Zero && GuiMgr.Instance.isScreenVertical ? upright : home.Value;
        IsAside = false;
        foreach (var kept in KeepsClear.Shown)
        {
            if (!Heeds(kept) || kept.WayOut(Transform.Parent!, place, reach) is not { } free) continue;
            place = free;
            IsAside = true;
        }
        if (place != Transform.LocalPosition) Transform.LocalPosition = place;
    }

    bool Heeds(KeepsClear kept) => (heedsWords || !kept.words) && !kept.IsLeaving;

    /// <summary>An older text, lifted so far, would lie over what is left clear.</summary>
    internal bool IsTaken(Vector3 place)
    {
        foreach (var kept in KeepsClear.Shown)
            if (Heeds(kept) && kept.WayOut(Transform, place, reach) != null) return true;
        return false;
    }
}

/// <summary>On the frame of a window, of an advice, or of words: no short text lies over what is in it.</summary>
public sealed class KeepsClear : Component
{
    /// <summary>From the frame's upper edge to a line above it, and to one over the title.</summary>
    const float Above = 44, OnTitle = 38, HalfLine = 25, Behind = 1000;

    internal static HashSet<KeepsClear> Shown { get; } = [];

    /// <summary>They come and go over the game, and only some texts heed them.</summary>
    public bool words;

    internal bool IsLeaving => Object.GetComponentInParent<Panel>() is { Leaving: true };

    public override void OnEnable() => Shown.Add(this);
    public override void OnDisable() => Shown.Remove(this);

    /// <summary>Null for a place that isn't in the way.</summary>
    internal Vector3? WayOut(Transform space, Vector3 place, Vector2 reach)
    {
        if (GetComponent<Widget>() is not { Alpha: > 0 } frame || UIRoot.All is not [var root, ..]) return null;
        var min = space.ToLocal(Transform.ToWorld(new Vector3(frame.Rectangle.Min, 0)));
        var max = space.ToLocal(Transform.ToWorld(new Vector3(frame.Rectangle.Max, 0)));
        // What hangs over something out of sight waits far behind the screen's middle.
        if (MathF.Abs(min.Z) > Behind) return null;
        if (place.Y < min.Y - HalfLine || place.Y > max.Y + HalfLine || place.X + reach.Y < min.X || place.X + reach.X > max.X) return null;
        var y = max.Y + Above + HalfLine < Edge(1) ? max.Y + Above : min.Y - Above - HalfLine > Edge(-1) ? min.Y - Above : max.Y - OnTitle;
        // Over the middle of a card at the edge there is no room for them.
        return new Vector3(words || max.X - min.X < reach.Y - reach.X ? place.X : (min.X + max.X) / 2, y, place.Z);

        float Edge(int side) => space.ToLocal(new Vector3(root.Center.X, root.Center.Y + side * root.ActiveHeight / 2, 0)).Y;
    }
}
