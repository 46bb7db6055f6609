namespace Nerrin.Engine;

/// <summary>
/// The content of a scroll view that is a list of any length. Its first child is the pattern for a cell. There are only as many copies as can be seen;
/// one that leaves at one end comes back at the other, for another entry. The widget on this object, with its pivot at the top left, grows with the list.
/// </summary>
public sealed class WrapContent : Component, ILaysOut
{
    /// <summary>The cells, each with the number of the entry that it shows, or -1. Cell number n modulo the number of cells shows entry n.</summary>
    readonly List<(SceneObject Cell, int Entry)> cells = [];
    bool stale;
    int? wanted;

    /// <summary>
    /// The space between cells. If the pattern fills the width, each row has one cell; if its width is fixed, a row has as many cells as fit.
    /// </summary>
    public float Gap;

    /// <summary>Called when a cell has to show an entry, with the cell, its number and the number of the entry. Both numbers begin at 0.</summary>
    [NotData] public Action<SceneObject, int, int>? onInitializeItem;

    /// <summary>The number of entries in the list. Setting it, even to the same number, refills all visible cells before the next frame is drawn.</summary>
    [NotData]
    public int Count
    {
        get;
        set => (field, stale) = (Math.Max(0, value), true);
    }

    /// <summary>Scrolls the view until that entry is visible, in the middle if possible, before the next frame is drawn.</summary>
    public void ScrollTo(int entry) => wanted = entry;

    public void LayOut()
    {
        if (Transform.ChildCount == 0 || Transform.GetChild(0).Object.GetComponent<Widget>() is not { } pattern) return;
        if (GetComponent<Widget>() is not { } own || Object.GetComponentInParent<Panel>() is not { } view) return;
        pattern.Object.SetActive(false);
        var size = new Vector2(pattern.WidthRule == SizeRule.Fill ? own.Width : pattern.Width, pattern.Height);
        var step = Vector2.Max(Vector2.One, size + new Vector2(Gap));
        var columns = Math.Max(1, (int)((own.Width + Gap) / step.X));
        own.Height = (int)Math.Max(0, (Count + columns - 1) / columns * step.Y - Gap);
        if (stale) view.GetComponent<ScrollView>()?.KeepInBounds();

        var (low, high) = view.ClipRectangle;
        if (wanted / columns is { } row && view.GetComponent<ScrollView>() is { } scroll)
        {
            scroll.MoveRelative(new Vector2(0, (low.Y + high.Y) / 2 + row * step.Y + size.Y / 2 - Transform.LocalPosition.Y));
            scroll.KeepInBounds();
        }
        wanted = null;
        var first = Math.Max(0, (int)((Transform.LocalPosition.Y - high.Y) / step.Y)) * columns;
        var inSight = Math.Min(Count, ((int)MathF.Ceiling((high.Y - low.Y) / step.Y) + 1) * columns);
        while (cells.Count < inSight) cells.Add((pattern.Object.Clone(Transform), -1));

        var refill = stale;
        stale = false;
        for (var entry = first; entry < first + cells.Count; entry++)
        {
            var number = entry % cells.Count;
            var (cell, shown) = cells[number];
            cells[number] = (cell, entry < Count ? entry : -1);
            cell.SetActive(entry < Count);
            if (entry >= Count) continue;
            var widget = cell.GetComponent<Widget>()!;
            (widget.Width, widget.WidthRule) = ((int)size.X, SizeRule.Fixed);
            var middle = new Vector2(entry % columns * step.X + size.X / 2, -(entry / columns) * step.Y - size.Y / 2);
            cell.Transform.LocalPosition = new Vector3(middle + widget.Pivot.Direction() * size / 2, 0);
            if (shown == entry && !refill) continue;
            cell.Name = pattern.Name + (entry + 1);
            onInitializeItem?.Invoke(cell, number, entry);
        }
    }
}
