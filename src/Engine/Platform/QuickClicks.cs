using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>
/// Finds clicks that begin and end between two frames, as taps on a touchpad do; raylib only tells how the buttons stand now.
/// Its gestures give such a click away: every button event changes the current gesture, and a press also wipes the drag vector.
/// </summary>
static class QuickClicks
{
    /// <summary>A gesture that a mouse never makes. Once set, it stays until a button goes down or up.</summary>
    const Gesture Untouched = Gesture.PinchOut;
    /// <summary>raylib's number for the automation event that sets the current gesture.</summary>
    const uint SetGesture = 17;

    static bool allWereUp;

    /// <summary>Whether a button was clicked between the last frame and this one; which button can't be told. To be called once a frame.</summary>
    public static bool Poll()
    {
        var allAreUp = true;
        for (var button = MouseButton.Left; button <= MouseButton.Back; button++) allAreUp &= Raylib.IsMouseButtonUp(button);
        var clicked = allWereUp && allAreUp && Raylib.GetGestureDetected() != Untouched && Raylib.GetGestureDragVector() == Vector2.Zero;
        allWereUp = allAreUp;
        Mark();
        return clicked;
    }

    static unsafe void Mark()
    {
        var mark = new AutomationEvent { Type = SetGesture };
        mark.Params[0] = (int)Untouched;
        Raylib.PlayAutomationEvent(mark);
    }
}
