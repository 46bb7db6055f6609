namespace Nerrin.Server;

/// <summary>
/// Who shares in the reward for a creature's death: each hero by the harm that he did it; those who only stood by in its last minute get a little.
/// </summary>
sealed class Merits
{
    /// <summary>Metres within which a hero counts as standing by.</summary>
    public const float Near = 15;

    /// <summary>A hero's share is reckoned as if he had done at least this part of the harm.</summary>
    const float Least = 0.1f;

    static readonly TimeSpan LastMinute = TimeSpan.FromMinutes(1);

    readonly Dictionary<long, float> harm = [];
    readonly Dictionary<long, DateTimeOffset> seen = [];

    public void Harm(long hero, float damage) => harm[hero] = harm.GetValueOrDefault(hero) + damage;

    public void StandBy(long hero, DateTimeOffset now) => seen[hero] = now;

    public bool HasHarmed(long hero) => harm.ContainsKey(hero);

    /// <returns>The heroes' shares, which add up to 1; empty when no hero has hurt the creature.</returns>
    public IReadOnlyList<(long Hero, float Share)> Split(DateTimeOffset end)
    {
        if (harm.Count == 0) return [];
        var done = harm.Values.Sum();
        var heroes = harm.Keys.Union(seen.Where(one => end - one.Value <= LastMinute).Select(one => one.Key))
            .Select(hero => (Hero: hero, Weight: Math.Max(Least, harm.GetValueOrDefault(hero) / done))).ToList();
        var all = heroes.Sum(one => one.Weight);
        return [.. heroes.Select(one => (one.Hero, one.Weight / all))];
    }
}
