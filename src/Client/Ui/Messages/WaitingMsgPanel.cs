using JqClient.Engine;
using Mox.Constants;
using Mox.Manager;

namespace Mox.GUI.WaitingMsg;

/// <summary>
/// Shown while the client waits for something: dots come one after the other and go again. Anyone shows it with event 600, with or without
/// a text, and hides it with 601. A text that ends with "-dbc" lets touches through.
/// </summary>
public class WaitingMsgPanel : BasePanel
{
    const string TouchesPass = "-dbc";

    public bool isDebug;
    public List<Sprite> stars = [];
    /// <summary>Seconds in which one dot appears.</summary>
    public float duration = 0.2f;
    public Label? contentLabel;
    /// <summary>What holds touches back; none: the one on this object.</summary>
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
            var (alpha, scale) = (stars[i].Object.AddComponent<TweenAlpha>(), stars[i].Object.AddComponent<TweenScale>());
            (alpha.From, alpha.To, scale.From, scale.To) = (0, 1, Vector3.Zero, Vector3.One);
            foreach (var tween in (ReadOnlySpan<Tweener>)[alpha, scale])
            {
                (tween.Duration, tween.Delay, tween.Enabled) = (duration, i * duration, false);
                tweenerList.Add(tween);
            }
        }
        MessageManager.AddMessageListener(EventConstants.SHOW_WAITING_PANEL, Show);
        MessageManager.AddMessageListener(EventConstants.HIDE_WAITING_PANEL, Hide);
    }

    public override void OnDestroy()
    {
        MessageManager.RemoveMessageListener(EventConstants.SHOW_WAITING_PANEL, Show);
        MessageManager.RemoveMessageListener(EventConstants.HIDE_WAITING_PANEL, Hide);
    }

    public void Show(Message? message)
    {
        var text = message?.Body as string;
        if (text?.EndsWith(TouchesPass, StringComparison.Ordinal) == true) LetTouchesPass(true);
        if (contentLabel != null) contentLabel.Text = text == null ? defaultContent : Mox.Language.LanguageString.Phrase(text.Replace(TouchesPass, ""));
        Object.SetActive(true);
        Play(true);
    }

    // By its own clock: a change of scene drops all timers.
    public override void FrameStep() { if (Clock.Time >= turnsAt) Play(!forward); }

    void Play(bool forward)
    {
        (this.forward, turnsAt) = (forward, Clock.Time + duration * (stars.Count + 1));
        foreach (var tween in tweenerList)
        {
            tween.Factor = forward ? 0 : 1;
            tween.Sample(tween.Factor, false);
            tween.Play(forward);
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
