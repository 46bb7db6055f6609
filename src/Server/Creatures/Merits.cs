namespace Nerrin.Server;

/// <summary>
/// Who shares in the reward for a creature's death. Each hero gets a share according to the harm that he did to it, and a little goes to everyone who
/// was nearby in its last minute.
/// </summary>
sealed class Merits
{
    /// <summary>How close a hero must be, in metres, to count as standing by.</summary>
    public const float Near = 15;

    /// <summary>The part of the reward that is divided equally among everyone, including those who only stood by.</summary>
    const float ForAll = 0.1f;

    static readonly TimeSpan LastMinute = TimeSpan.FromMinutes(1);

    readonly Dictionary<long, float> harm = [];
    readonly Dictionary<long, DateTimeOffset> seen = [];

    public void Harm(long hero, float damage) => harm[hero] = harm.GetValueOrDefault(hero) + damage;

    public void StandBy(long hero, DateTimeOffset now) => seen[hero] = now;

    public bool AreNone => harm.Values.Sum() <= 0;

    public bool HasHarmed(long hero) => harm.ContainsKey(hero);

    /// <returns>The heroes with their shares of the experience; empty when no hero has hurt the creature.</returns>
    public IReadOnlyList<(long Hero, int Exp)> Split(int exp, DateTimeOffset end)
    {
        if (harm.Values.Sum() is not (> 0 and var done)) return [];
        var heroes = harm.Keys.Union(seen.Where(one => end - one.Value <= LastMinute).Select(one => one.Key)).OrderByDescending(harm.GetValueOrDefault).ToList();
        var shares = heroes.ConvertAll(hero => (int)MathF.Round(exp * (ForAll / heroes.Count + (1 - ForAll) * harm.GetValueOrDefault(hero) / done)));
        // The shares are rounded. The hero who did the most harm gets or loses the difference, so that the sum is right.
        shares[0] += exp - shares.Sum();
        return [.. heroes.Zip(shares)];
    }
}
