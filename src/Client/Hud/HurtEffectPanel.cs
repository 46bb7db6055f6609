namespace Mox.GUI;

/// <summary>The red edge of the screen: it flashes at a hit, and pulses while the hero has less than a quarter of his health.</summary>
public sealed class HurtEffectPanel : BasePanel
{
    const float PulseAlpha = 0.4f;

    /// <summary>On the red edge. Its end is how strongly a hit shows.</summary>
    public TweenAlpha? hpHurt;
    bool isShowHpLackEffect;
    float flashAlpha = -1;

    public override void Initialize()
    {
        GuiMgr.Instance.hurtEffectPanel = this;
        isShowHpLackEffect = false;
        if (hpHurt == null) return;
        if (flashAlpha < 0) flashAlpha = hpHurt.To;
        (hpHurt.Value, hpHurt.Enabled) = (0, false);
    }

    public override void OnShow(PanelMessage msg) => Initialize();

    public override void FrameStep()
    {
        var game = GameDataMgr.Instance;
        if (game.myPlayerUnit is not { } hero) return;
        IsShowHpLackEffect = !game.IsLeaveScene && hero.ClientData.Hp < hero.ClientData.MaxHp * 0.25f;
    }

    [NotData]
    public bool IsShowHpLackEffect
    {
        get => isShowHpLackEffect;
        set
        {
            if (isShowHpLackEffect == value) return;
            isShowHpLackEffect = value;
            if (hpHurt == null) return;
            if (value) { Pulse(); return; }
            // From wherever the pulse is, it fades away.
            (hpHurt.From, hpHurt.To, hpHurt.Style) = (hpHurt.Value, 0, TweenStyle.Once);
            GuiUtils.PlayTweenForward(hpHurt, true);
        }
    }

    void Pulse()
    {
        (hpHurt!.From, hpHurt.To, hpHurt.Style) = (0, PulseAlpha, TweenStyle.PingPong);
        GuiUtils.PlayTweenForward(hpHurt, true);
    }

    public void ShowHurtEffect()
    {
        if (hpHurt == null) return;
        if (isShowHpLackEffect) { Pulse(); return; }
        (hpHurt.From, hpHurt.To, hpHurt.Style) = (flashAlpha, 0, TweenStyle.Once);
        GuiUtils.PlayTweenForward(hpHurt, true);
    }
}
