using System;
using System.Collections.Generic;
using System.Linq;
using Mox.Lua;
using Nerrin.Driving;
using Nerrin.Engine;

namespace Nerrin.Play;

// Steps that look for leaks: objects and memory that remain after the hero has left a place.
partial class Player
{
    /// <summary>Counts and memory may exceed those noted earlier by these factors. A leak adds up over the rounds, and soon exceeds them.</summary>
    const double MoreThings = 1.03, MoreMemory = 1.12;

    /// <summary>A count may grow by this much without a leak, since creatures may appear in a place a few frames after the hero.</summary>
    const int Latecomers = 3;

    /// <param name="Leeway">The factor by which the count may grow without a leak.</param>
    readonly record struct Measure(string Name, double Count, double Leeway);

    List<(WeakReference Object, string Path, string Scene)> left = [];
    Measure[] counted = [];

    /// <summary>Counts after collecting the scripts' garbage, which would otherwise keep objects of the client alive.</summary>
    Measure[] Count()
    {
        DrawnFrame();
        ScriptState.Current?.Collect();
        var now = Census.Take();
        var scripts = ScriptState.Current?.Memory ?? 0;
        Log.Info(FormattableString.Invariant($"counted {now}, {scripts / 1e6:F1} MB of scripts"));
        return
        [
            new("objects", now.Objects, MoreThings),
            new("components", now.Components, MoreThings),
            new("steps", now.Steps, MoreThings),
            new("colliders", now.Colliders, MoreThings),
            new("assets", now.Assets, MoreThings),
            new("memory", now.Memory, MoreMemory),
            new("memory on the card", now.GraphicsMemory, MoreMemory),
            new("memory of scripts", scripts, MoreMemory),
        ];
    }

    [Step("note counts")]
    void NoteCounts() => counted = Count();

    [Step("expect steady")]
    void ExpectSteady()
    {
        var grown = counted.Zip(Count(), (before, now) => (before, now))
            .Where(pair => pair.now.Count > pair.before.Count * pair.before.Leeway + Latecomers)
            .Select(pair => FormattableString.Invariant($"{pair.now.Name} {pair.before.Count:N0} → {pair.now.Count:N0}"))
            .ToArray();
        if (grown.Length > 0) throw new PlayException("more than before: " + string.Join(", ", grown));
    }

    /// <summary>Notes the scene's objects by weak references, for "expect forgotten".</summary>
    [Step("note scene")]
    void NoteScene()
    {
        foreach (var root in Scenes.Roots.Where(root => !root.Survives)) Note(root);

        void Note(SceneObject o)
        {
            left.Add((new WeakReference(o), o.Path, Scenes.Current));
            foreach (var child in o.Transform.Children) Note(child.Object);
        }
    }

    /// <summary>Checks that nothing holds on to objects of the noted scenes any more.</summary>
    [Step("expect forgotten")]
    void ExpectForgotten()
    {
        Count();
        var held = left.Where(note => note.Object.Target is SceneObject { IsDestroyed: true }).ToArray();
        left = [];
        var examples = string.Join(", ", held.Take(12).Select(note => $"{note.Scene}: {note.Path}"));
        if (held.Length > 0) throw new PlayException($"{held.Length} objects are gone but still held, such as {examples}");
    }
}
