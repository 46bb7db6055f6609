using Raylib_cs;

namespace Nerrin.Engine;

/// <summary>
/// Finds what a hand does between two frames: clicks that begin and end there, as taps on a touchpad do, and a button that is let go and pressed
/// again. raylib only tells how the buttons stand now. Its gestures give the rest away: every button event changes the current gesture, and a
/// press also wipes the drag vector.
/// </summary>
static class QuickClicks
{
    /// <summary>A gesture that a mouse never makes. Once set, it stays until a button goes down or up.</summary>
    const Gesture Untouched = Gesture.PinchOut;
    /// <summary>raylib's number for the automation event that sets the current gesture.</summary>
    const uint SetGesture = 17;

    static bool othersWereUp, leftWasDown, hasClicked;

    /// <summary>
    /// Clicked: a button went down and up since the last frame; which one can't be told. PressedAnew: the left button, which was down or clicked in the last
    /// frame, was let go since, and pressed again. To be called once a frame.
    /// </summary>
    public static (bool Clicked, bool PressedAnew) Poll()
    {
        bool leftIsDown = Raylib.IsMouseButtonDown(MouseButton.Left), othersAreUp = true;
        for (var button = MouseButton.Right; button <= MouseButton.Back; button++) othersAreUp &= Raylib.IsMouseButtonUp(button);
        // Where another button goes down or up, nothing can be told of the left one.
        var wasTouched = othersWereUp && othersAreUp && Raylib.GetGestureDetected() != Untouched;
        var clicked = wasTouched && !leftWasDown && !leftIsDown && Raylib.GetGestureDragVector() == Vector2.Zero;
        // On a slow machine the two halves of a double click lie in two frames that follow each other.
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
