namespace Nerrin.Engine;

/// <summary>
/// Turns touches into calls by name on all components of the touched object: OnPress(bool), OnClick, OnHover(bool), OnDragStart, OnDrag(delta),
/// OnDragEnd, OnDragOver(dragged), OnDragOut(dragged), OnDrop(dragged), OnSelect(bool), OnScroll(notches). The object that was pressed is also told
/// of the release. If the finger is still over it at that time, that is a click.
/// </summary>
public static class WidgetEvents
{
    static readonly List<SceneObject> hits = [];
    static SceneObject? hovered, selected;

    /// <summary>How many pixels a touch may move before it counts as a drag.</summary>
    static float Tremble => Math.Max(6, Screen.Height / 100f);

    static WidgetEvents() => GameLoop.Resetting += () => { hovered = selected = null; hits.Clear(); };

    /// <summary>The touchable object under a point of the screen, or null.</summary>
    public static SceneObject? Hit(Vector2 point)
    {
        HitAll(point, hits);
        return hits.Count > 0 ? hits[0] : null;
    }

    /// <summary>Finds all touchable objects under a point of the screen, front to back.</summary>
    public static void HitAll(Vector2 point, List<SceneObject> into)
    {
        into.Clear();
        WidgetTree.HitAll(point, into);
    }

    /// <summary>Whether a touch at the centre of the object would reach it, because nothing is in front.</summary>
    public static bool InReach(SceneObject o)
    {
        var (min, max) = o.GetComponent<Widget>()?.Rectangle ?? default;
        return Hit(PanelSpace.ToScreen(o.Transform, (min + max) / 2)) == o;
    }

    /// <summary>Whether a click there would be ignored now, since the place showed something else a moment ago: see <see cref="Sight"/>.</summary>
    public static bool HasJustChanged(Vector2 point) => !Sight.Allows(Key.None, point, Hit(point));

    /// <summary>The object that was touched last. It receives whatever is typed.</summary>
    public static SceneObject? Selected
    {
        get => selected.OrNull();
        set
        {
            if (selected.OrNull() == value) return;
            var old = selected.OrNull();
            selected = value;
            old?.SendMessage("OnSelect", false);
            value?.SendMessage("OnSelect", true);
        }
    }

    /// <summary>Does to an object what a touch would do: "OnClick", "OnPress" with true or false …</summary>
    public static void Execute(SceneObject o, string message, object? argument = null)
    {
        if (!o.Alive()) return;
        if (message == "OnClick") Click(o);
        else o.SendMessage(message, argument);
    }

    /// <summary>Set by the game to carry out each click itself, so that it knows which requests the click has caused.</summary>
    public static Action<SceneObject, Action>? AroundClick { get; set; }

    static void Click(SceneObject o)
    {
        if (AroundClick is { } around) around(o, () => o.SendMessage("OnClick"));
        else o.SendMessage("OnClick");
    }

    internal static void Press(Touch touch)
    {
        var hit = Sight.Pressed(touch.Position);
        var isMeant = Sight.Take(Key.None, touch.Position, hit);
        // A button behind a window may already have had the press.
        if (touch.NoClick) isMeant = false;
        else Keys.Journal?.Invoke($"the mouse: {(isMeant ? hit?.Path ?? "the world" : "nobody, since he can't have seen yet what is there")}");
        touch.OverUI = hit != null || !isMeant;
        touch.NoClick = !isMeant;
        touch.Look = Sight.Of(hit);
        // The finger may still drag a list.
        if (!isMeant && hit?.GetComponentInParent<ScrollView>() == null) return;
        var button = hit?.GetComponent<Button>();
        button?.Explain();
        touch.Pressed = touch.Over = button is { Usable: false } ? null : hit;
        touch.ClicksAhead = button is { TakesClicksAhead: true } ? hit : null;
        if (!InputField.Outlasts(touch.Pressed)) Selected = touch.Pressed;
        touch.Pressed?.SendMessage("OnPress", true);
    }

    internal static void Hold(Touch touch)
    {
        if (touch.Pressed.OrNull() is not { } pressed)
        {
            touch.Over = Hit(touch.Position);
            return;
        }
        if (!touch.Dragging && !Rests(touch)) StartDrag(touch, pressed);
        if (!touch.Dragging) return;
        Follow(touch, pressed);
        if (touch.Delta != Vector2.Zero) pressed.SendMessage("OnDrag", touch.Delta);
    }

    static void StartDrag(Touch touch, SceneObject pressed)
    {
        touch.Dragging = true;
        Sight.NoteDrag();
        // A drag inside a scroll view moves the view, unless the touched object is itself meant to be dragged.
        var holdsDrag = pressed.GetComponent<IHoldsDrag>() != null || pressed.GetComponent<EventListener>() is { holdsDrag: true };
        var view = holdsDrag ? null : pressed.GetComponentInParent<ScrollView>();
        if (view is { ActiveAndEnabled: true } && view.Takes(touch)) touch.NoClick = true;
        pressed.SendMessage("OnDragStart");
    }

    static void Follow(Touch touch, SceneObject pressed)
    {
        var over = Hit(touch.Position);
        if (over == touch.Over) return;
        touch.Over.OrNull()?.SendMessage("OnDragOut", pressed);
        touch.Over = over;
        over?.SendMessage("OnDragOver", pressed);
    }

    static bool Rests(Touch touch) => Vector2.Distance(touch.Position, touch.Start) <= Tremble;

    /// <summary>Whether the touch still means what it pressed. A finger that stays where it is does, even if the button has moved away from under it.</summary>
    static bool IsMeant(Touch touch, SceneObject pressed) =>
        !touch.NoClick && pressed.Alive() && Sight.Of(pressed) == touch.Look && (Hit(touch.Position) == pressed || Rests(touch) && InReach(pressed));

    internal static void Release(Touch touch)
    {
        if (touch.ClicksAhead.OrNull() is { } busy && Rests(touch) && IsMeant(touch, busy)) Click(busy);
        var over = touch.Over = Hit(touch.Position);
        if (touch.Pressed.OrNull() is not { } pressed) return;
        if (touch.Dragging)
        {
            if (over != null && over != pressed) over.SendMessage("OnDrop", pressed);
            if (pressed.Alive()) pressed.SendMessage("OnDragEnd");
        }
        if (pressed.Alive()) pressed.SendMessage("OnPress", false);
        if (IsMeant(touch, pressed)) Click(pressed);
    }

    internal static void Hover(Vector2 point)
    {
        // Without a window the pointer is always in the corner. Whatever is there doesn't count as being under it.
        var now = RawInput.Pointer == default ? null : Hit(point);
        if (hovered.OrNull() == now) return;
        hovered.OrNull()?.SendMessage("OnHover", false);
        hovered = now;
        now?.SendMessage("OnHover", true);
    }

    /// <summary>Passes a turn of the wheel to the widget under the pointer. False if there is none, so that the world may react.</summary>
    internal static bool Scroll(Vector2 point, float notches)
    {
        if (Hit(point) is not { } over) return false;
        if (over.GetComponentInParent<ScrollView>() is { ActiveAndEnabled: true } view) view.Scroll(notches);
        over.SendMessage("OnScroll", notches);
        return true;
    }
}

/// <summary>Marks components whose objects are dragged themselves, even inside a scroll view.</summary>
public interface IHoldsDrag;
