using System.Globalization;

namespace Mox.GUI.Common
{
    /// <summary>A bar with its numbers written on it.</summary>
    public class CommonProgressBar : Component
    {
        public Label? label;
        public string format = "{0:N0}/{1:N0}";
        public Sprite? barSprite;

        public void Init(float current, float max)
        {
            if (label != null) label.Text = string.Format(CultureInfo.InvariantCulture, format, current, max);
            if (barSprite != null) barSprite.FillAmount = max > 0 ? current / max : 0;
        }
    }

    /// <summary>Looks different while it is held.</summary>
    public class PressChangeSprite : Component
    {
        public Sprite? sprite;
        public string normalSprite = "", pressSprite = "";

        public override void Awake() => sprite ??= GetComponent<Sprite>();
        public override void OnDisable() => OnPress(false);
        public void OnPress(bool pressed) { if (sprite != null) sprite.SpriteName = pressed ? pressSprite : normalSprite; }
    }
}

namespace Mox.GUI
{
    /// <summary>Colours a bar by how full it is: the first limit that the value does not exceed gives the colour.</summary>
    public class MxProgressBarColorExt : Component
    {
        public ProgressBar? progressBar;
        public Sprite? spriteBar;
        public float[] values0To1 = [0.3f, 1];
        public Color[] colors = [Color.FromRgba(0xC73C3CFF), Color.FromRgba(0x22ADD4FF)];

        public void ChangeColor(float value, Widget? target)
        {
            if (target == null || values0To1.Length != colors.Length) return;
            var at = Array.FindIndex(values0To1, limit => value <= limit);
            if (at >= 0) target.Color = colors[at];
        }

        public override void FrameStep()
        {
            if (progressBar == null && spriteBar is { Style: SpriteStyle.Filled }) ChangeColor(spriteBar.FillAmount, spriteBar);
        }

        /// <summary>For the bar's own notice of a change.</summary>
        public void OnUpdate() { if (progressBar != null) ChangeColor(progressBar.Value, progressBar.Foreground); }
    }
}
