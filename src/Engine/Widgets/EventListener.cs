namespace Nerrin.Engine;

/// <summary>Passes a widget's events on to functions of other code, such as scripts.</summary>
public sealed class EventListener : Component
{
    [NotData] public Action<SceneObject>? onClick, onDragStart, onDragEnd, onSubmit;
    [NotData] public Action<SceneObject, bool>? onPress, onHover, onSelect;
    [NotData] public Action<SceneObject, Vector2>? onDrag;
    [NotData] public Action<SceneObject, float>? onScroll;
    /// <summary>Called with the widget's own object, and the object that is dragged over it.</summary>
    [NotData] public Action<SceneObject, SceneObject>? onDrop, onDragOver, onDragOut;
    /// <summary>Whether the object itself is dragged, even inside a scroll view.</summary>
    [NotData] public bool holdsDrag;
    /// <summary>Anything that the owner of the listener wants to store with it.</summary>
    [NotData] public object? parameter;

    /// <summary>The listener of an object. If there is none, one is added, which makes the object touchable.</summary>
    public static EventListener Get(SceneObject o)
    {
        if (o.GetComponent<TouchArea>() == null && o.GetComponent<Widget>() != null) o.AddComponent<TouchArea>();
        return o.GetComponent<EventListener>() ?? o.AddComponent<EventListener>();
    }

    public void OnClick() => onClick?.Invoke(Object);
    public void OnPress(bool pressed) => onPress?.Invoke(Object, pressed);
    public void OnHover(bool over) => onHover?.Invoke(Object, over);
    public void OnSelect(bool selected) => onSelect?.Invoke(Object, selected);
    public void OnDragStart() => onDragStart?.Invoke(Object);
    public void OnDrag(Vector2 delta) => onDrag?.Invoke(Object, delta);
    public void OnDragEnd() => onDragEnd?.Invoke(Object);
    public void OnDrop(SceneObject dragged) => onDrop?.Invoke(Object, dragged);
    public void OnDragOver(SceneObject dragged) => onDragOver?.Invoke(Object, dragged);
    public void OnDragOut(SceneObject dragged) => onDragOut?.Invoke(Object, dragged);
    public void OnScroll(float notches) => onScroll?.Invoke(Object, notches);
    public void OnSubmit() => onSubmit?.Invoke(Object);
}
