namespace Nerrin.Server;

// What features tell each other. News of a feature's own stands in that feature's file; these concern many.

/// <summary>Where players meet, told for each who has hurt it.</summary>
/// <param name="Kind">Its row in the enemy table, or that of which it is the elite.</param>
sealed record EnemyKilled(Player Killer, int Kind, long UnitId, Vector2 Position);

/// <param name="Killer">The unit's id; his own when he starved.</param>
sealed record HeroDied(Player Player, long Killer);

sealed record HeroRevived(Player Player);

/// <param name="Kind">Its row in the gather table.</param>
sealed record ResourceGathered(Player Player, int Kind, IReadOnlyList<ItemCount> Items);
