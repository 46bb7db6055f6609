namespace Nerrin.Engine;

/// <summary>A slider that scrolls a view, and shows how far it is scrolled. The bar is above the view in the tree, or the view names it.</summary>
public sealed class ScrollBar : Slider
{
    public ScrollView? View;

    public override void Awake()
    {
        if (Vertical) View?.VerticalBar ??= this;
        else View?.HorizontalBar ??= this;
    }
}
