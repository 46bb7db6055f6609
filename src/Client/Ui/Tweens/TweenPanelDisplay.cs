/// <summary>How a panel comes and goes: it shrinks from a little too large into its place while it fades in.</summary>
public sealed class TweenPanelDisplay : Tweener
{
    public static float scaleFrom = 1.2f, scaleTo = 1, alphaFrom, alphaTo = 1;

    Panel[] mPanels = [];
    float oriScaleX = 1, oriScaleY = 1, shown;
    bool mCached;

    [NotData] public float value { get => shown; set => Show(value); }

    /// <summary>The panel's resting size has changed.</summary>
    public void Fit(float scale) => oriScaleX = oriScaleY = scale;

    protected override void OnUpdate(float factor, bool isFinished) => value = factor;

    void Show(float now)
    {
        shown = now;
        if (!mCached)
        {
            mCached = true;
            mPanels = [.. Object.GetComponentsInChildren<Panel>(includeInactive: true)];
            oriScaleX = Transform.LocalScale.X;
            oriScaleY = Transform.LocalScale.Y;
            // The panel has only just got its place: it must not flash up at full strength.
            if (now < 1 && !Reversed)
            {
                Fade(alphaFrom);
                return;
            }
        }
        var scale = scaleFrom + (scaleTo - scaleFrom) * now;
        Transform.LocalScale = new Vector3(oriScaleX * scale, oriScaleY * scale, 1);
        Fade(alphaFrom + (alphaTo - alphaFrom) * now);
        if (now <= 0 && Reversed) Object.SetActive(false);
    }

    void Fade(float alpha)
    {
        foreach (var panel in mPanels) panel.OrNull()?.Alpha = alpha;
    }
}
