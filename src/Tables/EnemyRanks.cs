using System.Collections.Generic;

namespace Jq.ConfigGen;

/// <summary>The ordinary row and the elites of one kind of enemy, for weaker and stronger heroes.</summary>
static class EnemyRanks
{
    /// <summary>
    /// The row of an enemy, that of its elite, that of the elite's own elite, and so on. Each is for heroes of a higher level than the one before.
    /// </summary>
    public static IEnumerable<EnemyConfig> WithElites(this EnemyConfig row)
    {
        yield return row;
        while (EnemyConfig.GetConfig(row.EliteEnemyId) is { } elite && elite.Level > row.Level) yield return row = elite;
    }
}
