using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using Mox.Lua;
using Nerrin.Engine;

namespace Nerrin.Play;

// Steps that look for what a place leaves behind.
partial class Player
{
    /// <summary>Things come and go by themselves, such as creatures and labels; what grows with every round exceeds it.</summary>
    const double Tolerance = 0.04;

    List<(WeakReference Object, string Path, string Scene)> left = [];
    Census counted;

    /// <summary>What the scripts have let go of is still held for them until they clean up.</summary>
    static Census TakeCensus()
    {
        ScriptState.Current?.Collect();
        return Census.Take();
    }

    void Count()
    {
        counted = TakeCensus();
        Log.Info($"counted {counted}");
    }

    void ExpectSteady()
    {
        var (before, now) = (counted, TakeCensus());
        Log.Info($"counted {now}");
        var grown = new (string What, double Before, double Now)[]
        {
            ("objects", before.Objects, now.Objects), ("components", before.Components, now.Components), ("steps", before.Steps, now.Steps),
            ("colliders", before.Colliders, now.Colliders), ("assets", before.Assets, now.Assets), ("memory", before.Memory, now.Memory), ("memory on the card", before.GraphicsMemory, now.GraphicsMemory),
        }.Where(count => count.Now > count.Before * (1 + Tolerance)).ToArray();
        if (grown.Length > 0) throw new PlayException("more than before: " + string.Join(", ", grown.Select(count => FormattableString.Invariant($"{count.What} {count.Before:N0} → {count.Now:N0}"))));
    }

    /// <summary>Remembers what goes with the scene, without holding it.</summary>
    void NoteScene()
    {
        foreach (var root in Scenes.Roots.Where(root => !root.Survives)) Note(root);

        void Note(SceneObject o)
        {
            left.Add((new WeakReference(o), o.Path, Scenes.Current));
            foreach (var child in o.Transform.Children) Note(child.Object);
        }
    }

    /// <summary>Nothing may hold on to objects of the noted scenes.</summary>
    void ExpectForgotten()
    {
        TakeCensus();
        var held = left.Where(note => note.Object.Target is SceneObject { IsDestroyed: true }).ToArray();
        left = [];
        if (held.Length > 0) throw new PlayException($"{held.Length} objects are gone but still held, such as {string.Join(", ", held.Take(12).Select(note => $"{note.Scene}: {note.Path}"))}");
    }
}
