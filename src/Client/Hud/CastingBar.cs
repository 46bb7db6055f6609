namespace Mox.GUI;

/// <summary>A bar that grows while something takes its time. Opened with the seconds and a text; it stays full until it is closed.</summary>
public sealed class CastingBar : BasePanel
{
    const string DEFAULT_TEXT = "进行中...";

    public Sprite? progressBar;
    public Label? barText;
    /// <summary>Width of the empty and of the full bar.</summary>
    public float minLength = 24, maxLength = 400;

    float barSpeed, currentWidth;
    bool isShow;

    public override void OnShow(PanelMessage msg)
    {
        var seconds = msg.Number(0);
        if (barText != null) barText.Text = msg.Values is [_, string text, ..] ? text : Language.LanguageString.Phrase(DEFAULT_TEXT);
        (isShow, currentWidth) = (seconds > 0, seconds > 0 ? minLength : maxLength);
        barSpeed = seconds > 0 ? (maxLength - minLength) / seconds : 0;
        Draw();
    }

    public override void OnClose(PanelMessage msg) => isShow = false;

    public override void FrameStep()
    {
        if (!isShow) return;
        currentWidth = Math.Min(currentWidth + Clock.Delta * barSpeed, maxLength);
        isShow = currentWidth < maxLength;
        Draw();
    }

    void Draw() { if (progressBar != null) progressBar.Width = (int)MathF.Round(currentWidth); }
}
