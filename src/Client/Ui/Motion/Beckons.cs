namespace Mox.GUI;

/// <summary>
/// Makes a button draw attention when the game is waiting for it. When the player presses something that does nothing now, the button grows and gets a bright
/// rim, so that he sees what he can press.
/// </summary>
public sealed class Beckons : Component
{
    const float Seconds = 0.9f, Coming = 0.1f, Going = 0.25f;
    const int Times = 3;

    /// <summary>How many units the button grows, so that even a small one gets noticed, and the greatest share of its size by which it may grow.</summary>
    const float Growth = 18, MostGrowth = 0.4f;

    /// <summary>How far the rim extends beyond the button.</summary>
    const int Edge = 7;
    static readonly Color light = new(1, 0.95f, 0.78f);

    static readonly List<Beckons> all = [];

    /// <summary>The sprite of the rim, which should have the shape of the button.</summary>
    public string rimSprite = "Frame";

    /// <summary>
    /// Whether the button beckons only if no other one does, and not after a press on the window around it. Set for a window's cross and for the stick.
    /// </summary>
    public bool isLast;

    /// <summary>An object that is shown only while the button beckons.</summary>
    public SceneObject? extra;

    /// <summary>Another button that this object stands for, and that grows in its place.</summary>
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

    /// <summary>A button that is being pressed is sized by <see cref="Button"/>, so it stops beckoning.</summary>
    public void OnPress(bool now)
    {
        if (now) Stop();
    }

    /// <summary>
    /// Makes this button beckon when the player clicks something that takes no clicks. Anything that does take them calls <see cref="PlayAll"/> itself if the
    /// click does nothing.
    /// </summary>
    void OnTouch(Touch touch)
    {
        if (touch.Pressed.OrNull() is { } pressed && !pressed.Hears("OnPress") && (!isLast || pressed.GetComponent<WindowCover>() != null) && Waiting.Contains(this)) Play();
    }

    /// <summary>Call this when the player has pressed something that does nothing now: all the buttons that the game is waiting for beckon.</summary>
    internal static void PlayAll() => Waiting.ForEach(static button => button.Play());

    /// <summary>The buttons that the game is waiting for and that the player can press now.</summary>
    static List<Beckons> Waiting
    {
        get
        {
            var inReach = all.FindAll(static button => WidgetEvents.InReach(button.Object));
            return inReach.FindAll(button => !button.isLast || inReach.TrueForAll(static other => other.isLast));
        }
    }

    /// <summary>Whether the button is beckoning now.</summary>
    [NotData] public bool IsPlaying => rim != null;

    /// <summary>Beckons for a moment, if the player can press the button now.</summary>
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
        // The labels of the button's keys are drawn over the rim.
        if ((extra?.Transform ?? button.FindBelow("Key")) is { } key && key.Parent == button) rim.Transform.SiblingIndex = key.SiblingIndex;
        return sprite;
    }

    /// <summary>The button stays large throughout, and pulses, so that even a glance catches it.</summary>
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
