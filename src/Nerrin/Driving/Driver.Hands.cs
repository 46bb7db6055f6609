using System;
using System.Numerics;
using Nerrin.Engine;

namespace Nerrin.Driving;

// Mouse and keyboard input, fed in at the same point where the window does it. Points are pixels from the lower left.
partial class Driver
{
    /// <summary>Waits until the widget or the thing in the world is visible, still and uncovered, then clicks its centre.</summary>
    public void Click(string name) => Click(Reach(name));

    public void Click(SceneObject target) => Click(Reach(target.Name, () => target.OrNull()));

    /// <summary>Clicks a place in the world.</summary>
    public void Click(Vector3 place)
    {
        Until(() => IsSeen(OnScreen(place)), () => "the view doesn't stand still");
        Click(OnScreen(place));
    }

    public void Click(Vector2 point)
    {
        Grab(point);
        Drop();
    }

    /// <summary>Presses the mouse button on the widget and moves the mouse by that many pixels. The button stays down until <see cref="Drop"/>.</summary>
    public void Drag(string name, Vector2 by)
    {
        Grab(Reach(name));
        MoveMouse(RawInput.Pointer + by);
    }

    /// <summary>Drags one widget onto the other, and lets go.</summary>
    public void Drag(string name, string onto)
    {
        Grab(Reach(name));
        MoveMouse(PlaceOf(Find(onto)));
        Drop();
    }

    public void Grab(Vector2 point)
    {
        (RawInput.Pointer, RawInput.Left) = (point, true);
        Frame();
        Frame();
    }

    public void MoveMouse(Vector2 to)
    {
        const int Steps = 6;
        var from = RawInput.Pointer;
        for (var step = 1f; step <= Steps; step++)
        {
            RawInput.Pointer = Vector2.Lerp(from, to, step / Steps);
            Frame();
        }
    }

    public void Drop()
    {
        RawInput.Left = false;
        Frame();
        // The pointer moves out of the way, since a button under it would be highlighted in every picture.
        RawInput.Pointer = default;
    }

    /// <summary>Turns the mouse wheel over the widget; away from the user is positive.</summary>
    public void Scroll(string name, float notches)
    {
        (RawInput.Pointer, RawInput.Wheel) = (PlaceOf(Find(name)), notches);
        Frame();
    }

    /// <summary>Presses the key, and releases it as quickly as a finger would.</summary>
    public void Press(Key key) => Hold(key, 0.06 - FrameSeconds);

    public void Hold(Key key, double seconds) => Holding(key, () => Play(seconds));

    public void HoldUntil(Key key, string what, Func<bool> condition, double seconds = Patience) => Holding(key, () => Until(what, condition, seconds));

    public void Holding(Key key, Action meanwhile)
    {
        Keys.Feed(key, true);
        RawInput.Strike(key);
        Frame();
        meanwhile();
        Keys.Feed(key, false);
        Frame();
    }

    /// <summary>Types into the field that has the keyboard.</summary>
    public void Type(string text)
    {
        Until(() => Keys.Typing, () => "no field has the keyboard");
        RawInput.Type(text);
        Frame();
    }

    /// <summary>Presses Enter and types on at once, like someone who doesn't check whether a field has opened. The first letter comes in the same frame.</summary>
    public void Write(string text)
    {
        Keys.NotePress(Key.Enter);
        RawInput.Strike(Key.Enter);
        foreach (var letter in text)
        {
            var key = (Key)char.ToLowerInvariant(letter);
            // If the key is already being held, it is released first.
            Keys.Feed(key, false);
            RawInput.Type($"{letter}");
            RawInput.Strike(key);
            Keys.NotePress(key);
            Play(0.08);
            Keys.NoteUp(key);
            Keys.NoteUp(Key.Enter);
            Play(0.08);
        }
    }

    /// <summary>Waits until the thing can be clicked, and returns the point to click.</summary>
    public Vector2 Reach(string name) => Reach(name, () => Scenes.Find(name));

    Vector2 Reach(string name, Func<SceneObject?> find)
    {
        var (point, hindrance) = ((Vector2?)null, (string?)null);
        Until(() => (hindrance = Hindrance()) == null, () => $"'{name}' {hindrance}");
        return point!.Value;

        string? Hindrance()
        {
            if (find() is not { } target) return "does not show";
            (var before, point) = (point, PlaceOf(target));
            var at = point.Value;
            if (at.X < 0 || at.Y < 0 || at.X > Screen.Width || at.Y > Screen.Height) return "is not on the screen";
            var (hit, isWidget) = (WidgetEvents.Hit(at), target.GetComponentInParent<UIRoot>() != null);
            if (hit != null && !PanelSight.IsWithin(hit, target) && !PanelSight.IsWithin(target, hit) && !(isWidget && IsMereSight(target))) return $"is covered by '{hit.Path}'";
            if (target.GetComponent<Button>() is { Busy: true }) return "still waits for the server";
            if (WidgetEvents.HasJustChanged(at)) return "has only just appeared";
            if (hit == null && !IsSeen(at)) return "has only just come into view";
            // A widget that is still sliding in would be elsewhere by the time the mouse button is released.
            return isWidget && (before == null || Vector2.Distance(before.Value, at) > 1) ? "does not stand still" : null;
        }
    }

    /// <summary>Whether a click there would mean what is there now, and not what the player saw there before the view moved on.</summary>
    static bool IsSeen(Vector2 point) => Data.cameraManager?.WhereSeen(point) is not { } seen || seen == point;

    /// <summary>Whether the widget takes no touches itself, and only covers another one that does, as the knob covers the stick.</summary>
    static bool IsMereSight(SceneObject widget) => widget.GetComponentInChildren<TouchArea>() == null;

    /// <summary>The centre of a widget or of a thing in the world.</summary>
    public static Vector2 PlaceOf(SceneObject target)
    {
        if (target.GetComponentInParent<UIRoot>() is not { } root)
            return OnScreen(target.GetComponentsInChildren<Collider>() is [var body, ..] ? body.Bounds.Center : target.Transform.Position);
        // The widget may have appeared only in this frame, and not have its position yet.
        Layouts.Settle(root.Object);
        var (min, max) = target.GetComponent<Widget>()?.Rectangle ?? default;
        return PanelSpace.ToScreen(target.Transform, (min + max) / 2);
    }

    public static Vector2 OnScreen(Vector3 place) => Camera.Main?.WorldToScreen(place).AsVector2() ?? throw new PlayException("there is no camera");
}
