using System.Collections.Generic;

namespace Jq.ConfigGen;

public enum QuestNeedType { KillEnemy = 1, Raid = 2, Dialog = 3, Counter = 4 }

/// <summary>What a quest's row asks for, in the order in which server and client count it.</summary>
public static class QuestNeeds
{
    /// <summary>
    /// Each thing that the quest asks for, and how many. A counter counts gathered items with that id, or how often the hero has worked on that target.
    /// </summary>
    public static IEnumerable<(QuestNeedType Type, uint Id, uint Wanted)> Of(QuestConfig row)
    {
        for (var i = 0; i < row.KillTarget.Length && i < row.KillNumber.Length; i++) yield return (QuestNeedType.KillEnemy, row.KillTarget[i], row.KillNumber[i]);
        for (var i = 0; i < row.CounterTarget.Length && i < row.CounterNumber.Length; i++) yield return (QuestNeedType.Counter, row.CounterTarget[i], row.CounterNumber[i]);
        if (row.RaidTarget != 0) yield return (QuestNeedType.Raid, row.RaidTarget, 1);
    }
}
