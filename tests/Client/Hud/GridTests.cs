/*
 * Drives a three-slot grid through Lua and through widget events, and checks which handlers run
 * and in which order. The handlers registered in the constructor append to one Lua string, told,
 * which the tests read and clear through Told. The grid lives in the stage's script state, so each
 * test gets a fresh stage and disposes of it.
 */
using Mox.GUI.Grid;
using Mox.Lua;
using Nerrin.Client.Tests.Units;

namespace Nerrin.Client.Tests.Hud;

/// <summary>A grid of three slots, used as scripts use it.</summary>
public sealed class GridTests : IDisposable
{
    readonly Stage stage = new();
    readonly ZrGrid grid = new SceneObject("Grid").AddComponent<ZrGrid>();

    public GridTests()
    {
        grid.itemTemplate = new SceneObject("Item");
        for (var i = 0; i < 3; i++) grid.cells.Add(new SceneObject($"Slot{i}", grid.Transform).AddComponent<ZrCell>());
        ScriptState.Current!.Globals["grid"] = grid;
        // Each handler writes its word and the cell's position, counted from 1, such as 'set1 '.
        // The pair handlers write the dragged cell first and then the drop cell.
        Run("""
            told = ''
            local function tell(word) return function(_, e) told = told .. word .. e.cell.Position .. ' ' end end
            local function pair(word) return function(_, e) told = told .. word .. e.dragCell.Position .. e.dropCell.Position .. ' ' end end
            grid:AddRefreshCellHandler(tell 'set'); grid:AddRemoveCellDataHandler(tell 'gone'); grid:AddClickHandler(tell 'click')
            grid:AddDragOverHandler(pair 'over'); grid:AddDragDropHandler(pair 'drop')
            """);
    }

    public void Dispose() => stage.Dispose();

    static void Run(string script) => ScriptState.Current!.RunText(script);

    static string Told()
    {
        // Reading also clears, so each assertion sees just the events since the one before.
        var told = (string)ScriptState.Current!.Globals["told"]!;
        Run("told = ''");
        return told.Trim();
    }

    [Fact]
    public void Scripts_can_fill_empty_and_swap_the_slots()
    {
        Run("grid:RefreshData({ { n = 1 }, { n = 2 } })");
        Assert.Equal(("set1 set2", 3), (Told(), grid.GetFirstEmptyCellPosition()));
        // Slot 3 was empty, so the exchange fills it and empties slot 1, whose removal is told
        // last.
        Run("grid:ExchangeCellItem(1, 3)");
        Assert.Equal("set3 gone1", Told());
        Assert.Equal([false, true, true], grid.cells.Select(c => c.item.Alive()));
        // The fourth row has no slot and is told to nobody; with every slot full, the first empty
        // position is 0.
        Run("assert(grid.cells[2].data.n == 1); grid:RefreshData({ { n = 5 }, { n = 6 }, { n = 7 }, { n = 8 } })");
        Assert.Equal((0, "set1 set2 set3"), (grid.GetFirstEmptyCellPosition(), Told()));
        Run("grid:RefreshData(nil)");
        Assert.Equal(("", 1), (Told(), grid.GetFirstEmptyCellPosition()));
    }

    [Fact]
    public void Clicks_and_drags_on_a_slot_reach_the_scripts()
    {
        var (from, to) = (grid.cells[0].Object, grid.cells[2].Object);
        WidgetEvents.Execute(from, "OnClick");
        WidgetEvents.Execute(to, "OnDragOver", from);
        WidgetEvents.Execute(to, "OnDrop", from);
        WidgetEvents.Execute(to, "OnDrop", new SceneObject("something else"));
        // Dragging over tells source then target, 13, but dropping tells the receiving cell as
        // dragCell, hence 31. The object without a cell adds nothing.
        Assert.Equal("click1 over13 drop31", Told());
    }
}
