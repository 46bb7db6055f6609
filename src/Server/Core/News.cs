namespace Nerrin.Server;

// The news that features tell each other. News from a single feature is in that feature's file; this file has what concerns many.

/// <summary>An enemy has died. Where players meet, this is announced for each player who has hurt it.</summary>
/// <param name="Kind">The enemy's row in its table; for an elite, the row of the ordinary kind.</param>
/// <param name="Rank">The enemy's own row. It differs from Kind only for an elite.</param>
sealed record EnemyKilled(Player Killer, int Kind, long UnitId, Vector2 Position, int Rank = 0);

/// <summary>A creature has died, whoever killed it. Its killers may get their reward later: see <see cref="EnemyKilled"/>.</summary>
sealed record CreatureDied(Creature Creature);

/// <param name="Killer">The id of the unit that killed the hero; his own id when he starved.</param>
sealed record HeroDied(Player Player, long Killer);

/// <param name="Kind">The row of the resource or herb in its table; 0 for grass.</param>
sealed record ResourceGathered(Player Player, int Kind, IReadOnlyList<ItemCount> Items);

/// <summary>The guide has given the player his next goal.</summary>
sealed record GuideStepTaken(Player Player, uint Step);
