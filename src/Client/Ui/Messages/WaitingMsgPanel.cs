namespace Mox.GUI.WaitingMsg;

/// <summary>
/// Shows that the client is waiting for something, with dots that appear one after the other. The events SHOW_WAITING_PANEL, which may have a text, and
/// HIDE_WAITING_PANEL open and close it. If the text ends with "-dbc", the player can still touch whatever is behind the panel.
/// </summary>
public class WaitingMsgPanel : BasePanel
{
    const string TouchesPass = "-dbc";

    public bool isDebug;
    public List<Sprite> stars = [];
    /// <summary>Seconds until the next dot appears.</summary>
    public float duration = 0.2f;
    public Label? contentLabel;
    /// <summary>The area that keeps the player from touching whatever is behind the panel. If it is null, the area of this object is used.</summary>
    public TouchArea? touchArea;

    /// <summary>The visible part of the panel. It fades in only after a while, so that it doesn't flash up when the answer comes quickly.</summary>
    public Widget? plate;

    const float PlateDelay = 0.3f, PlateFade = 0.15f;
    readonly List<Tweener> tweenerList = [];
    double turnsAt, waitsSince;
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
        contentLabel?.Text = text == null ? defaultContent : Language.LanguageString.Say(text.Replace(TouchesPass, ""));
        if (!Object.ActiveSelf) waitsSince = Clock.UnscaledTime;
        Object.SetActive(true);
        ShowPlate();
        Play(true);
    }

    void ShowPlate() => plate?.Alpha = (float)Math.Clamp((Clock.UnscaledTime - waitsSince - PlateDelay) / PlateFade, 0, 1);

    // The panel counts the seconds itself, since a change of scene drops all timers.
    public override void FrameStep()
    {
        ShowPlate();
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
