namespace Mox.GUI.Orientation;

using GuiUtils = Mox.Utils.GuiUtils;

/// <summary>Another lay-out of a grid. A value of -1 leaves the grid's own.</summary>
public sealed class UIOrientationGrid : BaseUIOrientation
{
    public int columnCunVer = 1, columnCunHor = 1, arrangementVer = -1, arrangementHori = -1, pivotVer = -1, pivotHori = -1;
    public float cellHeightVer = -1, cellHeightHor = -1, cellWidthVer = -1, cellWidthHor = -1;
    public int[]? columnCunVerList, columnCunHorList, arrangementVerList, arrangementHoriList, pivotVerList, pivotHoriList;
    public float[]? cellHeightVerList, cellHeightHorList, cellWidthVerList, cellWidthHorList;

    public override void OnSwitchOrientation(bool isVertical, uint extendTypeIndex)
    {
        if (GetComponent<Nerrin.Engine.Grid>() is not { } grid) return;
        var at = (int)extendTypeIndex - 1;
        grid.MaxPerLine = Pick(columnCunVerList, columnCunHorList, columnCunVer, columnCunHor);
        if (Pick(arrangementVerList, arrangementHoriList, arrangementVer, arrangementHori) is >= 0 and var arrangement) grid.Arrangement = (Arrangement)arrangement;
        if (Pick(pivotVerList, pivotHoriList, pivotVer, pivotHori) is >= 0 and var pivot) grid.Pivot = (Side)pivot;
        if (Pick(cellHeightVerList, cellHeightHorList, cellHeightVer, cellHeightHor) is var height && height != -1) grid.CellHeight = height;
        if (Pick(cellWidthVerList, cellWidthHorList, cellWidthVer, cellWidthHor) is var width && width != -1) grid.CellWidth = width;
        grid.Reposition();

        T Pick<T>(T[]? upright, T[]? wide, T uprightBase, T wideBase) => GuiUtils.GetValueListAt(isVertical ? upright : wide, at, isVertical ? uprightBase : wideBase);
    }

    public override void OnCopyValue(bool isVertical, uint extendType)
    {
        if (GetComponent<Nerrin.Engine.Grid>() is not { } grid) return;
        Copy(ref isVertical ? ref columnCunVer : ref columnCunHor, ref isVertical ? ref columnCunVerList : ref columnCunHorList, grid.MaxPerLine);
        Copy(ref isVertical ? ref arrangementVer : ref arrangementHori, ref isVertical ? ref arrangementVerList : ref arrangementHoriList, (int)grid.Arrangement);
        Copy(ref isVertical ? ref pivotVer : ref pivotHori, ref isVertical ? ref pivotVerList : ref pivotHoriList, (int)grid.Pivot);
        Copy(ref isVertical ? ref cellHeightVer : ref cellHeightHor, ref isVertical ? ref cellHeightVerList : ref cellHeightHorList, grid.CellHeight);
        Copy(ref isVertical ? ref cellWidthVer : ref cellWidthHor, ref isVertical ? ref cellWidthVerList : ref cellWidthHorList, grid.CellWidth);

        void Copy<T>(ref T normal, ref T[]? styles, T now)
        {
            if (extendType == 0) normal = now;
            else styles = GuiUtils.CopyValueToListAt(styles, now, (int)extendType - 1, normal);
        }
    }

    public override void OnClearExtendStyle()
    {
        columnCunVerList = columnCunHorList = arrangementVerList = arrangementHoriList = pivotVerList = pivotHoriList = null;
        cellHeightVerList = cellHeightHorList = cellWidthVerList = cellWidthHorList = null;
    }
}
