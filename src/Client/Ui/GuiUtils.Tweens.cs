namespace Mox.Utils;

// Plays all tweens of an object, and of the objects below it, together.
public static partial class GuiUtils
{
    public static void PlayTweenForward(Tweener tween, bool resetToBegin)
    {
        if (resetToBegin) SetFactor(tween, 0, false);
        tween.PlayForward();
    }

    public static void PlayTweenReverse(Tweener tween, bool resetToBegin)
    {
        if (resetToBegin) SetFactor(tween, 1, false);
        tween.PlayReverse();
    }

    public static void PlayTweensForward(SceneObject go, bool resetToBegin) => Tweens(go).ForEach(t => PlayTweenForward(t, resetToBegin));
    public static void PlayTweensReverse(SceneObject go, bool resetToBegin) => Tweens(go).ForEach(t => PlayTweenReverse(t, resetToBegin));
    public static void StopTweens(SceneObject go) => Tweens(go).ForEach(t => t.Enabled = false);
    public static void SetTweeensFactor(SceneObject go, float factor) => Tweens(go).ForEach(t => SetFactor(t, factor, true));

    static List<Tweener> Tweens(SceneObject go) => go.GetComponentsInChildren<Tweener>();

    static void SetFactor(Tweener tween, float factor, bool finished)
    {
        tween.Factor = factor;
        tween.Sample(factor, finished);
    }
}
