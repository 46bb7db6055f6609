namespace Assets.Script.Mox.GUI;

/// <summary>A button whose tweens draw attention to it until its first click.</summary>
public class ButtonEventRemoveTween : global::Mox.GUI.ButtonEvent
{
    public Tweener[]? Tweeners;

    public override void OnClick()
    {
        base.OnClick();
        foreach (var tween in Tweeners ?? [])
        {
            if (!tween.Alive()) continue;
            tween.ResetToBeginning();
            tween.Destroy();
        }
        Tweeners = null;
    }
}
