/*
 * Compares frames of the real client while the hero walks among few and then many resources and
 * dropped items. The two counters outlive each call of FrameWith, which adds only what is missing,
 * so the crowds can only grow and the small one has to be measured first.
 */
extern alias client;
using System;
using System.Numerics;
using client::common;
using client::Jq.Game;
using client::Mox.Manager;
using Nerrin.Engine;

namespace Nerrin.Bench;

/// <summary>What resources and loot cost the game's step while the hero walks among them. Nothing is drawn.</summary>
static class GatherBench
{
    const int Bush = 10900801, Kinds = 3, Meat = 1705, FirstId = 900_000_000;

    public static void Run()
    {
        Log.Lowest = LogLevel.Error;
        using var arena = new Arena();
        // Starts from the resources that the map already has, so that the totals include them.
        var (resources, loot) = (GatherMgr.Instance.ResDicValues.Count, 0);
        // Places the small crowd and warms up. The next call with the same numbers adds nothing
        // and only measures.
        FrameWith(30, 10);
        var (few, many) = (FrameWith(30, 10), FrameWith(300, 100));
        Console.WriteLine($"  a frame with 300 resources and 100 dropped items compared with one with 30 and 10: {many / few:F2} (aim: 2 or less)");

        double FrameWith(int allResources, int allLoot)
        {
            var list = new ResourceList { state = 1 };
            for (; resources < allResources; resources++)
            {
                // Spreads them in a spiral: number 100 stands 5 + 10 = 15 from the centre.
                var at = Angles.Direction(137.5f * resources) * (5 + MathF.Sqrt(resources));
                list.list.Add(new Resource { globalId = FirstId + resources, configId = Bush + resources % Kinds, hp = 3, x = at.X, z = at.Z - 5 });
            }
            GatherMgr.Instance.ParseServerData(list);
            for (; loot < allLoot; loot++)
                DropMgr.Instance.AddLoot(new LootItem { Id = (ulong)(FirstId + loot), ItemTemplateId = Meat, ItemCount = 1, Position = new Vector3(0, 0, 8) }, 0, true);
            arena.Play(2);
            var best = double.MaxValue;
            // Alternates the two directions, so that the hero stays near the crowd.
            for (var turn = 0; turn < 40; turn++)
                arena.Holding(turn % 2 == 0 ? Key.A : Key.D, () => best = Math.Min(best, arena.Measure(15).Milliseconds));
            return best;
        }
    }
}
