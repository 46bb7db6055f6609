namespace Nerrin.Engine;

/// <summary>A slider that scrolls a view, and shows how far that is scrolled. The bar lies above the view, or is named by it.</summary>
public sealed class ScrollBar : Slider
{
    public ScrollView? View;

    public override void Awake()
    {
        if (Vertical) View?.VerticalBar ??= this;
        else View?.HorizontalBar ??= this;
    }
}
