namespace Mox.AI;

/// <summary>Random choices for units that no player controls.</summary>
static class Chance
{
    public static float Between(float from, float to) => float.Lerp(from, to, Dice.Shared.NextSingle());
    public static T OneOf<T>(IReadOnlyList<T> items) => items[Dice.Shared.Next(items.Count)];
    public static int Sign() => Dice.Shared.Next(2) == 0 ? 1 : -1;
}
