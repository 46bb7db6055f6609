namespace Mox.Build;

public enum BUILDING_STATE
{
    BUILDING_STATE_NONE,
    BUILDING_STATE_NORMAL,
    BUILDING_STATE_INJURED,
    BUILDING_STATE_DAMAGED,
    BUILDING_STATE_DESTROYED,
}

public enum BuildingBaseType { None, Building, Furniture }

/// <summary>The "Type" of a piece's item.</summary>
public enum BUILDING_TYPE { FLOOR = 1, WALL, DOOR, FENCE, FENCE_DOOR }
