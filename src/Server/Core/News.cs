namespace Nerrin.Server;

// What features tell each other. News of a feature's own stands in that feature's file; these concern many.

/// <summary>An enemy has died. Where players meet, this is announced for each player who has hurt it.</summary>
/// <param name="Kind">The enemy's row in its table; for an elite, the row of the ordinary kind.</param>
sealed record EnemyKilled(Player Killer, int Kind, long UnitId, Vector2 Position);

/// <param name="Killer">The unit's id; the hero's own when he starved.</param>
sealed record HeroDied(Player Player, long Killer);

sealed record HeroRevived(Player Player);

/// <param name="Kind">The resource's row in the gather table.</param>
sealed record ResourceGathered(Player Player, int Kind, IReadOnlyList<ItemCount> Items);
