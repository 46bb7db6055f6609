using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using Jq.ConfigGen;

namespace Nerrin.World;

/// <summary>
/// Finds quests and steps of the guide that nobody could begin or finish, or that reward the hero with things that he has anyway. In
/// the game, nothing would say why.
/// </summary>
/// <param name="met">All enemies that a hero can meet.</param>
public sealed class QuestRules(Job job, TableSources sources, List<PackedTable> packed, HashSet<uint> met)
{
    /// <summary>The "Type" of resources that are opened. Their contents aren't counted.</summary>
    private const uint Box = 3;

    /// <summary>
    /// For each "Type" of a step in the guide, the tables that its goals are in; and for each "GuideArrowType", the tables of the things that its arrows point to.
    /// </summary>
    private static readonly Dictionary<uint, string[]> tablesOfGoal = new()
    {
        [GoalKind.Own] = ["Item"], [GoalKind.Make] = ["Item"], [GoalKind.Place] = ["Item"], [GoalKind.Build] = ["Item"], [GoalKind.Sleep] = ["Item"],
        [GoalKind.LayOut] = ["Item"], [GoalKind.FinishPlan] = ["Item"], [GoalKind.Talk] = ["NormalNpc"], [GoalKind.Beat] = ["Enemy"], [GoalKind.Visit] = ["Raid"],
        [GoalKind.Gather] = ["Gather", "GatherNpc"],
    };
    private static readonly Dictionary<uint, string[]> tablesOfArrow = new() { [1] = ["NormalNpc", "GatherNpc"], [2] = ["Item"], [3] = ["Gather"], [5] = ["Enemy"] };

    public void Check()
    {
        People();
        Enemies();
        Counters();
        Gifts();
        Steps();
        Goals();
    }

    private void People()
    {
        foreach (var (id, row) in sources.Rows("Quest"))
        {
            if (Lacks(id, "ReceiveString", "ReceiveNPC", "RemoteAccpetAbled")) job.Fault(row, $"Quest {id}: nobody offers it; name somebody's row of NormalNpc in ReceiveNPC");
            else if (packed.Number("Quest", id, "ReceiveString") != 0 && packed.Number("Quest", id, "MaxReceiveLevel") < Math.Max(1, packed.Number("Quest", id, "MinReceiveLevel")))
                job.Fault(row, $"Quest {id}: no hero has the right level for it; set MaxReceiveLevel (99 means no limit)");
            if (Lacks(id, "SubmitString", "SubmitNPC", "RemoteSumibtAbled")) job.Fault(row, $"Quest {id}: nobody gives the reward; name somebody's row of NormalNpc in SubmitNPC");
        }

        // With 0 and 1 the dialogue opens only if the hero talks to that person.
        bool Lacks(uint quest, string dialogue, string person, string remote) =>
            packed.Number("Quest", quest, dialogue) != 0 && packed.Number("Quest", quest, person) == 0 && packed.Number("Quest", quest, remote) <= 1;
    }

    private void Enemies()
    {
        foreach (var (id, row) in sources.Rows("Quest"))
            foreach (var target in (packed.Cell("Quest", id, "KillTarget") as uint[] ?? []).Except(met))
                job.Fault(row, $"Quest {id}, KillTarget: the enemy {target} never appears; name it in an Event, or in the \"$enemies\" of a Raid if code brings it there");
    }

    // Things count towards a quest if the hero gathers them, but not if he makes them, finds them in a box, or takes them from an enemy.
    private void Counters()
    {
        var finds = new[] { "LootSlotId1", "LootSlotId2", "LootSlotId3" }.SelectMany(slot => Ids("GatherNpc", slot)).Concat(Ids("DestructibleObj", "LootId")).ToHashSet();
        var gathered = Ids("GatherNpc", "GatherItem")
            .Concat(sources.Rows("Gather").Keys.Where(id => packed.Number("Gather", id, "Type") != Box).SelectMany(id => Listed("Gather", id, "GatherDrop")))
            .Concat(sources.Rows("Loot").Keys.Where(finds.Contains).SelectMany(id => Listed("Loot", id, "LootGround")));
        var counted = gathered.Concat(Ids("TargetNpc", "AcquireCounter")).Concat(sources.Rows("QuestCounter").Keys).ToHashSet();
        foreach (var (id, row) in sources.Rows("Quest"))
            foreach (var target in packed.Cell("Quest", id, "CounterTarget") as uint[] ?? [])
                if (!counted.Contains(target))
                    job.Fault(row, sources.Exists("Item", target)
                        ? $"Quest {id}, CounterTarget: nobody can gather the item {target}; what is made, found in a box or dropped doesn't count"
                        : $"Quest {id}, CounterTarget: nothing counts {target}: it isn't an item, an AcquireCounter of TargetNpc or a row of QuestCounter");
    }

