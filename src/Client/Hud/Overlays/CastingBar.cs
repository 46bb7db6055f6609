namespace Mox.GUI;

/// <summary>A bar under a text. It fills within the number of seconds that is passed when it opens, and stays full until it is closed.</summary>
public sealed class CastingBar : BasePanel
{
    const string DEFAULT_TEXT = "1009004";

    public Sprite? progressBar;
    public Label? barText;
    /// <summary>The widths of the empty and of the full bar.</summary>
    public float minLength = 24, maxLength = 400;

    float barSpeed, currentWidth;
    bool isShow;

    public override void OnShow(PanelMessage msg)
    {
        var seconds = (float)msg.Number(0);
        barText?.Text = msg.Values is [_, string text, ..] ? text : Language.LanguageString.GetLang(DEFAULT_TEXT);
        isShow = seconds > 0;
        currentWidth = isShow ? minLength : maxLength;
        barSpeed = isShow ? (maxLength - minLength) / seconds : 0;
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

    void Draw() => progressBar?.Width = (int)MathF.Round(currentWidth);
}
