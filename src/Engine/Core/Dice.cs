namespace Nerrin.Engine;

/// <summary>The game's chance, for the main thread. Tests and plays seed it, so that it falls the same way in every run.</summary>
public static class Dice
{
    public static Random Shared { get; private set; } = new();

    /// <summary>For sparks, shakes and idle gestures, so that one more of them changes nothing that happens.</summary>
    public static Random ForLooks { get; private set; } = new();

    internal static void Seed(int seed) => (Shared, ForLooks) = (new(seed), new(seed));
}
