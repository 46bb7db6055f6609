using System.Collections.Generic;

namespace Jq.ConfigGen;

/// <summary>What a quest's row asks for, in the order in which server and client count it.</summary>
public static class QuestNeeds
{
    public const int Kill = 1, Visit = 2, Counter = 4;

    /// <summary>A counter is the item of that id, as it is gathered, or is filled by work on a target.</summary>
    public static IEnumerable<(int Type, uint Id, uint Wanted)> Of(QuestConfig row)
    {
        for (var i = 0; i < row.KillTarget.Length && i < row.KillNumber.Length; i++) yield return (Kill, row.KillTarget[i], row.KillNumber[i]);
        for (var i = 0; i < row.CounterTarget.Length && i < row.CounterNumber.Length; i++) yield return (Counter, row.CounterTarget[i], row.CounterNumber[i]);
        if (row.RaidTarget != 0) yield return (Visit, row.RaidTarget, 1);
    }
}
