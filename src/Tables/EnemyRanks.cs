using System.Collections.Generic;

namespace Jq.ConfigGen;

/// <summary>The ordinary row and the elites of one kind of enemy, which meet weaker and stronger heroes.</summary>
static class EnemyRanks
{
    /// <summary>The row itself, its elite, the elite of that one, and so on. Each appears from a higher level on.</summary>
    public static IEnumerable<EnemyConfig> WithElites(this EnemyConfig row)
    {
        yield return row;
        while (EnemyConfig.GetConfig(row.EliteEnemyId) is { } elite && elite.Level > row.Level) yield return row = elite;
    }
}
