/*
 * Stores a grid's line length, arrangement, pivot and cell size for each orientation and style.
 * OnSwitchOrientation picks the five values, writes them to the grid on the same object and lays
 * it out again; OnCopyValue reads them back from the grid. Without a grid, both do nothing. Each
 * value has a plain field for style 0 and a list for the other styles, and both methods choose
 * between upright and wide in one local function.
 */
namespace Mox.GUI.Orientation;

/// <summary>Changes the layout of a grid with the screen's orientation. Where a value is -1, the grid keeps its own.</summary>
public sealed class UIOrientationGrid : BaseUIOrientation
{
    /// <summary>
    /// Arrangement and pivot are kept as integers rather than enum values, so that -1 can mean that
    /// the grid's own value stays.
    /// </summary>
    public int columnCunVer = 1, columnCunHor = 1, arrangementVer = -1, arrangementHori = -1, pivotVer = -1, pivotHori = -1;
    public float cellHeightVer = -1, cellHeightHor = -1, cellWidthVer = -1, cellWidthHor = -1;
    public int[]? columnCunVerList, columnCunHorList, arrangementVerList, arrangementHoriList, pivotVerList, pivotHoriList;
    public float[]? cellHeightVerList, cellHeightHorList, cellWidthVerList, cellWidthHorList;

    public override void OnSwitchOrientation(bool isVertical, uint extendTypeIndex)
    {
        if (GetComponent<Nerrin.Engine.Grid>() is not { } grid) return;
        // Assigned without a test for -1, unlike the four values below; the default of 1 is
        // therefore applied as well.
        grid.MaxPerLine = Pick(columnCunVer, columnCunVerList, columnCunHor, columnCunHorList);
        var arrangement = Pick(arrangementVer, arrangementVerList, arrangementHori, arrangementHoriList);
        var pivot = Pick(pivotVer, pivotVerList, pivotHori, pivotHoriList);
        var height = Pick(cellHeightVer, cellHeightVerList, cellHeightHor, cellHeightHorList);
        var width = Pick(cellWidthVer, cellWidthVerList, cellWidthHor, cellWidthHorList);
        if (arrangement != -1) grid.Arrangement = (Arrangement)arrangement;
        if (pivot != -1) grid.Pivot = (Side)pivot;
        if (height != -1) grid.CellHeight = height;
        if (width != -1) grid.CellWidth = width;
        // Comes last, so that the cells are laid out once with all the new values.
        grid.Reposition();

        // Takes both orientations' values and reads one pair. On a wide screen with style 2, it
        // asks for index 1 of the wide list, with the wide field as the base value.
        T Pick<T>(T upright, T[]? uprightStyles, T wide, T[]? wideStyles) =>
            isVertical ? Read(extendTypeIndex, upright, uprightStyles) : Read(extendTypeIndex, wide, wideStyles);
    }

    /// <summary>
    /// Overwrites all five values of this orientation and style, so a -1 stored there gives way to
    /// what the grid has now.
    /// </summary>
    public override void OnCopyValue(bool isVertical, uint extendType)
    {
        if (GetComponent<Nerrin.Engine.Grid>() is not { } grid) return;
        Copy(grid.MaxPerLine, ref columnCunVer, ref columnCunVerList, ref columnCunHor, ref columnCunHorList);
        Copy((int)grid.Arrangement, ref arrangementVer, ref arrangementVerList, ref arrangementHori, ref arrangementHoriList);
        Copy((int)grid.Pivot, ref pivotVer, ref pivotVerList, ref pivotHori, ref pivotHoriList);
        Copy(grid.CellHeight, ref cellHeightVer, ref cellHeightVerList, ref cellHeightHor, ref cellHeightHorList);
        Copy(grid.CellWidth, ref cellWidthVer, ref cellWidthVerList, ref cellWidthHor, ref cellWidthHorList);

        // The fields and lists come by reference because Write assigns to one of them, depending
        // on the style.
        void Copy<T>(T value, ref T upright, ref T[]? uprightStyles, ref T wide, ref T[]? wideStyles)
        {
            if (isVertical) Write(extendType, ref upright, ref uprightStyles, value);
            else Write(extendType, ref wide, ref wideStyles, value);
        }
    }

    public override void OnClearExtendStyle()
    {
        // Only the lists go; the plain fields, which serve style 0, keep their values.
        columnCunVerList = columnCunHorList = arrangementVerList = arrangementHoriList = pivotVerList = pivotHoriList = null;
        cellHeightVerList = cellHeightHorList = cellWidthVerList = cellWidthHorList = null;
    }
}
