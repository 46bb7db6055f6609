namespace Mox.GUI;

/// <summary>A speech bubble that follows a thing on the screen, fits the size of its text, and disappears after a while.</summary>
public sealed class PopDialogBehavier : Component
{
    public enum Type { Normal, Npc, Team, Enemy }

    const int LongestText = 200, Widest = 240, Narrowest = 57, Margin = 14;
    const float NoTimer = -1, UsualFade = 2, Above = 3.5f, Depth = 100;

    public Label Contents = null!;
    public Sprite? bg, fadeSprite;
    [NotData] public Transform? TargetUnit;
    [NotData] public BaseUnit? PlayerUnit;

    float hideTime = NoTimer, fadeTime = UsualFade;
    bool neverHide = true, isVisible = true, toFade, showDialog, setSizeNextFrame;

    public void ShowText(string text, Type type)
    {
        Contents.Text = text.Length > LongestText ? text[..LongestText] : text;
        SetPosition();
        (showDialog, neverHide, hideTime, toFade, fadeTime, setSizeNextFrame) = (true, true, NoTimer, false, UsualFade, true);
        Object.SetActive(true);
        fadeSprite?.Color = Color.White;
        (Contents.Pivot, Contents.Width) = (Side.Bottom, Widest);
    }

    /// <summary>Does nothing by design, but scripts may call it.</summary>
    public void ShowDialog(uint dialogId, Type type) { }

    public void HideDialog(float delayTime, bool toFade, float fadeTime) => (hideTime, this.toFade, this.fadeTime, neverHide) = (delayTime, toFade, fadeTime, false);

    public void ChangeVisible(bool isShow)
    {
        if (!(isVisible && isShow)) fadeSprite?.Object.SetActive(isVisible = isShow);
    }

    public void SetPosition()
    {
        if (!TargetUnit.Alive())
        {
            if (PlayerUnit is not { IsDestroy: false, CanUseRes: true }) delayHide();
        }
        else if (Data.MainCamera is { } eye && Transform.Parent is { } parent)
        {
            var at = PanelSpace.OfWorld(parent, eye, TargetUnit.Position + Vector3.UnitY * Above);
            Transform.LocalPosition = new Vector3(MathF.Floor(at.X), MathF.Floor(at.Y), Depth);
        }
    }

    public void delayHide()
    {
        if (PlayerUnit == null && !TargetUnit.Alive()) Object.Destroy();
        (showDialog, TargetUnit, PlayerUnit) = (false, null, null);
        Object.SetActive(false);
    }

    public override void LateStep()
    {
        if (!showDialog) return;
        if (setSizeNextFrame && Contents.PrintedSize is { X: not 0 } printed) Fit(printed);
        SetPosition();
        if (!showDialog || hideTime == NoTimer) return;
        hideTime = Math.Max(0, hideTime - Clock.Delta);
        if (toFade && hideTime < fadeTime) fadeSprite?.Color = Color.White.WithAlpha(hideTime / fadeTime);
        if (!neverHide && hideTime == 0) delayHide();
    }

    void Fit(Vector2 printed)
    {
        bg?.Width = Math.Max(Narrowest, (int)printed.X + Margin);
        bg?.Height = (int)printed.Y + Margin;
        (Contents.Width, Contents.Pivot, setSizeNextFrame) = (Math.Min(Widest, (int)MathF.Ceiling(printed.X)), Side.BottomLeft, false);
    }
}
