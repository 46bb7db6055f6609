namespace Nerrin.Engine;

/// <summary>The game's random numbers, for the main thread. Tests and plays set the seed, so that the numbers are the same in every run.</summary>
public static class Dice
{
    public static Random Shared { get; private set; } = new();

    /// <summary>Random numbers for sparks, shakes and idle gestures. They are separate, so that an extra spark doesn't change what happens in the game.</summary>
    public static Random ForLooks { get; private set; } = new();

    internal static void Seed(int seed) => (Shared, ForLooks) = (new(seed), new(seed));
}
