namespace Nerrin.Engine;

// Once the player has clicked a tab, or something in a list, the top of a centred frame stays where it is when the frame's height changes.
public sealed partial class Stack
{
    /// <summary>The height at which the frame's top is held, measured from the centre of the screen; null until something in the frame is clicked.</summary>
    float? top;
    Vector2 screenOfTop;

    /// <summary>Keeps the top of the frame around an object where it is, until the frame closes or the window changes.</summary>
    internal static void HoldTop(SceneObject within)
    {
        for (var above = within.Transform; above != null; above = above.Parent)
            if (above.Object.GetComponent<Stack>() is { } stack && above.Object.GetComponent<Widget>() is { } frame && frame.Pivot.Direction().Y == 0 && ScreenAround(frame) is { } room)
                (stack.top, stack.screenOfTop) = (stack.top ?? Edge(frame, frame.Rectangle.Max), room);
    }

    public override void OnDisable() => top = null;

    static float Edge(Widget frame, Vector2 corner) => frame.Transform.LocalPosition.Y + corner.Y * frame.Transform.LocalScale.Y;

    static float Lowest(Widget frame) => frame.Transform.LocalPosition.Y - frame.Raised - ScreenAround(frame)!.Value.Y / 2;

    float? RoomBelowTop(Widget frame) => top - Lowest(frame);

    /// <summary>Holds the frame's top where it was, unless its lower end would leave the screen.</summary>
    void KeepTop(Widget frame)
    {
        if (top != null && ScreenAround(frame) != screenOfTop) top = null;
        var (min, max) = frame.Rectangle;
        var raised = top is { } held ? frame.Raised + Math.Max(held - Edge(frame, max), Lowest(frame) - Edge(frame, min)) : 0;
        if (raised == frame.Raised) return;
        frame.Raised = raised;
        frame.ResetAnchors();
    }
}
