namespace Mox.GUI.Grid;

/// <summary>One slot of a grid. It passes its touches on to the grid.</summary>
public sealed class ZrCell : Component, IHoldsDrag
{
    /// <summary>The picture of the thing in the slot.</summary>
    [NotData] public SceneObject? item;
    [NotData] public object? data;
    public ZrGrid? grid;

    [NotData] public ZrGrid? Grid => grid ??= Transform.Parent?.Object.GetComponent<ZrGrid>();

    /// <summary>The slot's number in its grid, counted from 1; 0 outside of a grid.</summary>
    [NotData] public int Position => Grid?.cells.IndexOf(this) + 1 ?? 0;

    internal void Empty()
    {
        item.OrNull()?.Destroy();
        item = null;
        data = null;
    }

    public void OnClick() => Grid?.CellClick(this);
    public void OnDragStart() => Grid?.DragStart(this);
    public void OnDragEnd() => Grid?.DragEnd(this);
    public void OnDrop(SceneObject dragged) { if (dragged.GetComponent<ZrCell>() is { } cell) Grid?.DragDrop(this, cell); }
    public void OnDragOver(SceneObject dragged) { if (dragged.GetComponent<ZrCell>() is { } cell) Grid?.DragOver(this, cell); }
    public void OnDragOut(SceneObject dragged) { if (dragged.GetComponent<ZrCell>() is { } cell) Grid?.DragOut(this, cell); }
}
