namespace Nerrin.Server;

/// <summary>A creature or trap as a place remembers it when the server has ended.</summary>
/// <param name="Seat">Its <see cref="Dweller.Seat"/>.</param>
/// <param name="Kind">Its row in the enemy table; 0 for a trap, which is set anew.</param>
/// <param name="GoesAt">When its body is taken away, in seconds since 1970; 0 while it lives.</param>
/// <param name="Returns">Whether another one takes its place.</param>
sealed record Tenant(int Seat, uint Kind, Vector2 Lair, Vector2 At, float Angle, float Hp, int GoesAt, bool Returns)
{
    public int HeavyBlows { get; init; } = 1;
    public float Pause { get; init; } = 1;
    public float LostToOthers { get; init; }

    public static Tenant Of(Dweller one)
    {
        var creature = one as Creature;
        var goesAt = (int?)(one.GoesAt + one.Place.Stood)?.ToUnixTimeSeconds() ?? 0;
        var tenant = new Tenant(one.Seat, creature?.Kind ?? 0, one.Lair, one.Position, one.Angle, one.Hp, goesAt, one.Successor != null);
        return creature == null ? tenant : tenant with { HeavyBlows = creature.HeavyBlows, Pause = creature.Pause, LostToOthers = creature.LostToOthers };
    }

    /// <summary>Puts a creature that has just been made into the state in which this one was, alive or dead.</summary>
    public void Restore(Creature creature)
    {
        (creature.Position, creature.Hp) = (At, Hp);
        (creature.HeavyBlows, creature.Pause, creature.LostToOthers) = (HeavyBlows, Pause, LostToOthers);
        if (GoesAt > 0) creature.GoesAt = DateTimeOffset.FromUnixTimeSeconds(GoesAt);
    }
}

/// <summary>A kill that counts for a hero who has lost his connection, or whose client is still loading.</summary>
/// <param name="Unit">The dead creature's id; 0 when the server has ended since.</param>
sealed record Credit(long Hero, int Kind, long Unit, Vector2 At, int Rank = 0);
