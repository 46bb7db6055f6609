namespace Nerrin.Engine;

public enum TouchPhase { Start, Held, End }

/// <summary>One finger on the screen; the left mouse button is finger 0. Points are pixels from the lower left.</summary>
public sealed class Touch
{
    public int Finger { get; internal set; }
    public TouchPhase Phase { get; internal set; }
    public Vector2 Start { get; internal set; }
    public Vector2 Position { get; internal set; }
    /// <summary>How far the finger has moved since the last frame.</summary>
    public Vector2 Delta { get; internal set; }
    public double StartTime { get; internal set; }
    /// <summary>Whether the touch began on a widget, so that the world must ignore its start.</summary>
    public bool OverUI { get; internal set; }

    /// <summary>The object of the widget that the touch began on, and the one now under the finger.</summary>
    public SceneObject? Pressed { get; internal set; }
    public SceneObject? Over { get; internal set; }
    /// <summary>What the pressed button showed at that time. If it shows something else when the touch ends, the click isn't meant for that.</summary>
    internal string Look { get; set; } = "";
    /// <summary>A button that was busy when it was touched, and will carry out the click afterwards.</summary>
    internal SceneObject? ClicksAhead { get; set; }
    /// <summary>Whether the finger has moved farther than a hand might tremble.</summary>
    public bool Dragging { get; internal set; }
    /// <summary>Set by a listener that has used the touch for something else, such as a drag, so that it doesn't count as a click.</summary>
    public bool NoClick { get; set; }

    /// <summary>When a frame last saw the finger down.</summary>
    internal double SeenAt { get; set; }
    /// <summary>How long the finger was seen down. Even in slow frames, a short touch stays short.</summary>
    public double Seconds => SeenAt - StartTime;
}

/// <summary>The fingers on the screen. Widgets get each touch before the world does. Listeners may leave while they are being called.</summary>
public static class Touches
{
    static readonly List<Touch> all = [];
    static readonly List<(int Finger, TouchPhase Phase, Vector2 Position)> fed = [];
    static readonly Listeners<Touch> started = new("a touch's start"), held = new("a held touch"), ended = new("a touch's end");
    static readonly Listeners<float> pinched = new("a pinch");
    static bool mouseDown;

    public static event Action<Touch> Started { add => started.Add(value); remove => started.Remove(value); }
    /// <summary>Called in each frame between the start and the end of a touch, even if the finger hasn't moved.</summary>
    public static event Action<Touch> Held { add => held.Add(value); remove => held.Remove(value); }
    public static event Action<Touch> Ended { add => ended.Add(value); remove => ended.Remove(value); }
    /// <summary>
    /// Called with the number of notches when the wheel is turned over the world. The wheel stands for two fingers: a positive number moves them
    /// apart, which brings the camera closer.
    /// </summary>
    public static event Action<float> Pinched { add => pinched.Add(value); remove => pinched.Remove(value); }

    public static IReadOnlyList<Touch> All => all;

    /// <summary>The position of the mouse, whether a button is pressed or not.</summary>
    public static Vector2 Pointer => RawInput.Pointer;

    /// <summary>The touch whose event is being handled, or else the last one; null while a key is standing in for a finger.</summary>
    public static Touch? Current { get; internal set; }

    /// <summary>Adds a touch, for tests and scripted play. Touches take effect in the next frame, in the order of the calls.</summary>
    public static void Feed(int finger, TouchPhase phase, Vector2 position) => fed.Add((finger, phase, position));

    internal static void Step()
    {
        FeedMouse();
        for (var i = 0; i < all.Count; i++) all[i].Delta = Vector2.Zero;
        for (var i = 0; i < fed.Count; i++) Take(fed[i].Finger, fed[i].Phase, fed[i].Position);
        fed.Clear();
        for (var i = 0; i < all.Count; i++) Hold(all[i]);
        if (all.Count == 0) WidgetEvents.Hover(RawInput.Pointer);
        if (RawInput.Wheel != 0 && !WidgetEvents.Scroll(RawInput.Pointer, RawInput.Wheel)) pinched.Call(RawInput.Wheel);
    }

    static void FeedMouse()
    {
        // It is no longer known where the button was released, but hands pause before dropping something.
        var isAnew = RawInput.Left && mouseDown && RawInput.PressedAnew;
        var letGo = isAnew || RawInput.MovedSinceRelease ? Of(0)?.Position ?? RawInput.Pointer : RawInput.Pointer;
        if (isAnew) Feed(0, TouchPhase.End, letGo);
        if (RawInput.Left && !mouseDown || isAnew) Feed(0, TouchPhase.Start, RawInput.Pointer - RawInput.MovedSincePress);
        else if (RawInput.Left) Feed(0, TouchPhase.Held, RawInput.Pointer);
        else if (mouseDown) Feed(0, TouchPhase.End, letGo);
        mouseDown = RawInput.Left;
    }

    static void Take(int finger, TouchPhase phase, Vector2 position)
    {
        var touch = Of(finger);
        if (phase == TouchPhase.Start)
        {
            if (touch == null) Begin(finger, position);
            return;
        }
        if (touch == null) return;
        touch.Delta += position - touch.Position;
        touch.Position = position;
        if (phase == TouchPhase.End) End(touch);
    }

    static Touch? Of(int finger)
    {
        foreach (var touch in all) if (touch.Finger == finger) return touch;
        return null;
    }

    static void Begin(int finger, Vector2 position)
    {
        var touch = new Touch { Finger = finger, Start = position, Position = position, StartTime = Clock.RealNow, SeenAt = Clock.RealNow };
        all.Add(touch);
        Current = touch;
        Sight.MakeRoom(Key.None);
        WidgetEvents.Press(touch);
        started.Call(touch);
    }

    static void Hold(Touch touch)
    {
        var isNew = touch.Phase == TouchPhase.Start;
        touch.Phase = TouchPhase.Held;
        if (isNew) return;
        touch.SeenAt = Clock.RealNow;
        Current = touch;
        WidgetEvents.Hold(touch);
        held.Call(touch);
    }

    static void End(Touch touch)
    {
        touch.Phase = TouchPhase.End;
        all.Remove(touch);
        Current = touch;
        Sight.NotePress();
        WidgetEvents.Release(touch);
        ended.Call(touch);
    }

    internal static void Reset()
    {
        all.Clear();
        fed.Clear();
        started.Clear();
        held.Clear();
        ended.Clear();
        pinched.Clear();
        Current = null;
        mouseDown = false;
    }
}
