namespace Nerrin.Engine;

/// <summary>Shows that its object can be pressed: it brightens under the pointer, and yields under the finger. What a press does is told by the components beside it.</summary>
public sealed class Button : Component
{
    Color normal;
    bool over, pressed, known;
    float blend = 1;
    Color from, to;

    /// <summary>The widget that changes; none: the one on this object.</summary>
    public Widget? Target;
    public Color Hover = new(1.18f, 1.18f, 1.18f), Pressed = new(0.8f, 0.8f, 0.8f), Disabled = new(0.5f, 0.5f, 0.5f, 0.6f);
    public float PressedScale = 0.96f;
    bool usable = true;

    /// <summary>While false it looks dull, hears no touches, and still keeps them from what lies behind.</summary>
    public bool Usable { get => usable; set { usable = value; Show(); } }

    Widget? Shown => Target ?? GetComponent<Widget>();

    public override void OnEnable()
    {
        if (!known && Shown is { } widget) (normal, known) = (widget.Color, true);
        Show();
    }

    public override void OnDisable()
    {
        over = pressed = false;
        if (known && Shown is { } widget) widget.Color = normal;
        if (PressedScale != 1) Transform.LocalScale = Vector3.One;
    }

    public void OnHover(bool now) { over = now; Show(); }

    public void OnPress(bool now) { pressed = now; Show(); }

    void Show()
    {
        if (!known || Shown is not { } widget) return;
        (from, to, blend) = (widget.Color, normal * (!usable ? Disabled : pressed ? Pressed : over ? Hover : Color.White), 0);
    }

    public override void FrameStep()
    {
        if (blend >= 1 || Shown is not { } widget) return;
        blend = Math.Min(1, blend + Clock.UnscaledDelta / 0.08f);
        widget.Color = Color.Lerp(from, to, blend);
        if (PressedScale == 1) return;
        var scale = Transform.LocalScale.X + ((pressed && usable ? PressedScale : 1) - Transform.LocalScale.X) * blend;
        Transform.LocalScale = new Vector3(scale, scale, 1);
    }
}
