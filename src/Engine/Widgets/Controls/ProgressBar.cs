namespace Nerrin.Engine;

/// <summary>Shows a share from 0 to 1 as the length of its foreground.</summary>
public class ProgressBar : Component, ILaysOut
{
    float value = 1;
    int shownLength;

    /// <summary>The part that grows and shrinks. A filled sprite shows part of itself; any other widget is shortened at its right end.</summary>
    public Widget? Foreground;
    /// <summary>A mark that moves with the end of the foreground.</summary>
    public Transform? Thumb;
    public bool Vertical;
    /// <summary>The width of the foreground at the full value. If 0, it is that of the widget on this object.</summary>
    public int Length;
    /// <summary>How many evenly spaced values there are from 0 to 1. If 0, any value is possible.</summary>
    public int Steps;

    [NotData] public Action<float>? onChange;

    public float Value
    {
        get => value;
        set
        {
            var next = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            if (Steps > 1) next = MathF.Round(next * (Steps - 1)) / (Steps - 1);
            if (next == this.value) return;
            this.value = next;
            Show();
            onChange?.Invoke(next);
        }
    }

    protected int FullLength => Length > 0 ? Length : GetComponent<Widget>() is { } own ? (int)(Vertical ? own.Size.Y : own.Size.X) : 100;

    public override void OnEnable() => Show();

    public void LayOut()
    {
        if (FullLength != shownLength) Show();
    }

    protected void Show()
    {
        if (Object == null) return;
        shownLength = FullLength;
        if (Foreground is Sprite { Style: SpriteStyle.Filled } sprite) sprite.FillAmount = value;
        else if (Foreground != null)
        {
            var length = (int)MathF.Round(FullLength * value);
            if (Vertical) Foreground.Height = length; else Foreground.Width = length;
            Foreground.Enabled = length > 0;
        }
        if (Thumb == null) return;
        var at = (value - 0.5f) * FullLength;
        Thumb.LocalPosition = Vertical ? Thumb.LocalPosition with { Y = at } : Thumb.LocalPosition with { X = at };
    }
}
