namespace Nerrin.Server;

/// <summary>A creature or trap as a place remembers it across a restart of the server.</summary>
/// <param name="Seat">Its <see cref="Dweller.Seat"/>.</param>
/// <param name="Kind">Its row in the enemy table; 0 for a trap, which is set again.</param>
/// <param name="GoesAt">When its body is removed, in seconds since 1970; 0 while it is alive.</param>
/// <param name="Returns">Whether another one will replace it.</param>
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

    /// <summary>Puts a newly made creature into the state that this one was in, alive or dead.</summary>
    public void Restore(Creature creature)
    {
        (creature.Position, creature.Hp) = (At, Hp);
        (creature.HeavyBlows, creature.Pause, creature.LostToOthers) = (HeavyBlows, Pause, LostToOthers);
        if (GoesAt > 0) creature.GoesAt = DateTimeOffset.FromUnixTimeSeconds(GoesAt);
    }
}

/// <summary>A kill that will count for a hero who has lost his connection, or whose client is still loading.</summary>
/// <param name="Unit">The dead creature's id; 0 if the server has restarted since.</param>
sealed record Credit(long Hero, int Kind, long Unit, Vector2 At, int Rank = 0);
