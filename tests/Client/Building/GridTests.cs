using Mox.Build;
using Nerrin.Client.Tests.Units;
using static Mox.Build.BUILDING_SIDE;

namespace Nerrin.Client.Tests.Building;

/// <summary>The home of the shipped tables: 20 by 20 cells of 2 metres.</summary>
public sealed class GridTests : IDisposable
{
    readonly Stage stage = new();
    public void Dispose() => stage.Dispose();

    [Fact]
    public void Cells_edges_and_points_agree_with_each_other()
    {
        Assert.Equal((-9, 10), (BuildingUtils.GetMinGrid(), BuildingUtils.GetMaxGrid()));
        foreach (var (x, z, side, inside, beyond) in new[]
        {
            (2, 3, RIGHT, true, (3, 3)), (0, 0, FRONT, true, (0, -1)), (5, 5, BOTTOM, true, (5, 5)),
            (10, 3, RIGHT, true, (10, 3)), (11, 0, LEFT, true, (10, 0)), (11, 0, RIGHT, false, (11, 0)), (0, -10, FRONT, false, (0, -10)),
        })
            Assert.Equal((inside, beyond), (BuildingUtils.IsGridSideInMap(x, z, side), BuildingUtils.GetOppositeGrid(x, z, side)));

        // A point on a line belongs to the cell with the lower number.
        foreach (var (at, cell) in new[] { (new Vector3(0, 5, 0), (0, 0)), (new Vector3(0.001f, 0, -0.001f), (1, 0)), (new Vector3(6, 0, 6.1f), (3, 4)) })
            Assert.Equal(new Vector3(cell.Item1, 0, cell.Item2), BuildingUtils.GetGridPtFromHitPt(at));
        foreach (var (x, z, side) in new[] { (1f, 1f, FRONT), (1.9f, 1f, RIGHT), (1f, 1.9f, BACK), (0.1f, 1f, LEFT) })
            Assert.Equal(side, BuildingUtils.GetGridSideFromHitPoint(new Vector3(x, 0, z), 1, 1));
        foreach (var (rotation, x, z) in new[] { (0, 2f, 3f), (180, 2f, 3f), (90, 3f, 2f), (-90, 3f, 2f), (270, 3f, 2f) })
            Assert.Equal(new Vector3(x, 0, z), BuildingUtils.GetWorldPointByGridPt(1, 1, rotation, 2, 3));
    }
}
