using Jq.ConfigGen;
using Nerrin.Client.Tests.Units;

namespace Nerrin.Client.Tests.WorldMap;

public sealed class MapRulesTests : IDisposable
{
    const uint DryCreek = 23000104, UpperCreek = 23000161, RedReach = 23000191;

    static readonly Vector2 Screen = new(1334, 750);

    readonly Stage stage = new();
    public void Dispose() => stage.Dispose();

    // Arrows keep clear of the lowest 90 pixels; their angle is 0 at the top and grows clockwise.
    [Theory]
    [InlineData(-100, 300, true, -667, -65.2, 264.4)]
    [InlineData(667, 2000, true, 0, 375, 0)]
    [InlineData(667, -500, true, 0, -285, 180)]
    [InlineData(400, 20, false, 0, 0, 0)]
    public void An_arrow_sits_where_the_line_to_its_place_leaves_the_screen(float x, float y, bool isOff, float arrowX, float arrowY, float angle)
    {
        Assert.Equal(isOff, ScreenEdges.Arrow(new Vector2(x, y), Screen, 90, out var turned, out var place));
        Assert.Equal((arrowX, arrowY, angle), (MathF.Round(place.X, 1), MathF.Round(place.Y, 1), MathF.Round(turned, 1)));
    }

    [Theory]
    [InlineData(600, 300, 2000, 300, 1)]
    [InlineData(-100, 300, 2000, 300, 2)]
    [InlineData(-100, 300, -50, 700, 0)]
    public void A_line_may_cross_the_screen_with_both_ends_outside(float x, float y, float toX, float toY, int crossings) =>
        Assert.Equal(crossings, ScreenEdges.Crossings(new Vector2(x, y), new Vector2(toX, toY), Screen).Count);

    // The map is 400 m wide, a cell 10 m.
    [Theory]
    [InlineData(20, 20, 1, 1, true)]
    [InlineData(20, 20, 2, 1, false)]
    [InlineData(-19, -19, 1, 1, true)]
    [InlineData(-20, 0, 1, 1, false)]
    [InlineData(1, 1, 0, 1, false)]
    public void A_block_of_cells_must_lie_on_the_map_completely(int x, int z, int length, int width, bool fits) =>
        Assert.Equal(fits, WorldMapUtils.IsGridInMap(x, z, length, width));

    [Fact]
    public void A_block_stands_at_its_centre() => Assert.Equal(new Vector3(10, 3, 5), WorldMapUtils.GetWorldPosByGrid(1, 1, 2, 1, 3));

    [Theory]
    [InlineData(" 3,-4 ;5,6", true)]
    [InlineData("3;4,5", false)]
    [InlineData("3,-4,5", false)]
    [InlineData("3,x", false)]
    [InlineData(null, false)]
    public void Only_the_first_cell_of_a_list_counts(string? cells, bool isCell) =>
        Assert.Equal(isCell, WorldMapUtils.TryReadCell(cells, out var x, out var z) && (x, z) == (3, -4));

    [Fact]
    public void From_elsewhere_only_the_map_and_the_home_can_be_entered()
    {
        var raids = RaidManager.Instance;
        Assert.Equal((true, true, false), (raids.CanEnterRaid(RaidConfig.Home), raids.CanEnterRaid(RaidConfig.World), raids.CanEnterRaid(DryCreek)));
    }

    [Fact]
    public void Chapters_list_only_their_raids_and_keep_the_harder_ones_apart()
    {
        var raids = RaidManager.Instance;
        Assert.Null(raids.GetRaidIDList(1, RaidMode.Elite));
        raids.InitChatperData();
        raids.InitChatperData();
        Assert.Equal([DryCreek], raids.GetRaidIDList(1, RaidMode.Normal)!);
        Assert.Equal([UpperCreek, RedReach], raids.GetRaidIDList(1, RaidMode.Elite)!);
        // The homes and the map itself belong to no chapter.
        Assert.False(raids.HasRaidData(0, RaidMode.Normal) || raids.HasRaidData(0, RaidMode.Elite));
    }

    [Theory]
    [InlineData(2, 2)]
    [InlineData(2.01f, 3)]
    [InlineData(0.3f, 1)]
    [InlineData(100000, 120)]
    public void A_distance_is_rounded_up_and_the_last_row_covers_everything_beyond(float distance, uint row) => Assert.Equal(row, MarchCost.RowOf(distance)!.Distance);

    [Fact]
    public void Costs_are_rounded_up_once_the_factors_of_both_places_are_applied()
    {
        var row = new WorldMoveFuncConfig { Energy = 10, RunTime = 7, WalkTime = 20, Fuel = 3, MotorTime = 5 };
        var place = new RaidConfig { EF = 1.5f, FF = 1, WF = 0.5f };
        Assert.Equal(new MarchCost(23, 2, 5, 3, 2), MarchCost.Of(row, place, place));
        Assert.Null(MarchCost.RowOf(0));
    }
}
