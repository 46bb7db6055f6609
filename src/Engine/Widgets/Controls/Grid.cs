using System.Linq;

namespace Nerrin.Engine;

public enum Arrangement { Horizontal, Vertical }

/// <summary>Lays its active children out in cells of one size.</summary>
public class Grid : Component
{
    readonly List<Transform> placed = [];

    public Arrangement Arrangement;
    /// <summary>How many cells each row (or column) has before the next one begins. With 0 all are in one.</summary>
    public int MaxPerLine;
    public float CellWidth = 100, CellHeight = 100;
    /// <summary>The point of the whole grid that is at the object's position. The first cell is always the upper left one.</summary>
    public Side Pivot = Side.TopLeft;

    /// <summary>The order of the cells, if it isn't that of the children.</summary>
    [NotData] public Comparison<Transform>? onCustomSort;
    [NotData] public Action? onReposition;

    public override void Start() => Reposition();

    public IReadOnlyList<Transform> GetChildList()
    {
        placed.Clear();
        placed.AddRange(Transform.Children.Where(c => c.Object.ActiveSelf));
        if (onCustomSort != null) placed.Sort(onCustomSort);
        return placed;
    }

    public void Reposition()
    {
        GetChildList();
        var perLine = MaxPerLine > 0 ? MaxPerLine : Math.Max(1, placed.Count);
        var (cells, lines) = (Math.Min(perLine, placed.Count), (placed.Count + perLine - 1) / perLine);
        var cell = new Vector2(CellWidth, CellHeight);
        var size = cell * (Arrangement == Arrangement.Horizontal ? new Vector2(cells, lines) : new Vector2(lines, cells));
        // The vector from the pivot to the upper left corner of the grid.
        var corner = -(Pivot.Direction() + new Vector2(1, -1)) / 2 * size;
        for (var i = 0; i < placed.Count; i++)
        {
            var (column, row) = Arrangement == Arrangement.Horizontal ? (i % perLine, i / perLine) : (i / perLine, i % perLine);
            placed[i].LocalPosition = new Vector3(corner + cell * new Vector2(column + 0.5f, -row - 0.5f), placed[i].LocalPosition.Z);
        }
        Object.GetComponentInParent<ScrollView>()?.InvalidateBounds();
        onReposition?.Invoke();
    }
}
