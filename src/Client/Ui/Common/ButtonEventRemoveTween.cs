namespace Assets.Script.Mox.GUI;

/// <summary>A button that moves to draw attention, until the player clicks it for the first time.</summary>
public class ButtonEventRemoveTween : global::Mox.GUI.ButtonEvent
{
    public Tweener[]? Tweeners;

    public override void OnClick()
    {
        base.OnClick();
        foreach (var tween in Tweeners ?? [])
        {
            if (!tween.Alive()) continue;
            // If a pulsing button is just shrinking, ResetToBeginning would leave it at its largest size.
            tween.Sample(0, false);
            tween.DestroyNow();
        }
        Tweeners = null;
    }
}
