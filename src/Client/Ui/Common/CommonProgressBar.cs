namespace Mox.GUI.Common;

/// <summary>A progress bar that also shows its numbers.</summary>
public class CommonProgressBar : Component
{
    public Label? label;
    public string format = "{0:N0}/{1:N0}";
    public Sprite? barSprite;

    public void Init(float current, float max)
    {
        label?.Text = string.Format(CultureInfo.InvariantCulture, format, current, max);
        barSprite?.FillAmount = max > 0 ? current / max : 0;
    }
}
