namespace Mox.GUI.WaitingMsg;

/// <summary>
/// Shown while the client waits for something: dots appear one after the other and vanish again. Any code shows it with SHOW_WAITING_PANEL,
/// with or without a text, and hides it with HIDE_WAITING_PANEL. A text that ends with "-dbc" lets touches through.
/// </summary>
public class WaitingMsgPanel : BasePanel
{
    const string TouchesPass = "-dbc";

    public bool isDebug;
    public List<Sprite> stars = [];
    /// <summary>Seconds in which one dot appears.</summary>
    public float duration = 0.2f;
    public Label? contentLabel;
    /// <summary>The area that keeps touches from what lies below; null for the one on this object.</summary>
    public TouchArea? touchArea;

    readonly List<Tweener> tweenerList = [];
    double turnsAt;
    bool forward, isDisableBoxCollider;
    string defaultContent = "";

    public override void Initialize() => Object.SetActive(false);

    public override void Awake()
    {
        if (isDebug) TimerMgr.Instance.Delay(2, _ => Show(null));
        defaultContent = contentLabel?.Text ?? "";
        for (var i = 0; i < stars.Count; i++)
        {
            var alpha = AddTween<TweenAlpha>(i);
            alpha.From = 0;
            alpha.To = 1;
            var scale = AddTween<TweenScale>(i);
            scale.From = Vector3.Zero;
            scale.To = Vector3.One;
        }
        EventConstants.SHOW_WAITING_PANEL.Listen(Show);
        EventConstants.HIDE_WAITING_PANEL.Listen(Hide);
    }

    T AddTween<T>(int star) where T : Tweener, new()
    {
        var tween = stars[star].Object.AddComponent<T>();
        tween.Duration = duration;
        tween.Delay = star * duration;
        tween.Enabled = false;
        tweenerList.Add(tween);
        return tween;
    }

    public void Show(Message? message)
    {
        var text = message?.Body as string;
        if (text?.EndsWith(TouchesPass, StringComparison.Ordinal) == true) LetTouchesPass(true);
        contentLabel?.Text = text == null ? defaultContent : Language.LanguageString.Phrase(text.Replace(TouchesPass, ""));
        Object.SetActive(true);
        Play(true);
    }

    // This counts the time itself, since a change of scene drops all timers.
    public override void FrameStep()
    {
        if (Clock.Time >= turnsAt) Play(!forward);
    }

    void Play(bool forward)
    {
        this.forward = forward;
        turnsAt = Clock.Time + duration * (stars.Count + 1);
        foreach (var tween in tweenerList)
        {
            if (forward) GuiUtils.PlayTweenForward(tween, true);
            else GuiUtils.PlayTweenReverse(tween, true);
        }
    }

    public void Hide(Message? message) => Object.SetActive(false);

    public override void OnDisable()
    {
        if (isDisableBoxCollider) LetTouchesPass(false);
    }

    void LetTouchesPass(bool pass)
    {
        isDisableBoxCollider = pass;
        if ((touchArea ?? GetComponent<TouchArea>()) is { } area) area.Enabled = !pass;
    }
}
