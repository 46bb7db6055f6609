namespace Mox.GUI.Grid;

public sealed class CellEventArgs(ZrCell cell)
{
    public readonly ZrCell cell = cell;
}

/// <summary>
/// The data of a drag event. During the drag, dragCell is the cell that the player is dragging; after the drop, it is the cell that has received the thing.
/// </summary>
public sealed class DropEventArgs(ZrCell dragCell, ZrCell dropCell)
{
    public readonly ZrCell dragCell = dragCell, dropCell = dropCell;
}

/// <summary>The events of a grid's cells.</summary>
public abstract class ZrGridBase : Component
{
    public delegate void CellEvent(ZrGridBase sender, CellEventArgs e);
    public delegate void DropEvent(ZrGridBase sender, DropEventArgs e);

    public event CellEvent? OnClick, OnRefreshCell, OnRemoveCellData, OnDragStart, OnDragEnd;
    public event DropEvent? OnDragDrop, OnDragOver, OnDragOut;

    public virtual SceneObject? CreateItem(ZrCell cell) => null;

    public void RefreshCellData(ZrCell cell, object? data)
    {
        if (data != null)
        {
            if (!cell.item.Alive()) cell.item = CreateItem(cell);
            cell.data = data;
            RefreshCell(cell);
        }
        else if (cell.data != null)
        {
            cell.Empty();
            OnRemoveCellData?.Invoke(this, new(cell));
        }
    }

    public void RefreshCell(ZrCell cell) => OnRefreshCell?.Invoke(this, new(cell));
    public void CellClick(ZrCell cell) => OnClick?.Invoke(this, new(cell));
    public void DragStart(ZrCell cell) => OnDragStart?.Invoke(this, new(cell));
    public void DragEnd(ZrCell dragCell) => OnDragEnd?.Invoke(this, new(dragCell));
    public void DragDrop(ZrCell dragCell, ZrCell dropCell) => OnDragDrop?.Invoke(this, new(dragCell, dropCell));
    public void DragOver(ZrCell bottomCell, ZrCell dragCell) => OnDragOver?.Invoke(this, new(dragCell, bottomCell));
    public void DragOut(ZrCell bottomCell, ZrCell dragCell) => OnDragOut?.Invoke(this, new(dragCell, bottomCell));
}
