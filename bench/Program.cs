/*
 * Runs the benches named in the arguments, or all of them when there are none, in the order of the
 * list; a name that isn't in it is ignored.
 */
using System;
using System.Linq;
using Nerrin.Bench;

// Prints ratios within one run, since machines differ: Nerrin.Bench [name …]
(string Name, Action Run)[] all =
[
    ("tables", TableBench.Run),
    ("gathering", GatherBench.Run),
    ("building", BuildBench.Run),
    ("animation", AnimationBench.Run),
    ("widgets", WidgetBench.Run),
    ("drawing", DrawBench.Run),
    ("scenery", SceneryBench.Run),
    ("fight", FightBench.Run),
    ("saving", SaveBench.Run),
];

foreach (var (name, run) in all.Where(b => args.Length == 0 || args.Contains(b.Name)))
{
    Console.WriteLine($"{name}:");
    run();
}
