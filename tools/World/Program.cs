using System;
using System.Diagnostics;
using System.IO;
using Nerrin.World;
using Nerrin.World.Models;
using Nerrin.World.Panels;
using Nerrin.World.Scenes;
using Nerrin.World.Sounds;

// Packs the world: Nerrin.World <world folder> <schema file> <packed folder>
var job = new Job(args[0], args[1], args[2]);
(string Name, Func<Job, string> Run)[] steps =
[
    ("assets", AssetStep.Run),
    // The next three steps collect texts for the translators, so they come before the tables.
    ("scripts", ScriptStep.Run),
    ("panels", PanelStep.Run),
    ("words of scenes", SceneWords.Run),
    ("tables", TableStep.Run),
    ("models", ModelStep.Run),
    ("scenes", SceneStep.Run),
    ("sounds", SoundStep.Run),
    ("build info", BuildInfoStep.Run),
    ("icon", IconStep.Run),
    ("references", ReferenceStep.Run),
];

foreach (var (name, run) in steps)
{
    var clock = Stopwatch.StartNew();
    var result = run(job);
    if (job.Faults.Count == 0) Console.WriteLine($"world: {name}: {result} ({clock.ElapsedMilliseconds} ms)");
}
foreach (var warning in job.Warnings) Console.WriteLine(warning);
foreach (var fault in job.Faults) Console.Error.WriteLine(fault);
if (job.Faults.Count > 0) return 1;
job.DeleteOldFiles();
return 0;
