namespace Nerrin.Engine;

/// <summary>A bar whose value can be dragged. Its length runs through the centre of its object.</summary>
public class Slider : ProgressBar, IHoldsDrag
{
    [NotData] public Action<float>? onDragFinished;

    public void OnPress(bool pressed)
    {
        Follow();
        if (!pressed) onDragFinished?.Invoke(Value);
    }

    public void OnDrag(Vector2 delta) => Follow();

    public void OnScroll(float notches) => Value += notches * (Steps > 1 ? 1f / (Steps - 1) : 0.05f);

    void Follow()
    {
        if (Touches.Current is not { } touch || FullLength <= 0) return;
        var local = PanelSpace.OfScreen(Transform, touch.Position);
        Value = (Vertical ? local.Y : local.X) / FullLength + 0.5f;
    }
}