    // A quest must not reward the hero with something that he can make himself by then. He may gain two levels while he is working on it.
    private void Gifts()
    {
        var makeable = new Dictionary<uint, uint>();
        foreach (var (recipe, _) in sources.Rows("Blueprint"))
            if (packed.Number("Blueprint", recipe, "ProductId") is var product and > 0) makeable[product] = packed.Number("Blueprint", recipe, "UnlockNum");
        foreach (var (thing, _) in sources.Rows("Furniture"))
            if (makeable.TryGetValue(thing, out var level) && packed.Number("Furniture", thing, "NextLevelId") is var better and > 0) makeable.TryAdd(better, level);

        foreach (var (id, row) in sources.Rows("Quest"))
            if (makeable.TryGetValue(packed.Number("Quest", id, "GiftReward"), out var level) && level <= LevelOf(id, []) + 2)
                job.Fault(row.Cells["GiftReward"], $"Quest {id}, GiftReward: players can craft that themselves from level {level}");
        foreach (var (id, row) in sources.Rows("Guide"))
            foreach (var item in Listed("Guide", id, "Rewards").Where(makeable.ContainsKey))
                job.Fault(row.Cells["Rewards"], $"Guide {id}, Rewards: players can craft {item} themselves");

        uint LevelOf(uint quest, HashSet<uint> seen) => !seen.Add(quest) ? 0
            : (packed.Cell("Quest", quest, "PreviousQuest") as uint[] ?? []).Select(earlier => LevelOf(earlier, seen)).Append(packed.Number("Quest", quest, "MinReceiveLevel")).Max();
    }

    // The last step also leads to a number without a row, so a wrong number can be found only indirectly: there is a step that no other leads to.
    private void Steps()
    {
        var led = Ids("Guide", "NextId").ToHashSet();
        foreach (var (id, row) in sources.Rows("Guide").Skip(1))
            if (!led.Contains(id)) job.Fault(row, $"Guide {id}: no step leads to it; name it in the NextId of another step");
    }

    /// <summary>The items in a text such as "1001,3;1002,1".</summary>
    private IEnumerable<uint> Listed(string table, uint id, string column) => Entries(table, id, column).Select(entry => uint.Parse(entry[0], CultureInfo.InvariantCulture));

    private IEnumerable<string[]> Entries(string table, uint id, string column) =>
        (packed.Cell(table, id, column) as string ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries).Select(entry => entry.Split(','));

    private void Goals()
    {
        foreach (var (id, row) in sources.Rows("Guide"))
        {
            foreach (var goal in Entries("Guide", id, "CompCond").DefaultIfEmpty([]))
                if (goal is [var thing, var count, ..] && uint.TryParse(thing, CultureInfo.InvariantCulture, out var wanted) && uint.TryParse(count, CultureInfo.InvariantCulture, out _))
                    Expect("CompCond", wanted, tablesOfGoal.GetValueOrDefault(packed.Number("Guide", id, "Type")));
                else job.Fault(row, $"Guide {id}, CompCond: it needs an ID and a count, not '{string.Join(',', goal)}'");
            Expect("GuideArrowPara", packed.Number("Guide", id, "GuideArrowPara"), tablesOfArrow.GetValueOrDefault(packed.Number("Guide", id, "GuideArrowType")));

            void Expect(string column, uint wanted, string[]? tables)
            {
                if (tables != null && wanted != 0 && !Array.Exists(tables, table => sources.Exists(table, wanted)))
                    job.Fault(row, $"Guide {id}, {column}: there is no {string.Join(" or ", tables)} {wanted}");
            }
        }
    }

    private IEnumerable<uint> Ids(string table, string column) => sources.Rows(table).Keys.SelectMany(id => packed.Cell(table, id, column) switch
    {
        uint one => [one],
        int one => [(uint)one],
        uint[] several => several,
        _ => [],
    });
}
