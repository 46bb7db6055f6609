namespace Nerrin.Engine;

/// <summary>
/// Shows that its object can be pressed: it brightens under the pointer, and sinks under the finger. The components beside it decide what a press does.
/// </summary>
public sealed class Button : Component
{
    const float Seconds = 0.08f;

    bool over, pressed, usable = true;
    /// <summary>How far the button has shrunk under the finger, from 0 to 1, and its size before that.</summary>
    float sunk;
    Vector3 restScale;
    Color from = Color.White, to = Color.White;
    float blend = 1;

    /// <summary>The widget whose look changes; null for the one on this object.</summary>
    public Widget? Target;
    public Color Hover = new(1.18f, 1.18f, 1.18f), Pressed = new(0.8f, 0.8f, 0.8f), Disabled = new(0.75f, 0.75f, 0.75f, 0.8f);
    public float PressedScale = 0.96f;

    /// <summary>Whether the button can be pressed. If not, it looks dull, but still keeps touches from reaching what is behind it.</summary>
    public bool Usable { get => usable && !Busy; set => usable = value; }

    /// <summary>Tells the player why the button can't be used if he presses it anyway; null if the reason is obvious.</summary>
    [NotData] public Action? WhyNot { get; set; }

    /// <summary>Call this when the player presses the button while it can't be used.</summary>
    internal void Explain()
    {
        if (!usable) WhyNot?.Invoke();
    }

    /// <summary>What the button shows. As long as that stays the same, so does the meaning of a press.</summary>
    public string Look => Sight.Of(Object);

    /// <summary>
    /// Whether the server has yet to answer the request of the last press. Until then the button can't be used, even while <see cref="Usable"/> is
    /// set.
    /// </summary>
    [NotData]
    public bool Busy
    {
        get;
        set
        {
            if (field && !value) Sight.NoteAnswer(Object);
            field = value;
        }
    }

    /// <summary>
    /// Whether further clicks count while the server has yet to answer the last one, for example when feeding a dog. They are kept, and carried out
    /// after the answer. Not for buttons that cost something or send a name: on a slow connection, the player would pay again for each press.
    /// </summary>
    public bool CountsClicks;

    /// <summary>Whether the button can't be used only because it is waiting for the server, but still accepts clicks.</summary>
    internal bool TakesClicksAhead => CountsClicks && usable && Busy;

    /// <summary>
    /// The object whose buttons this one stands for, as "Take all" does. It waits for the answers to their requests, and they wait for the answer to its own.
    /// </summary>
    [NotData] public SceneObject? StandsFor { get; set; }

    public void OnHover(bool now) => over = now;
    public void OnPress(bool now) => pressed = now;

    /// <summary>
    /// A click may remove something from a list and make the window smaller. The window's top stays where it is, so that nothing moves away from under the mouse.
    /// </summary>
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
