/// <summary>
/// The effect with which a panel opens: it shrinks to its normal size while it fades in. Its widgets keep their positions; only the picture changes.
/// </summary>
public sealed class TweenPanelDisplay : Tweener
{
    public static float scaleFrom = 1.2f, scaleTo = 1, alphaFrom, alphaTo = 1;

    Panel[]? mPanels;
    float shown;

    [NotData] public float value { get => shown; set => Show(value); }

    protected override void OnUpdate(float factor, bool isFinished) => value = factor;

    void Show(float now)
    {
        shown = now;
        if (mPanels == null)
        {
            mPanels = [.. Object.GetComponentsInChildren<Panel>(includeInactive: true)];
            // A window at the edge of the screen grows and shrinks around its own middle, so that it stays there.
            GetComponent<Panel>()?.Fulcrum = Transform.FindChild("Window");
        }
        GetComponent<Panel>()?.Swell = scaleFrom + (scaleTo - scaleFrom) * now;
        foreach (var panel in mPanels) panel.OrNull()?.Alpha = alphaFrom + (alphaTo - alphaFrom) * now;
        if (now <= 0 && Reversed) Object.SetActive(false);
    }
}
