namespace Nerrin.Engine;

/// <summary>
/// Shows that its object can be pressed: it brightens under the pointer, and yields under the finger.
/// What a press does is told by the components beside it.
/// </summary>
public sealed class Button : Component
{
    const float Seconds = 0.08f;

    bool over, pressed, usable = true;
    /// <summary>How far it has yielded, 0 to 1, and from which size.</summary>
    float sunk;
    Vector3 restScale;
    Color from = Color.White, to = Color.White;
    float blend = 1;

    /// <summary>The widget that changes; none: the one on this object.</summary>
    public Widget? Target;
    public Color Hover = new(1.18f, 1.18f, 1.18f), Pressed = new(0.8f, 0.8f, 0.8f), Disabled = new(0.5f, 0.5f, 0.5f, 0.6f);
    public float PressedScale = 0.96f;

    /// <summary>While false it looks dull, hears no touches, and still keeps them from what lies behind.</summary>
    public bool Usable { get => usable && !Busy; set => usable = value; }

    /// <summary>What it was last pressed for is still to come. Until then it can't be used, whatever else is said about it.</summary>
    [NotData] public bool Busy { get; set; }

    /// <summary>Nothing but that wait keeps it from being used: a click is not lost, but carried out afterwards.</summary>
    internal bool TakesClicksAhead => usable && Busy;

    /// <summary>It asks at once for all that the buttons within this object ask for one by one. Neither asks before the other's answer.</summary>
    [NotData] public SceneObject? StandsFor { get; set; }

    public void OnHover(bool now) => over = now;
    public void OnPress(bool now) => pressed = now;

    /// <summary>What is bought or taken may leave a list: the rest of the window stays under the mouse.</summary>
    public void OnClick()
    {
        if (Object.GetComponentInParent<ScrollView>() != null) Stack.HoldTop(Object);
    }

    public override void OnDisable()
    {
        over = pressed = false;
        from = to = Color.White;
        Tint(Color.White);
        Sink(0);
    }

    public override void FrameStep()
    {
        var step = Clock.UnscaledDelta / Seconds;
        Sink(Math.Clamp(sunk + (pressed && Usable ? step : -step), 0, 1));
        var wanted = !Usable ? Disabled : pressed ? Pressed : over ? Hover : Color.White;
        if (wanted != to)
        {
            from = Color.Lerp(from, to, blend);
            to = wanted;
            blend = 0;
        }
        if (blend >= 1) return;
        blend = Math.Min(1, blend + step);
        Tint(Color.Lerp(from, to, blend));
    }

    void Tint(Color color)
    {
        if ((Target ?? GetComponent<Widget>()) is { } widget) widget.Tint = color;
    }

    void Sink(float depth)
    {
        if (depth == sunk || PressedScale == 1) return;
        if (sunk == 0) restScale = Transform.LocalScale;
        sunk = depth;
        Transform.LocalScale = restScale * float.Lerp(1, PressedScale, sunk);
    }
}
