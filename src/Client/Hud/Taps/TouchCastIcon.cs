namespace Mox.GUI;

/// <summary>Marks where a skill that is cast by touch will land. The marker follows the pointer, and disappears when the finger is lifted.</summary>
public sealed class TouchCastIcon : BasePanel
{
    public SceneObject? icon;
    public float delayHideTime = 0.1f;

    double hideTime = -1;
    bool isShow;

    public override void Awake()
    {
        Touches.Ended += OnTouchEnd;
        EventConstants.ON_SCREENJOYSTICK_TOUCH_END.Listen(HideIcon);
    }

    public override void OnDestroy() => Touches.Ended -= OnTouchEnd;

    /// <summary>Called again whenever the pointer moves.</summary>
    public override void OnShow(PanelMessage msg)
    {
        if (icon == null) return;
        if (!isShow) hideTime = -1;
        isShow = true;
        icon.SetActive(true);
        icon.Transform.LocalPosition = PanelSpace.OfScreen(Transform, Data.mousePosition.AsVector2());
    }

    void OnTouchEnd(Touch touch)
    {
        if (!touch.OverUI) HideIcon(null);
    }

    public void HideIcon(Message? msg) => hideTime = Clock.UnscaledTime + delayHideTime;

    public override void FrameStep()
    {
        if (!isShow || hideTime < 0 || Clock.UnscaledTime <= hideTime) return;
        isShow = false;
        icon?.SetActive(false);
        PanelManager.Close(PanelId.TOUCH_CAST);
    }
}
