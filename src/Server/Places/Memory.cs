namespace Nerrin.Server;

/// <summary>
/// What a place remembers, in the form in which it is saved. However the server ended, a player who returns within ten minutes finds the place as he
/// left it. Each feature adds its share in <see cref="Feature.Remember"/>, and takes it back in <see cref="Feature.Open"/>.
/// </summary>
sealed class Memory
{
    public long Since { get; init; }

    /// <summary>When the place stops waiting for each player, by his number, in seconds since 1970.</summary>
    public Dictionary<long, int> Awaited { get; init; } = [];

    public List<Tenant> Tenants { get; init; } = [];

    /// <summary>The kills that count for players who haven't heard of them yet.</summary>
    public List<Credit> Credits { get; init; } = [];

    /// <summary>The rooms of the level that no hero has entered yet, by their positions in its list.</summary>
    public List<int> Rooms { get; init; } = [];

    public DropProgress? Drops { get; set; }
}

/// <summary>The memories of all places, by <see cref="KeyOf"/>.</summary>
sealed class Memories
{
    public Dictionary<string, Memory> Places { get; init; } = [];

    public static string KeyOf(Raid raid, long owner) => FormattableString.Invariant($"{raid.Id} {owner}");

    public void Drop(int raid)
    {
        foreach (var key in Places.Keys.Where(key => key.StartsWith(FormattableString.Invariant($"{raid} "), StringComparison.Ordinal)).ToArray()) Places.Remove(key);
    }
}
