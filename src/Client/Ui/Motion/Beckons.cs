namespace Mox.GUI;

/// <summary>
/// For a button on which everything waits. When the player presses a key that does nothing now, or a place that isn't a button, this one swells twice, so that
/// he sees what he can press.
/// </summary>
public sealed class Beckons : Component
{
    const float Seconds = 0.6f;
    const int Times = 2;

    /// <summary>By which part of its size the button grows.</summary>
    public float growth = 0.08f;

    /// <summary>If this object only marks a button, that one swells in its place.</summary>
    Transform? marked;

    internal void Mark(Transform? button)
    {
        Stop();
        marked = button;
    }

    public override void OnEnable() => Touches.Started += OnTouch;

    public override void OnDisable()
    {
        Touches.Started -= OnTouch;
        Stop();
    }

    /// <summary>While the button is pressed, its size belongs to <see cref="Button"/>.</summary>
    public void OnPress(bool now) => Stop();

    /// <summary>By the time of this step, the keys to which a button has reacted are no longer among the pressed ones.</summary>
    public override void FrameStep()
    {
        if (Keys.AnyPressed) Play();
    }

    void OnTouch(Touch touch)
    {
        if (touch.Pressed.OrNull() is { } pressed && pressed.GetComponent<Button>() == null && pressed.GetComponent<KeyTwin>() == null) Play();
    }

    /// <summary>Swells twice, if the player can press the button now.</summary>
    public void Play()
    {
        if (!WidgetEvents.InReach(Object)) return;
        Stop();
        Tweens.Run(Object, Seconds, share => Swell(MathF.Abs(MathF.Sin(share * Times * MathF.PI))), Ease.Linear, unscaled: true);
    }

    void Stop()
    {
        Tweens.Stop(Object);
        Swell(0);
    }

    void Swell(float share) => (marked.OrNull() ?? Transform).LocalScale = new Vector3(1 + growth * share);
}
