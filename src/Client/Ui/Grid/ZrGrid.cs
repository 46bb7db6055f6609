namespace Mox.GUI.Grid;

/// <summary>
/// A grid of slots, for example for the items in a bag. Each slot shows one thing, with a picture that is copied from a template. Scripts fill the
/// grid.
/// </summary>
public class ZrGrid : ZrGridBase
{
    public List<ZrCell> cells = [];
    public SceneObject? itemTemplate;

    public override SceneObject? CreateItem(ZrCell cell) =>
        itemTemplate == null ? null : GuiUtils.Instantiate(cell.Transform, itemTemplate);

    /// <summary>Fills the slots in order. If there are more data than slots, the rest is ignored; null clears the grid.</summary>
    public void RefreshData(object?[]? data)
    {
        if (data == null)
        {
            Clear();
            return;
        }
        for (var i = 0; i < cells.Count; i++) RefreshCellData(cells[i], data.ElementAtOrDefault(i));
    }

    /// <summary>Empties all slots without raising events.</summary>
    public void Clear()
    {
        foreach (var cell in cells) cell.Empty();
    }

    /// <summary>The number of the first empty slot, counted from 1; 0 when all are full.</summary>
    public int GetFirstEmptyCellPosition() => cells.FindIndex(c => c.data == null) + 1;

    /// <summary>Swaps the contents of two slots, which are both counted from 1.</summary>
    public void ExchangeCellItem(int positionX, int positionY)
    {
        var (x, y) = (cells[positionX - 1], cells[positionY - 1]);
        var kept = y.data;
        RefreshCellData(y, x.data);
        RefreshCellData(x, kept);
    }

    public void AddClickHandler(ScriptFunction luafunc) => OnClick += (grid, e) => luafunc.Call(grid, e);
    public void AddRefreshCellHandler(ScriptFunction luafunc) => OnRefreshCell += (grid, e) => luafunc.Call(grid, e);
    public void AddRemoveCellDataHandler(ScriptFunction luafunc) => OnRemoveCellData += (grid, e) => luafunc.Call(grid, e);
    public void AddDragStartHandler(ScriptFunction luafunc) => OnDragStart += (grid, e) => luafunc.Call(grid, e);
    public void AddDragEndHandler(ScriptFunction luafunc) => OnDragEnd += (grid, e) => luafunc.Call(grid, e);
    public void AddDragDropHandler(ScriptFunction luafunc) => OnDragDrop += (grid, e) => luafunc.Call(grid, e);
    public void AddDragOverHandler(ScriptFunction luafunc) => OnDragOver += (grid, e) => luafunc.Call(grid, e);
    public void AddDragOutHandler(ScriptFunction luafunc) => OnDragOut += (grid, e) => luafunc.Call(grid, e);
}
