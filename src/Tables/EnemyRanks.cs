using System.Collections.Generic;

namespace Jq.ConfigGen;

/// <summary>One kind of enemy, as it meets weaker and stronger heroes.</summary>
static class EnemyRanks
{
    /// <summary>The row itself, its elite, that one's elite and so on. Each comes from a higher level on.</summary>
    public static IEnumerable<EnemyConfig> WithElites(this EnemyConfig row)
    {
        yield return row;
        while (EnemyConfig.GetConfig(row.EliteEnemyId) is { } elite && elite.Level > row.Level) yield return row = elite;
    }
}
