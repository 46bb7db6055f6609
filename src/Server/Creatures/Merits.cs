namespace Nerrin.Server;

/// <summary>Who earns what by a creature's end: by the harm that he did it, and a little for standing by in its last minute.</summary>
sealed class Merits
{
    public const float Near = 15;
    const float Least = 0.1f;
    static readonly TimeSpan LastMinute = TimeSpan.FromMinutes(1);

    readonly Dictionary<long, float> harm = [];
    readonly Dictionary<long, DateTimeOffset> seen = [];

    public void Harm(long hero, float damage) => harm[hero] = harm.GetValueOrDefault(hero) + damage;

    public void StandBy(long hero, DateTimeOffset now) => seen[hero] = now;

    public bool HasHarmed(Player player) => harm.ContainsKey(player.Uid);

    /// <param name="find">Null for who has logged out; the others share his part.</param>
    /// <returns>Shares that add up to 1; none when no hero had a hand in it.</returns>
    public IReadOnlyList<(Player Player, float Share)> Split(DateTimeOffset end, Func<long, Player?> find)
    {
        if (harm.Count == 0) return [];
        var done = harm.Values.Sum();
        var heroes = harm.Keys.Union(seen.Where(one => end - one.Value <= LastMinute).Select(one => one.Key)).Select(find).OfType<Player>()
            .Select(player => (Player: player, Weight: Math.Max(Least, harm.GetValueOrDefault(player.Uid) / done))).ToList();
        var all = heroes.Sum(one => one.Weight);
        return [.. heroes.Select(one => (one.Player, one.Weight / all))];
    }
}
