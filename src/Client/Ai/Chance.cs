namespace Mox.AI;

/// <summary>What figures leave to chance.</summary>
static class Chance
{
    public static float Between(float from, float to) => float.Lerp(from, to, Random.Shared.NextSingle());
    public static T OneOf<T>(IReadOnlyList<T> items) => items[Random.Shared.Next(items.Count)];
    public static int Sign() => Random.Shared.Next(2) == 0 ? 1 : -1;
}
