namespace Mox.GUI;

/// <summary>The red edge of the screen: it flashes when the hero is hit, and pulses while he has less than a quarter of his health.</summary>
public sealed class HurtEffectPanel : BasePanel
{
    const float PulseAlpha = 0.4f, LowHealth = 0.25f;
    /// <summary>The shortest time between two flashes. More than three flashes in a second can cause a seizure in people with photosensitive epilepsy.</summary>
    const double SecondsApart = 0.35;

    /// <summary>Changes the alpha of the red edge. The tween's end value determines how strong a hit looks.</summary>
    public TweenAlpha? hpHurt;
    bool isShowHpLackEffect;
    float flashAlpha = -1;
    double lastFlash = double.NegativeInfinity;

    public override void Initialize()
    {
        GuiMgr.Instance.hurtEffectPanel = this;
        isShowHpLackEffect = false;
        if (hpHurt == null) return;
        if (flashAlpha < 0) flashAlpha = hpHurt.To;
        hpHurt.Value = 0;
        hpHurt.Enabled = false;
    }

    public override void OnShow(PanelMessage msg) => Initialize();

    public override void FrameStep()
    {
        if (Data.myPlayerUnit is not { } hero) return;
        IsShowHpLackEffect = !Data.IsLeaveScene && hero.ClientData.Hp is > 0 and var health && health < hero.ClientData.MaxHp * LowHealth;
    }

    [NotData]
    public bool IsShowHpLackEffect
    {
        get => isShowHpLackEffect;
        set
        {
            if (isShowHpLackEffect == value) return;
            isShowHpLackEffect = value;
            if (value) Pulse();
            // The edge fades from its current strength.
            else Play(hpHurt?.Value ?? 0, 0, TweenStyle.Once);
        }
    }

    public void ShowHurtEffect()
    {
        if (Clock.UnscaledTime - lastFlash < SecondsApart) return;
        if (isShowHpLackEffect) Pulse();
        else Flash(flashAlpha, 0, TweenStyle.Once);
    }

    void Pulse() => Flash(0, PulseAlpha, TweenStyle.PingPong);

    void Flash(float from, float to, TweenStyle style)
    {
        lastFlash = Clock.UnscaledTime;
        Play(from, to, style);
    }

    void Play(float from, float to, TweenStyle style)
    {
        if (hpHurt == null) return;
        hpHurt.From = from;
        hpHurt.To = to;
        hpHurt.Style = style;
        GuiUtils.PlayTweenForward(hpHurt, true);
    }
}
