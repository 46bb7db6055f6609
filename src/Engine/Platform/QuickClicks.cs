using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>
/// Detects what the mouse buttons do between two frames: clicks that begin and end there, such as taps on a touchpad, and a button that is released
/// and pressed again. raylib only reports whether the buttons are down now, but its gestures give the rest away: every button event changes the
/// current gesture, and a press also clears the drag vector.
/// </summary>
static class QuickClicks
{
    /// <summary>A gesture that a mouse never makes. Once set, it stays until a button is pressed or released.</summary>
    const Gesture Untouched = Gesture.PinchOut;
    /// <summary>raylib's number for the automation event that sets the current gesture.</summary>
    const uint SetGesture = 17;

    static bool othersWereUp, leftWasDown, hasClicked;

    /// <summary>
    /// Clicked: a button was pressed and released since the last frame, though there is no telling which one. PressedAnew: the left button, which was
    /// down or clicked in the last frame, has since been released and pressed again. Call this once a frame.
    /// </summary>
    public static (bool Clicked, bool PressedAnew) Poll()
    {
        bool leftIsDown = Raylib.IsMouseButtonDown(MouseButton.Left), othersAreUp = true;
        for (var button = MouseButton.Right; button <= MouseButton.Back; button++) othersAreUp &= Raylib.IsMouseButtonUp(button);
        // If another button is pressed or released, nothing can be said about the left one.
        var wasTouched = othersWereUp && othersAreUp && Raylib.GetGestureDetected() != Untouched;
        var clicked = wasTouched && !leftWasDown && !leftIsDown && Raylib.GetGestureDragVector() == Vector2.Zero;
        // On a slow machine, the two halves of a double click can fall into two successive frames.
        var pressedAnew = wasTouched && leftWasDown && leftIsDown || hasClicked && (clicked || leftIsDown);
        (othersWereUp, leftWasDown, hasClicked) = (othersAreUp, leftIsDown, clicked);
        Mark();
        return (clicked, pressedAnew);
    }

    static unsafe void Mark()
    {
        var mark = new AutomationEvent { Type = SetGesture };
        mark.Params[0] = (int)Untouched;
        Raylib.PlayAutomationEvent(mark);
    }
}
