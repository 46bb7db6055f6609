namespace Nerrin.Server;

/// <summary>
/// The ranges of unit ids. All units in a scene share one range of numbers: first players, then their pets (see <see cref="GameRules.PetIds"/>),
/// creatures, and the parts of a house. All ids are small enough for scripts, which hold them as doubles.
/// </summary>
static class UnitIds
{
    public const long LastPlayer = 499_999_999;
    /// <summary>The first id of resources, grass and herbs. Their ids have only 32 bits, and lie between those of players and pets.</summary>
    public const int FirstGrowing = 500_000_000;
    public const long Guide = 2_000_000_000;
    public const long FirstCreature = 2_000_000_001;

    public static long OfFurniture(int furnitureId) => 5_000_000_000L + furnitureId;
    public static long OfPiece(int buildingId) => 3_000_000_000L + buildingId;
    public static long OfDrawing(int buildingId) => 3_900_000_000L + buildingId;
    public static long OfVehicle(long owner) => 8_000_000_000L + owner;
}
