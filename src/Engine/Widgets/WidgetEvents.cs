namespace Nerrin.Engine;

/// <summary>
/// Turns touches into calls by name on all components of the touched object: OnPress(bool), OnClick, OnHover(bool), OnDragStart,
/// OnDrag(delta), OnDragEnd, OnDragOver(dragged), OnDragOut(dragged), OnDrop(dragged), OnSelect(bool), OnScroll(notches).
/// The release goes to the pressed object; a click is a release over it.
/// </summary>
public static class WidgetEvents
{
    static readonly List<SceneObject> hits = [];
    static SceneObject? hovered, selected;

    /// <summary>Pixels that a touch may move before it counts as dragging.</summary>
    static float Tremble => Math.Max(6, Screen.Height / 100f);

    static WidgetEvents() => GameLoop.Resetting += () => { hovered = selected = null; hits.Clear(); };

    /// <summary>The touchable object under a point of the screen, or null.</summary>
    public static SceneObject? Hit(Vector2 point)
    {
        HitAll(point, hits);
        return hits.Count > 0 ? hits[0] : null;
    }

    /// <summary>All of them, front to back.</summary>
    public static void HitAll(Vector2 point, List<SceneObject> into)
    {
        into.Clear();
        WidgetTree.HitAll(point, into);
    }

    /// <summary>A touch on its middle would hit it.</summary>
    public static bool InReach(SceneObject o)
    {
        var (min, max) = o.GetComponent<Widget>()?.Rectangle ?? default;
        return Hit(PanelSpace.ToScreen(o.Transform, (min + max) / 2)) == o;
    }

    /// <summary>What was touched last and has the keyboard's attention.</summary>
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

    /// <summary>Does to an object what a touch would: "OnClick", "OnPress" with true or false …</summary>
    public static void Execute(SceneObject o, string message, object? argument = null)
    {
        if (!o.Alive()) return;
        if (message == "OnClick") Click(o);
        else o.SendMessage(message, argument);
    }

    /// <summary>Set by the game to carry out each click itself, so that it can tell which requests the click has caused.</summary>
    public static Action<SceneObject, Action>? AroundClick { get; set; }

    static void Click(SceneObject o)
    {
        if (AroundClick is { } around) around(o, () => o.SendMessage("OnClick"));
        else o.SendMessage("OnClick");
    }

    internal static void Press(Touch touch)
    {
        var hit = Hit(touch.Position);
        touch.OverUI = hit != null;
        var button = hit?.GetComponent<Button>();
        touch.Pressed = touch.Over = button is { Usable: false } ? null : hit;
        touch.ClicksAhead = button is { TakesClicksAhead: true } ? hit : null;
        if (!InputField.Outlasts(touch.Pressed)) Selected = touch.Pressed;
        touch.Pressed?.SendMessage("OnPress", true);
    }

    internal static void Hold(Touch touch)
    {
        var pressed = touch.Pressed.OrNull();
        if (pressed == null) return;
        if (!touch.Dragging && Vector2.Distance(touch.Position, touch.Start) > Tremble) StartDrag(touch, pressed);
        if (!touch.Dragging) return;
        Follow(touch, pressed);
        if (touch.Delta != Vector2.Zero) pressed.SendMessage("OnDrag", touch.Delta);
    }

    static void StartDrag(Touch touch, SceneObject pressed)
    {
        touch.Dragging = true;
        // What lies in a scroll view moves the view, unless it wants to be dragged itself.
        var view = pressed.GetComponent<IHoldsDrag>() == null ? pressed.GetComponentInParent<ScrollView>() : null;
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

    internal static void Release(Touch touch)
    {
        if (touch.ClicksAhead.OrNull() is { } busy && Vector2.Distance(touch.Position, touch.Start) <= Tremble && Hit(touch.Position) == busy) Click(busy);
        if (touch.Pressed.OrNull() is not { } pressed) return;
        var over = touch.Over = Hit(touch.Position);
        if (touch.Dragging)
        {
            if (over != null && over != pressed) over.SendMessage("OnDrop", pressed);
            if (pressed.Alive()) pressed.SendMessage("OnDragEnd");
        }
        if (pressed.Alive()) pressed.SendMessage("OnPress", false);
        if (over == pressed && !touch.NoClick && pressed.Alive()) Click(pressed);
    }

    internal static void Hover(Vector2 point)
    {
        // Without a window the pointer rests in the corner, over whatever stands there.
        var now = RawInput.Pointer == default ? null : Hit(point);
        if (hovered.OrNull() == now) return;
        hovered.OrNull()?.SendMessage("OnHover", false);
        hovered = now;
        now?.SendMessage("OnHover", true);
    }

    /// <summary>The wheel over a widget belongs to it, and never to the world behind.</summary>
    internal static bool Scroll(Vector2 point, float notches)
    {
        if (Hit(point) is not { } over) return false;
        if (over.GetComponentInParent<ScrollView>() is { ActiveAndEnabled: true } view) view.Scroll(notches);
        over.SendMessage("OnScroll", notches);
        return true;
    }
}

/// <summary>A component whose object is dragged for its own sake, also inside a scroll view.</summary>
public interface IHoldsDrag;
