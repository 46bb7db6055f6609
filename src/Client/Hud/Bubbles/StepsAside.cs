namespace Mox.GUI.BubbleMsg;

/// <summary>On a group of short texts: they leave what the player reads or presses clear, in every shape of the screen.</summary>
public sealed class StepsAside : Component
{
    /// <summary>Where the group stands on an upright screen; all zero: where it stands on a wide one.</summary>
    public Vector3 upright;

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
            if (kept.IsLeaving || kept.WayOut(Transform.Parent!, place) is not { } free) continue;
            place = free;
            IsAside = true;
        }
        if (place != Transform.LocalPosition) Transform.LocalPosition = place;
    }
}

/// <summary>On the frame of a window, or of an advice: no short text lies over what is in it.</summary>
public sealed class KeepsClear : Component
{
    /// <summary>From the frame's upper edge to a line above it, and to one over the title; and half of what most texts take up.</summary>
    const float Above = 44, OnTitle = 38, HalfLine = 25, HalfText = 250;

    internal static HashSet<KeepsClear> Shown { get; } = [];

    internal bool IsLeaving => Object.GetComponentInParent<Panel>() is { Leaving: true };

    public override void OnEnable() => Shown.Add(this);
    public override void OnDisable() => Shown.Remove(this);

    /// <summary>Null for a place that isn't in the way.</summary>
    internal Vector3? WayOut(Transform space, Vector3 place)
    {
        if (GetComponent<Widget>() is not { } frame || UIRoot.All is not [var root, ..]) return null;
        var min = space.ToLocal(Transform.ToWorld(new Vector3(frame.Rectangle.Min, 0)));
        var max = space.ToLocal(Transform.ToWorld(new Vector3(frame.Rectangle.Max, 0)));
        if (place.Y < min.Y - HalfLine || place.Y > max.Y + HalfLine || place.X + HalfText < min.X || place.X - HalfText > max.X) return null;
        var edge = space.ToLocal(new Vector3(root.Center.X, root.Center.Y + root.ActiveHeight / 2, 0)).Y;
        return new Vector3((min.X + max.X) / 2, max.Y + Above + HalfLine < edge ? max.Y + Above : max.Y - OnTitle, place.Z);
    }
}
