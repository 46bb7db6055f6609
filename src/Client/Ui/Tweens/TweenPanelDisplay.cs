/// <summary>How a panel comes and goes: it shrinks from a little too large into its place while it fades in. Nothing but its picture moves.</summary>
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
            // Where a window is docked, there it stays.
            GetComponent<Panel>()?.Fulcrum = Transform.FindChild("Window");
        }
        GetComponent<Panel>()?.Swell = scaleFrom + (scaleTo - scaleFrom) * now;
        foreach (var panel in mPanels) panel.OrNull()?.Alpha = alphaFrom + (alphaTo - alphaFrom) * now;
        if (now <= 0 && Reversed) Object.SetActive(false);
    }
}
