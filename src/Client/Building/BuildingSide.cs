namespace Mox.Build;

/// <summary>The floor of a cell and its four edges. The front edge faces -z, the right one +x.</summary>
public enum BUILDING_SIDE { BOTTOM, FRONT, RIGHT, BACK, LEFT }

public static class BuildingSides
{
    public static readonly BUILDING_SIDE[] Edges = [BUILDING_SIDE.FRONT, BUILDING_SIDE.RIGHT, BUILDING_SIDE.BACK, BUILDING_SIDE.LEFT];

    public static int StepX(this BUILDING_SIDE side) => side switch { BUILDING_SIDE.RIGHT => 1, BUILDING_SIDE.LEFT => -1, _ => 0 };
    public static int StepZ(this BUILDING_SIDE side) => side switch { BUILDING_SIDE.BACK => 1, BUILDING_SIDE.FRONT => -1, _ => 0 };

    public static bool RunsAlongX(this BUILDING_SIDE side) => side is BUILDING_SIDE.FRONT or BUILDING_SIDE.BACK;

    /// <summary>The name that the same edge has for the neighbouring cell.</summary>
    public static BUILDING_SIDE Opposite(this BUILDING_SIDE side) => side switch
    {
        BUILDING_SIDE.FRONT => BUILDING_SIDE.BACK,
        BUILDING_SIDE.BACK => BUILDING_SIDE.FRONT,
        BUILDING_SIDE.LEFT => BUILDING_SIDE.RIGHT,
        BUILDING_SIDE.RIGHT => BUILDING_SIDE.LEFT,
        _ => side,
    };
}
