/*
 * Measures first and moves afterwards: Reposition gets each active child's extent from Around,
 * finds the widest child per column, then walks the rows and sets local positions. Start runs it
 * once; later changes to children or fields need another call. Listeners of onReposition run last,
 * when all positions are set.
 */
using System.Linq;

namespace Nerrin.Engine;

/// <summary>Lays its active children out one below another, or in columns, each row as high as its highest child.</summary>
public class WidgetTable : Component
{
    public int Columns = 1;
    /// <summary>The free space around each child.</summary>
    public Vector2 Padding;
    public bool Upwards;

    [NotData] public Comparison<Transform>? onCustomSort;
    [NotData] public Action? onReposition;

    public override void Start() => Reposition();

    public void Reposition()
    {
        // Sorting reorders this new list, not the children themselves. List.Sort is unstable, so
        // children that compare equal may swap places.
        var children = Transform.Children.Where(c => c.Object.ActiveSelf).ToList();
        if (onCustomSort != null) children.Sort(onCustomSort);
        var columns = Math.Max(1, Columns);
        var bounds = children.Select(Around).ToArray();
        var widths = new float[columns];
        for (var i = 0; i < bounds.Length; i++) widths[i % columns] = Math.Max(widths[i % columns], bounds[i].Max.X - bounds[i].Min.X);

        var y = 0f;
        for (var first = 0; first < children.Count; first += columns)
        {
            // Heights 10 and 14 with Padding.Y 2 give 18; downwards, the next row's top edge is
            // then at -20.
            var line = bounds.Skip(first).Take(columns).Max(b => b.Max.Y - b.Min.Y) + 2 * Padding.Y;
            var x = 0f;
            for (var i = first; i < Math.Min(first + columns, children.Count); i++)
            {
                var top = Upwards ? y + line - Padding.Y : y - Padding.Y;
                // Subtracting the bounds aligns the child's visible edges, wherever its pivot is.
                var at = new Vector2(x + Padding.X - bounds[i].Min.X, top - bounds[i].Max.Y);
                children[i].LocalPosition = new Vector3(at, children[i].LocalPosition.Z);
                x += widths[i % columns] + 2 * Padding.X;
            }
            y += Upwards ? line : -line;
        }
        // The scroll view caches its bounds and would otherwise scroll by the old size.
        Object.GetComponentInParent<ScrollView>()?.InvalidateBounds();
        onReposition?.Invoke();
    }

    /// <summary>The space that a child takes, measured from its own position.</summary>
    static (Vector2 Min, Vector2 Max) Around(Transform child)
    {
        var (min, max) = WidgetBounds.Of(child.Object, child);
        var scale = child.LocalScale.AsVector2();
        return (min * scale, max * scale);
    }
}
