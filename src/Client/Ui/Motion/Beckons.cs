namespace Mox.GUI;

/// <summary>
/// For a button on which everything waits. When the player presses a key or a place that does nothing now, this one swells in a bright rim, so that he sees what
/// he can press.
/// </summary>
public sealed class Beckons : Component
{
    const float Seconds = 0.9f, Coming = 0.1f, Going = 0.25f;
    const int Times = 3;

    /// <summary>By how many units the button grows, so that a small one is seen as well, but never by more than that part of its size.</summary>
    const float Growth = 18, MostGrowth = 0.4f;

    /// <summary>How far the rim stands out from the button.</summary>
    const int Edge = 7;
    static readonly Color light = new(1, 0.95f, 0.78f);

    static readonly List<Beckons> all = [];

    /// <summary>The sprite of the rim: a round button has a round one.</summary>
    public string rimSprite = "Frame";

    /// <summary>Whether the button beckons only where no other one does, and not for a press on the window around it: a window's cross, and the stick.</summary>
    public bool isLast;

    /// <summary>What shows only while the button beckons.</summary>
    public SceneObject? extra;

    /// <summary>If this object only marks a button, that one swells in its place.</summary>
    Transform? marked;
    Sprite? rim;

    internal void Mark(Transform? button)
    {
        Stop();
        marked = button;
    }

    Transform Swelling => marked.OrNull() ?? Transform;

    public override void OnEnable()
    {
        all.Add(this);
        Touches.Started += OnTouch;
    }

    public override void OnDisable()
    {
        all.Remove(this);
        Touches.Started -= OnTouch;
        Stop();
    }

    /// <summary>While the button is pressed, its size belongs to <see cref="Button"/>.</summary>
    public void OnPress(bool now)
    {
        if (now) Stop();
    }

    /// <summary>A click that nothing listens to lights up this button. What does listen calls <see cref="PlayAll"/> itself if the click does nothing.</summary>
    void OnTouch(Touch touch)
    {
        if (touch.Pressed.OrNull() is { } pressed && !pressed.Hears("OnPress") && (!isLast || pressed.GetComponent<WindowCover>() != null) && Waiting.Contains(this)) Play();
    }

    /// <summary>To be called when the player has pressed something that does nothing now: all the buttons that wait for him swell.</summary>
    internal static void PlayAll() => Waiting.ForEach(static button => button.Play());

    /// <summary>The buttons that the player can press now, and on which everything waits.</summary>
    static List<Beckons> Waiting
    {
        get
        {
            var inReach = all.FindAll(static button => WidgetEvents.InReach(button.Object));
            return inReach.FindAll(button => !button.isLast || inReach.TrueForAll(static other => other.isLast));
        }
    }

    /// <summary>Whether the button is just beckoning.</summary>
    [NotData] public bool IsPlaying => rim != null;

    /// <summary>Swells for a moment, if the player can press the button now.</summary>
    public void Play()
    {
        if (WidgetEvents.InReach(Object)) Light(Stop);
    }

    /// <summary>Lights up any part of the HUD for a moment, to show the player where it is, unless a window covers it.</summary>
    public static void LightUp(SceneObject part, string rimSprite)
    {
        if (WindowCover.Shows) return;
        var light = new SceneObject("Light", part.Transform).AddComponent<Beckons>();
        (light.marked, light.rimSprite) = (part.Transform, rimSprite);
        light.Light(light.Object.Destroy);
    }

    void Light(Action onEnd)
    {
        Stop();
        rim = AddRim(Swelling);
        extra?.SetActive(true);
        Tweens.Run(Object, Seconds, Swell, Ease.Linear, onComplete: onEnd, unscaled: true);
    }

    Sprite AddRim(Transform button)
    {
        var rim = new SceneObject("Rim");
        rim.Transform.SetParent(button, keepWorld: false);
        var sprite = rim.AddComponent<Sprite>();
        (sprite.SpriteName, sprite.Stretch, sprite.Margins, sprite.Color) = (rimSprite, Stretch.Both, new Vector4(-Edge), light);
        sprite.ResetAnchors();
        // The letters of the button's keys lie over the rim.
        if ((extra?.Transform ?? button.FindBelow("Key")) is { } key && key.Parent == button) rim.Transform.SiblingIndex = key.SiblingIndex;
        return sprite;
    }

    /// <summary>The button is large from the first moment to the last, and beats meanwhile, so that even a glance catches it.</summary>
    void Swell(float share)
    {
        var strength = Math.Clamp(Math.Min(share / Coming, (1 - share) / Going), 0, 1);
        var beat = 0.8f + 0.2f * MathF.Cos(share * Times * MathF.Tau);
        var size = Swelling.Object.GetComponent<Widget>()?.Size ?? Vector2.One;
        Swelling.LocalScale = new Vector3(1 + Math.Min(Growth / Math.Max(size.X, size.Y), MostGrowth) * strength * beat);
        rim?.Alpha = strength;
    }

    void Stop()
    {
        if (rim == null) return;
        Tweens.Stop(Object);
        extra.OrNull()?.SetActive(false);
        Swelling.LocalScale = Vector3.One;
        if (rim.Alive()) rim.Object.Destroy();
        rim = null;
    }
}
